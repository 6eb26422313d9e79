/*
 * Turns the chains of tutorial keys into numbered blocks for the TutorialManager, and registers
 * the controllers, screens and operations that play them. The manager is a resource whose factory
 * calls Steps, so the blocks are built when it is loaded. Register also blocks the store during
 * certain tutorials and adds a console command for guided purchases.
 */
namespace Fernhallow;

/// <summary>
/// Registers the tutorials with their managers and steps. For each step, the previous step that has to be finished is registered, too.
/// </summary>
public static class TutorialsSetup
{
    /// <summary>Factories of the tutorials that each explain one building.</summary>
    internal static readonly Func<FeatureTutorialController>[] BuildingTutorials =
    [
        static () => new ClothingTutorialController(),
        static () => new DailyTasksTutorialController(),
        static () => new ResourceUpgradeTutorialController(),
        static () => new CarrotBuildingTutorialController(),
    ];

    /// <summary>
    /// Within a chain, each step requires the one before it, so the order of keys is the order of
    /// play. The chains don't depend on each other, but their order decides the numbers that Steps
    /// gives.
    /// </summary>
    private static readonly TutorialKeys[][] _chains =
    [
        FirstPlay.Steps,
        [TutorialKeys.ClickClothingBuilding, TutorialKeys.DressRoza, TutorialKeys.CatDialogue],
        [TutorialKeys.ClickDailyTasksBuilding, TutorialKeys.ClaimTutorialDailyTask],
        [TutorialKeys.UpgradeResourceFirstDialogue, TutorialKeys.ClickResourceUpgradeBuilding,
            TutorialKeys.UpgradeResource, TutorialKeys.UpgradeResourceFinalDialogue],
        [TutorialKeys.CarrotBuildingDialogue],
    ];

    public static void Register()
    {
        Resources.Register("Others/TutorialManager", static () => new TutorialManager(Steps()) { Name = "TutorialManager" });
        MainGame.Managers.Add(static () => new FernhallowTutorialController());
        foreach (var tutorial in BuildingTutorials) MainGame.Managers.Add(tutorial);
        MainGame.Managers.Add(static () => new IgnoredTapFeedback());
        MainGame.World.Add(FirstPlayScreen.Compose);
        MainGame.World.Add(FeatureTutorialSteps.Compose);
        MainGame.World.Add(BuildingsTutorialsSnuvel.Compose);
        MainGame.World.Add(PassingHint.Compose);
        MainGame.Windows.Add(FinalMessageWindow.Compose);
        // Evaluated at each call, so the store opens up again as soon as none of the three
        // tutorials is active.
        MoneyCounters.IsStoreBlocked = static () => GameStates.Is(GameState.MainTutorial)
            || FeatureTutorials.IsClothingTutorialActive || FeatureTutorials.IsDailyTasksTutorialActive;
        FirstPlayScreen.RegisterOperations();
        FeatureTutorialSteps.RegisterOperations();
        VillageCommands.Add("guide", "starts a guided purchase if one is possible; \"guide next\" ends its current step", static words =>
        {
            // Only the single word "next" ends the current step. Other input, including none,
            // looks for a purchase to guide.
            if (words is ["next"]) BuildingsTutorialsSnuvel.Instance?.OnClickButton();
            else BuildingsTutorialsSnuvel.Instance?.CheckTutorials();
            // Read after the action, so the reply shows the step that is current now. Without an
            // instance, a step or an id, the sentence is returned instead.
            return BuildingsTutorialsSnuvel.Instance?.CurrentStep?.idStep ?? "There is no guided purchase.";
        });
    }

    private static List<TutorialBlock> Steps()
    {
        var blocks = new List<TutorialBlock>();
        foreach (var chain in _chains)
        {
            // The first step of a chain gets None as its predecessor. Numbers start at 1 and run
            // on across the chains: if the first chain had 10 steps, ClickClothingBuilding would
            // get 11 and None, and DressRoza 12 and ClickClothingBuilding. Inserting a step
            // therefore shifts the numbers of all later ones.
            for (var i = 0; i < chain.Length; i++)
                blocks.Add(new TutorialBlock(chain[i], blocks.Count + 1, i == 0 ? TutorialKeys.None : chain[i - 1]));
        }
        return blocks;
    }
}
