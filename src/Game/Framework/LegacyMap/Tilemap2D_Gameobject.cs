/*
 * Keeps an object of the legacy map in step with the cells it occupies. Initialize binds the save
 * data, Place writes the content into the map, and Remove takes it out again; moving and turning
 * are built from these same steps. The covered cells are worked out from the saved origin and size
 * whenever they are asked for, so content must be removed before either changes. SetState is the
 * one way to a new state, and it refreshes tap area and ghost tiles before subclasses hear of it.
 */
namespace Fernhallow.Framework;

public enum Tilemap2D_GO_State
{
    None,
    Dragging,
    Positioning,
    Placed,
    Selected,
}

/// <summary>Something that stands on a <see cref="Tilemap2D"/>, or is held over it.</summary>
public class Tilemap2D_Gameobject : Component
{
    /// <summary>
    /// The corners run left, top, right, bottom in all three outlines.
    /// </summary>
    private static readonly Vector2[] _area1x1 = [new(-0.5f, 0), new(0, 0.3f), new(0.5f, 0), new(0, -0.3f)];
    private static readonly Vector2[] _area2x1 = [new(-0.5f, 0), new(0.54f, 0.55f), new(1, 0.32f), new(0, -0.26f)];
    private static readonly Vector2[] _area2x2 = [new(-0.9f, 0.29f), new(0, 0.81f), new(0.9f, 0.29f), new(0, -0.23f)];

    public Tilemap2D_GO_SaveData MySaveData { get; private set; } = new();

    public Tilemap2D? MyTilemap { get; private set; }

    public Tilemap2D_GO_State BuildingState { get; private set; }

    public bool IsPlaced { get; private set; }

    /// <summary>Shows the footprint while it is held or selected.</summary>
    public GhostTilesController? GhostTiles { get; set; }

    public virtual Tile2DContent TileContent => MySaveData.GameobjectData?.tileContent ?? Tile2DContent.Empty;

    /// <summary>The cells that it covers.</summary>
    public Vector2Int[] MyCoords => GetTargetCoords(MySaveData.OriginCoord);

    /// <summary>The corners within which a footprint is tapped.</summary>
    public static IReadOnlyList<Vector2> CalculateColliderPoints(Vector2Int size) => (size.x, size.y) switch
    {
        (2, 2) => _area2x2,
        (2, 1) or (1, 2) => _area2x1,
        _ => _area1x1,
    };

    /// <summary>
    /// Only binds the data and marks the object as not placed; no cells are taken until Place is
    /// called.
    /// </summary>
    public void Initialize(Tilemap2D_GO_SaveData saveData, Tilemap2D_GO_State initialState)
    {
        (MySaveData, IsPlaced) = (saveData, false);
        SetState(initialState);
        UpdateGameobjectSprite();
    }

    public void SetState(Tilemap2D_GO_State newState)
    {
        // Setting the same state again neither refreshes the footprint nor calls the hook.
        if (BuildingState == newState) return;
        BuildingState = newState;
        UpdateFootprint();
        HandleStateChange(newState);
    }

    /// <summary>
    /// Counts up from the origin: size (2, 1) at (3, 4) gives (3, 4) and (4, 4).
    /// </summary>
    public Vector2Int[] GetTargetCoords(Vector2Int origin)
    {
        var size = MySaveData.DynamicSize;
        return [.. from i in Enumerable.Range(0, size.x) from j in Enumerable.Range(0, size.y) select origin + new Vector2Int(i, j)];
    }

    public void Place(Vector2Int coord, Tilemap2D tilemap)
    {
        // The origin must be stored first, because MyCoords is computed from it. Whether the cells
        // are free is not checked here, so the caller has to ask beforehand.
        MySaveData.OriginCoord = coord;
        MyTilemap = tilemap;
        tilemap.PlaceContent(MyCoords, TileContent);
        Owner.Transform.WorldPosition = IsoGrid.Center(coord.x, coord.y);
        UpdateSorting();
        IsPlaced = true;
        SetState(Tilemap2D_GO_State.Placed);
    }

    public void Remove()
    {
        // Frees the cells of the origin still saved, which is why MovePosition calls this before
        // Place stores the new one. Once IsPlaced is false, a further call leaves the map alone.
        if (IsPlaced) MyTilemap!.RemoveContent(MyCoords, TileContent);
        IsPlaced = false;
        SetState(Tilemap2D_GO_State.None);
    }

    public void MovePosition(Vector2Int coord, Tilemap2D tilemap)
    {
        Remove();
        Place(coord, tilemap);
    }

    /// <summary>Turns it to the right; one that stands turns on until it fits, if need be the whole way round.</summary>
    public void TurnRight()
    {
        // Its own cells are freed first, or it would collide with itself in the test below.
        if (IsPlaced) MyTilemap!.RemoveContent(MyCoords, TileContent);
        for (var turns = 0; turns < 4; turns++)
        {
            MySaveData.TurnRigh();
            // A held object stops after one turn. A placed one tries up to four, the last bringing
            // it back to the facing it had, and its content is then written again.
            if (!IsPlaced || MyTilemap!.CanPlaceContent(MyCoords, TileContent)) break;
        }
        if (IsPlaced) MyTilemap!.PlaceContent(MyCoords, TileContent);
        UpdateGameobjectSprite();
        UpdateFootprint();
        UpdateSorting();
    }

    public void UpdateSorting()
    {
        if (Owner.Get<SortingController>() is not { } sorting)
        {
            Log.Error("Cant update sorting because sorting controller doesnt exist");
            return;
        }
        // A root that was set beforehand is kept.
        sorting.rootTransform ??= Owner.Transform;
        sorting.PivotOffset = SortingPivots.Of(MySaveData.DynamicSize);
        sorting.IsometricRotation = MySaveData.CalculateIsometricRotation(TileContent);
        sorting.UpdateSorting();
    }

    /// <summary>Shows it as it faces.</summary>
    protected virtual void UpdateGameobjectSprite() { }

    protected virtual void HandleStateChange(Tilemap2D_GO_State newState) { }

    /// <summary>
    /// Depends on both size and state, so TurnRight calls it directly: turning changes no state,
    /// and SetState would not get here.
    /// </summary>
    private void UpdateFootprint()
    {
        Owner.Get<TapArea>()?.Points = CalculateColliderPoints(MySaveData.DynamicSize);
        GhostTiles?.SetSize(MySaveData.DynamicSize);
        GhostTiles?.SetVisible(BuildingState is Tilemap2D_GO_State.Positioning or Tilemap2D_GO_State.Selected);
    }
}
