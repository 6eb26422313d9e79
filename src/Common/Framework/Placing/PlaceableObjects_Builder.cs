namespace Fernhallow;

/// <summary>Lets the player place or move one object at a time, until the player confirms or cancels.</summary>
public class PlaceableObjects_Builder : Component
{
    private const float FadeSeconds = 0.3f;

    private bool _isInBuildingMode;

    public static PlaceableObjects_Builder Instance => Scenes.The<PlaceableObjects_Builder>()!;

    public event Action? OnCancelPlacing;

    /// <summary>Raised with true when placing begins, and with false when it has ended.</summary>
    public event Action<bool>? OnBuildingMode;

    public GridController MyGrid => GridController.Instance;

    /// <summary>The current session in which the player places or moves an object, or null.</summary>
    public PlacingSession? Current { get; private set; }

    public PlaceableObject? PlacingObject => Current?.Held;

    public PlacingType PlacingType => Current?.Type ?? PlacingType.None;

    /// <summary>Whether the player is placing an object. Meanwhile the plots are visible, and taps on the village are ignored.</summary>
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

    /// <summary>
    /// Starts placing a new object, with the buttons for confirming and cancelling beside it. The object is created in the next frame.
    /// </summary>
    /// <param name="price">Price that the player pays on confirmation.</param>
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

    /// <summary>Places a saved object on its cell, without a question to the player.</summary>
    /// <param name="done">Called with null if the object can't be created.</param>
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
            done?.Invoke(made); // called even after an exception, because the caller waits for it
        }
    });

    public void SpawnPlaceableObject(PlaceableObjectData placeableObjectData, PlacingType placingType,
        Action<PlaceableObject?>? OnCompleteSpawn) =>
        SpawnPlaceableObject(new PlaceableObject_SaveData { Data = placeableObjectData }, placingType, OnCompleteSpawn);

    /// <param name="OnCompleteSpawn">Called with null if the object can't be created. In this case no placing begins.</param>
    public virtual void SpawnPlaceableObject(PlaceableObject_SaveData saveData, PlacingType placingType,
        Action<PlaceableObject?>? OnCompleteSpawn) => Create(saveData, made =>
    {
        if (made != null)
        {
            if (PlacingObject.Alive()) CancelPlacing(); // otherwise the object of the previous session would stay in the scene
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

    /// <summary>Moves the current object to any position, also between two cells.</summary>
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

    /// <summary>Shows the buttons for confirming and cancelling beside a new object.</summary>
    public void HandleSpawningBuilding()
    {
        if (PlacingObject is not { PlacingState: PlacingObjectState.Confirming } held) return;
        held.EnableCollider(false, 0); // otherwise the object would catch taps on the plots behind it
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

    /// <summary>Starts moving a placed object, with the buttons for confirming and cancelling beside it.</summary>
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

    /// <summary>Starts moving a placed object. If the player is placing another object, that is cancelled first.</summary>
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

    /// <summary>Removes a placed object for good.</summary>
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

    /// <summary>Removes a new object that was never placed.</summary>
    public void DespawnPlacingObject(SceneObject sceneObject)
    {
        if (PlacingObject.Alive()) TemplateReference.Release(sceneObject);
    }

    public Vector3Int[]? GetAvailableCoordsForContent(Vector2Int contentSize, int contentMask,
        IEnumerable<Vector3Int>? coordsToCheck = null) =>
        MyGrid.GetAvailableCoordsForContent(contentSize, contentMask, coordsToCheck);

    /// <summary>Shows or hides the plots of all unlocked areas.</summary>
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
        // Also shows the plots of an area that is unlocked while the player is placing an object.
        Listen(() => GridArea.OnAreaUnlockedStateUpdate += OnAreaChanged, () => GridArea.OnAreaUnlockedStateUpdate -= OnAreaChanged);
    }

    private void OnAreaChanged(GridArea area)
    {
        if (IsBuildingMode) SetGridBuildingMode(true);
    }

    /// <summary>Ends the session and cancels the reservation of the price. The object itself isn't removed here.</summary>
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

    /// <summary>Reserves the price, so that the player can't spend it on anything else.</summary>
    protected virtual void ReservePrice(int price) { }

    /// <summary>Pays the reserved price.</summary>
    protected virtual void PayReservedPrice() { }

    /// <summary>Cancels the reservation, so that the player can spend the price again.</summary>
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

    /// <summary>
    /// Initialises a created object, or returns null. An exception is caught here, so that the other objects of the village still load.
    /// </summary>
    private static PlaceableObject? Initialize(SceneObject? created, PlaceableObject_SaveData saveData)
    {
        if (created?.Get<PlaceableObject>() is not { } placeable)
        {
            Log.Error($"\"{saveData.DataId}\" can't be placed: its template has no PlaceableObject.");
            if (created != null) TemplateReference.Release(created);
            return null;
        }
        try
        {
            placeable.Init(saveData, PlacingObjectState.None);
            return placeable;
        }
        catch (Exception exception)
        {
            Log.Failure(placeable, exception);
            TemplateReference.Release(created);
            return null;
        }
    }
}
