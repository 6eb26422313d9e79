namespace Fernhallow;

/// <summary>Tip for the player, with its conditions: how large the village is, and how long the game has been running.</summary>
/// <param name="text">Localisation key of the tip.</param>
public sealed record GameplayTipData(
    string tipId, string text, int showableTimes = 1, int minBuildings = 2, int minCharacters = 2, int minUnlockedAreas = 1,
    int minSessionSeconds = 120)
{
    internal static IReadOnlyList<GameplayTipData> Read() => [.. TableFile.Read("tips").Select(static r => new GameplayTipData(
        r.Text("id"), r.Text("text"), r.Int("times"), r.Int("buildings"), r.Int("neighbours"), r.Int("areas"), r.Int("seconds")))];
}

/// <summary>Saved data of all tips: how often each one was shown.</summary>
public sealed class GameplayTipsSaveData
{
    public List<TipSaveData> tipsSaveData = [];
}

/// <summary>Saved data of one tip.</summary>
public sealed class TipSaveData
{
    public string tipId = "";
    public int shownTimes;
}
