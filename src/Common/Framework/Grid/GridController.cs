namespace Fernhallow;

/// <summary>The grid of the village: what is on each cell, where an object can be placed, and where a cell is in the world.</summary>
public sealed class GridController : Component
{
    private static readonly PlaceableDirection[] _connections = [
        PlaceableDirection.Up, PlaceableDirection.Down, PlaceableDirection.Left, PlaceableDirection.Right];

    private readonly Dictionary<Vector3Int, GridTile> _myTilemap = [];
    private readonly Dictionary<string, GridArea> _gridAreasDictionary = [];
    private bool _isInitialized;

    /// <summary>The grid of the scene. It is initialised on first access.</summary>
    public static GridController Instance
    {
        get
        {
            var grid = Scenes.The<GridController>() ?? throw new InvalidOperationException("The scene has no grid.");
            if (!grid._isInitialized) grid.Initialize();
            return grid;
        }
    }

    /// <summary>All areas, in the order in which the player unlocks them.</summary>
    public List<GridArea> GridAreas { get; init; } = [];

    /// <summary>Origin of the cells. By default the grid's own object.</summary>
    public Transform GridRef { get => field ??= Owner.Transform; init; } = null!;

    public PlaceableRules PlacingRules { get; init; } = PlaceableRules.Village;

    public IReadOnlyDictionary<string, GridArea> GridAreasDictionary => _gridAreasDictionary;

    /// <summary>All cells of the map. By default copies of the cells of all areas, so that the areas keep the authored state.</summary>
    public GridTile[] BaseTilemap
    {
        get => field ??= [.. GridAreas.SelectMany(static a => a.MyAreaGridTiles).Select(static t => t.Copy())];
        init;
    } = null!;

    /// <summary>All cells with their current content.</summary>
    public IReadOnlyDictionary<Vector3Int, GridTile> MyTilemap => Tiles;

    public void Initialize()
    {
        _isInitialized = true;
        Listen(() => GridArea.OnAreaUnlockedStateUpdate += OnAreaUnlockedStateChange,
            () => GridArea.OnAreaUnlockedStateUpdate -= OnAreaUnlockedStateChange);
        _gridAreasDictionary.Clear();
        foreach (var area in GridAreas)
        {
            if (area.IsInitialized) OnAreaUnlockedStateChange(area);
            else area.OnFinishInitialization += OnAreaUnlockedStateChange;
            _gridAreasDictionary.Add(area.Id, area);
        }
    }

    public void OnAreaUnlockedStateChange(GridArea area)
    {
        if (!area.IsUnlocked) return;
        foreach (var tile in area.MyAreaGridTiles)
        {
            if (MyTilemap.TryGetValue(tile.Coord, out var now)) now.IsUnlocked = true;
        }
    }

    public GridArea GetGridAreaById(string areaId) => _gridAreasDictionary[areaId];

    public bool CanPlaceContent(Vector3Int originCoord, Vector2Int size, int content) =>
        CanPlaceContent(originCoord, new Vector3Int(size.x, size.y, 1), content);

    public bool CanPlaceContent(Vector3Int originCoord, Vector3Int size, int content)
    {
        var rule = RuleFor(content);
        for (var i = 0; i < size.x; i++)
        {
            for (var j = 0; j < size.y; j++)
            {
                for (var k = 0; k < size.z; k++)
                {
                    if (!Fits(originCoord + new Vector3Int(i, j, k), rule)) return false;
                }
            }
        }
        return true;
    }

    public bool CanPlaceContent(IEnumerable<Vector3Int> coords, int content)
    {
        var rule = RuleFor(content);
        return coords.All(c => Fits(c, rule));
    }

    public bool CanPlaceContent(Vector3Int coord, int content) => Fits(coord, RuleFor(content));

    public static Vector3Int[] GetCoordsFromSize(Vector3Int originCoord, Vector2Int size) =>
        GetCoordsFromSize(originCoord, new Vector3Int(size.x, size.y, 1));

    public static Vector3Int[] GetCoordsFromSize(Vector3Int originCoord, Vector3Int size)
    {
        if (size.x <= 0 || size.y <= 0 || size.z <= 0) return [];
        var coords = new Vector3Int[size.x * size.y * size.z];
        for (var i = 0; i < coords.Length; i++)
        {
            coords[i] = originCoord + new Vector3Int(i / (size.y * size.z), i / size.z % size.y, i % size.z);
        }
        return coords;
    }

    public void PlaceContent(IReadOnlyCollection<Vector3Int> coords, int content)
    {
        foreach (var coord in coords) PlaceContent(coord, content, GetConnectionsForCoord(coord, coords));
    }

