namespace Fernhallow.Engine;

/// <summary>
/// Area in which an object of the world can be tapped, in the object's own coordinates. Where several areas overlap, the one that is drawn
/// last gets the tap.
/// </summary>
public sealed class TapArea : Component
{
    private static readonly List<TapArea> _all = [];
    private static readonly ResetAtRestart _reset = new(static () =>
    {
        _all.Clear();
        Exclusive = null;
    });

    /// <summary>
    /// If set, only this area reacts to taps while it is active. All other areas, and UI elements that are part of the world, are ignored.
    /// </summary>
    public static TapArea? Exclusive { get; set; }

    /// <summary>Corners of a polygon. If there are none, the area is <see cref="Rect"/>.</summary>
    public IReadOnlyList<Vector2> Points { get; set; } = [];

    public RectF Rect { get; set; } = new(new Vector2(-0.5f), new Vector2(0.5f));

    /// <summary>Whether the area is only the ellipse inside <see cref="Rect"/>.</summary>
    public bool Ellipse { get; set; }

    /// <summary>
    /// Renderers of the object. If one of them is opaque at the tapped point, the object gets the tap. At all other points of the area, the
    /// object gets the tap only if no other object is there.
    /// </summary>
    public Func<IEnumerable<SpriteRenderer>>? SpriteRenderers { get; init; }

    /// <summary>
    /// Whether the area gets the tap before all other areas. For small objects that lie in front of larger objects for a short time.
    /// </summary>
    public bool HasPriority { get; init; }

    /// <summary>Whether this is the ground, which gets a tap only if there is no other object.</summary>
    public bool IsBackground { get; init; }

    /// <summary>
    /// Raised when the area is tapped without moving the map. Handlers of this object and its parents (<see cref="ITapped"/>) are called
    /// before.
    /// </summary>
    public event Action<Pointer>? Tapped;

    /// <summary>Returns the frontmost area at a point of the screen, or null.</summary>
    /// <param name="filter">Returns false for areas that are ignored. Null includes all areas.</param>
    public static TapArea? At(Vector2 screen, Func<TapArea, bool>? filter = null) =>
        Front(screen, static (area, at) => !area.IsBackground && area.Contains(at), filter)
        ?? Front(screen, static (area, at) => !area.IsBackground && area.Encloses(at), filter)
        ?? Front(screen, static (area, at) => area.Contains(at), filter);

    /// <summary>Returns the area that gets a tap at this point of the screen.</summary>
    internal static TapArea? TapTargetAt(Vector2 finger) =>
        Exclusive is { Running: true } ? At(finger, static a => a == Exclusive) : At(finger);

    public bool Contains(Vector2 world) => SpriteRenderers == null ? Encloses(world) : SpriteRenderers().Any(s => s.IsOpaqueAt(world));

    /// <summary>Has the same effect as a tap by the player.</summary>
    public void Tap(Pointer pointer)
    {
        if (!Running || !EventSystem.Enabled) return;
        EventSystem.Selected = Owner;
        if (EventSystem.Handler<ITapped>(Owner) is { } tapped)
            EventSystem.Call<ITapped>(tapped, static (part, p) => part.OnTapped(p!), pointer);
        Tapped.Raise(pointer);
    }

    protected override void OnEnabled() => _all.Add(this);

    protected override void OnDisabled() => _all.Remove(this);

    private static TapArea? Front(Vector2 screen, Func<TapArea, Vector2, bool> isHit, Func<TapArea, bool>? filter)
    {
        if (Camera.Main is not { } camera) return null;
        var depth = camera.Owner.Transform.WorldDepth;
        TapArea? front = null;
        foreach (var area in _all)
        {
            if (!area.Running || filter?.Invoke(area) == false) continue;
            if (isHit(area, camera.ToWorld(screen, area.Owner.Transform.WorldDepth - depth))
                && (front == null || area.IsOver(front))) front = area;
        }
        return front;
    }

    private bool Encloses(Vector2 world)
    {
        if (!Matrix3x2.Invert(Owner.Transform.LocalToWorld, out var back)) return false; // an object with the scale 0 can't be tapped
        var local = Vector2.Transform(world, back);
        if (Points.Count > 0) return IsInPolygon(Points, local);
        if (!Rect.Contains(local)) return false;
        return !Ellipse || ((local - Rect.Center) / (Rect.Size / 2)).LengthSquared() <= 1;
    }

    private static bool IsInPolygon(IReadOnlyList<Vector2> corners, Vector2 point)
    {
        var inside = false;
        for (int i = 0, j = corners.Count - 1; i < corners.Count; j = i++)
        {
            var (a, b) = (corners[i], corners[j]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X) inside = !inside;
        }
        return inside;
    }

    private bool IsOver(TapArea other)
    {
        if (HasPriority != other.HasPriority) return HasPriority;
        var (mine, others) = (FrontRenderer(), other.FrontRenderer());
        if (mine != null && others != null && mine != others) return mine.IsOver(others);
        // Without a renderer to compare, the area with the smaller depth is in front.
        return Owner.Transform.WorldDepth <= other.Owner.Transform.WorldDepth;
    }

    /// <summary>Returns the renderer whose position in the drawing order decides which area is in front.</summary>
    private Renderer? FrontRenderer() =>
        SpriteRenderers?.Invoke().FirstOrDefault()
        ?? Owner.Get<Renderer>() ?? Owner.GetBelow<Renderer>().FirstOrDefault() ?? Owner.GetAbove<Renderer>();
}
