using System.Globalization;

namespace Fernhallow;

/// <summary>
/// There is no video service on a desktop: a short film of the game's own runs in its place, and everything around it behaves as with a
/// real one.
/// </summary>
public sealed class AdService : Component, IMediation
{
    /// <summary>After a film that was watched the next one is on its way for a moment.</summary>
    private const float SecondsToNext = 0.8f;

    private bool _isPlaying;
    private bool _isInterstitial;
    private bool _isLoadingNext;
    private string _placement = "";

    /// <summary>Counts the films, so that one that was closed doesn't go on when the next begins at the same moment.</summary>
    private int _adCount;

    public event Action? Initialized;
    public event Action<bool>? AvailabilityChanged;
    public event Action? Opened;
    public event Action<AdReward>? Rewarded;
    public event Action? Closed;
    public event Action<string?>? Failed;
    public event Action? InterstitialReady;
    public event Action<string>? InterstitialLoadFailed;
    public event Action? InterstitialOpened;
    public event Action? InterstitialClosed;
    public event Action<string>? InterstitialFailed;
    public event Action<Impression>? ImpressionRecorded;

    /// <summary>Never comes: the film leads nowhere.</summary>
    public event Action? InterstitialClicked { add { } remove { } }

    /// <summary>What is shown while a film runs.</summary>
    public required SceneObject Screen { get; init; }
    public required Slider Progress { get; init; }
    public required Button CloseButton { get; init; }
    public float AdSeconds { get; init; } = 6;

    /// <summary>How long it can't be closed.</summary>
    public float SecondsUntilClosable { get; init; }

    /// <summary>Tells the seconds that are left.</summary>
    public Label? Left { get; init; }

    /// <summary>No film can be had, as without a connection.</summary>
    public bool IsUnavailable { get; set; }

    /// <summary>The next film breaks off with an error.</summary>
    public bool FailsNext { get; set; }

    public bool HasAd => !IsUnavailable && !_isPlaying && !_isLoadingNext;

    public bool HasInterstitial { get; private set; }

    /// <summary>The films are for everybody, whatever is told about the player.</summary>
    public void SetOption(string name, string value) { }

    public void SetConsent(bool allowsPersonalAds) => Log.Info($"Films chosen for the player: {(allowsPersonalAds ? "yes" : "no")}");

    /// <summary>Nobody is followed here.</summary>
    public void SetUserId(string id) { }

    public void SetSegment(PlayerSegment segment) => Log.Info($"Segment of the player: {segment.Name}, level {segment.Level}");

    /// <summary>There is no server that could be told instead.</summary>
    public void ReportRewardsToClient() { }

    public void Initialize(string appKey) => Initialized.Raise();

    /// <summary>A film stands still with the game.</summary>
    public void Pause(bool isPaused) { }

    /// <summary>The films lie on the disk, and the next one comes by itself.</summary>
    public void LoadAd() => AvailabilityChanged.Raise(HasAd);

    public void ShowVideo(string placement) => StartAd(placement, isInterstitial: false);

    public void LoadInterstitial()
    {
        HasInterstitial = !IsUnavailable;
        if (HasInterstitial) InterstitialReady.Raise();
        else InterstitialLoadFailed.Raise("There is nothing to show.");
    }

    public void ShowInterstitial(string placement)
    {
        HasInterstitial = false;
        InterstitialOpened.Raise();
        StartAd(placement, isInterstitial: true);
    }

    public bool IsUnderCap(string placement) => Placements.IsUnderCap(placement);

    public int RewardOf(string placement) => Placements.Find(placement)?.Amount ?? -1;

    public void LaunchTestSuite()
    {
        if (!_isPlaying) StartAd("Test", isInterstitial: true);
    }

    /// <summary>The player has seen enough.</summary>
    public void Close()
    {
        if (_isPlaying && CloseButton.Owner.Active) End();
    }

    protected override void OnStarted()
    {
        Screen.Active = false;
        CloseButton.Clicked += Close;
    }

    private void End()
    {
        Stop();
        if (_isInterstitial) InterstitialClosed.Raise();
        else Failed.Raise(null);
    }

    private void StartAd(string placement, bool isInterstitial)
    {
        (_placement, _isInterstitial, _isPlaying) = (placement, isInterstitial, true);
        CloseButton.Owner.Active = SecondsUntilClosable <= 0;
        Screen.Active = true;
        Run(Play(++_adCount));
    }

    private IEnumerator<Wait> Play(int ad)
    {
        if (FailsNext)
        {
            FailsNext = false;
            yield return Wait.RealSeconds(0.5f);
            if (!IsPlayingAd(ad)) yield break;
            Stop();
            const string fault = "The video can't be played.";
            if (_isInterstitial) InterstitialFailed.Raise(fault);
            else Failed.Raise(fault);
            yield break;
        }
        if (!_isInterstitial) Opened.Raise();
        ImpressionRecorded.Raise(new Impression("built-in", _placement, _isInterstitial ? "INTERSTITIAL" : "REWARDED_VIDEO",
            "film", InstanceId: "1", AuctionId: Guid.NewGuid().ToString(), Revenue: 0, LifetimeRevenue: 0));
        for (var seconds = 0f; seconds < AdSeconds && IsPlayingAd(ad); seconds += Time.UnscaledDelta)
        {
            Progress.Value = seconds / AdSeconds;
            Left?.Text = MathF.Ceiling(AdSeconds - seconds).ToString(CultureInfo.InvariantCulture);
            CloseButton.Owner.Active = seconds >= SecondsUntilClosable;
            yield return Wait.Frame;
        }
        if (!IsPlayingAd(ad)) yield break;
        if (_isInterstitial)
        {
            End();
            yield break;
        }
        Stop();
        Placements.Count(_placement);
        var reward = Placements.Find(_placement);
        Rewarded.Raise(
            reward == null ? new AdReward("DefaultRewardedVideo", "", 0) : new AdReward(_placement, reward.Reward, reward.Amount));
        Closed.Raise();
        Run(LoadNextAd());
    }

    private bool IsPlayingAd(int ad) => _isPlaying && ad == _adCount;

    private IEnumerator<Wait> LoadNextAd()
    {
        _isLoadingNext = true;
        AvailabilityChanged.Raise(false);
        yield return Wait.RealSeconds(SecondsToNext);
        _isLoadingNext = false;
        AvailabilityChanged.Raise(true);
    }

    private void Stop()
    {
        _isPlaying = false;
        Screen.Active = false;
    }
}
