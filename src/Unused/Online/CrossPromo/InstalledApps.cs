namespace Fernhallow;

public enum InstalledAppEnum
{
    Fernhallow = 0,
    BottlebayPost = 10,
    MoonloafBakery = 20,
    TheTeakettleLine = 30,
}

/// <summary>How a game is called in the stores.</summary>
public sealed record InstalledAppData(string iosBundleId, string androidBundleId, InstalledAppEnum appEnumName)
{
    public string AndroidString => androidBundleId;

    public string iOSString => appEnumName.ToString();
}

/// <summary>This game and its sisters.</summary>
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

    /// <returns>Nothing for a game that isn't listed.</returns>
    public static string GetAppBundle(InstalledAppEnum key) => GetAppData(key)?.appEnumName.ToString() ?? "";

    /// <summary>The game that runs.</summary>
    public static InstalledAppData? GetCurrentAppData()
    {
        var name = App.ProductName.Replace(" ", "", StringComparison.Ordinal);
        return AppsData.FirstOrDefault(a => a.appEnumName.ToString().Equals(name, StringComparison.OrdinalIgnoreCase));
    }
}
