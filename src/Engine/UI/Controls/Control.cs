namespace Fernhallow.Engine;

public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Selected,
    Disabled,
}

/// <summary>UI element that reacts to a finger. The image on the same object changes with the <see cref="State"/>.</summary>
public abstract class Control : Component, IPressed, IReleased, IHovered, ISelected
{
    private const float AnimationSpeed = 18; // speed of the animations for hovering and pressing

    private bool _hovered;
    private bool _pressed;
    private float _hoverProgress;
    private float _pressProgress;

    /// <summary>
    /// Raised when any control is used, by a finger or a key. For reactions that all controls share, such as their sound.
    /// </summary>
    public static event Action<Control>? Used;

    /// <summary>
    /// Whether the common sound of all controls is turned off for this control. For controls with a sound of their own, and for those that
    /// don't look like a control, such as a whole screen that can be tapped.
    /// </summary>
    public bool IsQuiet { get; set; }

    /// <summary>
    /// Whether the control itself is switched on. <see cref="IsInteractable"/> also takes groups above the control into account.
    /// </summary>
    public bool Interactable { get; set; } = true;

    /// <summary>
    /// Tells whether using the control would have an effect now. If not, the control is disabled, and a tap on it shows the
    /// <see cref="DisabledReason"/>.
    /// </summary>
    public Func<bool>? CanExecute { get; set; }

    /// <summary>Returns a short reason for a player who taps the disabled control. Empty if the reason is visible anyway.</summary>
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

    /// <summary>
    /// Whether the control can be used, and a finger on its centre would reach it. False while a window or a mask covers it, or while its
    /// centre is outside the screen.
    /// </summary>
    public bool IsReachable
    {
        get
        {
            if (!Running || !IsInteractable) return false;
            var aim = Owner.Transform.Aim;
            return new RectF(Vector2.Zero, Screen.Size).Contains(aim) && EventSystem.IsInFront(Owner, aim);
        }
    }

    public ControlState State =>
        ShownState ?? (!IsInteractable ? ControlState.Disabled
            : _pressed && _hovered ? ControlState.Pressed
            : _hovered ? ControlState.Highlighted
            : EventSystem.Selected == Owner ? ControlState.Selected
            : ControlState.Normal);

    /// <summary>State that is always shown. Null to show the real state.</summary>
    public ControlState? ShownState { get; set; }

    /// <summary>Sprite that replaces the normal one while the control is in the state after which this property is named.</summary>
    public Sprite? HighlightedSprite { get; set; }

    /// <inheritdoc cref="HighlightedSprite"/>
    public Sprite? PressedSprite { get; set; }

    /// <inheritdoc cref="HighlightedSprite"/>
    public Sprite? SelectedSprite { get; set; }

    /// <inheritdoc cref="HighlightedSprite"/>
    public Sprite? DisabledSprite { get; set; }

    /// <summary>Colour that multiplies the control and everything on it while it can't be used.</summary>
    public Color DisabledTint { get; set; } = Color.White;

    /// <summary>
    /// Distance by which the content moves down while the control is pressed. Without a <see cref="PressedSprite"/>, the whole control
    /// moves down by half of this distance.
    /// </summary>
    public float PressDepth { get; set; } = 8;

    /// <summary>Scale of the control under the mouse. This changes only the appearance, not the area for touches.</summary>
    public float HoverScale { get; set; } = 1.04f;

    internal Color TintBelow => DisabledTint != Color.White && State == ControlState.Disabled ? DisabledTint : Color.White;

    /// <summary>Whether the control is highlighted because it has the focus of the keyboard.</summary>
    internal bool HasFocusRing =>
        ShownState == ControlState.Selected || (FocusKeys.IsVisible && EventSystem.Selected == Owner && IsReachable);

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

    /// <summary>Returns the descendant with this name, which shows a part of the control.</summary>
    protected SceneObject? FindPart(string name) => FindBelow(Owner, name);

    private protected void RaiseUsed() => Used.Raise(l => l(this));

    /// <summary>Has the same effect as a click.</summary>
    protected internal virtual void Use() { }

    /// <summary>
    /// Whether the keyboard can reach the control now. False for a control that would have no effect, although it reacts to taps.
    /// </summary>
    protected internal virtual bool TakesFocus => true;

    /// <summary>Gives the control the focus of the keyboard and highlights it, as if the player had pressed Tab.</summary>
    public void FocusByKey()
    {
        FocusKeys.IsVisible = true;
        EventSystem.Selected = Owner;
    }

    /// <summary>Continues the animations towards the current state.</summary>
    internal void Animate()
    {
        var state = State;
        var step = MathF.Min(1, Time.UnscaledDelta * AnimationSpeed);
        _hoverProgress = Approach(_hoverProgress, state == ControlState.Highlighted ? 1 : 0, step);
        _pressProgress = state == ControlState.Pressed ? 1 : Approach(_pressProgress, 0, step); // a press is visible immediately
    }

    /// <summary>Returns the transformation of the whole control in the world while it is hovered or pressed.</summary>
    internal Matrix3x2 ApplyHoverScale(in Matrix3x2 toWorld)
    {
        var drop = PressedSprite == null ? _pressProgress * PressDepth / 2 : 0;
        if (_hoverProgress == 0 && drop == 0) return Matrix3x2.Identity;
        return Within(Matrix3x2.CreateScale(
            1 + (HoverScale - 1) * _hoverProgress, Owner.Transform.Bounds.Center) * Matrix3x2.CreateTranslation(0, -drop), toWorld);
    }

    /// <summary>Returns the additional transformation of everything on the control while it is pressed.</summary>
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
