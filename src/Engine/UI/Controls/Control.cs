namespace Fernhallow.Engine;

public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Selected,
    Disabled,
}

/// <summary>Something that can be used with a finger. It changes the look of the image on its own object by state.</summary>
public abstract class Control : Component, IPressed, IReleased, IHovered, ISelected
{
    private const float AnimationSpeed = 18; // how quickly it grows and sinks

    private bool _hovered;
    private bool _pressed;
    private float _hoverProgress;
    private float _pressProgress;

    /// <summary>A control is used, by a finger or a key. For what all of them share, such as their sound.</summary>
    public static event Action<Control>? Used;

    /// <summary>It has a sound of its own, or is no control to the eye, such as a whole screen to tap.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>Its own switch; <see cref="IsInteractable"/> also asks the groups above.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether it would lead anywhere at this moment; if not it rests, and says so when it is tapped.</summary>
    public Func<bool>? CanExecute { get; set; }

    /// <summary>Why it rests, in a few words for whoever taps it; empty when that can be seen.</summary>
    public Func<string>? DisabledReason { get; set; }

    public bool IsInteractable
    {
        get
        {
            if (!Interactable || !Enabled || Destroyed || CanExecute?.Invoke() == false) return false;
            for (var at = Owner; at != null; at = at.Parent)
            {
                if (at.Get<Group>() is not { Enabled: true } group) continue;
                if (!group.Interactable) return false;
                if (group.IgnoreParents) return true;
            }
            return true;
        }
    }

    /// <summary>It can be used, and a finger on its middle would reach it: no window and no mask lies before it.</summary>
    public bool IsReachable
    {
        get
        {
            if (!Running || !IsInteractable) return false;
            for (var at = EventSystem.Front(Owner.Transform.Aim); at != null; at = at.Parent)
            {
                if (at == Owner) return true;
            }
            return false;
        }
    }

    public ControlState State =>
        ShownState ?? (!IsInteractable ? ControlState.Disabled
            : _pressed && _hovered ? ControlState.Pressed
            : _hovered ? ControlState.Highlighted
            : EventSystem.Selected == Owner ? ControlState.Selected
            : ControlState.Normal);

    /// <summary>Shows this state whatever happens.</summary>
    public ControlState? ShownState { get; set; }

    /// <summary>Pictures that replace the normal one.</summary>
    public Sprite? HighlightedSprite { get; set; }

    /// <inheritdoc cref="HighlightedSprite"/>
    public Sprite? PressedSprite { get; set; }

    /// <inheritdoc cref="HighlightedSprite"/>
    public Sprite? SelectedSprite { get; set; }

    /// <inheritdoc cref="HighlightedSprite"/>
    public Sprite? DisabledSprite { get; set; }

    /// <summary>Multiplies everything on it while it can't be used.</summary>
    public Color DisabledTint { get; set; } = Color.White;

    /// <summary>How far what lies on it sinks while it is pressed. Without a pressed picture the whole control sinks half as far.</summary>
    public float PressDepth { get; set; } = 8;

    /// <summary>How much it grows under the mouse. Only its look grows.</summary>
    public float HoverScale { get; set; } = 1.04f;

    internal Color TintBelow => DisabledTint != Color.White && State == ControlState.Disabled ? DisabledTint : Color.White;

    /// <summary>The keyboard's focus is on it.</summary>
    internal bool HasFocusRing => ShownState == ControlState.Selected || (FocusKeys.IsVisible && EventSystem.Selected == Owner);

    internal virtual Sprite? StateSprite => State switch
    {
        ControlState.Highlighted => HighlightedSprite,
        ControlState.Pressed => PressedSprite,
        ControlState.Selected => SelectedSprite,
        ControlState.Disabled => DisabledSprite,
        _ => null,
    };

    void IPressed.OnPressed(Pointer pointer)
    {
        if (!IsInteractable) return;
        _pressed = _hovered = true;
        Press(pointer);
    }

    void IReleased.OnReleased(Pointer pointer)
    {
        if (!_pressed) return;
        _pressed = false;
        Release(pointer);
    }

    void IHovered.OnHoverBegan(Pointer pointer) => _hovered = true;

    void IHovered.OnHoverEnded(Pointer pointer) => _hovered = false;

    void ISelected.OnSelected() => Select(true);

    void ISelected.OnDeselected() => Select(false);

    protected virtual void Press(Pointer pointer) { }

    protected virtual void Release(Pointer pointer) { }

    protected virtual void Select(bool selected) { }

    protected override void OnDisabled() => _pressed = _hovered = false;

    /// <summary>The object of this name anywhere below, which shows a part of the control.</summary>
    protected SceneObject? Part(string name) => FindBelow(Owner, name);

    private protected void RaiseUsed() => Used.Raise(l => l(this));

    /// <summary>Does what a click does.</summary>
    internal virtual void Use() { }

    /// <summary>Moves its look towards that of the present state.</summary>
    internal void Animate()
    {
        var state = State;
        var step = MathF.Min(1, Time.UnscaledDelta * AnimationSpeed);
        _hoverProgress = Approach(_hoverProgress, state == ControlState.Highlighted ? 1 : 0, step);
        _pressProgress = state == ControlState.Pressed ? 1 : Approach(_pressProgress, 0, step); // a press is seen at once
    }

    /// <summary>What happens to the control as a whole, in the world.</summary>
    internal Matrix3x2 ApplyHoverScale(in Matrix3x2 toWorld)
    {
        var drop = PressedSprite == null ? _pressProgress * PressDepth / 2 : 0;
        if (_hoverProgress == 0 && drop == 0) return Matrix3x2.Identity;
        return Within(Matrix3x2.CreateScale(
            1 + (HoverScale - 1) * _hoverProgress, Owner.Transform.Bounds.Center) * Matrix3x2.CreateTranslation(0, -drop), toWorld);
    }

    /// <summary>What happens besides to everything that lies on it.</summary>
    internal Matrix3x2 ApplyPressOffset(in Matrix3x2 toWorld) =>
        _pressProgress == 0 || PressedSprite == null ? Matrix3x2.Identity
        : Within(Matrix3x2.CreateTranslation(0, -PressDepth * _pressProgress), toWorld);

    private static Matrix3x2 Within(in Matrix3x2 local, in Matrix3x2 toWorld) =>
        Matrix3x2.Invert(toWorld, out var back) ? back * local * toWorld : Matrix3x2.Identity;

    private static float Approach(float from, float to, float step) => MathF.Abs(to - from) < 0.01f ? to : from + (to - from) * step;

    private static SceneObject? FindBelow(SceneObject sceneObject, string name)
    {
        foreach (var child in sceneObject.Children)
        {
            if (child.Name == name) return child;
            if (FindBelow(child, name) is { } found) return found;
        }
        return null;
    }
}
