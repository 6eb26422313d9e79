namespace Fernhallow;

/// <summary>Tutorial step with the first neighbour's dialogue about the new tool shed.</summary>
public sealed class UpgradeFirstDialogue_TutorialBlock : TutorialStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        StartDialogueWhenFree(BuildingIds.ToolShed);
    }

    public void Analytic()
    {
        SendAnalytic("StartResourceUpgradeTutorial");
        NextStepTutorial();
    }

    public void NextStepTutorial() => ContinueWith(TutorialKeys.ClickResourceUpgradeBuilding);
}
