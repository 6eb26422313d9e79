namespace Fernhallow.Core;

/// <summary>Opens what lies outside the game. Where the system has no program for it, the player gets the address to take along.</summary>
internal static class WayOut
{
    /// <param name="shown">What a player would write down.</param>
    internal static void Open(string address, string shown)
    {
        if (App.OpenAddress(address)) return;
        Dialogs.Ask(Ui.Key("OutApp_Title"), Localization.Get("OutApp_Closed", shown),
            (Ui.Key("GenericClose"), null), (Ui.Key("OutApp_Copy"), () => App.Clipboard = shown));
    }
}
