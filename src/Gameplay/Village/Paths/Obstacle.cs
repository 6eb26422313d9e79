namespace Fernhallow;

/// <summary>Marks an object on the ground, such as a rock or a post, that neighbours walk around. They never wait at its place.</summary>
internal sealed class Obstacle : Component
{
    /// <summary>Distance between the middle of an obstacle and the path of a neighbour, on the ground.</summary>
    private const float PassingDistance = 0.3f;

    /// <summary>Distance between the middle of an obstacle and a neighbour who waits beside it, on the ground.</summary>
    private const float StandingDistance = 0.4f;

    private static readonly List<Obstacle> _all = [];
    private static readonly ResetAtRestart _reset = new(_all.Clear);

    /// <summary>Whether a neighbour who waits at this position would stand in an obstacle.</summary>
    internal static bool IsAt(Vector2 feet)
    {
        foreach (var obstacle in _all) // a loop is used here because a lambda would allocate memory for each cell of the village
        {
            if (ToGround(feet - obstacle.Owner.Transform.WorldPosition).Length() < StandingDistance) return true;
        }
        return false;
    }

    /// <summary>Returns the same path with small detours around all obstacles.</summary>
    internal static List<Vector2> Avoid(Vector2 start, IEnumerable<Vector2> path)
    {
        var (route, from) = (new List<Vector2>(), start);
        foreach (var corner in path)
        {
            var to = corner;
            foreach (var obstacle in _all) to = Push(to, obstacle.Owner.Transform.WorldPosition, to - from);
            var detours = _all.Select(o => Detour(from, to, o.Owner.Transform.WorldPosition)).OfType<Vector2>();
            route.AddRange(detours.OrderBy(d => Vector2.DistanceSquared(d, from)));
            route.Add(to);
            from = to;
        }
        return route;
    }

    protected override void OnEnabled() => _all.Add(this);

    protected override void OnDisabled() => _all.Remove(this);

    /// <summary>Returns a point beside an obstacle if the way between two points leads through it, or else null.</summary>
    private static Vector2? Detour(Vector2 from, Vector2 to, Vector2 obstacle)
    {
        var (way, toObstacle) = (ToGround(to - from), ToGround(obstacle - from));
        var along = Vector2.Dot(way, toObstacle) / MathF.Max(way.LengthSquared(), 0.0001f);
        if (along is <= 0 or >= 1) return null;
        var nearest = Vector2.Lerp(from, to, along);
        var beside = Push(nearest, obstacle, to - from);
        return beside == nearest ? null : beside;
    }

    /// <summary>Moves a point away from an obstacle if it is too close.</summary>
    /// <param name="way">Direction of the walk. A point in the middle of the obstacle moves to the side of this direction.</param>
    private static Vector2 Push(Vector2 point, Vector2 obstacle, Vector2 way)
    {
        var away = ToGround(point - obstacle);
        if (away.Length() >= PassingDistance) return point;
        if (away.Length() < 0.01f)
        {
            var ahead = ToGround(way);
            away = ahead == Vector2.Zero ? Vector2.UnitX : new Vector2(-ahead.Y, ahead.X);
        }
        away *= PassingDistance / away.Length();
        return obstacle + away with { Y = away.Y * IsoGrid.CellHeight / IsoGrid.CellWidth };
    }

    /// <summary>Converts a distance on the screen to one on the ground, which is seen at an angle.</summary>
    private static Vector2 ToGround(Vector2 distance) => distance with { Y = distance.Y * IsoGrid.CellWidth / IsoGrid.CellHeight };
}
