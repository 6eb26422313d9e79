/*
 * Carries an object through placing on the village grid, with at most one held at a time. A new
 * object comes in through SpawnPlaceableObject and Take, a standing one through
 * StartPlacingPlacedObject, which lifts its content off the grid. While it is held,
 * SetCoordPosition moves it and colours its ghost tiles. ConfirmPlacing writes the content at the
 * current cells; CancelPlacing removes a new object or puts a moved one back. Both end in LetGo,
 * and PlacingType decides which of these paths is taken.
 */
namespace Fernhallow.Framework;

/// <summary>Holds the one object that is being placed or moved, until it is confirmed or cancelled.</summary>
public class PlaceableObjects_Builder : Component
{
    private const float FadeSeconds = 0.3f;

    private static readonly ResetAtRestart _reset = new(() => _instance = null);

    private static PlaceableObjects_Builder? _instance;

    private bool _isInBuildingMode;

    /// <summary>
    /// Searches the scenes again once the remembered builder is no longer alive, for instance after
    /// a scene change.
    /// </summary>
    public static PlaceableObjects_Builder Instance => _instance.Alive() ? _instance : _instance = Scenes.Find<PlaceableObjects_Builder>()!;

    public event Action? OnCancelPlacing;

    public GridController MyGrid => GridController.Instance;

    public PlaceableObject? PlacingObject { get; private set; }

    public PlacingType PlacingType { get; private set; }

    /// <summary>While it is on, the plots show and other taps rest.</summary>
    public bool IsBuildingMode
    {
        get => _isInBuildingMode;
        set
        {
            _isInBuildingMode = value;
            // Runs on every write, even when the value stays the same, so the plots always fade
            // towards the latest value.
            SetGridBuildingMode(value);
        }
    }

    public void SpawnPlaceableObject(PlaceableObjectData placeableObjectData, PlacingType placingType, Action<PlaceableObject?>? OnCompleteSpawn) =>
        SpawnPlaceableObject(new PlaceableObject_SaveData { Data = placeableObjectData }, placingType, OnCompleteSpawn);

    /// <param name="OnCompleteSpawn">Gets null when the object can't be made; nothing is held then.</param>
    public virtual void SpawnPlaceableObject(PlaceableObject_SaveData saveData, PlacingType placingType, Action<PlaceableObject?>? OnCompleteSpawn)
    {
        // Fails for missing data, a missing template reference and a reference without a key
        // alike.
        if (saveData.Data is not { BuildingPrefab.HasKey: true } data)
        {
            Log.Error($"\"{saveData.DataId}\" can't be placed: it is not registered or has no template.");
            OnCompleteSpawn?.Invoke(null);
            return;
        }
        // The object arrives through a callback, and PlacingObject changes only when that runs.
        // Callers should go on from OnCompleteSpawn, not from the line after their call.
        data.BuildingPrefab.Instantiate(null, made =>
        {
            var taken = Take(made, saveData, placingType); // also when nobody asked to be told
            OnCompleteSpawn?.Invoke(taken);
        });
    }

    public void SetCoordPosition(Vector3Int coord)
    {
        // Something must be held, or this throws. The grid is asked only to colour the ghost
        // tiles; a blocked cell does not stop the move.
        PlacingObject!.MoveTo(coord, MyGrid.GetCoordToCenterWorldPosition(coord));
        PlacingObject.GhostTilesController?.SetValidPosition(MyGrid.CanPlaceContent(coord, PlacingObject.CurrentSize, PlacingObject.ContentMask));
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
        // Does nothing unless the held object has reached the Confirming state.
        if (PlacingObject is not { PlacingState: PlacingObjectState.Confirming } held) return;
        held.EnableCollider(false, 0); // it must not catch the taps on the plots behind it
        OpenPlacingUI(held);
        held.SetSelected(true);
    }

