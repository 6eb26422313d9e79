/*
 * Runs an AdsManager in a headless game against a recording ad service, and checks what the
 * service is told and how its answers change the game. Tests of the manager set age, consent or
 * failures first and then spawn it through StartAds, because its first calls depend on them. The
 * nested service notes options, consent and start in one ordered list, which the tests read from
 * its end. It ends no ad by itself: the tests raise its events by hand while they advance the
 * game's clock. xUnit builds a new instance for each test and each data row, so these fields carry
 * nothing over.
 */
namespace Fernhallow.Tests;

/// <summary>Checks which data of the player the ad service gets, and how the game handles its answers.</summary>
public sealed class AdRulesTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly Service _service = new();
    private readonly AdsManager _ads;

    public AdRulesTests()
    {
        GameSetup.RegisterContent();
        _ads = new AdsManager { Service = _service };
        // An adult is the default. Tests about a child or an unknown age overwrite this before
        // they call StartAds.
        Preferences.Set("PlayerAge", 30);
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The half second lets the manager start and make its first calls to the service. The retry
    /// test counts it as part of the first pause.
    /// </summary>
    private void StartAds()
    {
        _game.Spawn(new SceneObject("Videos") { Components = { _ads } });
        _game.Run(0.5f);
    }

    [Fact]
    public void The_ad_service_learns_nothing_about_a_child_except_that_it_is_a_child()
    {
        Preferences.Set("PlayerAge", 9);
        StartAds();
        // Collects the option values sent before the segment, whose entry "minorUsers 1" ends the
        // search. Each entry before it needs an equals sign, or [1] finds no second part and
        // throws. The comparison fixes number and order: 7 + 1 + 1 + 11 + 1 + 1 = 22 values.
        var flags = _service.Calls.TakeWhile(static t => !t.StartsWith("minor", StringComparison.Ordinal))
            .Select(static t => t.Split('=')[1]);
        Assert.Equal([.. Yes(7), "MAX_AD_CONTENT_RATING_T", "ALL", .. Yes(11), "1", "true"], flags);
        Assert.Equal(["minorUsers 1", "here", "social_cache=IMAGE", "begin"], _service.Calls[^4..]);

        // With an empty list, the checks below see only what the new age causes. The last entry is
        // then an option and not "begin", so the new rules are not followed by another start.
        _service.Calls.Clear();
        CCPA.SetAge(30); // the player enters the age of an adult
        Assert.Contains("do_not_sell=false", _service.Calls);
        Assert.Equal("social_cache=IMAGE", _service.Calls[^1]);
        Assert.NotEmpty(_service.User);
        CCPA.GDPROptOut(true); // the player opts out of personal ads
        Assert.Contains("do_not_sell=true", _service.Calls);
        // SetUserId writes to User and not to Calls, so the id does not move the consent from its
        // place second from the end. The opt-out also has to replace the id with empty text.
        Assert.Equal(("consent False", ""), (_service.Calls[^2], _service.User));

        static IEnumerable<string> Yes(int times) => Enumerable.Repeat("true", times);
    }

    [Fact]
    public void The_ad_service_gets_no_data_before_the_players_age_is_known()
    {
        Preferences.Delete("PlayerAge");
        StartAds();
        Assert.Empty(_service.Calls);
        Preferences.Set("PlayerAge", 12);
        // Nothing here starts the manager again: it has to pick up the new age within this time.
        _game.Run(1.5f);
        Assert.Contains("is_child_directed=true", _service.Calls);
    }

    [Fact]
    public void The_consent_of_an_adult_is_sent_at_the_start_and_after_each_change()
    {
        AdConsent.Answer(agrees: true);
        StartAds();
        Assert.Contains("consent True", _service.Calls);
        // Groups of 4, 4, 12 and 8 digits, the first not starting with 0, as in
        // 1234-0000-000000000000-00000000.
        Assert.Matches("^[1-9][0-9]{3}-[0-9]{4}-[0-9]{12}-[0-9]{8}$", _service.User);
        AdConsent.Answer(agrees: false);
        Assert.Equal("consent False", _service.Calls[^2]);
    }

    /// <summary>
    /// The second and third rows differ from the first in the listed numbers: 12878 contains the
    /// digits 2878, so numbers must be compared whole and not searched for as text. An empty text
    /// means consent only if the player was not asked. The last row has the number 2878 but starts
    /// with 3, and gives null, neither yes nor no.
    /// </summary>
    [Theory]
    [InlineData("2~2878.3~dv.", true, true)]
    [InlineData("1~1.35", true, false)]
    [InlineData("1~12878", true, false)]
    [InlineData("", true, false)]
    [InlineData("", false, true)]
    [InlineData("3~2878", true, null)]
    public void The_result_of_the_consent_form_allows_or_forbids_personal_ads(string providers, bool isAsked, bool? consent) =>
        Assert.Equal(consent, AdRules.ReadConsent(providers, isAsked));

    /// <summary>
    /// Only the last letter of the rating is compared. In the first row the game is not for all
    /// ages, so its choice of General is ignored and T comes out.
    /// </summary>
    [Theory]
    [InlineData(false, AdmobContentRating.General, 'T')]
    [InlineData(true, AdmobContentRating.General, 'G')]
    [InlineData(true, AdmobContentRating.Teen, 'T')]
    public void Only_a_game_for_all_ages_can_choose_the_rating_of_its_ads(bool isForAll, AdmobContentRating rating, char lastLetter) =>
        Assert.Equal(lastLetter, AdRules.ContentRating(new BasicSetupData { isGlobalAudience = isForAll, admobRating = rating })[^1]);

    [Fact]
    public void A_failed_interstitial_is_requested_again_after_pauses_of_2_and_4_and_8_seconds()
    {
        _service.FailsToLoad = true;
        StartAds();
        // The elements run from left to right, each advancing the clock. With the 0.5 seconds of
        // StartAds the checks fall at 1.8, 1.8, 2.2, 5.8 and 6.4 seconds, so the second request
        // goes out at 2 and the third at 2 + 4 = 6.
        Assert.Equal([1, 1, 2, 2, 3], [Loads(1.3f), Loads(0), Loads(0.4f), Loads(3.6f), Loads(0.6f)]);
        _service.FailsToLoad = false;
        // The third request failed too, so the next waits 8 seconds and goes out at 14, between
        // the checks at 13.4 and 14.6. It succeeds, and 20 more seconds bring no fifth. Success
        // also resets the pause, which is why the failure after the closing below is retried after
        // 2 seconds and not 16.
        Assert.Equal([3, 4, 4], [Loads(7), Loads(1.2f), Loads(20)]);
        _service.FailsToLoad = true;
        _service.CloseInterstitial(); // this requests the next interstitial, which fails and is requested again after 2 seconds
        Assert.Equal([5, 6], [Loads(1.8f), Loads(0.4f)]);

        int Loads(float seconds)
        {
            _game.Run(seconds);
            return _service.Loads;
        }
    }

    [Fact]
    public void A_reward_is_given_once_whether_it_arrives_before_or_after_the_end_of_the_ad()
    {
        var ends = new List<AdResult>();
        _ads.onVideoAdHasEnded += ends.Add;
        StartAds();
        foreach (var rewardFirst in (bool[])[true, false])
        {
            _ads.ShowVideo("Rest");
            // This request comes while "Rest" is still running and must not take its place: both
            // results carry the name "Rest".
            _ads.ShowVideo("Other");
            if (rewardFirst) _service.Reward();
            _game.Run(1);
            _service.End();
            _game.Run(1);
            if (!rewardFirst) _service.Reward();
            Assert.False(Sounds.Muted);
            _game.Run(1);
        }
        Assert.Equal([("Rest", 5, true), ("Rest", 5, true)], ends.Select(static e => (e.RequestedName, e.RewardAmount, e.Completed)));

        _ads.ShowVideo("Closed");
        _service.End(); // the ad ends without a reward from the service
        _game.Run(1);
        // The reward that follows belongs to "Next", although the ad before it ended without one.
        // The total of 3 shows that "Closed" was never reported. The service names "Rest" in its
        // rewards, so the name in the result has to come from the request.
        _ads.ShowVideo("Next");
        _service.Reward();
        _service.End();
        _game.Run(1);
        Assert.Equal("Next", ends[^1].RequestedName);
        Assert.Equal(3, ends.Count);
    }

    [Theory]
    [InlineData(30, 1)]
    [InlineData(9, 0)]
    public void The_revenue_of_an_ad_is_recorded_unless_a_child_watched_it(int age, int expected)
    {
        Preferences.Set("PlayerAge", age);
        _game.Spawn(new SceneObject("Counting") { Components = { new AttributionManager() } });
        StartAds();
        _game.Run(2); // the attribution service starts within 2 seconds
        _service.Show(new Impression("net", "Rest", "REWARDED_VIDEO", "film", "7", "auction", Revenue: 0.25, LifetimeRevenue: 1));
        // The whole line is compared, so a change to its wording or number format makes the count
        // 0 and fails the row of the adult.
        Assert.Equal(expected, _game.Lines.Count(static l =>
            l.Text == "Attribution: 0.25 USD for REWARDED_VIDEO Rest by net, film 7, impression auction"));
    }

    [Fact]
    public void Attribution_stays_off_without_consent_even_after_the_window_was_minimised()
    {
        AdConsent.Answer(agrees: true);
        _game.Spawn(new SceneObject("Counting") { Components = { new AttributionManager() } });
        _game.Run(2);
        Assert.Equal("counted", Last());
        AdConsent.Answer(agrees: false);
        Assert.Equal("not counted", Last());
        _game.Minimize(TimeSpan.FromMinutes(1));
        Assert.Equal("not counted", Last());
        AdConsent.Answer(agrees: true);
        Assert.Equal("counted", Last());

        // Reads the newest message about counting. It throws if there is none yet, so the game
        // must run before the first call.
        string Last() => _game.Lines.Last(static l => l.Text.StartsWith("Attribution: the player is ", StringComparison.Ordinal))
            .Text["Attribution: the player is ".Length..];
    }

    private sealed class Service : IMediation
    {
        public event Action? Initialized;
        public event Action<AdReward>? Rewarded;
        public event Action? Closed;
        public event Action? InterstitialReady;
        public event Action<string>? InterstitialLoadFailed;
        public event Action? InterstitialClosed;
        /// <summary>
        /// These events accept handlers and drop them, because the service never raises them. A
        /// test that needs one has to turn it into a plain event first.
        /// </summary>
        public event Action<bool>? AvailabilityChanged { add { } remove { } }
        public event Action? Opened { add { } remove { } }
        public event Action<string?>? Failed { add { } remove { } }
        public event Action? InterstitialOpened { add { } remove { } }
        public event Action? InterstitialClicked { add { } remove { } }
        public event Action<string>? InterstitialFailed { add { } remove { } }
        public event Action<Impression>? ImpressionRecorded;

        public List<string> Calls { get; } = [];
        public string User { get; private set; } = "";
        public int Loads { get; private set; }
        public bool FailsToLoad { get; set; }
        public bool HasAd => true;
        public bool HasInterstitial => false;

        public void SetOption(string name, string value) => Calls.Add($"{name}={value}");
        public void SetConsent(bool allowsPersonalAds) => Calls.Add("consent " + allowsPersonalAds);
        public void SetUserId(string id) => User = id;
        public void SetSegment(PlayerSegment segment) => Calls.Add($"{segment.Name} {segment.Level}");
        public void ReportRewardsToClient() => Calls.Add("here");
        public void Pause(bool isPaused) { }
        public void LoadAd() { }
        public void ShowVideo(string placement) { }
        public void ShowInterstitial(string placement) { }
        public bool IsUnderCap(string placement) => true;
        public int RewardOf(string placement) => 0;
        public void LaunchTestSuite() { }
        public void Reward() => Rewarded.Raise(new AdReward("Rest", "Coins", 5));
        public void Show(Impression impression) => ImpressionRecorded.Raise(impression);
        public void End() => Closed.Raise();
        public void CloseInterstitial() => InterstitialClosed.Raise();

        /// <summary>
        /// Answers within the call, so whatever the manager does on Initialized happens after
        /// "begin" is noted.
        /// </summary>
        public void Initialize(string appKey)
        {
            Calls.Add("begin");
            Initialized.Raise();
        }

        public void LoadInterstitial()
        {
            // Counted before the answer, since a handler may run at once and the count must
            // already include this request.
            Loads++;
            if (FailsToLoad) InterstitialLoadFailed.Raise("offline");
            else InterstitialReady.Raise();
        }
    }
}
