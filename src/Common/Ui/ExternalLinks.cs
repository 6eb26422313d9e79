namespace Fernhallow;

/// <summary>Opens web pages and folders outside the game. If the system can't open them, the player sees the address.</summary>
public static class ExternalLinks
{
    /// <summary>
    /// Whether a web page or mail address is real. Addresses whose host ends with ".example" are placeholders, and lead nowhere.
    /// </summary>
    public static bool IsReal(string address) =>
        Uri.TryCreate(address.Contains(':', StringComparison.Ordinal) ? address : "mailto:" + address, UriKind.Absolute, out var uri)
        && uri.Host.Length > 0 && !uri.Host.EndsWith(".example", StringComparison.OrdinalIgnoreCase);

    /// <param name="shown">The address that the player sees if the page can't be opened.</param>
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
