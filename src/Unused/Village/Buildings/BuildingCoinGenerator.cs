namespace Fernhallow;

/// <summary>Goes on by itself, whether somebody works or not, as its asset says.</summary>
public sealed class BuildingCoinGenerator : BuildingResourceGenerator
{
    public BuildingCoinGeneratorData Settings { get; init; } = new();

    public void StartGenerating(BuildingData buildingData) =>
        StartGenerating(Settings.DelayToSpawnCoins, int.MaxValue, (Settings.CoinsToGive, Settings.CoinsToGive), buildingData);
}
