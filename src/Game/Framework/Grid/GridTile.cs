namespace Fernhallow.Framework;

/// <summary>One cell: where it lies, what stands on it, and whether its area is open.</summary>
public sealed class GridTile(Vector3Int coord, int content)
{
    public Vector3Int Coord { get; } = coord;

    /// <summary>Buildings stand here.</summary>
    public Vector2 CenterWorldPosition { get; } = IsoGrid.Center(coord.x, coord.y);

    /// <summary>The lowest corner, where visitors stand.</summary>
    public Vector2 WorldPosition { get; } = IsoGrid.Corner(coord.x, coord.y);

    public int Content { get; set; } = content;

    public bool IsUnlocked { get; set; }

    public Vector3Int GetNeighborCoord(PlaceableDirection direction) => direction switch
    {
        PlaceableDirection.Down => Coord + new Vector3Int(0, -1),
        PlaceableDirection.Left => Coord + new Vector3Int(-1, 0),
        PlaceableDirection.Up => Coord + new Vector3Int(0, 1),
        PlaceableDirection.Right => Coord + new Vector3Int(1, 0),
        _ => Coord,
    };

    public GridTile Copy() => new(Coord, Content);
}
