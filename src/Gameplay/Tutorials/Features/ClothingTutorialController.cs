namespace Fernhallow;

/// <summary>Tutorial about the clothes store: the player opens a free box, dresses a neighbour and talks to a cat.</summary>
public sealed class ClothingTutorialController() : FeatureTutorialController(BuildingIds.ClothesStore, FinishedFlag,
    TutorialKeys.ClickClothingBuilding, TutorialKeys.DressRoza, TutorialKeys.CatDialogue)
{
    internal const string FinishedFlag = "hasFinishedClothingTutorial";

    public static ClothingTutorialController Instance => Scenes.The<ClothingTutorialController>()!;

    public bool IsClothingTutorialActive => IsActive;
    public bool IsClothingTutorialFinished => IsFinished;

    public override void CompleteTutorial()
    {
        base.CompleteTutorial();
        InGameUIController.Instance.tutorialstoreButton?.Interactable(true);
        InGameUIController.Instance.EnableButtons(true);
        Log.Info("Clothing Tutorial Completed");
    }
}
