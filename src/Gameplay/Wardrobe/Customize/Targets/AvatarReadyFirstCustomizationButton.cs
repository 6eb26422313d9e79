namespace Fernhallow;

/// <summary>Button with which a new player confirms the figure that was just created.</summary>
public sealed class AvatarReadyFirstCustomizationButton : Component
{
    public void ConfirmCustomization()
    {
        MenuController.Instance.GoBack();
        AvatarManager.Instance.ReadyFirstCustomization();
    }

    protected override void OnStarted() => Require<Button>().Clicked += ConfirmCustomization;
}
