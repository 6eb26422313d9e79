namespace Fernhallow;

/// <summary>
/// Finds paths on a grid of open (1) and blocked (0) cells. A path goes from cell to adjacent cell, with as few turns as possible.
/// </summary>
/// <param name="extraCost">Returns the extra cost of a cell, counted in steps. Such a cell is used only if the path around it would be
/// longer.</param>
public sealed class GridPathFinder(ushort[,] grid, Func<int, int, float>? extraCost = null)
{
    private const int MostExamined = 2000;
    private const float TurnPenalty = 0.5f;

    private static readonly (int X, int Y)[] _steps = [(0, -1), (1, 0), (0, 1), (-1, 0)];

    /// <summary>Returns the cells of the path, including both ends. Empty if there is no path, or none within the search limit.</summary>
    public List<(int X, int Y)> FindPath((int X, int Y) start, (int X, int Y) end)
    {
        if (!IsOpen(start) || !IsOpen(end)) return [];
        // Each cell is examined separately for each direction from which a path can enter it. With only one path for each cell, a path that
        // needs fewer turns later could be dropped too early.
        var open = new PriorityQueue<(int X, int Y, int Step), float>();
        var cost = new Dictionary<(int X, int Y, int Step), float> { [(start.X, start.Y, -1)] = 0 };
        var from = new Dictionary<(int X, int Y, int Step), (int X, int Y, int Step)>();
        open.Enqueue((start.X, start.Y, -1), 0);
        var examined = new HashSet<(int, int)>();
        while (open.TryDequeue(out var at, out _))
        {
            if ((at.X, at.Y) == end) return Trace(from, at);
            examined.Add((at.X, at.Y));
            if (examined.Count > MostExamined) return [];
            for (var step = 0; step < _steps.Length; step++)
            {
                var next = (X: at.X + _steps[step].X, Y: at.Y + _steps[step].Y);
                if (!IsOpen(next)) continue;
                var sum = cost[at] + 1 + (at.Step >= 0 && at.Step != step ? TurnPenalty : 0)
                    + (extraCost?.Invoke(next.X, next.Y) ?? 0);
                var node = (next.X, next.Y, step);
                if (cost.TryGetValue(node, out var known) && known <= sum) continue;
                (cost[node], from[node]) = (sum, at);
                open.Enqueue(node, sum + Math.Abs(next.X - end.X) + Math.Abs(next.Y - end.Y));
            }
        }
        return [];
    }

    private bool IsOpen((int X, int Y) cell) =>
        cell.X >= 0 && cell.Y >= 0 && cell.X < grid.GetLength(0) && cell.Y < grid.GetLength(1) && grid[cell.X, cell.Y] != 0;

    private static List<(int X, int Y)> Trace(
        Dictionary<(int X, int Y, int Step), (int X, int Y, int Step)> from, (int X, int Y, int Step) end)
    {
        var path = new List<(int X, int Y)> { (end.X, end.Y) };
        while (from.TryGetValue(end, out end)) path.Add((end.X, end.Y));
        path.Reverse();
        return path;
    }
}
