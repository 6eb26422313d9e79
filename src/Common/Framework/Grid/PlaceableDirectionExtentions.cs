namespace Fernhallow;

/// <summary>Converts directions to steps on the grid and back.</summary>
public static class PlaceableDirectionExtentions
{
    /// <summary>Returns the step for a single direction. Returns zero for combined directions.</summary>
    public static Vector3Int ToOffset(this PlaceableDirection direction) => direction switch
    {
        PlaceableDirection.Up => new Vector3Int(0, 1),
        PlaceableDirection.Right => new Vector3Int(1, 0),
        PlaceableDirection.Down => new Vector3Int(0, -1),
        PlaceableDirection.Left => new Vector3Int(-1, 0),
        _ => default,
    };

    public static List<Vector3Int> ToList(this PlaceableDirection direction) =>
        [.. GridBuilder.Directions.Where(d => (direction & d) != 0).Select(static d => d.ToOffset())];

    public static PlaceableDirection ToDirectionEnum(this IReadOnlyCollection<Vector3Int> offsets)
    {
        PlaceableDirection all = 0;
        foreach (var direction in GridBuilder.Directions)
        {
            if (offsets.Contains(direction.ToOffset())) all |= direction;
        }
        return all;
    }
}
