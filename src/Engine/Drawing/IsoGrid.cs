namespace Fernhallow.Engine;

/// <summary>
/// Isometric grid of diamond-shaped cells. Each cell is 1 world unit wide and 0.585 world units high. The x axis goes to the upper right,
/// the y axis to the upper left.
/// </summary>
public static class IsoGrid
{
    public const float CellWidth = 1;
    public const float CellHeight = 0.585f;

    /// <summary>
    /// Tolerance at the edges of a cell, as a fraction of a cell. A figure that walks to a corner may stop nearly 0.02 of a cell before the
    /// corner, and must still count as standing on the cell that begins there.
    /// </summary>
    private const float Tolerance = 0.022f;

    /// <summary>Returns the lowest point of a cell, in the world.</summary>
    public static Vector2 Corner(int x, int y) => ToWorld(x, y);

    public static Vector2 Center(int x, int y) => ToWorld(x + 0.5f, y + 0.5f);

    /// <summary>Converts a position in the grid to a position in the world. Positions between the corners are possible.</summary>
    public static Vector2 ToWorld(float x, float y) => new(0.5f * CellWidth * (x - y), 0.5f * CellHeight * (x + y));

    /// <summary>Converts a position in the world to a position in the grid.</summary>
    public static Vector2 ToGrid(Vector2 world)
    {
        var (across, up) = (world.X / CellWidth, world.Y / CellHeight);
        return new Vector2(up + across, up - across);
    }

    /// <summary>Returns the cell that contains a position in the world. The lowest corner belongs to the cell.</summary>
    public static (int X, int Y) CellAt(Vector2 world)
    {
        var at = ToGrid(world);
        return ((int)MathF.Floor(at.X + Tolerance), (int)MathF.Floor(at.Y + Tolerance));
    }
}
