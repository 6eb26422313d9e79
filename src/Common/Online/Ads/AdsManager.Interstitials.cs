/*
 * Runs a cycle of loading, showing and reloading that is driven by the service's events.
 * OnInitializationCompleted starts the first load. A closed ad or one that can't be shown starts
 * the next load at once, while a failed load is repeated later by Retry. Callers learn of the
 * outcome through onInterstitialClosed, whose flag is true only after an ad was really closed.
 */
namespace Fernhallow;

/// <summary>Interstitial ads, which are shown between two parts of the game. The next one is always loaded in advance.</summary>
public sealed partial class AdsManager
{
    /// <summary>
    /// Doubled before each wait, so failed loads in a row are repeated after 2, 4 and then 8
    /// seconds. A successful load sets it back to 1.
    /// </summary>
    private float timeoutInterstitial = 1;
    private Routine? _retry;

    public event OnInterstitialLoaded? onInterstitialLoaded;
    public event OnInterstitialOpened? onInterstitialOpened;
    public event OnInterstitialClic? onInterstitialClicEvent;
    public event OnInterstitialClosed? onInterstitialClosed;

    public bool interstitialReady => Service.HasInterstitial;

    /// <summary>
    /// Without a loaded ad, the call only starts a load. onInterstitialLoaded then tells the caller
    /// that it can ask again, and a failed load is reported by onInterstitialClosed.
    /// </summary>
    public void ShowInsterstitial(string placement)
    {
        // The end is reported even if no ad is shown, because the caller may be waiting for it.
        if (adPlaying) onInterstitialClosed.Raise(static l => l(false, "Another video is playing."));
        else if (interstitialReady) Service.ShowInterstitial(placement);
        else LoadInterstitial();
    }

    public void LoadInterstitial()
    {
        _retry?.Stop(); // otherwise two ads would be loaded at once
        Log.Info("AdsManager, LoadInterstitial");
        Service.LoadInterstitial();
    }

    private void SubscribeInterstitials()
    {
        Listen(Service, s => s.InterstitialReady += OnInterstitialReady,
            s => s.InterstitialReady -= OnInterstitialReady, whileEnabled: true);
        Listen(Service, s => s.InterstitialLoadFailed += OnLoadFailed, s => s.InterstitialLoadFailed -= OnLoadFailed, whileEnabled: true);
        Listen(Service, s => s.InterstitialOpened += OnInterstitialOpened,
            s => s.InterstitialOpened -= OnInterstitialOpened, whileEnabled: true);
        Listen(Service, s => s.InterstitialClicked += OnInterstitialClicked,
            s => s.InterstitialClicked -= OnInterstitialClicked, whileEnabled: true);
        Listen(Service, s => s.InterstitialClosed += OnInterstitialClosed,
            s => s.InterstitialClosed -= OnInterstitialClosed, whileEnabled: true);
        Listen(Service, s => s.InterstitialFailed += OnInterstitialFailed,
            s => s.InterstitialFailed -= OnInterstitialFailed, whileEnabled: true);
    }

    private void OnInterstitialReady()
    {
        timeoutInterstitial = 1;
        onInterstitialLoaded.Raise(static l => l());
    }

    private void OnLoadFailed(string error)
    {
        Log.Info("InterstitialAdLoadFailedEvent");
        onInterstitialClosed.Raise(l => l(false, error));
        _retry = Run(Retry());
    }

    private IEnumerator<Wait> Retry()
    {
        timeoutInterstitial *= 2;
        yield return Wait.Seconds(timeoutInterstitial);
        // Has to be cleared before the load, or LoadInterstitial would stop the routine it is
        // called from. If the load fails at once, OnLoadFailed stores a new routine here, which
        // clearing afterwards would lose.
        _retry = null;
        LoadInterstitial();
    }

    private void OnInterstitialOpened()
    {
        Log.Info("InterstitialAdShowSucceededEvent");
        Sounds.Muted = true;
        onInterstitialOpened.Raise(static l => l());
    }

    private void OnInterstitialClicked()
    {
        Log.Info("InterstitialAdClickedEvent");
        onInterstitialClicEvent.Raise(static l => l());
    }

    private void OnInterstitialClosed()
    {
        Log.Info("InterstitialAdClosedEvent");
        Sounds.Muted = false;
        onInterstitialClosed.Raise(static l => l(true, null));
        LoadInterstitial();
    }

    private void OnInterstitialFailed(string error)
    {
        Log.Info("InterstitialAdShowFailedEvent");
        // The built-in service raises InterstitialOpened before it fails, so the sound may already
        // be muted.
        Sounds.Muted = false;
        onInterstitialClosed.Raise(l => l(false, error));
        LoadInterstitial();
    }
}
