using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Darkens its rectangle but for a hole. Touches in the hole reach what lies below, others don't. Around a target the whole hole
/// answers as the target does.</summary>
public sealed class Spotlight : Graphic
{
    private static readonly SKPaint _paint = new() { IsAntialias = true };
    private static readonly List<Spotlight> _shown = [];
    private static readonly ResetAtRestart _reset = new(_shown.Clear);

    public Spotlight()
    {
        TakesTouches = true;
        Tint = Color.Hex("#2A2438").Fade(0.7f);
    }

    /// <summary>The hole stays around this object, which may lie on any canvas or in the world.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>The hole in the rectangle's own coordinates; around the target's middle when there is one that has no rectangle.</summary>
    public RectF Hole { get; set; }

    /// <summary>Room between the target and the edge of the hole.</summary>
    public float Margin { get; set; } = 12;

    /// <summary>How far something that belongs to the target hangs out below it.</summary>
    public float Overhang { get; set; }

    /// <summary>How much above the target stays dark: it is empty there, and something else may reach into it.</summary>
    public float Headroom { get; set; }

    /// <summary>An ellipse instead of a rectangle with round corners.</summary>
    public bool Round { get; set; }

    /// <summary>Where the hole is now, in the rectangle's own coordinates.</summary>
    public RectF ShownHole
    {
        get
        {
            if (!Target.Alive()) return Hole;
            var place = Owner.Transform;
            var middle = place.FromScreen(
                Target.Transform.ToScreen(Target.Transform.IsRect ? Target.Transform.Bounds.Center : Vector2.Zero));
            if (!Target.Transform.IsRect) return new RectF(middle + Hole.Min, middle + Hole.Max);
            var corner = place.FromScreen(Target.Transform.ToScreen(Target.Transform.Bounds.Max));
            var half = Vector2.Abs(corner - middle) + new Vector2(Margin);
            return new RectF(middle - half - new Vector2(0, Overhang), middle + half - new Vector2(0, Headroom));
        }
    }

    protected internal override bool HitTest(Vector2 local) => base.HitTest(local) && !IsLit(local);

    /// <summary>What a light on this canvas shows there.</summary>
    internal static SceneObject? LitAt(SceneObject canvas, Vector2 screen)
    {
        foreach (var light in _shown)
        {
            if (!light.Target.Alive() || !light.Target.Transform.IsRect || !light.LiesOn(canvas)) continue;
            if (light.IsLit(light.Owner.Transform.FromScreen(screen))) return light.Target;
        }
        return null;
    }

    protected override void OnEnabled() => _shown.Add(this);

    protected override void OnDisabled() => _shown.Remove(this);

    private bool LiesOn(SceneObject canvas)
    {
        var at = Owner;
        while (at != canvas && at.Parent != null) at = at.Parent;
        return at == canvas;
    }

    private bool IsLit(Vector2 local)
    {
        var hole = ShownHole;
        if (hole.Width <= 0 || hole.Height <= 0) return false;
        return Round ? ((local - hole.Center) / (hole.Size / 2)).LengthSquared() <= 1 : hole.Contains(local);
    }

    internal override void Draw(Painter painter, in Matrix3x2 localToPixels, Color parentTint)
    {
        var box = Owner.Transform.Bounds;
        var hole = ShownHole;
        var canvas = painter.OpenCanvas(localToPixels, new Vector2(box.Min.X, box.Max.Y));
        var cut = SKRect.Create(hole.Min.X - box.Min.X, box.Max.Y - hole.Max.Y, MathF.Max(0, hole.Width), MathF.Max(0, hole.Height));
        using var round = new SKRoundRect(
            cut, Round ? cut.Width / 2 : MathF.Min(28, cut.Width / 2), Round ? cut.Height / 2 : MathF.Min(28, cut.Height / 2));
        if (!cut.IsEmpty) canvas.ClipRoundRect(round, SKClipOperation.Difference, antialias: true);
        _paint.Color = (Tint * parentTint).Fade(painter.Opacity).Packed;
        canvas.DrawRect(0, 0, box.Width, box.Height, _paint);
        painter.CloseCanvas();
    }
}
