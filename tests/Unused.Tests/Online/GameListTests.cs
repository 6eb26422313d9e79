using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>A list of other games, codes that pay nothing, and the page with offers.</summary>
public sealed class GameListTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly List<string> _asked = [];

    public GameListTests() => GameSetup.Register();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_list_lasts_a_day_and_a_bad_answer_takes_nothing_away()
    {
        var games = new { games = new[] { new { name = "Fernhallow", cross_promotion = 2 }, new { name = "Boat", cross_promotion = 1 } } };
        var answer = JsonSerializer.Serialize(games);
        using var server = Begin(_ => new StandInServer.Reply(answer));
        StandInServer.Await(_game, static () => CrossPromotionState.games != null);
        Assert.Equal(["Fernhallow", "Boat"], CrossPromotionState.games!.Select(static g => g.name));
        _game.Clock.Advance(TimeSpan.FromHours(23));
        Assert.NotNull(CrossPromotionState.games);
        foreach (var bad in (string[])["{}", "<html>", ""]) CrossPromotionState.SuccesfullCall(bad);
        Assert.NotNull(CrossPromotionState.games);
        _game.Clock.Advance(TimeSpan.FromHours(2));
        Assert.Null(CrossPromotionState.games);
    }

    [Fact]
    public void A_page_picks_another_game_before_its_own()
    {
        var promo = new ZeltCrossInterstatial
        { uiGO = new SceneObject("page"), _image = new RenderTextureImage(), gameName = "Me", tutorialFinishedPreferenceKey = "T" };
        Assert.Equal("Boat", Pick(("Me", 2), ("Boat", 1)));
        Assert.Equal("Me", Pick(("Me", 2), ("Boat", 0)));
        Assert.Equal("Boat", Pick(("Me", 2), ("Boat", 2), ("Cat", 1)));
        Assert.Null(Pick(("Boat", 0)));
        Assert.Equal([Color.Hex("#FF0000"), Color.Hex("#AABBCC"), Color.Hex("#10203040"), Color.Black, Color.Black],
            ((string[])["red", "#ABC", "#10203040", "", "of no colour"]).Select(static c => new ZeltGame { colorBG = c }.ColorBG()));

        string? Pick(params (string Name, int Shown)[] games) =>
            promo.Pick([.. games.Select(static g => new ZeltGame { name = g.Name, cross_promotion = g.Shown })])?.name;
    }

    /// <summary>It comes as soon as its picture is there, unless somebody went on meanwhile. Switched off, it hears of no more
    /// games.</summary>
    [Fact]
    public void A_page_comes_with_its_picture_until_it_is_switched_off()
    {
        var answer = JsonSerializer.Serialize(new { games = new[] { new { name = "Boat", cross_promotion = 1, intersitial = "" } } });
        using var server = Begin(_ => new StandInServer.Reply(answer));
        var page = Scenes.Find<ZeltCrossInterstatial>()!;
        Assert.Same(Scenes.Permanent, Scenes.The<ZeltCrossActions>()!.Owner.Scene);
        StandInServer.Await(_game, () => page.game != null);
        page.uiGO.Active = false;
        page.OnLevelLoad();
        page.Run(page.TryShowPromo());
        _game.Run(3);
        Assert.False(page.uiGO.Active); // there was no picture
        page.SetPicture("icon-coin", isExternal: false);
        page.Run(page.TryShowPromo());
        _game.RunUntil(() => page.uiGO.Active);
        Assert.True(page.hasBeenLoaded);

        page.game = null;
        page.Enabled = false;
        page.Enabled = true;
        CrossPromotionState.OnCacheFound();
        Assert.Null(page.game);
    }

    [Fact]
    public void Without_a_connection_a_page_keeps_the_picture_of_last_time()
    {
        using var server = Begin(static _ => new StandInServer.Reply("", 503));
        var page = Scenes.Find<ZeltCrossInterstatial>()!;
        while (Texture.Of(Sprites.Get("icon-coin")) == null) _game.Step();
        Preferences.Set("ImgIntersitial", Convert.ToBase64String(Texture.Of(Sprites.Get("icon-coin"))!.ToPng()));
        page.game = new ZeltGame { name = "Boat", intersitial = server.Address + "/boat.png" };
        StandInServer.Await(_game, () => page.hasBeenLoaded);
        var picture = page._image.Texture;
        lock (_asked) _asked.Clear();
        page.game = new ZeltGame { name = "Cat", intersitial = server.Address + "/cat.png" };
        StandInServer.AwaitAtMost(_game, 0.3f);
        Assert.Equal((true, true, picture), (page.usingMemory, page.hasBeenLoaded, page._image.Texture));
        lock (_asked) Assert.Empty(_asked);
    }

    [Fact]
    public void Codes_are_answered_and_pay_nothing()
    {
        using var server = Begin(static q => new StandInServer.Reply(q.Path == "/api/claim-reward" && q.Body.Contains("reward=hi")
            ? "{\"game\":\"Fernhallow\",\"reply\":\"Hello!\"}" : "{\"game\":\"Another\"}"));
        var (field, input) = Field();
        foreach (var (typed, told) in ((string, string)[])
            [("hi", "Hello!"), ("other", "Wrong game!"), ("Moon", "Moon"), ("RunPromoTv", "Cheater cheater!")])
        {
            input.Value = typed;
            field.CallPromoCode();
            StandInServer.AwaitAtMost(_game, 3, () => input.Value == told);
            Assert.Equal(told, input.Value);
        }
    }

    [Fact]
    public void Whoever_asks_for_offers_is_answered_and_what_was_earned_is_told()
    {
        var (told, earned) = (0, 0);
        var offers = new OfferwallManager();
        offers.onOfferwallLoadedS += () => told++;
        offers.onOfferwallCreditAvaible += amount => earned += amount;
        using var server = Begin(static q => q.Path == "/balance"
            ? new StandInServer.Reply("{\"balance\":12,\"earned\":[{\"currency\":\"coins\",\"amount\":7}]}")
            : new StandInServer.Reply("", 503));
        _game.Spawn(new SceneObject("offers") { Components = { offers } });
        offers.ShowOfferwall();
        StandInServer.Await(_game, () => (told, earned) == (1, 7));
        Assert.Equal((1, 7, 12), (told, earned, Preferences.GetInt("currentEarnedCurrencyBalance")));
    }

    [Fact]
    public void Only_a_video_that_was_watched_makes_somebody_ask_what_was_earned()
    {
        var service = new Offers();
        var offers = new OfferwallManager { Service = service };
        _game.Spawn(new SceneObject("offers") { Components = { offers } });
        _game.Step();
        Assert.Equal(["connect", "balance"], service.Asked);
        offers.ShowOfferwall();
        offers.ShowOfferwall();
        Assert.Equal(["place", "request", "request"], service.Asked[2..]);
        Assert.Equal([5, 5, 6],
            [Leave(OfferAdState.Started), Leave(OfferAdState.Completed, OfferAdState.Failed),
                Leave(OfferAdState.Started, OfferAdState.Completed)]);

        service.AskReward();
        Assert.Equal("given", service.Asked[^1]);

        int Leave(params OfferAdState[] seen)
        {
            foreach (var video in seen) service.See(video);
            service.Leave();
            return service.Asked.Count;
        }
    }

    [Theory]
    [InlineData("<html>", 200, 1)]
    [InlineData("closed", 500, 1)]
    [InlineData("{\"games\":[]}", 200, 0.5f)]
    [InlineData("", 200, 0)]
    [InlineData("huge", 200, 1)]
    public void However_badly_a_service_answers_nothing_is_lost_and_everybody_is_told(string body, int status, float part)
    {
        CrossPromotionState.SuccesfullCall("{\"games\":[null,{\"name\":\"Boat\",\"androidLink\":null}]}");
        var known = Preferences.GetText(CrossPromotionState.JSON_STRING_KEY);
        _game.Clock.Advance(TimeSpan.FromHours(25));
        var told = new List<string>();
        CrossPromotionState.FailedGameEvent += _ => told.Add("list");
        var offers = new OfferwallManager();
        offers.onOfferwallLoadedS += () => told.Add("offers");
        using var server = Begin(_ => new StandInServer.Reply(body == "huge" ? new string(' ', 6 << 20) : body, status, part));
        var (field, input) = Field();
        _game.Spawn(new SceneObject("offers") { Components = { offers } });
        offers.ShowOfferwall();
        input.Value = "hi";
        field.CallPromoCode();
        StandInServer.Await(_game, () => told.Count == 2 && input.Value == "u.u");
        Assert.Equal(("list offers", "u.u", known),
            (string.Join(' ', told.Order()), input.Value, Preferences.GetText(CrossPromotionState.JSON_STRING_KEY)));
    }

    private sealed class Offers : IOffers
    {
        public event Action? Connected;
        public event Action<OfferAdState>? AdStateChanged;
        public event Action? Dismissed;
        public event Action<Action>? RewardRequested;
        public event Action<string, bool>? Answered { add { } remove { } }
        public event Action<int>? BalanceReceived { add { } remove { } }
        public event Action<string, int>? Earned { add { } remove { } }

        public List<string> Asked { get; } = [];
        public bool IsConnected => false;

        public void See(OfferAdState video) => AdStateChanged.Raise(video);
        public void Leave() => Dismissed.Raise();
        public void AskReward() => RewardRequested.Raise(() => Asked.Add("given"));
        public void Request(string place) => Asked.Add("request");
        public void Show() { }
        public void RequestBalance() => Asked.Add("balance");

        public void Connect(string key)
        {
            Asked.Add("connect");
            Connected.Raise();
        }

        public string Place(string name)
        {
            Asked.Add("place");
            return name;
        }
    }

    private (ZeltNetInputField Field, InputField Input) Field()
    {
        var (field, input) = (new ZeltNetInputField { secretKeys = [new SecretPassword("moon", 1, 1, [], "")] }, new InputField());
        var row = new SceneObject("field") { Rect = RectLayout.Center(100, 30), Components = { input, field } };
        row.Children.Add(new SceneObject("Label") { Rect = RectLayout.Fill(), Components = { new Label() } });
        _game.Spawn(new SceneObject("canvas") { Components = { new Canvas() }, Children = { row } });
        return (field, input);
    }

    private StandInServer Begin(Func<StandInServer.Request, StandInServer.Reply> answer)
    {
        var server = new StandInServer(question =>
        {
            lock (_asked) _asked.Add(question.Path);
            return answer(question);
        });
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { games = server.Address, offers = server.Address }));
        var page = new ZeltCrossInterstatial
        { uiGO = new SceneObject("page"), _image = new RenderTextureImage(), gameName = "Fernhallow", tutorialFinishedPreferenceKey = "T" };
        _game.Spawn(new SceneObject("services")
        {
            Components = { new HttpRequestCore(), page, new ZeltCrossActions { _hInsertitial = page }, new ZeltNetActions() },
        });
        _game.Step();
        return server;
    }
}
