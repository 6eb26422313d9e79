namespace Fernhallow;

/// <summary>One cell: where it lies, what stands on it, and whether its area is open.</summary>
public sealed class GridTile(Vector3Int coord, Vector2 centerWorldPosition, Vector2 worldPosition, int content)
{
    /// <summary>What the cell is called in lists.</summary>
    public string Tittle => $"Coord (\t{Coord.x} \t,\t{Coord.y})";

    public Vector3Int Coord { get; } = coord;

    /// <summary>Buildings stand here.</summary>
    public Vector2 CenterWorldPosition { get; } = centerWorldPosition;

    /// <summary>The lowest corner, where visitors stand.</summary>
    public Vector2 WorldPosition { get; } = worldPosition;

    public int Content { get; set; } = content;

    public bool IsUnlocked { get; set; }

    /// <summary>Where the map goes on.</summary>
    public List<PlaceableDirection> NeighborDirections { get; } = [];

    /// <summary>Where what stands here goes on.</summary>
    public List<PlaceableDirection> TileConnections { get; } = [];

    public Vector3Int UpCoord => Coord + new Vector3Int(0, 1);

    public Vector3Int RightCoord => Coord + new Vector3Int(1, 0);

    public Vector3Int DownCoord => Coord + new Vector3Int(0, -1);

    public Vector3Int LeftCoord => Coord + new Vector3Int(-1, 0);

    /// <summary>The cell itself for anything but one single direction.</summary>
    public Vector3Int GetNeighborCoord(PlaceableDirection direction) => Coord + direction.ToOffset();

    public void AddNeighbor(PlaceableDirection direction) => NeighborDirections.Add(direction);

    public bool HasNeighbor(PlaceableDirection direction) => NeighborDirections.Contains(direction);

    public bool HasNeighbor(Vector3Int coord) => DirectionOf(coord) is { } direction && HasNeighbor(direction);

    public void RemoveNeighbor(PlaceableDirection direction) => NeighborDirections.Remove(direction);

    public void RemoveNeighbor(Vector3Int coord)
    {
        if (DirectionOf(coord) is { } direction) RemoveNeighbor(direction);
    }

    public void RemoveNeighbor(GridTile tile) => RemoveNeighbor(tile.Coord);

    /// <summary>The same cell as it was authored, closed and with nothing built on it.</summary>
    public GridTile Copy()
    {
        var copy = new GridTile(Coord, CenterWorldPosition, WorldPosition, Content);
        copy.NeighborDirections.AddRange(NeighborDirections);
        return copy;
    }

    private PlaceableDirection? DirectionOf(Vector3Int coord)
    {
        foreach (var direction in GridBuilder.Directions)
        {
            if (GetNeighborCoord(direction) == coord) return direction;
        }
        return null;
    }
}
