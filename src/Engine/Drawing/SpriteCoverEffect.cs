using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Sprite that is stretched over the whole screen, such as rays of sunlight.</summary>
public sealed class SpriteCoverEffect : CoverEffect
{
    private Texture? _fitting;

    public Sprite? Sprite
    {
        get;
        set
        {
            field = value;
            _fitting = null;
        }
    }

    /// <summary>
    /// Draws the sprite. Without a graphics card, the sprite is stretched only once for each size of the screen, because filtering each
    /// pixel in each frame is slow.
    /// </summary>
    protected override void Cover(Painter painter, RectF screen)
    {
        if (Sprite == null) return;
        if (!FramePainter.IsSoftwareRendering)
        {
            painter.DrawSprite(Sprite, screen, Matrix3x2.Identity, Tint);
            return;
        }
        var (width, height) = ((int)screen.Width, (int)screen.Height);
        if (_fitting?.Width != width || _fitting.Height != height) _fitting = Fit(Sprite, width, height);
        painter.DrawTexture(_fitting, screen, Matrix3x2.Identity, Tint);
    }

    internal static Texture Fit(Sprite sprite, int width, int height)
    {
        sprite = sprite.OnOwnPage() ?? sprite; // a copy of the sprite alone, so that the rest of its page can be released
        using var surface = SKSurface.Create(FramePainter.SoftwareImageInfo(width, height));
        var painter = new Painter();
        painter.Begin(surface.Canvas, width, height);
        painter.DrawSprite(sprite, new RectF(Vector2.Zero, new Vector2(width, height)), Matrix3x2.Identity, Color.White);
        painter.End();
        return new Texture(width, height) { Image = surface.Snapshot() };
    }
}
