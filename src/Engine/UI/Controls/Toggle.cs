namespace Fernhallow.Engine;

/// <summary>On or off. Shows its part "Mark" while it is on and its part "Unmark" while it is off.</summary>
public sealed class Toggle() : ValueControl<bool>(false), IClicked
{
    /// <summary>Of all toggles in one set only one is on.</summary>
    public ToggleSet? Set { get; set; }

    /// <summary>The picture of its own image while it is on.</summary>
    public Sprite? OnSprite { get; set; }

    internal override Sprite? StateSprite => Value && OnSprite != null ? OnSprite : base.StateSprite;

    /// <summary>Clicks it as a finger would.</summary>
    public void Click()
    {
        if (!IsInteractable) return;
        RaiseUsed();
        if (!Value || Set is not { AllowNone: false }) Value = !Value;
    }

    internal override void Use() => Click();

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
        if (Part("Mark") is { } mark) mark.Active = Value;
        if (Part("Unmark") is { } unmark) unmark.Active = !Value;
    }
}
