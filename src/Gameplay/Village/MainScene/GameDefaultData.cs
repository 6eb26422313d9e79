namespace Fernhallow;

/// <summary>Buildings that stand in a new village.</summary>
public sealed class GameDefaultData : DataAsset
{
    public const string FILE_NAME = "GameDefaultData";

    public IReadOnlyList<PlaceableObject_SaveData> DefaultPlacedBuildings { get; init; } = [];
}
