using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Draws everything that is to be seen in a frame.</summary>
internal static class FramePainter
{
    internal static void Draw(SKCanvas canvas, int pixelWidth, int pixelHeight, float displayScale) => canvas.Clear(new SKColor(0x9C, 0xC9, 0x63));
}
