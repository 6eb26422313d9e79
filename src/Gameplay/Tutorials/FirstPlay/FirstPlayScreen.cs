/*
 * Assembles the main tutorial and connects it with the dialogues. Compose builds a tree of objects
 * with the steps, the opening, the music and two canvases for spotlights and hints, and passes the
 * hint panel and the spotlights to the steps that use them. At run time the steps reach each other
 * by the keys given to CreateObject. RegisterOperations maps names to methods, so that dialogues
 * can drive the steps.
 */
namespace Fernhallow;

/// <summary>Creates the steps of the main tutorial, each on its own object, and their spotlights and texts.</summary>
internal static class FirstPlayScreen
{
    internal static SceneObject Compose()
    {
        var all = new SceneObject("First play");
        // Once the tutorial is finished, the caller gets an empty object rather than null, and
        // none of the steps, spotlights and canvases below are created.
        if (FirstPlay.IsFinished) return all;
        var hint = DialoguesTutorial.Compose();
        // CleanVado and BuyTaskBuilding share this one panel, so hiding it in one step hides it
        // for the other as well.
        var panel = hint.Get<DialoguesTutorial>()!;
        var opening = OpeningScreen.Compose();
        var store = StoreLights.OverDoor();
        var card = StoreLights.OverCard(static () => BuildingIds.FirstHouse);
        var secondStore = StoreLights.OverDoor();
        var tab = StoreLights.OverTab(static () => BuildingType.RestStation);
        var bench = StoreLights.OverCard(static () => BuildingIds.FirstBench);
        // The resource bar need not exist yet: the function looks it up when called and gives null
        // if there is none.
        var goods = UnmaskUIController.Over(static () => Scenes.Find<ResourceBarObjectUI>()?.Owner);
        // Steps name their successor by key, through ContinueWith or TutorialManager.Trigger, as
        // InitialCinematic does with CleanVado. A new step therefore needs its key in the step
        // before it as well as an entry here.
        all.Children.Add(
        [
            new InitialCinematic_TutorialBlock
            {
                // A walk of 4 seconds equals SecondsInWood in the step, so no wait is added after
                // the walk; with the default of 2 the step would wait 2 seconds more.
                Screen = opening.Get<OpeningScreen>()!, duracionMovimiento = 4, cameraOffset = new Vector2(0, 0.5f), predefinedZoom = 1.05f,
            }.CreateObject(TutorialKeys.InitialCinematic),
            new CleanVadoTreeTutorialBlock { dialoguesTutorial = panel }.CreateObject(TutorialKeys.CleanVado),
            new BuyBuildingTutorialBlock { _StoreMaskTutorial = store, _BuyBuildingMaskTutorial = card, dialoguesTutorial = panel }
                .CreateObject(TutorialKeys.BuyTaskBuilding),
            new ClaimNewCharacterTutorialBlock().CreateObject(TutorialKeys.ClaimNewCharacter),
            new NewCharacterRequestTutorialBlock().CreateObject(TutorialKeys.NewCharacterRequest),
            new ClaimResourceCoins_TutorialBlock { resourceMaskTutorial = goods }.CreateObject(TutorialKeys.ClaimResourceCoins),
            new ForestDialog_TutorialBlock().CreateObject(TutorialKeys.ForestDialog),
            new BuyRestingRequest_TutorialBlock { storeMask = secondStore, tabMask = tab, buyBuildingMask = bench }
                .CreateObject(TutorialKeys.BuyRestingBuilding),
            new RestingRequest_TutorialBlock().CreateObject(TutorialKeys.CharacterRestingRequest),
            new RestRewardDialogue_TutorialBlock().CreateObject(TutorialKeys.RestRewardDialogue),
            new ClaimedAcornsTutorialBlock { offsetCamera = 0.9f }.CreateObject(TutorialKeys.ClaimTreeAcorns),
            new FinalMessage_TutorialBlock().CreateObject(TutorialKeys.FinalMessage),
        ]);
        all.Children.Add(new SceneObject("Introduction") { Components = { new NewCharacterIntroductionTutorialBlock() } });
        all.Children.Add(new SceneObject("Music") { Components = { new WoodMusic() } });
        // The opening is composed hidden; the first step activates it, and OpeningScreen.Leave
        // destroys it.
        all.Children.Add(opening);
        // A spotlight created above must also be in this array, or it doesn't become part of the
        // tree that is returned.
        all.Children.Add(Ui.Canvas("Lessons", UnmaskUIController.Order,
            ((UnmaskUIController[])[store, card, secondStore, tab, bench, goods]).Select(static m => m.Owner)));
        all.Children.Add(Ui.Canvas("Hints", DialoguesTutorial.Order, hint));
        return all;
    }

