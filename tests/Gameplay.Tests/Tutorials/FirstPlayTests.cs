namespace Fernhallow.Tests;

public sealed class FirstPlayTests : IDisposable
{
    private readonly HeadlessGame _game = new("2026-05-01 12:00", utcOffset: 5, width: 1280, height: 720);

    private static FernhallowTutorialController Tutorial => FernhallowTutorialController.Instance;

    private static string Step => TutorialManager.Instance.blocks.FirstOrDefault(static b => b.Triggered)?.name ?? "";

    /// <summary>The edge of a counter's coin, beside its frame.</summary>
    private static Vector2 Coin
    {
        get
        {
            var icon = Scenes.FindAll<Button>().First(static b => b.Owner.Name == "Counter").Owner.Part("Picture").Transform;
            return icon.ToScreen(icon.Bounds.Center - new Vector2(icon.Bounds.Size.X * 0.4f, 0));
        }
    }

    public void Dispose() => _game.Dispose();

    /// <summary>From the first picture, for somebody who has answered the questions.</summary>
    private void Begin()
    {
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
        _game.Restart();
        Arrive();
    }

    private void Arrive() =>
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading, 40);

    private void Press(string words)
    {
        _game.RunUntil(() => Find() != null, 20);
        _game.Run(0.5f);
        _game.Tap(Find()!.Owner.Transform.WorldPosition);

        Button? Find() => Scenes.FindAll<Button>().FirstOrDefault(b => b.Owner.GetBelow<Label>().Any(l => l.Text == words));
    }

    /// <summary>Does what it is told to do, until a step is reached or all are done.</summary>
    private void PlayTo(TutorialKeys step = TutorialKeys.None, int seconds = 200)
    {
        for (var half = 0; !Tutorial.MainTutorialHasFinished; half++)
        {
            Assert.True(half < seconds * 2, $"Nothing goes on at {Step}.");
            _game.Run(0.5f);
            _game.SaveScreenshot($"first-{Localization.Instance.selectedLanguage}-{Time.Seconds:000.0}");
            if (step != TutorialKeys.None && TutorialManager.Triggered(step)) return;
            FirstPlayer.Act(_game);
        }
    }

    private static bool Differs(SkiaSharp.SKPixmap seen, SkiaSharp.SKPixmap bare, Vector2 at, int within = 16)
    {
        for (var x = Math.Max(0, (int)at.X - within); x < Math.Min(seen.Width, at.X + within); x += 2)
        {
            for (var y = Math.Max(0, (int)at.Y - within); y < Math.Min(seen.Height, at.Y + within); y += 2)
            {
                if (seen.GetPixelColor(x, seen.Height - 1 - y) != bare.GetPixelColor(x, seen.Height - 1 - y)) return true;
            }
        }
        return false;
    }

    /// <summary>It would begin again at the next start.</summary>
    [Fact]
    public void Whoever_closes_its_window_is_asked_first_and_may_stay_or_close_it_again()
    {
        Begin();
        foreach (var step in (TutorialKeys[])[
            TutorialKeys.InitialCinematic, TutorialKeys.BuyTaskBuilding, TutorialKeys.NewCharacterRequest, TutorialKeys.FinalMessage])
        {
            PlayTo(step);
            _game.CloseWindow();
            _game.Run(1);
            var question = Scenes.FindAll<ConfirmationPopup>().Single();
            Assert.Equal(Localization.Get("Quit_FirstPlay"), question.Owner.Part("Panel/Text").Label().Text);
            Assert.False(Loop.QuitRequested);
            _game.Tap(question._cancelButton!.Owner.Transform.WorldPosition);
            _game.Run(1);
        }
        _game.CloseWindow();
        _game.CloseWindow();
        Assert.True(Loop.QuitRequested);
    }

    [Theory]
    [InlineData("en")]
    [InlineData("es")]
    public void By_touches_alone_it_leads_to_its_last_words(string language)
    {
        Begin();
        Localization.Instance.SelectLanguage(language);
        PlayTo();
        Assert.Equal((true, 1),
            (MainScene.GetPlacedBuildingById("bench.rest", out _), CharactersManager.Instance!.CurrentCharactersNumber()));
        _game.Run(4);
        Assert.True(InGameUIController.Instance.IsEnable());
        Assert.True(CurrencyManager.Data.Coins > 60);
        _game.Restart();
        Arrive();
        Assert.True(Tutorial.MainTutorialHasFinished);
        Assert.Equal("", Step);
    }

    [Fact]
    public void Clicks_cut_the_opening_short_for_nobody_and_title_and_first_neighbour_are_told()
    {
        Begin();
        var told = new List<string>();
        Analytics.EventSent += (name, _) => told.Add(name);
        PlayTo(TutorialKeys.InitialCinematic);
        for (var i = 0; i < 100 && !TutorialManager.Triggered(TutorialKeys.CleanVado); i++)
        {
            _game.Tap(new Vector2(640, 400));
            _game.Run(0.3f);
        }
        Assert.Contains("ShowSnuvelTitle", told); // nothing goes on before the title was seen
        PlayTo();
        Assert.Equal(["ShowSnuvelTitle", "CharacterDialogue"], told.Where(static t => t is "ShowSnuvelTitle" or "CharacterDialogue"));
    }

    [Fact]
    public void Afterwards_nothing_invisible_lies_over_the_village_and_everything_can_be_tapped()
    {
        Begin();
        PlayTo();
        _game.Run(4);
        _game.Press(Key.Escape); // the gift of the day
        _game.Run(1);
        Vector2[] points =
            [.. from x in Enumerable.Range(0, 40) from y in Enumerable.Range(0, 22) select new Vector2(x * 32 + 16, y * 32 + 24)];
        var covered = points.Where(static p => EventSystem.HitsAt(p).Count > 0).ToArray();
        foreach (var thing in covered.SelectMany(static p => EventSystem.HitsAt(p)).Distinct())
            AssertSeen(thing, covered.Where(p => EventSystem.HitsAt(p).Contains(thing)), 16);
        Assert.InRange(covered.Length, 1, points.Length / 5);
        // In the world most things also answer somewhat beside them, and a flower behind the tree does no harm.
        foreach (var places in points.Except(covered).GroupBy(static p => TapArea.At(p)))
        {
            if (places.Key is { IsBackground: false, SpriteRenderers: null, Owner: var thing }) AssertSeen(thing, places, 64);
        }

        // The price of the next area is brought under one point after another.
        CameraController.instance.EnableCameraBounds(false);
        var sign = Scenes.FindAll<AreaSign>().First(static s => s.Owner.Transform.Scale != Vector2.Zero);
        foreach (var point in points.Except(covered).Where(static (_, i) => i % 23 == 0))
        {
            var camera = CameraController.instance;
            camera.SetStaticPosition(
                camera.CameraPosition + sign.Owner.Transform.WorldPosition + new Vector2(0, 0.5f) - Camera.Main!.ToWorld(point));
            _game.Run(0.1f);
            if (EventSystem.HitsAt(point).Count > 0) continue; // goods have come there meanwhile
            _game.Tap(point);
            Assert.True(MenuController.Instance.IsWindowShowing(WindowIDs.EXPAND_FOREST_WINDOW_ID),
                $"At {point} {TapArea.At(point)?.Owner.Name ?? "nothing"} reacts.");
            _game.Run(0.5f);
            MenuController.Instance.GoBack();
            _game.Run(0.5f);
        }

        void AssertSeen(SceneObject thing, IEnumerable<Vector2> places, int within)
        {
            using var with = _game.TakeScreenshot();
            thing.Active = false;
            using var without = _game.TakeScreenshot();
            thing.Active = true;
            using var seen = with.PeekPixels();
            using var bare = without.PeekPixels();
            Assert.All(places, p => Assert.True(Differs(seen, bare, p, within), $"{thing.Name} can't be seen at {p}, and is in the way."));
        }
    }

    [Fact]
    public void Whoever_closes_the_very_first_gift_finds_the_way_back_to_it()
    {
        Begin();
        PlayTo();
        _game.RunUntil(static () => MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID), 30);
        // Everybody has just said good morning: a second start today says nothing.
        Assert.NotEqual(DateTime.MinValue, SaveManager.GetPersistentVariable("User", "GreetedOn", DateTime.MinValue));
        _game.Run(0.6f);
        _game.Press(Key.Escape);
        _game.Run(1);
        Assert.False(MenuController.Instance.IsShowingAnyWindow());
        Press("Gifts");
        _game.Run(0.6f);
        Assert.True(MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID));
        _game.Press(Key.Escape);
        _game.Run(1);
        _game.Tap(Coin);
        Assert.True(MenuController.Instance.IsWindowShowing(WindowIDs.GEM_STORE_WINDOW_ID));
    }

    [Fact]
    public void Whoever_taps_the_hand_itself_means_what_it_points_at()
    {
        Begin();
        PlayTo(TutorialKeys.ClaimNewCharacter);
        _game.RunUntil(static () => PointingHand.Visible != null, 20);
        _game.Run(1);
        var hand = PointingHand.Visible!.Owner.Transform;
        _game.Tap(hand.ToScreen(hand.Bounds.Center + new Vector2(0.2f, -0.3f) * hand.Bounds.Size));
        _game.Run(1);
        Assert.True(MenuController.Instance.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID));
    }

    [Fact]
    public void Whoever_taps_impatiently_while_the_star_falls_sees_sparks_and_a_sky_that_stands_still()
    {
        Begin();
        PlayTo(TutorialKeys.ClaimNewCharacter);
        var sky = (CharacterBFD_UI)MenuController.Instance.GetWindowByID(WindowIDs.CHARACTER_BFD_WINDOW_ID)!;
        for (var half = 0; !sky.IsShown; half++)
        {
            Assert.True(half < 40);
            FirstPlayer.Act(_game);
            _game.Run(0.5f);
        }
        var (night, seen) = (sky._closeButton.Owner.Transform, 0);
        for (var tap = 0; sky.IsShown; tap++)
        {
            Assert.True(tap < 40, "Nobody gets out of the sky.");
            _game.Tap(new Vector2(200 + tap * 397 % 900, 150 + tap * 211 % 450));
            for (var frame = 0; frame < 18; frame++)
            {
                _game.Step();
                Assert.Equal(0, night.Angle);
            }
            if (Scenes.FindAll<ParticleEmitter>()
                .Any(static p => p.Owner.Name == "Sparks" && p.Owner.GetAbove<IgnoredTapFeedback>() != null)) seen++;
            _game.SaveScreenshot($"impatient-{tap:00}");
        }
        Assert.True(seen > 3);
        PlayTo();
    }

    [Fact]
    public void The_first_log_flies_behind_the_words_that_tell_of_it()
    {
        Begin();
        PlayTo(TutorialKeys.ClaimResourceCoins);
        _game.RunUntil(static () => OverWords() != null, 20);
        var log = OverWords()!;
        var at = log.Transform.WorldPosition;
        using var with = _game.TakeScreenshot();
        log.Active = false;
        using var without = _game.TakeScreenshot();
        using var seen = with.PeekPixels();
        using var bare = without.PeekPixels();
        Assert.False(Differs(seen, bare, at));

        static SceneObject? OverWords() => Scenes.Find<SnuvelSayDialog>() is { CanvasGroup.Opacity: 1 } dialog
            ? Scenes.FindAll<ParticleUI>().FirstOrDefault(p => p.Owner.ActiveInScene
                && dialog.StoryText.Owner.Transform is var words
                && words.Bounds.Contains(words.FromScreen(p.Owner.Transform.WorldPosition)))?.Owner
            : null;
    }

    [Fact]
    public void Nobody_is_asked_to_choose_a_place_that_the_lesson_has_chosen_and_who_tries_sees_what_to_press()
    {
        Begin();
        PlayTo(TutorialKeys.BuyTaskBuilding);
        for (var half = 0; Scenes.Find<PlacingBuildingUI>() is not { IsCanvasActive: true }; half++)
        {
            Assert.True(half < 60);
            FirstPlayer.Act(_game);
            _game.Run(0.5f);
        }
        Assert.False(GameStates.Allows(PlayerAction.PlaceByTap));
        var controls = Scenes.Find<PlacingBuildingUI>()!;
        Assert.Equal("Placing_Chosen", controls.Hint.key);
        _game.Run(1);
        var (confirm, cancel) = (controls._confirmButton.Owner.Transform, controls._cancelButton.Owner.Transform);
        foreach (var elsewhere in (Vector2[])[cancel.ToScreen(cancel.Bounds.Center), new(300, 200), Coin])
        {
            _game.Tap(elsewhere);
            Assert.NotEqual(0, confirm.Angle);
            _game.SaveScreenshot("what-to-press");
            _game.Run(2);
            Assert.Equal(0, confirm.Angle);
        }
        Assert.Equal("Placing_Fixed", controls.Hint.key);
        var held = PlaceableObjects_Builder.Instance.PlacingObject!;
        var (place, body) = (held.Owner.Transform.WorldPosition, held.Owner.Get<BuildingView>()!.Body.Transform);
        controls.Explain();
        Touches.Touch(0, TouchPhase.Pressed, Camera.Main!.ToScreen(place));
        Touches.Touch(0, TouchPhase.Moved, new Vector2(300, 200));
        Touches.Touch(0, TouchPhase.Released, new Vector2(300, 200));
        _game.Run(0.1f);
        Assert.True(body.Angle != 0 && confirm.Angle != 0);
        Assert.Equal((place, "Placing_Fixed"), (held.Owner.Transform.WorldPosition, controls.Hint.key));
        _game.Run(0.3f);
        _game.SaveScreenshot("who-drags");
    }

    [Theory]
    [InlineData(TutorialKeys.CleanVado)]
    [InlineData(TutorialKeys.ClaimNewCharacter)]
    [InlineData(TutorialKeys.BuyRestingBuilding)]
    [InlineData(TutorialKeys.FinalMessage)]
    public void Broken_off_at_any_step_it_begins_anew(TutorialKeys step)
    {
        Begin();
        PlayTo(step);
        _game.Run(4); // all is saved
        _game.Restart(killed: true);
        foreach (var key in (string[])["9", "OK"]) Press(key); // the age is asked for anew, like everything else
        Arrive();
        var beginning = MainSceneDataEntity.Default.PlacedBuildingsSaveData.Count;
        Assert.Equal((0, beginning, ""), (CurrencyManager.Data.Coins, MainScene.PlacedBuildings.Count, Step)); // and so is who plays
        PlayTo(TutorialKeys.InitialCinematic);
        PlayTo();
    }

    /// <summary>The first work is short: a neighbour whose player comes back later has finished it before anybody has seen it
    /// begin.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.9f)]
    public void Put_aside_as_the_first_work_begins_it_goes_on(float seconds)
    {
        Begin();
        PlayTo(TutorialKeys.NewCharacterRequest);
        _game.RunUntil(static () => CharactersManager.Instance!.CharactersInScene[0].State == CharacterState.DoingRequest, 20);
        _game.Run(seconds);
        _game.Minimize(TimeSpan.FromSeconds(10));
        PlayTo();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whatever_a_player_presses_the_next_step_can_be_reached(int seed)
    {
        Begin();
        var chance = new Random(seed);
        for (var round = 0; round < 12 && !Tutorial.MainTutorialHasFinished; round++)
        {
            for (var i = 0; i < 12; i++) FirstPlayer.PressAnything(_game, chance);
            for (var i = 0; i < 12; i++)
            {
                _game.Run(0.5f);
                FirstPlayer.Act(_game);
            }
        }
        PlayTo();
    }

    [Fact]
    public void The_wood_has_lost_the_end_of_its_tune_until_the_great_tree_wakes()
    {
        Begin();
        _game.Run(2);
        Assert.NotNull(Piece("Music_Tiptoe")); // before the mirror
        PlayTo(TutorialKeys.CleanVado);
        var asleep = Piece("Music_WoodAsleep")!.PlaybackTime;
        Assert.DoesNotContain(Sounds.Playing, static s => s.Clip!.Name.StartsWith("Ambient_", StringComparison.Ordinal));
        var began = Time.RealSeconds;
        PlayTo(TutorialKeys.BuyTaskBuilding);
        _game.Run(2);
        Assert.Equal(asleep + Time.RealSeconds - began, Piece("Music_WoodAwake")!.PlaybackTime, 0.1);
        Assert.Null(Piece("Music_WoodAsleep"));
        Assert.NotNull(Piece("Ambient_Leaves"));
        PlayTo();
        _game.Run(2);
        Assert.Contains(DayNightController.Instance!.CurrentDayNightData!.Pieces, p => Piece(p.audio) != null);
        Assert.Null(Piece("Music_WoodAwake"));

        static SoundSource? Piece(string name) => Sounds.Playing.FirstOrDefault(s => s.Clip!.Name == name);
    }

    private static MainSceneController MainScene => MainSceneController.Instance!;

    [Theory]
    [InlineData(TutorialKeys.BuyTaskBuilding, BuildingType.RestStation)]
    [InlineData(TutorialKeys.BuyTaskBuilding, BuildingType.SpecialBuilding)]
    [InlineData(TutorialKeys.BuyRestingBuilding, BuildingType.RestStation)]
    public void Who_is_quicker_than_the_light_finds_the_right_card_too(TutorialKeys step, BuildingType tab)
    {
        Begin();
        PlayTo(step);
        var store = (BuildingStoreUI)MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        store.OnStartShowAnimation += () => store.ChangeTab(tab);
        PlayTo();
    }
}
