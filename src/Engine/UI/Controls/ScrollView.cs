namespace Fernhallow.Engine;

/// <summary>A window onto larger content, moved by drag and wheel. Switched off it stands still. Put a <see cref="Mask"/> beside
/// it.</summary>
public sealed class ScrollView : Component, IDragged, IScrolled
{
    private const float WheelStep = 110;
    private const float Friction = 3; // part of its speed that the content loses in a second, roughly
    private const float Spring = 12;
    private const float Memory = 0.024f; // seconds in which the speed of a finger that drags is half forgotten, and a little more

    private SceneObject? _content;
    private Vector2 _speed;
    private Vector2 _glide; // what the wheel still wants to move
    private (Vector2 Way, double Since) _drawn; // by the finger, and not yet in the speed
    private bool _dragged;
    private ScrollView? _outer; // gets the drag that goes the other way

    /// <summary>What moves; its child "Content" unless another is set.</summary>
    public SceneObject? Content { get => _content.Alive() ? _content : _content = Owner.Child("Content"); set => _content = value; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>How far it is scrolled on each axis: x 0 is left, y 1 is the top. An axis without anything to scroll stands
    /// there.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            if (Content is not { } content) return new Vector2(0, 1);
            var (min, range) = Measure(content);
            return new Vector2(range.X > 0.5f ? -min.X / range.X : 0, range.Y > 0.5f ? -min.Y / range.Y : 1);
        }
        set
        {
            if (Content is not { } content) return;
            Layouts.UpdateNow(content);
            _speed = _glide = Vector2.Zero;
            var (min, range) = Measure(content);
            MoveBy(new Vector2(Horizontal ? -value.X * range.X - min.X : 0, Vertical ? -value.Y * range.Y - min.Y : 0));
            MoveBy(-Beyond(content)); // a short list stands at the top
        }
    }

    /// <summary>Scrolls just so far that an object in the content is seen whole.</summary>
    public void ScrollIntoView(SceneObject sceneObject, float margin = 16)
    {
        if (Content is not { } content) return;
        Layouts.UpdateNow(content);
        _speed = _glide = Vector2.Zero;
        var place = Owner.Transform;
        var bounds = sceneObject.Transform.Bounds;
        var (a, b) = (place.ToLocal(sceneObject.Transform.ToWorld(bounds.Min)), place.ToLocal(sceneObject.Transform.ToWorld(bounds.Max)));
        var (view, margins) = (place.Bounds, new Vector2(margin));
        var (below, above) = (view.Min - (Vector2.Min(a, b) - margins), view.Max - (Vector2.Max(a, b) + margins));
        MoveBy(new Vector2(Horizontal ? DistanceIntoView(below.X, above.X) : 0, Vertical ? DistanceIntoView(below.Y, above.Y) : 0));
        MoveBy(-Beyond(content));
    }

    void IDragged.OnDragBegan(Pointer pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        _outer = (way.X > way.Y ? Horizontal : Vertical) ? null : Owner.Parent?.GetAbove<ScrollView>();
        _dragged = _outer == null;
        _speed = _glide = Vector2.Zero;
        _drawn = (Vector2.Zero, Touches.EventTime);
        (_outer as IDragged)?.OnDragBegan(pointer);
    }

    void IDragged.OnDragged(Pointer pointer)
    {
        if (_outer != null)
        {
            ((IDragged)_outer).OnDragged(pointer);
            return;
        }
        if (Content is not { } content) return;
        var place = Owner.Transform;
        var by = place.FromScreen(pointer.Position) - place.FromScreen(pointer.Position - pointer.Delta);
        by = new Vector2(Horizontal ? by.X : 0, Vertical ? by.Y : 0);
        var beyond = Beyond(content);
        // Past its end it follows the finger ever less.
        if (beyond.X * by.X > 0) by.X *= 0.35f;
        if (beyond.Y * by.Y > 0) by.Y *= 0.35f;
        _drawn.Way += by;
        FollowSpeed();
        MoveBy(by);
    }

    void IDragged.OnDragEnded(Pointer pointer)
    {
        (_outer as IDragged)?.OnDragEnded(pointer);
        _outer = null;
        if (_dragged) FollowSpeed(); // who holds still before letting go wants no glide
        _dragged = false;
    }

    void IScrolled.OnScrolled(Pointer pointer)
    {
        var wheel = pointer.Wheel;
        if (!Vertical && wheel.X == 0) wheel = new Vector2(-wheel.Y, 0);
        _speed = Vector2.Zero;
        _glide += new Vector2(Horizontal ? -wheel.X : 0, Vertical ? -wheel.Y : 0) * WheelStep;
    }

    protected override void OnLateFrame()
    {
        var delta = Time.UnscaledDelta;
        if (delta <= 0 || _dragged || Content is not { } content) return;
        var kept = MathF.Exp(-Friction * delta);
        var by = _speed * (1 - kept) / Friction;
        _speed *= kept;
        if (_speed.LengthSquared() < 25) _speed = Vector2.Zero;
        if (_glide != Vector2.Zero)
        {
            var part = _glide.LengthSquared() < 1 ? _glide : _glide * MathF.Min(1, delta * 16);
            _glide -= part;
            by += part;
        }
        var beyond = Beyond(content);
        if (beyond.X != 0) (by.X, _speed.X, _glide.X) = (SpringBack(beyond.X, delta), 0, 0);
        if (beyond.Y != 0) (by.Y, _speed.Y, _glide.Y) = (SpringBack(beyond.Y, delta), 0, 0);
        if (by != Vector2.Zero) MoveBy(by);
    }

    /// <summary>By the finger's own time: frames may be long or short, and hold many steps or none.</summary>
    private void FollowSpeed()
    {
        var passed = (float)(Touches.EventTime - _drawn.Since);
        if (passed <= 0) return;
        _speed = Vector2.Lerp(_drawn.Way / passed, _speed, MathF.Exp(-passed / Memory));
        _drawn = (Vector2.Zero, Touches.EventTime);
    }

    private static float SpringBack(float beyond, float delta) =>
    MathF.Abs(beyond) < 0.5f ? -beyond : -beyond * MathF.Min(1, Spring * delta);

    /// <summary>The shortest way that brings both ends into view, the start first.</summary>
    private static float DistanceIntoView(float toMin, float toMax) => toMax < 0 ? toMax : toMin > 0 ? toMin : 0;

    private void MoveBy(Vector2 by)
    {
        if (by != Vector2.Zero && Content is { } content) content.Transform.Offset += by;
    }

    /// <summary>Where the content's bottom left lies, seen from that of the view, and how far there is to scroll.</summary>
    private (Vector2 Min, Vector2 Range) Measure(SceneObject content)
    {
        var place = content.Transform;
        var view = Owner.Transform.Bounds;
        var min = place.Position + place.Bounds.Min * place.Scale;
        return (min - view.Min, Vector2.Max(Vector2.Zero, place.Size * place.Scale - view.Size));
    }

    /// <summary>How far the content was pulled past its ends.</summary>
    private Vector2 Beyond(SceneObject content)
    {
        var (min, range) = Measure(content);
        var size = content.Transform.Size * content.Transform.Scale;
        var view = Owner.Transform.Size;
        var lowest = new Vector2(-range.X, size.Y < view.Y ? view.Y - size.Y : -range.Y); // what is smaller than the view stands at its top
        var highest = new Vector2(0, size.Y < view.Y ? view.Y - size.Y : 0);
        var beyond = min - Vector2.Clamp(min, lowest, highest);
        return new Vector2(Horizontal ? beyond.X : 0, Vertical ? beyond.Y : 0);
    }
}
