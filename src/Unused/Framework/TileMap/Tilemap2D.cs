/*
 * Keeps tiles by cell, tests whether an object covering one or more cells fits, and records it on
 * them. CanPlaceContent finds the rule for a kind of content and tests the cells with CanPlace.
 * PlaceContent and RemoveContent don't consult the rules, so a caller that wants them kept has to
 * ask first. Both go through Change, which updates the tiles and then raises
 * OnTilemapContentUpdate. An object exists here only as content flags and as offsets in
 * TileConnections that link its cells.
 */
namespace Fernhallow;

/// <summary>
/// Map of tiles with their content. Rules decide what can be placed on each tile. The village uses <see cref="GridController"/> instead.
/// </summary>
public sealed class Tilemap2D : Component
{
    /// <summary>Raised when content was placed or removed.</summary>
    public event Action? OnTilemapContentUpdate;

    public Tilemap2DRules myTilemapRules { get; set; } = new();

    /// <summary>Names of the ground tiles, by cell. If it is null, there is ground on all tiles.</summary>
    public IReadOnlyDictionary<Vector3Int, string>? myTerrainTilemap
    {
        get;
        set
        {
            field = value;
            // Each tile caches which neighbours have ground, so the cache is rebuilt here. Entries
            // added later to the same dictionary go unnoticed until one of the two setters runs
            // again.
            FindNeighbors();
        }
    }

    public IReadOnlyCollection<Tile2D> baseTilemap
    {
        get => myTilemap.Values;
        set
        {
            // Throws if two tiles share a cell; the old map then stays in place.
            myTilemap = value.ToDictionary(static tile => tile.CellPosition);
            FindNeighbors();
        }
    }

    /// <summary>All tiles, by cell.</summary>
    public Dictionary<Vector2Int, Tile2D> myTilemap { get; private set; } = [];

    /// <summary>
    /// The rule is found by exact value, so a combination of flags needs a rule of its own. With a
    /// rule, an empty list of cells gives true.
    /// </summary>
    public bool CanPlaceContent(IReadOnlyList<Vector2Int> cells, Tile2DContent content)
    {
        if (myTilemapRules.GetContentRules(content) is { } rule) return cells.All(cell => CanPlace(cell, ConnectionsOf(cell, cells), rule));
        Log.Error($"There is no rule where {content} may be placed.");
        return false;
    }

    public void PlaceContent(Vector2Int cell, Tile2DContent content) => PlaceContent([cell], content);

    public void PlaceContent(IReadOnlyList<Vector2Int> cells, Tile2DContent content)
    {
        Log.Info($"Place content, type: {content}, coords: {Listed(cells)}".SetColor(new Color(0, 1, 1)));
        Change(cells, "Cant place content at coord: ", (tile, connections) =>
        {
            tile.Content |= content;
            tile.TileConnections.AddRange(connections);
        });
    }

    /// <summary>Removes content from the cells on which it was placed.</summary>
    public void RemoveContent(IReadOnlyList<Vector2Int> cells, Tile2DContent content)
    {
        Log.Info($"Remove content, type: {content}, coords: {Listed(cells)}".SetColor(new Color(1, 0, 1)));
        Change(cells, "Cant remove content at coord: ", (tile, connections) =>
        {
            tile.Content &= ~content;
            // Takes out one equal offset per connection: if two objects on the tile both continue
            // to (1, 0), one entry remains. The offsets are derived from the list of cells, so
            // removing needs the same cells as placing.
            foreach (var side in connections) tile.TileConnections.Remove(side);
        });
    }

    public bool ExistCoordInsideTilemap(Vector2Int cell) => myTilemap.ContainsKey(cell);

    public bool TilemapContainsKey(IEnumerable<Vector2Int> cells) => cells.All(myTilemap.ContainsKey);

    public bool HasContent(Vector2Int cell, Tile2DContent content) => HasContent([cell], content);

    /// <summary>Whether every cell has all of the content.</summary>
    public bool HasContent(IEnumerable<Vector2Int> cells, Tile2DContent content) =>
        cells.All(cell => Find(cell)?.Content.HasFlag(content) ?? false);

