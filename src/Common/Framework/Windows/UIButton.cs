namespace Fernhallow;

/// <summary>Does something when the button on its object is clicked.</summary>
public abstract class UIButton : Component
{
    public void OnButtonClick() => HandleButtonClick();

    public abstract void HandleButtonClick();

    protected override void OnStarted()
    {
        if (Owner.Get<Button>() is { } button) button.Clicked += OnButtonClick;
    }
}
