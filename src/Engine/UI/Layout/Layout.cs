namespace Fernhallow.Engine;

/// <summary>
/// Places the children of its object. A child has the size of its <see cref="LayoutItem"/> or its rectangle. If this size is 0, the text,
/// image or layout of the child decides.
/// </summary>
public abstract class Layout : Component
{
    private float _scale = 1;
    private Vector2 _corner; // top left corner of the available space, relative to that of the object

    public Margins Padding { get; set; }

    /// <summary>
    /// Position of the children if there is more space than they need: (0, 0) is at the bottom left, (1, 1) at the top right.
    /// </summary>
    public Vector2 Align { get; set; } = new(0, 1);

    /// <summary>Whether the object is scaled down if its children need more space than there is.</summary>
    public bool ShrinksToFit { get; set; }

    /// <summary>Lets the children move smoothly to new places. Null if they change their places at once.</summary>
    public Glide? Glide { get; set; }

    internal Vector2 SeenSize { get; set; }

    /// <summary>Returns the size that the object needs for all its children.</summary>
    /// <param name="width">Available width.</param>
    protected internal abstract Vector2 Measure(float width);

    /// <param name="available">Size of the object, in the units of its children.</param>
    protected abstract void Arrange(Vector2 available);

    /// <summary>Returns the scale at which the children fit into the available space. 1 is their full size.</summary>
    private protected virtual float ScaleIn(Vector2 available)
    {
        var fits = available / Measure(available.X);
        return MathF.Min(fits.X, fits.Y);
    }

    internal void Arrange()
    {
        var (own, size) = (Owner.Transform, Owner.Transform.Size);
        var scale = ShrinksToFit && size is { X: > 0, Y: > 0 } ? MathF.Min(1, ScaleIn(size)) : 1;
        if (scale != _scale) own.Scale *= scale / _scale; // keeps the scale that other code may have set
        _scale = scale;
        var (room, pivot) = (size / scale, own.IsRect ? own.Rect.Pivot : RectLayout.Middle);
        _corner = (size - room) * new Vector2(pivot.X, 1 - pivot.Y);
        Glide?.BeginArrangement();
        Arrange(room);
        SeenSize = size;
    }

    protected override void OnEnabled() => Layouts.Add(this);

    protected override void OnDisabled() => Layouts.Remove(this);

    /// <summary>Whether the layout places this child.</summary>
    protected static bool IsIncluded(SceneObject child) => child.Active && child.Get<LayoutItem>() is not { Ignored: true };

    /// <param name="corner">Distance from the top left corner of the available space to that of the child, with y downwards.</param>
    protected void Put(SceneObject child, Vector2 corner, Vector2 size)
    {
        corner += _corner;
        var pivot = child.Transform.IsRect ? child.Rect.Pivot : RectLayout.Middle;
        var topLeft = new Vector2(0, 1);
        var place = new Vector2(corner.X + size.X * pivot.X, -corner.Y - size.Y * (1 - pivot.Y));
        child.Rect = new RectLayout(topLeft, topLeft, pivot, Glide?.Begin(child, place) ?? place, size);
    }
}
