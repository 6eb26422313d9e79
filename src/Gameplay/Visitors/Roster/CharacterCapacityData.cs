namespace Fernhallow;

/// <summary>Settings for the number of neighbours that the village has room for, and for the price of one more place.</summary>
public sealed class CharacterCapacityData : DataAsset
{
    public const string Path = "Visitors/CharacterCapacityData";

    /// <summary>Highest capacity at which another place can still be bought. The final capacity can therefore be one higher.</summary>
    public int MaximumCapacity { get; init; } = 13;
    public int BaseCapacity { get; init; } = 14;
    public int PriceToIncreaseCapacity { get; init; } = 200;
}
