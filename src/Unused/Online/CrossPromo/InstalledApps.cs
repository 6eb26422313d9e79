namespace Fernhallow;

public enum InstalledAppEnum
{
    Fernhallow = 0,
    BottlebayPost = 10,
    MoonloafBakery = 20,
    TheTeakettleLine = 30,
}

/// <summary>IDs of a game in the stores.</summary>
public sealed record InstalledAppData(string iosBundleId, string androidBundleId, InstalledAppEnum appEnumName)
{
    public string AndroidString => androidBundleId;

    public string iOSString => appEnumName.ToString();
}

/// <summary>IDs of this game and of the others by the same studio.</summary>
public static class InstalledApps
{
    public static IReadOnlyList<InstalledAppData> AppsData { get; } =
    [
        new("org.fernhallow.game", "org.fernhallow.game", InstalledAppEnum.Fernhallow),
        new("org.fernhallow.bottlebay", "org.fernhallow.bottlebay", InstalledAppEnum.BottlebayPost),
        new("org.fernhallow.moonloaf", "org.fernhallow.moonloaf", InstalledAppEnum.MoonloafBakery),
        new("org.fernhallow.teakettle", "org.fernhallow.teakettle", InstalledAppEnum.TheTeakettleLine),
    ];

    public static InstalledAppData? GetAppData(InstalledAppEnum key) => AppsData.FirstOrDefault(a => a.appEnumName == key);

    /// <returns>Name of the game. Empty if the list doesn't contain it.</returns>
    public static string GetAppBundle(InstalledAppEnum key) => GetAppData(key)?.appEnumName.ToString() ?? "";

    /// <summary>Data of the running game.</summary>
    public static InstalledAppData? GetCurrentAppData()
    {
        var name = App.ProductName.Replace(" ", "", StringComparison.Ordinal);
        return AppsData.FirstOrDefault(a => a.appEnumName.ToString().Equals(name, StringComparison.OrdinalIgnoreCase));
    }
}
