using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>How a screen disappears bit by bit. Whoever moves <see cref="Covered"/> and whoever shows it share one.</summary>
public sealed class Wipe
{
    private SKImage? _gray;

    /// <summary>From 0, nothing is covered, to 1, all is.</summary>
    public float Covered { get; set; }

    /// <summary>A grey picture: dark places are covered first. Without one the whole screen fades.</summary>
    public Sprite? Pattern
    {
        get;
        set
        {
            field = value;
            _gray = null;
        }
    }

    /// <summary>Covers light places first.</summary>
    public bool Reversed { get; set; }

    /// <summary>How soft the edge is, as a part of the whole way.</summary>
    public float Border { get; set; } = 0.1f;

    public Color Color { get; set; } = Color.Black;

    /// <summary>Lies over the screen in place of the colour, unless that is wanted.</summary>
    public Sprite? CoverSprite { get; set; }

    public bool IsPlain { get; set; }

    public void Draw(Painter painter, RectF screen)
    {
        if (Covered <= 0) return;
        if (Pattern == null || Covered >= 1)
        {
            DrawCover(painter, screen, Math.Min(1, Covered));
            return;
        }
        var canvas = painter.OpenLayer();
        DrawCover(painter, screen, 1);
        painter.Flush();
        _gray ??= SpriteCoverEffect.Fit(Pattern, (int)Pattern.Size.X, (int)Pattern.Size.Y).Image;
        using var mask = new SKPaint { BlendMode = SKBlendMode.DstIn, ColorFilter = Shown() };
        canvas.DrawImage(_gray, new SKRect(0, 0, screen.Width, screen.Height), new SKSamplingOptions(SKFilterMode.Linear), mask);
        painter.CloseLayer();
    }

    private void DrawCover(Painter painter, RectF screen, float opacity)
    {
        if (CoverSprite == null || IsPlain) painter.FillRect(screen, Matrix3x2.Identity, Color.Fade(opacity));
        else painter.DrawSprite(CoverSprite, screen, Matrix3x2.Identity, Color.White.Fade(opacity));
    }

    /// <summary>Turns grey into opacity: the edge moves through all greys and leaves none out at either end.</summary>
    private SKColorFilter Shown()
    {
        var border = MathF.Max(Border, 0.001f);
        var slope = (Reversed ? 1 : -1) / border;
        var start = (Covered * (1 + border) - (Reversed ? 1 : 0)) / border;
        return SKColorFilter.CreateColorMatrix([0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, slope, 0, 0, 0, start]);
    }
}
