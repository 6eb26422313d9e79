namespace Fernhallow;

/// <summary>What a control of the first menu does.</summary>
public sealed class MainMenuUI : Component
{
    public void OpenBuildingStore() => MenuController.Instance.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true);
}
