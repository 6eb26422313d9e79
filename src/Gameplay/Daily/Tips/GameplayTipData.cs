namespace Fernhallow;

/// <summary>A word at the right moment: how large a village has to be, and how long somebody has played.</summary>
/// <param name="text">Key of what is said.</param>
public sealed record GameplayTipData(
    string tipId, string text, int showableTimes = 1, int minBuildings = 2, int minCharacters = 2, int minUnlockedAreas = 1,
    int minSessionSeconds = 120)
{
    internal static IReadOnlyList<GameplayTipData> Read() => [.. TableFile.Read("tips").Select(static r => new GameplayTipData(
        r.Text("id"), r.Text("text"), r.Int("times"), r.Int("buildings"), r.Int("neighbours"), r.Int("areas"), r.Int("seconds")))];
}

/// <summary>Saved: how often each tip was given.</summary>
public sealed class GameplayTipsSaveData
{
    public List<TipSaveData> tipsSaveData = [];
}

/// <summary>Saved: one tip.</summary>
public sealed class TipSaveData
{
    public string tipId = "";
    public int shownTimes;
}
