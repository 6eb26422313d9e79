namespace Fernhallow;

/// <summary>Buildings with which a new game starts.</summary>
public sealed class GameDefaultData : DataAsset
{
    public const string FILE_NAME = "GameDefaultData";

    public IReadOnlyList<PlaceableObject_SaveData> DefaultPlacedBuildings { get; init; } = [];
}
