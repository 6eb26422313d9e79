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
public abstract class Control : Component
{
    /// <summary>Its own switch; <see cref="IsInteractable"/> also asks the groups above.</summary>
    public bool Interactable { get; set; } = true;

    public bool IsInteractable => Interactable;

    public ControlState State { get; private set; }

    /// <summary>Shows this state whatever happens.</summary>
    public ControlState? ShownState { get; set; }

    /// <summary>Pictures that replace the normal one.</summary>
    public Picture? HighlightedPicture { get; set; }

    /// <inheritdoc cref="HighlightedPicture"/>
    public Picture? PressedPicture { get; set; }

    /// <inheritdoc cref="HighlightedPicture"/>
    public Picture? SelectedPicture { get; set; }

    /// <inheritdoc cref="HighlightedPicture"/>
    public Picture? DisabledPicture { get; set; }

    /// <summary>Multiplies the image and what is on it while it can't be used.</summary>
    public Color DisabledTint { get; set; } = Color.White;

    /// <summary>How far what lies on it sinks while it is pressed.</summary>
    public float PressDepth { get; set; } = 8;

    /// <summary>How much it grows under the mouse. Only its look grows.</summary>
    public float HoverScale { get; set; } = 1.04f;

    public event Action<ControlState>? StateChanged;

    internal void ShowState(ControlState state)
    {
        if (State == state) return;
        State = state;
        StateChanged.Raise(state);
    }
}

/// <summary>A control with a value. Setting it tells the listeners only when it differs.</summary>
public abstract class ValueControl<T> : Control
{
    private T _value;

    protected ValueControl(T value) => _value = value;

    public T Value
    {
        get => _value;
        set
        {
            if (Take(value)) Changed.Raise(_value);
        }
    }

    public event Action<T>? Changed;

    /// <summary>Sets the value without telling anybody.</summary>
    public void SetQuietly(T value) => Take(value);

    /// <summary>Brings a wanted value into the allowed range.</summary>
    protected virtual T Allow(T value) => value;

    /// <summary>Brings what is seen in line with the value.</summary>
    protected virtual void Refresh() { }

    private bool Take(T value)
    {
        value = Allow(value);
        if (EqualityComparer<T>.Default.Equals(_value, value)) return false;
        _value = value;
        if (HasOwner) Refresh();
        return true;
    }
}
