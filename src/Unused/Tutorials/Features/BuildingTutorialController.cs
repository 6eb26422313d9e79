namespace Fernhallow;

/// <summary>Base class of tutorials that start as soon as the village has a certain building.</summary>
public abstract class BuildingTutorialController : Component
{
    public required BuildingData buildingData { get; init; }

    /// <summary>Name of the saved flag as "Collection:Name", or its ID.</summary>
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
