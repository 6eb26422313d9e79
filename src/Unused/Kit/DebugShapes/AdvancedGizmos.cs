/*
 * Passes lines from WireShapes to DebugLines with a duration of 0. Shorter overloads fill in white
 * or the Y axis and call the overload that does the work. The lines drop out at the first cleanup
 * in a later frame once the clock has moved on, so a caller must draw again in each frame. The
 * geometry is shared with AdvancedDebug, which also lends Visible for the colours of rings.
 */
namespace Fernhallow;

/// <summary>Draws wireframe shapes for authoring tools. Each shape is visible for one frame.</summary>
public static class AdvancedGizmos
{
    public static void Point(Vector3 position, float size = 1) => Point(position, Color.White, size);

    public static void Point(Vector3 position, Color color, float size = 1) => Draw(WireShapes.Point(position, size), color);

    public static void Bounds(Vector3 center, Vector3 extents) => Bounds(center, extents, Color.White);

    public static void Bounds(Vector3 center, Vector3 extents, Color color) => Draw(WireShapes.Bounds(center, extents), color);

    /// <summary>
    /// The center is in local space: a transform that scales by 2 moves a center of (1, 0, 0) two
    /// units away from its own origin.
    /// </summary>
    public static void LocalCube(Transform transform, Vector3 size, Color color, Vector3 center = default) =>
        LocalCube(new Matrix4x4(transform.LocalToWorld), size, color, center);

    public static void LocalCube(Transform transform, Vector3 size, Vector3 center = default) =>
        LocalCube(transform, size, Color.White, center);

    /// <summary>
    /// Size holds full edge lengths, so a size of 2 reaches 1 from the center, while Bounds takes
    /// half sizes.
    /// </summary>
    public static void LocalCube(Matrix4x4 space, Vector3 size, Color color, Vector3 center = default) =>
        Draw(WireShapes.LocalCube(space, size, center), color);

    public static void LocalCube(Matrix4x4 space, Vector3 size, Vector3 center = default) => LocalCube(space, size, Color.White, center);

    /// <summary>Draws a circle. If the vector <paramref name="up"/> is zero, the circle lies flat.</summary>
    public static void Circle(Vector3 position, Vector3 up, Color color, float radius = 1) =>
        Draw(WireShapes.Circle(position, Standing(up), radius), AdvancedDebug.Visible(color));

    public static void Circle(Vector3 position, Color color, float radius = 1) => Circle(position, Vector3.UnitY, color, radius);

    public static void Circle(Vector3 position, Vector3 up, float radius = 1) => Circle(position, up, Color.White, radius);

    public static void Circle(Vector3 position, float radius = 1) => Circle(position, Vector3.UnitY, Color.White, radius);

    public static void Cylinder(Vector3 start, Vector3 end, Color color, float radius = 1)
    {
        Draw(WireShapes.CylinderRings(start, end, radius), AdvancedDebug.Visible(color));
        Draw(WireShapes.CylinderSides(start, end, radius), color);
    }

    public static void Cylinder(Vector3 start, Vector3 end, float radius = 1) => Cylinder(start, end, Color.White, radius);

    /// <summary>
    /// The edges lean away from the axis by angle, in degrees, and the length of direction sets the
    /// height.
    /// </summary>
    public static void Cone(Vector3 position, Vector3 direction, Color color, float angle = 45)
    {
        Draw(WireShapes.ConeSides(position, direction, angle), color);
        Draw(WireShapes.ConeRings(position, direction, angle), AdvancedDebug.Visible(color));
    }

    public static void Cone(Vector3 position, Vector3 direction, float angle = 45) => Cone(position, direction, Color.White, angle);

    public static void Cone(Vector3 position, Color color, float angle = 45) => Cone(position, Vector3.UnitY, color, angle);

    public static void Cone(Vector3 position, float angle = 45) => Cone(position, Vector3.UnitY, Color.White, angle);

    public static void Arrow(Vector3 position, Vector3 direction, Color color)
    {
        Draw([new WireLine(position, position + direction)], color);
        // The negative factor turns the cone back along the shaft. An arrow of length 3 gets a
        // head of about 1, with 15 degrees between its axis and its edges.
        Cone(position + direction, direction * -0.333f, color, 15);
    }

    public static void Arrow(Vector3 position, Vector3 direction) => Arrow(position, direction, Color.White);

    /// <summary>
    /// If the tips differ but are closer together than twice the radius, both caps share one
    /// centre, and the shape is a sphere of that radius around the middle.
    /// </summary>
    public static void Capsule(Vector3 start, Vector3 end, Color color, float radius = 1)
    {
        Draw(WireShapes.CapsuleRings(start, end, radius), AdvancedDebug.Visible(color));
        Draw(WireShapes.CapsuleSides(start, end, radius), color);
    }

    public static void Capsule(Vector3 start, Vector3 end, float radius = 1) => Capsule(start, end, Color.White, radius);

    /// <summary>Does nothing, because only authoring tools show labels.</summary>
    public static void TextPoint(Vector3 position, string text) { }

    /// <inheritdoc cref="TextPoint"/>
    public static void BracketIndicator(
        Vector3 startPosition, Vector3 endPosition, string text, Color color, float spacing = 1, float arrowSize = 2)
    { }

    /// <summary>
    /// WireShapes.Circle can't derive a plane from a zero vector and would collapse to a point. The
    /// limit applies to the squared length, so vectors shorter than 0.00001 count as zero.
    /// </summary>
    private static Vector3 Standing(Vector3 up) => up.LengthSquared() < 1e-10f ? Vector3.UnitY : up;

    private static void Draw(IEnumerable<WireLine> lines, Color color) => DebugLines.Add(lines, color, 0);
}
