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
    public Vector2 Position { get => Owner.Transform.WorldPosition; set => Place(value, LensSize); }

    public float LensSize
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    } = 5;

    /// <summary>What the camera may show; null lets it go anywhere.</summary>
    public Box? Bounds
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
    public IReadOnlyList<Vector2> Heart { get; set; } = [];

    /// <summary>Share of the picture's height that controls cover at its lower edge. So far it may reach below the bounds: what lies there
    /// comes over the controls.</summary>
    public float Covered { get; init; }

    /// <summary>How much lower than that the camera looks, in units of the world: words may cover the lower part of the
    /// picture.</summary>
    public float Lower
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    /// <summary>Switches the bounds off for a while.</summary>
    public bool Confines
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    } = true;

    /// <summary>Where the camera stands for a wish: its whole view within the bounds, or in their middle when they are too small.</summary>
    public static Vector2 Confine(Vector2 wish, Vector2 halfView, Box bounds)
    {
        var (min, max) = (bounds.Min + halfView, bounds.Max - halfView);
        return new Vector2(
            min.X > max.X ? bounds.Center.X : Math.Clamp(wish.X, min.X, max.X),
            min.Y > max.Y ? bounds.Center.Y : Math.Clamp(wish.Y, min.Y, max.Y));
    }

    /// <summary>The nearest point of a convex shape.</summary>
    internal static Vector2 Nearest(Vector2 wish, IReadOnlyList<Vector2> corners)
    {
        var (nearest, left, right) = (wish, false, false);
        var least = float.MaxValue;
        for (var i = 0; i < corners.Count; i++)
        {
            var (from, side) = (corners[i], corners[(i + 1) % corners.Count] - corners[i]);
            var turn = side.X * (wish.Y - from.Y) - side.Y * (wish.X - from.X);
            (left, right) = (left || turn > 0, right || turn < 0);
            var at = from + side * Math.Clamp(Vector2.Dot(wish - from, side) / MathF.Max(side.LengthSquared(), 1e-6f), 0, 1);
            if (Vector2.DistanceSquared(at, wish) >= least) continue;
            (nearest, least) = (at, Vector2.DistanceSquared(at, wish));
        }
        return left && right ? nearest : wish;
    }

    public void Place(Vector2 position, float lensSize)
    {
        Owner.Transform.WorldPosition = position;
        LensSize = lensSize;
    }

    /// <summary>Where the camera would stand for a wish.</summary>
    public Vector2 StandFor(Vector2 wish) =>
        Confines && Bounds is { } bounds && (Camera ?? Camera.Main) is { } camera ? StandFor(wish, camera, bounds) : wish;

    public Tween LensTo(float size, float seconds, float delay = 0) =>
        Tweens.To(this, () => LensSize, v => LensSize = v, size, seconds, delay);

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
        camera.LensSize = LensSize;
        if (!Confines || Bounds is not { } bounds)
        {
            camera.Owner.Transform.WorldPosition = Position;
            return;
        }
        // A very wide window would see beyond the edges of the world.
        var room = bounds.Size / 2 / camera.HalfView;
        camera.LensSize *= MathF.Min(1, MathF.Min(room.X, room.Y));
        camera.Owner.Transform.WorldPosition = StandFor(Position, camera, bounds) - new Vector2(0, Lower);
    }

    private Vector2 StandFor(Vector2 wish, Camera camera, Box bounds)
    {
        var below = new Vector2(0, 2 * camera.HalfView.Y * Covered);
        return Confine(Heart.Count > 2 ? Nearest(wish, Heart) : wish, camera.HalfView, bounds with { Min = bounds.Min - below });
    }
}
