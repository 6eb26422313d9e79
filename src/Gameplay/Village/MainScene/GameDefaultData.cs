namespace Fernhallow;

/// <summary>With what a new game begins.</summary>
public sealed class GameDefaultData : DataAsset
{
    public const string FILE_NAME = "GameDefaultData";

    public IReadOnlyList<PlaceableObject_SaveData> DefaultPlacedBuildings { get; init; } = [];
}
