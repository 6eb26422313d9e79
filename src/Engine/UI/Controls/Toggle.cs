namespace Fernhallow.Engine;

/// <summary>Control that is on or off. It shows its part "Mark" while it is on, and its part "Unmark" while it is off.</summary>
public sealed class Toggle() : ValueControl<bool>(false), IClicked
{
    /// <summary>Set to which the toggle belongs. Only one toggle of a set is on.</summary>
    public ToggleSet? Set { get; set; }

    /// <summary>Sprite of the control's image while the toggle is on.</summary>
    public Sprite? OnSprite { get; set; }

    internal override Sprite? StateSprite => Value && OnSprite != null ? OnSprite : base.StateSprite;

    /// <summary>Has the same effect as a click by the player.</summary>
    public void Click()
    {
        if (!IsInteractable) return;
        RaiseUsed();
        if (!Value || Set is not { AllowNone: false }) Value = !Value;
    }

    protected internal override void Use() => Click();

    void IClicked.OnClicked(Pointer pointer) => Click();

    protected override void Refresh()
    {
        if (Value && Set is { } set && set.On != this)
        {
            var before = set.On;
            set.On = this;
            if (before.Alive()) before.Value = false;
        }
        else if (!Value && Set?.On == this)
        {
            Set.On = null;
        }
        if (FindPart("Mark") is { } mark) mark.Active = Value;
        if (FindPart("Unmark") is { } unmark) unmark.Active = !Value;
    }
}
