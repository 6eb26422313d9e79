namespace Fernhallow.Tests;

/// <summary>What a service of videos is told, and how the game bears whatever it answers.</summary>
public sealed class AdRulesTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly Service _service = new();
    private readonly AdsManager _ads;

    public AdRulesTests()
    {
        GameSetup.RegisterContent();
        _ads = new AdsManager { Service = _service };
        Preferences.Set("PlayerAge", 30);
    }

    public void Dispose() => _game.Dispose();

    private void Begin()
    {
        _game.Spawn(new SceneObject("Videos") { Components = { _ads } });
        _game.Run(0.5f);
    }

    [Fact]
    public void Children_are_told_to_be_children_and_nothing_else_about_them_is()
    {
        Preferences.Set("PlayerAge", 9);
        Begin();
        var flags = _service.Calls.TakeWhile(static t => !t.StartsWith("minor", StringComparison.Ordinal))
            .Select(static t => t.Split('=')[1]);
        Assert.Equal([.. Yes(7), "MAX_AD_CONTENT_RATING_T", "ALL", .. Yes(11), "1", "true"], flags);
        Assert.Equal(["minorUsers 1", "here", "social_cache=IMAGE", "begin"], _service.Calls[^4..]);

        _service.Calls.Clear();
        CCPA.SetAge(30); // a grown-up has typed the age anew
        Assert.Contains("do_not_sell=false", _service.Calls);
        Assert.Equal("social_cache=IMAGE", _service.Calls[^1]);
        Assert.NotEmpty(_service.User);
        CCPA.GDPROptOut(true); // and changes another answer
        Assert.Contains("do_not_sell=true", _service.Calls);
        Assert.Equal(("consent False", ""), (_service.Calls[^2], _service.User));

        static IEnumerable<string> Yes(int times) => Enumerable.Repeat("true", times);
    }

    [Fact]
    public void Nothing_is_told_before_the_player_s_age_is_known()
    {
        Preferences.Delete("PlayerAge");
        Begin();
        Assert.Empty(_service.Calls);
        Preferences.Set("PlayerAge", 12);
        _game.Run(1.5f);
        Assert.Contains("is_child_directed=true", _service.Calls);
    }

    [Fact]
    public void A_grown_up_s_answer_reaches_the_service_at_the_start_and_whenever_it_changes()
    {
        AdConsent.Answer(agrees: true);
        Begin();
        Assert.Contains("consent True", _service.Calls);
        Assert.Matches("^[1-9][0-9]{3}-[0-9]{4}-[0-9]{12}-[0-9]{8}$", _service.User);
        AdConsent.Answer(agrees: false);
        Assert.Equal("consent False", _service.Calls[^2]);
    }

    [Theory]
    [InlineData("2~2878.3~dv.", true, true)]
    [InlineData("1~1.35", true, false)]
    [InlineData("1~12878", true, false)]
    [InlineData("", true, false)]
    [InlineData("", false, true)]
    [InlineData("3~2878", true, null)]
    public void The_text_of_the_consent_form_decides(string providers, bool isAsked, bool? consent) =>
        Assert.Equal(consent, AdRules.ReadConsent(providers, isAsked));

    [Theory]
    [InlineData(false, AdmobContentRating.General, 'T')]
    [InlineData(true, AdmobContentRating.General, 'G')]
    [InlineData(true, AdmobContentRating.Teen, 'T')]
    public void Only_a_game_for_everybody_chooses_how_strong_videos_may_be(bool isForAll, AdmobContentRating rating, char last) =>
        Assert.Equal(last, AdRules.ContentRating(new BasicSetupData { isGlobalAudience = isForAll, admobRating = rating })[^1]);

    [Fact]
    public void One_that_can_t_be_loaded_is_asked_for_after_two_four_and_eight_seconds()
    {
        _service.FailsToLoad = true;
        Begin();
        Assert.Equal([1, 1, 2, 2, 3], [Loads(1.3f), Loads(0), Loads(0.4f), Loads(3.6f), Loads(0.6f)]);
        _service.FailsToLoad = false;
        Assert.Equal([3, 4, 4], [Loads(7), Loads(1.2f), Loads(20)]);
        _service.FailsToLoad = true;
        _service.CloseInterstitial(); // the next one, which fails, and again two seconds later
        Assert.Equal([5, 6], [Loads(1.8f), Loads(0.4f)]);

        int Loads(float seconds)
        {
            _game.Run(seconds);
            return _service.Loads;
        }
    }

    [Fact]
    public void A_reward_is_told_once_whether_it_comes_before_the_end_or_after_it()
    {
        var ends = new List<AdResult>();
        _ads.onVideoAdHasEnded += ends.Add;
        Begin();
        foreach (var rewardFirst in (bool[])[true, false])
        {
            _ads.ShowVideo("Rest");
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
        _service.End(); // and nothing else is ever told
        _game.Run(1);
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
    public void What_a_video_has_brought_is_counted_unless_a_child_watched_it(int age, int expected)
    {
        Preferences.Set("PlayerAge", age);
        _game.Spawn(new SceneObject("Counting") { Components = { new AttributionManager() } });
        Begin();
        _game.Run(2); // so long it takes until somebody counts
        _service.Show(new Impression("net", "Rest", "REWARDED_VIDEO", "film", "7", "auction", Revenue: 0.25, LifetimeRevenue: 1));
        Assert.Equal(expected, _game.Lines.Count(static l =>
            l.Text == "Attribution: 0.25 USD for REWARDED_VIDEO Rest by net, film 7, impression auction"));
    }

    [Fact]
    public void A_refusal_holds_for_whoever_counts_players_also_after_the_window_comes_back()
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

        public void Initialize(string appKey)
        {
            Calls.Add("begin");
            Initialized.Raise();
        }

        public void LoadInterstitial()
        {
            Loads++;
            if (FailsToLoad) InterstitialLoadFailed.Raise("offline");
            else InterstitialReady.Raise();
        }
    }
}
