/*
 * Runs the step in which the player takes the tree's reward. OnTrigger sets the close-up zoom and
 * starts the dialogue, and FirstPlayScreen registers MoveCameraToTree and ActivateTree as
 * operations that a dialogue can call. ActivateTree subscribes to two events of the tree building:
 * the claim hides the hand, and the end of the reward animation continues with the final message.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the player collects the first reward of the great tree.</summary>
public sealed class ClaimedAcornsTutorialBlock : FirstPlayStep
{
    public float offsetCamera { get; init; } = 0.2f;

    private static VadoTutorialController Tree => Scenes.Find<VadoTutorialController>()!;

    public override void OnTrigger()
    {
        base.OnTrigger();
        if (CameraController.CameraZoom != CloseUpZoom) CameraController.SetStaticZoom(CloseUpZoom);
        StartDialogue();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        Tree.ShowSelectHand(false);
    }

    public void MoveCameraToTree() =>
        CameraController.MoveToTarget(Tree.Owner.Transform.WorldPosition + new Vector2(0, offsetCamera), 0.3f, 1.5f, Ease.Linear);

    public void ActivateTree()
    {
        var tree = Tree;
        tree.VadoTreeBuilding.ActivateVadoTree();
        tree.ShowSelectHand(true);
        tree.EnableColliderTutorial(false);
        tree.VadoTreeBuilding.OnVadoTreeClaimed += OnClaimed;
        tree.VadoTreeBuilding.OnVadoFinishRewardAnimation += OnGiven;
    }

    public static void SendAnalytics(string name) => SendAnalytic(name);

    private static void OnClaimed(VadoTreeBuilding tree)
    {
        tree.OnVadoTreeClaimed -= OnClaimed;
        Tree.ShowSelectHand(false);
    }

    private void OnGiven(VadoTreeBuilding tree)
    {
        // Unsubscribing here keeps a later reward animation of the same tree from starting the
        // final message again.
        tree.OnVadoFinishRewardAnimation -= OnGiven;
        ContinueWith(TutorialKeys.FinalMessage);
    }
}
