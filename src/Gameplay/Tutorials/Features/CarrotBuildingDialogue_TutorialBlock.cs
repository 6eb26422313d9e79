namespace Fernhallow;

/// <summary>The farm runs by itself, and the scarecrow takes the credit.</summary>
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
