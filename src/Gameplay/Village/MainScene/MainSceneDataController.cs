namespace Fernhallow;

/// <summary>Loads the village, and saves it whenever a building or an area changes.</summary>
public sealed class MainSceneDataController : GameManagerBase<MainSceneDataController>
{
    internal const string RecordId = "a7ff2e36-af4a-48d9-a43c-2e880f13c7e9";

    private readonly SavedRecord<MainSceneDataEntity> _village = new(RecordId, static () => MainSceneDataEntity.Default);

    public MainSceneDataEntity MainSceneData => _village.Value;

    public MainSceneDataEntity savedMainSceneData { get => _village.Value; set => _village.Value = value; }

    /// <summary>What the village lacked at this start. Where there is no room for it, the next start tries again.</summary>
    internal List<PlaceableObject_SaveData> MissingBuildings { get; } = [];

    public void LoadData()
    {
        Log.Info("Load Main Scene Data");
        foreach (var older in SaveRescue.ReadEarlierRecords<MainSceneDataEntity>(RecordId)) RestoreLost(older);
        foreach (var given in MainSceneDataEntity.Default.PlacedBuildingsSaveData) KeepOrGive(given);
        GiveHomes();
    }

    public void SaveData()
    {
        Log.Info("Save Main Scene Data");
        _village.Save();
    }

    public override void OnFinishLoadingManagers()
    {
        LoadData();
        base.OnFinishLoadingManagers();
    }

    /// <summary>What every village begins with is there. The great tree, which nobody can take up, also stands where it always has.
    /// </summary>
    private void KeepOrGive(PlaceableObject_SaveData given)
    {
        var buildings = MainSceneData.PlacedBuildingsSaveData;
        var isFixed = given.Data is BuildingData { BuildingType: BuildingType.None };
        var saved = buildings.Find(b => b.DataId == given.DataId);
        if (saved == null ? HasBecomeAnother(given.Data) : !isFixed || saved.Coord == given.Coord) return;
        Log.Error($"{given.DataId} was lost, and is back at its place.");
        if (saved != null) saved.Coord = given.Coord;
        else if (isFixed) buildings.Insert(0, given); // it takes its place before all others
        else Give(given);
    }

    private void Give(PlaceableObject_SaveData building)
    {
        MainSceneData.PlacedBuildingsSaveData.Add(building);
        MissingBuildings.Add(building);
    }

    /// <summary>A site goes when what was built there comes.</summary>
    private bool HasBecomeAnother(PlaceableObjectData? kind) => kind is ConstructionBuildingData { BuildingToConstruct.ID: var finished }
        && MainSceneData.PlacedBuildingsSaveData.Exists(b => b.DataId == finished);

    /// <summary>Everybody came with a house. One that no copy knows any more is built anew, where there is room.</summary>
    private void GiveHomes()
    {
        var buildings = MainSceneData.PlacedBuildingsSaveData;
        if (SaveManager.GetPersistentVariable<CharactersSavedData>("MainScene:CharactersSavedData") is not { } here) return;
        var housed = buildings.Select(static b => (b.Data as BuildingData)?.CharacterToGive).ToHashSet();
        foreach (var home in AssetReferencesManager.Instance.GetAssetsByType<BuildingData>())
        {
            if (home.CharacterToGive is not { } guest || !here.HasUnlockedCharacter(guest.ID) || !housed.Add(guest)) continue;
            Log.Error($"{guest.ID} had no house any more, and gets another {home.ID}.");
            Give(new PlaceableObject_SaveData { DataId = home.ID }); // where the great tree is, so that it looks for a place
        }
    }

    /// <summary>Buildings and open areas never leave the village: what it had and has no more was lost with a damaged save.</summary>
    private void RestoreLost(MainSceneDataEntity older)
    {
        var (buildings, areas) = (MainSceneData.PlacedBuildingsSaveData, MainSceneData.GridAreasSaveData);
        foreach (var area in older.GridAreasSaveData.Where(static a => a.UnlockingState == UnlockingState.UNLOCKED))
        {
            var today = areas.Find(a => a.Id == area.Id);
            if (today?.UnlockingState == UnlockingState.UNLOCKED) continue;
            Log.Error($"{area.Id} was open, and is again.");
            if (today != null) today.UnlockingState = UnlockingState.UNLOCKED;
            else areas.Add(area);
        }
        foreach (var kind in older.PlacedBuildingsSaveData.GroupBy(static b => b.DataId))
        {
            if (kind.Key.Length == 0 || kind.First().Data is not { } data) continue;
            if (HasBecomeAnother(data)) continue;
            var standing = buildings.FindAll(b => b.DataId == kind.Key);
            // Of several that are alike those are missing first of whose places nothing is known any more.
            foreach (var building in kind.OrderBy(b => standing.Exists(s => s.Coord == b.Coord)).Take(kind.Count() - standing.Count))
            {
                Log.Error($"{building.DataId} was lost, and is back from an earlier state of the save.");
                buildings.Add(building);
            }
        }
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
