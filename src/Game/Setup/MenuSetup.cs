/*
 * Adds the popup for quitting, the heads-up display, the windows and two menu entries to the
 * registries of the main scene, and installs the question asked before the app closes.
 */
namespace Fernhallow;

/// <summary>Registers the menu, its button, and the windows of the menu that belong to no other feature.</summary>
public static class MenuSetup
{
    public static void Register()
    {
        Popups.Add("AppExitPopup", QuitWindow.ComposeStandalone);
        SupportPopups.Add();
        App.AskBeforeClosing = QuitWindow.AskFirst;
        MainGame.Hud.Add(MainMenu.ComposeButton);
        MainGame.Hud.Add(static _ => MoneyCounters.Compose());
        MainGame.Windows.Add(MainMenu.Compose);
        MainGame.Windows.Add(SettingsWindow.Compose);
        MainGame.Windows.Add(LanguagesWindow.Compose);
        MainGame.Windows.Add(HelpWindow.Compose);
        MainGame.Windows.Add(CreditsWindow.Compose);
        MainGame.Windows.Add(QuitWindow.Compose);
        MainGame.Windows.Add(GemStoreWindow.Compose);
        // The numbers continue those of the other setups, which use 20 to 50. They don't follow
        // the order of calls: GameSetup runs this class before the ones that add the lower
        // numbers.
        MainMenu.Entries.Add(new MenuEntry(60, "icon-settings", Ui.Key("Menu_Settings"), WindowIDs.SETTINGS_WINDOW_ID));
        MainMenu.Entries.Add(new MenuEntry(70, "icon-credits", Ui.Key("Menu_Credits"), WindowIDs.CREDITS_WINDOW_ID));
    }
}
