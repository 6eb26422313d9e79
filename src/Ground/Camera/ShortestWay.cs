namespace Fernhallow;

/// <summary>How something comes out from under what hides it.</summary>
internal static class ShortestWay
{
    /// <param name="air">Between it and what hid it.</param>
    /// <param name="free">What is left of a way where it can't be gone whole.</param>
    /// <returns>The shortest way, nothing where it is free already; null where it is hidden everywhere.</returns>
    internal static Vector2? Out(Box thing, Box[] hidden, float air, Func<Vector2, Vector2> free)
    {
        // The shortest way ends at an edge of what hides it.
        float[] across = [0, .. hidden.Select(h => h.Min.X - air - thing.Max.X), .. hidden.Select(h => h.Max.X + air - thing.Min.X)];
        float[] up = [0, .. hidden.Select(h => h.Min.Y - air - thing.Max.Y), .. hidden.Select(h => h.Max.Y + air - thing.Min.Y)];
        Vector2? shortest = null;
        foreach (var x in across)
        {
            foreach (var y in up)
            {
                var way = free(new Vector2(x, y));
                if (way.LengthSquared() >= (shortest?.LengthSquared() ?? float.PositiveInfinity)) continue;
                if (!Array.Exists(hidden, h => h.Meets(new Box(thing.Min + way, thing.Max + way)))) shortest = way;
            }
        }
        return shortest;
    }
}
