namespace Fernhallow;

/// <summary>
/// Guides the player through the purchase of certain buildings, as soon as there are enough coins: to the store, its tab, the building's
/// card and a free plot. The progress is not saved. After a restart the guide starts again, unless the building exists.
/// </summary>
public sealed class BuildingsTutorialsSnuvel : Component
{
    private const string Yellow = "#B8ED20";

    /// <summary>
    /// Seconds without a touch before the guide starts. A player with enough coins has probably just sold goods and may continue to sell.
    /// </summary>
    private const float IdleSeconds = 3;

    private readonly List<Subscription> _placing = [];
    private Subscription? _moneySubscription;
    private BuildingData? _buildingData;
    private BuildingObject? _buildingTutorialized;
    private bool _hasLockedHud;
    private Routine? _waiting;

    public static BuildingsTutorialsSnuvel? Instance => Scenes.The<BuildingsTutorialsSnuvel>();

    public BuildingsTutorialsData tutorialData { get; init; } = Resources.Load<BuildingsTutorialsData>(BuildingsTutorialsData.Path)!;

    /// <summary>Spotlight on the button that opens the building store.</summary>
    public required UnmaskUIController storeMask { get; init; }

    /// <summary>Spotlight on the tab of the building store.</summary>
    public required UnmaskUIController storeTabMask { get; init; }

    /// <summary>Spotlight on the building's card in the store.</summary>
    public required UnmaskUIController storeBuildingMask { get; init; }

    public required DialoguesTutorial dialoguesTutorial { get; init; }

    public BuildingTutorial? CurrentTutorial { get; private set; }
    public BuildingStep? CurrentStep { get; private set; }

    private static MainSceneController MainScene => MainSceneController.Instance!;
    private static MenuController Menu => MenuController.Instance;
    private static BuildingStoreUI Store => (BuildingStoreUI)Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
    private static ObjectiveSignUI? Sign => Scenes.Find<ObjectiveSignUI>();
    private static bool IsStoreOpen => Menu.IsWindowShowing(WindowIDs.BUILDING_STORE_WINDOW_ID);

    internal static SceneObject Compose()
    {
        var door = StoreLights.OverDoor();
        var tab = StoreLights.OverTab(static () => Instance?._buildingData?.BuildingType ?? BuildingType.None);
        var card = StoreLights.OverCard(static () => Instance?.CurrentTutorial?.idBuilding ?? "");
        var hint = DialoguesTutorial.Compose();
        var guide = new BuildingsTutorialsSnuvel
        {
            storeMask = door, storeTabMask = tab, storeBuildingMask = card, dialoguesTutorial = hint.Get<DialoguesTutorial>()!,
        };
        return new SceneObject("Guided purchases")
        {
            Components = { guide },
            Children =
            {
                Ui.Canvas("Lights", UnmaskUIController.Order, door.Owner, tab.Owner, card.Owner),
                Ui.Canvas("Hints", DialoguesTutorial.Order, DialoguesTutorial.AboveGoods(hint)),
            },
        };
    }

    /// <summary>Finishes the current step, because the player has done what it asked for.</summary>
    public void OnClickButton()
    {
        if (CurrentTutorial != null && CurrentStep != null) OnFinishStep();
    }

    public void ResetTutorials()
    {
        foreach (var tutorial in tutorialData.TriggeredTutorials)
        {
            tutorial.isFinished = false;
            StartOver(tutorial);
        }
    }

    public void ResetCurrentTutorial()
    {
        Log.Info("ResetCurrentTutorial".SetColor(Yellow));
        if (CurrentTutorial is { } tutorial) StartOver(tutorial);
        ReleaseHud();
    }

    public void CheckTutorials()
    {
        if (GameStates.Is(GameState.MainTutorial | GameState.Placing)) return;
        // the building is placed and only has to be tapped
        if (_buildingTutorialized != null && CurrentStep is { isClickBuildingStep: true }) return;
        _buildingData = GetBuildingData();
        if (_buildingData is not { } building)
        {
            Log.Info("No building data available.");
            _moneySubscription?.Dispose(); // no guided purchase is left that could wait for coins
        }
        else if (MainScene.GetPlacedBuildingById(building.ID, out _)) FinishBuildingTutorial(building.ID);
        else if (building.NeededBuilding is { } needed) CheckNeededBuilding(needed);
        else CheckBuildingWithoutNeededBuilding(building);
    }

    protected override void OnCreated() => GameStates.EnterWhile(GameState.Modal, this, () => CurrentStep != null);

    protected override void OnStarted() => FernhallowGameManager.Instance.Loaded.Subscribe(this, Begin);

    /// <summary>Whether there is a free place of the building's size. A farm, for example, needs more than one plot.</summary>
    private static bool AvailableBuildingSpaces(BuildingData building) =>
        PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(building.Size, building.ContentMask) != null;

    private static void CheckNeededBuilding(BuildingData needed)
    {
        Log.Info("Needed building: " + needed.ID);
        if (MainScene.GetPlacedBuildingById(needed.ID, out _)) Log.Info("Needed building is placed");
    }

