/*
 * Computes wire shapes as plain lines, without state or drawing; AdvancedDebug and AdvancedGizmos
 * pass the results to DebugLines. For a shape with an axis, Side and Cross build two vectors at
 * right angles to the axis and to each other, and circles, arcs and edges are sums of these.
 * Normalise returns zero for a zero axis, so such a shape collapses to a point instead of yielding
 * NaN. Methods with yield compute their lines only while the caller enumerates them.
 */
namespace Fernhallow;

/// <summary>Calculates the lines of wireframe shapes.</summary>
internal static class WireShapes
{
    private const int ArcSteps = 25;

    internal static IEnumerable<WireLine> Point(Vector3 position, float scale)
    {
        foreach (var axis in (Vector3[])[Vector3.UnitY, Vector3.UnitX, Vector3.UnitZ])
        {
            yield return new WireLine(position + axis * scale / 2, position - axis * scale / 2);
        }
    }

    internal static IEnumerable<WireLine> Bounds(Vector3 center, Vector3 extents) =>
        Cube(p => center + p * extents);

    internal static IEnumerable<WireLine> LocalCube(Matrix4x4 toWorld, Vector3 size, Vector3 center) =>
        Cube(p => Vector3.Transform(center + p * size / 2, toWorld));

    internal static IEnumerable<WireLine> Circle(Vector3 position, Vector3 up, float radius)
    {
        var u = Normalise(up) * radius;
        var f = Side(u);
        var r = Cross(u) * radius;
        var last = position + r;
        // The step at 0 degrees gives a line without length at position + r, and the step at 360
        // closes the ring. That makes 91 lines.
        for (var degrees = 0; degrees <= 360; degrees += 4)
        {
            var angle = degrees * MathF.PI / 180;
            var next = position + r * MathF.Cos(angle) + f * MathF.Sin(angle);
            yield return new WireLine(last, next);
            last = next;
        }
    }

    internal static IEnumerable<WireLine> WireSphere(Vector3 position, float radius)
    {
        // One ring each in the YZ, XZ and XY plane. The loop below starts at 10 degrees because
        // last already holds the point for 0, so each ring has 36 lines.
        Func<float, float, Vector3>[] rings = [(s, c) => new(0, s, c), (s, c) => new(c, 0, s), (s, c) => new(c, s, 0)];
        foreach (var ring in rings)
        {
            var last = position + ring(0, 1) * radius;
            for (var degrees = 10; degrees <= 360; degrees += 10)
            {
                var (sine, cosine) = MathF.SinCos(degrees * MathF.PI / 180);
                var next = position + ring(sine, cosine) * radius;
                yield return new WireLine(last, next);
                last = next;
            }
        }
    }

    internal static IEnumerable<WireLine> CylinderSides(Vector3 start, Vector3 end, float radius)
    {
        var u = Normalise(end - start) * radius;
        var f = Side(u);
        var r = Cross(u) * radius;
        foreach (var side in (Vector3[])[r, -r, f, -f]) yield return new WireLine(start + side, end + side);
        foreach (var side in (Vector3[])[r, f])
        {
            yield return new WireLine(start - side, start + side);
            yield return new WireLine(end - side, end + side);
        }
    }

    internal static IEnumerable<WireLine> CylinderRings(Vector3 start, Vector3 end, float radius)
    {
        var up = end - start;
        return [.. Circle(start, up, radius), .. Circle(end, -up, radius), .. Circle((start + end) / 2, up, radius)];
    }

    /// <summary>Four edges of a cone, from the apex to the base.</summary>
    internal static IEnumerable<WireLine> ConeSides(Vector3 apex, Vector3 direction, float angle)
    {
        var (u, r, reach, _) = Cone(direction, angle);
        foreach (var side in (Vector3[])[u, -u, r, -r])
        {
            yield return new WireLine(apex, apex + Normalise(Slerp(direction, side, angle / 90)) * reach);
        }
    }

    /// <summary>
    /// An edge multiplied by its reach ends in the plane of the base, so the difference to
    /// direction is purely the radius. For a height of 2 and 45 degrees the base ring has radius 2
    /// and the ring halfway has radius 1.
    /// </summary>
    internal static IEnumerable<WireLine> ConeRings(Vector3 apex, Vector3 direction, float angle)
    {
        var (_, _, reach, edge) = Cone(direction, angle);
        return
        [
            .. Circle(apex + direction, direction, (direction - edge * reach).Length()),
            .. Circle(apex + direction / 2, direction, (direction / 2 - edge * reach / 2).Length()),
        ];
    }

    internal static IEnumerable<WireLine> CapsuleSides(Vector3 start, Vector3 end, float radius)
    {
        var (u, f, r, s, e) = Capsule(start, end, radius);
        foreach (var side in (Vector3[])[r, -r, f, -f]) yield return new WireLine(s + side, e + side);
        foreach (var side in (Vector3[])[r, -r, f, -f])
        {
            foreach (var line in Arc(s, side, -u)) yield return line;
            foreach (var line in Arc(e, side, u)) yield return line;
        }
    }

    internal static IEnumerable<WireLine> CapsuleRings(Vector3 start, Vector3 end, float radius)
    {
        var (u, _, _, s, e) = Capsule(start, end, radius);
        return [.. Circle(s, u, radius), .. Circle(e, -u, radius)];
    }

