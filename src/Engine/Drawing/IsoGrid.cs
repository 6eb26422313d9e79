namespace Fernhallow.Engine;

/// <summary>A diamond grid: x goes to the upper right, y to the upper left. A cell is 1 wide and 0.585 high.</summary>
public static class IsoGrid
{
    public const float CellWidth = 1;
    public const float CellHeight = 0.585f;

    /// <summary>
    /// Of a cell. Who walks to a corner stops up to 0.01 beside it, which is nearly 0.02 of a cell when both halves add up, and still
    /// stands on the cell that begins there.
    /// </summary>
    private const float Tolerance = 0.022f;

    /// <summary>The lowest point of a cell.</summary>
    public static Vector2 Corner(int x, int y) => ToWorld(x, y);

    public static Vector2 Center(int x, int y) => ToWorld(x + 0.5f, y + 0.5f);

    /// <summary>The point of the world for a point of the grid, also between corners.</summary>
    public static Vector2 ToWorld(float x, float y) => new(0.5f * CellWidth * (x - y), 0.5f * CellHeight * (x + y));

    /// <summary>The point of the grid under a point of the world.</summary>
    public static Vector2 ToGrid(Vector2 world)
    {
        var (across, up) = (world.X / CellWidth, world.Y / CellHeight);
        return new Vector2(up + across, up - across);
    }

    /// <summary>The cell that holds a point of the world; its lowest corner belongs to it.</summary>
    public static (int X, int Y) CellAt(Vector2 world)
    {
        var at = ToGrid(world);
        return ((int)MathF.Floor(at.X + Tolerance), (int)MathF.Floor(at.Y + Tolerance));
    }
}
