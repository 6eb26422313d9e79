namespace Fernhallow;

/// <summary>Holds the one object that is being placed or moved, until it is confirmed or cancelled.</summary>
public class PlaceableObjects_Builder : Component
{
    private const float FadeSeconds = 0.3f;

    private bool _isInBuildingMode;

    public static PlaceableObjects_Builder Instance => Scenes.The<PlaceableObjects_Builder>()!;

    public event Action? OnCancelPlacing;

    /// <summary>Placing begins, or has ended.</summary>
    public event Action<bool>? OnBuildingMode;

    public GridController MyGrid => GridController.Instance;

    /// <summary>What the player holds; null when the hand is free.</summary>
    public PlacingSession? Current { get; private set; }

    public PlaceableObject? PlacingObject => Current?.Held;

    public PlacingType PlacingType => Current?.Type ?? PlacingType.None;

    /// <summary>While it is on, the plots show and other taps rest.</summary>
    public bool IsBuildingMode
    {
        get => _isInBuildingMode;
        set
        {
            _isInBuildingMode = value;
            SetGridBuildingMode(value);
            OnBuildingMode.Raise(value);
        }
    }

    /// <summary>Gives the player something new to place, with the placing controls beside it. It is made in the next frame.</summary>
    /// <param name="price">Taken when it is confirmed.</param>
    public PlacingSession Begin(PlaceableObjectData kind, Vector3Int at, int price)
    {
        Current?.Cancel();
        var placing = Current = new PlacingSession(this, PlacingType.ByPlacingFirstTime) { Price = price };
        IsBuildingMode = true;
        ReservePrice(price);
        Create(new PlaceableObject_SaveData { Data = kind }, made =>
        {
            if (placing.IsOver || made == null)
            {
                if (made != null) TemplateReference.Release(made.Owner);
                placing.Cancel();
                return;
            }
            placing.Held = made;
            SetCoordPosition(at);
            SetPlacingState(PlacingObjectState.Confirming);
            HandleSpawningBuilding();
        });
        return placing;
    }

    /// <summary>Puts something where its record says, while the player's hand stays free.</summary>
    /// <param name="done">Gets null when it can't be made.</param>
    public void PlaceSaved(PlaceableObject_SaveData saved, PlacingType type, Action<PlaceableObject?>? done = null) => Create(saved, made =>
    {
        try
        {
            if (made == null) return;
            made.MoveTo(saved.Coord, MyGrid.GetCoordToCenterWorldPosition(saved.Coord));
            FinishPlacing(made, type);
        }
        finally
        {
            done?.Invoke(made); // whoever waits for it must not wait for ever
        }
    });

    public void SpawnPlaceableObject(PlaceableObjectData placeableObjectData, PlacingType placingType,
        Action<PlaceableObject?>? OnCompleteSpawn) =>
        SpawnPlaceableObject(new PlaceableObject_SaveData { Data = placeableObjectData }, placingType, OnCompleteSpawn);

    /// <param name="OnCompleteSpawn">Gets null when the object can't be made; nothing is held then.</param>
    public virtual void SpawnPlaceableObject(PlaceableObject_SaveData saveData, PlacingType placingType,
        Action<PlaceableObject?>? OnCompleteSpawn) => Create(saveData, made =>
    {
        if (made != null)
        {
            if (PlacingObject.Alive()) CancelPlacing(); // the second would leave the first one behind for ever
            Current = new PlacingSession(this, placingType, made);
        }
        OnCompleteSpawn?.Invoke(made);
    });

    public void SetCoordPosition(Vector3Int coord)
    {
        PlacingObject!.MoveTo(coord, MyGrid.GetCoordToCenterWorldPosition(coord));
        var fits = MyGrid.CanPlaceContent(coord, PlacingObject.CurrentSize, PlacingObject.ContentMask);
        PlacingObject.GhostTilesController?.SetValidPosition(fits);
    }

