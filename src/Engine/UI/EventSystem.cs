namespace Fernhallow.Engine;

/// <summary>Passes touches on to the UI, and stores which objects are pressed, dragged, hovered and selected.</summary>
public static class EventSystem
{
    private static readonly List<SceneObject> _found = [];
    private static readonly List<SceneObject> _hovered = []; // object under the mouse, followed by all its parents
    private static readonly List<SceneObject> _chain = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        Enabled = true;
        Selected = null;
        SelectedChanged = null;
        _found.Clear();
        _hovered.Clear();
        _chain.Clear();
    });

    /// <summary>Whether input reaches the UI and the objects of the world that can be tapped.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>Object that has the focus, or null.</summary>
    public static SceneObject? Selected
    {
        get => field.OrNull();
        set
        {
            if (field == value) return;
            var before = field;
            field = value;
            if (before.Alive()) Call<ISelected>(before, static (part, _) => part.OnDeselected(), null);
            // If a handler has selected another object, the events for that object were raised already.
            if (field != value) return;
            if (value.Alive()) Call<ISelected>(value, static (part, _) => part.OnSelected(), null);
            SelectedChanged.Raise(value);
        }
    }

    public static event Action<SceneObject?>? SelectedChanged;

    /// <summary>Returns all objects that accept touches at a point of the screen, from front to back.</summary>
    public static IReadOnlyList<SceneObject> HitsAt(Vector2 screen)
    {
        var hits = new List<SceneObject>();
        Find(screen, hits);
        return hits;
    }

    /// <summary>
    /// Whether a finger is touching the UI at the moment. If this finger isn't on the screen, tells whether the mouse is over the UI.
    /// </summary>
    public static bool IsOverUI(int finger) => Fingers.Find(finger)?.IsOverUI ?? _hovered.Count > 0;

    public static bool IsOverUI(Vector2 screen) => Front(screen) != null;

    /// <summary>
    /// Calls the handler that a touch on this object would reach. It belongs to the object itself or to its nearest parent with such a
    /// handler.
    /// </summary>
    /// <returns>Object whose handler was called, or null.</returns>
    public static SceneObject? Send<T>(SceneObject sceneObject, Action<T, Pointer> action, Pointer pointer) where T : class
    {
        var handler = Handler<T>(sceneObject);
        if (handler != null) Call<T>(handler, (part, p) => action(part, p!), pointer);
        return handler;
    }

    /// <summary>Returns the object that a finger would reach at a point of the screen, or null.</summary>
    internal static SceneObject? Front(Vector2 screen)
    {
        Find(screen, _found);
        foreach (var found in _found)
        {
            if (TapArea.Exclusive is not { Running: true } || !BelongsToWorld(found)) return found;
        }
        return null;
    }

    /// <summary>Whether a finger at this point of the screen would reach the object or one of its descendants.</summary>
    internal static bool IsInFront(SceneObject sceneObject, Vector2 screen) => Front(screen) is { } front && Within(front, sceneObject);

    /// <summary>Returns the object whose handler receives a press on this object, or null.</summary>
    internal static SceneObject? PressTarget(SceneObject over) => Handler<IPressed>(over) ?? Handler<IClicked>(over);

    /// <summary>Returns the disabled control that would receive a click on this object, or null.</summary>
    /// <param name="hasNoEffect">True if nothing reacts to the click.</param>
    internal static Control? DisabledControlAt(SceneObject over, out bool hasNoEffect)
    {
        var clicked = Handler<IClicked>(over);
        hasNoEffect = clicked == null || clicked.Components.All(static c => c is not IClicked || c is Control { IsInteractable: false });
        return hasNoEffect ? clicked?.Get<Control>() : null;
    }

    /// <param name="isMeant">False if the player meant to press another object, for example with the second click of a double click. Such a
    /// press can only begin a drag.</param>
    internal static void Press(Pointer pointer, bool isMeant)
    {
        var over = pointer.Over!;
        if (!Enabled) return;
        HoverOver(over, pointer);
        pointer.Dragged = Handler<IDragged>(over);
        if (!isMeant) return;
        Selected = Handler<ISelected>(over);
        pointer.Pressed = PressTarget(over);
        pointer.CanClick = true;
        if (pointer.Pressed != null) Call<IPressed>(pointer.Pressed, static (part, p) => part.OnPressed(p!), pointer);
    }

    internal static void Move(Pointer pointer)
    {
        if (!Enabled) return;
        HoverOver(pointer.Over, pointer);
        if (pointer.Dragged == null) return;
        if (!pointer.Dragged.Alive())
        {
            pointer.Dragged = null;
            return;
        }
        if (!pointer.IsDragging)
        {
            if (!pointer.HasTravelled) return;
            pointer.IsDragging = true;
            // If a parent is dragged instead of the pressed object, as in a list, the press is cancelled.
            if (pointer.Pressed != pointer.Dragged) Release(pointer);
            Call<IDragged>(pointer.Dragged, static (part, p) => part.OnDragBegan(p!), pointer);
        }
        if (pointer.Dragged != null) Call<IDragged>(pointer.Dragged, static (part, p) => part.OnDragged(p!), pointer);
    }

    /// <summary>
    /// Returns the object under a finger that is being lifted. The pressed control may have moved away from a finger that stays in its
    /// place: just before the press, or because its window is still growing. In these cases, returns the pressed control.
    /// </summary>
    internal static SceneObject? Left(Pointer pointer)
    {
        var over = Front(pointer.Position);
        if (pointer is not { CanClick: true, HasTravelled: false } || !pointer.Pressed.Alive()) return over;
        var place = pointer.Pressed.Transform;
        if (pointer.AimPosition != pointer.PressPosition && IsInFront(pointer.Pressed, place.ToScreen(place.Bounds.Center)))
            return pointer.Pressed;
        if (over == null) return null;
        var hasSlipped = !place.Bounds.Contains(place.FromScreen(pointer.Position)) && PressTarget(over) == null
            && over.GetAbove<Canvas>() == pointer.Pressed.GetAbove<Canvas>();
        return hasSlipped ? pointer.Pressed : over;
    }

    /// <param name="cancelled">Whether the touch was interrupted, so that it must not have an effect.</param>
    internal static void Lift(Pointer pointer, bool cancelled)
    {
        var pressed = pointer.Pressed;
        var clicks = pointer.CanClick && !cancelled && Enabled;
        Release(pointer);
        if (clicks && pointer.Over != null && pressed.Alive() && Handler<IClicked>(pointer.Over) is { } clicked && Within(pressed, clicked))
        {
            Call<IClicked>(clicked, static (part, p) => part.OnClicked(p!), pointer);
        }
        if (pointer.IsDragging)
        {
            if (!cancelled && Enabled && pointer.Over != null && Handler<IDropped>(pointer.Over) is { } target)
                Call<IDropped>(target, static (part, p) => part.OnDropped(p!), pointer);
            if (pointer.Dragged.Alive()) Call<IDragged>(pointer.Dragged, static (part, p) => part.OnDragEnded(p!), pointer);
        }
        pointer.IsDragging = false;
        pointer.Dragged = null;
    }

    /// <returns>True if the UI scrolls, or if it covers the world at this point.</returns>
    internal static bool Scroll(Pointer pointer)
    {
        pointer.Over = Front(pointer.Position);
        if (pointer.Over == null) return false;
        if (Enabled && Handler<IScrolled>(pointer.Over) is { } scrolled)
            Call<IScrolled>(scrolled, static (part, p) => part.OnScrolled(p!), pointer);
        else if (BelongsToWorld(pointer.Over)) return false;
        return true;
    }

    internal static bool HidesWorld(Vector2 screen) => Front(screen) is { } over && !BelongsToWorld(over);

    /// <summary>Whether a window or another canvas covers a point of the screen, but not the object at a second point.</summary>
    internal static bool IsCoveredOnlyAt(Vector2 screen, Vector2 other) =>
        HidesWorld(screen) && Front(screen)?.GetAbove<Canvas>() != Front(other)?.GetAbove<Canvas>();

    /// <summary>
    /// Calls the hover handlers of all objects that the pointer has left or entered, from the frontmost object up to the root.
    /// </summary>
    internal static void HoverOver(SceneObject? over, Pointer pointer)
    {
        if (!Enabled) over = null;
        if (_hovered.Count > 0 ? _hovered[0] == over : over == null) return;
        _chain.Clear();
        for (var at = over; at != null; at = at.Parent) _chain.Add(at);
        for (var i = 0; i < _hovered.Count; i++)
        {
            if (!_chain.Contains(_hovered[i]) && _hovered[i].Alive())
                Call<IHovered>(_hovered[i], static (part, p) => part.OnHoverEnded(p!), pointer);
        }
        for (var i = 0; i < _chain.Count; i++)
        {
            if (!_hovered.Contains(_chain[i])) Call<IHovered>(_chain[i], static (part, p) => part.OnHoverBegan(p!), pointer);
        }
        _hovered.Clear();
        _hovered.AddRange(_chain);
    }

    /// <summary>Calls all enabled handlers of one type on an object.</summary>
    internal static void Call<T>(SceneObject sceneObject, Action<T, Pointer?> action, Pointer? pointer) where T : class
    {
        for (var i = 0; i < sceneObject.Components.Count; i++)
        {
            var component = sceneObject.Components[i];
            if (component is not T handler || !component.Running) continue;
            try
            {
                action(handler, pointer);
            }
            catch (Exception exception)
            {
                Log.Failure(component, exception);
            }
        }
    }

    /// <summary>Returns the object itself or its nearest parent with such a handler, or null.</summary>
    internal static SceneObject? Handler<T>(SceneObject from) where T : class
    {
        for (var at = from; at != null; at = at.Parent)
        {
            foreach (var component in at.Components)
            {
                if (component is not T || !component.Running) continue;
                var isWanted = typeof(T) == typeof(IDragged)
                    ? component is IDragged { WantsDrags: true } : component is not IClicked { WantsClicks: false };
                if (isWanted) return at;
            }
        }
        return null;
    }

    /// <summary>Whether an object is a UI element in the world, such as a sign over a door.</summary>
    private static bool BelongsToWorld(SceneObject sceneObject) => sceneObject.GetAbove<Canvas>() is { Mode: CanvasMode.World };

    private static void Release(Pointer pointer)
    {
        if (pointer.Pressed.Alive()) Call<IReleased>(pointer.Pressed, static (part, p) => part.OnReleased(p!), pointer);
        pointer.Pressed = null;
        pointer.CanClick = false;
    }

    private static bool Within(SceneObject sceneObject, SceneObject above)
    {
        for (var at = sceneObject; at != null; at = at.Parent)
        {
            if (at == above) return true;
        }
        return false;
    }

    private static void Find(Vector2 screen, List<SceneObject> hits)
    {
        hits.Clear();
        for (var i = Canvas.Roots.Count - 1; i >= 0; i--)
        {
            if (hits.Count == 0 && Spotlight.LitAt(Canvas.Roots[i].Owner, screen) is { } lit && FindLit(lit, i, screen, hits)) return;
            Find(i, screen, hits);
        }
    }

    private static void Find(int canvas, Vector2 screen, List<SceneObject> hits)
    {
        var root = Canvas.Roots[canvas];
        if (Matrix3x2.Invert(root.WorldToScreen, out var toWorld)) UITree.Find(root.Owner, Vector2.Transform(screen, toWorld), hits);
    }

    /// <summary>
    /// Finds the object for a touch in the hole of a <see cref="Spotlight"/>. If the target doesn't react at this point, the touch counts
    /// for the centre of the target.
    /// </summary>
    private static bool FindLit(SceneObject lit, int front, Vector2 screen, List<SceneObject> hits)
    {
        foreach (var point in (ReadOnlySpan<Vector2>)[screen, lit.Transform.ToScreen(lit.Transform.Bounds.Center)])
        {
            hits.Clear();
            for (var i = front; i >= 0; i--) Find(i, point, hits);
            if (hits.Count > 0 && PressTarget(hits[0]) is { } receiver && Within(receiver, lit)) return true;
        }
        hits.Clear();
        return false;
    }
}
