namespace Fernhallow;

/// <summary>Marks a solid thing on the ground, such as a rock or a post. Neighbours walk around it, and don't wait where it is.</summary>
internal sealed class Obstacle : Component
{
    /// <summary>Distance between the middle of a thing and the path of a neighbour, on the ground.</summary>
    private const float PassingDistance = 0.3f;

    /// <summary>Distance between the middle of a thing and a neighbour who waits beside it, on the ground.</summary>
    private const float StandingDistance = 0.4f;

    private static readonly List<Obstacle> _all = [];
    private static readonly ResetAtRestart _reset = new(_all.Clear);

    /// <summary>Whether a neighbour who waits at this position would stand in a thing.</summary>
    internal static bool IsAt(Vector2 feet)
    {
        foreach (var thing in _all) // a loop is used here because a lambda would allocate memory for each cell of the village
        {
            if (ToGround(feet - thing.Owner.Transform.WorldPosition).Length() < StandingDistance) return true;
        }
        return false;
    }

    /// <summary>Returns the same path with small detours around all things.</summary>
    internal static List<Vector2> Avoid(Vector2 start, IEnumerable<Vector2> path)
    {
        var (route, from) = (new List<Vector2>(), start);
        foreach (var corner in path)
        {
            var to = corner;
            foreach (var thing in _all) to = Push(to, thing.Owner.Transform.WorldPosition, to - from);
            var detours = _all.Select(o => Detour(from, to, o.Owner.Transform.WorldPosition)).OfType<Vector2>();
            route.AddRange(detours.OrderBy(d => Vector2.DistanceSquared(d, from)));
            route.Add(to);
            from = to;
        }
        return route;
    }

    protected override void OnEnabled() => _all.Add(this);

    protected override void OnDisabled() => _all.Remove(this);

    /// <summary>Returns a point beside a thing if the way between two points leads through it, or else null.</summary>
    private static Vector2? Detour(Vector2 from, Vector2 to, Vector2 thing)
    {
        var (way, toThing) = (ToGround(to - from), ToGround(thing - from));
        var along = Vector2.Dot(way, toThing) / MathF.Max(way.LengthSquared(), 0.0001f);
        if (along is <= 0 or >= 1) return null;
        var nearest = Vector2.Lerp(from, to, along);
        var beside = Push(nearest, thing, to - from);
        return beside == nearest ? null : beside;
    }

    /// <summary>Moves a point away from a thing if it is too close.</summary>
    /// <param name="way">Direction of the walk. If the point is in the middle of the thing, it moves to the side of this direction.</param>
    private static Vector2 Push(Vector2 point, Vector2 thing, Vector2 way)
    {
        var away = ToGround(point - thing);
        if (away.Length() >= PassingDistance) return point;
        if (away.Length() < 0.01f)
        {
            var ahead = ToGround(way);
            away = ahead == Vector2.Zero ? Vector2.UnitX : new Vector2(-ahead.Y, ahead.X);
        }
        away *= PassingDistance / away.Length();
        return thing + away with { Y = away.Y * IsoGrid.CellHeight / IsoGrid.CellWidth };
    }

    /// <summary>Converts a distance on the screen to one on the ground, which is seen at an angle.</summary>
    private static Vector2 ToGround(Vector2 distance) => distance with { Y = distance.Y * IsoGrid.CellWidth / IsoGrid.CellHeight };
}
