namespace Fernhallow;

/// <summary>Opens what lies outside the game. Where the system has no program for it, the player is told where it is.</summary>
public static class WayOut
{
    /// <param name="shown">What a player would write down.</param>
    public static void Open(string address, string shown)
    {
        if (!App.OpenAddress(address, () => Tell(shown))) Tell(shown);
    }

    public static void OpenFolder(string folder)
    {
        if (!App.OpenFolder(folder, () => Tell(folder))) Tell(folder);
    }

    private static void Tell(string place) => Dialogs.Ask(Ui.Key("OutApp_Title"), Localization.GetFormat("OutApp_Closed", place),
        (Ui.Key("GenericClose"), null), (Ui.Key("OutApp_Copy"), () => App.Clipboard = place));
}
