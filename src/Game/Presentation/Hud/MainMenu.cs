/*
 * Builds the menu window from the entries that features have added, and the HUD button that opens
 * it. Compose reads Entries once, so an entry added later gets no button.
 */
namespace Fernhallow.Presentation;

/// <summary>The menu, and the button that opens it.</summary>
public static class MainMenu
{
    /// <summary>The features add theirs.</summary>
    public static Parts<MenuEntry> Entries { get; } = [];

    internal static SceneObject Compose()
    {
        // The sort is stable: entries with an equal Place keep their order in Entries.
        var entries = Entries.OrderBy(static e => e.Place).ToArray();
        var place = RectLayout.Center(128, 136);
        // No action is given here, as MenuUI connects each button to its window when it starts.
        var buttons = entries.Select(e => Ui.RoundButton(e.Icon, e.Caption, null, place, onPaper: true)).ToArray();
        var window = new MenuUI { Entries = [.. buttons.Zip(entries, static (button, entry) => (button.Button(), entry.Window))] };
        return Ui.Hold(window, WindowIDs.MENU_WINDOW_ID, Ui.Window(Ui.Key("Menu_Title"), 760, 400, Ui.GoBack,
            Ui.Row(RectLayout.Fill(60, 90, 60, 90), 64, buttons)));
    }

    internal static SceneObject ComposeButton(InGameUIController hud)
    {
        // The HUD and the round button must hold the same tutorial component.
        hud.MenuButton = new UITutorialButton
        {
            buttonTutorialState = ButtonTutorialState.SetActive,
            NeededTutorialKey = TutorialKeys.FinalMessage,
        };
        return Ui.RoundButton("icon-menu", "", Open, RectLayout.At(1, 1, 0, 0, -26, -26), 0.84f).With(hud.MenuButton);
    }

    private static void Open() => MenuController.Instance.ShowWindow(WindowIDs.MENU_WINDOW_ID, hideOtherWindows: true);
}
