/*
 * Tests the online parts against a local server that gives prepared answers: the list of other
 * games with its promotion page, the codes typed into a field, and the offer wall. StartServices()
 * writes the address of the server to a settings file, spawns the components and records the
 * requested paths in _requests. Field() builds the input field for codes. Where the order of calls
 * to the offer service matters, the nested Offers class takes the place of the server and records
 * them.
 */
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>Tests the list of other games, codes without a reward, and the offer wall.</summary>
public sealed class GameListTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly List<string> _requests = [];

    public GameListTests() => GameSetup.Register();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_list_of_games_is_kept_for_a_day_and_survives_invalid_answers()
    {
        var games = new { games = new[] { new { name = "Fernhallow", cross_promotion = 2 }, new { name = "Boat", cross_promotion = 1 } } };
        var answer = JsonSerializer.Serialize(games);
        using var server = StartServices(_ => new StandInServer.Reply(answer));
        StandInServer.Await(_game, static () => CrossPromotionState.games != null);
        Assert.Equal(["Fernhallow", "Boat"], CrossPromotionState.games!.Select(static g => g.name));
        // The list is still valid after 23 hours. The two hours added below make 25, which is more
        // than a day.
        _game.Clock.Advance(TimeSpan.FromHours(23));
        Assert.NotNull(CrossPromotionState.games);
        // None of these answers may replace the list, and none may extend its time either, because
        // it has to expire below.
        foreach (var bad in (string[])["{}", "<html>", ""]) CrossPromotionState.SuccesfullCall(bad);
        Assert.NotNull(CrossPromotionState.games);
        _game.Clock.Advance(TimeSpan.FromHours(2));
        Assert.Null(CrossPromotionState.games);
    }

    [Fact]
    public void A_promotion_page_advertises_another_game_rather_than_its_own()
    {
        var promo = new ZeltCrossInterstatial
        { uiGO = new SceneObject("page"), _image = new RenderTextureImage(), gameName = "Me", tutorialFinishedPreferenceKey = "T" };
        // The page skips its own game "Me", even though that has the higher number.
        Assert.Equal("Boat", Pick(("Me", 2), ("Boat", 1)));
        // Boat has 0 and may not be shown, so the page falls back to its own game.
        Assert.Equal("Me", Pick(("Me", 2), ("Boat", 0)));
        // Among the other games the higher number wins.
        Assert.Equal("Boat", Pick(("Me", 2), ("Boat", 2), ("Cat", 1)));
        Assert.Null(Pick(("Boat", 0)));
        // Three digits are doubled (#ABC becomes #AABBCC), eight digits include the alpha value,
        // and an empty or unknown text gives black.
        Assert.Equal([Color.Hex("#FF0000"), Color.Hex("#AABBCC"), Color.Hex("#10203040"), Color.Black, Color.Black],
            ((string[])["red", "#ABC", "#10203040", "", "of no colour"]).Select(static c => new ZeltGame { colorBG = c }.ColorBG()));

        string? Pick(params (string Name, int Shown)[] games) =>
            promo.Pick([.. games.Select(static g => new ZeltGame { name = g.Name, cross_promotion = g.Shown })])?.name;
    }

    /// <summary>The page opens as soon as its image is loaded. A page that was disabled gets no new games to advertise.</summary>
    [Fact]
    public void A_promotion_page_opens_when_its_image_is_loaded_unless_it_is_disabled()
    {
        var answer = JsonSerializer.Serialize(new { games = new[] { new { name = "Boat", cross_promotion = 1, intersitial = "" } } });
        using var server = StartServices(_ => new StandInServer.Reply(answer));
        var page = Scenes.Find<ZeltCrossInterstatial>()!;
        // The actions live in the permanent scene, so a change of scene doesn't remove them.
        Assert.Same(Scenes.Permanent, Scenes.The<ZeltCrossActions>()!.Owner.Scene);
        StandInServer.Await(_game, () => page.game != null);
        page.uiGO.Active = false;
        // Prepares the page as after a change of level, then tries to show it before it has an
        // image.
        page.OnLevelLoad();
        page.Run(page.TryShowPromo());
        _game.Run(3);
        Assert.False(page.uiGO.Active); // the page has no image yet
        // Uses a picture of the game itself, so the page can open without a download.
        page.SetPicture("icon-coin", isExternal: false);
        page.Run(page.TryShowPromo());
        _game.RunUntil(() => page.uiGO.Active);
        Assert.True(page.hasBeenLoaded);

        page.game = null;
        // Disabling ends the subscription, and enabling doesn't bring it back. The event below
        // therefore leaves the game at null.
        page.Enabled = false;
        page.Enabled = true;
        CrossPromotionState.OnCacheFound();
        Assert.Null(page.game);
    }

    [Fact]
    public void Without_a_connection_a_promotion_page_shows_its_last_image()
    {
        // Answers each request with status 503, so no picture can be downloaded.
        using var server = StartServices(static _ => new StandInServer.Reply("", 503));
        var page = Scenes.Find<ZeltCrossInterstatial>()!;
        while (Texture.Of(Sprites.Get("icon-coin")) == null) _game.Step();
        // Stores a PNG as Base64 text under the key that the page reads, as if an earlier picture
        // had been saved.
        Preferences.Set("ImgIntersitial", Convert.ToBase64String(Texture.Of(Sprites.Get("icon-coin"))!.ToPng()));
        page.game = new ZeltGame { name = "Boat", intersitial = server.Address + "/boat.png" };
        StandInServer.Await(_game, () => page.hasBeenLoaded);
        var picture = page._image.Texture;
        // The server records paths while the test runs, so access to the list is locked.
        lock (_requests) _requests.Clear();
        // Once the page shows the saved image, another game must neither start a download nor
        // change the texture.
        page.game = new ZeltGame { name = "Cat", intersitial = server.Address + "/cat.png" };
        StandInServer.AwaitAtMost(_game, 0.3f);
        Assert.Equal((true, true, picture), (page.usingMemory, page.hasBeenLoaded, page._image.Texture));
        lock (_requests) Assert.Empty(_requests);
    }

    [Fact]
    public void Codes_show_an_answer_but_give_no_reward()
    {
        // Only "hi" gets an answer for this game. Other codes get one that names another game,
        // which the field reports as "Wrong game!".
        using var server = StartServices(static q => new StandInServer.Reply(q.Path == "/api/claim-reward" && q.Body.Contains("reward=hi")
            ? "{\"game\":\"Fernhallow\",\"reply\":\"Hello!\"}" : "{\"game\":\"Another\"}"));
        var (field, input) = Field();
        // Each pair holds the typed code and the text that the field shows afterwards. "Moon"
        // matches the secret "moon" in spite of its capital letter.
        foreach (var (typed, reported) in ((string, string)[])
            [("hi", "Hello!"), ("other", "Wrong game!"), ("Moon", "Moon"), ("RunPromoTv", "Cheater cheater!")])
        {
            input.Value = typed;
            field.CallPromoCode();
            StandInServer.AwaitAtMost(_game, 3, () => input.Value == reported);
            Assert.Equal(reported, input.Value);
        }
    }

    [Fact]
    public void The_offer_wall_reports_when_it_has_loaded_and_how_much_the_player_has_earned()
    {
        var (reported, earned) = (0, 0);
        var offers = new OfferwallManager();
        offers.onOfferwallLoadedS += () => reported++;
        offers.onOfferwallCreditAvaible += amount => earned += amount;
        // Only the balance is answered. The wall must report that it has loaded even though other
        // requests fail with 503.
        using var server = StartServices(static q => q.Path == "/balance"
            ? new StandInServer.Reply("{\"balance\":12,\"earned\":[{\"currency\":\"coins\",\"amount\":7}]}")
            : new StandInServer.Reply("", 503));
        _game.Spawn(new SceneObject("offers") { Components = { offers } });
        offers.ShowOfferwall();
        StandInServer.Await(_game, () => (reported, earned) == (1, 7));
        // The 7 earned coins go to the subscribers, while the balance of 12 is stored in the
        // preferences.
        Assert.Equal((1, 7, 12), (reported, earned, Preferences.GetInt("currentEarnedCurrencyBalance")));
    }

    [Fact]
    public void Closing_the_offers_requests_the_coin_balance_only_if_an_ad_was_watched()
    {
        var service = new Offers();
        var offers = new OfferwallManager { Service = service };
        _game.Spawn(new SceneObject("offers") { Components = { offers } });
        _game.Step();
        // Connect raises Connected at once, and the manager answers with a request for the
        // balance.
        Assert.Equal(["connect", "balance"], service.Calls);
        offers.ShowOfferwall();
        offers.ShowOfferwall();
        // The place is created at the first showing and reused, so the second showing adds just a
        // request.
        Assert.Equal(["place", "request", "request"], service.Calls[2..]);
        // Five calls have been recorded so far. Closing adds a balance request only if the last ad
        // state was Completed: Started alone adds none, Completed followed by Failed adds none,
        // and Started followed by Completed makes it 6.
        Assert.Equal([5, 5, 6],
            [CloseOffers(OfferAdState.Started), CloseOffers(OfferAdState.Completed, OfferAdState.Failed),
                CloseOffers(OfferAdState.Started, OfferAdState.Completed)]);

        // The service hands over a callback that gives the reward, and the manager has to call it.
        service.RequestReward();
        Assert.Equal("given", service.Calls[^1]);

        // Reports the ad states in the given order, closes the offers and returns the number of
        // calls recorded since the start.
        int CloseOffers(params OfferAdState[] seen)
        {
            foreach (var video in seen) service.ChangeAdState(video);
            service.CloseOffers();
            return service.Calls.Count;
        }
    }

    [Theory]
    [InlineData("<html>", 200, 1)]
    [InlineData("closed", 500, 1)]
    [InlineData("{\"games\":[]}", 200, 0.5f)]
    [InlineData("", 200, 0)]
    [InlineData("huge", 200, 1)]
    public void After_an_invalid_answer_nothing_is_lost_and_all_subscribers_are_notified(string body, int status, float part)
    {
        // A null entry and a null link are accepted, and the text is saved as the last known list.
        CrossPromotionState.SuccesfullCall("{\"games\":[null,{\"name\":\"Boat\",\"androidLink\":null}]}");
        var known = Preferences.GetText(CrossPromotionState.JSON_STRING_KEY);
        // Lets the saved list expire, so that the components ask the server again.
        _game.Clock.Advance(TimeSpan.FromHours(25));
        var reported = new List<string>();
        CrossPromotionState.FailedGameEvent += _ => reported.Add("list");
        var offers = new OfferwallManager();
        offers.onOfferwallLoadedS += () => reported.Add("offers");
        // "huge" stands for 6 << 20 = 6,291,456 spaces, which is too long to write as test data.
        using var server = StartServices(_ => new StandInServer.Reply(body == "huge" ? new string(' ', 6 << 20) : body, status, part));
        var (field, input) = Field();
        _game.Spawn(new SceneObject("offers") { Components = { offers } });
        offers.ShowOfferwall();
        input.Value = "hi";
        field.CallPromoCode();
        // Waits for three separate reports: the failed list, the offer wall, and the field, which
        // shows "u.u".
        StandInServer.Await(_game, () => reported.Count == 2 && input.Value == "u.u");
        // The reports are sorted, because the requests may end in any order. The saved list must
        // still hold its old text.
        Assert.Equal(("list offers", "u.u", known),
            (string.Join(' ', reported.Order()), input.Value, Preferences.GetText(CrossPromotionState.JSON_STRING_KEY)));
    }

    /// <summary>
    /// Records the calls of the manager in order and lets a test raise the events of the service by
    /// hand, without a server.
    /// </summary>
    private sealed class Offers : IOffers
    {
        public event Action? Connected;
        public event Action<OfferAdState>? AdStateChanged;
        public event Action? Dismissed;
        public event Action<Action>? RewardRequested;
        /// <summary>
        /// The interface demands this event and the two below, but no test raises them, so
        /// subscribing does nothing.
        /// </summary>
        public event Action<string, bool>? Answered { add { } remove { } }
        public event Action<int>? BalanceReceived { add { } remove { } }
        public event Action<string, int>? Earned { add { } remove { } }

        public List<string> Calls { get; } = [];
        public bool IsConnected => false;

        public void ChangeAdState(OfferAdState video) => AdStateChanged.Raise(video);
        public void CloseOffers() => Dismissed.Raise();
        public void RequestReward() => RewardRequested.Raise(() => Calls.Add("given"));
        public void Request(string place) => Calls.Add("request");
        public void Show() { }
        public void RequestBalance() => Calls.Add("balance");

        /// <summary>
        /// Records the call before raising the event, so "connect" comes before the calls that the
        /// subscribers make in response.
        /// </summary>
        public void Connect(string key)
        {
            Calls.Add("connect");
            Connected.Raise();
        }

        /// <summary>
        /// Returns the name itself as the place, so no further state is needed.
        /// </summary>
        public string Place(string name)
        {
            Calls.Add("place");
            return name;
        }
    }

    /// <summary>
    /// Builds a code field that knows one secret, "moon". The input sits on the same object as the
    /// field and has a label as its child, and the object needs a canvas as its parent.
    /// </summary>
    private (ZeltNetInputField Field, InputField Input) Field()
    {
        var (field, input) = (new ZeltNetInputField { secretKeys = [new SecretPassword("moon", 1, 1, [], "")] }, new InputField());
        var row = new SceneObject("field") { Rect = RectLayout.Center(100, 30), Components = { input, field } };
        row.Children.Add(new SceneObject("Label") { Rect = RectLayout.Fill(), Components = { new Label() } });
        _game.Spawn(new SceneObject("canvas") { Components = { new Canvas() }, Children = { row } });
        return (field, input);
    }

    /// <summary>
    /// Starts the server and spawns the components that talk to it. The caller owns the returned
    /// server and has to dispose it.
    /// </summary>
    private StandInServer StartServices(Func<StandInServer.Request, StandInServer.Reply> answer)
    {
        var server = new StandInServer(request =>
        {
            // Records the path before the answer is made, so a failed request is listed too.
            lock (_requests) _requests.Add(request.Path);
            return answer(request);
        });
        // Has to be written before the components are spawned, so that they find the address of
        // the local server when they start.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { games = server.Address, offers = server.Address }));
        var page = new ZeltCrossInterstatial
        { uiGO = new SceneObject("page"), _image = new RenderTextureImage(), gameName = "Fernhallow", tutorialFinishedPreferenceKey = "T" };
        _game.Spawn(new SceneObject("services")
        {
            Components = { new HttpRequestCore(), page, new ZeltCrossActions { _hInsertitial = page }, new ZeltNetActions() },
        });
        // Lets the components start before a test uses them.
        _game.Step();
        return server;
    }
}
