/*
 * Has the player sell goods from the bar, which continues with ForestDialog. Once the neighbours
 * are here, the dialogue starts and the camera turns to the neighbour shortly after. A story event
 * from the dialogue, or a call to EnableTutorialCanvas, lights the bar.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the player sells the first goods.</summary>
public sealed class ClaimResourceCoins_TutorialBlock : FirstPlayStep
{
    private Subscription? _sold;

    /// <summary>Spotlight on the bar with the goods.</summary>
    public required UnmaskUIController resourceMaskTutorial { get; init; }

    public override void OnTrigger()
    {
        base.OnTrigger();
        // Attached before the wait for the neighbours, so a sale made during that wait counts too.
        _sold = Listen(
            () => ResourceBarObjectUI.OnClickResource += OnClickResource, () => ResourceBarObjectUI.OnClickResource -= OnClickResource);
        WhenNeighboursAreHere(() =>
        {
            RunAfter(0.3f, static () =>
            {
                // Looked up when the delay is over, not before. Without a neighbour the camera
                // stays, but the dialogue runs anyway.
                if (Neighbour is not { } neighbour) return;
                CameraController.FocusIfNotVisible(PositionOf(neighbour), 0.3f, 0.7f, centerX: true, centerY: true);
                CameraController.SetStaticZoom(CloseUpZoom);
            });
            // Must come before StartDialogue, or an event raised early in the dialogue would be
            // missed.
            if (Dialogue.GetVariable<FlowchartEventHandler>(FlowchartEventHandler.Key) is { } events)
                events.Value.OnEventReceived += OnStoryEvent;
            StartDialogue();
        });
    }

    public override void OnFinish()
    {
        base.OnFinish();
        resourceMaskTutorial.Disable();
        _sold?.Dispose();
    }

    public void EnableTutorialCanvas() => resourceMaskTutorial.InitUnmask();

    public void DisableTutorialCanvas() => resourceMaskTutorial.Disable();

    private void OnStoryEvent(string name)
    {
        if (name == "Finish_DialogClickResource") resourceMaskTutorial.InitUnmask();
    }

    private void OnClickResource(ResourceBarObjectUI good) => ContinueWith(TutorialKeys.ForestDialog);
}
