namespace Fernhallow;

/// <summary>Tutorial step with a dialogue about the carrot farm, which works without neighbours.</summary>
public sealed class CarrotBuildingDialogue_TutorialBlock : TutorialStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        StartDialogueWhenFree(BuildingIds.CarrotFarm);
        Hud.tutorialstoreButton!.Interactable(false);
    }

    public void FinishTutorial()
    {
        Hud.tutorialstoreButton!.Interactable(true);
        TutorialManager.Finish(key);
    }
}
