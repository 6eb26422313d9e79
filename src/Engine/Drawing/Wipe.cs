using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Transition that covers the screen bit by bit. The code that changes <see cref="Covered"/> and the component that draws the transition
/// share one object.
/// </summary>
public sealed class Wipe
{
    private SKImage? _gray;

    /// <summary>Progress of the transition. At 0, nothing is covered, at 1, the whole screen.</summary>
    public float Covered { get; set; }

    /// <summary>
    /// Grey image for the order in which the screen is covered: dark areas come first. Without it, the whole screen fades.
    /// </summary>
    public Sprite? Pattern
    {
        get;
        set
        {
            field = value;
            _gray = null;
        }
    }

    /// <summary>Whether light areas are covered first.</summary>
    public bool Reversed { get; set; }

    /// <summary>Width of the soft edge, as a fraction of the whole transition.</summary>
    public float Border { get; set; } = 0.1f;

    public Color Color { get; set; } = Color.Black;

    /// <summary>Sprite that covers the screen instead of the colour, unless <see cref="IsPlain"/> is set.</summary>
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

    /// <summary>Returns a filter that turns the grey values of the pattern into opacity, according to <see cref="Covered"/>.</summary>
    private SKColorFilter Shown()
    {
        var border = MathF.Max(Border, 0.001f);
        var slope = (Reversed ? 1 : -1) / border;
        var start = (Covered * (1 + border) - (Reversed ? 1 : 0)) / border;
        return SKColorFilter.CreateColorMatrix([0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, slope, 0, 0, 0, start]);
    }
}
