namespace Fernhallow.Engine;

/// <summary>
/// Target position and zoom of a camera. The target may lie outside of <see cref="Bounds"/>, but the camera itself stays within them. The
/// camera follows after the late frame hooks, and immediately when code changes this component.
/// </summary>
public sealed class CameraRig : Component
{
    private static readonly List<CameraRig> _all = [];

    private static readonly ResetAtRestart _reset = new(_all.Clear);

    /// <summary>Camera that is moved. Null for the main camera.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Target position of the camera. It may lie outside of the bounds.</summary>
    public Vector2 Position { get => Owner.Transform.WorldPosition; set => Place(value, OrthographicSize); }

    public float OrthographicSize
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    } = 5;

    /// <summary>Part of the world that the camera may show. Null for no limit.</summary>
    public RectF? Bounds
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    /// <summary>
    /// Larger part of the world that the camera may show if the view doesn't fit into <see cref="Bounds"/>. Null if there is nothing more
    /// to see.
    /// </summary>
    public RectF? OuterBounds { get; init; }

    /// <summary>
    /// Corners of a convex polygon that the middle of the picture never leaves, so that there is always something interesting to see.
    /// </summary>
    public IReadOnlyList<Vector2> CenterLimits { get; set; } = [];

    /// <summary>
    /// Fraction of the picture's height that is covered by controls at the lower edge. The picture may extend below the bounds by this
    /// fraction, so that the lowest objects can be seen above the controls.
    /// </summary>
    public float CoveredHeight { get; init; }

    /// <summary>
    /// Distance in world units by which the camera looks lower than its target position, for example while a text covers the lower part of
    /// the picture.
    /// </summary>
    public float DownwardOffset
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    /// <summary>
    /// Largest <see cref="OrthographicSize"/> at which the view fits into the bounds. Beyond this value, the camera doesn't show more.
    /// </summary>
    public float LargestSize
    {
        get
        {
            if (!UsesBounds || Bounds is not { } bounds || (Camera ?? Camera.Main) is not { } camera) return float.PositiveInfinity;
            var (whole, pixels) = (OuterBounds ?? bounds, camera.PixelRect.Size);
            return MathF.Min(whole.Height, whole.Width * pixels.Y / MathF.Max(1, pixels.X)) / 2;
        }
    }

    /// <summary>Whether the camera stays within <see cref="Bounds"/>.</summary>
    public bool UsesBounds
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    } = true;

    /// <summary>
    /// Returns the nearest position at which the whole view lies within the bounds. If the bounds are too small for the view, returns their
    /// centre.
    /// </summary>
    public static Vector2 ClampToBounds(Vector2 desired, Vector2 halfView, RectF bounds)
    {
        var (min, max) = (bounds.Min + halfView, bounds.Max - halfView);
        return new Vector2(
            min.X > max.X ? bounds.Center.X : Math.Clamp(desired.X, min.X, max.X),
            min.Y > max.Y ? bounds.Center.Y : Math.Clamp(desired.Y, min.Y, max.Y));
    }

    /// <summary>Returns the point of a convex polygon that is nearest to a position.</summary>
    internal static Vector2 ClosestPoint(Vector2 desired, IReadOnlyList<Vector2> corners)
    {
        var (nearest, left, right) = (desired, false, false);
        var least = float.MaxValue;
        for (var i = 0; i < corners.Count; i++)
        {
            var (from, side) = (corners[i], corners[(i + 1) % corners.Count] - corners[i]);
            var turn = side.X * (desired.Y - from.Y) - side.Y * (desired.X - from.X);
            (left, right) = (left || turn > 0, right || turn < 0);
            var at = from + side * Math.Clamp(Vector2.Dot(desired - from, side) / MathF.Max(side.LengthSquared(), 1e-6f), 0, 1);
            if (Vector2.DistanceSquared(at, desired) >= least) continue;
            (nearest, least) = (at, Vector2.DistanceSquared(at, desired));
        }
        return left && right ? nearest : desired;
    }

    public void Place(Vector2 position, float orthographicSize)
    {
        Owner.Transform.WorldPosition = position;
        OrthographicSize = orthographicSize;
    }

    /// <summary>Returns the position that the camera would have for a target position.</summary>
    public Vector2 ClampPosition(Vector2 desired) =>
        UsesBounds && Bounds is { } bounds && (Camera ?? Camera.Main) is { } camera ? ClampPosition(desired, camera, bounds) : desired;

    public Tween ZoomTo(float size, float seconds, float delay = 0) =>
        Tweens.To(this, () => MathF.Min(OrthographicSize, LargestSize), v => OrthographicSize = v, size, seconds, delay);

    internal static void ApplyAll()
    {
        foreach (var rig in _all) rig.Apply();
    }

    protected override void OnEnabled()
    {
        _all.Add(this);
        Apply();
    }

    protected override void OnDisabled() => _all.Remove(this);

    private void Apply()
    {
        if (!Running || (Camera ?? Camera.Main) is not { Running: true } camera) return;
        // A very wide window would otherwise show the area beyond the edges of the world.
        camera.OrthographicSize = MathF.Min(OrthographicSize, LargestSize);
        camera.Owner.Transform.WorldPosition = !UsesBounds || Bounds is not { } bounds
            ? Position : ClampPosition(Position, camera, bounds) - new Vector2(0, DownwardOffset);
    }

    private Vector2 ClampPosition(Vector2 desired, Camera camera, RectF bounds)
    {
        var (view, center) = (camera.HalfView, CenterLimits.Count > 2 ? ClosestPoint(desired, CenterLimits) : desired);
        var covered = new Vector2(0, 2 * view.Y * CoveredHeight);
        var position = ClampToBounds(center, view, bounds with { Min = bounds.Min - covered });
        return OuterBounds is { } outer ? ClampToBounds(position, view, outer) : position;
    }
}
