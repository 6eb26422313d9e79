/*
 * Passes the carrot farm's id, the flag's name and the single step CarrotBuildingDialogue to
 * FeatureTutorialController, whose IsActive and IsFinished the two properties return under longer
 * names.
 */
namespace Fernhallow;

/// <summary>Tutorial about the carrot farm, which works without neighbours.</summary>
public sealed class CarrotBuildingTutorialController()
    : FeatureTutorialController(BuildingIds.CarrotFarm, FinishedFlag,
        TutorialKeys.CarrotBuildingDialogue)
{
    internal const string FinishedFlag = "hasFinishedCarrotBuildingTutorial";

    public static CarrotBuildingTutorialController Instance => Scenes.The<CarrotBuildingTutorialController>()!;

    public bool IsCarrotBuildingTutorialActive => IsActive;
    public bool IsCarrotBuildingTutorialFinished => IsFinished;
}
