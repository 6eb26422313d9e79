namespace Fernhallow;

/// <summary>Tutorial about the tool shed, where the player upgrades goods so that they bring more coins.</summary>
public sealed class ResourceUpgradeTutorialController()
    : FeatureTutorialController(BuildingIds.ToolShed, FinishedFlag,
        TutorialKeys.UpgradeResourceFirstDialogue, TutorialKeys.ClickResourceUpgradeBuilding, TutorialKeys.UpgradeResource,
        TutorialKeys.UpgradeResourceFinalDialogue)
{
    internal const string FinishedFlag = "hasFinishedResourceUpgradeTutorial";

    public static ResourceUpgradeTutorialController Instance => Scenes.The<ResourceUpgradeTutorialController>()!;

    public bool IsResourceUpgradeTutorialActive => IsActive;
    public bool IsUpgradeResourceTutorialFinished => IsFinished;
}
