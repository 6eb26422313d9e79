namespace Fernhallow.Engine;

/// <summary>Calls its listeners when it is clicked.</summary>
public sealed class Button : Control, IClicked
{
    private double _clickedAt = double.NegativeInfinity;

    public event Action? Clicked;

    /// <summary>A double click counts once: what it pays for has another price by then. Whoever clicks on means it.</summary>
    public bool IgnoresDoubleClick { get; set; }

    /// <summary>Clicks it as a finger would: nothing happens while it can't be used.</summary>
    public void Click()
    {
        if (!IsInteractable) return;
        RaiseUsed();
        Clicked.Raise();
    }

    /// <summary>Forgets all listeners, before the button gets another meaning.</summary>
    public void ClearListeners() => Clicked = null;

    internal override void Use() => Click();

    void IClicked.OnClicked(Pointer pointer)
    {
        var isFlurry = Touches.EventTime - _clickedAt <= ClickDebounce.RapidClickSeconds;
        _clickedAt = Touches.EventTime;
        if (IgnoresDoubleClick && isFlurry && pointer.TapCount == 2) return;
        Click();
    }
}
