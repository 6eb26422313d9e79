namespace Fernhallow;

/// <summary>Button with which the player confirms the changes of the figure.</summary>
/// <inheritdoc cref="AvatarReadyFirstCustomizationButton"/>
public sealed class AvatarConfirmCustomizationButton : Component
{
    public void ConfirmCustomization()
    {
        Log.Info("Confirming Customization");
        MenuController.Instance.GoBack();
        AvatarManager.Instance.ReadyFirstCustomization();
    }

    protected override void OnStarted() => Require<Button>().Clicked += ConfirmCustomization;
}
