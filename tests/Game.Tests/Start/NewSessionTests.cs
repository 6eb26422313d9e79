/*
 * Checks what a player finds on returning to a game that was left open, suspended, minimised or
 * closed. The constructor writes a village, restarts into it, claims the daily gift and then turns
 * off HasPlayer, so that presence depends on the input a test sends. Time passes in two ways:
 * Clock.Advance jumps ahead without a frame, while Live and PlayFor run the frames in between.
 * After a long absence, the game restarts once the player is back and nothing unsaved is open, and
 * Load waits for the new village.
 */
namespace Fernhallow.Tests;

/// <summary>A player who never closes the game, and returns to it after an absence.</summary>
public sealed class NewSessionTests : IDisposable
{
    /// <summary>
    /// The evening start matters: 40 minutes of play and 12 hours of absence lead to 08:40 on the
    /// next day, when the greeting has to be "Good morning".
    /// </summary>
    private readonly HeadlessGame _game = new("2026-05-01 20:00");

    public NewSessionTests()
    {
        Preferences.Open(App.PersistentFolder);
        GameSetup.Register();
        OverlapTestVillage.SaveWithoutPopups();
        SavedVillage.Write(5, "bench.rest", BuildingIds.CarrotFarm);
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        SaveManager.SetPersistentVariable("Tutorial", "KnowsHalfPrice", true);
        // The village and the values above are saved before this restart, which is what loads
        // them.
        _game.Restart();
        Load();
        _game.RunUntil(static () => IsGiftOpen, 20);
        // The gift is claimed once here, so a test that sees it open again knows that a new day
        // has begun.
        SnuvelDailyRewardManager.Instance.ClaimDailyReward("");
        _game.RunUntil(static () => !IsGiftOpen, 10);
        _game.HasPlayer = false; // from now on only input shows that the player is there
    }

    private static MenuController Menu => MenuController.Instance;

