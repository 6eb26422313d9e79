namespace Fernhallow;

/// <summary>
/// Tutorial step that leads to the purchase of a clothes store. It is not used at present, because the neighbours build this store. To use
/// it, give the step a key and call <see cref="PrepareStore"/> from a dialogue.
/// </summary>
public sealed class BuyClothingBuilding_TutorialBlock : TutorialStep
{
    private readonly List<Subscription> _window = [];
    private BuildingStoreUI _buildingStoreUI = null!; // this field and the next one are set by OnTrigger and PrepareStore
    private BuildingBuyButton? _button;

    public required UnmaskUIController storeMaskTutorial { get; init; }
    public required UnmaskUIController tabSpecialMask { get; init; }
    public required UnmaskUIController buySpecialBuildingMask { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        SendAnalytic("StartChlothingTutorial");
        _buildingStoreUI = (BuildingStoreUI)MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        _buildingStoreUI.TaskBuldingsStoreTab.SetTabButtonInteractable(false);
        _buildingStoreUI.RestStationStoreTab.SetTabButtonInteractable(false);
        _buildingStoreUI.TaskBuldingsStoreTab.EnableTab(true);
        StartDialogueWhenFree();
    }

    /// <summary>Called by the dialogue. Shows the store's tab of special buildings and leads the player there.</summary>
    public void PrepareStore()
    {
        _buildingStoreUI.SpecialBuildingsStoreTab.HideTabButtonVisual(false);
        _buildingStoreUI.SpecialBuildingsStoreTab.TutorialButton?.ActivateButton(true);
        OnScreenOpen();
        OnFinishedOpenStore();
        _window.Add(Listen(_buildingStoreUI, s => s.OnFinishHideAnimation += OnScreenClosed,
            s => s.OnFinishHideAnimation -= OnScreenClosed));
        _window.Add(Listen(_buildingStoreUI, s => s.OnTabChanged += OnTabChanged, s => s.OnTabChanged -= OnTabChanged));
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
    }

    private static void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        if (building.BuildingType == BuildingType.SpecialBuilding) SendAnalytic("BuyClothingBuilding");
    }

    private void OnScreenOpen()
    {
        _buildingStoreUI.SpecialBuildingsStoreTab.SetTabButtonInteractable(true);
        Hud.BuildingStoreButton!.ShowNotificationOnTutorial(false);
        SendAnalytic("OpenSpecialBuildingStore");
    }

    private void OnFinishedOpenStore()
    {
        tabSpecialMask.InitUnmask();
        _buildingStoreUI.TaskBuldingsStoreTab.SetButtonsInteractable(false);
    }

    private void OnTabChanged(BuildingType shown)
    {
        if (shown != BuildingType.SpecialBuilding) return;
        tabSpecialMask.Disable();
        _button = _buildingStoreUI.BuyButtons.FirstOrDefault(static b => b.BuildingData?.ID == BuildingIds.ClothesStore);
        if (_button == null) return; // a spotlight without a target would block the screen
        buySpecialBuildingMask.InitUnmask();
        _button.EnableFreeButton(true);
    }

    private void OnScreenClosed()
    {
        foreach (var mask in (UnmaskUIController[])[storeMaskTutorial, tabSpecialMask, buySpecialBuildingMask]) mask.Disable();
        _button?.EnableFreeButton(false);
        foreach (var listening in _window) listening.Dispose();
        Hud.tutorialstoreButton!.Interactable(false);
    }
}
