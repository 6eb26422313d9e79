/*
 * Runs a timed film for rewarded and interstitial videos alike and reports how it ended. ShowVideo
 * and ShowInsterstitial check that they may start, then Begin notes placement and kind, mutes the
 * sound, opens the screen and runs Play. The film's end, an error and the close button all lead to
 * End, which undoes this and raises the event for that kind. The flag adPlaying ties these
 * together: one video at a time, and one that is over isn't ended twice. Apart from that, Poll
 * announces when videos become available.
 */
namespace Fernhallow.Online;

/// <summary>
/// Plays the videos that are watched for a reward. There is no video service on a desktop: a short film of the game's own runs in
/// its place, and everything around it behaves as with a real one.
/// </summary>
public sealed class AdsManager : Component, IAds
{
    private const float PollSeconds = 5;
    private const float SecondsBeforeReport = 0.25f;

    /// <summary>
    /// What Poll saw last; it differs from adReady until the next look.
    /// </summary>
    private bool adLastCheckedReady;
    private bool adPlaying;
    private bool _isInterstitial;
    private string placementName = "";

    public event Action<bool>? onAdAvaible;
    public event Action<VideoEnd>? onVideoAdHasEnded;
    public event Action? onInterstitialLoaded;
    public event Action? onInterstitialOpened;
    public event Action<bool, string?>? onInterstitialClosed;

    /// <summary>Never comes: the film leads nowhere.</summary>
    public event Action? onInterstitialClicEvent { add { } remove { } }

    /// <summary>What is shown while a video plays.</summary>
    public required SceneObject Screen { get; init; }
    public required Slider Progress { get; init; }
    public required Button CloseButton { get; init; }
    public float VideoSeconds { get; init; } = 6;

    /// <summary>No video can be had, as without a connection.</summary>
    public bool IsUnavailable { get; set; }

    /// <summary>The next video breaks off with an error.</summary>
    public bool FailsNext { get; set; }

    /// <summary>
    /// Also false during a video, so Poll can announce videos anew after one has ended.
    /// </summary>
    public bool adReady => !IsUnavailable && !adPlaying;

    public bool interstitialReady { get; private set; }

    public void ShowVideo(string placementNameToShow)
    {
        if (adPlaying) return;
        // A running video was ruled out above, so only IsUnavailable leads here. The caller gets
        // an end without a placement, then word that nothing is available.
        if (!adReady)
        {
            onVideoAdHasEnded.Raise(new VideoEnd("AdNotReady", "", "", 0, false, null));
            onAdAvaible.Raise(false);
            return;
        }
        Begin(placementNameToShow, isInterstitial: false);
    }

    public void ShowInsterstitial(string placement)
    {
        if (adPlaying) return;
        if (!interstitialReady)
        {
            LoadInterstitial();
            return;
        }
        // Used up by showing; only LoadInterstitial sets it again.
        interstitialReady = false;
        onInterstitialOpened.Raise();
        Begin(placement, isInterstitial: true);
    }

    public void LoadInterstitial()
    {
        // The refusal arrives as a closing with false, though nothing was opened.
        if (IsUnavailable)
        {
            onInterstitialClosed.Raise(false, "There is nothing to show.");
            return;
        }
        // Nothing has to be fetched, so the video is ready and listeners hear of it before this
        // call returns.
        interstitialReady = true;
        onInterstitialLoaded.Raise();
    }

    public bool IsUnderCap(string placementName) => Placements.IsUnderCap(placementName);

    /// <summary>
    /// −1 marks an unknown placement, apart from a known one whose amount is 0.
    /// </summary>
    public int RewardOf(string placementName) => Placements.Find(placementName)?.Amount ?? -1;

    public void SetConsent(bool allowsPersonalAds) => Log.Info($"Videos chosen for the player: {(allowsPersonalAds ? "yes" : "no")}");

    public void CreateSegment(int level) => Log.Info($"Segment of the player: {(CCPA.isMinor() ? "minorUsers" : "adultUsers")}, level {level}");

    protected override void OnStarted()
    {
        Screen.Active = false;
        CloseButton.Clicked += () => End(completed: false, null);
        Run(Poll());
    }

    protected override void OnDestroyed()
    {
        // The mute is shared with the rest of the game and would outlast this component.
        if (adPlaying) Sounds.Muted = false;
    }

    private void Begin(string placement, bool isInterstitial)
    {
        (placementName, _isInterstitial) = (placement, isInterstitial);
        // Set before Play runs, because its loop goes on only while this is true.
        adPlaying = true;
        Sounds.Muted = true;
        Screen.Active = true;
        Run(Play());
    }

    private IEnumerator<Wait> Poll()
    {
        yield return Wait.Seconds(0.1f);
        while (true)
        {
            // The inner assignment stores the new state, and its value decides whether to raise.
            // From false to true it raises; from true to false it is only stored. A change that
            // comes and goes within one 5-second pause isn't noticed.
            if (adReady != adLastCheckedReady && (adLastCheckedReady = adReady)) onAdAvaible.Raise(true);
            yield return Wait.Seconds(PollSeconds);
        }
    }

    private IEnumerator<Wait> Play()
    {
        if (FailsNext)
        {
            // Cleared at once so that one request spoils one video. The error path skips the
            // impression event and counts no reward.
            FailsNext = false;
            yield return Wait.RealSeconds(0.5f);
            End(completed: false, "The video can't be played.");
            yield break;
        }
        ZVAnalyticsAdapter.TrackAdImpressionEvent("built-in", placementName, _isInterstitial ? "INTERSTITIAL" : "REWARDED_VIDEO", revenue: 0, "film");
        // Unscaled time keeps the film's length when game time is slowed or halted. With 6
        // seconds, the bar stands at 0.5 after 3. A length of 0 skips the loop, so nothing is
        // divided by it.
        for (var seconds = 0f; seconds < VideoSeconds && adPlaying; seconds += Time.UnscaledDelta)
        {
            Progress.Value = seconds / VideoSeconds;
            yield return Wait.Frame;
        }
        if (!adPlaying) yield break;
        yield return Wait.RealSeconds(SecondsBeforeReport);
        End(completed: true, null);
    }

    /// <summary>Every video has one end, also the one that the player closes early.</summary>
    private void End(bool completed, string? error)
    {
        // The close button may call this when nothing plays, or after the end was already
        // reported.
        if (!adPlaying) return;
        // Cleared before the events below, so a listener may start another video from its handler.
        adPlaying = false;
        Screen.Active = false;
        Sounds.Muted = false;
        // Only a film that ran to its end counts towards the placement's cap; closing early or
        // failing leaves it as it was.
        if (completed)
        {
            SKANValueUpdater.AdWatched();
            Placements.Count(placementName);
        }
        // For an interstitial only an error gives false, so closing it early still reports true. A
        // rewarded video passes completed along, which is what tells an early close from a full
        // viewing; an unknown placement yields an empty reward and amount 0.
        if (_isInterstitial) onInterstitialClosed.Raise(error == null, error);
        else onVideoAdHasEnded.Raise(new VideoEnd(placementName, placementName, Placements.Find(placementName)?.Reward ?? "", Placements.Find(placementName)?.Amount ?? 0, completed, error));
    }
}
