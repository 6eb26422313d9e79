using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Covers the whole screen, over everything unless its sorting layer and order say otherwise.</summary>
public abstract class CoverEffect : Renderer, ITinted, IFades
{
    public Color Tint { get; set; } = Color.White;

    public float Opacity { get => Tint.A; set => Tint = Tint with { A = value }; }

    protected internal override bool IsOverlay => true;

    public sealed override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Opacity > 0) Cover(painter, new Box(Vector2.Zero, painter.Size));
    }

    protected abstract void Cover(Painter painter, Box screen);
}

/// <summary>One colour over everything.</summary>
public sealed class ColorCover : CoverEffect
{
    protected override void Cover(Painter painter, Box screen) => painter.Fill(screen, Matrix3x2.Identity, Tint);
}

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

    /// <summary>The picture is stretched once for a size of the screen, because filtering each pixel in each frame is slow without a
    /// graphics card.</summary>
    protected override void Cover(Painter painter, Box screen)
    {
        if (Picture == null) return;
        var (width, height) = ((int)screen.Width, (int)screen.Height);
        if (_fitting?.Width != width || _fitting.Height != height) _fitting = Fit(Picture, width, height);
        painter.Texture(_fitting, screen, Matrix3x2.Identity, Tint);
    }

    internal static Texture Fit(Picture picture, int width, int height)
    {
        using var surface = SKSurface.Create(FramePainter.InMemory(width, height));
        var painter = new Painter();
        painter.Begin(surface.Canvas, width, height);
        painter.Picture(picture, new Box(Vector2.Zero, new Vector2(width, height)), Matrix3x2.Identity, Color.White);
        painter.End();
        return new Texture(width, height) { Image = surface.Snapshot() };
    }
}

/// <summary>Closes around a point of the screen like an iris.</summary>
public sealed class IrisCover : CoverEffect
{
    /// <summary>From 0, shut, to 1, out of sight.</summary>
    public float Open { get; set; } = 1;

    /// <summary>The last visible point, from 0 to 1 of the screen.</summary>
    public Vector2 Center { get; set; } = new(0.5f, 0.5f);

    protected override void Cover(Painter painter, Box screen) =>
        painter.FillAround(Center * screen.Size, Open * screen.Size.Length(), Tint);
}
