namespace Fernhallow.Engine;

/// <summary>Something drawn inside the rectangle of its object.</summary>
public abstract class Graphic : Component, ITinted, IFades
{
    public virtual Color Tint { get; set; } = Color.White;

    public float Opacity { get => Tint.A; set => Tint = Tint with { A = value }; }

    /// <summary>Catches touches, even where it is transparent. Their handlers may sit on any object above.</summary>
    public bool TakesTouches { get; set; }

    /// <summary>The size at which it is drawn best, which layouts ask for.</summary>
    public virtual Vector2 PreferredSize => Owner.Transform.Size;

    /// <summary>Whether a touch at a point of the rectangle's own coordinates meets it.</summary>
    protected internal virtual bool Meets(Vector2 local) => Owner.Transform.Bounds.Contains(local);
}
