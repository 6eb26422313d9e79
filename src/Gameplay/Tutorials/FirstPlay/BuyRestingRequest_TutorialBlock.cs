/*
 * Guides the player through three spotlights in turn: the store button, the rest station tab and
 * the buy button. Begin runs once the neighbours are here and a short delay has passed; it quiets
 * the neighbour, prepares the store and shows the first spotlight. The store's events then move
 * the guidance on, with OnTabChanged as the gate to the last spotlight. Placing a rest station
 * continues with CharacterRestingRequest. The store's handlers go when it closes, while the
 * placing listeners last until OnFinish.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the player buys the first rest station, on another tab of the store.</summary>
public sealed class BuyRestingRequest_TutorialBlock : FirstPlayStep
{
    /// <summary>
    /// Holds the listeners for placing. They must outlive the store window, because the rest
    /// station is placed after the store has closed.
    /// </summary>
    private readonly List<Subscription> _subscriptions = [];

    private BuildingStoreUI? buildingStoreUI;

    public required UnmaskUIController buyBuildingMask { get; init; }
    public required UnmaskUIController storeMask { get; init; }
    public required UnmaskUIController tabMask { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        WhenNeighboursAreHere(() => RunAfter(0.5f, Begin));
    }

    public override void OnFinish()
    {
        base.OnFinish();
        foreach (var listening in _subscriptions) listening.Dispose();
        foreach (var mask in (UnmaskUIController[])[storeMask, tabMask, buyBuildingMask]) mask.Disable();
    }

    private void Begin()
    {
        if (Neighbour is { } neighbour)
        {
            MoveToVisibleCell(neighbour);
            CheckCamera(PositionOf(neighbour));
        }
        QuietNeighbour();
        // Comes before the spotlight, so that the store's handlers are attached by the time the
        // player is led to open it.
        PrepareStore();
        storeMask.InitUnmask();
        Hud.BuildingStoreButton!.SetNewNotification(true);
    }

    private static void QuietNeighbour()
    {
        TutorialNeighbour?.EnableRequestButton(false);
        TutorialNeighbour?.EnableCollider(false);
    }

    private void PrepareStore()
    {
        Hud.tutorialstoreButton!.Interactable(true);
        buildingStoreUI = MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID) as BuildingStoreUI;
        // The "as" cast also gives null for a window of another type. In that case no handler is
        // attached.
        if (buildingStoreUI is not { } store)
        {
            Log.Error("Building Store UI is null");
            return;
        }
        store.Initialize();
        // Picks the buy buttons of the task buildings. A button without building data compares as
        // unequal and is left out.
        foreach (var button in store.BuyButtons.Where(static b => b.BuildingData?.BuildingType == BuildingType.TaskBuilding))
            button.UnableButtonToTutorial();
        store.RestStationStoreTab.TutorialButton!.PrepareButton();
        store.OnFinishShowAnimation += OnScreenOpen;
        store.OnStartShowAnimation += OnStartShowing;
        store.OnStartHideAnimation += OnScreenClosed;
        store.OnTabChanged += OnTabChanged;
        _subscriptions.Add(
            Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
                () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced));
        _subscriptions.Add(
            Listen(() => BuildingObject.OnBuildingIsPlacingGlobal += OnBuildingIsPlacing,
                () => BuildingObject.OnBuildingIsPlacingGlobal -= OnBuildingIsPlacing));
    }

    private void OnStartShowing() => storeMask.Disable();

    private void OnScreenOpen()
    {
        // A quick player may have bought the rest station and closed the store already.
        if (!MenuController.Instance.IsWindowShowing(WindowIDs.BUILDING_STORE_WINDOW_ID)) return;
        Hud.BuildingStoreButton!.SetNewNotification(false);
        // Locks the other tab while the store is open. OnScreenClosed unlocks it again.
        buildingStoreUI!.TaskBuldingsStoreTab.SetTabButtonInteractable(false);
        TutorialNeighbour?.EnableHandTutorial(false);
        buildingStoreUI.RestStationStoreTab.SetTabButtonInteractable(true);
        // The player may have opened the right tab already. Then the next spotlight appears at once.
        if (buildingStoreUI.CurrentTabType == BuildingType.RestStation) OnTabChanged(BuildingType.RestStation);
        else tabMask.InitUnmask();
    }

    /// <summary>
    /// Reached by the store's event and also directly from OnScreenOpen, when the rest station tab
    /// is already showing. A change to TaskBuilding returns at once and leaves the tab's spotlight
    /// on.
    /// </summary>
    private void OnTabChanged(BuildingType kind)
    {
        if (kind != BuildingType.RestStation) return;
        tabMask.Disable();
        buyBuildingMask.InitUnmask();
        SendAnalytic("OpenRestBuildingStore");
    }

    /// <summary>
    /// Detaches all four store handlers, so they serve a single opening. The field cannot be null
    /// here, since PrepareStore attaches this handler after setting it.
    /// </summary>
    private void OnScreenClosed()
    {
        buyBuildingMask.Disable();
        tabMask.Disable();
        var store = buildingStoreUI!;
        store.OnFinishShowAnimation -= OnScreenOpen;
        store.OnStartShowAnimation -= OnStartShowing;
        store.OnStartHideAnimation -= OnScreenClosed;
        store.OnTabChanged -= OnTabChanged;
        Hud.tutorialstoreButton!.Interactable(false);
        store.TaskBuldingsStoreTab.SetTabButtonInteractable(true);
    }

    private static void OnBuildingIsPlacing(BuildingObject building, PlacingObjectState state)
    {
        // The state is not checked, so the camera follows the rest station at each placing event.
        if (building.BuildingData?.BuildingType == BuildingType.RestStation)
            CameraController.MoveToTarget(building.Owner.Transform.WorldPosition + new Vector2(0, 0.1f), 0.3f, 1, Ease.Linear);
    }

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        // Filters by kind of building; the placing type plays no part.
        if (building.BuildingData?.BuildingType != BuildingType.RestStation) return;
        ContinueWith(TutorialKeys.CharacterRestingRequest);
        QuietNeighbour();
    }
}
