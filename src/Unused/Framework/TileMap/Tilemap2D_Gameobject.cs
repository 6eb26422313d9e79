namespace Fernhallow;

public enum Tilemap2D_GO_State
{
    None,
    Dragging,
    Positioning,
    Placed,
    Selected,
}

/// <summary>Base class of objects that stand on a <see cref="Tilemap2D"/> or are held over it.</summary>
public abstract class Tilemap2D_Gameobject : Component
{
    private static readonly Vector2[] ColliderPoints1x1 = [new(-0.5f, 0), new(0, 0.3f), new(0.5f, 0), new(0, -0.3f)];
    private static readonly Vector2[] ColliderPoints2x1 = [new(-0.5f, 0), new(0.54f, 0.55f), new(1, 0.32f), new(0, -0.26f)];
    private static readonly Vector2[] ColliderPoints2x2 = [new(-0.9f, 0.29f), new(0, 0.81f), new(0.9f, 0.29f), new(0, -0.23f)];

    private AddressableOperationHandle<Sprite>? myLoadSpriteOperation;
    private AddressableReference? currentSpriteReference;
    private bool isOnValidPlace = true;

    public DropObjectState dropObjectState { get; set; }

    public Tilemap2D_GO_SaveData MySaveData { get; set; } = new();

    public Tilemap2D? MyTilemap { get; set; }

    /// <summary>State of the object. Setting this property changes nothing else; <see cref="SetState"/> also updates the object.</summary>
    public Tilemap2D_GO_State BuildingState { get; set; }

    public bool IsPlaced { get; set; }

    /// <summary>Marks on the cells under the object, while it is held or selected.</summary>
    public IReadOnlyList<Tilemap2D_GO_OverlayBlock> OverlayBlocks { get; init; } = [];

    public SpriteRenderer? MyGameobjectRenderer { get => field ??= Owner.Get<SpriteRenderer>(); set; }

    public SortingController? MySortingController => field ??= Owner.Get<SortingController>();

    public TapArea? MyCollider2D { get => field ??= Owner.Get<TapArea>(); set; }

    /// <summary>Content that the object adds to its tiles.</summary>
    public abstract Tile2DContent TileContent { get; }

    public Vector2Int OriginCoord => MySaveData.OriginCoord;

    public Vector2Int DynamicSize => MySaveData.DynamicSize;

    public Tilemap2D_GO_Direction Direction { get => MySaveData.Direction; set => MySaveData.Direction = value; }

    /// <summary>The cells that the object covers.</summary>
    public Vector2Int[] MyCoords => GetTargetCoords(OriginCoord);

    /// <summary>Corners of the area in which an object of this size can be tapped.</summary>
    public static IReadOnlyList<Vector2> CalculateColliderPoints(Vector2Int size) => (size.x, size.y) switch
    {
        (2, 2) => ColliderPoints2x2,
        (2, 1) or (1, 2) => ColliderPoints2x1,
        _ => ColliderPoints1x1,
    };

    public virtual void Initialize(Tilemap2D_GO_SaveData saveData, Tilemap2D_GO_State initialState)
    {
        (MySaveData, IsPlaced) = (saveData, false);
        SetState(initialState);
        SetVisible(false);
        UpdateGameobjectSprite();
    }

    public void SetState(Tilemap2D_GO_State newState)
    {
        if (BuildingState == newState) return;
        BuildingState = newState;
        UpdateGameobjectActivatedOverlayBlocks();
        HandleStateChange(newState);
    }

    /// <summary>The cells that the object would cover if <paramref name="origin"/> were its first cell.</summary>
    public Vector2Int[] GetCoordsByPosition(Vector2Int origin) => GetTargetCoords(origin);

    /// <inheritdoc cref="GetCoordsByPosition"/>
    public Vector2Int[] GetTargetCoords(Vector2Int origin)
    {
        var size = DynamicSize;
        return [.. from i in Enumerable.Range(0, size.x) from j in Enumerable.Range(0, size.y) select origin + new Vector2Int(i, j)];
    }

    /// <param name="state">How the object was put on the map. Derived classes can use it.</param>
    public virtual void Place(Vector2Int coord, Tilemap2D tilemap, DropObjectState state)
    {
        MySaveData.OriginCoord = coord;
        MyTilemap = tilemap;
        tilemap.PlaceContent(MyCoords, TileContent);
        Owner.Transform.WorldPosition = IsoGrid.Center(coord.x, coord.y);
        UpdateSorting();
        SetState(Tilemap2D_GO_State.Placed);
        IsPlaced = true;
        UpdateGameobjectActivatedOverlayBlocks();
    }

    public virtual void Remove()
    {
        if (IsPlaced) MyTilemap!.RemoveContent(MyCoords, TileContent);
        SetState(Tilemap2D_GO_State.None);
        IsPlaced = false;
    }

