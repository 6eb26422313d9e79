namespace Fernhallow;

/// <summary>How many coins a building gives by itself, and how often.</summary>
public sealed class BuildingCoinGeneratorData : DataAsset
{
    public float DelayToSpawnCoins { get; init; } = 10;
    public int CoinsToGive { get; init; } = 2;
}
