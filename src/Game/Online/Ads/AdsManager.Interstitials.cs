/*
 * Keeps an interstitial video loaded and passes the service's events on to the game. A closed or
 * failed showing starts the next load at once, while a failed load goes through Retry, which waits
 * longer each time. LoadInterstitial is the one way to a new load, and it cancels a waiting retry
 * first. Sound is muted from opening until the video closes or fails.
 */
namespace Fernhallow.Online;

/// <summary>Videos between two parts of the game. One is always loaded, or on its way.</summary>
public sealed partial class AdsManager
{
    /// <summary>
    /// Seconds of the last wait. It is doubled before use, so failures in a row wait 2, 4, 8
    /// seconds and so on, with no upper limit, until a load succeeds.
    /// </summary>
    private float timeoutInterstitial = 1;
    private Routine? _retry;

    public event Action? onInterstitialLoaded;
    public event Action? onInterstitialOpened;
    public event Action? onInterstitialClicEvent;
    public event Action<bool, string?>? onInterstitialClosed;

    public bool interstitialReady => Service.HasInterstitial;

    public void ShowInsterstitial(string placement)
    {
        // If nothing is ready, this call shows nothing and only starts a load.
        if (adPlaying) onInterstitialClosed.Raise(false, "Another video is playing."); // whoever waits for this one goes on
        else if (interstitialReady) Service.ShowInterstitial(placement);
        else LoadInterstitial();
    }

    public void LoadInterstitial()
    {
        _retry?.Stop(); // or two would be loaded at once
        Log.Info("AdsManager, LoadInterstitial");
        Service.LoadInterstitial();
    }

    private void HearInterstitials()
    {
        // Each subscription is given with its removal, so both must name the same handler.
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
        // The next failure begins again with a wait of 2 seconds.
        timeoutInterstitial = 1;
        onInterstitialLoaded.Raise();
    }

    private void OnLoadFailed(string error)
    {
        Log.Info("InterstitialAdLoadFailedEvent");
        // A failed load is reported as a closing with false although nothing was open, so
        // listeners must not take a closing as proof that a video ran.
        onInterstitialClosed.Raise(false, error);
        _retry = Run(Retry());
    }

    private IEnumerator<Wait> Retry()
    {
        timeoutInterstitial *= 2;
        yield return Wait.Seconds(timeoutInterstitial);
        // Cleared before the load, because LoadInterstitial stops whatever _retry holds, and that
        // would be this very routine.
        _retry = null;
        LoadInterstitial();
    }

    private void OnInterstitialOpened()
    {
        Log.Info("InterstitialAdShowSucceededEvent");
        Sounds.Muted = true;
        onInterstitialOpened.Raise();
    }

    private void OnInterstitialClicked()
    {
        Log.Info("InterstitialAdClickedEvent");
        onInterstitialClicEvent.Raise();
    }

    private void OnInterstitialClosed()
    {
        Log.Info("InterstitialAdClosedEvent");
        Sounds.Muted = false;
        onInterstitialClosed.Raise(true, null);
        LoadInterstitial();
    }

    private void OnInterstitialFailed(string error)
    {
        Log.Info("InterstitialAdShowFailedEvent");
        // The sound comes back here as well, since a failed showing isn't followed by the code in
        // OnInterstitialClosed.
        Sounds.Muted = false;
        onInterstitialClosed.Raise(false, error);
        LoadInterstitial();
    }
}
