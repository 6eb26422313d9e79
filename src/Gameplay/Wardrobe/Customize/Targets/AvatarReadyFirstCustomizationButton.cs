namespace Fernhallow;

/// <summary>The player knows who he is.</summary>
public sealed class AvatarReadyFirstCustomizationButton : Component
{
    public void ConfirmCustomization()
    {
        MenuController.Instance.GoBack();
        AvatarManager.Instance.ReadyFirstCustomization();
    }

    protected override void OnStarted() => Require<Button>().Clicked += ConfirmCustomization;
}
