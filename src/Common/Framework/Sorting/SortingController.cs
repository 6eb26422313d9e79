namespace Fernhallow;

public enum SortingType
{
    ConvertYtoZ,
    ConvertYtoZusingXoffset,
    ConvertAddingRotation,
}

/// <summary>
/// Sets the depth of an object on the map, so that objects further down cover those further up. The depth of everything on the map is the
/// height of its foot.
/// </summary>
public sealed class SortingController : Component
{
    private const float Step = 0.0001f;
    private const float X_OFFSET_MULTIPLIER = 0.0001f;

    /// <summary>
    /// Object that gets the depth. If null, only the parts in <see cref="overlappingPositions"/> get new depths, which begin at the current
    /// depth of this component's object.
    /// </summary>
    public Transform? rootTransform { get; set; }

    /// <summary>Point whose height in the world determines the depth, relative to this object.</summary>
    public Vector2 PivotOffset { get; set; }
    public bool initializeOnStart { get; set; }

    /// <summary>Renderers that get the sorting layer and order.</summary>
    public List<Renderer> renderers { get; init; } = [];

    /// <summary>Parts that cover each other, from back to front. If empty, all objects below this one are used.</summary>
    public List<Transform> overlappingPositions { get; init; } = [];
    public string? SortingLayer { get; set; }
    public int SortingOrder { get; set; }
    public SortingType sortingType { get; set; }
    public float IsometricRotation { get; set; } = 45;

    public void UpdateSorting()
    {
        var p = Owner.Transform.ToWorld(PivotOffset);
        rootTransform?.WorldDepth = sortingType switch
        {
            SortingType.ConvertYtoZ => p.Y,
            SortingType.ConvertYtoZusingXoffset => p.Y + p.X * X_OFFSET_MULTIPLIER,
            SortingType.ConvertAddingRotation => Rotated(p),
            _ => rootTransform.WorldDepth,
        };
        if (sortingType is >= SortingType.ConvertYtoZ and <= SortingType.ConvertAddingRotation) AssignOrders(Owner.Transform.WorldDepth);
        foreach (var renderer in renderers) ApplyOrder(renderer);
    }

    protected override void OnStarted()
    {
        if (initializeOnStart) UpdateSorting();
    }

    private float Rotated(Vector2 p)
    {
        var (sine, cosine) = MathF.SinCos(IsometricRotation * MathF.PI / 180);
        return p.X * cosine - p.Y * sine + p.X * sine + p.Y * cosine;
    }

    private void AssignOrders(float depth)
    {
        if (overlappingPositions.Count == 0)
        {
            AssignOrders(Owner, ref depth);
            return;
        }
        foreach (var part in overlappingPositions) part.WorldDepth = depth -= Step;
    }

    private void AssignOrders(SceneObject parent, ref float depth)
    {
        foreach (var child in parent.Children)
        {
            child.Transform.WorldDepth = depth -= Step;
            if (child.Get<SpriteRenderer>() is { } sprite) ApplyOrder(sprite);
            AssignOrders(child, ref depth);
        }
    }

    private void ApplyOrder(Renderer renderer)
    {
        if (SortingLayer != null) renderer.SortingLayer = SortingLayer;
        renderer.Order = SortingOrder;
    }
}
