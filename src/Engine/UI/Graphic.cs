namespace Fernhallow.Engine;

/// <summary>Component that draws something within the rectangle of its object.</summary>
public abstract class Graphic : Component, IHasTint, IHasOpacity
{
    public virtual Color Tint { get; set; } = Color.White;

    public float Opacity { get => Tint.A; set => Tint = Tint with { A = value }; }

    /// <summary>Whether the graphic accepts touches, even where it is transparent. The handler may be on any parent.</summary>
    public bool TakesTouches { get; set; }

    /// <summary>Size at which the graphic looks best. Layouts use it.</summary>
    public virtual Vector2 PreferredSize => Owner.Transform.Size;

    protected internal virtual bool WantsTouches => TakesTouches;

    /// <summary>Returns the best size if the width is limited.</summary>
    public virtual Vector2 SizeWithin(float width) => PreferredSize;

    /// <summary>Whether a touch at a point hits the graphic, in local coordinates.</summary>
    protected internal virtual bool HitTest(Vector2 local) => Owner.Transform.Bounds.Contains(local);

    /// <param name="localToPixels">Converts local coordinates to pixels of the painter.</param>
    /// <param name="parentTint">Colour that multiplies the graphic, for example on a disabled control.</param>
    internal abstract void Draw(Painter painter, in Matrix3x2 localToPixels, Color parentTint);
}
