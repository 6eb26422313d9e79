using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Effect that covers the whole screen. It is drawn on top of everything, unless its sorting layer or order says otherwise.
/// </summary>
public abstract class CoverEffect : Renderer, IHasTint, IHasOpacity
{
    public Color Tint { get; set; } = Color.White;

    public float Opacity { get => Tint.A; set => Tint = Tint with { A = value }; }

    protected internal override bool IsOverlay => true;

    public sealed override void Draw(Painter painter, in Matrix3x2 worldToPixels)
    {
        if (Opacity > 0) Cover(painter, new RectF(Vector2.Zero, painter.Size));
    }

    protected abstract void Cover(Painter painter, RectF screen);
}
