/*
 * Draws each shown line as a thin rectangle on the last sorting layer, measured in pixels so that
 * zooming doesn't change its width.
 */
namespace Fernhallow;

/// <summary>Draws <see cref="DebugLines"/> over the world. It comes by itself with the first line.</summary>
internal sealed class DebugLinesView : Renderer
{
    private const float PixelsWide = 2;

    public override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        foreach (var (line, color) in DebugLines.Shown)
        {
            var from = Vector2.Transform(new Vector2(line.From.X, line.From.Y), worldToPixels);
            var way = Vector2.Transform(new Vector2(line.To.X, line.To.Y), worldToPixels) - from;
            var turned = Matrix3x2.CreateRotation(MathF.Atan2(way.Y, way.X)) * Matrix3x2.CreateTranslation(from);
            // The box starts at the origin along x, then is turned and moved. A way of (3, 4)
            // gives length 5, and a line without length still shows as a dot.
            painter.Fill(
                new Box(new Vector2(0, -PixelsWide / 2), new Vector2(MathF.Max(way.Length(), PixelsWide), PixelsWide / 2)), turned, color);
        }
    }

    protected override void OnCreated() => SortingLayer = SortingLayers.Names[^1];
}