    private static void StartOver(BuildingTutorial tutorial)
    {
        foreach (var step in tutorial.steps) step.isFinished = false;
    }

    private void Begin()
    {
        _moneySubscription = Listen(CurrencyManager.Data, c => c.OnCoinsUpdated += OnCoinsUpdated, c => c.OnCoinsUpdated -= OnCoinsUpdated);
        Listen(Store, s => s.OnTabChanged += OnTabChanged, s => s.OnTabChanged -= OnTabChanged);
        Listen(Menu, m => m.OnFinishShowWindow += Continue, m => m.OnFinishShowWindow -= Continue);
        Listen(Menu, m => m.OnFinishHideWindow += Continue, m => m.OnFinishHideWindow -= Continue);
        CheckTutorials();
    }

    private void OnCoinsUpdated(int balance) => CheckTutorials();

    /// <summary>Called when a window has opened or closed. The guide can then often continue.</summary>
    private void Continue()
    {
        // If the player has returned the building to the store, all buttons of the HUD except the store button are still disabled. So the
        // guide must continue as soon as the store opens.
        if (CurrentTutorial != null || (_hasLockedHud && IsStoreOpen)) CheckTutorials();
    }

    private void OnTabChanged(BuildingType shown)
    {
        if (CurrentStep is { isTabMask: true } && shown == _buildingData?.BuildingType) OnFinishStep();
    }

    private BuildingData? GetBuildingData()
    {
        var guidedBuilding = AssetReferencesManager.Instance.GetBuildingsData().FirstOrDefault(static b => b.IsTutorialized);
        if (guidedBuilding == null || GetBuildingTutorial(guidedBuilding.ID) is not { isFinished: false }) return null;
        Log.Info(("building data: " + guidedBuilding.ID).SetColor(Yellow));
        return guidedBuilding;
    }

    private BuildingTutorial? GetBuildingTutorial(string idBuilding) =>
        tutorialData.TriggeredTutorials.FirstOrDefault(t => t.idBuilding == idBuilding);

    private void FinishBuildingTutorial(string buildingId)
    {
        if (GetBuildingTutorial(buildingId) is not { } tutorial)
        {
            Log.Info("No tutorial found for building with ID: " + buildingId);
            return;
        }
        tutorial.isFinished = true;
        if (_hasLockedHud) FinishTutorial(); // the building was placed while no spotlight was visible
    }

    private void CheckBuildingWithoutNeededBuilding(BuildingData building)
    {
        Log.Info("No needed building");
        var canPay = CurrencyManager.Data.HasEnoughCoins(building.Price);
        if (!canPay) Log.Info("Not enough coins");
        if (canPay && AvailableBuildingSpaces(building)) StartBuildingTutorial(building.ID);
        else if (_hasLockedHud) GiveUp(); // the player has spent the coins on something else
    }

    private void StartBuildingTutorial(string buildingId)
    {
        if (GetBuildingTutorial(buildingId) is { } tutorial) StartTutorial(tutorial);
        else Log.Info("No tutorial found for building with ID: " + buildingId);
    }

    private void StartTutorial(BuildingTutorial tutorial)
    {
        if (CurrentTutorial == null && !CanBegin())
        {
            ContinueWhenIdle();
            return;
        }
        CurrentTutorial = tutorial;
        Sign?.ShowTutorialBuilding(_buildingData);
        CheckIfStoreOpen();
        if (CurrentTutorial != null) DeactivateInGameUI();
    }

    private bool CanBegin()
    {
        // if the store is already open, the guide doesn't have to wait until the player is idle
        if (IsStoreOpen) return GameStates.CanInterruptFor(Menu);
        return GameStates.NoInputFor(IdleSeconds) && GameStates.CanInterruptFor(this) && !PassingHint.IsSpeaking;
    }

    private void CheckIfStoreOpen()
    {
        if (IsStoreOpen)
        {
            CurrentStep = CurrentTutorial!.steps.FirstOrDefault(static s => s is { isStoreMask: true, isFinished: false });
            if (CurrentStep != null) OnFinishStep();
            else InitTutorialStep();
            return;
        }
        storeTabMask.Disable();
        storeBuildingMask.Disable();
        StartOver(CurrentTutorial!); // the next steps take place in the store, which the player has closed
        if (GameStates.CanInterruptFor(this, GameState.FeatureTutorial))
        {
            InitTutorialStep();
            return;
        }
        DisableMasks();
        CurrentStep = null;
        ContinueWhenIdle();
    }

    private void ContinueWhenIdle()
    {
        if (_waiting is not { Running: true }) _waiting = Run(ContinueLater());
    }

    private IEnumerator<Wait> ContinueLater()
    {
        yield return Wait.Until(() => CurrentTutorial == null ? CanBegin() : GameStates.CanInterruptFor(this, GameState.FeatureTutorial));
        _waiting = null;
        CheckTutorials();
    }

