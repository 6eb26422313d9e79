/*
 * Frames the tree and starts a dialogue, which can call the methods registered in FirstPlayScreen
 * to show hints and the hand. Once ShowTutorialHand has subscribed, a tap on the tree plays the
 * awakening and starts the dialogue "Delay". The step continues with BuyTaskBuilding when
 * FinishTutorialStep is called, not at the tap itself.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the player wakes the great tree.</summary>
public sealed class CleanVadoTreeTutorialBlock : FirstPlayStep
{
    private const string KEY_DIALOGUE_TUTORIAL = "Hint_CleanVado";

    public required DialoguesTutorial dialoguesTutorial { get; init; }

    private static VadoTutorialController Tree => Scenes.Find<VadoTutorialController>()!;

    public override void OnTrigger()
    {
        base.OnTrigger();
        CheckCamera(CameraController.CameraSettingsSO.CinematicTutorialPosition);
        StartDialogue();
    }

    public void ShowTutorialDialogue() => dialoguesTutorial.SetDialogueTutorial(KEY_DIALOGUE_TUTORIAL, below: true);

    public void HideTutorialDialogue() => dialoguesTutorial.HideUIDialogue();

    public void ShowTutorialHand()
    {
        Tree.ShowSelectHand(true);
        Tree.EnableColliderTutorial(true);
        // Removing first keeps a single subscription when this method runs twice; removing an
        // absent handler does nothing.
        Tree.OnSelected -= OnTapVadoTree;
        Tree.OnSelected += OnTapVadoTree;
    }

    public void FinishTutorialStep() => ContinueWith(TutorialKeys.BuyTaskBuilding);

    private void OnTapVadoTree(VadoTutorialController tree)
    {
        tree.OnSelected -= OnTapVadoTree;
        // The handler is already removed here, so one call of ShowTutorialHand accepts one tap.
        if (!tree.IsShowingHand) return;
        tree.ShowSelectHand(false);
        tree.PlayFeedbackBuilding();
        tree.VadoTreeBuilding.OnCompleteOpeningAnimation();
        Hud.EnableInGameUI(true, 1, 0.7f);
        tree.EnableColliderTutorial(false);
        dialoguesTutorial.HideUIDialogue();
        Zelt.AudioManager?.PlaySoundOneShotByName("TreeRestoration_SFX_One Shoot");
        Scenes.Find<WoodMusic>()?.WakeUp();
        SendAnalytic("CleanWiseTree");
        StartDialogue("Delay");
    }
}
