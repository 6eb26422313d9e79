/*
 * Connects the tab of the player's figure with the customization controller: a click shows a null
 * target, which stands for the player's figure, and the label follows confirmed name changes.
 */
namespace Fernhallow;

/// <summary>Tab that selects the player's figure in the wardrobe.</summary>
public sealed class AvatarTabSelect : Tab
{
    public static event Action? OnAvatarTabSelected;

    public required Label _NameText { get; init; }

    public override void SendButtonPressedEvent() => CharCustomizeController.Instance.Show(null);

    public void SetAvatarName() => ShowName(AvatarManager.Instance.SavedData.Name);

    internal static void RaiseSelected() => OnAvatarTabSelected.Raise();

    protected override void OnCreated()
    {
        Listen(() => NameChangeUI.OnAvatarConfirmName += ShowName, () => NameChangeUI.OnAvatarConfirmName -= ShowName);
        // The window's opening passes no name, so SetAvatarName reads it from the saved data
        // again.
        Listen(() => CharCustomatizationUI.OnWindowOpen += SetAvatarName, () => CharCustomatizationUI.OnWindowOpen -= SetAvatarName);
    }

    private void ShowName(string name) => _NameText.Text = AvatarManager.Shown(name);
}
