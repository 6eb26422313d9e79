/*
 * Builds the question asked before quitting, with a small evening village as its picture; staying
 * goes back, leaving quits the app.
 */
using Fernhallow.Village;

namespace Fernhallow.Presentation;

/// <summary>Asks before the game ends.</summary>
internal static class QuitWindow
{
    internal static SceneObject Compose()
    {
        var stay = Ui.TextButton(Ui.Key("Quit_Stay"), Ui.GoBack, RectLayout.Center(260, 92));
        var leave = Ui.TextButton(Ui.Key("Quit_Leave"), App.Quit, RectLayout.Center(260, 92), UiLook.Danger);
        const float scale = 0.47f; // the great tree just fits
        // The area shrinks with the village: 1920 * 0.47 = 902.4 wide and 1080 * 0.47 = 507.6
        // high.
        var evening = EveningVillage.Compose(scale).At(RectLayout.At(0.5f, 0, 1920 * scale, 1080 * scale));
        var question = Ui.Question(evening, Ui.Key("Quit_Title"), Ui.Key("Quit_Text"), Ui.GoBack, stay, leave);
        return Ui.Hold(new MenuWindow(), WindowIDs.QUIT_GAME_WINDOW_ID, question, order: 200);
    }
}
