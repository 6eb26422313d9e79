/*
 * Turns developer calls into coloured wire shapes. Overloads that lack a colour or a direction
 * fill in white or the Y axis and end in the overload that does the work. That one gets its lines
 * from WireShapes, and the private Draw hands them to DebugLines, which stores them with an expiry
 * time until DebugLinesView paints them. Nothing is kept here, so calls can come in any order. A
 * duration of 0 keeps a shape only for its own frame, so it must be drawn again in each frame to
 * stay visible.
 */
namespace Fernhallow;

/// <summary>Draws wireframe shapes over the game for developers. Each shape stays visible for some seconds.</summary>
public static class AdvancedDebug
{
    public static void Point(Vector3 position, float scale = 1, float duration = 0, bool depthTest = true) =>
        Point(position, Color.White, scale, duration, depthTest);

    /// <summary>
    /// The scale is the full length of each axis line, so 1 reaches 0.5 to either side of the
    /// position. The line along Z has no extent on the screen and shows as a dot.
    /// </summary>
    public static void Point(Vector3 position, Color color, float scale = 1, float duration = 0, bool depthTest = true) =>
        Draw(WireShapes.Point(position, scale), Visible(color), duration);

    public static void Bounds(Vector3 center, Vector3 extents, float duration = 0, bool depthTest = true) =>
        Bounds(center, extents, Color.White, duration, depthTest);

    /// <summary>
    /// Extents are half sizes: (1, 2, 0) gives a box that is 2 wide and 4 high. LocalCube takes
    /// full sizes instead.
    /// </summary>
    public static void Bounds(Vector3 center, Vector3 extents, Color color, float duration = 0, bool depthTest = true) =>
        Draw(WireShapes.Bounds(center, extents), color, duration);

    /// <summary>
    /// The 2D transform is widened to a 4x4 matrix that leaves Z as it is. The center is an offset
    /// in local space, so the transform rotates and scales it too.
    /// </summary>
    public static void LocalCube(
        Transform transform, Vector3 size, Color color, Vector3 center = default, float duration = 0, bool depthTest = true) =>
        Draw(WireShapes.LocalCube(new Matrix4x4(transform.LocalToWorld), size, center), color, duration);

    public static void LocalCube(Transform transform, Vector3 size, Vector3 center = default, float duration = 0, bool depthTest = true) =>
        LocalCube(transform, size, Color.White, center, duration, depthTest);

    public static void LocalCube(
        Matrix4x4 space, Vector3 size, Color color, Vector3 center = default, float duration = 0, bool depthTest = true) =>
        Draw(WireShapes.LocalCube(space, size, center), Visible(color), duration);

    public static void LocalCube(Matrix4x4 space, Vector3 size, Vector3 center = default, float duration = 0, bool depthTest = true) =>
        LocalCube(space, size, Color.White, center, duration, depthTest);

    /// <summary>
    /// The length of up doesn't matter, but its direction does: DebugLinesView ignores Z, so a
    /// circle around Z looks round and one around Y shows as a line. A zero up collapses the circle
    /// to a dot.
    /// </summary>
    public static void Circle(Vector3 position, Vector3 up, Color color, float radius = 1, float duration = 0, bool depthTest = true) =>
        Draw(WireShapes.Circle(position, up, radius), Visible(color), duration);

    public static void Circle(Vector3 position, Color color, float radius = 1, float duration = 0, bool depthTest = true) =>
        Circle(position, Vector3.UnitY, color, radius, duration, depthTest);

    public static void Circle(Vector3 position, Vector3 up, float radius = 1, float duration = 0, bool depthTest = true) =>
        Circle(position, up, Color.White, radius, duration, depthTest);

    public static void Circle(Vector3 position, float radius = 1, float duration = 0, bool depthTest = true) =>
        Circle(position, Vector3.UnitY, Color.White, radius, duration, depthTest);

