/*
 * Ends the free-upgrade step at the first resource update, or through WindowStep when there is no
 * button to light. Both ways lead to FinishedTutorialStep, which gives the HUD buttons back,
 * continues with the final dialogue and closes the window.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the player buys the first upgrade, which is free.</summary>
public sealed class UpgradeResource_TutorialBlock : WindowStep
{
    private Subscription? _resources;

    protected override string BuildingID => BuildingIds.ToolShed;
    protected override string WindowID => WindowIDs.RESOURCE_UPGRADE_WINDOW_ID;

    public override void OnTrigger()
    {
        _resources = Listen(() => ResourcesManager.OnResourceUpdate += OnResourceUpdate,
            () => ResourcesManager.OnResourceUpdate -= OnResourceUpdate);
        base.OnTrigger();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _resources?.Dispose();
    }

    /// <summary>
    /// The id is ignored, so an update of any resource counts as the upgrade.
    /// </summary>
    public void OnResourceUpdate(string resourceId) => FinishedTutorialStep();

    public override void FinishedTutorialStep()
    {
        Hud.tutorialstoreButton!.Interactable(true);
        Hud.EnableButtons(true);
        // Comes before the window is hidden, because WindowStep answers the start of hiding with
        // PointAgain while its listener is alive.
        ContinueWith(TutorialKeys.UpgradeResourceFinalDialogue);
        if (MenuController.Instance.IsWindowShowing(WindowID)) MenuController.Instance.HideWindow(WindowID);
        SendAnalytic("UpgradeResourceTutorial");
    }
}
