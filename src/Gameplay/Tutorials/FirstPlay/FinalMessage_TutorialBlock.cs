/*
 * Shows the final window after a delay and ends the main tutorial once that window closes. Control
 * passes through callbacks: the timer shows the window, the start of its hide animation starts the
 * camera zoom, and the end of the zoom calls End.
 */
namespace Fernhallow;

/// <summary>Last step of the main tutorial: a window with a final message.</summary>
public sealed class FinalMessage_TutorialBlock : FirstPlayStep
{
    /// <summary>Raised at the end of the main tutorial, after <see cref="FernhallowTutorialController.OnTutorialFinishedEvent"/>.</summary>
    public static event Action? OnTutorialFinished;

    public float delay { get; init; } = 2;

    public override void OnTrigger()
    {
        base.OnTrigger();
        RunAfter(delay, () =>
        {
            var menu = MenuController.Instance;
            var window = menu.GetWindowByID(WindowIDs.FINAL_MESSAGE_WINDOW_ID)!;
            // OnClosing is subscribed before the window is shown and removes itself, so that a
            // later hide doesn't run the ending again.
            window.OnStartHideAnimation += OnClosing;
            menu.ShowWindow(window, hideOtherWindows: false);

            void OnClosing()
            {
                window.OnStartHideAnimation -= OnClosing;
                SendAnalytic("ShowFinalMessage");
                CameraController.ZoomCamera(CameraController.CameraSettingsSO.GameplayCameraZoom, 2.3f, Ease.Linear, End);
            }
        });
    }

    private void End()
    {
        TutorialManager.Finish(key);
        CameraController.EnableCameraInputs(true);
        SendAnalytic("FinishedTutorial");
        // RestRewardDialogue_TutorialBlock disables this button in its OnTrigger.
        Hud.tutorialstoreButton!.Interactable(true);
        FernhallowTutorialController.Instance.OnTutorialFinished();
        OnTutorialFinished.Raise();
    }
}
