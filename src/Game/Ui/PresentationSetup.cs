/*
 * Fills the shared registries with fonts, sounds, texts, popups, services, windows and menu
 * entries. Services and windows are handed over as factories or method references, so Register
 * itself builds none of them. Whatever reads these lists therefore has to come after this call.
 */
namespace Fernhallow.Presentation;

/// <summary>Makes known what the presentation offers by path, and the windows that belong to no other feature.</summary>
public static class PresentationSetup
{
    public static void Register()
    {
        Fonts.Register();
        // The picture is fetched inside the lambda, when the material is made, not while
        // registering.
        Resources.Register(TransitionController.MaterialPath, static () =>
            new Wipe { Order = Pictures.Get("overlay-wipe"), Color = Color.Hex("#2F5A41") });
        AudioDatabase.Register(GameContent.Sounds);
        TextTables.Register(Path.Combine(GameContent.Folder, "texts"));
        Popups.Register();
        Splash.Services.Add(static () => new AudioManager());
        Splash.Services.Add(static () => new ToolAudioManager());
        Splash.Services.Add(static () => new TransitionController());
        Splash.Services.Add(static () => new CameraFade { Order = 2000 });
        Splash.Overlays.Add(static () => Popups.Place(new PopupNavigationController()));
        MainGame.Hud.Add(MainMenu.ComposeButton);
        MainGame.Windows.Add(MainMenu.Compose);
        MainGame.Windows.Add(SettingsWindow.Compose);
        MainGame.Windows.Add(LanguagesWindow.Compose);
        MainGame.Windows.Add(CreditsWindow.Compose);
        MainGame.Windows.Add(QuitWindow.Compose);
        MainGame.Windows.Add(ScreenshotWindow.Compose);
        MainGame.Windows.Add(ScreenshotPreviewUI.Compose);
        // Only three of the windows above get an entry here; each entry names its window by ID,
        // which has to match the ID that window is composed with.
        MainMenu.Entries.Add(new MenuEntry(20, "icon-photo", Ui.Key("Menu_Photo"), WindowIDs.SCREENSHOT_WINDOW_ID));
        MainMenu.Entries.Add(new MenuEntry(60, "icon-settings", Ui.Key("Menu_Settings"), WindowIDs.SETTINGS_WINDOW_ID));
        MainMenu.Entries.Add(new MenuEntry(70, "icon-credits", Ui.Key("Menu_Credits"), WindowIDs.CREDITS_WINDOW_ID));
    }
}
