namespace Fernhallow.Engine;

/// <summary>Where an object of the world can be tapped, in its own coordinates. Of several under a finger the one drawn last
/// counts.</summary>
public sealed class TapArea : Component
{
    private static readonly List<TapArea> _all = [];
    private static readonly ResetAtRestart _reset = new(static () =>
    {
        _all.Clear();
        Exclusive = null;
    });

    /// <summary>While it can be tapped, fingers reach no other, and no sign that hangs in the world.</summary>
    public static TapArea? Exclusive { get; set; }

    /// <summary>Corners of a polygon; without any the area is <see cref="Rect"/>.</summary>
    public IReadOnlyList<Vector2> Points { get; set; } = [];

    public RectF Rect { get; set; } = new(new Vector2(-0.5f), new Vector2(0.5f));

    /// <summary>Only the ellipse inside the box.</summary>
    public bool Ellipse { get; set; }

    /// <summary>
    /// What is drawn of it. Where it hides what stands behind it, it takes the tap; beside that, within the polygon or the box, only if
    /// nothing else is there.
    /// </summary>
    public Func<IEnumerable<SpriteRenderer>>? SpriteRenderers { get; init; }

    /// <summary>Something small that lies for a short time where larger things can be tapped, too.</summary>
    public bool HasPriority { get; init; }

    /// <summary>The ground, on which everything else stands.</summary>
    public bool IsBackground { get; init; }

    /// <summary>Tapped without moving the map. Handlers on this object and above, see <see cref="ITapped"/>, are told first.</summary>
    public event Action<Pointer>? Tapped;

    /// <summary>The front area under a point of the screen.</summary>
    /// <param name="filter">The others let the finger through; all count if not given.</param>
    public static TapArea? At(Vector2 screen, Func<TapArea, bool>? filter = null) =>
        Front(screen, static (area, at) => !area.IsBackground && area.Contains(at), filter)
        ?? Front(screen, static (area, at) => !area.IsBackground && area.Encloses(at), filter)
        ?? Front(screen, static (area, at) => area.Contains(at), filter);

    /// <summary>Who gets the tap of a finger there.</summary>
    internal static TapArea? TapTargetAt(Vector2 finger) =>
        Exclusive is { Running: true } ? At(finger, static a => a == Exclusive) : At(finger);

    public bool Contains(Vector2 world) => SpriteRenderers == null ? Encloses(world) : SpriteRenderers().Any(s => s.IsOpaqueAt(world));

    /// <summary>Does what a finger does here.</summary>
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
        if (!Matrix3x2.Invert(Owner.Transform.LocalToWorld, out var back)) return false; // shrunk to nothing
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
        // Without a picture to compare, the nearer one lies in front.
        return Owner.Transform.WorldDepth <= other.Owner.Transform.WorldDepth;
    }

    /// <summary>The renderer whose place in the order of drawing stands for this area.</summary>
    private Renderer? FrontRenderer() =>
        SpriteRenderers?.Invoke().FirstOrDefault()
        ?? Owner.Get<Renderer>() ?? Owner.GetBelow<Renderer>().FirstOrDefault() ?? Owner.GetAbove<Renderer>();
}
