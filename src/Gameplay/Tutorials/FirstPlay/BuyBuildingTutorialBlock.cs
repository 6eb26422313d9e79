/*
 * Leads the player from a dialogue through the store to the placing of the first house. OnTrigger
 * moves the camera to the meadow and starts the dialogue. ShowShopBackground then unlocks the
 * store button, puts a spotlight on it and attaches the handlers. From there the store's animation
 * events switch the spotlights, and the first placing of a building continues with
 * ClaimNewCharacter. OnFinish detaches the handlers again.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the player buys the first house and places it.</summary>
public sealed class BuyBuildingTutorialBlock : FirstPlayStep
{
    private const string KEY_DIALOGUE_TUTORIAL = "Hint_BuyTaskBuilding";

    private BuildingStoreUI? _buildingStore;
    private Subscription? _placed;
    private Subscription? _placing;

    public required UnmaskUIController _StoreMaskTutorial { get; init; }
    public required UnmaskUIController _BuyBuildingMaskTutorial { get; init; }
    public required DialoguesTutorial dialoguesTutorial { get; init; }

    private static UITutorialButton _BuyBuildingButton => Hud.tutorialstoreButton!;

    public override void OnTrigger()
    {
        base.OnTrigger();
        // The focus point is given in the meadow's own coordinates, so it is converted to world
        // coordinates for the camera.
        CheckCamera(Meadow.Owner.Transform.ToWorld(Meadow.FocusPoint), Meadow.FocusZoom);
        StartDialogue();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        // Still null when the step ends before ShowShopBackground has run. The two subscriptions
        // are null then too.
        if (_buildingStore != null)
        {
            _buildingStore.OnStartShowAnimation -= OnScreenOpen;
            _buildingStore.OnFinishShowAnimation -= OnFinishedShowWindow;
            _buildingStore.OnStartHideAnimation -= OnScreenClosed;
        }
        _placed?.Dispose();
        _placing?.Dispose();
        _BuyBuildingButton.Interactable(false);
        _StoreMaskTutorial.Disable();
        dialoguesTutorial.HideUIDialogue();
    }

    public void ShowDialogueTutorial() => dialoguesTutorial.SetDialogueTutorial(KEY_DIALOGUE_TUTORIAL, below: true);

    public void ShowShopBackground()
    {
        _BuyBuildingButton.ActivateButton(true);
        _BuyBuildingButton.Interactable(true);
        Hud.BuildingStoreButton!.SetNewNotification(true);
        _StoreMaskTutorial.InitUnmask();
        Hud.EnableInGameUI(true, 1, 0.8f);
        // A repeated call refreshes the button and the spotlight but stops here. Otherwise each
        // handler would be attached twice, and OnFinish, which removes each store handler once,
        // would leave one behind.
        if (_buildingStore != null) return;
        _buildingStore = (BuildingStoreUI)MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        _buildingStore.OnStartShowAnimation += OnScreenOpen;
        _buildingStore.OnFinishShowAnimation += OnFinishedShowWindow;
        _buildingStore.OnStartHideAnimation += OnScreenClosed;
        _placed = Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced);
        _placing = Listen(() => BuildingObject.OnBuildingIsPlacingGlobal += OnBuildingIsPlacing,
            () => BuildingObject.OnBuildingIsPlacingGlobal -= OnBuildingIsPlacing);
    }

    /// <summary>
    /// Runs when the opening starts, so the first spotlight is gone and the store button locked
    /// before OnFinishedShowWindow lights the house's buy button.
    /// </summary>
    private void OnScreenOpen()
    {
        dialoguesTutorial.DeactivateUIDialogue();
        _BuyBuildingButton.Interactable(false);
        _StoreMaskTutorial.Disable();
        _buildingStore!.EnableScrollViews(false);
    }

    private void OnFinishedShowWindow()
    {
        // A quick player may have bought the house and closed the store already. A spotlight would then disturb the placing of the house.
        if (!MenuController.Instance.IsWindowShowing(WindowIDs.BUILDING_STORE_WINDOW_ID)) return;
        // The player may have opened another tab of the store.
        if (_buildingStore!.CurrentTabType != BuildingType.TaskBuilding) _buildingStore.ChangeTab(BuildingType.TaskBuilding);
        _BuyBuildingMaskTutorial.InitUnmask();
        Hud.BuildingStoreButton!.SetNewNotification(false);
        SendAnalytic("OpenWorkBuildingStore");
    }

    private void OnScreenClosed() => _BuyBuildingMaskTutorial.Disable();

    private static void OnBuildingIsPlacing(BuildingObject building, PlacingObjectState state)
    {
        // Other placing states leave the camera alone. A building at (2, 3) moves it to (2, 3.1).
        if (state == PlacingObjectState.Confirming)
            CameraController.MoveToTarget(building.Owner.Transform.WorldPosition + new Vector2(0, 0.1f), 0.3f, 1, Ease.Linear);
    }

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        // Buildings placed in any other way are ignored. The kind of building is not checked here.
        if (placingType == PlacingType.ByPlacingFirstTime) ContinueWith(TutorialKeys.ClaimNewCharacter);
    }
}
