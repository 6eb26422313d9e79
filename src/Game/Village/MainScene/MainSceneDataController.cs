/*
 * Keeps the saved record of the village in step with the scene. Once the managers have loaded,
 * LoadData repairs the record where it can. From then on the global events of buildings and areas
 * change the record where needed and write it out. The events of buildings that are only being set
 * up from the record are ignored.
 */
namespace Fernhallow.Village;

/// <summary>Loads the village, and saves it whenever a building or an area changes.</summary>
public sealed class MainSceneDataController : GameManagerBase<MainSceneDataController>
{
    private const string Id = "a7ff2e36-af4a-48d9-a43c-2e880f13c7e9";

    private readonly SavedRecord<MainSceneDataEntity> _village = new(Id, static () => MainSceneDataEntity.Default);

    public MainSceneDataEntity MainSceneData => _village.Value;

    public MainSceneDataEntity savedMainSceneData { get => _village.Value; set => _village.Value = value; }

    public void LoadData()
    {
        Log.Info("Load Main Scene Data");
        // The great tree always stands, so an empty village is a lost one.
        if (MainSceneData.PlacedBuildingsSaveData.Count == 0
            && SaveRescue.FindOlder<MainSceneDataEntity>(Id, static v => v.PlacedBuildingsSaveData.Count > 0) is { } older)
        {
            Log.Error("The village was empty. It comes from a copy, which may be older.");
            _village.Value = older;
        }
        // Buildings of the default village must exist at their default place. A missing one gives
        // a null coordinate, which differs from the given one, so it is put back; one with another
        // coordinate is moved.
        foreach (var given in MainSceneDataEntity.Default.PlacedBuildingsSaveData)
        {
            var saved = MainSceneData.PlacedBuildingsSaveData.Find(b => b.DataId == given.DataId);
            if (saved?.Coord == given.Coord) continue;
            Log.Error($"{given.DataId} was lost, and can't be bought: it is back at its place.");
            if (saved == null) MainSceneData.PlacedBuildingsSaveData.Insert(0, given);
            else saved.Coord = given.Coord; // it stands nowhere else
        }
    }

    public void SaveData()
    {
        Log.Info("Save Main Scene Data");
        _village.Save();
    }

    public override void OnFinishLoadingManagers()
    {
        // The record is repaired before the base class goes on with its own end of loading.
        LoadData();
        base.OnFinishLoadingManagers();
    }

    protected override void OnEnabled()
    {
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        Listen(() => BuildingObject.OnBuildingRemovedGlobal += OnBuildingRemoved,
            () => BuildingObject.OnBuildingRemovedGlobal -= OnBuildingRemoved);
        Listen(() => GridArea.OnAreaUnlockedStateUpdate += OnAreaUnlockedStateUpdate,
            () => GridArea.OnAreaUnlockedStateUpdate -= OnAreaUnlockedStateUpdate);
    }

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        if (placingType == PlacingType.ByInitialization) return; // it comes from the save
        // Only a first placing adds an entry. In the other cases the building is in the list
        // already, and adding it again would list it twice.
        if (placingType == PlacingType.ByPlacingFirstTime) MainSceneData.AddPlacedBuilding(building);
        SaveData();
    }

    private void OnBuildingRemoved(BuildingObject building)
    {
        MainSceneData.RemovePlacedBuilding(building);
        SaveData();
    }

    private void OnAreaUnlockedStateUpdate(GridArea area) => SaveData();
}
