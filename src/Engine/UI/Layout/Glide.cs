namespace Fernhallow.Engine;

/// <summary>
/// Moves the children of a <see cref="Layout"/> smoothly when their places change. A new child appears next to the child before it, and
/// then moves together with it.
/// </summary>
public sealed class Glide
{
    /// <summary>Distance in units at which a child has reached its place.</summary>
    private const float ArrivalDistance = 0.25f;

    // The two lists swap their roles with each update of the layout, so that no memory is allocated.
    private List<Course> _courses = [];
    private List<Course> _previous = [];

    /// <summary>Former offsets of the children, the oldest first. They are kept as long as a press can be meant for them.</summary>
    private readonly List<FormerOffset> _former = [];

    /// <summary>Time in seconds until a child has nearly reached its new place.</summary>
    public float Seconds { get; init; } = 0.35f;

    /// <summary>Whether the children stay where they are shown now.</summary>
    public bool Paused { get; set; }

    /// <summary>Whether a child has not reached its place yet.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>Called before the layout assigns new places to all children.</summary>
    internal void BeginArrangement()
    {
        (_courses, _previous) = (_previous, _courses);
        _courses.Clear();
    }

    /// <summary>Stores the new place of a child, and returns the offset at which the child is shown at first.</summary>
    internal Vector2 Begin(SceneObject child, Vector2 place)
    {
        var (shift, speed) = (Vector2.Zero, Vector2.Zero);
        var known = IndexIn(_previous, child);
        if (known >= 0) (shift, speed) = (child.Transform.Offset - place, _previous[known].Speed);
        else if (_courses.Count > 0) (shift, speed) = (_courses[^1].Shift, _courses[^1].Speed);
        _courses.Add(new Course(child, place, shift, speed));
        IsMoving |= shift != Vector2.Zero;
        return place + shift;
    }

    /// <summary>Moves all children on. Called once per frame.</summary>
    /// <param name="parent">Object of the layout. Children that have left it are ignored.</param>
    internal void Step(SceneObject parent)
    {
        if (_former.Count > 0) _former.RemoveAll(static f => f.Until <= Time.PresentedSeconds - ClickDebounce.MaxAimSeconds);
        if (!IsMoving || Paused) return;
        IsMoving = false;
        for (var i = 0; i < _courses.Count; i++)
        {
            var (child, place, shift, speed) = _courses[i];
            if (shift == Vector2.Zero) continue;
            // A critically damped spring: the child starts gently, doesn't overshoot, and can get a new place on its way.
            var stiffness = 6 / Seconds;
            var (passed, pull) = (Time.UnscaledDelta, speed + stiffness * shift);
            var decay = MathF.Exp(-stiffness * passed);
            (shift, speed) = ((shift + pull * passed) * decay, (speed - stiffness * passed * pull) * decay);
            if (shift.Length() < ArrivalDistance) (shift, speed) = (Vector2.Zero, Vector2.Zero);
            else IsMoving = true;
            _courses[i] = new Course(child, place, shift, speed);
            if (child.Parent != parent) continue;
            _former.Add(new FormerOffset(child, child.Transform.Offset, Time.PresentedSeconds));
            child.Transform.Offset = place + shift;
        }
    }

    /// <summary>Finds the child that was shown at a point of the screen at an earlier time, and has moved since then.</summary>
    /// <param name="parent">Object of the layout.</param>
    /// <param name="time">Time on the clock of <see cref="Time.PresentedSeconds"/>.</param>
    /// <returns>The point of the screen to which this part of the child has moved. Null if there is no such child.</returns>
    internal Vector2? Follow(SceneObject parent, Vector2 screen, double time)
    {
        for (var i = 0; i < _former.Count; i++)
        {
            var (child, offset, until) = _former[i];
            if (until <= time || child.Parent != parent || HasEntry(child, time, end: i)) continue;
            var moved = parent.Transform.ToScreen(parent.Transform.FromScreen(screen) + child.Transform.Offset - offset);
            if (EventSystem.IsInFront(child, moved)) return moved;
        }
        return null;
    }

    /// <summary>Whether one of the first entries already tells where the child was at this time.</summary>
    private bool HasEntry(SceneObject child, double time, int end)
    {
        for (var i = 0; i < end; i++)
        {
            if (_former[i].Child == child && _former[i].Until > time) return true;
        }
        return false;
    }

    private static int IndexIn(List<Course> courses, SceneObject child)
    {
        for (var i = 0; i < courses.Count; i++)
        {
            if (courses[i].Child == child) return i;
        }
        return -1;
    }

    /// <param name="Shift">Distance from the place of the child to where it is shown now.</param>
    /// <param name="Speed">Change of the shift in units per second.</param>
    private readonly record struct Course(SceneObject Child, Vector2 Place, Vector2 Shift, Vector2 Speed);

    /// <param name="Until">Time at which the child left this offset, on the clock of <see cref="Time.PresentedSeconds"/>.</param>
    private readonly record struct FormerOffset(SceneObject Child, Vector2 Offset, double Until);
}
