using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>The drawn frame.</summary>
public static class FrameCapture
{
    private static readonly ResetAtRestart _reset = new(static () => ShowsOnlyWorld = false);

    /// <summary>The UI over the world is left out, with coins on their way and all.</summary>
    internal static bool ShowsOnlyWorld { get; private set; }

    /// <summary>Takes a picture of the world alone, at the end of this frame, or of the first one for which the graphics card has its
    /// pictures again. However that ends, the UI is back in the next one.</summary>
    /// <param name="area">In pixels from the bottom left.</param>
    public static IEnumerator<Wait> ReadWorld(RectF area, Action<Texture> onCaptured)
    {
        ShowsOnlyWorld = true;
        try
        {
            do yield return Wait.EndOfFrame;
            while (FramePainter.IsContextLost?.Invoke() == true);
            onCaptured(ReadPixels(area));
        }
        finally
        {
            ShowsOnlyWorld = false;
        }
    }

    /// <summary>
    /// Reads back a rectangle of the screen, in pixels from the bottom left. After <see cref="Wait.EndOfFrame"/> it is what the player
    /// sees; when nothing is drawn right now, the present frame is drawn for it.
    /// </summary>
    public static Texture ReadPixels(RectF area)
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