    /// <summary>Registers the methods that the dialogues of the main tutorial can call.</summary>
    internal static void RegisterOperations()
    {
        // Names are registered per step type: ShowTutorialDialogue, FinishTutorialStep and
        // SendAnalytics each occur for two types. The strings are separate from the method names,
        // so a method can be renamed freely, while a changed string no longer matches the
        // dialogues that use it.
        StoryOperations.Add<CleanVadoTreeTutorialBlock>("ShowTutorialDialogue", static s => s.ShowTutorialDialogue());
        StoryOperations.Add<CleanVadoTreeTutorialBlock>("ShowTutorialHand", static s => s.ShowTutorialHand());
        StoryOperations.Add<CleanVadoTreeTutorialBlock>("HideTutorialDialogue", static s => s.HideTutorialDialogue());
        StoryOperations.Add<CleanVadoTreeTutorialBlock>("FinishTutorialStep", static s => s.FinishTutorialStep());
        StoryOperations.Add<BuyBuildingTutorialBlock>("ShowDialogueTutorial", static s => s.ShowDialogueTutorial());
        StoryOperations.Add<BuyBuildingTutorialBlock>("ShowShopBackground", static s => s.ShowShopBackground());
        StoryOperations.Add<NewCharacterIntroductionTutorialBlock>("CallAnalytic", static s => s.CallAnalytic());
        StoryOperations.Add<NewCharacterIntroductionTutorialBlock>("CheckDialogue", static s => s.CheckDialogue());
        StoryOperations.Add<NewCharacterIntroductionTutorialBlock>("MakeTutorialRequest", static s => s.MakeTutorialRequest());
        StoryOperations.Add<NewCharacterRequestTutorialBlock>("FinishStepTutorial", static s => s.FinishStepTutorial());
        StoryOperations.Add<ClaimResourceCoins_TutorialBlock>("EnableTutorialCanvas", static s => s.EnableTutorialCanvas());
        StoryOperations.Add<ClaimResourceCoins_TutorialBlock>("DisableTutorialCanvas", static s => s.DisableTutorialCanvas());
        StoryOperations.Add<ForestDialog_TutorialBlock>("EnableHandCharacter", static s => s.EnableHandCharacter());
        StoryOperations.Add<ForestDialog_TutorialBlock>("FocusCharacter", static s => s.FocusCharacter());
        StoryOperations.Add<ForestDialog_TutorialBlock>("ReposCharacter", static s => s.ReposCharacter());
        StoryOperations.Add<ForestDialog_TutorialBlock>("AppearTiredDialogue", static s => s.AppearTiredDialogue());
        StoryOperations.Add<ForestDialog_TutorialBlock>("FinishTutorialStep", static s => s.FinishTutorialStep());
        // The second parameter is text that comes with the call; the step is ignored because
        // SendAnalytics is static.
        StoryOperations.Add<ForestDialog_TutorialBlock>(
            "SendAnalytics", static (_, name) => ForestDialog_TutorialBlock.SendAnalytics(name));
        StoryOperations.Add<RestingRequest_TutorialBlock>("FinishedTutorialStep", static s => s.FinishedTutorialStep());
        // Analytic also calls NextStepTutorial, so a dialogue that uses it moves on without a
        // second call.
        StoryOperations.Add<RestRewardDialogue_TutorialBlock>("Analytic", static s => s.Analytic());
        StoryOperations.Add<RestRewardDialogue_TutorialBlock>("NextStepTutorial", static s => s.NextStepTutorial());
        StoryOperations.Add<ClaimedAcornsTutorialBlock>("MoveCameraToTree", static s => s.MoveCameraToTree());
        StoryOperations.Add<ClaimedAcornsTutorialBlock>("ActivateTree", static s => s.ActivateTree());
        StoryOperations.Add<ClaimedAcornsTutorialBlock>(
            "SendAnalytics", static (_, name) => ClaimedAcornsTutorialBlock.SendAnalytics(name));
        StoryOperations.Add<SpendTheNightTutorialBlock>("ShowTutorialDialogue", static s => s.ShowTutorialDialogue());
        StoryOperations.Add<SpendTheNightTutorialBlock>("PlayNextDay", static s => s.PlayNextDay());
    }
}
