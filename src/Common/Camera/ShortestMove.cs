namespace Fernhallow;

/// <summary>How something comes out from under what hides it.</summary>
internal static class ShortestMove
{
    /// <param name="margin">Between it and what hid it.</param>
    /// <param name="limit">What is left of a way where it can't be gone whole.</param>
    /// <returns>The shortest way, nothing where it is free already; null where it is hidden everywhere.</returns>
    internal static Vector2? IntoView(RectF target, RectF[] obstacles, float margin, Func<Vector2, Vector2> limit)
    {
        // The shortest way ends at an edge of what hides it.
        float[] across =
            [0, .. obstacles.Select(h => h.Min.X - margin - target.Max.X), .. obstacles.Select(h => h.Max.X + margin - target.Min.X)];
        float[] up =
            [0, .. obstacles.Select(h => h.Min.Y - margin - target.Max.Y), .. obstacles.Select(h => h.Max.Y + margin - target.Min.Y)];
        Vector2? shortest = null;
        foreach (var x in across)
        {
            foreach (var y in up)
            {
                var way = limit(new Vector2(x, y));
                if (way.LengthSquared() >= (shortest?.LengthSquared() ?? float.PositiveInfinity)) continue;
                if (!Array.Exists(obstacles, h => h.Intersects(new RectF(target.Min + way, target.Max + way)))) shortest = way;
            }
        }
        return shortest;
    }
}
