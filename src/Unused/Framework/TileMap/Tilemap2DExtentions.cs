namespace Fernhallow;

/// <summary>Converts directions to steps between neighbouring cells, and back.</summary>
public static class Tilemap2DExtentions
{
    private static readonly (Tile2D_Direction Side, Vector2Int Offset)[] _sides =
    [
        (Tile2D_Direction.Up, new(0, 1)), (Tile2D_Direction.Right, new(1, 0)),
        (Tile2D_Direction.Down, new(0, -1)), (Tile2D_Direction.Left, new(-1, 0)),
    ];

    internal const Tile2D_Direction Around = Tile2D_Direction.Up | Tile2D_Direction.Right | Tile2D_Direction.Down | Tile2D_Direction.Left;

    public static List<Vector2Int> ToList(this Tile2D_Direction directions) =>
        [.. _sides.Where(side => directions.HasFlag(side.Side)).Select(static side => side.Offset)];

    /// <summary>Converts steps to directions. Steps that are longer than one cell are ignored.</summary>
    public static Tile2D_Direction ToDirectionEnum(this IEnumerable<Vector2Int> offsets) =>
        offsets.Aggregate(Tile2D_Direction.Empty, static (all, offset) => all | Array.Find(_sides, side => side.Offset == offset).Side);
}
