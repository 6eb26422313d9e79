/*
 * Builds the scene objects for the single-building tutorials and ties operation names to methods.
 * Compose makes the spotlights, the dialogue board and the steps, hands the shared ones to each
 * step that needs them, and returns everything under one root. RegisterOperations stands apart
 * from it and maps each pair of type and name to a call on an instance of that type. The two
 * private finders tell the spotlights which button to light.
 */
namespace Fernhallow;

/// <summary>Creates the steps of all tutorials about single buildings, each on its own object, and their spotlights.</summary>
internal static class FeatureTutorialSteps
{
    internal static SceneObject Compose()
    {
        var note = UnmaskUIController.Over(FirstNote);
        var upgrade = UnmaskUIController.Over(FirstUpgrade);
        var blocker = Ui.Container("Only the clothes", RectLayout.Fill()).With(new Spotlight { Tint = Ui.BackdropColor.Fade(0.4f) })
            .Hidden();
        var board = DialoguesTutorial.Compose();
        board.Get<Group>()!.BlocksTouches = false;
        var panel = board.Get<DialoguesTutorial>()!;
        // Kept in a variable because the same instance is used twice: as a step under DressRoza,
        // and as the reference that the clothing building's step holds. A second instance there
        // would be a different step.
        var dress = new DressRozaClothing_TutorialBlock { _ClothesTutorialInputBlocker = blocker, Board = panel };
        var all = new SceneObject("Lessons of single buildings");
        all.Children.Add(
        [
            new ClickClothingBuilding_TutorialBlock {
            dressRozaClothingTutorialBlock = dress }.CreateObject(TutorialKeys.ClickClothingBuilding),
            dress.CreateObject(TutorialKeys.DressRoza),
            new CatDialogueClothing_TutorialBlock { Board = panel }.CreateObject(TutorialKeys.CatDialogue),
            new ClickDailyTasksBuilding_TutorialBlock().CreateObject(TutorialKeys.ClickDailyTasksBuilding),
            new ClaimTutorialDailyTask_TutorialBlock { _DailyTaskMaskController = note }.CreateObject(TutorialKeys.ClaimTutorialDailyTask),
            new UpgradeFirstDialogue_TutorialBlock().CreateObject(TutorialKeys.UpgradeResourceFirstDialogue),
            new ClickResourceUpgradeBuilding_TutorialBlock().CreateObject(TutorialKeys.ClickResourceUpgradeBuilding),
            new UpgradeResource_TutorialBlock { _DailyTaskMaskController = upgrade }.CreateObject(TutorialKeys.UpgradeResource),
            new UpgradeLastDialogue_TutorialBlock().CreateObject(TutorialKeys.UpgradeResourceFinalDialogue),
            new CarrotBuildingDialogue_TutorialBlock().CreateObject(TutorialKeys.CarrotBuildingDialogue),
        ]);
        all.Children.Add(Ui.Canvas("Lessons", UnmaskUIController.Order, note.Owner, upgrade.Owner, blocker, board));
        return all;
    }

    /// <summary>Registers the methods that the dialogues of these tutorials can call.</summary>
    internal static void RegisterOperations()
    {
        StoryOperations.Add<CatDialogueClothing_TutorialBlock>("Analytic", static s => s.Analytic());
        StoryOperations.Add<BuyClothingBuilding_TutorialBlock>("PrepareStore", static s => s.PrepareStore());
        // "Analytic" of the two upgrade dialogues also calls NextStepTutorial, so a dialogue that
        // calls "Analytic" has already moved on. The names are plain strings: renaming a C# method
        // leaves them unchanged.
        StoryOperations.Add<UpgradeFirstDialogue_TutorialBlock>("Analytic", static s => s.Analytic());
        StoryOperations.Add<UpgradeFirstDialogue_TutorialBlock>("NextStepTutorial", static s => s.NextStepTutorial());
        StoryOperations.Add<UpgradeLastDialogue_TutorialBlock>("Analytic", static s => s.Analytic());
        StoryOperations.Add<UpgradeLastDialogue_TutorialBlock>("NextStepTutorial", static s => s.NextStepTutorial());
        StoryOperations.Add<CarrotBuildingDialogue_TutorialBlock>("FinishTutorial", static s => s.FinishTutorial());
        StoryOperations.Add<CarrotBuildingTutorialController>("CompleteTutorial", static c => c.CompleteTutorial());
    }

    /// <summary>
    /// Skips notes that are hidden or whose button is locked. With a hidden first note, a locked
    /// second and a ready third, the result is the third note's button. Without a DailyTaskUI or a
    /// ready note it is null.
    /// </summary>
    private static SceneObject? FirstNote() => Scenes.Find<DailyTaskUI>()?._TaskContainers
        .FirstOrDefault(static n => n.Owner.ActiveInScene && n._CollectButton.Interactable)?._CollectButton.Owner;

    /// <summary>
    /// Null when no upgrade button can be pressed. WindowStep.Highlight finishes a step whose
    /// spotlight has no mask.
    /// </summary>
    private static SceneObject? FirstUpgrade() =>
        Scenes.FindAll<ResourceUpgradeBarObject>().FirstOrDefault(static r => r._UpgradeButton.Interactable)?._UpgradeButton.Owner;
}
