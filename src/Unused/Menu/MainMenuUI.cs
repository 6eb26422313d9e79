namespace Fernhallow;

/// <summary>Opens the store for buildings when a button of the main menu calls it.</summary>
public sealed class MainMenuUI : Component
{
    public void OpenBuildingStore() => MenuController.Instance.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true);
}
