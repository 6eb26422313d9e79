namespace Fernhallow.Engine;

/// <summary>
/// The wish of where a camera stands. Position and lens size are kept as they were set, while the camera stays within the bounds.
/// It follows after the late frame hooks, and at once when code sets the rig.
/// </summary>
public sealed class CameraRig : Component
{
    private static readonly List<CameraRig> _all = [];

    private static readonly ResetAtRestart _reset = new(_all.Clear);

    /// <summary>Without one, the main camera is driven.</summary>
    public Camera? Camera { get; set; }

    /// <summary>The wished position, which may lie outside the bounds.</summary>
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

    /// <summary>What the camera may show; null lets it go anywhere.</summary>
    public RectF? Bounds
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    /// <summary>Corners of a convex shape that the middle of the picture never leaves, so that something worth seeing stays in
    /// sight.</summary>
    public IReadOnlyList<Vector2> CenterLimits { get; set; } = [];

    /// <summary>Share of the picture's height that controls cover at its lower edge. So far it may reach below the bounds: what lies there
    /// comes over the controls.</summary>
    public float CoveredHeight { get; init; }

    /// <summary>How much lower than that the camera looks, in units of the world: words may cover the lower part of the
    /// picture.</summary>
    public float DownwardOffset
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    /// <summary>Switches the bounds off for a while.</summary>
    public bool UsesBounds
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    } = true;

    /// <summary>Where the camera stands for a wish: its whole view within the bounds, or in their middle when they are too small.</summary>
    public static Vector2 ClampToBounds(Vector2 desired, Vector2 halfView, RectF bounds)
    {
        var (min, max) = (bounds.Min + halfView, bounds.Max - halfView);
        return new Vector2(
            min.X > max.X ? bounds.Center.X : Math.Clamp(desired.X, min.X, max.X),
            min.Y > max.Y ? bounds.Center.Y : Math.Clamp(desired.Y, min.Y, max.Y));
    }

    /// <summary>The nearest point of a convex shape.</summary>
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

    /// <summary>Where the camera would stand for a wish.</summary>
    public Vector2 ClampPosition(Vector2 desired) =>
        UsesBounds && Bounds is { } bounds && (Camera ?? Camera.Main) is { } camera ? ClampPosition(desired, camera, bounds) : desired;

    public Tween ZoomTo(float size, float seconds, float delay = 0) =>
        Tweens.To(this, () => OrthographicSize, v => OrthographicSize = v, size, seconds, delay);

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
        camera.OrthographicSize = OrthographicSize;
        if (!UsesBounds || Bounds is not { } bounds)
        {
            camera.Owner.Transform.WorldPosition = Position;
            return;
        }
        // A very wide window would see beyond the edges of the world.
        var room = bounds.Size / 2 / camera.HalfView;
        camera.OrthographicSize *= MathF.Min(1, MathF.Min(room.X, room.Y));
        camera.Owner.Transform.WorldPosition = ClampPosition(Position, camera, bounds) - new Vector2(0, DownwardOffset);
    }

    private Vector2 ClampPosition(Vector2 desired, Camera camera, RectF bounds)
    {
        var below = new Vector2(0, 2 * camera.HalfView.Y * CoveredHeight);
        return ClampToBounds(CenterLimits.Count > 2 ? ClosestPoint(desired, CenterLimits)
            : desired, camera.HalfView, bounds with { Min = bounds.Min - below });
    }
}
