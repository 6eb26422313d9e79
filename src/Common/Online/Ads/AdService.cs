using System.Globalization;

namespace Fernhallow;

/// <summary>
/// The built-in ad service. There is no real one for desktop computers, so each ad is a short film of the game's own. All events are the
/// same as those of a real service.
/// </summary>
public sealed class AdService : Component, IMediation
{
    /// <summary>Seconds until the next ad is available after one was watched.</summary>
    private const float SecondsToNext = 0.8f;

    private bool _isPlaying;
    private bool _isInterstitial;
    private bool _isLoadingNext;
    private string _placement = "";

    /// <summary>
    /// Number of the current ad. It stops the routine of an ad that was closed, even if the next ad starts in the same frame.
    /// </summary>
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

    /// <summary>Never raised, because the built-in ads have no link that could be clicked.</summary>
    public event Action? InterstitialClicked { add { } remove { } }

    /// <summary>The object that is visible while an ad plays.</summary>
    public required SceneObject Screen { get; init; }
    public required Slider Progress { get; init; }
    public required Button CloseButton { get; init; }
    public float AdSeconds { get; init; } = 6;

    /// <summary>Seconds before the player can close an ad.</summary>
    public float SecondsUntilClosable { get; init; }

    /// <summary>Shows the seconds that are left.</summary>
    public Label? Left { get; init; }

    /// <summary>Whether no ads are available, as without a network.</summary>
    public bool IsUnavailable { get; set; }

    /// <summary>Whether the next ad fails with an error.</summary>
    public bool FailsNext { get; set; }

    public bool HasAd => !IsUnavailable && !_isPlaying && !_isLoadingNext;

    public bool HasInterstitial { get; private set; }

    /// <summary>Does nothing, because the built-in ads are suitable for every player.</summary>
    public void SetOption(string name, string value) { }

    public void SetConsent(bool allowsPersonalAds) => Log.Info($"Personal ads: {(allowsPersonalAds ? "yes" : "no")}");

    /// <summary>Does nothing, because the built-in service doesn't track players.</summary>
    public void SetUserId(string id) { }

    public void SetSegment(PlayerSegment segment) => Log.Info($"Segment of the player: {segment.Name}, level {segment.Level}");

    /// <summary>Does nothing, because there is no server to which rewards could be reported instead.</summary>
    public void ReportRewardsToClient() { }

    public void Initialize(string appKey) => Initialized.Raise();

    /// <summary>Does nothing, because an ad pauses together with the game.</summary>
    public void Pause(bool isPaused) { }

    /// <summary>Reports whether an ad is available. The films are on the disk, so nothing has to be loaded.</summary>
    public void LoadAd() => AvailabilityChanged.Raise(HasAd);

    public void ShowVideo(string placement) => StartAd(placement, isInterstitial: false);

    public void LoadInterstitial()
    {
        HasInterstitial = !IsUnavailable;
        if (HasInterstitial) InterstitialReady.Raise();
        else InterstitialLoadFailed.Raise("There is no ad.");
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

    /// <summary>Closes the ad, if that is allowed already. The player gets no reward.</summary>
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
            const string message = "The video can't be played.";
            if (_isInterstitial) InterstitialFailed.Raise(message);
            else Failed.Raise(message);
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
