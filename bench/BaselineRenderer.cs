using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// Draws recorded rectangles like the first version of the game did, for comparison. Rectangles of the same atlas page that follow each
/// other are drawn in one call, and each pixel is mixed from two mipmaps.
/// </summary>
internal static class BaselineRenderer
{
    /// <returns>Milliseconds of processor time for a frame.</returns>
    internal static double Measure(IReadOnlyList<DrawnQuad> quads, SKCanvas canvas, int frames)
    {
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        var paints = quads.Select(static q => q.Page).Distinct().ToDictionary(static p => p, p => new SKPaint
        {
            Shader = p.Image!.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, sampling, p.Scale),
        });
        var calls = new List<(SKPaint Paint, QuadMesh Mesh)>();
        for (var (from, to) = (0, 0); from < quads.Count; from = to)
        {
            while (to < quads.Count && quads[to].Page == quads[from].Page) to++;
            var part = quads.Skip(from).Take(to - from).ToArray();
            SKPoint[] points = [.. part.SelectMany(static q => (SKPoint[])[q.TopLeft, q.TopRight, q.BottomLeft, q.BottomRight])];
            SKPoint[] places = [.. part.SelectMany(static q => Corners(q.Region))];
            // white rectangles need no colours, and multiplying their pixels by white would take a fifth of the time
            SKColor[] colors = part.All(static q => q.Color == uint.MaxValue) ? []
                : [.. part.SelectMany(static q => Enumerable.Repeat((SKColor)q.Color, 4))];
            var mesh = new QuadMesh();
            mesh.Set(points, places, colors);
            calls.Add((paints[quads[from].Page], mesh));
        }
        return ProcessorTime.TimeOf(() =>
        {
            canvas.Clear(SKColors.Green);
            foreach (var (paint, mesh) in calls) mesh.Draw(canvas, SKBlendMode.Modulate, paint);
        }, frames);
    }

    private static SKPoint[] Corners(SKRect r) => [new(r.Left, r.Top), new(r.Right, r.Top), new(r.Left, r.Bottom), new(r.Right, r.Bottom)];
}
