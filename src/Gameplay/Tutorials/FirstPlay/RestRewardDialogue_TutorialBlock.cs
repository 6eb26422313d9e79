namespace Fernhallow;

/// <summary>It likes the bench, and leaves a coin.</summary>
public sealed class RestRewardDialogue_TutorialBlock : FirstPlayStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        StartDialogue();
        Hud.tutorialstoreButton!.Interactable(false);
    }

    public void Analytic()
    {
        SendAnalytic("RestRewardDialogueTutorial");
        NextStepTutorial();
    }

    public void NextStepTutorial() => ContinueWith(TutorialKeys.ClaimTreeAcorns);
}