    private static bool IsGiftOpen => Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID);

    private static IReadOnlyList<CharacterRequest> Neighbours => CharactersManager.Instance!.CharactersInScene;

    private static IEnumerable<ResourceBarObjectUI> Goods => Scenes.The<ResourceBarController>()!.Cards;

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_a_night_the_game_gives_what_a_start_gives(bool isMinimized)
    {
        Scenes.The<VadoTreeBuilding>()!.CanMakeSessionReset = true;
        // Starts from zero, so the gems found after the night must come from the new session.
        VadoTreeBuilding.RemainingRestingGems = 0;
        PlayFor(TimeSpan.FromMinutes(40));
        var (before, coins) = (SesionTracking.Instance.GameSession, CurrencyManager.Data.Coins);
        var goods = Goods.Sum(static g => g.GetCoinsRewards());
        Assert.True(PlayerPresence.PresentSeconds > 60);
        // Kept to compare identity later: the restart has to build a new dialogue and not reuse
        // this one.
        var dialogue = NarrativeAssets.GetActiveFlowchart("Treasure");

        if (isMinimized) _game.Minimize(TimeSpan.FromHours(12));
        else
        {
            _game.Clock.Advance(TimeSpan.FromHours(12)); // the computer is suspended
            _game.Run(1);
            // Twelve hours have passed, but nobody has shown up yet, so the restart isn't due
            // before the tap.
            Assert.False(Loop.IsRestartDue);
            _game.Tap(MomentOnScreen());
            Assert.Empty(Block.AllExecuting); // the tap only shows that the player is there
        }
        // The restart is carried out in this step. Load alone could be satisfied by the old
        // village.
        _game.Step();
        Load();

        Assert.Equal((before + 1, false), (SesionTracking.Instance.GameSession, Loop.IsRestart));
        Assert.True(goods > 0);
        // Goods keep their full price. Neighbours whose rest has just ended leave ten coins or a gem.
        Assert.InRange(CurrencyManager.Data.Coins, coins + goods, coins + goods + 50);
        Assert.InRange(VadoTreeBuilding.RemainingRestingGems, 1, VadoTreeBuilding.DEFAULT_REMAINING_RESTING_GEMS);
        Assert.True(PlayerPresence.PresentSeconds < 60);
        Assert.NotSame(dialogue, NarrativeAssets.GetActiveFlowchart("Treasure")); // a new one can give its coins again
        // After the night the jar holds the full amount for this number of characters.
        Assert.Equal(Scenes.Find<SafeBoxManager>()!._SafeBoxData.GetBalancePerCharacters(5).maxCoinsToGive,
            SafeBoxManager.Instance!.CoinsToGive);
        _game.RunUntil(static () =>
            Scenes.The<DailyGreeting>()!.Board.textDialogue.Text.StartsWith("Good morning", StringComparison.Ordinal), 10);
        _game.RunUntil(static () => IsGiftOpen, 20);
    }

    [Fact]
    public void A_short_absence_changes_nothing()
    {
        var (tree, cards) = (Scenes.The<VadoTreeBuilding>(), Scenes.The<ResourceBarController>());
        var window = Menu.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true)!;
        _game.Run(1);
        // The player is away for 100 minutes twice, first minimised and then with the clock
        // jumping ahead. Neither is long enough for a restart, so the tree and the goods bar must
        // remain the same objects.
        _game.Minimize(TimeSpan.FromMinutes(100));
        _game.Run(1);
        _game.Clock.Advance(TimeSpan.FromMinutes(100));
        _game.Press(Key.Escape);
        _game.Run(1);
        Assert.Same(tree, Scenes.The<VadoTreeBuilding>());
        Assert.Same(cards, Scenes.The<ResourceBarController>());
        Assert.False(Menu.IsWindowShowing(window.ID)); // the first key counts as well
    }

    /// <summary>
    /// In the first row only 40 minutes pass in total, less than the absence that changes nothing
    /// above, so the newer save from the other computer must be the reason to load. In the second,
    /// even a half-typed name must not hold it back.
    /// </summary>
    [Theory]
    [InlineData(20, false)]
    [InlineData(12 * 60, true)]
    public void The_game_continues_what_was_played_on_another_computer(int minutes, bool hasUnsavedWork)
    {
        if (hasUnsavedWork) _game.RunUntil(Begin("a name").IsThere, 10);
        Preferences.Set("place", 1);
        _game.Clock.Advance(TimeSpan.FromMinutes(10));
        // The other computer stores 2 after this one stored 1, so reading 2 at the end shows which
        // save was continued.
        _game.PlayElsewhere("place", 2);
        Live(TimeSpan.FromMinutes(10)); // the idle village still saves, and deletes its older states
        _game.Clock.Advance(TimeSpan.FromMinutes(minutes));
        _game.Tap(new Vector2(900, 500));
        _game.Step();
        Load();
        Assert.Equal(2, Preferences.GetInt("place"));
    }

    /// <summary>Each begins something that a restart would lose, and returns a check that it is still there.</summary>
    public static TheoryData<string> UnsavedWork =>
        ["a name", "a photo", "a quiz", "a building", "a dialogue", "an advertisement", "a question"];

    [Theory]
    [MemberData(nameof(UnsavedWork))]
    public void What_the_player_has_begun_is_finished_before_the_game_starts_anew(string work)
    {
        var session = SesionTracking.Instance.GameSession;
        // The check is waited for before the absence begins, as some kinds of work need a few
        // frames to appear.
        var (isThere, finish) = Begin(work);
        _game.RunUntil(isThere, 10);
        _game.Run(1);

        _game.Minimize(TimeSpan.FromHours(12));
        // Moving the mouse shows that the player is back without pressing anything in the open
        // work.
        Touches.Hover(new Vector2(900, 500));
        _game.Run(3);
        Assert.True(isThere());

        finish();
        // Waits until the old village is left. Without this, Load would return at once and the
        // session would still be the old one.
        _game.RunUntil(() => Scenes.Active?.Name != MainGame.Name, 20);
        Load();
        Assert.Equal(session + 1, SesionTracking.Instance.GameSession);
    }

    [Fact]
    public void An_advertisement_gives_its_reward_although_the_computer_was_suspended_during_it()
    {
        var isRewarded = false;
        Zelt.Ads!.ShowVideoAd((_, isCompleted) => isRewarded = isCompleted, PlacementKeys.StoreFreeCoinsAD);
        _game.Run(1);
        _game.Clock.Advance(TimeSpan.FromHours(3));
        Touches.Hover(new Vector2(900, 500));
        // Stops as soon as the restart is due, before it happens, so the reward must have been
        // given by then.
        _game.RunUntil(static () => Loop.IsRestartDue, 60);
        Assert.True(isRewarded);
    }

    [Fact]
    public void Every_window_with_a_text_field_keeps_what_is_typed()
    {
        // Hidden fields are included. The list holds the windows that a restart could close over
        // typed text, and a failure shows their IDs.
        var forgetful =
            Menu.menuWindows.Where(static w => !w.HoldsUnsavedWork && w.Owner.GetBelow<InputField>(includeInactive: true).Any());
        Assert.Equal([], forgetful.Select(static w => w.ID));
    }

    [Theory]
    [InlineData("open")]
    [InlineData("minimised")]
    [InlineData("closed")]
    public void A_night_brings_the_same_whether_the_game_is_open_minimised_or_closed(string game)
    {
        var night = TimeSpan.FromHours(13);
        Scenes.The<VadoTreeBuilding>()!.CanMakeSessionReset = false; // the tree would end the rests that are under way
        LeaveWindowDuringRest();
        var resting = Neighbours.Count(static n => n.State == CharacterState.Resting);
        // The goods are counted at their full price, because each way of spending the night has to
        // end with exactly this sum.
        var (coins, gems) = (CurrencyManager.Data.Coins + Goods.Sum(static g => g.GetCoinsRewards()), CurrencyManager.Data.Gems);

        if (game == "minimised") _game.Minimize(night);
        else if (game == "closed")
        {
            Loop.Quit();
            _game.Clock.Advance(night);
            _game.Restart(killed: true);
        }
        else
        {
            var left = Neighbours.Select(static n => n.Owner.Transform.WorldPosition).ToArray();
            // Frames of 4 seconds bring 13 hours down to 11700 frames.
            _game.Run((float)night.TotalSeconds, frame: 4);
            Assert.NotEqual(left, Neighbours.Select(static n => n.Owner.Transform.WorldPosition)); // the village stays alive
            // Only the open window needs this input. The other two ways return to the game by
            // themselves.
            Touches.Hover(new Vector2(900, 500));
        }
        _game.Step();
        Load();

        Assert.Equal((coins, gems), (CurrencyManager.Data.Coins, CurrencyManager.Data.Gems));
        Assert.Equal(SafeBoxManager.Instance!._SafeBoxData.GetBalancePerCharacters(5).maxCoinsToGive, SafeBoxManager.Instance.CoinsToGive);
        // The night must not end a rest, so as many neighbours rest as before.
        Assert.Equal(resting, Neighbours.Count(static n => n.State == CharacterState.Resting));
        var films = RestRequestAdManager.Instance!;
        Assert.Equal(films.MaxAvailableRestAds, films.RestRequestAdSaveData.availableAds);
    }

    [Fact]
    public void In_a_window_that_nobody_touches_goods_wait_and_the_jar_fills()
    {
        LeaveWindowDuringRest();
        var (coins, goods) = (CurrencyManager.Data.Coins, Goods.Count());
        _game.Allow("UnlockedItemTasks is null or empty"); // the village has no notice board
        var task = SnuvelDailyTaskManager.Instance.GetAllTasks().OfType<DoWorkDailyTask>().First();
        // High enough that the task can't be completed here, so its progress can be compared.
        task.RequireAmountToComplete = 1000;
        task.SetInProgress();

        // An hour without input: work doesn't count for the task and no goods are sold, but the
        // jar receives coins.
        Live(TimeSpan.FromMinutes(60));
        Assert.Equal(0, task.CurrentProgress);
        Assert.Equal(coins, CurrencyManager.Data.Coins);
        var jar = SafeBoxManager.Instance!;
        Assert.InRange(jar.CoinsToGive, 1, jar._SafeBoxData.GetBalancePerCharacters(5).maxCoinsToGive);
        // Goods that wait for an absent player must not drop to half price.
        Assert.All(Goods, static g => Assert.False(g._HalfPriceObject.Active));
        Assert.Equal(goods, Goods.Count());
        (var filled, coins) = (jar.CoinsToGive, CurrencyManager.Data.Coins);

        // The player returns without a restart. Goods are sold and work counts again, while the
        // jar keeps what it has.
        Touches.Hover(new Vector2(800, 500));
        Live(TimeSpan.FromMinutes(2));
        Assert.True(CurrencyManager.Data.Coins > coins); // the goods are sold again
        Assert.True(task.CurrentProgress > 0);
        Assert.Equal(filled, jar.CoinsToGive);
    }

    /// <summary>
    /// A particle that exists but is inactive counts as gone.
    /// </summary>
    private static bool ParticlesAreGone => !Scenes.FindAll<ParticleUI>().Any(static p => p.Owner.ActiveInScene);

    /// <summary>
    /// Starts the work and returns a check that it is still there, with an action that completes or
    /// closes it. A name without a case ends up at the question, so a new entry in UnsavedWork
    /// needs its own case.
    /// </summary>
    private (Func<bool> IsThere, Action Finish) Begin(string work)
    {
        switch (work)
        {
            case "a name":
                var names = NameChangeUI.Open()!;
                names.SetAsAvatar();
                _game.Run(1);
                TextEntry.Type("Ada");
                // The typed text is checked as well as the window, so a name field that was
                // emptied counts as lost.
                return (() => names is { IsCanvasActive: true, _NameInputField.Value: "Ada" }, names.ConfirmNameChange);
            case "a photo":
                Menu.ShowWindow(WindowIDs.SCREENSHOT_WINDOW_ID, hideOtherWindows: true);
                _game.Run(1);
                ((ScreenshotUI)Menu.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!)._ButtonsContainer.Part("Shutter").Button().Click();
                return (static () => Menu.IsWindowShowing(WindowIDs.SHARE_PREVIEW_WINDOW_ID), Menu.GoBack);
            case "a quiz":
                Menu.ShowWindow(WindowIDs.CONSTELLATIONS_QUIZ_WINDOW_ID, hideOtherWindows: true);
                return (static () => ConstellationQuizManager.Instance.QuizInfo.state == ConstellationQuizState.Started, Menu.GoBack);
            case "a building":
                var (builder, kind) = (PlaceableObjects_Builder.Instance, OverlapTest.BuildingDataOf("tent.rest"));
                // Takes the first free place that fits the building, and fails if there is none.
                // The price of 0 keeps the coins out of it.
                builder.Begin(kind, builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)![0], price: 0);
                return (static () => PlaceableObjects_Builder.Instance.PlacingObject != null,
                    () => ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace());
            case "a dialogue":
                OverlapTest.ShowMoment("BigFish").Get<TapArea>()!.Tap(new Pointer());
                // A dialogue has no single closing step, so the automatic player acts every half
                // second until the story state ends.
                return (static () => GameStates.Is(GameState.Story), () => _game.RunUntil(() =>
                {
                    FirstPlayer.Act(_game);
                    return !GameStates.Is(GameState.Story);
                }, 60, frame: 0.5f));
            case "an advertisement":
                Zelt.Ads!.ShowVideoAd(static (_, _) => { }, PlacementKeys.StoreFreeCoinsAD);
                return (static () => Scenes.Find<AdService>() is { Screen.Active: true }, () => _game.Press(Key.Escape));
            default:
                // Neither answer has an action, so Escape only closes the question.
                Dialogs.Ask("?", "?", ("Yes", null), ("No", null));
                return (static () => Scenes.Find<BackKeyHandler>() != null, () => _game.Press(Key.Escape));
        }
    }

    /// <summary>The screen position of a moment in the village.</summary>
    private static Vector2 MomentOnScreen()
    {
        var moment = OverlapTest.ShowMoment("BigFish");
        // The camera moves first, as the screen position depends on where it looks.
        CameraController.instance.SetStaticPosition(moment.Transform.WorldPosition);
        return moment.Transform.ToScreen(new Vector2(0, 0.25f));
    }

    /// <summary>
    /// Plays, and then leaves the window open until the absence is noticed. At this moment, a neighbour is resting and there are goods.
    /// </summary>
    private void LeaveWindowDuringRest()
    {
        // Whether somebody rests at the right moment can't be forced, so playing and leaving are
        // repeated up to 20 times.
        for (var attempt = 0; attempt < 20; attempt++)
        {
            PlayFor(TimeSpan.FromMinutes(2));
            // The last mouse movement was a minute before PlayFor ended, so the silence is one
            // minute longer than the timeout and the absence is noticed.
            Live(TimeSpan.FromMinutes(PlayerPresence.TimeoutMinutes));
            _game.RunUntil(static () => ParticlesAreGone, 10);
            if (Goods.Any() && Neighbours.Any(static n => n.State == CharacterState.Resting)) return;
        }
        Assert.Fail("Nobody was resting when the player left, or there were no goods.");
    }

    /// <summary>Lets time pass, while a player moves the mouse now and then.</summary>
    private void PlayFor(TimeSpan length)
    {
        for (var minute = 0; minute < length.TotalMinutes; minute++)
        {
            // Each minute uses another position, 900, 901 and so on, so the mouse really moves.
            Touches.Hover(new Vector2(900 + minute, 500));
            Live(TimeSpan.FromMinutes(1));
        }
    }

    /// <summary>
    /// Frames of a quarter of a second, so an hour takes 14400 of them.
    /// </summary>
    private void Live(TimeSpan length) => _game.Run((float)length.TotalSeconds, frame: 0.25f);

    /// <summary>
    /// Returns at once if a loaded village is already active, so after an absence the restart has
    /// to begin before this call.
    /// </summary>
    private void Load() =>
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading, 40);
}
