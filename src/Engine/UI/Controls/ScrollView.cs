namespace Fernhallow.Engine;

/// <summary>
/// Shows a part of larger content, which moves by dragging and with the mouse wheel. While the component is disabled, the content doesn't
/// move. Add a <see cref="Mask"/> to the same object to hide the rest of the content.
/// </summary>
public sealed class ScrollView : Component, IDragged, IScrolled
{
    private const float WheelStep = 110;
    private const float Friction = 3; // rate per second at which the content loses its speed
    private const float Spring = 12;

    private SceneObject? _content;
    private Vector2 _speed;
    private Vector2 _glide; // remaining distance of the last turns of the mouse wheel
    private DragSpeed _dragSpeed;
    private bool _dragged;
    private ScrollView? _outer; // outer view that handles the current drag, if this view doesn't scroll in that direction

    /// <summary>Object that moves. By default, this is the child "Content".</summary>
    public SceneObject? Content { get => _content.Alive() ? _content : _content = Owner.Child("Content"); set => _content = value; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>
    /// Scroll position on each axis, from 0 to 1: x is 0 at the left end, and y is 1 at the top. If there is nothing to scroll, the
    /// position is (0, 1).
    /// </summary>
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
            MoveBy(-Beyond(content)); // a short list stays at the top
        }
    }

    /// <summary>Scrolls just as far as necessary to show an object of the content completely.</summary>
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

    /// <summary>
    /// False if the view shows the whole content. A press that slips a little is then still a click, as it is outside of lists.
    /// </summary>
    bool IDragged.WantsDrags
    {
        get
        {
            if (Content is not { } content) return false;
            var range = Measure(content).Range;
            return (Horizontal && range.X > 0.5f) || (Vertical && range.Y > 0.5f);
        }
    }

    void IDragged.OnDragBegan(Pointer pointer)
    {
        var distance = Vector2.Abs(pointer.Position - pointer.PressPosition);
        _outer = (distance.X > distance.Y ? Horizontal : Vertical) ? null : Owner.Parent?.GetAbove<ScrollView>();
        _dragged = _outer == null;
        _speed = _glide = Vector2.Zero;
        _dragSpeed.Reset();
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
        // Beyond its end, the content follows the finger more slowly.
        if (beyond.X * by.X > 0) by.X *= 0.35f;
        if (beyond.Y * by.Y > 0) by.Y *= 0.35f;
        _dragSpeed.Update(by);
        MoveBy(by);
    }

    void IDragged.OnDragEnded(Pointer pointer)
    {
        (_outer as IDragged)?.OnDragEnded(pointer);
        _outer = null;
        if (!_dragged) return;
        _dragged = false;
        _dragSpeed.Update(Vector2.Zero); // a finger that stops before it is lifted must not cause a further movement
        _speed = _dragSpeed.Value;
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

    private static float SpringBack(float beyond, float delta) =>
    MathF.Abs(beyond) < 0.5f ? -beyond : -beyond * MathF.Min(1, Spring * delta);

    /// <summary>
    /// Returns the shortest distance that brings an object into view. If it is too large for the view, its start is visible.
    /// </summary>
    private static float DistanceIntoView(float toMin, float toMax) => toMax < 0 ? toMax : toMin > 0 ? toMin : 0;

    private void MoveBy(Vector2 by)
    {
        if (by != Vector2.Zero && Content is { } content) content.Transform.Offset += by;
    }

    /// <summary>
    /// Returns the position of the content's bottom left corner in the view, and the distance over which the content can be scrolled.
    /// </summary>
    private (Vector2 Min, Vector2 Range) Measure(SceneObject content)
    {
        var place = content.Transform;
        var view = Owner.Transform.Bounds;
        var min = place.Position + place.Bounds.Min * place.Scale;
        return (min - view.Min, Vector2.Max(Vector2.Zero, place.Size * place.Scale - view.Size));
    }

    /// <summary>Returns the distance by which the content was dragged beyond its ends.</summary>
    private Vector2 Beyond(SceneObject content)
    {
        var (min, range) = Measure(content);
        var size = content.Transform.Size * content.Transform.Scale;
        var view = Owner.Transform.Size;
        // Content that is smaller than the view stays at the top.
        var lowest = new Vector2(-range.X, size.Y < view.Y ? view.Y - size.Y : -range.Y);
        var highest = new Vector2(0, size.Y < view.Y ? view.Y - size.Y : 0);
        var beyond = min - Vector2.Clamp(min, lowest, highest);
        return new Vector2(Horizontal ? beyond.X : 0, Vertical ? beyond.Y : 0);
    }
}
