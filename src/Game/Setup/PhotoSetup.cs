namespace Fernhallow;

/// <summary>Registers the windows in which the player takes photos.</summary>
public static class PhotoSetup
{
    public static void Register()
    {
        MainGame.Windows.Add(ScreenshotWindow.Compose);
        MainGame.Windows.Add(ScreenshotPreviewUI.Compose);
        MainMenu.Entries.Add(new MenuEntry(20, "icon-photo", Ui.Key("Menu_Photo"), WindowIDs.SCREENSHOT_WINDOW_ID));
    }
}