    public static void WireSphere(Vector3 position, Color color, float radius = 1, float duration = 0, bool depthTest = true) =>
        Draw(WireShapes.WireSphere(position, radius), color, duration);

    public static void WireSphere(Vector3 position, float radius = 1, float duration = 0, bool depthTest = true) =>
        WireSphere(position, Color.White, radius, duration, depthTest);

    public static void Cylinder(Vector3 start, Vector3 end, Color color, float radius = 1, float duration = 0, bool depthTest = true)
    {
        // The rings replace transparent black through Visible, while the sides keep the colour as
        // passed.
        Draw(WireShapes.CylinderRings(start, end, radius), Visible(color), duration);
        Draw(WireShapes.CylinderSides(start, end, radius), color, duration);
    }

    public static void Cylinder(Vector3 start, Vector3 end, float radius = 1, float duration = 0, bool depthTest = true) =>
        Cylinder(start, end, Color.White, radius, duration, depthTest);

    /// <summary>
    /// The length of direction is the height, and angle is measured in degrees between the axis and
    /// an edge. A direction of (0, 2, 0) with 45 degrees gives a base radius of 2.
    /// </summary>
    public static void Cone(Vector3 position, Vector3 direction, Color color, float angle = 45, float duration = 0, bool depthTest = true)
    {
        Draw(WireShapes.ConeSides(position, direction, angle), color, duration);
        Draw(WireShapes.ConeRings(position, direction, angle), Visible(color), duration);
    }

    public static void Cone(Vector3 position, Vector3 direction, float angle = 45, float duration = 0, bool depthTest = true) =>
        Cone(position, direction, Color.White, angle, duration, depthTest);

    public static void Cone(Vector3 position, Color color, float angle = 45, float duration = 0, bool depthTest = true) =>
        Cone(position, Vector3.UnitY, color, angle, duration, depthTest);

    public static void Cone(Vector3 position, float angle = 45, float duration = 0, bool depthTest = true) =>
        Cone(position, Vector3.UnitY, Color.White, angle, duration, depthTest);

    public static void Arrow(Vector3 position, Vector3 direction, Color color, float duration = 0, bool depthTest = true)
    {
        Draw([new WireLine(position, position + direction)], color, duration);
        // The head is a cone with its apex at the tip that opens backwards over a quarter of the
        // length, so an arrow of length 4 gets a head of length 1.
        Cone(position + direction, direction * -0.25f, color, 15, duration, depthTest);
    }

    public static void Arrow(Vector3 position, Vector3 direction, float duration = 0, bool depthTest = true) =>
        Arrow(position, direction, Color.White, duration, depthTest);

    /// <summary>
    /// Start and end are the outer tips of the caps, not their centres. From (0, 0, 0) to (4, 0, 0)
    /// with radius 1, the centres lie at X = 1 and X = 3.
    /// </summary>
    public static void Capsule(Vector3 start, Vector3 end, Color color, float radius = 1, float duration = 0, bool depthTest = true)
    {
        Draw(WireShapes.CapsuleRings(start, end, radius), Visible(color), duration);
        Draw(WireShapes.CapsuleSides(start, end, radius), color, duration);
    }

    public static void Capsule(Vector3 start, Vector3 end, float radius = 1, float duration = 0, bool depthTest = true) =>
        Capsule(start, end, Color.White, radius, duration, depthTest);

    public static void DebugCapsule2D(
        Vector3 start, Vector3 end, Color color, float radius = 1, float duration = 0, bool depthTest = true) =>
        Draw(WireShapes.Capsule2D(start, end, radius), color, duration);

    /// <summary>Replaces transparent black with white, because rings in that colour couldn't be seen.</summary>
    internal static Color Visible(Color color) => color.Vector.LengthSquared() < 1e-10f ? Color.White : color;

    // The parameter depthTest has no effect, because the game is flat and nothing can cover a line.
    private static void Draw(IEnumerable<WireLine> lines, Color color, float duration) => DebugLines.Add(lines, color, duration);
}
