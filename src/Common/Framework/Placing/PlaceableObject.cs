namespace Fernhallow;

public enum PlacingObjectState
{
    None,
    Dragging,
    Positioning,
    Confirming,
    Placed,
}

/// <summary>Reason why an object is placed.</summary>
public enum PlacingType
{
    None,
    ByInitialization,
    ByPlacingFirstTime,
    ByMoving,
}

/// <summary>An object that stands on the grid or that the player is placing.</summary>
public class PlaceableObject : Component
{
    public static event Action<PlaceableObject, PlacingType>? OnObjectPlacedEvent;

    public static event Action<PlaceableObject>? OnObjectRemovedEvent;

    public event Action<PlacingObjectState>? OnPlacingStateChange;

    /// <summary>Raised once when the object no longer needs its loaded assets, so that the subscribers release them.</summary>
    public event Action? OnAddressablesRelease;

    /// <summary>Cell of the object, also while the player is moving it.</summary>
    public Vector3Int CurrentCoord { get; set; }
    public PlaceableDirection CurrentDirection { get; set; } = PlaceableDirection.Down;

    /// <summary>Position of the buttons for confirming and cancelling.</summary>
    public Transform PlacingUIPosition { get => field ??= Owner.Transform; set; } = null!;
    public PlaceableObject_SaveData MySaveData { get; set; } = new();
    public GhostTilesController? GhostTilesController { get; set; }

    public SelectedEffectShader? SelectedEffectShader { get; set; }
    public SortingController? MySortingController { get => field ??= Owner.Get<SortingController>(); set; }
    public PlacingObjectState PlacingState { get; private set; }
    public TapArea? buildingCollider { get; set; }

    public virtual int ContentMask => MySaveData.Data?.ContentMask ?? PlaceableContents.Building;

    public Vector2Int CurrentSize => CalculateSize(CurrentDirection, MySaveData.Data?.Size ?? new Vector2Int(1, 1));

    public Vector2Int SavedSize => CalculateSize(SavedDirection, MySaveData.Data?.Size ?? new Vector2Int(1, 1));

    public Vector3Int[] CurrentCoords => CalculateCoords(CurrentCoord, CurrentSize);

    public Vector3Int[] SavedCoords => CalculateCoords(SavedCoord, SavedSize);

    public Vector3Int SavedCoord { get => MySaveData.Coord; set => MySaveData.Coord = value; }

    public PlaceableDirection SavedDirection { get => MySaveData.Direction; set => MySaveData.Direction = value; }

    public static Vector2Int CalculateSize(PlaceableDirection direction, Vector2Int size) =>
        direction is PlaceableDirection.Up or PlaceableDirection.Down ? size : new Vector2Int(size.y, size.x);

    public static Vector3Int[] CalculateCoords(Vector3Int originCoord, Vector2Int size) =>
        GridController.GetCoordsFromSize(originCoord, size);

    public virtual void Init(PlaceableObject_SaveData saveData, PlacingObjectState initialState)
    {
        MySaveData = saveData;
        // The saved position and direction are used, because they also determine which cells of the grid are cleared when the object is
        // removed.
        CurrentDirection = saveData.Direction;
        CurrentCoord = saveData.Coord;
        SetPlacingState(initialState);
        UpdateObjectVisualization();
        UpdateGhostTiles();
    }

    public virtual void SetPlacingState(PlacingObjectState newState)
    {
        if (PlacingState == newState) return;
        PlacingState = newState;
        UpdateObjectSorting();
        OnPlacingStateChange.Raise(newState);
    }

    public virtual void Place(PlacingType placingType)
    {
        SavedCoord = CurrentCoord;
        SavedDirection = CurrentDirection;
        SetPlacingState(PlacingObjectState.Placed);
        UpdateObjectVisualization();
        UpdateGhostTiles();
        OnObjectPlacedEvent.Raise(this, placingType);
    }

    /// <summary>
    /// Raises <see cref="OnObjectRemovedEvent"/>. The object's cells on the grid are cleared by <see cref="PlaceableObjects_Builder"/>.
    /// </summary>
    public virtual void Remove() => OnObjectRemovedEvent.Raise(this);

    public virtual void UpdateObjectVisualization() => UpdateObjectSorting();

    public virtual void UpdateGhostTiles()
    {
        if (GhostTilesController == null) return;
        GhostTilesController.SetSize(CurrentSize);
        if (PlacingState is not (PlacingObjectState.Positioning or PlacingObjectState.Confirming)) GhostTilesController.SetVisible(false);
    }

    public virtual void ReleaseAddressables()
    {
        var release = OnAddressablesRelease;
        OnAddressablesRelease = null;
        release.Raise();
    }

    public virtual void SendPlaceAnalytic(PlacingType placingType) { }

    public virtual void UpdateObjectSorting()
    {
        if (MySortingController == null || MySaveData.DataId.Length == 0 || MySaveData.Data is not { } data) return;
        MySortingController.SortingOrder = PlacingState switch
        {
            PlacingObjectState.Dragging => data.DraggingSortingOrder,
            PlacingObjectState.Positioning => data.PositioningSortingOrder,
            PlacingObjectState.Confirming => data.ConfirmingSortingOrder,
            PlacingObjectState.Placed => data.PlacedSortingOrder,
            _ => MySortingController.SortingOrder,
        };
        MySortingController.PivotOffset = data.GetPivotOffset(CurrentSize);
        MySortingController.IsometricRotation = data.GetIsometricRotation(CurrentSize);
        MySortingController.UpdateSorting();
    }

    public void SetSelected(bool selected)
    {
        GhostTilesController?.SetVisible(selected);
        if (SelectedEffectShader != null) SelectedEffectShader.IsSelected(selected);
        else Log.Error("SelectedEffectShader is null for " + Owner.Name);
    }

    /// <summary>Moves the object to a cell and updates its place in the drawing order.</summary>
    public void MoveTo(Vector3Int coord, Vector2 worldPosition)
    {
        CurrentCoord = coord;
        Owner.Transform.WorldPosition = worldPosition;
        UpdateObjectSorting();
    }

    /// <summary>Plays the construction animation. The object can't be tapped until the animation ends.</summary>
    public void PlayBuildingAnimation(bool isTest)
    {
        EnableCollider(false, 0);
        Zelt.AudioManager?.PlaySoundOneShotByName("ConstructionLong_SFX_One Shoot");
        if (!PlaySpawnAnimation(isTest, () => EnableCollider(true, 0))) EnableCollider(true, 0);
    }

    public void EnableCollider(bool isEnabled, float delay)
    {
        if (buildingCollider == null) return;
        if (delay > 0 && Running) Run(EnableLater(isEnabled, delay));
        else buildingCollider.Enabled = isEnabled;
    }

    /// <returns>False if there is no animation. Then <paramref name="finished"/> is never called.</returns>
    protected virtual bool PlaySpawnAnimation(bool isTest, Action finished) => false;

    protected override void OnDestroyed() => ReleaseAddressables();

    private IEnumerator<Wait> EnableLater(bool isEnabled, float delay)
    {
        yield return Wait.Seconds(delay);
        buildingCollider!.Enabled = isEnabled;
    }
}