    /// <param name="connections">Directions in which the same object continues on the next cell.</param>
    public void PlaceContent(Vector3Int coord, int content, List<PlaceableDirection>? connections = null)
    {
        if (!MyTilemap.TryGetValue(coord, out var tile))
        {
            Log.Error("Cant place content at coord: " + coord);
            return;
        }
        tile.Content |= content;
        if (connections != null) tile.TileConnections.AddRange(connections);
    }

    public void RemoveContent(IReadOnlyCollection<Vector3Int> coords, int content)
    {
        foreach (var coord in coords) RemoveContent(coord, content, GetConnectionsForCoord(coord, coords));
    }

    /// <summary>
    /// Removes content from a cell. The content is a bit, so one call is enough even if the content was placed several times.
    /// </summary>
    public void RemoveContent(Vector3Int coord, int content, List<PlaceableDirection>? connections = null)
    {
        if (!MyTilemap.TryGetValue(coord, out var tile))
        {
            Log.Error("Cant remove content at coord: " + coord);
            return;
        }
        tile.Content &= ~content;
        foreach (var direction in connections ?? []) tile.TileConnections.Remove(direction);
    }

    /// <summary>Returns the directions in which a footprint continues from one of its cells.</summary>
    public static List<PlaceableDirection> GetConnectionsForCoord(Vector3Int coord, IReadOnlyCollection<Vector3Int> coords)
    {
        var found = new List<PlaceableDirection>();
        if (coords.Count < 2) return found;
        foreach (var direction in _connections)
        {
            if (ExistInsideCoords(coord + direction.ToOffset(), coords)) found.Add(direction);
        }
        return found;
    }

    public static bool ExistInsideCoords(Vector3Int targetCoord, IReadOnlyCollection<Vector3Int> allCoords) =>
        allCoords.Contains(targetCoord);

    /// <summary>
    /// Returns one of the nearest cells. If several distances are nearly equal, chance decides. The list must not be empty.
    /// </summary>
    public static Vector3Int GetClosestCoord(Vector3Int targetCoord, IReadOnlyList<Vector3Int> coordsToCheck)
    {
        var (best, closest) = (default(Vector3Int), float.MaxValue);
        foreach (var coord in coordsToCheck)
        {
            var offset = coord - targetCoord;
            var distance = MathF.Sqrt(offset.x * offset.x + offset.y * offset.y + offset.z * offset.z);
            if (MathF.Abs(distance - closest) < 1 && Dice.Unit() > 0.5f || distance >= closest) continue;
            (best, closest) = (coord, distance);
        }
        return best;
    }

    /// <summary>
    /// Returns all cells on which an object of this size could be placed, or null if there is none. Each result is the cell with the lowest
    /// coordinates that the object would cover.
    /// </summary>
    public Vector3Int[]? GetAvailableCoordsForContent(Vector2Int contentSize, int content, IEnumerable<Vector3Int>? coordsToCheck = null)
    {
        var found = new List<Vector3Int>();
        foreach (var coord in coordsToCheck ?? MyTilemap.Keys)
        {
            if (CanPlaceContent(coord, contentSize, content)) found.Add(coord);
        }
        return found.Count > 0 ? [.. found] : null;
    }

    public Vector2 GetCoordToCenterWorldPosition(Vector3Int coord) => MyTilemap[coord].CenterWorldPosition;

    public Vector2 GetCoordToWorldPosition(Vector3Int coord) => MyTilemap[coord].WorldPosition;

    /// <summary>Returns the cell at a position in the world, even if the village has no such cell.</summary>
    public static Vector3Int GetWorldPositionToCoord(Vector2 worldPosition)
    {
        var (x, y) = IsoGrid.CellAt(Scenes.The<GridController>()?.GridRef.ToLocal(worldPosition) ?? worldPosition);
        return new Vector3Int(x, y);
    }

    private Dictionary<Vector3Int, GridTile> Tiles
    {
        get
        {
            if (_myTilemap.Count == 0)
            {
                foreach (var tile in BaseTilemap) _myTilemap.Add(tile.Coord, tile);
            }
            return _myTilemap;
        }
    }

    private PlaceableContentRules? RuleFor(int content)
    {
        var rule = PlacingRules.GetContentRules(content);
        if (rule == null) Log.Error($"There is no placing rule for content {content}, so it can't be placed.");
        return rule;
    }

    private bool Fits(Vector3Int coord, PlaceableContentRules? rule) =>
        rule != null && Tiles.TryGetValue(coord, out var tile) && tile.IsUnlocked
        && (tile.Content & rule.collisionMask) == 0
        && (rule.contentRequired == 0 || (tile.Content & rule.contentRequired) != 0);
}
