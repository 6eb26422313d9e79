namespace Fernhallow;

/// <summary>Tutorial step with a dialogue after the first neighbour's rest. The neighbour has left a reward.</summary>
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
