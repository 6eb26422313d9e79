namespace Fernhallow;

/// <summary>Composes the game's menu and the button that opens it.</summary>
public static class MainMenu
{
    /// <summary>Entries of the menu. Each feature adds its own during set-up.</summary>
    public static Registry<MenuEntry> Entries { get; } = [];

    internal static SceneObject Compose()
    {
        var entries = Entries.OrderBy(static e => e.Place).ToArray();
        var cells = entries.Select(Cell).ToArray();
        var grid = new GridLayout { CellSize = MenuUI.Cell, Align = RectLayout.Middle };
        var leave = Ui.TextButton(Ui.Key("Menu_Leave"), null, RectLayout.At(0.5f, 0, 320, 84, 0, 40), ButtonStyle.Secondary);
        var window = new MenuUI
        {
            Entries = [.. cells.Zip(entries, static (cell, entry) => (cell, entry.Window))], Grid = grid, LeaveButton = leave.Button(),
        };
        var composed = Ui.Window(Ui.Key("Menu_Title"), 760, 400, Ui.GoBack,
            Ui.Container("Entries", RectLayout.Fill(40, 66, 40, MenuUI.FooterHeight), cells).With(grid), leave);
        composed.Part("Shade").Components.Add(new CloseMenuOnTap());
        return Ui.WindowCanvas(window, WindowIDs.MENU_WINDOW_ID, composed);
    }

    private static SceneObject Cell(MenuEntry entry)
    {
        var button = Ui.RoundButton(entry.Icon, entry.Caption, null, RectLayout.Center(0, 0, 0, 12), onPaper: true);
        var closed = Ui.Container("Lock", RectLayout.Fill(), Ui.Image("icon-lock", RectLayout.Center(56, 56, 46, 52)),
            Ui.Text(Ui.Key("Menu_ClothesLocked"), RectLayout.At(0.5f, 0, 190, 28, 0, -2), 18));
        closed.Active = false;
        button.Button().DisabledTint = Ui.DisabledTint with { A = 0.7f }; // the name of the button must stay readable
        // A tap on the disabled button shows the reason in large letters. The small text on the button is easily overlooked.
        button.Button().DisabledReason = static () => Localization.Get("Menu_ClothesLocked");
        return Ui.Container(entry.Window, RectLayout.Fill(), button, closed, PointingHand.At(RectLayout.Center(96, 96, 44, -32)));
    }

    internal static SceneObject ComposeButton(InGameUIController hud)
    {
        hud.MenuButton = new UITutorialButton
        {
            buttonTutorialState = ButtonTutorialState.SetActive,
            NeededTutorialKey = TutorialKeys.FinalMessage,
        };
        return Ui.RoundButton("icon-menu", "", Open, RectLayout.At(1, 1, 0, 0, -26, -26), 0.84f).With(hud.MenuButton);
    }

    private static void Open() => MenuController.Instance.ShowWindow(WindowIDs.MENU_WINDOW_ID, hideOtherWindows: true);
}
