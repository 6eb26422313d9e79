namespace Fernhallow;

/// <summary>Explains the farm that runs by itself.</summary>
public sealed class CarrotBuildingTutorialController()
    : FeatureTutorialController(BuildingIds.CarrotFarm, FinishedFlag,
        TutorialKeys.CarrotBuildingDialogue)
{
    internal const string FinishedFlag = "hasFinishedCarrotBuildingTutorial";

    public static CarrotBuildingTutorialController Instance => Scenes.The<CarrotBuildingTutorialController>()!;

    public bool IsCarrotBuildingTutorialActive => IsActive;
    public bool IsCarrotBuildingTutorialFinished => IsFinished;
}