    public virtual void MovePosition(Vector2Int coord, Tilemap2D tilemap)
    {
        Remove(); // otherwise its old cells would stay occupied
        Place(coord, tilemap, DropObjectState.ByMoving);
    }

    /// <summary>
    /// Turns the object to the right. An object on the map is turned again until it fits, if necessary back to its old direction.
    /// </summary>
    public virtual void TurnRight()
    {
        if (IsPlaced) MyTilemap!.RemoveContent(MyCoords, TileContent);
        for (var turns = 0; turns < 4; turns++)
        {
            MySaveData.TurnRigh();
            if (!IsPlaced || MyTilemap!.CanPlaceContent(MyCoords, TileContent)) break;
        }
        if (IsPlaced) MyTilemap!.PlaceContent(MyCoords, TileContent);
        UpdateGameobjectSprite();
        UpdateGameobjectActivatedOverlayBlocks();
        UpdateSorting();
    }

    /// <summary>Shows the marks on all cells under the object while it is positioned or selected.</summary>
    public virtual void UpdateGameobjectActivatedOverlayBlocks()
    {
        MyCollider2D?.Points = CalculateColliderPoints(DynamicSize);
        var isShown = BuildingState is Tilemap2D_GO_State.Positioning or Tilemap2D_GO_State.Selected;
        foreach (var block in OverlayBlocks) block.IsActived = isShown && IsInside(block);
    }

    /// <summary>Hides the marks that don't lie under the object. While the object is dragged, all marks are hidden.</summary>
    public void DeactivateOverlayBlocks()
    {
        foreach (var block in OverlayBlocks)
        {
            if (BuildingState == Tilemap2D_GO_State.Dragging || !IsInside(block)) block.IsActived = false;
        }
    }

    /// <summary>Shows by the colour of the marks whether the object can be placed here.</summary>
    public void UpdateGameobjectValidOverlayBlocks(bool canBePlaced)
    {
        if (canBePlaced == isOnValidPlace) return;
        isOnValidPlace = canBePlaced;
        if (BuildingState is not (Tilemap2D_GO_State.Dragging or Tilemap2D_GO_State.Positioning)) return;
        foreach (var block in OverlayBlocks) block.IsValidPos = canBePlaced;
    }

    public void SetOverlayBlocksSorting(int order)
    {
        foreach (var block in OverlayBlocks)
        {
            block.SortingOrder = order;
            block.UpdateSorting();
        }
    }

    public virtual void SetVisible(bool visible) => MyGameobjectRenderer?.Enabled = visible;

    public virtual void UpdateSorting()
    {
        if (MySortingController is not { } sorting)
        {
            Log.Error("Cant update sorting because sorting controller doesnt exist");
            return;
        }
        sorting.rootTransform ??= Owner.Transform;
        sorting.PivotOffset = MySaveData.GetPivotOffset(TileContent);
        sorting.IsometricRotation = MySaveData.CalculateIsometricRotation(TileContent);
        sorting.UpdateSorting();
    }

    /// <summary>Shows the sprite for the object's direction.</summary>
    public abstract void UpdateGameobjectSprite();

    /// <summary>Sets the inventory's entry from which the object was dragged.</summary>
    public abstract void SetInventoryItem(Tilemap2D_InventoryItem item);

    public abstract void UpdateInventoryItem();

    public abstract void SelectByFinger(Finger finger);

    public abstract void FingerDown(Finger finger);

    /// <summary>Called while the finger stays down.</summary>
    public abstract void FingerOld(Finger finger);

    public abstract void HandleFingerSelect(Finger finger);

    /// <summary>Releases the loaded sprite, or stops loading it.</summary>
    public virtual void CleanLoadOperation()
    {
        myLoadSpriteOperation?.OnComplete = null;
        myLoadSpriteOperation?.Release();
        (myLoadSpriteOperation, currentSpriteReference) = (null, null);
    }

    protected abstract void HandleStateChange(Tilemap2D_GO_State newState);

    /// <param name="sprite">The loaded sprite. Null if it doesn't exist.</param>
    protected abstract void OnCompleteLoadingSpriteOperation(Sprite? sprite);

    /// <summary>Loads a sprite and releases the one before. Nothing happens if both are the same.</summary>
    protected void LoadSprite(AddressableReference sprite)
    {
        if (sprite == currentSpriteReference) return;
        CleanLoadOperation();
        currentSpriteReference = sprite;
        myLoadSpriteOperation = AddressablesManager.LoadAddressableAsset<Sprite>(sprite);
        myLoadSpriteOperation?.OnComplete = OnCompleteLoadingSpriteOperation;
    }

    protected override void OnDisabled() => CleanLoadOperation();

    private bool IsInside(Tilemap2D_GO_OverlayBlock block) => block.Coord.X < DynamicSize.x && block.Coord.Y < DynamicSize.y;
}
