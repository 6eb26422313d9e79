using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Darkens its rectangle except for a hole. Touches in the hole reach the objects below, all others are blocked. If there is a
/// <see cref="Target"/>, a touch anywhere in the hole counts for it.
/// </summary>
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

    /// <summary>Object around which the hole is. It may be on any canvas or in the world.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>Hole in local coordinates. For a target without a rectangle, it is relative to the centre of the target.</summary>
    public RectF Hole { get; set; }

    /// <summary>Distance between the target and the edge of the hole.</summary>
    public float Margin { get; set; } = 12;

    /// <summary>Distance by which the hole extends below the target, because a part of the target hangs there.</summary>
    public float Overhang { get; set; }

    /// <summary>
    /// Distance by which the upper edge of the hole is lowered. For targets whose upper part is empty, because a part of another object
    /// could be visible there.
    /// </summary>
    public float Headroom { get; set; }

    /// <summary>Whether the hole is an ellipse instead of a rectangle with rounded corners.</summary>
    public bool Round { get; set; }

    /// <summary>Current position of the hole, in local coordinates.</summary>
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

    /// <summary>Returns the target of the spotlight on this canvas whose hole contains the point, or null.</summary>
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
