namespace Fernhallow.Engine;

/// <summary>Calls its listeners when it is clicked.</summary>
public sealed class Button : Control, IClicked
{
    public event Action? Clicked;

    /// <summary>Clicks it as a finger would: nothing happens while it can't be used.</summary>
    public void Click()
    {
        if (!IsInteractable) return;
        TellUsed();
        Clicked.Raise();
    }

    /// <summary>Forgets all listeners, before the button gets another meaning.</summary>
    public void ClearListeners() => Clicked = null;

    internal override void Use() => Click();

    void IClicked.OnClicked(Pointer pointer) => Click();
}
