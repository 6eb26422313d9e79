namespace Fernhallow;

/// <summary>Directions as steps to the next cell, and back.</summary>
public static class Tilemap2DExtentions
{
    private static readonly (Tile2D_Direction Side, Vector2Int Way)[] _sides =
    [
        (Tile2D_Direction.Up, new(0, 1)), (Tile2D_Direction.Right, new(1, 0)),
        (Tile2D_Direction.Down, new(0, -1)), (Tile2D_Direction.Left, new(-1, 0)),
    ];

    internal const Tile2D_Direction Around = Tile2D_Direction.Up | Tile2D_Direction.Right | Tile2D_Direction.Down | Tile2D_Direction.Left;

    public static List<Vector2Int> ToList(this Tile2D_Direction directions) =>
        [.. _sides.Where(side => directions.HasFlag(side.Side)).Select(static side => side.Way)];

    /// <summary>Leaves out what leads further than to the next cell.</summary>
    public static Tile2D_Direction ToDirectionEnum(this IEnumerable<Vector2Int> ways) =>
        ways.Aggregate(Tile2D_Direction.Empty, static (all, way) => all | Array.Find(_sides, side => side.Way == way).Side);
}
