namespace Fernhallow.Tests;

/// <summary>Simulates a new player who reads on, answers questions and taps where a hand points.</summary>
internal static class FirstPlayer
{
    /// <summary>Taps what the game asks for.</summary>
    /// <param name="pressSeconds">Time for which the player holds the button down.</param>
    /// <returns>Whether there was anything to read, to answer or to follow.</returns>
    internal static bool Act(HeadlessGame game, float pressSeconds = 0)
    {
        if (WhereToTap() is not { } place) return false;
        Touches.Touch(0, TouchPhase.Pressed, place);
        game.Run(pressSeconds);
        Touches.Touch(0, TouchPhase.Released, place);
        game.Step();
        return true;
    }

    /// <summary>
    /// Does what the game asks for, with the keyboard wherever a control has to be used. Only objects of the village are tapped.
    /// </summary>
    internal static void ActWithKeys(HeadlessGame game)
    {
        if (WhereToTap() is not { } place) return;
        var control = EventSystem.HitsAt(place).FirstOrDefault()?.GetAbove<Control>();
        if (control == null) game.Tap(place);
        for (var tabs = 0; control is not (null or DialogInput) && EventSystem.Selected != control.Owner && tabs < 60; tabs++)
            game.Press(Key.Tab);
        if (control != null) game.Press(Key.Enter);
    }

    /// <summary>Presses Escape, changes the language or, in most cases, taps a random place. Then up to 0.8 seconds pass.</summary>
    internal static void PressAnything(HeadlessGame game, Random random)
    {
        var place = new Vector2(random.Next(1280), random.Next(720));
        switch (random.Next(8))
        {
            case 0:
                game.Press(Key.Escape);
                break;
            case 1:
                Localization.Instance.SelectLanguage(random.Next(2) == 0 ? "en" : "es");
                break;
            default:
                game.Tap(place);
                break;
        }
        game.Run(random.NextSingle() * 0.8f);
    }

    /// <summary>Plays from the first start until the main tutorial is over, with an interruption on the way.</summary>
    /// <returns>The error, or null, and whether the main tutorial lasted long enough for the interruption.</returns>
    /// <param name="after">Seconds from the start to the interruption.</param>
    internal static (string? Error, bool WasInterrupted) Interrupt(Interruption interruption, float after)
    {
        const float frame = 1 / 30f;
        const int timeout = 300;
        using var game = new HeadlessGame("2026-05-01 12:00", width: 1280, height: 720) { KeepsOnlyErrors = true };
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
        game.Restart();
        var wasInterrupted = false;
        for (var i = 0; i < timeout / frame; i++)
        {
            if (!wasInterrupted && i * frame >= after)
            {
                interruption.Apply(game);
                wasInterrupted = true;
            }
            game.Step(frame);
            var isTutorialDone = Scenes.The<FernhallowTutorialController>() is { MainTutorialHasFinished: true };
            if (isTutorialDone && GameStates.CanInterrupt
                && OverlapTest.IsHudInReach) return (game.UnexpectedErrors.FirstOrDefault(), wasInterrupted);
            if (i % 15 != 14 || Scenes.Active?.Name != MainGame.Name) continue;
            if (!Act(game) && isTutorialDone) game.Press(Key.Escape); // closes the daily gift
        }
        var step = TutorialManager.Instance.blocks.FirstOrDefault(static b => b.Triggered)?.name ?? "no step";
        return ($"The first play is stuck at {step}.", wasInterrupted);
    }

    private static Vector2? WhereToTap()
    {
        if (MenuDialog.ActiveMenuDialog is { } menu && Shown<MenuDialogButton>(menu.Owner) is { } answer) return OnScreen(answer.Owner);
        if (GameStates.Is(GameState.Story)) return new Vector2(640, 500);
        // this window asks the player to greet the new neighbour with a tap
        if (MenuController.Instance.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID)) return new Vector2(640, 500);
        if (MenuController.Instance.IsWindowShowing(WindowIDs.FINAL_MESSAGE_WINDOW_ID))
            return OnScreen(Shown<Button>(MenuController.Instance.GetWindowByID(WindowIDs.FINAL_MESSAGE_WINDOW_ID)!.Owner)!.Owner);
        // Accepts the suggested name.
        if (Scenes.Find<NameChangeUI>() is { IsCanvasActive: true } name) return OnScreen(name.Owner.Part("Window/Panel/Ready"));
        if (Scenes.Find<AvatarReadyFirstCustomizationButton>() is { } ready
            && MenuController.Instance.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID))
            return OnScreen(ready.Owner);
        foreach (var light in Scenes.FindAll<UnmaskUIController>())
        {
            if (!light.showing || !light.HandTutorial.Active) continue;
            var hole = light.Screen.ShownHole; // taps near the upper edge, which must react as well
            return light.Screen.Owner.Transform.ToScreen(new Vector2(hole.Center.X, hole.Max.Y - 3));
        }
        return PointingHand.Visible is { } hand ? TipOf(hand.Owner.Transform) : null;
    }

    /// <summary>Returns the point at which a hand points: its finger shows to the upper left.</summary>
    internal static Vector2 TipOf(Transform hand) => hand.ToScreen(hand.Bounds.Center + hand.Bounds.Size * new Vector2(-0.55f, 0.55f));

    private static T? Shown<T>(SceneObject below) where T : Component =>
        below.GetBelow<T>().FirstOrDefault(static b => b.Owner.ActiveInScene);

    private static Vector2 OnScreen(SceneObject sceneObject) =>
        sceneObject.Transform.ToScreen(sceneObject.Transform.IsRect ? sceneObject.Transform.Bounds.Center : Vector2.Zero);
}
