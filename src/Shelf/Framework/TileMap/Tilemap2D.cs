/*
 * Keeps tiles by cell and decides whether content fits on a footprint, a list of cells taken as
 * one piece. CanPlaceContent tests the rule of the content on the cells and changes nothing.
 * PlaceContent and RemoveContent don't consult the rules, so a caller that wants them kept asks
 * first. Both go through Change, which gives each tile the sides on which the footprint goes on.
 * Removal has to name the same cells as placement, or the connections won't match.
 */
namespace Fernhallow;

/// <summary>A map of tiles that knows what lies on each of them, and by its rules what may be added. The village
/// stands on <see cref="GridController"/>.</summary>
public sealed class Tilemap2D : Component
{
    /// <summary>
    /// Up is y + 1. Connections and neighbours are both found through this table, so diagonal cells
    /// never count.
    /// </summary>
    private static readonly (Tile2D_Direction Side, Vector2Int Way)[] _sides =
    [
        (Tile2D_Direction.Up, new(0, 1)), (Tile2D_Direction.Right, new(1, 0)),
        (Tile2D_Direction.Down, new(0, -1)), (Tile2D_Direction.Left, new(-1, 0)),
    ];

    private Dictionary<Vector2Int, Tile2D> _myTilemap = [];

    /// <summary>Something was put down or taken away.</summary>
    public event Action? OnTilemapContentUpdate;

    public Tilemap2DRules myTilemapRules { get; set; } = new();

    public IReadOnlyCollection<Tile2D> baseTilemap
    {
        get => _myTilemap.Values;
        // The keys are taken once, so a tile must keep its CellPosition afterwards. Two tiles on
        // one cell make ToDictionary throw, and the old map stays.
        set => _myTilemap = value.ToDictionary(static tile => tile.CellPosition);
    }

    public bool CanPlaceContent(IReadOnlyList<Vector2Int> cells, Tile2DContent content)
    {
        // An empty list of cells passes, because All is true for it.
        if (myTilemapRules.GetContentRules(content) is { } rule) return cells.All(cell => CanPlace(cell, ConnectionsOf(cell, cells), rule));
        Log.Error($"There is no rule where {content} may be placed.");
        return false;
    }

    public void PlaceContent(IReadOnlyList<Vector2Int> cells, Tile2DContent content)
    {
        Log.Info($"Place content, type: {content}, coords: {Listed(cells)}".SetColor(new Color(0, 1, 1)));
        Change(cells, "Cant place content at coord: ", (tile, connections) =>
        {
            tile.Content |= content;
            tile.TileConnections.AddRange(connections);
        });
    }

    /// <summary>Takes something away from the cells on which it was placed.</summary>
    public void RemoveContent(IReadOnlyList<Vector2Int> cells, Tile2DContent content)
    {
        Log.Info($"Remove content, type: {content}, coords: {Listed(cells)}".SetColor(new Color(1, 0, 1)));
        Change(cells, "Cant remove content at coord: ", (tile, connections) =>
        {
            tile.Content &= ~content;
            // Takes out one entry for each side, so a side that another content added as well
            // stays listed.
            foreach (var side in connections) tile.TileConnections.Remove(side);
        });
    }

    public bool ExistCoordInsideTilemap(Vector2Int cell) => _myTilemap.ContainsKey(cell);

    /// <summary>Whether every cell has all of the content.</summary>
    public bool HasContent(IEnumerable<Vector2Int> cells, Tile2DContent content) =>
        cells.All(cell => Find(cell)?.Content.HasFlag(content) ?? false);

    /// <summary>Everything that lies on any of the cells.</summary>
    public Tile2DContent GetContent(IEnumerable<Vector2Int> cells) =>
        cells.Aggregate(Tile2DContent.Empty, (all, cell) => all | (Find(cell)?.Content ?? Tile2DContent.Empty));

    /// <summary>The sides on which a footprint goes on from one of its cells.</summary>
    private static IEnumerable<Tile2D_Direction> ConnectionsOf(Vector2Int cell, IReadOnlyList<Vector2Int> cells) =>
        _sides.Where(side => cells.Contains(cell + side.Way)).Select(static side => side.Side);

    private static Tile2D_Direction Mask(IEnumerable<Tile2D_Direction> sides) =>
        sides.Aggregate(Tile2D_Direction.Empty, static (all, side) => all | side);

    private static string Listed(IEnumerable<Vector2Int> cells) => cells.Select(static cell => (cell.x, cell.y)).ExtendedToString();

    private bool CanPlace(Vector2Int cell, IEnumerable<Tile2D_Direction> connections, Tilemap2DContentRule rule)
    {
        if (!_myTilemap.TryGetValue(cell, out var tile) || (tile.Content & rule.collisionMask) != 0) return false;
        // One of the required bits is enough, and 0 asks for nothing.
        if (rule.contentRequired != 0 && (tile.Content & rule.contentRequired) == 0) return false;
        if (rule.neededNeighbors.Length > 0 && !Array.Exists(rule.neededNeighbors, n => Borders(cell, n))) return false;
        if (Array.Exists(rule.collidingNeightbors, n => Borders(cell, n))) return false;
        var (mine, others) = (Mask(connections), Mask(tile.TileConnections));
        // A zero direction matches everything. With myTileDirection Right and otherTileDirection
        // 0, a footprint that goes on to the right is refused on a tile with all of
        // otherTileContent, whatever the tile's own connections are.
        return !Array.Exists(rule.connectionCollitions, c =>
            (c.myTileDirection == 0 || (c.myTileDirection & mine) != 0)
            && (c.otherTileDirection == 0 || (c.otherTileDirection & others) != 0)
            && tile.Content.HasFlag(c.otherTileContent));
    }

    /// <summary>
    /// One of the asked sides is enough, but the neighbour there must have all bits of the content.
    /// A cell outside the map doesn't match.
    /// </summary>
    private bool Borders(Vector2Int cell, Tile2DContentNeightbor asked) => Array.Exists(_sides, side =>
        asked.neighborDirection.HasFlag(side.Side) && _myTilemap.TryGetValue(cell + side.Way, out var neighbor)
            && neighbor.Content.HasFlag(asked.neighborContent));

    /// <summary>
    /// The sides come from the list, not from the map: for (0, 0) and (1, 0) the first gets Right
    /// and the second Left. A missing cell is logged and skipped, and the others still change.
    /// </summary>
    private void Change(IReadOnlyList<Vector2Int> cells, string complaint, Action<Tile2D, IEnumerable<Tile2D_Direction>> change)
    {
        foreach (var cell in cells)
        {
            if (_myTilemap.TryGetValue(cell, out var tile)) change(tile, ConnectionsOf(cell, cells));
            else Log.Error(complaint + cell);
        }
        OnTilemapContentUpdate.Raise();
    }

    private Tile2D? Find(Vector2Int cell)
    {
        if (_myTilemap.TryGetValue(cell, out var tile)) return tile;
        Log.Error("Cant validate content at coord: " + cell);
        return null;
    }
}
