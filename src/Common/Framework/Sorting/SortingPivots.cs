namespace Fernhallow;

public static class SortingPivots
{
    /// <summary>
    /// Returns the point by which an object is sorted into the drawing order, relative to the centre of the object's first cell.
    /// </summary>
    public static Vector2 Of(Vector2Int size) => (size.x, size.y) switch
    {
        (2, 1) => new Vector2(0.25f, 0.14625f),
        (1, 2) => new Vector2(-0.25f, 0.14625f),
        (2, 2) => new Vector2(0, 0.29245f),
        _ => Vector2.Zero,
    };
}
