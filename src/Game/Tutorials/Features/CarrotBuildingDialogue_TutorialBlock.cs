namespace Fernhallow.Tutorials;

/// <summary>The farm runs by itself, and the scarecrow takes the credit.</summary>
public sealed class CarrotBuildingDialogue_TutorialBlock : TutorialStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        TellWhenFree(LookAtRows);
        Hud.tutorialstoreButton!.Interactable(false);
    }

    public void FinishTutorial()
    {
        Hud.tutorialstoreButton!.Interactable(true);
        TutorialManager.Finish(key);
    }

    /// <summary>The words are about them, and must not lie over them.</summary>
    private static void LookAtRows()
    {
        if (Town.GetPlacedBuildingById(BuildingIds.CarrotFarm, out var farm))
            Eye.MoveToTarget(farm!.Owner.Transform.WorldPosition - new Vector2(0, 0.7f), 0.3f, 1);
    }
}
