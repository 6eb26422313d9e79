namespace Fernhallow;

/// <summary>Lets a building give coins all the time, even if no neighbour works there.</summary>
public sealed class BuildingCoinGenerator : BuildingResourceGenerator
{
    public BuildingCoinGeneratorData Settings { get; init; } = new();

    public void StartGenerating(BuildingData buildingData) =>
        StartGenerating(Settings.DelayToSpawnCoins, int.MaxValue, (Settings.CoinsToGive, Settings.CoinsToGive), buildingData);
}
