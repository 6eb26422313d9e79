namespace Fernhallow;

/// <summary>How many visitors the village has room for, and what one more place costs.</summary>
public sealed class CharacterCapacityData : DataAsset
{
    public const string Path = "Visitors/CharacterCapacityData";

    /// <summary>A place can still be bought while there are no more than so many: there can be one more in the end.</summary>
    public int MaximumCapacity { get; init; } = 13;
    public int BaseCapacity { get; init; } = 14;
    public int PriceToIncreaseCapacity { get; init; } = 200;
}
