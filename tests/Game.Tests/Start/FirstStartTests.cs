/*
 * Drives a headless game through its first questions by tapping buttons found by their label, and
 * then checks the preferences, the save and the log. Start creates the game and lets a test
 * prepare values before the restart that makes the game begin with them. Press and WaitForVillage
 * run the game until a condition holds, so tests follow the screens and not fixed times. The UTC
 * offset decides what is asked: 3.5 and -2.5 bring the notice about privacy, while 4 and 5 lead
 * straight to the age.
 */
namespace Fernhallow.Tests;

/// <summary>Tests the start of the game up to the village, with all questions that can appear.</summary>
public sealed class FirstStartTests : IDisposable
{
    private HeadlessGame _game = null!; // each test creates the game with its own time zone

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The action runs after the registration and before the restart, so it can replace registered
    /// content or override what SkipTutorial has saved, and the restarted game reads its values.
    /// </summary>
    private void Start(double utcOffset, Action? before = null)
    {
        _game = new HeadlessGame(utcOffset: utcOffset);
        GameSetup.Register();
        NewGame.SkipTutorial();
        VillageGame.DisableGifts();
        before?.Invoke();
        _game.Restart();
    }

    private bool Shows(string text) => Button(text) != null;

    /// <summary>
    /// The text of a label below the button must match exactly, so "3" doesn't find a button with
    /// "30". Gives null if there is no such button.
    /// </summary>
    private static Button? Button(string text) =>
        Scenes.FindAll<Button>().FirstOrDefault(b => b.Owner.GetBelow<Label>().Any(l => l.Text == text));

    private void Press(string text)
    {
        _game.RunUntil(() => Shows(text), 20);
        // The button is looked up again after this short wait, so the tap goes to where it is by
        // then.
        _game.Run(0.2f);
        _game.Tap(Button(text)!.Owner.Transform.WorldPosition);
    }

    /// <summary>Whether a message was sent to analytics. The log contains all these messages, from the first frame on.</summary>
    private bool WasReported(string message) => _game.Lines.Any(l => l.Text.StartsWith(message, StringComparison.Ordinal));

