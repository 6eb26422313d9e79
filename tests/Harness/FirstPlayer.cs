namespace Fernhallow.Tests;

/// <summary>Somebody who plays for the first time: reads on, answers, and taps where a hand points.</summary>
internal static class FirstPlayer
{
    /// <returns>Whether there was anything to read, to answer or to follow.</returns>
    internal static bool Act(HeadlessGame game)
    {
        if (WhereToTap() is not { } place) return false;
        game.Tap(place);
        return true;
    }

    /// <summary>A tap, a drag or a key, wherever it meets.</summary>
    internal static void PressAnything(HeadlessGame game, Random chance)
    {
        var place = new Vector2(chance.Next(1280), chance.Next(720));
        switch (chance.Next(8))
        {
            case 0:
                game.Press(Key.Escape);
                break;
            case 1:
                Localization.Instance.SelectLanguage(chance.Next(2) == 0 ? "en" : "es");
                break;
            default:
                game.Tap(place);
                break;
        }
        game.Run(chance.NextSingle() * 0.8f);
    }

    /// <summary>From the first picture until the village is the player's own, with something that happens to the game after so many
    /// seconds.</summary>
    /// <returns>What went wrong, or null; and whether it came so far.</returns>
    internal static (string? Fault, bool WasInterrupted) Interrupt(Interruption interruption, float after)
    {
        const float frame = 1 / 30f;
        const int patience = 300;
        using var game = new HeadlessGame("2026-05-01 12:00", width: 1280, height: 720) { KeepsOnlyErrors = true };
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
        game.Restart();
        var wasInterrupted = false;
        for (var i = 0; i < patience / frame; i++)
        {
            if (!wasInterrupted && i * frame >= after)
            {
                interruption.Apply(game);
                wasInterrupted = true;
            }
            game.Step(frame);
            var isTaught = Scenes.The<FernhallowTutorialController>() is { MainTutorialHasFinished: true };
            if (isTaught && GameStates.CanInterrupt
                && OverlapTest.IsHudInReach) return (game.UnexpectedErrors.FirstOrDefault(), wasInterrupted);
            if (i % 15 != 14 || Scenes.Active?.Name != MainGame.Name) continue;
            if (!Act(game) && isTaught) game.Press(Key.Escape); // the gift of the day
        }
        var step = TutorialManager.Instance.blocks.FirstOrDefault(static b => b.Triggered)?.name ?? "no step";
        return ($"Nothing goes on at {step}.", wasInterrupted);
    }

    private static Vector2? WhereToTap()
    {
        if (MenuDialog.ActiveMenuDialog is { } menu && Shown<MenuDialogButton>(menu.Owner) is { } answer) return OnScreen(answer.Owner);
        if (GameStates.Is(GameState.Story)) return new Vector2(640, 500);
        // "Tap to say hello."
        if (MenuController.Instance.IsWindowShowing(WindowIDs.CHARACTER_BFD_WINDOW_ID)) return new Vector2(640, 500);
        if (MenuController.Instance.IsWindowShowing(WindowIDs.FINAL_MESSAGE_WINDOW_ID))
            return OnScreen(Shown<Button>(MenuController.Instance.GetWindowByID(WindowIDs.FINAL_MESSAGE_WINDOW_ID)!.Owner)!.Owner);
        // Who am I? Whoever comes by chance will do.
        if (Scenes.Find<NameChangeUI>() is { IsCanvasActive: true } name) return OnScreen(name.Owner.Part("Window/Panel/Ready"));
        if (Scenes.Find<AvatarReadyFirstCustomizationButton>() is { } ready
            && MenuController.Instance.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID))
            return OnScreen(ready.Owner);
        foreach (var light in Scenes.FindAll<UnmaskUIController>())
        {
            if (!light.showing || !light.HandTutorial.Active) continue;
            var hole = light.Screen.ShownHole; // its edge answers, too
            return light.Screen.Owner.Transform.ToScreen(new Vector2(hole.Center.X, hole.Max.Y - 3));
        }
        return PointingHand.Visible is { } hand ? TipOf(hand.Owner.Transform) : null;
    }

    /// <summary>The finger points to the upper left.</summary>
    internal static Vector2 TipOf(Transform hand) => hand.ToScreen(hand.Bounds.Center + hand.Bounds.Size * new Vector2(-0.55f, 0.55f));

    private static T? Shown<T>(SceneObject below) where T : Component =>
        below.GetBelow<T>().FirstOrDefault(static b => b.Owner.ActiveInScene);

    private static Vector2 OnScreen(SceneObject sceneObject) =>
        sceneObject.Transform.ToScreen(sceneObject.Transform.IsRect ? sceneObject.Transform.Bounds.Center : Vector2.Zero);
}
