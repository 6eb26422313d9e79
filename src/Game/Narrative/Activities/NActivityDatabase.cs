namespace Fernhallow.Narrative;

/// <summary>The small moments of the village by number and name.</summary>
[Seam("activities with their rules, places and characters")]
public static class NActivityDatabase
{
    private static readonly ResetAtRestart _reset = new(static () => _ids = null);
    private static Dictionary<string, int>? _ids;

    private static Dictionary<string, int> Ids =>
        _ids ??= TableFile.Read("activities").ToDictionary(static r => r.Text("name"), static r => r.Int("id"), StringComparer.Ordinal);

    /// <summary>The number of an activity that a file names, or −1.</summary>
    public static int IdOf(string name) => Ids.GetValueOrDefault(name, -1);
}