    public void OpenPlacingUI(PlaceableObject? placeableObject)
    {
        // Without an object, or when the window is not registered, nothing opens. A window already
        // showing only gets the new object.
        if (placeableObject == null || MenuController.Instance.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID) is not { } window) return;
        (window as IPlacingWindow)?.SetBuildingObject(placeableObject);
        if (!MenuController.Instance.MenuSystem.IsShowingWindow(window)) MenuController.Instance.ShowWindow(window, hideOtherWindows: false);
    }

    public void ConfirmPlacing()
    {
        if (PlacingObject.OrNull() is not { } held)
        {
            Log.Error("Cant confirm placing, PlaceableObject is null");
            return;
        }
        // The grid takes the cells where the object is now, not the saved ones it may have come
        // from.
        MyGrid.PlaceContent(held.CurrentCoords, held.ContentMask);
        var type = PlacingType;
        held.Place(type);
        held.SendPlaceAnalytic(type);
        // A moved object gets its collider back here, while a new one plays its building animation
        // and its collider is left alone.
        if (type == PlacingType.ByMoving)
        {
            held.SetSelected(false);
            held.EnableCollider(true, FadeSeconds);
        }
        else if (type == PlacingType.ByPlacingFirstTime)
        {
            held.PlayBuildingAnimation(false);
            held.SetSelected(false);
        }
        LetGo();
    }

    public void CancelPlacing()
    {
        if (PlacingObject.OrNull() is not { } held)
        {
            Log.Error("Cant cancel placing, PlaceableObject is null");
            return;
        }
        // A new object has no place to return to and is released. One of any other type than these
        // two is merely let go.
        if (PlacingType == PlacingType.ByPlacingFirstTime) DespawnPlacingObject(held.Owner);
        else if (PlacingType == PlacingType.ByMoving)
        {
            // StartPlacingPlacedObject took the content off these saved cells, so it is written
            // back there, wherever the object was dragged meanwhile.
            MyGrid.PlaceContent(held.SavedCoords, held.ContentMask);
            held.CurrentDirection = held.SavedDirection;
            held.SetPlacingState(PlacingObjectState.Placed);
            SetCoordPosition(held.SavedCoord);
            held.SetSelected(false);
            held.EnableCollider(true, FadeSeconds);
        }
        // Comes after the steps above because SetCoordPosition and DespawnPlacingObject still read
        // PlacingObject. The event follows it, so listeners find nothing held and can begin a new
        // placing.
        LetGo();
        OnCancelPlacing.Raise();
    }

    /// <summary>Takes a placed object up again, with the placing controls beside it.</summary>
    public void SetBuildingToMoving(bool enable, PlaceableObject placeableObject)
    {
        // Must come first: it makes this the held object, which SetCoordPosition below relies on.
        StartPlacingPlacedObject(placeableObject);
        placeableObject.EnableCollider(false, 0);
        placeableObject.SetPlacingState(PlacingObjectState.Confirming);
        placeableObject.SetSelected(true);
        OpenPlacingUI(placeableObject);
        // Set only now, because cancelling an earlier object inside StartPlacingPlacedObject ends
        // in LetGo, which turns the mode off.
        IsBuildingMode = enable;
        // By now its content is off the grid, so its own cells do not count against it when the
        // ghost tiles are coloured.
        SetCoordPosition(placeableObject.CurrentCoord);
    }

    /// <summary>Takes a placed object up again. What was held goes back first.</summary>
    public void StartPlacingPlacedObject(PlaceableObject placedObject)
    {
        // The earlier object has to be cancelled before the field is overwritten, since
        // CancelPlacing works on whatever PlacingObject holds.
        if (PlacingObject.Alive())
        {
            Log.Info("Cancel placing previous object");
            CancelPlacing();
        }
        PlacingObject = placedObject;
        PlacingType = PlacingType.ByMoving;
        // Needs PlacingObject to be set already, as RemoveBuilding takes the content mask from it.
        RemoveBuilding(placedObject.SavedCoords);
    }

    /// <summary>
    /// Throws when nothing is held.
    /// </summary>
    public void RemoveBuilding(IReadOnlyCollection<Vector3Int> coords) => MyGrid.RemoveContent(coords, PlacingObject!.ContentMask);

    /// <summary>Takes a placed object away for good.</summary>
    public virtual void DespawnPlaceableObject(PlaceableObject? placeableObject)
    {
        if (!placeableObject.Alive())
        {
            Log.Error("Cant despawn placeableObject, placeableObject is null");
            return;
        }
        // Only a placed object has content at its saved cells; a held one has already had it
        // lifted and leaves through CancelPlacing.
        if (placeableObject.PlacingState != PlacingObjectState.Placed)
        {
            Log.Error("Cant despawn placeableObject, placeableObject should be placed");
            return;
        }
        // The grid is cleared while the object still knows its cells, and its template is released
        // last.
        MyGrid.RemoveContent(placeableObject.SavedCoords, placeableObject.ContentMask);
        placeableObject.Remove();
        TemplateReference.Release(placeableObject.Owner);
    }

    /// <summary>Takes away what is held and was never placed.</summary>
    public void DespawnPlacingObject(SceneObject sceneObject)
    {
        if (PlacingObject.Alive()) TemplateReference.Release(sceneObject);
    }

    public Vector3Int[]? GetAvailableCoordsForContent(Vector2Int contentSize, int contentMask, IEnumerable<Vector3Int>? coordsToCheck = null) =>
        MyGrid.GetAvailableCoordsForContent(contentSize, contentMask, coordsToCheck);

    /// <summary>Shows or hides the plots of the open areas.</summary>
    public void SetGridBuildingMode(bool enable)
    {
        foreach (var area in MyGrid.GridAreas)
        {
            // Locked areas, and those whose object has nothing that fades, are left as they are.
            if (!area.IsUnlocked || area.Owner.Get<IFades>() is not { } tiles) continue;
            // A fade still under way is ended first, or two would pull at the same tiles when the
            // mode is switched quickly.
            Tweens.Kill(tiles);
            tiles.FadeTo(enable ? 1 : 0, FadeSeconds);
        }
    }

    /// <summary>
    /// Passes a function instead of a value, so the mode is read when it is asked for.
    /// </summary>
    protected override void OnCreated() => Play.Follow(PlayMode.Placing, this, () => _isInBuildingMode);

    private protected void LetGo()
    {
        PlacingObject = null;
        PlacingType = PlacingType.None;
        // Goes through the property, not the field, so that the plots fade out as well.
        IsBuildingMode = false;
    }

    /// <summary>One object that can't begin must not keep the rest of the village from coming back.</summary>
    private PlaceableObject? Take(SceneObject? made, PlaceableObject_SaveData saveData, PlacingType placingType)
    {
        if (made?.Get<PlaceableObject>() is not { } placeable)
        {
            Log.Error($"\"{saveData.DataId}\" can't be placed: its template makes nothing that stands on the grid.");
            if (made != null) TemplateReference.Release(made);
            return null;
        }
        if (PlacingObject.Alive()) CancelPlacing(); // the second would leave the first one behind for ever
        try
        {
            // Held only after Init has succeeded. If it throws, the fault is logged, the new
            // object is released and nothing is held, as an earlier one was cancelled above.
            placeable.Init(saveData, PlacingObjectState.None);
        }
        catch (Exception fault)
        {
            Log.Failure(placeable, fault);
            TemplateReference.Release(made);
            return null;
        }
        (PlacingObject, PlacingType) = (placeable, placingType);
        return placeable;
    }
}
