/*
 * Recomputes the badge when coins, placed buildings, unlocked areas or the tutorial state change,
 * and decides on a click which window to open. OnStarted subscribes to these events, and their
 * handlers lead to CheckForNewNotification, mostly through CheckAfterTutorial, which holds back
 * during some tutorials. The check looks at the next area if no plot is free and an area remains,
 * otherwise at the cheapest building. It leaves that building's type in notificationBuildingType,
 * which OnClick reads later to open the matching tab.
 */
namespace Fernhallow;

/// <summary>
/// Button that opens the building store. If there is no free plot, it opens the window that sells the next area. Its badge shows that the
/// player can afford something.
/// </summary>
public sealed class BuildingStoreButton : NoticeButton
{
    private const int AreaCount = 6;

    /// <summary>
    /// Tab for the next click, rewritten by CanShowNextBuilding. None leaves the store on the tab
    /// that it chose itself.
    /// </summary>
    private BuildingType notificationBuildingType;
    private MainSceneController? mainSceneController;

    /// <summary>
    /// Whether the player needs no guidance now: no tutorial hand is visible, and the first farm is built. Before that, a tutorial leads
    /// the player to the farm.
    /// </summary>
    private static bool IsUnguided =>
        PointingHand.Visible == null && MainSceneController.Instance!.GetPlacedBuildingsCountById(BuildingIds.CarrotFarm) > 0;

    private static CurrencyData Currency => CurrencyManager.Data;

    /// <summary>
    /// Tests for a single plot of 1 x 1, so false doesn't mean that a larger building fits.
    /// </summary>
    internal static bool HasNoPlot =>
        PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building) == null;

    public void OnClick()
    {
        var menu = MenuController.Instance;
        if (HasNoPlot)
        {
            if (GridAreas_StateController.Instance.GetNextAreaToUnlock() != null)
            {
                menu.ShowWindow(WindowIDs.EXPAND_FOREST_WINDOW_ID, hideOtherWindows: true);
                return;
            }
            if (GridAreas_StateController.Instance.UnlockedAreasCount == AreaCount)
            {
                Log.Info("Send event: COMPLETE_GAME_0_8_0");
                ZVAnalyticsAdapter.SendEvent("CompleteGame_0.8.0");
            }
        }
        var store = menu.ShowWindow(WindowIDs.BUILDING_STORE_WINDOW_ID, hideOtherWindows: true) as BuildingStoreUI;
        if (notificationBuildingType != BuildingType.None) store?.ChangeTab(notificationBuildingType);
    }

    public void CheckForNewNotification()
    {
        var nextArea = GridAreas_StateController.Instance.GetNextAreaToUnlock();
        // The area's price decides only while no plot is free. With a free plot, or with no area
        // left, the badge depends on the buildings.
        SetNewNotification(nextArea != null && HasNoPlot ? nextArea.IsAffordable : CanShowNextBuilding());
    }

    public void ShowNotificationOnTutorial(bool show) => SetNewNotification(show);

    protected override void OnStarted()
    {
        SetNewNotification(false);
        mainSceneController = MainSceneController.Instance;
        Listen(mainSceneController, s => s.OnAddedPlacedBuilding += OnAddedPlacedBuilding,
            s => s.OnAddedPlacedBuilding -= OnAddedPlacedBuilding);
        Listen(Currency, c => c.OnCoinsUpdated += OnCoinsUpdated, c => c.OnCoinsUpdated -= OnCoinsUpdated);
        Listen(FernhallowTutorialController.Instance,
            t => t.OnTutorialFinishedEvent += OnTutorialFinished, t => t.OnTutorialFinishedEvent -= OnTutorialFinished);
        Listen(GridAreas_StateController.Instance, a => a.OnUnlockedArea += OnUnlockedArea, a => a.OnUnlockedArea -= OnUnlockedArea);
        // If a CharactersManager exists, the initial check hangs on its Loaded signal instead of
        // running at once.
        if (CharactersManager.Instance is { } visitors) visitors.Loaded.Subscribe(this, CheckForNewNotification);
        else CheckForNewNotification();
    }

    private bool CanShowNextBuilding()
    {
        // Cleared before the early returns, so that a click after a failed check doesn't open the
        // tab of an earlier building.
        notificationBuildingType = BuildingType.None;
        if (GameStates.Is(GameState.MainTutorial)
            || FeatureTutorials.IsClothingTutorialActive || FeatureTutorials.IsDailyTasksTutorialActive) return false;
        // The cheapest candidate is enough: if it costs too much, so do the others.
        if (GetNextBuildingToBuy() is not { } building || !Currency.HasEnoughCoins(building.Price)) return false;
        notificationBuildingType = building.BuildingType;
        // The condition has to be evaluated later, as SetNewNotification runs only after this
        // method has returned.
        PassingHint.ShowOnceWhile(() => _NewBuildingNotification.Active && IsUnguided, "KnowsMarks", "Hint_Marks");
        switch (notificationBuildingType)
        {
            case BuildingType.TaskBuilding or BuildingType.RestStation or BuildingType.SpecialBuilding:
                return true;
            case BuildingType.None:
                return false;
            default:
                Log.Error("Building type not found, buildingID: " + building.ID);
                return false;
        }
    }

    /// <summary>
    /// Returns the cheapest building that the badge can announce, even if the player can't afford it yet. Buildings without
    /// <see cref="BuildingData.CanBePurchased"/> are never announced, although the store may sell them.
    /// </summary>
    private static BuildingData? GetNextBuildingToBuy()
    {
        BuildingData? next = null;
        foreach (var building in AssetReferencesManager.Instance.GetBuildingsData())
        {
            if (!building.CanBePurchased || !building.HasBalance || Count(building) >= building.TimesCanBeBought) continue;
            if (building.NeededBuilding is { } needed && Count(needed) == 0) continue;
            // The strict comparison keeps the first of equal prices: 300, 200, 200 yields the
            // second building.
            if (next == null || building.Price < next.Price) next = building;
        }
        return next;

        // Without a controller the count is 0, so a building that needs another one is skipped.
        static int Count(BuildingData of) => MainSceneController.Instance?.GetPlacedBuildingsCountById(of.ID) ?? 0;
    }

    private void CheckAfterTutorial()
    {
        // Leaves the badge as it is during these tutorials, so that a coin change doesn't
        // overwrite what ShowNotificationOnTutorial has set.
        if (!GameStates.Is(GameState.MainTutorial) && !FeatureTutorials.IsClothingTutorialActive)
            CheckForNewNotification();
    }

    private void OnAddedPlacedBuilding(BuildingObject building, PlacingType placingType)
    {
        // Placements reported before the controller is initialized start no check.
        if (mainSceneController is { Initialized: true }) CheckAfterTutorial();
    }

    private void OnCoinsUpdated(int coins) => CheckAfterTutorial();

    private void OnUnlockedArea(GridArea area) => CheckAfterTutorial();

    private void OnTutorialFinished(bool hasFinished)
    {
        if (hasFinished) CheckForNewNotification();
    }
}
