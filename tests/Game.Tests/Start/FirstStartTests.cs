namespace Fernhallow.Tests;

/// <summary>The way from the first picture into the village, with all questions that may come.</summary>
public sealed class FirstStartTests : IDisposable
{
    private HeadlessGame _game = null!; // each test begins at its own place on earth

    public void Dispose() => _game.Dispose();

    private void Start(double utcOffset, Action? before = null)
    {
        _game = new HeadlessGame(utcOffset: utcOffset);
        GameSetup.Register();
        NewGame.SkipTutorial();
        VillageGame.DisableGifts();
        before?.Invoke();
        _game.Restart();
    }

    private bool Shows(string words) => Button(words) != null;

    private static Button? Button(string words) =>
        Scenes.FindAll<Button>().FirstOrDefault(b => b.Owner.GetBelow<Label>().Any(l => l.Text == words));

    private void Press(string words)
    {
        _game.RunUntil(() => Shows(words), 20);
        _game.Run(0.2f);
        _game.Tap(Button(words)!.Owner.Transform.WorldPosition);
    }

    /// <summary>What is reported stands in the log, from the first frame on.</summary>
    private bool WasReported(string what) => _game.Lines.Any(l => l.Text.StartsWith(what, StringComparison.Ordinal));

    private void Arrive() =>
        _game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading, 40);

    [Theory]
    [InlineData(3.5)]
    [InlineData(-2.5)]
    public void An_adult_in_Europe_answers_three_questions_once(double utcOffset)
    {
        Start(utcOffset);
        Press("I understand");
        Press("3");
        Press("0");
        Press("OK");
        Press("No, thanks");
        Arrive();
        Assert.Equal("EU", Preferences.GetText("UserType"));
        Assert.Equal((1, 30, 2), (Preferences.GetInt("HasShownGDPR"), Preferences.GetInt("PlayerAge"), Preferences.GetInt("MySessions")));
        Assert.True(AdConsent.IsObtained);
        Assert.False(AdRules.ReadConsent(Preferences.GetText(AdConsent.ProvidersKey), isAsked: true));
        Assert.True(WasReported("Event GameStart"));

        SaveManager.SetPersistentVariable("Currency", "Coins", 777);
        _game.Restart();
        Arrive();
        Assert.Equal(777, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Assert.Equal(2, SesionTracking.Instance.GameSession);
        Assert.Equal(3, Preferences.GetInt("MySessions"));
    }

    [Fact]
    public void The_question_about_the_cinema_and_its_stage_are_seen_together()
    {
        Start(utcOffset: 3.5, before: static () => Preferences.Set(CCPA.AgeKey, 30));
        Press("I understand");
        MissingSpriteDetector.UnloadPages("cinema");
        using var watch = new MissingSpriteDetector();
        Assert.True(SpinWait.SpinUntil(() => // the disk has a time of its own
        {
            _game.Step();
            return Button("No, thanks") is { IsReachable: true };
        }, TimeSpan.FromSeconds(60)));
        using var picture = _game.TakeScreenshot();
        using var seen = picture.PeekPixels();
        Assert.NotEqual(seen.GetPixelColor(500, 290), seen.GetPixelColor(960, 290)); // the blank paper beside it, and its middle
    }

    [Fact]
    public void A_child_elsewhere_tells_its_age_only_and_nothing_is_told_about_it()
    {
        const string unnamed = "Statistics of the engine: nobody is named";
        Start(utcOffset: 4);
        Press("9");
        Assert.False(Shows("I understand"));
        Press("OK");
        Arrive();
        Assert.Equal("WW", Preferences.GetText("UserType"));
        Assert.Equal(9, Preferences.GetInt("PlayerAge"));
        Assert.False(WasReported(unnamed));
        _game.Restart();
        Assert.True(WasReported(unnamed));
        Arrive();
        Assert.False(WasReported("Event ") || WasReported("Property "));
    }

    [Theory]
    [InlineData("8", "4", true)]
    [InlineData("0", "9", false)]
    public void A_new_game_tells_that_it_begins_as_soon_as_the_player_s_age_is_known(string ten, string one, bool isTold)
    {
        _game = new HeadlessGame(utcOffset: 4);
        GameSetup.Register();
        _game.Restart();
        Press(ten);
        Press(one);
        _game.Run(2);
        Assert.False(WasReported("Event "));
        Press("OK");
        _game.Run(2);
        Assert.Equal(isTold, WasReported("Event DeleteSaveByTutorial"));
    }

    [Fact]
    public void The_questions_can_wait_for_the_second_scene()
    {
        Start(utcOffset: 4, before: static () => Resources.Register(BasicSetupData.Path, static () => new BasicSetupData
        {
            showPopupsInNextScene = true, NumericAgeGate = Resources.Load<Template>("Start/Age"),
            gameSplashPrefab = new Template("Start/Painting", static () => new SceneObject("Painting")),
        }));
        _game.RunUntil(static () => Scenes.Active?.Name == Splash.Second);
        Assert.NotNull(Scenes.Find("Painting(Clone)"));
        _game.RunUntil(() => Shows("7"), 20);
        _game.Run(3); // for as long as somebody thinks about it
        Assert.Null(Scenes.Find("Painting(Clone)", includeInactive: true));
        Press("7");
        Press("OK");
        Arrive();
        Assert.Equal((7, 2), (Preferences.GetInt("PlayerAge"), Preferences.GetInt("MySessions")));
        Assert.Null(Scenes.Find<SplashScreenController>(includeInactive: true));
    }

    [Fact]
    public void The_village_is_made_while_the_logo_still_stands_before_it()
    {
        var isBehindLogo = false;
        Func<SceneObject> look = () =>
        {
            isBehindLogo = Scenes.Find<SnuvelSplashscreenController>() is { splashAnimation.ActiveInScene: true };
            return new SceneObject("Look");
        };
        MainGame.World.Add(look);
        try
        {
            Start(utcOffset: 4, before: static () => Preferences.Set(CCPA.AgeKey, 30));
            _game.RunUntil(static () => Scenes.Find<SnuvelSplashscreenController>() is { splashAnimation.Active: false });
            _game.Run(0.8f);
            Assert.Equal(0.9f, Scenes.Find<SnuvelSplashscreenController>()!.progressBar.Value);
            Arrive();
        }
        finally
        {
            MainGame.World.Remove(look);
        }
        Assert.True(isBehindLogo);
    }

    [Fact]
    public void The_keypad_keeps_two_digits()
    {
        Start(utcOffset: 5);
        _game.RunUntil(static () => Scenes.Find<AgeGateNumpad>() != null);
        var gate = Scenes.Find<AgeGateNumpad>()!;
        _game.Run(1);
        _game.Tap(gate.okButton.Owner.Transform.WorldPosition);
        _game.Run(0.5f);
        Assert.NotEqual(0, gate.ageText.Owner.Parent!.Transform.Angle); // a number is missing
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
    public void The_keypad_needs_no_mouse_and_takes_no_age_behind_a_question()
    {
        Start(utcOffset: 5);
        _game.RunUntil(static () => Scenes.Find<AgeGateNumpad>() is { backButton.IsReachable: true });
        var gate = Scenes.Find<AgeGateNumpad>()!;
        foreach (var digit in (string[])["3", "4"])
        {
            while (EventSystem.Selected?.Name != digit) _game.Press(Key.Tab);
            _game.Press(Key.Enter);
        }
        Assert.Equal(("34", false), (gate.ageText.Text, CCPA.IsAgeKnown));
        _game.Press(Key.Backspace);
        _game.Press(Key.Escape);
        _game.RunUntil(() => Shows("Stay"));
        _game.Run(0.5f);
        _game.Press(Key.D0 + 1);
        _game.Press(Key.Enter);
        Assert.Equal(("3", false), (gate.ageText.Text, CCPA.IsAgeKnown));
        Press("Stay");
        _game.Run(1);
        _game.Press(Key.D0 + 1);
        _game.Press(Key.Enter);
        Assert.Equal(31, Preferences.GetInt(CCPA.AgeKey));
    }

    [Theory]
    [InlineData("0.5.9", false, true)]
    [InlineData("0.6", true, false)]
    [InlineData("0.10", true, false)]
    [InlineData("1.0.0", false, true)]
    public void A_save_that_is_too_old_or_was_broken_off_in_the_first_tutorial_begins_anew(
        string version, bool hasFinishedTutorial, bool isWiped)
    {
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
        Assert.Equal("here", Preferences.GetText("AddressablesRuntimeDataPath"));
        Assert.Equal(!isWiped, SaveManager.GetPersistentVariable("Tutorial", "hasFinishedTutorial", false));
        Assert.Equal(App.Version, GameVersionHandler.CurrentVersion);
    }

    [Theory]
    [InlineData(false, "Opening_Text")]
    [InlineData(true, "Opening_Again")]
    public void Whoever_leaves_the_first_play_is_told_that_it_begins_anew_and_so_it_does(bool isStoryTold, string begins)
    {
        Start(utcOffset: 5, before: () =>
        {
            SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", false);
            TutorialManager.SetState(TutorialKeys.FinalMessage, TutorialBlockStateType.Finished, false);
            TutorialManager.SetState(TutorialKeys.InitialCinematic, TutorialBlockStateType.Finished, isStoryTold);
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
        Arrive();
        for (var half = 0; half < 60 && Scenes.Find<OpeningScreen>() == null; half++)
        {
            FirstPlayer.Act(_game);
            _game.Run(0.5f);
        }
        Assert.Equal(Localization.Get(begins), Scenes.Find<OpeningScreen>()!.initialText.Owner.Label().Text);
    }

    [Fact]
    public void A_restored_save_is_kept_whatever_it_holds_and_nothing_old_is_written_over_it()
    {
        Start(utcOffset: 5, before: static () => Preferences.Set("PlayerAge", 30));
        Arrive();
        SaveManager.SetPersistentVariable("Tutorial", "hasFinishedTutorial", false);
        SaveManager.SetPersistentVariable("Currency", "Coins", 777);
        SaveManager.Serialize();
        var backup = SaveManager.MakeBackup();
        var (starts, sessions) = (Preferences.GetInt("MySessions"), SesionTracking.Instance.GameSession);
        SaveManager.SetPersistentVariable("Currency", "Coins", 1);
        Assert.True(SaveManager.RestoreBackup(backup));
        SaveManager.SetPersistentVariable("Currency", "Coins", 2); // by an old manager, on its way out
        _game.Step();
        Arrive();
        Assert.Equal(777, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        Assert.False(SaveManager.GetPersistentVariable("Tutorial", "hasFinishedTutorial", true));
        _game.Run(2);
        Assert.Equal((starts, sessions), (Preferences.GetInt("MySessions"), SesionTracking.Instance.GameSession)); // it was no new start
    }
}
