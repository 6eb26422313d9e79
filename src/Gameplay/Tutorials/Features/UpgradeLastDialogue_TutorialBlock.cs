namespace Fernhallow;

/// <summary>Last step of the tool shed's tutorial: a dialogue after the first upgrade.</summary>
public sealed class UpgradeLastDialogue_TutorialBlock : TutorialStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        StartDialogueWhenFree();
    }

    public void Analytic()
    {
        SendAnalytic("FinishResourceUpgradeTutorial");
        NextStepTutorial();
    }

    public void NextStepTutorial()
    {
        TutorialManager.Finish(key);
        FernhallowTutorialController.Instance.OnTutorialFinished();
        ResourceUpgradeTutorialController.Instance.CompleteTutorial();
    }
}
