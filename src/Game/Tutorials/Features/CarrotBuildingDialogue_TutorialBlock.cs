namespace Fernhallow.Tutorials;

/// <summary>The farm runs by itself, and the scarecrow takes the credit.</summary>
public sealed class CarrotBuildingDialogue_TutorialBlock : TutorialStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        // The words are about its rows, and must not lie over them.
        if (Town.GetPlacedBuildingById(BuildingIds.CarrotFarm, out var farm))
            Eye.MoveToTarget(farm!.Owner.Transform.WorldPosition - new Vector2(0, 0.7f), 0.3f, 1);
        TellWhenFree();
        Hud.tutorialstoreButton!.Interactable(false);
    }

    public void FinishTutorial()
    {
        Hud.tutorialstoreButton!.Interactable(true);
        TutorialManager.Finish(key);
    }
}
