namespace Fernhallow.Visitors;

/// <summary>How many visitors the village has room for, and what one more place costs.</summary>
public sealed class CharacterCapacityData : DataAsset
{
    public int MaximumCapacity { get; init; } = 14;
    public int BaseCapacity { get; init; } = 4;
    public int PriceToIncreaseCapacity { get; init; } = 200;
}
