/*
 * Leads from a tap on the clothes store to the DressRoza step. OnTrigger has the inherited code
 * point at the store; the tap ends the pointing and subscribes to the window's closing and to
 * rewarded clothes. A reward only sets _hasOpenedBox, and the closing of the window then decides
 * between the next step and pointing again.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the player opens the new clothes store and its first, free box.</summary>
public sealed class ClickClothingBuilding_TutorialBlock : AtBuildingStep
{
    private Subscription? _window;
    private Subscription? _box;
    private bool _hasOpenedBox;

    public required DressRozaClothing_TutorialBlock dressRozaClothingTutorialBlock { get; init; }

    protected override string BuildingID => BuildingIds.ClothesStore;
    protected override string WindowID => WindowIDs.CLOTHES_SUITCASE_WINDOW_ID;

    /// <summary>
    /// Null if no window has this id or it has another type. GetWindowStoreClothes then subscribes
    /// to nothing, so OnScreenClosed runs only after a window was found.
    /// </summary>
    private StoreSuitcaseUI? _suitcaseUI => Window as StoreSuitcaseUI;

    public override void OnTrigger()
    {
        Log.Info("OnTrigger: ClickClothingBuilding_TutorialBlock");
        base.OnTrigger();
        Hud.tutorialstoreButton!.Interactable(false);
        Hud.BuildingStoreButton!.ShowNotificationOnTutorial(false);
        GameContent.Preload("wardrobe"); // the next tap opens a window that needs this content
        PointWhenFree();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _window?.Dispose();
        _box?.Dispose();
    }

    public void GetWindowStoreClothes()
    {
        if (_suitcaseUI is not { } window)
        {
            Log.Error("SuitcaseUI is null");
            return;
        }
        Log.Info("GetWindowStoreClothes");
        window.EnableObjectsTutorial(true);
        _window = Listen(window, w => w.OnFinishHideAnimation += OnScreenClosed, w => w.OnFinishHideAnimation -= OnScreenClosed);
        _box = Listen(() => StoreClothesController.OnClothesRewarded += OnBoxOpened,
            () => StoreClothesController.OnClothesRewarded -= OnBoxOpened);
    }

    public void FinishedTutorialStep()
    {
        dressRozaClothingTutorialBlock.IsContinuosStep = true;
        ContinueWith(TutorialKeys.DressRoza);
    }

    protected override void OnTutorialBuildingClicked()
    {
        // Also ends the tap subscription, so another tap can't subscribe to the window twice.
        // FindSpecialBuilding listens for taps again.
        StopPointing();
        GetWindowStoreClothes();
        SendAnalytic("ClickClothingBuilding");
    }

    private void OnBoxOpened(List<StoreClotheItemData> clothes) => _hasOpenedBox = true;

    private void OnScreenClosed()
    {
        _suitcaseUI!.EnableObjectsTutorial(false);
        // The next tap on the store subscribes anew. Without this, closing the window a second
        // time would run this method twice.
        _window?.Dispose();
        _box?.Dispose();
        if (_hasOpenedBox) FinishedTutorialStep();
        else PointWhenFree(); // the player has closed the window before opening the box, so the hand points at the store again
    }
}
