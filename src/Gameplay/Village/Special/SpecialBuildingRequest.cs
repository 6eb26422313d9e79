namespace Fernhallow;

/// <summary>Reaction of a special building to taps, and its bubble.</summary>
public class SpecialBuildingRequest : Component
{
    private const float SecondsAfterPlacing = 2;

    public BuildingObject BuildingObject => field ??= Owner.GetAbove<BuildingObject>()!;

    public SpecialBuildingUI? SpecialBuildingUI => field ??= Owner.GetAbove<SpecialBuildingUI>();

    public SpecialBuildingData? SpecialBuildingData => field ??= BuildingObject.MySaveData.Data as SpecialBuildingData;

    /// <summary>Whether the building can't be used because a tutorial about something else is active.</summary>
    internal bool IsBlockedByTutorial => GameStates.Is(GameState.MainTutorial | GameState.FeatureTutorial) && SpecialBuildingData?.ID switch
    {
        BuildingIds.ClothesStore => !FeatureTutorials.IsClothingTutorialActive,
        BuildingIds.NoticeBoard => !FeatureTutorials.IsDailyTasksTutorialActive,
        _ => false,
    };

    public void StartRequest() => SpecialBuildingUI?.EnableUI(true);

    public void CompleteRequest() => SpecialBuildingUI?.EnableUI(false);

    public void OnClicked()
    {
        if (SpecialBuildingData is not { } data || IsBlockedByTutorial) return;
        if (data.SpecialInteractableType == SpecialInteractableType.Request) Claim();
        else if (data.SpecialInteractableType == SpecialInteractableType.UI) OpenUI();
        if (BuildingObject.Alive()) BuildingObject.SendTutorialEvent();
        Log.Info("Clicked SpecialBuildingRequest, interactable type: " + data.SpecialInteractableType);
    }

    public virtual void Claim() { }

    /// <summary>
    /// Opens the building's window, unless the window is open already. The player may press the building and its bubble at the same time.
    /// </summary>
    public virtual void OpenUI()
    {
        var window = SpecialBuildingData!.UIToOpen;
        if (!MenuController.Instance.IsWindowShowing(window)) MenuController.Instance.ShowWindow(window, hideOtherWindows: true);
    }

    public virtual void SendAnalytic(string eventName, string buildingId) =>
        SesionTracking.Send(eventName, "SessionTracking not initialized", ("building_id", buildingId));

    /// <summary>Called when the building is on the map and its bubble may appear.</summary>
    protected virtual void HandleInitialization() { }

    protected override void OnEnabled()
    {
        if (BuildingObject.PlacingState == PlacingObjectState.Placed) HandleInitialization();
        else Listen(BuildingObject, b => b.OnBuildingPlaced += OnBuildingPlaced, b => b.OnBuildingPlaced -= OnBuildingPlaced);
    }

    private void OnBuildingPlaced(BuildingObject building, PlacingType placingType)
    {
        if (placingType == PlacingType.ByPlacingFirstTime) Run(InitializeLater());
        else if (placingType == PlacingType.ByInitialization) HandleInitialization();
    }

    private IEnumerator<Wait> InitializeLater()
    {
        yield return Wait.Seconds(SecondsAfterPlacing);
        HandleInitialization();
    }
}
