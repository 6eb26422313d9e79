using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>The drawn frame.</summary>
public static class Frame
{
    /// <summary>
    /// Reads back a rectangle of the screen, in pixels from the bottom left. After <see cref="Wait.EndOfFrame"/> it is what the player sees;
    /// when nothing is drawn right now, the present frame is drawn for it.
    /// </summary>
    public static Texture ReadPixels(Box area)
    {
        var (left, bottom) = ((int)MathF.Round(area.Min.X), (int)MathF.Round(area.Min.Y));
        var width = Math.Max(1, (int)MathF.Round(area.Max.X) - left);
        var height = Math.Max(1, (int)MathF.Round(area.Max.Y) - bottom);
        using var copy = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        copy.Canvas.Translate(-left, bottom + height - Screen.Height);
        if (FramePainter.Surface is { } surface)
        {
            using var all = surface.Snapshot();
            copy.Canvas.DrawImage(all, 0, 0, SKSamplingOptions.Default);
        }
        else
        {
            using var own = SKSurface.Create(new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
            FramePainter.Draw(own.Canvas, Screen.Width, Screen.Height, Screen.Scale);
            FramePainter.EndFrame();
            using var all = own.Snapshot();
            copy.Canvas.DrawImage(all, 0, 0, SKSamplingOptions.Default);
        }
        return new Texture(width, height) { Image = copy.Snapshot() };
    }
}
