namespace Fernhallow;

/// <summary>Base of components that react to clicks on the button of their object.</summary>
public abstract class UIButton : Component
{
    public void OnButtonClick() => HandleButtonClick();

    public abstract void HandleButtonClick();

    protected override void OnStarted()
    {
        if (Owner.Get<Button>() is { } button) button.Clicked += OnButtonClick;
    }
}