    /// <summary>
    /// The scene is checked first, so the manager is only asked once the main scene is active.
    /// </summary>
    private void WaitForVillage() =>
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading, 40);

    [Theory]
    [InlineData(3.5)]
    [InlineData(-2.5)]
    public void An_adult_in_Europe_has_to_answer_three_questions_once(double utcOffset)
    {
        Start(utcOffset);
        Press("I understand");
        Press("3");
        Press("0");
        Press("OK");
        Press("No, thanks");
        WaitForVillage();
        Assert.Equal("EU", Preferences.GetText("UserType"));
        // The keys 3 and 0 make the age 30. The stored counter is one ahead of the current
        // session: it is 2 during the first and 3 during the second, when GameSession is 2.
        Assert.Equal((1, 30, 2), (Preferences.GetInt("HasShownGDPR"), Preferences.GetInt("PlayerAge"), Preferences.GetInt("MySessions")));
        Assert.True(AdConsent.IsObtained);
        // Consent counts as obtained once the question is answered, even with a refusal. The
        // answer itself is read separately, and is false after "No, thanks".
        Assert.False(AdRules.ReadConsent(Preferences.GetText(AdConsent.ProvidersKey), isAsked: true));
        Assert.True(WasReported("Event GameStart"));

        SaveManager.SetPersistentVariable("Currency", "Coins", 777);
        _game.Restart();
        // Nothing is pressed after this restart, so a question that came back would keep the
        // village from being reached.
        WaitForVillage();
        Assert.Equal(777, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Assert.Equal(2, SesionTracking.Instance.GameSession);
        Assert.Equal(3, Preferences.GetInt("MySessions"));
    }

    [Fact]
    public void The_notice_about_privacy_appears_again_when_the_game_begins_to_count()
    {
        // With a known age of 9, the notice about privacy is the only question left to answer.
        Start(utcOffset: 3.5, before: static () => Preferences.Set(CCPA.AgeKey, 9));
        Press("I understand");
        WaitForVillage();
        _game.Restart();
        WaitForVillage();
        // The restart above reached the village without a question. Once this file names a target
        // for events, the notice has to be accepted again.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), """{"events":"http://127.0.0.1:9"}""");
        _game.Restart();
        Press("I understand");
        WaitForVillage();
    }

    [Fact]
    public void The_question_about_ads_appears_only_when_its_picture_is_loaded()
    {
        Start(utcOffset: 3.5, before: static () => Preferences.Set(CCPA.AgeKey, 30));
        Press("I understand");
        // Forces the question to wait until its picture is loaded again, instead of finding it in
        // memory.
        MissingSpriteDetector.UnloadPages("cinema");
        using var detector = new MissingSpriteDetector();
        Assert.True(SpinWait.SpinUntil(() => // the disk works in real time, not by the game's clock
        {
            _game.Step();
            return Button("No, thanks") is { IsReachable: true };
        }, TimeSpan.FromSeconds(60)));
        using var picture = _game.TakeScreenshot();
        using var seen = picture.PeekPixels();
        // compares two pixels: one on the empty background, and one in the middle of the drawing
        Assert.NotEqual(seen.GetPixelColor(500, 290), seen.GetPixelColor(960, 290));
    }

    [Fact]
    public void A_child_outside_of_Europe_only_enters_its_age_and_nothing_is_reported()
    {
        const string anonymousMessage = "Statistics of the engine: anonymous";
        // No age is prepared here, so the keypad is the first thing to appear.
        Start(utcOffset: 4);
        Press("9");
        Assert.False(Shows("I understand"));
        Press("OK");
        WaitForVillage();
        Assert.Equal("WW", Preferences.GetText("UserType"));
        Assert.Equal(9, Preferences.GetInt("PlayerAge"));
        Assert.False(WasReported(anonymousMessage));
        _game.Restart();
        // The message is missing during the first start and appears with the second, so the check
        // before the restart matters as much as this one.
        Assert.True(WasReported(anonymousMessage));
        WaitForVillage();
        // The log still holds the first start, so this covers both.
        Assert.False(WasReported("Event ") || WasReported("Property "));
    }

    [Theory]
    [InlineData("8", "4", true)]
    [InlineData("0", "9", false)]
    public void The_start_of_a_new_game_is_reported_after_the_age_is_known(string ten, string one, bool isReported)
    {
        // Start isn't used, as it would skip the tutorial, and the expected event belongs to a new
        // game that still has it.
        _game = new HeadlessGame(utcOffset: 4);
        GameSetup.Register();
        _game.Restart();
        Press(ten);
        Press(one);
        _game.Run(2);
        // Both digits are entered but not confirmed, so the age is still unknown and no event may
        // be sent. After OK, 84 leads to the report, while 0 and 9 make the age 9, which doesn't.
        Assert.False(WasReported("Event "));
        Press("OK");
        _game.Run(2);
        Assert.Equal(isReported, WasReported("Event DeleteSaveByTutorial"));
    }

    [Fact]
    public void The_question_about_the_age_can_be_shown_in_the_second_scene()
    {
        // Takes the place of the setup that GameSetup has registered, and moves the age question
        // to the second scene, with a painting as the splash.
        Start(utcOffset: 4, before: static () => Resources.Register(BasicSetupData.Path, static () => new BasicSetupData
        {
            showPopupsInNextScene = true, NumericAgeGate = Resources.Load<Template>("Start/Age"),
            gameSplashPrefab = new Template("Start/Painting", static () => new SceneObject("Painting")),
        }));
        _game.RunUntil(static () => Scenes.Active?.Name == Splash.Second);
        Assert.NotNull(Scenes.Find("Painting(Clone)"));
        _game.RunUntil(() => Shows("7"), 20);
        _game.Run(3); // the player takes some time to answer
        // Inactive objects are included, so a painting that is merely hidden would fail the test.
        Assert.Null(Scenes.Find("Painting(Clone)", includeInactive: true));
        Press("7");
        Press("OK");
        WaitForVillage();
        // One digit is enough for an age: 7 followed by OK is stored as 7.
        Assert.Equal((7, 2), (Preferences.GetInt("PlayerAge"), Preferences.GetInt("MySessions")));
        Assert.Null(Scenes.Find<SplashScreenController>(includeInactive: true));
    }

    [Fact]
    public void The_village_is_created_while_the_logo_is_still_shown()
    {
        var isBehindLogo = false;
        // Runs when the world is composed, and notes whether the logo is active at that moment. It
        // is kept in a variable because the same delegate has to be removed afterwards.
        Func<SceneObject> compose = () =>
        {
            isBehindLogo = Scenes.Find<SnuvelSplashscreenController>() is { splashAnimation.ActiveInScene: true };
            return new SceneObject("Look");
        };
        // The list is shared by all games in the process, so the entry is removed even if the test
        // fails.
        MainGame.World.Add(compose);
        try
        {
            Start(utcOffset: 4, before: static () => Preferences.Set(CCPA.AgeKey, 30));
            // Waits for the moment when the logo has ended but its controller still exists, as the
            // progress bar belongs to it.
            _game.RunUntil(static () => Scenes.Find<SnuvelSplashscreenController>() is { splashAnimation.Active: false });
            _game.Run(0.8f);
            Assert.Equal(0.9f, Scenes.Find<SnuvelSplashscreenController>()!.progressBar.Value);
            WaitForVillage();
        }
        finally
        {
            MainGame.World.Remove(compose);
        }
        Assert.True(isBehindLogo);
    }

    [Fact]
    public void The_keypad_keeps_the_last_two_digits()
    {
        Start(utcOffset: 5);
        _game.RunUntil(static () => Scenes.Find<AgeGateNumpad>() != null);
        var gate = Scenes.Find<AgeGateNumpad>()!;
        _game.Run(1);
        // OK is tapped while no digit is entered, which must be answered by a wiggle and not by an
        // age.
        _game.Tap(gate.okButton.Owner.Transform.WorldPosition);
        _game.Run(0.5f);
        Assert.NotEqual(0, gate.ageText.Owner.Parent!.Transform.Angle); // the display wiggles, as a number is missing
        // An empty key stands for the back button. After 1 and 8, a 5 pushes out the 1 and leaves
        // 85. Going back gives 8, then the empty display, which stays empty if one goes back
        // again. A leading 0 is ignored, so the 7 stands alone.
        foreach (var (key, shown) in new[]
            { ("1", "1"), ("8", "18"), ("5", "85"), ("", "8"), ("", "- -"), ("", "- -"), ("0", "- -"), ("7", "7") })
        {
            if (key.Length > 0) Press(key);
            else _game.Tap(gate.backButton.Owner.Transform.WorldPosition);
            Assert.Equal(shown, gate.ageText.Text);
            Assert.Equal(shown != "- -", gate.okButton.Interactable);
        }
    }

    [Fact]
    public void The_keypad_works_with_keys_but_not_while_a_question_covers_it()
    {
        Start(utcOffset: 5);
        _game.RunUntil(static () => Scenes.Find<AgeGateNumpad>() is { backButton.IsReachable: true });
        var gate = Scenes.Find<AgeGateNumpad>()!;
        foreach (var digit in (string[])["3", "4"])
        {
            while (EventSystem.Selected?.Name != digit) _game.Press(Key.Tab);
            _game.Press(Key.Enter);
        }
        // The digits are shown, but without OK the age isn't known yet.
        Assert.Equal(("34", false), (gate.ageText.Text, CCPA.IsAgeKnown));
        while (EventSystem.Selected?.Name != "9") _game.Press(Key.Tab);
        foreach (var next in (string[])["Back", "0", "GenericOk"]) // as they stand in the last row
        {
            _game.Press(Key.Tab);
            Assert.Equal(next, EventSystem.Selected?.Name);
        }
        // Backspace turns 34 into 3, and Escape opens the question about quitting.
        _game.Press(Key.Backspace);
        _game.Press(Key.Escape);
        _game.RunUntil(() => Shows("Stay"));
        _game.Run(0.5f);
        // Key 1 and Enter must not reach the covered keypad, so the display stays at 3. The same
        // two keys after "Stay" make 31 and confirm it.
        _game.Press(Key.D0 + 1);
        _game.Press(Key.Enter);
        Assert.Equal(("3", false), (gate.ageText.Text, CCPA.IsAgeKnown));
        Press("Stay");
        _game.Run(1);
        _game.Press(Key.D0 + 1);
        _game.Press(Key.Enter);
        Assert.Equal(31, Preferences.GetInt(CCPA.AgeKey));
    }

    /// <summary>
    /// Versions are compared part by part and not as text, so 0.10 is newer than 0.6 and is kept.
    /// 1.0.0 is new enough, but is wiped because its main tutorial is unfinished.
    /// </summary>
    [Theory]
    [InlineData("0.5.9", false, true)]
    [InlineData("0.6", true, false)]
    [InlineData("0.10", true, false)]
    [InlineData("1.0.0", false, true)]
    public void A_save_that_is_too_old_or_has_an_unfinished_main_tutorial_is_reset(
        string version, bool hasFinishedTutorial, bool isWiped)
    {
        // Start has already skipped the tutorial, so these values override a finished state.
        Start(utcOffset: 5, before: () =>
        {
            SaveManager.SetPersistentVariable("User", "CurrentVersion", version);
            SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", hasFinishedTutorial);
            TutorialManager.SetState(TutorialKeys.FinalMessage, TutorialBlockStateType.Finished, hasFinishedTutorial);
            SaveManager.SetPersistentVariable("Currency", "Coins", 777);
            Preferences.Set("PlayerAge", 12);
            Preferences.Set("AddressablesRuntimeDataPath", "here");
        });
        _game.Run(0.5f);
        Assert.Equal(isWiped ? 0 : 777, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Assert.Equal(!isWiped, Preferences.Has("PlayerAge"));
        // This preference has to survive in both cases, even when the age next to it is wiped.
        Assert.Equal("here", Preferences.GetText("AddressablesRuntimeDataPath"));
        Assert.Equal(!isWiped, SaveManager.GetPersistentVariable("Tutorial", "hasFinishedTutorial", false));
        Assert.Equal(App.Version, GameVersionHandler.CurrentVersion);
    }

    [Theory]
    [InlineData(false, "Opening_Text")]
    [InlineData(true, "Opening_Again")]
    public void The_main_tutorial_starts_again_after_a_restart_and_the_game_warns_about_it(bool hasSeenOpening, string openingKey)
    {
        Start(utcOffset: 5, before: () =>
        {
            SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", false);
            TutorialManager.SetState(TutorialKeys.FinalMessage, TutorialBlockStateType.Finished, false);
            // Whether the opening was finished before decides which of the two texts is shown at
            // the end.
            TutorialManager.SetState(TutorialKeys.InitialCinematic, TutorialBlockStateType.Finished, hasSeenOpening);
        });
        _game.RunUntil(() => Shows("OK"), 20);
        _game.Press(Key.Escape);
        _game.RunUntil(() => Shows("Stay"));
        _game.Run(0.5f);
        Assert.Equal(Localization.Get("Quit_FirstPlay"), Scenes.Find<QuitMessage>()!.Owner.Label().Text);
        Press("Stay");
        _game.Run(1);
        Press("3");
        Press("0");
        Press("OK");
        WaitForVillage();
        // Lets the automatic player act every half second, for 30 seconds at most, until the
        // opening appears.
        for (var half = 0; half < 60 && Scenes.Find<OpeningScreen>() == null; half++)
        {
            FirstPlayer.Act(_game);
            _game.Run(0.5f);
        }
        Assert.Equal(Localization.Get(openingKey), Scenes.Find<OpeningScreen>()!.initialText.Owner.Label().Text);
    }

    [Fact]
    public void A_restored_save_is_not_reset_or_overwritten_by_old_values()
    {
        Start(utcOffset: 5, before: static () => Preferences.Set("PlayerAge", 30));
        WaitForVillage();
        // An unfinished tutorial makes a normal start wipe the save, so this shows that a restored
        // one is exempt.
        SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", false);
        SaveManager.SetPersistentVariable("Currency", "Coins", 777);
        // The values are written out before the backup is made, so it contains the 777 coins. The
        // later 1 and 2 must both lose against it.
        SaveManager.Serialize();
        var backup = SaveManager.MakeBackup();
        var (starts, sessions) = (Preferences.GetInt("MySessions"), SesionTracking.Instance.GameSession);
        SaveManager.SetPersistentVariable("Currency", "Coins", 1);
        Assert.True(SaveManager.RestoreBackup(backup));
        // objects of the old game may still write a value before they are destroyed
        SaveManager.SetPersistentVariable("Currency", "Coins", 2);
        _game.Step();
        WaitForVillage();
        Assert.Equal(777, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        // The default is true, so a value lost in the restore would fail here too.
        Assert.False(SaveManager.GetPersistentVariable("Tutorial", "hasFinishedTutorial", true));
        _game.Run(2);
        // restoring a save doesn't count as a new start
        Assert.Equal((starts, sessions), (Preferences.GetInt("MySessions"), SesionTracking.Instance.GameSession));
    }
}
