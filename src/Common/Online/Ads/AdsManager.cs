/*
 * Takes the ad service from its start to the result of each ad. Begin waits for the player's age,
 * sends the rules and options, initialises the service and then polls it for ads. ShowVideo starts
 * a rewarded video, whose events lead to OnFailed, or through OnRewarded and OnClosed to Report.
 * The flag adPlaying is shared by these steps and also keeps interstitials from starting over a
 * video.
 */
namespace Fernhallow;

/// <summary>
/// Connects the game with the ad service. The service is told how to treat the player, and the game gets the result of each ad exactly
/// once.
/// </summary>
public sealed partial class AdsManager : Component, IAds
{
    private const float PollSeconds = 5;
    private const float SecondsBeforeReport = 0.25f;
    private const string TestSuiteFlag = "is_test_suite";

    private static readonly ResetAtRestart _reset = new(static () => initialized = false);

    /// <summary>
    /// Set by the service's Initialized event. It is static because OpenTestSuite reads it without
    /// an instance.
    /// </summary>
    private static bool initialized;

    private bool adLastCheckedReady;
    private bool adPlaying;
    private bool videoclosed;
    private bool _isRewarded;
    private bool _hasBegun;

    /// <summary>Whether the service has got a user ID, with which it could recognise the player.</summary>
    private bool _isUserIdentified;
    private string placementName = "";

    public event OnRewardAvaible? onAdAvaible;
    public event OnAdHasEnded? onVideoAdHasEnded;

    public required IMediation Service { get; init; }

    public bool adReady => Service.HasAd && !adPlaying;

    private static string platformAppKey => RuziDudaredov.KeysFile.Mediation_IOSNormal;

    private static BasicSetupData? data => Resources.Load<BasicSetupData>(BasicSetupData.Path);

    /// <summary>Opens the ad service's own test screen, for people who test the game.</summary>
    public static void OpenTestSuite()
    {
        // Begin saves this flag when CheckSubscribeMe returns true. Without it, the cheats found
        // by the same check are logged.
        if (SaveManager.GetGlobalVar(TestSuiteFlag, false))
        {
            if (initialized) Scenes.The<AdsManager>()?.Service.LaunchTestSuite();
            else Toast.Show("The ad service hasn't started yet.");
            return;
        }
        Toast.Show("The ad service is not in its test mode.");
        CheatsManager.CheckSubscribeMe(out var cheats);
        if (cheats.Count == 0) Log.Info("OpenTestSuite: the playerpref CEMS dont exist");
        foreach (var (name, count) in cheats) Log.Info($"The cheat \"{name}\" has been redeemed {count} time(s)");
    }

    public void ShowVideo(string placementNameToShow)
    {
        // Dropped without an event, because onVideoAdHasEnded belongs to the ad that is still
        // playing.
        if (adPlaying) return;
        if (!adReady)
        {
            onVideoAdHasEnded.Raise(static l => l(new AdResult("AdNotReady", "", "", 0, false, null)));
            onAdAvaible.Raise(static l => l(false));
            return;
        }
        (placementName, videoclosed, _isRewarded, adPlaying) = (placementNameToShow, false, false, true);
        Sounds.Muted = true;
        // Comes last, so that events raised during the call find the fields already set for this
        // ad.
        Service.ShowVideo(placementNameToShow);
    }

    public void LoadRewardedVideo()
    {
        Log.Info("AdsManager, LoadRewardedVideo");
        Service.LoadAd();
    }

    public bool IsUnderCap(string placementName) => Service.IsUnderCap(placementName);

    public int RewardOf(string placementName) => Service.RewardOf(placementName);

    public void CreateSegment(int level) => Service.SetSegment(PlayerSegment.Of(level));

    /// <summary>
    /// The subscriptions must exist before Begin calls Initialize. The built-in service raises
    /// Initialized within that call, and if it were missed, initialized would stay false and no
    /// first interstitial would be loaded.
    /// </summary>
    protected override void OnEnabled()
    {
        Listen(Service, s => s.Initialized += OnInitializationCompleted,
            s => s.Initialized -= OnInitializationCompleted, whileEnabled: true);
        Listen(Service, s => s.Opened += OnOpened, s => s.Opened -= OnOpened, whileEnabled: true);
        Listen(Service, s => s.AvailabilityChanged += OnAvailability, s => s.AvailabilityChanged -= OnAvailability, whileEnabled: true);
        Listen(Service, s => s.Rewarded += OnRewarded, s => s.Rewarded -= OnRewarded, whileEnabled: true);
        Listen(Service, s => s.Closed += OnClosed, s => s.Closed -= OnClosed, whileEnabled: true);
        Listen(Service, s => s.Failed += OnFailed, s => s.Failed -= OnFailed, whileEnabled: true);
        Listen(Service, s => s.ImpressionRecorded += OnImpression, s => s.ImpressionRecorded -= OnImpression, whileEnabled: true);
        Listen(() => CCPA.Answered += OnAnswered, () => CCPA.Answered -= OnAnswered, whileEnabled: true);
        SubscribeInterstitials();
    }

    protected override void OnStarted() => Run(Begin());

