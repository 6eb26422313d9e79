namespace Fernhallow;

/// <summary>
/// Save data of the village: its buildings and its areas. Buildings and areas write to these entries themselves, so saving always stores
/// their current state.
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

    /// <summary>
    /// Creates the data of a new village. The default entries are copied, because moving a building changes its entry. Without copies, the
    /// next new village would start with the moved building.
    /// </summary>
    public static MainSceneDataEntity Default => new()
    {
        PlacedBuildingsSaveData = [.. (FernhallowGameManager.Instance.DefaultGameData?.DefaultPlacedBuildings ?? [])
            .Select(static b => new PlaceableObject_SaveData { DataId = b.DataId, Coord = b.Coord, Direction = b.Direction })],
    };

    public void AddPlacedBuilding(PlaceableObject building) => _placedBuildingsSaveData.Add(building.MySaveData);

    public void RemovePlacedBuilding(PlaceableObject building) => _placedBuildingsSaveData.Remove(building.MySaveData);

    public void AddAreaSaveData(GridArea_SaveData areaSaveData) => _gridAreasSaveData.Add(areaSaveData);
}
