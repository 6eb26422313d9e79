/*
 * Paints the stored lines as thin rotated rectangles. Draw reads DebugLines.Shown, which also
 * drops expired lines, and passes X and Y of both ends to Line, which the overlay in Drawing uses
 * too.
 */
namespace Fernhallow;

/// <summary>Draws the <see cref="DebugLines"/> over the world. The component is created together with the first line.</summary>
internal sealed class DebugLinesView : Renderer
{
    private const float PixelsWide = 2;

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        foreach (var (line, color) in DebugLines.Shown)
        {
            Line(painter, worldToPixels, new Vector2(line.From.X, line.From.Y), new Vector2(line.To.X, line.To.Y), color, PixelsWide);
        }
    }

    /// <param name="width">Width in pixels.</param>
    internal static void Line(Painter painter, in Matrix3x2 worldToPixels, Vector2 from, Vector2 to, Color color, float width)
    {
        from = Vector2.Transform(from, worldToPixels);
        var direction = Vector2.Transform(to, worldToPixels) - from;
        // The bar lies along X from the origin, so it must be turned before it is moved. The other
        // order would swing it around the pixel origin.
        var turned = Matrix3x2.CreateRotation(MathF.Atan2(direction.Y, direction.X)) * Matrix3x2.CreateTranslation(from);
        // The bar is at least as long as it is wide, so a line without length shows as a small
        // square.
        painter.FillRect(new RectF(new Vector2(0, -width / 2), new Vector2(MathF.Max(direction.Length(), width), width / 2)), turned,
            color);
    }

    protected override void OnCreated() => SortingLayer = SortingLayers.Names[^1];
}