    protected override void OnPause(bool paused) => Service.Pause(paused);

    protected override void OnDestroyed()
    {
        // If the component goes away during a video, its handlers can no longer turn the sound on
        // again.
        if (adPlaying) Sounds.Muted = false;
    }

    private IEnumerator<Wait> Begin()
    {
        yield return Wait.Frame;
        while (!CCPA.IsAgeKnown) yield return Wait.RealSeconds(1); // otherwise a child could get ads for adults
        if (CheatsManager.CheckSubscribeMe(out _))
        {
            SaveManager.SetGlobalVar(TestSuiteFlag, true);
            Service.SetOption(TestSuiteFlag, "enable");
        }
        _hasBegun = true;
        // Rules and options are sent before Initialize, because OnInitializationCompleted requests
        // an interstitial immediately.
        SendRules();
        CreateSegment(1);
        Service.ReportRewardsToClient();
        AdRules.CacheOnlyImages(Service);
        Service.Initialize(platformAppKey);
        yield return Wait.Seconds(0.1f);
        while (true)
        {
            // The assignment inside the condition stores each change, but only a change from false
            // to true is announced. A change from true to false is stored silently.
            if (adReady != adLastCheckedReady && (adLastCheckedReady = adReady)) OnAvailability(true);
            yield return Wait.Seconds(PollSeconds);
        }
    }

    private void SendRules()
    {
        AdRules.ApplyTo(Service, data);
        var isNamed = !CCPA.isMinor();
        // Both values are false for a child at the first call, so no ID is sent. An adult gets one
        // ID, which further answers don't replace. If an adult's answer changes to that of a
        // child, the ID is overwritten and consent is withdrawn here, because ApplyTo returns for
        // minors before it sets consent.
        if (isNamed == _isUserIdentified) return;
        _isUserIdentified = isNamed;
        Service.SetUserId(isNamed ? AdRules.NewUserId() : "");
        if (isNamed) Preferences.Set("ADID", "");
        else Service.SetConsent(false);
    }

    private void OnAnswered()
    {
        if (!_hasBegun) return;
        CreateSegment(1);
        SendRules();
        // SendRules has just set the cache option back to "ALL", so the limit to images must be
        // sent again.
        AdRules.CacheOnlyImages(Service);
    }

    private void OnInitializationCompleted()
    {
        initialized = true;
        LoadInterstitial();
    }

    private void OnAvailability(bool isThere)
    {
        if (isThere) Log.Info("AdAvailable");
        onAdAvaible.Raise(l => l(isThere));
    }

    private static void OnOpened() => Log.Info("RewardedVideoAdOpenedEvent");

    /// <summary>Handles a closed ad. If the player has earned no reward, nothing is reported, and the next ad can start.</summary>
    private void OnClosed()
    {
        videoclosed = true;
        Sounds.Muted = false;
        // After a reward, adPlaying stays true, so that ShowVideo can't replace placementName
        // before Report reads it.
        if (!_isRewarded) adPlaying = false;
    }

    private void OnRewarded(AdReward reward)
    {
        // Makes the next poll announce an available ad as new. The built-in service is without an
        // ad for only 0.8 seconds, which a poll every 5 seconds could miss.
        adLastCheckedReady = false;
        _isRewarded = true;
        Log.Info("AdFinished");
        Run(Report(reward));
    }

    /// <summary>Reports a reward after the ad was closed. The two events can come in any order.</summary>
    private IEnumerator<Wait> Report(AdReward reward)
    {
        while (!videoclosed) yield return Wait.Frame;
        yield return Wait.RealSeconds(SecondsBeforeReport);
        // Cleared before the event, so that a listener that asks for another ad isn't turned away
        // by ShowVideo.
        adPlaying = false;
        var end = new AdResult(placementName, reward.Placement, reward.Name, reward.Amount, true, null);
        onVideoAdHasEnded.Raise(l => l(end));
        FirebaseManager.SendEvents("AdRevenue", [("Micros", (long)reward.Amount)]);
    }

    /// <summary>
    /// The error is null if the player closed a built-in ad early. No reward is reported in either
    /// case.
    /// </summary>
    private void OnFailed(string? error)
    {
        adPlaying = false;
        Sounds.Muted = false;
        var end = new AdResult(placementName, "", "", 0, false, error);
        onVideoAdHasEnded.Raise(l => l(end));
    }

    /// <summary>
    /// Called for rewarded videos and interstitials alike. Unknown revenue counts as 0 in analytics
    /// and in the log, while AttributionManager gets the impression unchanged.
    /// </summary>
    private static void OnImpression(Impression seen)
    {
        ZVAnalyticsAdapter.TrackAdImpressionEvent(seen.Network, seen.Placement, seen.AdUnit, seen.Revenue ?? 0, seen.Instance);
        Log.Info($"Ad Scene cost: {NumberText.Of(seen.Revenue ?? 0)} __ {NumberText.Of(seen.LifetimeRevenue)}");
        Log.Info($"QA::Ad_Platform: {seen.Network} Unit_Name: {seen.Instance}");
        Scenes.The<AttributionManager>()?.Report(seen);
        SKANValueUpdater.AdWatched();
    }
}
