using System.Text.Json;

namespace Fernhallow.Tests;

public sealed class AdsTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly AdService _service = new()
    { Screen = new SceneObject("Film"), Progress = new Slider(), CloseButton = new Button(), AdSeconds = 2 };
    private readonly Wall _offerwall = new();
    private readonly ToolAdsManager _ads;
    private readonly List<string> _answers = [];

    public AdsTests()
    {
        GameSetup.RegisterContent();
        var videos = new AdsManager { Service = _service };
        _ads = new ToolAdsManager { AdsManager = videos, OfferwallManager = _offerwall };
        _game.Spawn(new SceneObject("Ads") { Components = { _service, videos, _ads, _service.CloseButton } });
        _ads.Init();
        _ads.Init();
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    private void Watch(string name) =>
        _ads.ShowVideoAd((reward, completed) => _answers.Add($"{name} {reward.PlacementName} {completed}"), "Rest");

    [Fact]
    public void Every_video_is_answered_once_and_a_second_request_takes_over_the_answer()
    {
        Watch("first");
        Watch("second");
        _game.Run(3);
        Assert.Equal(["second Rest True"], _answers);

        Watch("closed");
        _service.CloseButton.Click();
        _service.FailsNext = true;
        Watch("failed");
        _game.Run(3);
        _service.IsUnavailable = true;
        Watch("missing");
        _ads.AdsManager = null;
        Watch("alone");
        Assert.Equal(["closed Rest False", "failed Rest False", "missing  False", "alone  False"], _answers[1..]);
    }

    [Fact]
    public void A_watched_video_is_counted_and_gives_what_its_placement_promises()
    {
        var coins = TableFile.Read("placements").Single(static r => r.Text("name") == "StoreFreeCoinsAD").Int("amount");
        Assert.Equal((coins, -1), (_ads.GetRewardVideoAd("StoreFreeCoinsAD"), _ads.GetRewardVideoAd("Nowhere")));
        for (var watched = 1; watched <= 40; watched++)
        {
            Assert.True(_ads.IsAdCappedAvailable("StoreFreeCoinsAD"));
            _ads.ShowVideoAd((reward, _) => _answers.Add($"{reward.Type} {reward.Amount}"), "StoreFreeCoinsAD");
            _game.Run(3);
        }
        Assert.Equal($"Coins {coins}", _answers[^1]);
        Assert.Equal((40, 40), (Preferences.GetInt(ZVAnalyticsAdapter.TotalAdsWatchedProp), Preferences.GetInt("AdsWatched")));
        Assert.False(_ads.IsAdCappedAvailable("StoreFreeCoinsAD"));
        _game.Clock.JumpTo("2026-05-02 12:00");
        Assert.True(_ads.IsAdCappedAvailable("StoreFreeCoinsAD"));
    }

    [Fact]
    public void Children_see_no_films_in_between_and_stories_that_wait_go_on()
    {
        void Closed(bool seen) => _answers.Add(seen.ToString());
        _ads.LoadInterstitial(() => _answers.Add("loaded"), () => _answers.Add("shown"), Closed);
        _game.Run(3);
        Assert.Equal(["loaded", "shown", "True"], _answers);

        Preferences.Set("PlayerAge", 8);
        _ads.LoadInterstitial(null, null, Closed);
        _ads.ShowInterstitial(Closed, "Between");
        _ads.ShowInterstitial(null, "Between");
        Assert.Equal(["False", "False"], _answers[3..]);
    }

    [Fact]
    public void Money_from_offers_goes_where_the_listener_wants_it()
    {
        _ads.onOfferwallCreditAvaible += (pay, amount) => pay(SaveManager.GetPersistentVariableBase("Currency", "Coins"), amount);
        _ads.ShowOfferwall(() => _answers.Add("open"));
        _ads.ShowOfferwall(() => _answers.Add("open again"));
        _offerwall.Earn(0);
        _offerwall.Earn(25);
        Assert.Equal(25, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Assert.Equal(["open", "open again"], _answers);
    }

    [Fact]
    public void Offers_open_for_a_game_whose_key_the_service_knows()
    {
        using var server = new StandInServer(question =>
        {
            if (!question.Path.EndsWith("?key=ours_60", StringComparison.Ordinal)) return new StandInServer.Reply("Who are you?", 401);
            return new StandInServer.Reply(question.Path.StartsWith("/balance", StringComparison.Ordinal) ? """{"balance":12,"earned":[]}"""
                : """{"name":"offerwall_unit","content":"https://offers.example/ours"}""");
        });
        File.WriteAllText(
            Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(new { offers = server.Address }));
        var (keys, before) = (Path.Combine(GameContent.Folder, LocalKeys.FileName), RuziDudaredov.KeysFile.OfferwallKey);
        try
        {
            Ask();
            Assert.Equal((0, -1), (_game.Opened.Count, Preferences.GetInt("currentEarnedCurrencyBalance", -1)));
            File.WriteAllText(keys, """{"RuziDudaredov":{"OfferwallKey":"ours_60"}}""");
            Ask();
            Assert.Equal(["https://offers.example/ours"], _game.Opened);
            StandInServer.Await(_game, static () => Preferences.Has("currentEarnedCurrencyBalance"));
            Assert.Equal(12, Preferences.GetInt("currentEarnedCurrencyBalance"));
        }
        finally
        {
            File.Delete(keys);
            RuziDudaredov.KeysFile.OfferwallKey = before;
            GameSetup.Register(); // the first scene is the first one again
        }

        void Ask()
        {
            GameSetup.Register();
            Scenes.SetStartScene(TestScenes.Name);
            _game.Restart();
            _game.Run(0.5f);
            Scenes.Find<TestScenes>()!.Show(nameof(test));
            _game.Run(0.2f);
            var isAnswered = false;
            Zelt.Ads!.OfferwallManager!.onOfferwallLoadedS += () => isAnswered = true;
            var button = Scenes.FindAll<Button>().Single(static b => b.Owner.GetBelow<Label>().Any(static l => l.Text == "CallOfferwall"));
            _game.Tap(button.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center));
            StandInServer.Await(_game, () => isAnswered);
            Assert.True(isAnswered);
        }
    }

    private sealed class Wall : IOfferwall
    {
        public event IOfferwall.OnOfferwallLoaded? onOfferwallLoadedS;
        public event IOfferwall.OnOfferwallAddCredit? onOfferwallCreditAvaible;

        public void ShowOfferwall() => onOfferwallLoadedS.Raise(static l => l());

        public void Earn(int amount) => onOfferwallCreditAvaible.Raise(l => l(amount));
    }
}
