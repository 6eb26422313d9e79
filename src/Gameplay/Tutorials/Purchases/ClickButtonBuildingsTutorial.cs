namespace Fernhallow;

/// <summary>Reports clicks on a button, or on a building's hand, to the guided purchase (<see cref="BuildingsTutorialsSnuvel"/>).</summary>
public sealed class ClickButtonBuildingsTutorial : Component
{
    /// <summary>
    /// Returns whether a click finishes the given step. Without this check, a double click could finish the following step, too.
    /// </summary>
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