    /// <summary>Moves what is held freely, between cells too.</summary>
    public void SetWorldPosition(Vector2 position)
    {
        if (PlacingObject.Alive()) PlacingObject.Owner.Transform.WorldPosition = position;
        else Log.Error("Cant set position, PlaceableObject is null");
    }

    public void SetPlacingState(PlacingObjectState state)
    {
        if (PlacingObject.Alive()) PlacingObject.SetPlacingState(state);
        else Log.Error("Cant set placing state, PlaceableObject is null");
    }

    /// <summary>Shows the placing controls beside a new object.</summary>
    public void HandleSpawningBuilding()
    {
        if (PlacingObject is not { PlacingState: PlacingObjectState.Confirming } held) return;
        held.EnableCollider(false, 0); // it must not catch the taps on the plots behind it
        OpenPlacingUI(held);
        held.SetSelected(true);
    }

    public void OpenPlacingUI(PlaceableObject? placeableObject)
    {
        var menu = MenuController.Instance;
        if (placeableObject == null || menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID) is not { } window) return;
        (window as IPlacingWindow)?.SetBuildingObject(placeableObject);
        if (!menu.MenuSystem.IsShowingWindow(window)) menu.ShowWindow(window, hideOtherWindows: false);
    }

    public void ConfirmPlacing()
    {
        if (PlacingObject.OrNull() is not { } held)
        {
            Log.Error("Cant confirm placing, PlaceableObject is null");
            return;
        }
        FinishPlacing(held, PlacingType);
        ReleaseHeld();
        PayReservedPrice();
    }

    public void CancelPlacing()
    {
        if (PlacingObject.OrNull() is not { } held)
        {
            Log.Error("Cant cancel placing, PlaceableObject is null");
            return;
        }
        if (PlacingType == PlacingType.ByPlacingFirstTime) DespawnPlacingObject(held.Owner);
        else if (PlacingType == PlacingType.ByMoving)
        {
            MyGrid.PlaceContent(held.SavedCoords, held.ContentMask);
            held.CurrentDirection = held.SavedDirection;
            held.SetPlacingState(PlacingObjectState.Placed);
            SetCoordPosition(held.SavedCoord);
            held.SetSelected(false);
            held.EnableCollider(true, FadeSeconds);
        }
        AbandonPlacing();
    }

    /// <summary>Takes a placed object up again, with the placing controls beside it.</summary>
    public void SetBuildingToMoving(bool enable, PlaceableObject placeableObject)
    {
        StartPlacingPlacedObject(placeableObject);
        placeableObject.EnableCollider(false, 0);
        placeableObject.SetPlacingState(PlacingObjectState.Confirming);
        placeableObject.SetSelected(true);
        OpenPlacingUI(placeableObject);
        IsBuildingMode = true;
        if (!enable) SetGridBuildingMode(enable);
        SetCoordPosition(placeableObject.CurrentCoord);
    }

    /// <summary>Takes a placed object up again. What was held goes back first.</summary>
    public void StartPlacingPlacedObject(PlaceableObject placedObject)
    {
        if (PlacingObject.Alive())
        {
            Log.Info("Cancel placing previous object");
            CancelPlacing();
        }
        Current = new PlacingSession(this, PlacingType.ByMoving, placedObject);
        RemoveBuilding(placedObject.SavedCoords);
    }

    public void RemoveBuilding(IReadOnlyCollection<Vector3Int> coords) => MyGrid.RemoveContent(coords, PlacingObject!.ContentMask);

    /// <summary>Takes a placed object away for good.</summary>
    public virtual void DespawnPlaceableObject(PlaceableObject? placeableObject)
    {
        if (!placeableObject.Alive())
        {
            Log.Error("Cant despawn placeableObject, placeableObject is null");
            return;
        }
        if (placeableObject.PlacingState != PlacingObjectState.Placed)
        {
            Log.Error("Cant despawn placeableObject, placeableObject should be placed");
            return;
        }
        MyGrid.RemoveContent(placeableObject.SavedCoords, placeableObject.ContentMask);
        placeableObject.Remove();
        TemplateReference.Release(placeableObject.Owner);
    }

    /// <summary>Takes away what is held and was never placed.</summary>
    public void DespawnPlacingObject(SceneObject sceneObject)
    {
        if (PlacingObject.Alive()) TemplateReference.Release(sceneObject);
    }

    public Vector3Int[]? GetAvailableCoordsForContent(Vector2Int contentSize, int contentMask,
        IEnumerable<Vector3Int>? coordsToCheck = null) =>
        MyGrid.GetAvailableCoordsForContent(contentSize, contentMask, coordsToCheck);

    /// <summary>Shows or hides the plots of the open areas.</summary>
    public void SetGridBuildingMode(bool enable)
    {
        foreach (var area in MyGrid.GridAreas)
        {
            if (!area.IsUnlocked || area.Owner.Get<IHasOpacity>() is not { } tiles) continue;
            Tweens.Kill(tiles);
            tiles.FadeTo(enable ? 1 : 0, FadeSeconds);
        }
    }

    protected override void OnCreated()
    {
        GameStates.EnterWhile(GameState.Placing, this, () => _isInBuildingMode);
        // An area may open while something is in the hand already.
        Listen(() => GridArea.OnAreaUnlockedStateUpdate += OnAreaChanged, () => GridArea.OnAreaUnlockedStateUpdate -= OnAreaChanged);
    }

    private void OnAreaChanged(GridArea area)
    {
        if (IsBuildingMode) SetGridBuildingMode(true);
    }

    /// <summary>Nothing is held any more, and nothing is paid.</summary>
    internal void AbandonPlacing()
    {
        ReleaseHeld();
        ReleaseReservedPrice();
        OnCancelPlacing.Raise();
    }

    private protected void ReleaseHeld()
    {
        Current = null;
        IsBuildingMode = false;
    }

    /// <summary>Keeps the price of what is being placed from being spent on something else.</summary>
    protected virtual void ReservePrice(int price) { }

    /// <summary>Takes what was set aside.</summary>
    protected virtual void PayReservedPrice() { }

    /// <summary>What was set aside can be spent again.</summary>
    protected virtual void ReleaseReservedPrice() { }

    private void FinishPlacing(PlaceableObject placed, PlacingType type)
    {
        MyGrid.PlaceContent(placed.CurrentCoords, placed.ContentMask);
        placed.Place(type);
        placed.SendPlaceAnalytic(type);
        if (type == PlacingType.ByMoving)
        {
            placed.SetSelected(false);
            placed.EnableCollider(true, FadeSeconds);
        }
        else if (type == PlacingType.ByPlacingFirstTime)
        {
            placed.PlayBuildingAnimation(false);
            placed.SetSelected(false);
        }
    }

    private static void Create(PlaceableObject_SaveData saveData, Action<PlaceableObject?> done)
    {
        if (saveData.Data is { BuildingPrefab.HasKey: true } data)
        {
            data.BuildingPrefab.Instantiate(null, made => done(Initialize(made, saveData)));
            return;
        }
        Log.Error($"\"{saveData.DataId}\" can't be placed: it is not registered or has no template.");
        done(null);
    }

    /// <summary>One object that can't begin must not keep the rest of the village from coming back.</summary>
    private static PlaceableObject? Initialize(SceneObject? created, PlaceableObject_SaveData saveData)
    {
        if (created?.Get<PlaceableObject>() is not { } placeable)
        {
            Log.Error($"\"{saveData.DataId}\" can't be placed: its template makes nothing that stands on the grid.");
            if (created != null) TemplateReference.Release(created);
            return null;
        }
        try
        {
            placeable.Init(saveData, PlacingObjectState.None);
            return placeable;
        }
        catch (Exception fault)
        {
            Log.Failure(placeable, fault);
            TemplateReference.Release(created);
            return null;
        }
    }
}
