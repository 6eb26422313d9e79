namespace Fernhallow.Engine;

/// <summary>
/// Places the children of its object. A child is as big as its <see cref="LayoutItem"/> or its rectangle says; where that is 0,
/// as big as its text, picture or own layout wants to be.
/// </summary>
public abstract class Layout : Component
{
    public Margins Padding { get; set; }

    /// <summary>Where the children stand when there is room left: (0, 0) bottom left, (1, 1) top right.</summary>
    public Vector2 Align { get; set; } = new(0, 1);

    internal Vector2 SeenSize { get; set; }

    /// <summary>How big the object must be for all its children.</summary>
    protected internal abstract Vector2 Measure(float width);

    protected internal abstract void Arrange();

    protected override void OnEnabled() => Layouts.Add(this);

    protected override void OnDisabled() => Layouts.Remove(this);

    /// <summary>Whether a child takes part.</summary>
    protected static bool Counts(SceneObject child) => child.Active && child.Get<LayoutItem>() is not { Ignored: true };

    /// <param name="corner">From the object's top left to the child's, y downwards.</param>
    protected static void Put(SceneObject child, Vector2 corner, Vector2 size)
    {
        var pivot = child.Transform.IsRect ? child.Rect.Pivot : RectLayout.Middle;
        var topLeft = new Vector2(0, 1);
        child.Rect = new RectLayout(
            topLeft, topLeft, pivot, new Vector2(corner.X + size.X * pivot.X, -corner.Y - size.Y * (1 - pivot.Y)), size);
    }
}
