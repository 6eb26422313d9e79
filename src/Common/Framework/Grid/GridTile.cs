namespace Fernhallow;

/// <summary>One cell of the grid: its position, what is on it, and whether its area is unlocked.</summary>
public sealed class GridTile(Vector3Int coord, Vector2 centerWorldPosition, Vector2 worldPosition, int content)
{
    /// <summary>Name of the cell in lists.</summary>
    public string Tittle => $"Coord (\t{Coord.x} \t,\t{Coord.y})";

    public Vector3Int Coord { get; } = coord;

    /// <summary>Centre of the cell, where buildings stand.</summary>
    public Vector2 CenterWorldPosition { get; } = centerWorldPosition;

    /// <summary>Lowest corner of the cell, where visitors stand.</summary>
    public Vector2 WorldPosition { get; } = worldPosition;

    public int Content { get; set; } = content;

    public bool IsUnlocked { get; set; }

    /// <summary>Directions in which the map has a next cell.</summary>
    public List<PlaceableDirection> NeighborDirections { get; } = [];

    /// <summary>Directions in which the object on this cell continues on the next cell.</summary>
    public List<PlaceableDirection> TileConnections { get; } = [];

    public Vector3Int UpCoord => Coord + new Vector3Int(0, 1);

    public Vector3Int RightCoord => Coord + new Vector3Int(1, 0);

    public Vector3Int DownCoord => Coord + new Vector3Int(0, -1);

    public Vector3Int LeftCoord => Coord + new Vector3Int(-1, 0);

    /// <summary>Returns the next cell in a single direction. Returns this cell for combined directions.</summary>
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

    /// <summary>Copies the authored cell. The copy is locked and has no buildings.</summary>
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
