/*
 * Turns the camera to the first neighbour and finishes the step 1.2 seconds after
 * FinishStepTutorial is called. OnFinish moves the camera to the neighbour again and triggers
 * ForestDialog at the end of that move, so the next step doesn't start while the camera is still
 * moving.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the first neighbour goes to work.</summary>
public sealed class NewCharacterRequestTutorialBlock : FirstPlayStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        WhenNeighboursAreHere(() => RunAfter(0, static () =>
        {
            if (Neighbour is { } neighbour) CheckCamera(PositionOf(neighbour));
        }));
    }

    public override void OnFinish()
    {
        base.OnFinish();
        if (Neighbour is not { } neighbour) return;
        LookAt(neighbour, static () => TutorialManager.Trigger(TutorialKeys.ForestDialog));
        TutorialNeighbour?.EnableHandTutorial(false);
    }

    public void FinishStepTutorial() => RunAfter(1.2f, () => TutorialManager.Finish(key));
}
