namespace Fernhallow;

/// <summary>What can lie on a tile, also several things at once.</summary>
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
    public Vector2Int CellPosition { get; } = cell;

    public Tile2DContent Content { get; internal set; } = content;

    /// <summary>Sides on which things that lie here go on, one entry for each thing.</summary>
    public List<Tile2D_Direction> TileConnections { get; } = [];
}
