using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>A picture stretched over everything, such as rays of sunlight.</summary>
public sealed class PictureCover : CoverEffect
{
    private Texture? _fitting;

    public Picture? Picture
    {
        get;
        set
        {
            field = value;
            _fitting = null;
        }
    }

    /// <summary>Without a graphics card the picture is stretched once for a size of the screen, because filtering each pixel in each frame
    /// is slow.</summary>
    protected override void Cover(Painter painter, Box screen)
    {
        if (Picture == null) return;
        if (!FramePainter.InMemoryNow)
        {
            painter.Picture(Picture, screen, Matrix3x2.Identity, Tint);
            return;
        }
        var (width, height) = ((int)screen.Width, (int)screen.Height);
        if (_fitting?.Width != width || _fitting.Height != height) _fitting = Fit(Picture, width, height);
        painter.Texture(_fitting, screen, Matrix3x2.Identity, Tint);
    }

    internal static Texture Fit(Picture picture, int width, int height)
    {
        picture = picture.Alone() ?? picture; // of its page nothing else may be needed
        using var surface = SKSurface.Create(FramePainter.InMemory(width, height));
        var painter = new Painter();
        painter.Begin(surface.Canvas, width, height);
        painter.Picture(picture, new Box(Vector2.Zero, new Vector2(width, height)), Matrix3x2.Identity, Color.White);
        painter.End();
        return new Texture(width, height) { Image = surface.Snapshot() };
    }
}
