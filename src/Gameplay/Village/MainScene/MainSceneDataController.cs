namespace Fernhallow;

/// <summary>Loads the village from the save, and saves it whenever a building or an area changes.</summary>
public sealed class MainSceneDataController : GameManagerBase<MainSceneDataController>
{
    internal const string RecordId = "a7ff2e36-af4a-48d9-a43c-2e880f13c7e9";

    private readonly SavedRecord<MainSceneDataEntity> _village = new(RecordId, static () => MainSceneDataEntity.Default);

    public MainSceneDataEntity MainSceneData => _village.Value;

    public MainSceneDataEntity savedMainSceneData { get => _village.Value; set => _village.Value = value; }

    /// <summary>
    /// Buildings that were missing in the save and were added when the game started. If there is no room for a building, the game tries to
    /// add it again at the next start.
    /// </summary>
    internal List<PlaceableObject_SaveData> MissingBuildings { get; } = [];

    public void LoadData()
    {
        Log.Info("Load Main Scene Data");
        foreach (var older in SaveRescue.ReadEarlierRecords<MainSceneDataEntity>(RecordId)) RestoreLost(older);
        foreach (var given in MainSceneDataEntity.Default.PlacedBuildingsSaveData) RestoreDefault(given);
        RestoreHouses();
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

    /// <summary>
    /// Adds a building that every village has from the start, if the save lacks it. The great tree also gets its original position back, as
    /// the player can't move it.
    /// </summary>
    private void RestoreDefault(PlaceableObject_SaveData given)
    {
        var buildings = MainSceneData.PlacedBuildingsSaveData;
        var isFixed = given.Data is BuildingData { BuildingType: BuildingType.None };
        var saved = buildings.Find(b => b.DataId == given.DataId);
        if (saved == null ? IsFinishedSite(given.Data) : !isFixed || saved.Coord == given.Coord) return;
        Log.Error($"{given.DataId} was lost, and is back at its place.");
        if (saved != null) saved.Coord = given.Coord;
        else if (isFixed) buildings.Insert(0, given); // the great tree must get its place before all other buildings
        else AddMissing(given);
    }

    private void AddMissing(PlaceableObject_SaveData building)
    {
        MainSceneData.PlacedBuildingsSaveData.Add(building);
        MissingBuildings.Add(building);
    }

    /// <summary>Whether a kind of building is a construction site whose finished building already stands in the village.</summary>
    private bool IsFinishedSite(PlaceableObjectData? kind) => kind is ConstructionBuildingData { BuildingToConstruct.ID: var finished }
        && MainSceneData.PlacedBuildingsSaveData.Exists(b => b.DataId == finished);

    /// <summary>
    /// Adds a new house for each neighbour without one. Every neighbour moved in together with a house, so a damaged save must have lost
    /// it. Earlier saves were searched before and don't contain the house either.
    /// </summary>
    private void RestoreHouses()
    {
        var buildings = MainSceneData.PlacedBuildingsSaveData;
        if (SaveManager.GetPersistentVariable<CharactersSavedData>("MainScene:CharactersSavedData") is not { } characters) return;
        var housed = buildings.Select(static b => (b.Data as BuildingData)?.CharacterToGive).ToHashSet();
        foreach (var house in AssetReferencesManager.Instance.GetAssetsByType<BuildingData>())
        {
            if (house.CharacterToGive is not { } neighbour || !characters.HasUnlockedCharacter(neighbour.ID)
                || !housed.Add(neighbour)) continue;
            Log.Error($"{neighbour.ID} had no house any more, and gets another {house.ID}.");
            // The entry has no position yet, so the house will be moved to a free place.
            AddMissing(new PlaceableObject_SaveData { DataId = house.ID });
        }
    }

    /// <summary>
    /// Restores buildings and open areas that an earlier save has and the current one lacks. They can't leave the village, so they were
    /// lost with a damaged save.
    /// </summary>
    private void RestoreLost(MainSceneDataEntity older)
    {
        var (buildings, areas) = (MainSceneData.PlacedBuildingsSaveData, MainSceneData.GridAreasSaveData);
        foreach (var area in older.GridAreasSaveData.Where(static a => a.UnlockingState == UnlockingState.UNLOCKED))
        {
            var current = areas.Find(a => a.Id == area.Id);
            if (current?.UnlockingState == UnlockingState.UNLOCKED) continue;
            Log.Error($"{area.Id} was open in an earlier state of the save, and is opened again.");
            if (current != null) current.UnlockingState = UnlockingState.UNLOCKED;
            else areas.Add(area);
        }
        foreach (var kind in older.PlacedBuildingsSaveData.GroupBy(static b => b.DataId))
        {
            if (kind.Key.Length == 0 || kind.First().Data is not { } data) continue;
            if (IsFinishedSite(data)) continue;
            var standing = buildings.FindAll(b => b.DataId == kind.Key);
            // An earlier save may contain more buildings of this kind than the current one. A building whose old position is empty now is
            // probably the missing one, so it is restored first.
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
        if (placingType == PlacingType.ByInitialization) return; // buildings from the save needn't be saved again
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
