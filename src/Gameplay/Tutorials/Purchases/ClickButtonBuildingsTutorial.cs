namespace Fernhallow;

/// <summary>Stands on a button, or a building's hand, at which a guided purchase points.</summary>
public sealed class ClickButtonBuildingsTutorial : Component
{
    /// <summary>Which steps a click on it ends. A second click must not end the next one, too.</summary>
    public Func<BuildingStep, bool> EndsStep { get; init; } = static _ => true;

    public BuildingObject? _buildingObject { get; init; }

    private static BuildingsTutorialsSnuvel? Guide => BuildingsTutorialsSnuvel.Instance;

    public void OnClickedBuildingTutorial()
    {
        Log.Info("Button Clicked");
        if (Guide?.CurrentStep is { } step && EndsStep(step)) Guide.OnClickButton();
    }

    public void OnClickedTutorialHand()
    {
        if (Guide is not { CurrentTutorial: { } tutorial, CurrentStep.isClickBuildingStep: true }) return;
        if (_buildingObject?.MySaveData.DataId != tutorial.idBuilding) return;
        Log.Info("Button Clicked");
        Guide.OnClickButton();
        _buildingObject.EnableHandTutorial(false);
    }
}
