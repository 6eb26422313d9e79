namespace Fernhallow;

/// <summary>For whatever else wants to begin when a certain building stands.</summary>
public abstract class BuildingTutorialController : Component
{
    public required BuildingData buildingData { get; init; }

    /// <summary>Of the saved flag: "Collection:Name", or its id.</summary>
    public string _finishedTutorialSaveKey { get; init; } = "";

    public bool TutorialHasFinished
    {
        get => SaveManager.GetPersistentVariable(_finishedTutorialSaveKey, false);
        set => SaveManager.SetPersistentVariable(_finishedTutorialSaveKey, value);
    }

    public MainSceneController? mainSceneController => MainSceneController.Instance;

    private bool IsBuilt => mainSceneController?.GetPlacedBuildingsCountById(buildingData.ID) > 0;

    public virtual void TriggerTutorial() { }

    public virtual void OnUpdatedPlacedBuildings(BuildingObject placedObject, PlacingType placingType)
    {
        if (IsBuilt) TriggerTutorial();
    }

    protected override void OnStarted()
    {
        if (TutorialHasFinished) return;
        if (IsBuilt) TriggerTutorial();
        else Listen(mainSceneController, s => s.OnAddedPlacedBuilding += OnUpdatedPlacedBuildings,
            s => s.OnAddedPlacedBuilding -= OnUpdatedPlacedBuildings);
    }
}
