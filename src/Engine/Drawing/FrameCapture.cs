using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Reads the pixels of the drawn frame.</summary>
public static class FrameCapture
{
    private static readonly ResetAtRestart _reset = new(static () => ShowsOnlyWorld = false);

    /// <summary>Whether the UI on top of the world is hidden, because a picture of the world is being taken.</summary>
    internal static bool ShowsOnlyWorld { get; private set; }

    /// <summary>
    /// Takes a picture of the world without the UI at the end of this frame. If the graphics card has lost its content, waits for the first
    /// frame that is complete again. The UI is visible again in the next frame, even after an error.
    /// </summary>
    /// <param name="area">Rectangle in pixels, counted from the bottom left corner.</param>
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
    /// Reads a rectangle of the screen, in pixels from the bottom left corner. After <see cref="Wait.EndOfFrame"/>, this is what the player
    /// sees. At any other time, the current frame is drawn again to read it.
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
        pixels.SetImmutable(); // so that the image shares the pixels instead of copying them
        return new Texture(width, height) { Image = SKImage.FromBitmap(pixels) };
    }
}
