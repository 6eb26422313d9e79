namespace Fernhallow;

/// <summary>Asks before the game ends.</summary>
internal static class QuitWindow
{
    internal static SceneObject Compose()
    {
        var stay = Ui.TextButton(Ui.Key("Quit_Stay"), Ui.GoBack, RectLayout.Center(260, 92));
        var leave = Ui.TextButton(Ui.Key("Quit_Leave"), App.Quit, RectLayout.Center(260, 92), ButtonStyle.Danger);
        var question = Ui.Question(Evening(), Ui.Key("Quit_Title"), Ui.Key("Quit_Text"), Ui.GoBack, stay, leave);
        question.Part("Panel/Text").Components.Add(new QuitMessage());
        var window = new MenuWindow();
        window.OnStartShowAnimation += static () => GameContent.Preload("opening-evening", "opening-moon"); // it grows meanwhile
        return Ui.WindowCanvas(window, WindowIDs.QUIT_GAME_WINDOW_ID, question, order: 200);
    }

    /// <summary>The same for scenes that have no windows, such as the first ones.</summary>
    internal static SceneObject ComposeStandalone()
    {
        var question = Popups.Confirm(
            Ui.Key("Quit_Title"), Ui.Key("Quit_Text"), Ui.Key("Quit_Stay"), Ui.Key("Quit_Leave"), ButtonStyle.Danger, Evening());
        question.Part("Panel/Text").Components.Add(new QuitMessage());
        return question;
    }

    /// <summary>Whoever closes the window while something would be lost learns it: the last things that were done, or the first
    /// play.</summary>
    internal static bool AskFirst() =>
        (Preferences.IsWriteFailing || (Scenes.Active?.Name == MainGame.Name && !FirstPlay.IsFinished))
            && Scenes.Find<MenuController>()?.IsWindowShowing(WindowIDs.QUIT_GAME_WINDOW_ID) != true // it asks that already
            && Zelt.PopUp?.AskToLeave() == true;

    /// <summary>The village that goes on.</summary>
    private static SceneObject Evening()
    {
        const float scale = 0.47f; // the great tree just fits
        return EveningVillage.Compose(scale).At(RectLayout.At(0.5f, 0, 1920 * scale, 1080 * scale));
    }
}
