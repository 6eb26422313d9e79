namespace Fernhallow;

/// <summary>Composes the question that the game asks before it ends.</summary>
internal static class QuitWindow
{
    internal static SceneObject Compose()
    {
        var stay = Ui.TextButton(Ui.Key("Quit_Stay"), Ui.GoBack, RectLayout.Center(260, 92), ButtonStyle.Secondary);
        var leave = Ui.TextButton(Ui.Key("Quit_Leave"), App.Quit, RectLayout.Center(260, 92), ButtonStyle.Secondary);
        var question = Ui.Question(Evening(), Ui.Key("Quit_Title"), Ui.Key("Quit_Text"), Ui.GoBack, stay, leave);
        question.Part("Panel/Text").Components.Add(new QuitMessage());
        var window = new MenuWindow();
        // The pictures for this question are loaded only when the window opens.
        window.OnStartShowAnimation += static () => GameContent.Preload("opening-evening", "opening-moon");
        return Ui.WindowCanvas(window, WindowIDs.QUIT_GAME_WINDOW_ID, question, order: 200);
    }

    /// <summary>Composes the question whether to end the game as a popup, for scenes without windows, such as the loading screen.</summary>
    internal static SceneObject ComposeStandalone()
    {
        var question = Popups.Confirm(
            Ui.Key("Quit_Title"), Ui.Key("Quit_Text"), Ui.Key("Quit_Stay"), Ui.Key("Quit_Leave"), ButtonStyle.Secondary, Evening());
        question.Part("Panel/Text").Components.Add(new QuitMessage());
        return question;
    }

    /// <summary>
    /// Asks the player before the game closes if progress would be lost, because saving has failed or the first tutorial isn't finished.
    /// </summary>
    /// <returns>Whether the question was opened, so that the game stays open.</returns>
    internal static bool AskFirst() =>
        (Preferences.IsWriteFailing || (Scenes.Active?.Name == MainGame.Name && !FirstPlay.IsFinished))
            // If the player closes the game again while the question is open, the game ends without asking.
            && Scenes.Find<MenuController>()?.IsWindowShowing(WindowIDs.QUIT_GAME_WINDOW_ID) != true
            && Zelt.PopUp?.AskToLeave() == true;

    /// <summary>Picture of the village in the evening.</summary>
    private static SceneObject Evening()
    {
        const float scale = 0.47f; // the largest scale at which the great tree fits into the picture
        return EveningVillage.Compose(scale).At(RectLayout.At(0.5f, 0, 1920 * scale, 1080 * scale));
    }
}
