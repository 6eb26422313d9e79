namespace Fernhallow;

/// <summary>The first neighbour has found a toolbox as big as a house.</summary>
public sealed class UpgradeFirstDialogue_TutorialBlock : TutorialStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        TellWhenFree(BuildingIds.ToolShed);
    }

    public void Analytic()
    {
        SendAnalytic("StartResourceUpgradeTutorial");
        NextStepTutorial();
    }

    public void NextStepTutorial() => GoOn(TutorialKeys.ClickResourceUpgradeBuilding);
}
