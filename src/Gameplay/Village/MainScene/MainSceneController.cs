namespace Fernhallow;

/// <summary>Places the saved buildings on the map, and keeps the list of all placed buildings.</summary>
public sealed class MainSceneController : PlaceableObjbects_SceneController
{
    private readonly List<BuildingObject> _placedBuildings = [];
    private List<GridArea_SaveData> _gridAreasSaveData = [];

    /// <summary>
    /// Raised when a building joins the village: when the saved buildings are loaded, or when the player places the building for the first
    /// time.
    /// </summary>
    public event Action<BuildingObject, PlacingType>? OnAddedPlacedBuilding;

    public event Action<PlaceableObject>? OnRemovedPlacedBuilding;

    public static new MainSceneController Instance => Scenes.The<MainSceneController>()!;

    /// <inheritdoc cref="Ready"/>
    public event Action? OnFinishInit { add => Ready.Occurred += value; remove => Ready.Occurred -= value; }

    /// <summary>Occurs when all saved buildings are placed.</summary>
    public ReadyEvent Ready { get; } = new();

    public bool Initialized => Ready.IsReady;

    /// <summary>All placed buildings, in the order in which they joined the village.</summary>
    public IReadOnlyList<BuildingObject> PlacedBuildings => _placedBuildings;

    public override void Init()
    {
        Ready.IsReady = false;
        Listen(() => PlaceableObject.OnObjectPlacedEvent += OnPlaceableObjectPlaced,
            () => PlaceableObject.OnObjectPlacedEvent -= OnPlaceableObjectPlaced);
        Listen(() => PlaceableObject.OnObjectRemovedEvent += OnPlaceableObjectRemoved,
            () => PlaceableObject.OnObjectRemovedEvent -= OnPlaceableObjectRemoved);
        var saved = MainSceneDataController.Instance.MainSceneData;
        _gridAreasSaveData = saved.GridAreasSaveData;
        var known = _gridAreasSaveData.Count;
        foreach (var area in MyGrid.GridAreas)
        {
            var record = _gridAreasSaveData.Find(r => r.Id == area.Id);
            if (record == null)
                saved.AddAreaSaveData(record = new GridArea_SaveData { Id = area.Id, UnlockingState = area.DefaultUnlockingState });
            area.Initialize(record);
        }
        FindPlaces(saved.PlacedBuildingsSaveData);
        SpawnPlacedObjectsFromList(saved.PlacedBuildingsSaveData, () =>
        {
            if (_gridAreasSaveData.Count > known) MainSceneDataController.Instance.SaveData();
            Ready.Raise();
        });
    }

    /// <summary>Calls an action when all saved buildings are placed. In a scene without a village, the action is called at once.</summary>
    public static void WhenReady(Component listener, Action action)
    {
        if (Scenes.The<MainSceneController>() is { } village) village.Ready.Subscribe(listener, action);
        else action();
    }

    public bool GetPlacedBuildingById(string buildingId, out BuildingObject? building) =>
        (building = _placedBuildings.Find(b => b.MySaveData.DataId == buildingId)) != null;

    public bool GetPlacedBuildingByCoords(Vector3Int buildingCoord, out BuildingObject? building) =>
        (building = _placedBuildings.Find(b => b.SavedCoord == buildingCoord)) != null;

    public bool GetPlacedBuildingsById(string buildingId, out List<BuildingObject> buildings) =>
        (buildings = _placedBuildings.FindAll(b => b.MySaveData.DataId == buildingId)).Count > 0;

    public int GetPlacedBuildingsCountById(string buildingId)
    {
        var count = 0;
        foreach (var building in _placedBuildings)
        {
            if (building.MySaveData.DataId == buildingId) count++;
        }
        return count;
    }

    /// <summary>Returns the number of placed buildings, without the great tree.</summary>
    public int GetPlacedBuildingsCount() => _placedBuildings.Count - 1;

    protected override void OnStarted() => MainSceneDataController.Instance.Loaded.Subscribe(this, Init);

    /// <summary>Moves a saved building to a free place if it stands on a closed cell, outside the map, or on another building.</summary>
    private void FindPlaces(List<PlaceableObject_SaveData> buildings)
    {
        var taken = new HashSet<Vector3Int>();
        var misplaced = new List<(PlaceableObject_SaveData Building, PlaceableObjectData Kind)>();
        foreach (var building in buildings)
        {
            if (building.Data is not { } kind) continue;
            var size = PlaceableObject.CalculateSize(building.Direction, kind.Size);
            var isThere = MyGrid.MyTilemap.TryGetValue(building.Coord, out var tile) && tile.IsUnlocked;
            if (!isThere || !Take(building.Coord, size)) misplaced.Add((building, kind));
        }
        foreach (var (building, kind) in misplaced)
        {
            var places = MyGrid.GetAvailableCoordsForContent(kind.Size, kind.ContentMask) ?? [];
            var free = Array.FindIndex(places, at => Take(at, kind.Size));
            if (free >= 0)
            {
                Log.Error($"{building.DataId} can't stand on {building.Coord}, and has moved to {places[free]}.");
                (building.Coord, building.Direction) = (places[free], PlaceableDirection.Down);
            }
            else if (MainSceneDataController.Instance.MissingBuildings.Contains(building)) buildings.Remove(building);
        }

        bool Take(Vector3Int at, Vector2Int size)
        {
            var cells = GridController.GetCoordsFromSize(at, size);
            if (taken.Overlaps(cells)) return false;
            taken.UnionWith(cells);
            return true;
        }
    }

    private void OnPlaceableObjectPlaced(PlaceableObject placedObject, PlacingType placingType)
    {
        if (placingType is not (PlacingType.ByInitialization or PlacingType.ByPlacingFirstTime)
            || placedObject is not BuildingObject building) return;
        _placedBuildings.Add(building);
        OnAddedPlacedBuilding.Raise(building, placingType);
    }

    private void OnPlaceableObjectRemoved(PlaceableObject removedObject)
    {
        if (removedObject is BuildingObject building) _placedBuildings.Remove(building);
        OnRemovedPlacedBuilding.Raise(removedObject);
    }
}
