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
            if (child.Parent == parent) child.Transform.Offset = place + shift;
        }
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
}
