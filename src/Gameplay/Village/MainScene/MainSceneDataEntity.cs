namespace Fernhallow;

/// <summary>
/// Saved: what stands in the village, and which areas are open. The entries are those of the buildings and areas themselves, so
/// that writing them stores the state of this moment.
/// </summary>
public sealed class MainSceneDataEntity
{
    [Saved] private List<PlaceableObject_SaveData> _placedBuildingsSaveData = [];
    [Saved] private List<GridArea_SaveData> _gridAreasSaveData = [];

    public List<PlaceableObject_SaveData> PlacedBuildingsSaveData
    {
        get => _placedBuildingsSaveData;
        set => _placedBuildingsSaveData = value;
    }

    public List<GridArea_SaveData> GridAreasSaveData { get => _gridAreasSaveData; set => _gridAreasSaveData = value; }

    /// <summary>A village as it begins. The authored entries are copied: moving a building must not move that of the next new
    /// game.</summary>
    public static MainSceneDataEntity Default => new()
    {
        PlacedBuildingsSaveData = [.. (FernhallowGameManager.Instance.DefaultGameData?.DefaultPlacedBuildings ?? [])
            .Select(static b => new PlaceableObject_SaveData { DataId = b.DataId, Coord = b.Coord, Direction = b.Direction })],
    };

    public void AddPlacedBuilding(PlaceableObject building) => _placedBuildingsSaveData.Add(building.MySaveData);

    public void RemovePlacedBuilding(PlaceableObject building) => _placedBuildingsSaveData.Remove(building.MySaveData);

    public void AddAreaSaveData(GridArea_SaveData areaSaveData) => _gridAreasSaveData.Add(areaSaveData);
}
