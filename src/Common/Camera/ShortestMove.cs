namespace Fernhallow;

/// <summary>Calculates how far a covered rectangle must move to become visible.</summary>
internal static class ShortestMove
{
    /// <param name="margin">Distance to keep from the obstacles.</param>
    /// <param name="limit">Shortens a move to the part that is possible, for example at the edge of the map.</param>
    /// <returns>The shortest move. Zero if the target is visible already; null if every position is covered.</returns>
    internal static Vector2? IntoView(RectF target, RectF[] obstacles, float margin, Func<Vector2, Vector2> limit)
    {
        // Only moves to the edge of an obstacle are tried, because the shortest possible move is one of them.
        float[] across =
            [0, .. obstacles.Select(h => h.Min.X - margin - target.Max.X), .. obstacles.Select(h => h.Max.X + margin - target.Min.X)];
        float[] up =
            [0, .. obstacles.Select(h => h.Min.Y - margin - target.Max.Y), .. obstacles.Select(h => h.Max.Y + margin - target.Min.Y)];
        Vector2? shortest = null;
        foreach (var x in across)
        {
            foreach (var y in up)
            {
                var move = limit(new Vector2(x, y));
                if (move.LengthSquared() >= (shortest?.LengthSquared() ?? float.PositiveInfinity)) continue;
                if (!Array.Exists(obstacles, h => h.Intersects(new RectF(target.Min + move, target.Max + move)))) shortest = move;
            }
        }
        return shortest;
    }
}
