namespace Fernhallow;

/// <summary>Opens what lies outside the game. Where the system has no program for it, the player is told where it is.</summary>
public static class ExternalLinks
{
    /// <param name="shown">What a player would write down.</param>
    public static void Open(string address, string shown)
    {
        if (!App.OpenAddress(address, () => ShowLocation(shown))) ShowLocation(shown);
    }

    public static void OpenFolder(string folder)
    {
        if (!App.OpenFolder(folder, () => ShowLocation(folder))) ShowLocation(folder);
    }

    private static void ShowLocation(string place) => Dialogs.Ask(Ui.Key("OutApp_Title"), Localization.GetFormat("OutApp_Closed", place),
        (Ui.Key("GenericClose"), null), (Ui.Key("OutApp_Copy"), () => App.Clipboard = place));
}
