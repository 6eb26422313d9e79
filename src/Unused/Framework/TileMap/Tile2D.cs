namespace Fernhallow;

/// <summary>Kinds of content on a tile. A tile can have several at once.</summary>
[Flags]
public enum Tile2DContent
{
    Empty = 0,
    Harvestable = 1,
    Forniture = 2,
    FenceUpHor = 4,
    FenceUpVer = 8,
    Floor = 16,
    FenceDownHor = 32,
    FenceDownVer = 64,
    Water = 128,
    Building = 256,
    WallDecoration = 512,
    Wall = 1024,
    WallDecorationUp = 2048,
    WallDecorationRight = 4096,
    CantPlaceFloor = Harvestable | Floor,
    TileHasFences = Harvestable | Forniture | Floor | Building,
    CantPlaceFornitureOrCharacter = Harvestable | Forniture | Water | Building,
}

/// <summary>Sides of a tile.</summary>
[Flags]
public enum Tile2D_Direction
{
    Empty = 0,
    Up = 1,
    Right = 2,
    Down = 4,
    Left = 8,
}

/// <summary>One cell of a <see cref="Tilemap2D"/>.</summary>
public sealed class Tile2D(Vector2Int cell, Tile2DContent content = Tile2DContent.Empty)
{
    private Vector2Int[] _neighbors = [];

    /// <summary>Name of the cell in lists.</summary>
    public string Tittle => $"Coord (\t{CellPosition.x} \t,\t{CellPosition.y})";

    public Vector2Int CellPosition { get; } = cell;

    public Tile2DContent Content { get; internal set; } = content;

    /// <summary>For each object on this tile, the offsets to the neighbouring cells that the object also covers.</summary>
    public List<Vector2Int> TileConnections { get; } = [];

    public Vector2Int UpCellPosition => CellPosition + new Vector2Int(0, 1);

    public Vector2Int RightCellPosition => CellPosition + new Vector2Int(1, 0);

    public Vector2Int DownCellPosition => CellPosition + new Vector2Int(0, -1);

    public Vector2Int LeftCellPosition => CellPosition + new Vector2Int(-1, 0);

    public bool HasUpNeighbor => HasNeighbor(UpCellPosition);

    public bool HasRightNeighbor => HasNeighbor(RightCellPosition);

    public bool HasDownNeighbor => HasNeighbor(DownCellPosition);

    public bool HasLeftNeighbor => HasNeighbor(LeftCellPosition);

    /// <summary>Finds out on which neighbouring cells there is ground.</summary>
    /// <param name="terrain">Names of the ground tiles, by cell.</param>
    public void FindNeighbors(IReadOnlyDictionary<Vector3Int, string> terrain) => _neighbors = Array.FindAll(
        [UpCellPosition, RightCellPosition, DownCellPosition, LeftCellPosition], c => terrain.ContainsKey(new Vector3Int(c.x, c.y)));

    internal bool HasNeighbor(Vector2Int cell) => _neighbors.Contains(cell);
}