    /// <summary>
    /// Uses only one of the two side vectors, so the outline lies in a single plane: two long lines
    /// and four quarter arcs.
    /// </summary>
    internal static IEnumerable<WireLine> Capsule2D(Vector3 start, Vector3 end, float radius)
    {
        var (u, _, r, s, e) = Capsule(start, end, radius);
        foreach (var side in (Vector3[])[r, -r]) yield return new WireLine(s + side, e + side);
        foreach (var side in (Vector3[])[r, -r])
        {
            foreach (var line in Arc(s, side, -u)) yield return line;
            foreach (var line in Arc(e, side, u)) yield return line;
        }
    }

    /// <summary>
    /// Vector3.Normalize would divide by zero for a zero vector and return NaN. Here very short
    /// vectors become zero, which the other methods rely on.
    /// </summary>
    internal static Vector3 Normalise(Vector3 v) => v.Length() > 0.00001f ? v / v.Length() : Vector3.Zero;

    /// <summary>A vector of the same length at a right angle to the given one.</summary>
    internal static Vector3 Side(Vector3 v)
    {
        if (v == Vector3.Zero) return v;
        // The helper must not be nearly parallel to v, or the cross product would almost vanish.
        // (2, 0, 0) uses Y and gives (0, 0, 2), while (0, 2, 0) uses Z and gives (2, 0, 0).
        var helper = MathF.Abs(v.Y) > 0.9f * v.Length() ? Vector3.UnitZ : Vector3.UnitY;
        return Normalise(Vector3.Cross(v, helper)) * v.Length();
    }

    /// <summary>
    /// The result has length 1, or 0 for a zero vector, unlike that of Side, which keeps the
    /// length. Callers multiply it by the length they need.
    /// </summary>
    internal static Vector3 Cross(Vector3 v) => Normalise(Vector3.Cross(v, Side(v)));

    /// <summary>
    /// Turns the direction by even angles and blends the length separately: halfway from (2, 0, 0)
    /// to (0, 4, 0) the result has length 3 and points at 45 degrees.
    /// </summary>
    internal static Vector3 Slerp(Vector3 from, Vector3 to, float progress)
    {
        var (a, b) = (Normalise(from), Normalise(to));
        // Rounding can push the dot product just past 1, and Acos would then return NaN.
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(a, b), -1, 1));
        var length = float.Lerp(from.Length(), to.Length(), progress);
        // For nearly equal directions the sine in the divisor is close to 0, so a straight blend
        // replaces the division.
        if (angle < 1e-5f) return Vector3.Lerp(from, to, progress);
        return (a * MathF.Sin((1 - progress) * angle) + b * MathF.Sin(progress * angle)) / MathF.Sin(angle) * length;
    }

    private static IEnumerable<WireLine> Cube(Func<Vector3, Vector3> place)
    {
        Vector3[] ring = [new(-1, 0, -1), new(1, 0, -1), new(1, 0, 1), new(-1, 0, 1)];
        // Each step gives one bottom edge, one top edge and one upright, 12 lines in all. The
        // modulo joins corner 3 to corner 0.
        for (var i = 0; i < 4; i++)
        {
            var (low, next) = (ring[i] - Vector3.UnitY, ring[(i + 1) % 4] - Vector3.UnitY);
            var (high, nextHigh) = (ring[i] + Vector3.UnitY, ring[(i + 1) % 4] + Vector3.UnitY);
            yield return new WireLine(place(low), place(next));
            yield return new WireLine(place(high), place(nextHigh));
            yield return new WireLine(place(low), place(high));
        }
    }

    private static IEnumerable<WireLine> Arc(Vector3 center, Vector3 from, Vector3 to)
    {
        for (var i = 1; i <= ArcSteps; i++)
        {
            yield return new WireLine(center + Slerp(from, to, i / (float)ArcSteps), center + Slerp(from, to, (i - 1) / (float)ArcSteps));
        }
    }

    private static (Vector3 U, Vector3 R, float Reach, Vector3 Edge) Cone(Vector3 direction, float angle)
    {
        var u = Side(direction);
        var r = Cross(direction) * direction.Length();
        var edge = Normalise(Slerp(direction, u, angle / 90));
        // Length of an edge of the cone, from the apex to the base.
        var slope = Vector3.Dot(edge, Normalise(direction));
        // The reach is the height divided by the cosine of the angle: a height of 2 at 60 degrees
        // gives 4. Near 90 degrees an edge would never meet the base, so the reach is 0 and the
        // edges collapse to the apex.
        return (u, r, MathF.Abs(slope) < 1e-6f ? 0 : direction.Length() / slope, edge);
    }

    private static (Vector3 U, Vector3 F, Vector3 R, Vector3 S, Vector3 E) Capsule(Vector3 start, Vector3 end, float radius)
    {
        var u = Normalise(end - start) * radius;
        // The cap centres lie one radius inside the tips. If the tips are closer than two radii,
        // the difference is negative, and the limit of 0 puts both centres in the middle.
        var half = Math.Max(0, (end - start).Length() / 2 - radius);
        var middle = (start + end) / 2;
        return (u, Side(u), Cross(u) * radius, middle + Normalise(start - middle) * half, middle + Normalise(end - middle) * half);
    }
}
