namespace Fernhallow.Engine;

/// <summary>
/// Places the children of its object. A child is as big as its <see cref="LayoutItem"/> or its rectangle says; where that is 0,
/// as big as its text, picture or own layout wants to be.
/// </summary>
public abstract class Layout : Component
{
    private float _scale = 1;
    private Vector2 _corner; // of the room, from the object's top left

    public Margins Padding { get; set; }

    /// <summary>Where the children stand when there is room left: (0, 0) bottom left, (1, 1) top right.</summary>
    public Vector2 Align { get; set; } = new(0, 1);

    /// <summary>Whoever holds more than there is room for becomes smaller, with all that lies in it.</summary>
    public bool ShrinksToFit { get; set; }

    internal Vector2 SeenSize { get; set; }

    /// <summary>How big the object must be for all its children.</summary>
    protected internal abstract Vector2 Measure(float width);

    /// <param name="available">The size of the object, as its children see it.</param>
    protected abstract void Arrange(Vector2 available);

    /// <summary>How large the children can be drawn in a room of this size; 1 for their full size.</summary>
    private protected virtual float ScaleIn(Vector2 available)
    {
        var fits = available / Measure(available.X);
        return MathF.Min(fits.X, fits.Y);
    }

    internal void Arrange()
    {
        var (own, size) = (Owner.Transform, Owner.Transform.Size);
        var scale = ShrinksToFit && size is { X: > 0, Y: > 0 } ? MathF.Min(1, ScaleIn(size)) : 1;
        if (scale != _scale) own.Scale *= scale / _scale; // somebody else may have sized it, too
        _scale = scale;
        var (room, pivot) = (size / scale, own.IsRect ? own.Rect.Pivot : RectLayout.Middle);
        _corner = (size - room) * new Vector2(pivot.X, 1 - pivot.Y);
        Arrange(room);
        SeenSize = size;
    }

    protected override void OnEnabled() => Layouts.Add(this);

    protected override void OnDisabled() => Layouts.Remove(this);

    /// <summary>Whether a child takes part.</summary>
    protected static bool IsIncluded(SceneObject child) => child.Active && child.Get<LayoutItem>() is not { Ignored: true };

    /// <param name="corner">From the room's top left to the child's, y downwards.</param>
    protected void Put(SceneObject child, Vector2 corner, Vector2 size)
    {
        corner += _corner;
        var pivot = child.Transform.IsRect ? child.Rect.Pivot : RectLayout.Middle;
        var topLeft = new Vector2(0, 1);
        child.Rect = new RectLayout(
            topLeft, topLeft, pivot, new Vector2(corner.X + size.X * pivot.X, -corner.Y - size.Y * (1 - pivot.Y)), size);
    }
}
