using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>The drawn frame.</summary>
public static class Frame
{
    private static readonly ResetAtRestart _reset = new(static () => ShowsOnlyWorld = false);

    /// <summary>Leaves out the UI over the world, with coins on their way and all. For a picture of the village as it is.</summary>
    public static bool ShowsOnlyWorld { get; set; }

    /// <summary>
    /// Reads back a rectangle of the screen, in pixels from the bottom left. After <see cref="Wait.EndOfFrame"/> it is what the player
    /// sees; when nothing is drawn right now, the present frame is drawn for it.
    /// </summary>
    public static Texture ReadPixels(Box area)
    {
        var (left, bottom) = ((int)MathF.Round(area.Min.X), (int)MathF.Round(area.Min.Y));
        var width = Math.Max(1, (int)MathF.Round(area.Max.X) - left);
        var height = Math.Max(1, (int)MathF.Round(area.Max.Y) - bottom);
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var pixels = new SKBitmap(info);
        if (FramePainter.Surface is { } surface)
        {
            surface.ReadPixels(info, pixels.GetPixels(), pixels.RowBytes, left, Screen.Height - bottom - height);
        }
        else
        {
            using var own = FramePainter.NewSurface(Screen.Width, Screen.Height);
            FramePainter.Draw(own.Canvas, Screen.Width, Screen.Height, Screen.Scale);
            FramePainter.EndFrame();
            own.ReadPixels(info, pixels.GetPixels(), pixels.RowBytes, left, Screen.Height - bottom - height);
        }
        pixels.SetImmutable(); // the image then shares the pixels instead of copying them
        return new Texture(width, height) { Image = SKImage.FromBitmap(pixels) };
    }
}
