namespace Fernhallow;

/// <summary>How often a building gives coins by itself, and how many.</summary>
public sealed class BuildingCoinGeneratorData : DataAsset
{
    public float DelayToSpawnCoins { get; init; } = 10;
    public int CoinsToGive { get; init; } = 2;
}
