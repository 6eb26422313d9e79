/*
 * Binds the shared flow of feature tutorials to the carrot farm, its saved flag and its dialogue
 * key; the two properties only forward the inherited state.
 */
namespace Fernhallow.Tutorials;

/// <summary>Explains the farm that runs by itself.</summary>
public sealed class CarrotBuildingTutorialController()
    : FeatureTutorialController(BuildingIds.CarrotFarm, "hasFinishedCarrotBuildingTutorial",
        TutorialKeys.CarrotBuildingDialogue)
{
    public static CarrotBuildingTutorialController Instance => Scenes.The<CarrotBuildingTutorialController>();

    public bool IsCarrotBuildingTutorialActive => IsActive;
    public bool IsCarrotBuildingTutorialFinished => IsFinished;
}
