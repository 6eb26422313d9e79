namespace Fernhallow;

/// <summary>What has to change in a save that an older version wrote.</summary>
internal static class SaveMigrations
{
    /// <summary>In this order. A rule leaves a save alone that it has changed already: the version beside it may be lost.</summary>
    private static readonly (string Since, Action Change)[] _rules =
    [
        ("1.1", FirstAreas.Exchange),
    ];

    /// <param name="version">The one that wrote the save.</param>
    internal static void Run(string version)
    {
        foreach (var (since, change) in _rules)
        {
            if (GameVersionHandler.CompareVersions(version, since) < 0) change();
        }
    }
}
