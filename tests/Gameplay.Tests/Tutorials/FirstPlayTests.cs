/*
 * Plays the start of the game as a newcomer would, in a headless game, and checks that the main
 * tutorial can be finished despite restarts, pauses, stray taps and held keys. Every test starts
 * with Begin, which restarts the game and waits for the loaded village. PlayTo then alternates
 * half a second of game time with one action of FirstPlayer until a wanted step is triggered or
 * the tutorial is over. From that point a test sends its own input through _game and reads the
 * result from the game's singletons and scenes. Visual checks hide an object and compare the
 * screenshots taken before and after.
 */
namespace Fernhallow.Tests;

public sealed class FirstPlayTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each case has its own game,
    /// which Dispose ends. The screen size matters: the tap positions and the grid of points
    /// further down are written for 1280 x 720.
    /// </summary>
    private readonly HeadlessGame _game = new("2026-05-01 12:00", utcOffset: 5, width: 1280, height: 720);

    /// <summary>
    /// Looked up at each use, as MainScene is, so that no reference from before a restart is kept.
    /// </summary>
    private static FernhallowTutorialController Tutorial => FernhallowTutorialController.Instance;

    /// <summary>
    /// Name of the first triggered block, or an empty string while no block is triggered. Tests
    /// compare it with "" to prove that no step is running.
    /// </summary>
    private static string Step => TutorialManager.Instance.blocks.FirstOrDefault(static b => b.Triggered)?.name ?? "";

    /// <summary>A point near the edge of the coin in a counter of the HUD, outside of the counter's frame.</summary>
    private static Vector2 Coin
    {
        get
        {
            var icon = Scenes.FindAll<Button>().First(static b => b.Owner.Name == "Counter").Owner.Part("Picture").Transform;
            // Goes 40% of the width to the left of the centre, which is 10% from the left edge: in
            // a picture 100 wide, x is 50 - 40 = 10. The point is calculated in the picture's own
            // space and then converted, because taps need screen coordinates.
            return icon.ToScreen(icon.Bounds.Center - new Vector2(icon.Bounds.Size.X * 0.4f, 0));
        }
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Starts the game from its first scene and waits for the village. The question for the player's age is already answered.
    /// </summary>
    private void Begin()
    {
        GameSetup.Register();
        // Must be set before the restart, since the game would otherwise stop at the question and
        // the village would not appear.
        Preferences.Set("PlayerAge", 30);
        _game.Restart();
        WaitForVillage();
    }

    /// <summary>
    /// The scene's name is tested first, so the game manager is only asked once the village is the
    /// active scene. The name alone is not enough, because loading can still be going on in the
    /// active scene.
    /// </summary>
    private void WaitForVillage() =>
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading, 40);

    private void Press(string text)
    {
        _game.RunUntil(() => Find() != null, 20);
        // Gives a button that has just appeared half a second before the tap. The button is then
        // searched again, so the tap goes to its present position.
        _game.Run(0.5f);
        _game.Tap(Find()!.Owner.Transform.WorldPosition);

        // Matches the exact text of a label below the button, so the text has to be in the
        // language that the game shows. Returns null while there is no such button, which is what
        // the wait above relies on.
        Button? Find() => Scenes.FindAll<Button>().FirstOrDefault(b => b.Owner.GetBelow<Label>().Any(l => l.Text == text));
    }

    /// <summary>Follows the game's instructions until a step of the main tutorial begins, or until all steps are done.</summary>
    private void PlayTo(TutorialKeys step = TutorialKeys.None, int seconds = 200, float pressSeconds = 0, bool usesKeys = false)
    {
        // Also ends when the tutorial finishes without the wanted step, and does nothing if it has
        // finished already. A caller that names a step must therefore ask for one that is still to
        // come.
        for (var half = 0; !Tutorial.MainTutorialHasFinished; half++)
        {
            // Counts rounds and not elapsed time: 200 seconds allow 400 rounds of half a second,
            // and time that an action itself takes is not included.
            Assert.True(half < seconds * 2, $"The first play is stuck at {Step}.");
            _game.Run(0.5f);
            _game.SaveScreenshot($"first-{Localization.Instance.selectedLanguage}-{Time.Seconds:000.0}");
            // Checked before the next action, so the caller receives the game with the step
            // triggered and no further input from this method.
            if (step != TutorialKeys.None && TutorialManager.Triggered(step)) return;
            if (usesKeys) FirstPlayer.ActWithKeys(_game);
            else FirstPlayer.Act(_game, pressSeconds);
        }
    }

    /// <summary>Compares two screenshots around a point.</summary>
    /// <returns>Whether any compared pixel differs.</returns>
    private static bool Differs(SkiaSharp.SKPixmap seen, SkiaSharp.SKPixmap bare, Vector2 at, int within = 16)
    {
        // Samples every second pixel in both directions, clipped to the picture. With 16 around x
        // = 100 it reads the columns 84, 86 and so on to 114, which makes 16 x 16 samples. A point
        // far outside the picture gives no samples and counts as equal.
        for (var x = Math.Max(0, (int)at.X - within); x < Math.Min(seen.Width, at.X + within); x += 2)
        {
            for (var y = Math.Max(0, (int)at.Y - within); y < Math.Min(seen.Height, at.Y + within); y += 2)
            {
                // Screen coordinates start at the bottom and rows of the picture at the top, so y
                // = 0 reads row 719 of 720. Both pictures must have the same size, because only
                // the first one limits the loops.
                if (seen.GetPixelColor(x, seen.Height - 1 - y) != bare.GetPixelColor(x, seen.Height - 1 - y)) return true;
            }
        }
        return false;
    }

    /// <summary>An unfinished main tutorial starts again, so the game asks before it closes.</summary>
    [Fact]
    public void Closing_the_window_during_the_main_tutorial_asks_for_a_confirmation()
    {
        Begin();
        // The steps must stand in the order in which the tutorial reaches them, because PlayTo
        // only moves forwards.
        foreach (var step in (TutorialKeys[])[
            TutorialKeys.InitialCinematic, TutorialKeys.BuyTaskBuilding, TutorialKeys.NewCharacterRequest, TutorialKeys.FinalMessage])
        {
            PlayTo(step);
            _game.CloseWindow();
            _game.Run(1);
            // Single fails for no popup and also for two, so it proves too that the question of
            // the previous round is gone.
            var question = Scenes.FindAll<ConfirmationPopup>().Single();
            Assert.Equal(Localization.Get("Quit_FirstPlay"), question.Owner.Part("Panel/Text").Label().Text);
            Assert.False(Loop.QuitRequested);
            // Cancelling lets the tutorial go on, which the next PlayTo needs.
            _game.Tap(question._cancelButton!.Owner.Transform.WorldPosition);
            _game.Run(1);
        }
        // This time the question gets no answer, and the second request to close must end the
        // game.
        _game.CloseWindow();
        _game.CloseWindow();
        Assert.True(Loop.QuitRequested);
    }

    [Theory]
    [InlineData("en", 0, true)]
    [InlineData("es", 0.7f, false)] // a player with slow hands
    public void The_main_tutorial_can_be_completed_by_following_its_instructions(string language, float pressSeconds, bool usesKeys)
    {
        Begin();
        Localization.Instance.SelectLanguage(language);
        PlayTo(pressSeconds: pressSeconds, usesKeys: usesKeys);
        Assert.Equal((true, 1),
            (MainScene.GetPlacedBuildingById("bench.rest", out _), CharactersManager.Instance!.CurrentCharactersNumber()));
        _game.Run(4);
        Assert.True(InGameUIController.Instance.IsEnable());
        Assert.True(CurrencyManager.Data.Coins > 60);
        // An ordinary restart, without the kill used in another test: the finished tutorial must
        // have been saved and must not begin again.
        _game.Restart();
        WaitForVillage();
        Assert.True(Tutorial.MainTutorialHasFinished);
        Assert.Equal("", Step);
    }

    /// <summary>Enter and Space continue a dialogue as a tap does, and a held key counts only once.</summary>
    [Fact]
    public void The_dialogues_of_the_main_tutorial_can_be_read_with_the_keyboard()
    {
        Begin();
        PlayTo(TutorialKeys.CleanVado);
        _game.RunUntil(static () => SayDialog.IsAnyShown);
        _game.Run(1);
        var first = Line();
        Keys.Down(Key.Space);
        // Sends repeated key events for 200 frames without a release. If a repeat counted as a new
        // press, the dialogue would move on and its text would no longer equal the first line.
        for (var frame = 0; frame < 200; frame++)
        {
            Keys.Down(Key.Space, repeats: true);
            _game.Step();
        }
        Keys.Up(Key.Space);
        Assert.Equal(first, Line()); // the key has only shown the rest of the line
        // A set, because a line can need one press to show its rest and another to continue, and
        // would then be met twice. At least two different lines prove that the keys move the
        // dialogue on.
        var lines = new HashSet<string>();
        for (var press = 0; SayDialog.IsAnyShown; press++)
        {
            Assert.True(press < 60, $"The keyboard is stuck at: {Line()}");
            lines.Add(Line());
            // Alternates the keys, Enter for even presses and Space for odd ones, so both have to
            // work.
            _game.Press(press % 2 == 0 ? Key.Enter : Key.Space);
            _game.Run(1);
        }
        Assert.InRange(lines.Count, 2, 60);

        static string Line() => SayDialog.Shown.First().StoryText.Text;
    }

    [Fact]
    public void Clicks_do_not_skip_the_title_and_analytics_record_it_once()
    {
        Begin();
        var events = new List<string>();
        // Subscribed after Begin, so only events from the village onwards are collected.
        Analytics.EventSent += (name, _) => events.Add(name);
        PlayTo(TutorialKeys.InitialCinematic);
        // Taps near the middle of the screen up to 100 times, and stops early once the step after
        // the title is triggered.
        for (var i = 0; i < 100 && !TutorialManager.Triggered(TutorialKeys.CleanVado); i++)
        {
            _game.Tap(new Vector2(640, 400));
            _game.Run(0.3f);
        }
        Assert.Contains("ShowSnuvelTitle", events); // the tutorial must not continue before the title was shown
        PlayTo();
        // Compares the filtered list as a sequence: both events must occur exactly once and in
        // this order, while other events are ignored.
        Assert.Equal(["ShowSnuvelTitle", "CharacterDialogue"], events.Where(static t => t is "ShowSnuvelTitle" or "CharacterDialogue"));
    }

    [Fact]
    public void No_invisible_control_covers_the_village_after_the_main_tutorial()
    {
        Begin();
        PlayTo();
        _game.Run(4);
        _game.Press(Key.Escape); // closes the daily gift
        _game.Run(1);
        // A grid of 40 x 22 = 880 points, 32 pixels apart, from (16, 24) to (1264, 696).
        Vector2[] points =
            [.. from x in Enumerable.Range(0, 40) from y in Enumerable.Range(0, 22) select new Vector2(x * 32 + 16, y * 32 + 24)];
        var covered = points.Where(static p => EventSystem.HitsAt(p).Count > 0).ToArray();
        // Checks each control once, at the grid points where it takes taps: something of it must
        // be visible near all of them.
        foreach (var hit in covered.SelectMany(static p => EventSystem.HitsAt(p)).Distinct())
            AssertSeen(hit, covered.Where(p => EventSystem.HitsAt(p).Contains(hit)), 16);
        // The lower limit keeps the test from passing when no control is found at all. The upper
        // one allows 880 / 5 = 176 covered points.
        Assert.InRange(covered.Length, 1, points.Length / 5);
        // Objects in the village also react to taps beside them, which is why a larger distance is allowed here.
        foreach (var places in points.Except(covered).GroupBy(static p => TapArea.At(p)))
        {
            // Points where nothing reacts have a null key, which the pattern rejects. Backgrounds
            // and areas with sprite renderers are left out as well.
            if (places.Key is { IsBackground: false, SpriteRenderers: null, Owner: var tapped }) AssertSeen(tapped, places, 64);
        }

        // Moves the camera so that the sign with the next area's price lies under one point after another, and taps there.
        CameraController.instance.EnableCameraBounds(false);
        // A sign scaled to zero can't be seen, so the first one with a size is used.
        var sign = Scenes.FindAll<AreaSign>().First(static s => s.Owner.Transform.Scale != Vector2.Zero);
        // Takes every 23rd free point. A column has 22 points, so with none covered the choice
        // moves one column and one row at a time, from (16, 24) to (48, 56), and spreads over the
        // screen.
        foreach (var point in points.Except(covered).Where(static (_, i) => i % 23 == 0))
        {
            var camera = CameraController.instance;
            // Moves the camera by the distance between the target and what now lies under the
            // point. If the sign is at (10, 5), the target is (10, 5.5); with (3, 2) under the
            // point the camera moves by (7, 3.5).
            camera.SetStaticPosition(
                camera.CameraPosition + sign.Owner.Transform.WorldPosition + new Vector2(0, 0.5f) - Camera.Main!.ToWorld(point));
            _game.Run(0.1f);
            if (EventSystem.HitsAt(point).Count > 0) continue; // a control of the HUD covers this point now
            _game.Tap(point);
            Assert.True(MenuController.Instance.IsWindowShowing(WindowIDs.EXPAND_FOREST_WINDOW_ID),
                $"At {point} {TapArea.At(point)?.Owner.Name ?? "nothing"} reacts.");
            // Closes the window before the next round, which would otherwise find it still open
            // and pass without a working tap.
            _game.Run(0.5f);
            MenuController.Instance.GoBack();
            _game.Run(0.5f);
        }

        void AssertSeen(SceneObject target, IEnumerable<Vector2> places, int distance)
        {
            // Takes one picture with the target and one without it, and runs no game time in
            // between, so that a difference comes from the target. It is switched on again before
            // the comparison, since later checks need it.
            using var with = _game.TakeScreenshot();
            target.Active = false;
            using var without = _game.TakeScreenshot();
            target.Active = true;
            using var seen = with.PeekPixels();
            using var bare = without.PeekPixels();
            Assert.All(places, p =>
                Assert.True(Differs(seen, bare, p, distance), $"{target.Name} can't be seen at {p}, but blocks taps."));
        }
    }

    [Fact]
    public void The_first_daily_gift_can_be_opened_again_after_it_was_closed()
    {
        Begin();
        PlayTo();
        _game.RunUntil(static () => MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID), 30);
        // The main tutorial contained a greeting, so the daily greeting is skipped today.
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
    public void A_tap_on_the_pointing_hand_presses_the_control_behind_it()
    {
        Begin();
        PlayTo(TutorialKeys.ClaimNewCharacter);
        _game.RunUntil(static () => PointingHand.Visible != null, 20);
        _game.Run(1);
        var hand = PointingHand.Visible!.Owner.Transform;
        // Taps off the hand's centre, at 70% of its width and 20% of its height, where the hand
        // itself is in front of the control.
        _game.Tap(hand.ToScreen(hand.Bounds.Center + new Vector2(0.2f, -0.3f) * hand.Bounds.Size));
        _game.Run(1);
        Assert.True(MenuController.Instance.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID));
    }

    [Fact]
    public void Taps_during_the_falling_star_show_sparks_and_do_not_shake_the_sky()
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
        var (background, tapsWithSparks) = (sky._closeButton.Owner.Transform, 0);
        for (var tap = 0; sky.IsShown; tap++)
        {
            Assert.True(tap < 40, "The night sky never closes.");
            // Scatters the taps in a repeatable way, with x from 200 to 1099 and y from 150 to
            // 599. Tap 3 gives 1191 % 900 = 291 and 633 % 450 = 183, so it lands at (491, 333).
            _game.Tap(new Vector2(200 + tap * 397 % 900, 150 + tap * 211 % 450));
            for (var frame = 0; frame < 18; frame++)
            {
                _game.Step();
                // Tested after every frame, because a short shake could be over by the end of the
                // wait.
                Assert.Equal(0, background.Angle);
            }
            if (Scenes.FindAll<ParticleEmitter>()
                .Any(static p => p.Owner.Name == "Sparks" && p.Owner.GetAbove<IgnoredTapFeedback>() != null)) tapsWithSparks++;
            _game.SaveScreenshot($"impatient-{tap:00}");
        }
        Assert.True(tapsWithSparks > 3);
        // The ignored taps must not have stopped the tutorial, so it is played to its end.
        PlayTo();
    }

    [Fact]
    public void The_text_about_the_first_log_of_wood_is_drawn_in_front_of_the_flying_log()
    {
        Begin();
        PlayTo(TutorialKeys.ClaimResourceCoins);
        _game.RunUntil(static () => LogOverText() != null, 20);
        var log = LogOverText()!;
        var at = log.Transform.WorldPosition;
        using var with = _game.TakeScreenshot();
        log.Active = false;
        using var without = _game.TakeScreenshot();
        using var seen = with.PeekPixels();
        using var bare = without.PeekPixels();
        // The reverse of the visibility check for controls: if hiding the log changes no sampled
        // pixel at its place, it was drawn behind something.
        Assert.False(Differs(seen, bare, at));

        // Finds an active flying particle whose position lies inside the story text, and only
        // while the dialogue is fully opaque. The position is converted into the text's own space
        // because the bounds are given there. Returns null until both conditions hold.
        static SceneObject? LogOverText() => Scenes.Find<SnuvelSayDialog>() is { CanvasGroup.Opacity: 1 } dialog
            ? Scenes.FindAll<ParticleUI>().FirstOrDefault(p => p.Owner.ActiveInScene
                && dialog.StoryText.Owner.Transform is var textArea
                && textArea.Bounds.Contains(textArea.FromScreen(p.Owner.Transform.WorldPosition)))?.Owner
            : null;
    }

    [Fact]
    public void The_first_building_has_a_fixed_place_and_a_tap_elsewhere_shakes_the_confirm_button()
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
        // Three kinds of wrong taps: the cancel button, a spot away from the controls, and a
        // counter of the HUD.
        foreach (var elsewhere in (Vector2[])[cancel.ToScreen(cancel.Bounds.Center), new(300, 200), Coin])
        {
            _game.Tap(elsewhere);
            Assert.NotEqual(0, confirm.Angle);
            _game.SaveScreenshot("what-to-press");
            _game.Run(2);
            // The button must be at rest again, or the next round could mistake the old shake for
            // a new one.
            Assert.Equal(0, confirm.Angle);
        }
        Assert.Equal("Placing_Fixed", controls.Hint.key);
        var held = PlaceableObjects_Builder.Instance.PlacingObject!;
        var (place, body) = (held.Owner.Transform.WorldPosition, held.Owner.Get<BuildingView>()!.Body.Transform);
        controls.Explain();
        // Drags by hand from the building to (300, 200). The building must keep the place stored
        // above, while its body and the confirm button both shake.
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
    public void The_main_tutorial_starts_again_after_a_kill_at_any_step(TutorialKeys step)
    {
        Begin();
        PlayTo(step);
        _game.Run(4); // waits for the save
        _game.Restart(killed: true);
        foreach (var key in (string[])["9", "OK"]) Press(key); // the game asks for the player's age again
        WaitForVillage();
        // The expected number of buildings comes from the default save data, so the test stays
        // right when the starting village changes.
        var beginning = MainSceneDataEntity.Default.PlacedBuildingsSaveData.Count;
        // coins, buildings and the tutorial's step are those of a new game
        Assert.Equal((0, beginning, ""), (CurrencyManager.Data.Coins, MainScene.PlacedBuildings.Count, Step));
        // Reaching the first cinematic again shows that the tutorial restarts from its beginning;
        // the second call shows that it can still be completed.
        PlayTo(TutorialKeys.InitialCinematic);
        PlayTo();
    }

    /// <summary>
    /// The first task is so short that the neighbour finishes it while the game is minimised. The game then skips the task's animation.
    /// </summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.9f)]
    public void The_main_tutorial_continues_after_a_pause_in_the_first_task(float seconds)
    {
        Begin();
        PlayTo(TutorialKeys.NewCharacterRequest);
        // The pause has to begin while the task is running, so the test waits for the neighbour to
        // start and then lets a part of the task pass.
        _game.RunUntil(static () => CharactersManager.Instance!.CharactersInScene[0].State == CharacterState.DoingRequest, 20);
        _game.Run(seconds);
        _game.Minimize(TimeSpan.FromSeconds(10));
        PlayTo();
    }

    [Fact]
    public void The_main_tutorial_waits_for_a_player_who_often_leaves_the_computer()
    {
        Begin();
        _game.HasPlayer = false; // from now on only input shows that the player is there
        // Each turn moves the clock on by ten minutes before a single action, so 300 turns cover
        // up to 50 hours.
        for (var turn = 0; turn < 300 && !Tutorial.MainTutorialHasFinished; turn++)
        {
            _game.Run(0.5f);
            _game.Clock.Advance(TimeSpan.FromMinutes(10));
            _game.Run(0.5f);
            FirstPlayer.Act(_game);
        }
        Assert.True(Tutorial.MainTutorialHasFinished);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Random_taps_never_block_the_main_tutorial(int seed)
    {
        Begin();
        // A fixed seed repeats the same choices, so a failing case can be run again.
        var random = new Random(seed);
        for (var round = 0; round < 12 && !Tutorial.MainTutorialHasFinished; round++)
        {
            // Each round mixes 12 random presses with 12 actions that follow the instructions, so
            // the disturbance reaches several steps. The final PlayTo then has to finish within
            // its usual limit.
            for (var i = 0; i < 12; i++) FirstPlayer.PressAnything(_game, random);
            for (var i = 0; i < 12; i++)
            {
                _game.Run(0.5f);
                FirstPlayer.Act(_game);
            }
        }
        PlayTo();
    }

    [Fact]
    public void The_music_changes_when_the_great_tree_wakes_and_when_the_tutorial_ends()
    {
        Begin();
        _game.Run(2);
        Assert.NotNull(Piece("Music_Tiptoe")); // music of the player's wardrobe
        PlayTo(TutorialKeys.CleanVado);
        // The position and the time below are read with no game time between them, so that they
        // belong together.
        var position = Piece("Music_WoodAsleep")!.PlaybackTime;
        Assert.DoesNotContain(Sounds.Playing, static s => s.Clip!.Name.StartsWith("Ambient_", StringComparison.Ordinal));
        var startTime = Time.RealSeconds;
        PlayTo(TutorialKeys.BuyTaskBuilding);
        _game.Run(2);
        // The new piece must continue where the old one would be by now. If the old one was at 12
        // s when the clock showed 30 s, then at 75 s the new one must be at 57 s, give or take 0.1
        // s.
        Assert.Equal(position + Time.RealSeconds - startTime, Piece("Music_WoodAwake")!.PlaybackTime, 0.1);
        Assert.Null(Piece("Music_WoodAsleep"));
        Assert.NotNull(Piece("Ambient_Leaves"));
        PlayTo();
        _game.Run(2);
        // The music depends on the time of day, so any piece of the current entry is accepted.
        Assert.Contains(DayNightController.Instance!.CurrentDayNightData!.Pieces, p => Piece(p.audio) != null);
        Assert.Null(Piece("Music_WoodAwake"));

        static SoundSource? Piece(string name) => Sounds.Playing.FirstOrDefault(s => s.Clip!.Name == name);
    }

    private static MainSceneController MainScene => MainSceneController.Instance!;

    [Theory]
    [InlineData(TutorialKeys.BuyTaskBuilding, BuildingType.RestStation)]
    [InlineData(TutorialKeys.BuyTaskBuilding, BuildingType.SpecialBuilding)]
    [InlineData(TutorialKeys.BuyRestingBuilding, BuildingType.RestStation)]
    public void The_tutorial_highlights_the_card_of_its_building_after_the_player_has_changed_the_tab(TutorialKeys step, BuildingType tab)
    {
        Begin();
        PlayTo(step);
        var store = (BuildingStoreUI)MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        // The handler stays attached, so the store changes to this tab whenever its show animation
        // starts. The tutorial has to lead the player to the right card from there, or PlayTo gets
        // stuck.
        store.OnStartShowAnimation += () => store.ChangeTab(tab);
        PlayTo();
    }
}
