namespace Fernhallow.Engine;

/// <summary>Something drawn inside the rectangle of its object.</summary>
public abstract class Graphic : Component, IHasTint, IHasOpacity
{
    public virtual Color Tint { get; set; } = Color.White;

    public float Opacity { get => Tint.A; set => Tint = Tint with { A = value }; }

    /// <summary>Catches touches, even where it is transparent. Their handlers may sit on any object above.</summary>
    public bool TakesTouches { get; set; }

    /// <summary>The size at which it is drawn best, which layouts ask for.</summary>
    public virtual Vector2 PreferredSize => Owner.Transform.Size;

    protected internal virtual bool WantsTouches => TakesTouches;

    /// <summary>The best size when it may be only so wide.</summary>
    public virtual Vector2 SizeWithin(float width) => PreferredSize;

    /// <summary>Whether a touch at a point of the rectangle's own coordinates meets it.</summary>
    protected internal virtual bool HitTest(Vector2 local) => Owner.Transform.Bounds.Contains(local);

    /// <param name="localToPixels">From the rectangle's own coordinates to those of the painter.</param>
    /// <param name="parentTint">Multiplies the colours, as when a control can't be used.</param>
    internal abstract void Draw(Painter painter, in Matrix3x2 localToPixels, Color parentTint);
}