    public Tile2DContent GetContent(Vector2Int cell) => GetContent([cell]);

    /// <summary>Everything that lies on any of the cells.</summary>
    public Tile2DContent GetContent(IEnumerable<Vector2Int> cells) =>
        cells.Aggregate(Tile2DContent.Empty, (all, cell) => all | (Find(cell)?.Content ?? Tile2DContent.Empty));

    /// <summary>Offsets from a cell to those neighbouring cells that belong to the same object.</summary>
    private static IEnumerable<Vector2Int> ConnectionsOf(Vector2Int cell, IReadOnlyList<Vector2Int> cells) =>
        Tilemap2DExtentions.Around.ToList().Where(offset => cells.Contains(cell + offset));

    private static string Listed(IEnumerable<Vector2Int> cells) => cells.Select(static cell => (cell.x, cell.y)).ExtendedToString();

    private void FindNeighbors()
    {
        if (myTerrainTilemap is not { } ground) return;
        foreach (var tile in myTilemap.Values) tile.FindNeighbors(ground);
    }

    private bool CanPlace(Vector2Int cell, IEnumerable<Vector2Int> connections, Tilemap2DContentRule rule)
    {
        // One shared flag is enough to refuse: a mask of Harvestable | Floor (17) blocks a tile
        // with Floor (16), because 16 & 17 is 16.
        if (!myTilemap.TryGetValue(cell, out var tile) || (tile.Content & rule.collisionMask) != 0) return false;
        if (rule.contentRequired != 0 && (tile.Content & rule.contentRequired) == 0) return false;
        // Array.Exists is false for an empty array, so without the length check a rule with no
        // needed neighbours would refuse every tile.
        if (rule.neededNeighbors.Length > 0 && !Array.Exists(rule.neededNeighbors, n => Borders(tile, n))) return false;
        if (Array.Exists(rule.collidingNeightbors, n => Borders(tile, n))) return false;
        // If the new object covers (0, 0) and (1, 0), it continues to the Right at (0, 0). A
        // condition with Right and Up then refuses the tile if it already has a connection up and
        // holds all of otherTileContent.
        var (mine, others) = (connections.ToDirectionEnum(), tile.TileConnections.ToDirectionEnum());
        return !Array.Exists(rule.connectionCollitions, c =>
            (c.myTileDirection == 0 || (c.myTileDirection & mine) != 0)
            && (c.otherTileDirection == 0 || (c.otherTileDirection & others) != 0)
            && tile.Content.HasFlag(c.otherTileContent));
    }

    private bool Borders(Tile2D tile, Tile2DContentNeightbor asked) => asked.neighborDirection.ToList()
        .Exists(offset => ContentBeside(tile, tile.CellPosition + offset)?.HasFlag(asked.neighborContent) == true);

    /// <summary>Content of a neighbouring cell. Null if there is no ground.</summary>
    private Tile2DContent? ContentBeside(Tile2D tile, Vector2Int cell)
    {
        var content = myTilemap.GetValueOrDefault(cell)?.Content;
        if (myTerrainTilemap == null) return content;
        // Ground without a tile counts as Empty rather than null. A condition that asks for Empty
        // is therefore met wherever there is ground, since HasFlag is true for a zero flag.
        return tile.HasNeighbor(cell) ? content ?? Tile2DContent.Empty : null;
    }

    private void Change(IReadOnlyList<Vector2Int> cells, string complaint, Action<Tile2D, IEnumerable<Vector2Int>> change)
    {
        foreach (var cell in cells)
        {
            if (myTilemap.TryGetValue(cell, out var tile)) change(tile, ConnectionsOf(cell, cells));
            else Log.Error(complaint + cell);
        }
        // Raised once after the loop, so listeners see the whole object and not a half-placed one.
        OnTilemapContentUpdate.Raise();
    }

    private Tile2D? Find(Vector2Int cell)
    {
        if (myTilemap.TryGetValue(cell, out var tile)) return tile;
        Log.Error("Cant validate content at coord: " + cell);
        return null;
    }
}