    private void InitTutorialStep()
    {
        CurrentStep = CurrentTutorial!.steps.FirstOrDefault(static s => !s.isFinished);
        if (CurrentStep is not { } step) return;
        Log.Info(("InitTutorialStep: " + step.idStep).SetColor(Yellow));
        if (step.isTabMask && Store.CurrentTabType == _buildingData!.BuildingType)
        {
            OnFinishStep(); // the step about the tab is finished if the right tab is already open
            return;
        }
        CheckStepIsMask(step);
        if (step.moveStoreToBuilding) Store.TabOf(_buildingData!.BuildingType)?.MoveScrollToBuilding(_buildingData);
        if (step.isPlacedAStep) CheckIfPlaceBuildingStep();
    }

    private void CheckStepIsMask(BuildingStep step)
    {
        var mask = step switch
        {
            { isStoreMask: true } => storeMask,
            { isTabMask: true } => storeTabMask,
            { isBuildingMask: true } => storeBuildingMask,
            _ => null,
        };
        mask?.InitUnmask();
        if (step.isStoreMask || step.isTabMask) dialoguesTutorial.SetDialogueTutorial(CurrentTutorial!.hint, below: step.isStoreMask);
        if (step.positionMask != Vector2.Zero) mask?.MoveMask(step.positionMask);
        if (step.positionHandUI != Vector2.Zero) mask?.MoveHand(step.positionHandUI);
        EnableTabsStore(_buildingData!.BuildingType);
    }

    private void CheckIfPlaceBuildingStep()
    {
        Log.Info("CheckIfPlaceBuildingStep");
        Unsubscribe();
        _placing.Add(Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuildingPlaced,
            () => BuildingObject.OnBuildingPlacedGlobal -= OnBuildingPlaced));
        _placing.Add(Listen(PlaceableObjects_Builder.Instance, b => b.OnCancelPlacing += OnCancelPlacing,
            b => b.OnCancelPlacing -= OnCancelPlacing));
    }

    private void OnBuildingPlaced(BuildingObject placeable, PlacingType placingType)
    {
        if (CurrentTutorial is not { } tutorial || placeable.MySaveData.DataId != tutorial.idBuilding) return;
        Unsubscribe();
        _buildingTutorialized = placeable;
        Sign?.ShowTutorialBuilding(null);
        if (CurrentStep is { isClickBuildingStep: false }) OnFinishStep();
        if (CurrentStep is { isClickBuildingStep: true }) // OnFinishStep may have changed the current step
            _placing.Add(Listen(SpawnBuildingParticlesManager.Instance, m => m.OnFinishedAnimation += ActivateHandTutorial,
                m => m.OnFinishedAnimation -= ActivateHandTutorial));
    }

    private void ActivateHandTutorial(string building)
    {
        if (building != CurrentTutorial?.idBuilding || _buildingTutorialized is not { HandTutorial: { } hand } house) return;
        var pointer = hand.Get<PointingHand>()!;
        var isWish = pointer.IsLowPriority; // the hand gets high priority to be visible now, and this value is restored afterwards
        _placing.Add(Listen(pointer, static p => p.IsLowPriority = false, p => p.IsLowPriority = isWish));
        house.EnableHandTutorial(true);
    }

    private void OnCancelPlacing()
    {
        Log.Info("OnCancelPlacing");
        Unsubscribe();
        if (CurrentStep is { isPlacedAStep: true }) ResetCurrentTutorial();
    }

    private void OnFinishStep()
    {
        CurrentStep!.isFinished = true;
        if (CurrentStep == CurrentTutorial!.steps[^1])
        {
            FinishTutorial();
            return;
        }
        DisableMasks();
        InitTutorialStep();
    }

    private void FinishTutorial()
    {
        Log.Info("Tutorial finished");
        GiveUp();
    }

    /// <summary>Ends the guide and enables all buttons again.</summary>
    private void GiveUp()
    {
        ReleaseHud();
        EnableTabsStore(null);
        InGameUIController.Instance.EnableButtons(true);
        _hasLockedHud = false;
    }

    private void ReleaseHud()
    {
        Unsubscribe();
        DisableMasks();
        (_buildingData, CurrentTutorial, CurrentStep, _buildingTutorialized) = (null, null, null, null);
        Sign?.ShowTutorialBuilding(null);
    }

    private void Unsubscribe()
    {
        foreach (var listening in _placing) listening.Dispose();
        _placing.Clear();
    }

    /// <summary>Enables the tabs of the store.</summary>
    /// <param name="only">The only tab that stays enabled. Null enables all tabs.</param>
    private static void EnableTabsStore(BuildingType? only)
    {
        foreach (var kind in (BuildingType[])[BuildingType.SpecialBuilding, BuildingType.TaskBuilding, BuildingType.RestStation])
            Store.TabOf(kind)!.SetTabButtonInteractable(only == null || only == kind);
    }

    private void DeactivateInGameUI()
    {
        _hasLockedHud = true;
        InGameUIController.Instance.EnableButtons(false);
        InGameUIController.Instance.StoreButton?.Interactable(true);
    }

    private void DisableMasks()
    {
        foreach (var mask in (UnmaskUIController[])[storeMask, storeTabMask, storeBuildingMask]) mask.Disable();
        dialoguesTutorial.HideUIDialogue();
    }
}
