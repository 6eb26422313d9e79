/*
 * Tests the ads of the game from the side of its callers: videos, interstitials and the offer
 * wall, all through ToolAdsManager. The constructor wires it to an AdsManager that plays
 * two-second films on an AdService, and to a fake offer wall that answers at once. Callbacks write
 * short texts into one list, so a test can check which of them ran, how often and in what order.
 * The last test leaves this wiring aside: it restarts the game and presses a real button against a
 * local web server.
 */
using System.Text.Json;

namespace Fernhallow.Tests;

public sealed class AdsTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    /// <summary>
    /// Films last 2 seconds, so the Run(3) calls in the tests see an ad through to its end.
    /// </summary>
    private readonly AdService _service = new()
    { Screen = new SceneObject("Film"), Progress = new Slider(), CloseButton = new Button(), AdSeconds = 2 };
    private readonly FakeOfferwall _offerwall = new();
    private readonly ToolAdsManager _ads;
    private readonly List<string> _results = [];

    public AdsTests()
    {
        GameSetup.RegisterContent();
        var videos = new AdsManager { Service = _service };
        _ads = new ToolAdsManager { AdsManager = videos, OfferwallManager = _offerwall };
        _game.Spawn(new SceneObject("Ads") { Components = { _service, videos, _ads, _service.CloseButton } });
        _ads.Init();
        // A second Init must not subscribe anything twice. If it did, results would arrive twice
        // and 25 earned coins would become 50.
        _ads.Init();
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Notes the name of the request beside the placement in the answer, which shows whose callback
    /// ran.
    /// </summary>
    private void Watch(string name) =>
        _ads.ShowVideoAd((reward, completed) => _results.Add($"{name} {reward.PlacementName} {completed}"), "Rest");

    [Fact]
    public void Every_ad_reports_its_result_once_and_a_second_request_replaces_the_first()
    {
        Watch("first");
        // Asked for while the first film is running. Only the second callback gets the result; the
        // first hears nothing at all.
        Watch("second");
        _game.Run(3);
        Assert.Equal(["second Rest True"], _results);

        Watch("closed");
        _service.CloseButton.Click();
        _service.FailsNext = true;
        Watch("failed");
        _game.Run(3);
        // From here on no film can start, and the answer has to come within the call, as the clock
        // does not run again before the check. The placement name is then empty, hence the two
        // spaces in "missing  False".
        _service.IsUnavailable = true;
        Watch("missing");
        _ads.AdsManager = null;
        Watch("alone");
        Assert.Equal(["closed Rest False", "failed Rest False", "missing  False", "alone  False"], _results[1..]);
    }

    [Fact]
    public void A_watched_ad_is_counted_and_gives_the_reward_of_its_placement()
    {
        // The expected amount is read from the table, so the table may change without breaking
        // this test. Single throws if the placement is missing or listed twice. An unknown
        // placement gives -1.
        var coins = TableFile.Read("placements").Single(static r => r.Text("name") == "StoreFreeCoinsAD").Int("amount");
        Assert.Equal((coins, -1), (_ads.GetRewardVideoAd("StoreFreeCoinsAD"), _ads.GetRewardVideoAd("Nowhere")));
        // The 40 is written here as a number and must match the cap of this placement: the ad is
        // available before each of the 40 views and no longer after the last.
        for (var watched = 1; watched <= 40; watched++)
        {
            Assert.True(_ads.IsAdCappedAvailable("StoreFreeCoinsAD"));
            _ads.ShowVideoAd((reward, _) => _results.Add($"{reward.Type} {reward.Amount}"), "StoreFreeCoinsAD");
            _game.Run(3);
        }
        Assert.Equal($"Coins {coins}", _results[^1]);
        Assert.Equal((40, 40), (Preferences.GetInt(ZVAnalyticsAdapter.TotalAdsWatchedProp), Preferences.GetInt("AdsWatched")));
        Assert.False(_ads.IsAdCappedAvailable("StoreFreeCoinsAD"));
        // The cap holds only for a time: once the clock has jumped to another date, the same
        // placement is available again.
        _game.Clock.JumpTo("2026-05-02 12:00");
        Assert.True(_ads.IsAdCappedAvailable("StoreFreeCoinsAD"));
    }

    [Fact]
    public void Children_see_no_interstitials_and_dialogues_continue_without_them()
    {
        void Closed(bool seen) => _results.Add(seen.ToString());
        _ads.LoadInterstitial(() => _results.Add("loaded"), () => _results.Add("shown"), Closed);
        _game.Run(3);
        Assert.Equal(["loaded", "shown", "True"], _results);

        Preferences.Set("PlayerAge", 8);
        // For a child the answer False comes at once, without any run of the clock, so that
        // whatever waits for the end of the ad can go on. The call with null below shows that the
        // callback may be left out.
        _ads.LoadInterstitial(null, null, Closed);
        _ads.ShowInterstitial(Closed, "Between");
        _ads.ShowInterstitial(null, "Between");
        Assert.Equal(["False", "False"], _results[3..]);
    }

    [Fact]
    public void Coins_from_the_offer_wall_are_added_to_the_players_coins()
    {
        // The manager hands over the way to pay and the amount; the subscriber chooses the
        // variable that receives the coins. Here 0 + 25 = 25.
        _ads.onOfferwallCreditAvaible += (pay, amount) => pay(SaveManager.GetPersistentVariableBase("Currency", "Coins"), amount);
        _ads.ShowOfferwall(() => _results.Add("open"));
        // Each callback serves one opening. If the first were kept, the list would hold "open"
        // twice.
        _ads.ShowOfferwall(() => _results.Add("open again"));
        _offerwall.Earn(0);
        _offerwall.Earn(25);
        Assert.Equal(25, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Assert.Equal(["open", "open again"], _results);
    }

    [Fact]
    public void The_offer_wall_opens_only_for_a_game_with_a_valid_key()
    {
        // Answers 401 unless the path ends with the expected key. With it, paths that begin with
        // /balance get the balance, and others get the page to open.
        using var server = new StandInServer(request =>
        {
            if (!request.Path.EndsWith("?key=ours_60", StringComparison.Ordinal)) return new StandInServer.Reply("Who are you?", 401);
            return new StandInServer.Reply(request.Path.StartsWith("/balance", StringComparison.Ordinal) ? """{"balance":12,"earned":[]}"""
                : """{"name":"offerwall_unit","content":"https://offers.example/ours"}""");
        });
        File.WriteAllText(
            Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(new { offers = server.Address }));
        // Both the keys file and the static key outlive this test, so the old key is remembered
        // here and the finally block puts things back even after a failure.
        var (keys, before) = (Path.Combine(GameContent.Folder, LocalKeys.FileName), RuziDudaredov.KeysFile.OfferwallKey);
        try
        {
            OpenOffers();
            // Without the key the wall still reports back, but no page opens and no balance is
            // stored, so the default of -1 comes out.
            Assert.Equal((0, -1), (_game.Opened.Count, Preferences.GetInt("currentEarnedCurrencyBalance", -1)));
            File.WriteAllText(keys, """{"RuziDudaredov":{"OfferwallKey":"ours_60"}}""");
            OpenOffers();
            Assert.Equal(["https://offers.example/ours"], _game.Opened);
            // The balance has its own request and may arrive after the page has opened, so it is
            // awaited separately.
            StandInServer.Await(_game, static () => Preferences.Has("currentEarnedCurrencyBalance"));
            Assert.Equal(12, Preferences.GetInt("currentEarnedCurrencyBalance"));
        }
        finally
        {
            File.Delete(keys);
            RuziDudaredov.KeysFile.OfferwallKey = before;
            GameSetup.Register(); // restores the start scene
        }

        // Starts the game afresh in the test scene and presses the offer wall button. Register has
        // to come before SetStartScene, because it sets the start scene itself. The handler is
        // added after the restart, to the offer wall of the new run.
        void OpenOffers()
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

    private sealed class FakeOfferwall : IOfferwall
    {
        public event IOfferwall.OnOfferwallLoaded? onOfferwallLoadedS;
        public event IOfferwall.OnOfferwallAddCredit? onOfferwallCreditAvaible;

        public void ShowOfferwall() => onOfferwallLoadedS.Raise(static l => l());

        public void Earn(int amount) => onOfferwallCreditAvaible.Raise(l => l(amount));
    }
}
