namespace Fernhallow.Engine;

/// <summary>Control that raises an event when it is clicked.</summary>
public sealed class Button : Control, IClicked
{
    private double _clickedAt = double.NegativeInfinity;

    public event Action? Clicked;

    /// <summary>
    /// Whether the second click of a double click is ignored. For purchases, because the price may have changed after the first click. A
    /// third click counts again, because it is hardly an accident.
    /// </summary>
    public bool IgnoresDoubleClick { get; set; }

    /// <summary>Has the same effect as a click by the player: nothing happens while the button can't be used.</summary>
    public void Click()
    {
        if (!IsInteractable) return;
        RaiseUsed();
        Clicked.Raise();
    }

    /// <summary>Removes all subscribers, before the button gets another function.</summary>
    public void ClearListeners() => Clicked = null;

    protected internal override void Use() => Click();

    void IClicked.OnClicked(Pointer pointer)
    {
        var isFlurry = Touches.EventTime - _clickedAt <= ClickDebounce.RapidClickSeconds;
        _clickedAt = Touches.EventTime;
        if (IgnoresDoubleClick && isFlurry && pointer.TapCount == 2) return;
        Click();
    }
}
