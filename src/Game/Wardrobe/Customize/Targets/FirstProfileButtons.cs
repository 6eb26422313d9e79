/*
 * Two buttons that end the first customization: a press leaves the current menu and then tells
 * AvatarManager that the player is ready. They differ only in the log line of the second.
 */
namespace Fernhallow.Wardrobe;

/// <summary>The player knows who he is.</summary>
public sealed class AvatarReadyFirstCustomizationButton : Component
{
    public void ConfirmCustomization()
    {
        // Going back comes first, so it acts on the menu as it was at the press.
        MenuController.Instance.GoBack();
        AvatarManager.Instance.ReadyFirstCustomization();
    }

    protected override void OnStarted() => Require<Button>().Clicked += ConfirmCustomization;
}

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
