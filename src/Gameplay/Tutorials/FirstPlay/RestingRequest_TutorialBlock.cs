/*
 * Shows the bench and continues with RestRewardDialogue after a pause. Shortly after OnTrigger the
 * neighbour is prepared, the camera goes to the bench and a timer starts. An update that finds the
 * neighbour tired or resting also schedules the end, but the timer means that the step doesn't
 * depend on such an update.
 */
namespace Fernhallow;

/// <summary>Tutorial step in which the first neighbour rests on the new bench.</summary>
public sealed class RestingRequest_TutorialBlock : FirstPlayStep
{
    private static readonly Vector2 _bench = new(-1.5f, 1.27f);

    private Subscription? _updates;

    public float timeOffset { get; init; } = 1.5f;

    public override void OnTrigger()
    {
        base.OnTrigger();
        RunAfter(0.3f, () =>
        {
            if (Neighbour is { } neighbour)
            {
                Log.Info(neighbour.CurrentBuildingForRequest?.Owner.Name ?? "");
                TutorialNeighbour?.EnableCollider(false);
                _updates = Listen(neighbour, n => n.OnCharacterUpdate += OnUpdate, n => n.OnCharacterUpdate -= OnUpdate);
                TutorialNeighbour?.EnableRequestButton(false);
                // A neighbour that already rests or is on its way isn't moved to the place before
                // the tree.
                if (neighbour.State is not (CharacterState.Resting or CharacterState.GoingToRequest)) MoveToVisibleCell(neighbour);
            }
            CheckCamera(_bench);
            // FinishLater waits for timeOffset again, so with 1.5 the step ends about 3 seconds
            // after this line.
            RunAfter(timeOffset, FinishLater);
        });
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _updates?.Dispose();
    }

    public void FinishedTutorialStep() => ContinueWith(TutorialKeys.RestRewardDialogue);

    private void OnUpdate(ForestCharacter neighbour)
    {
        if ((CharacterState)neighbour.CurrentCharacterState is not (CharacterState.NeedsRest or CharacterState.Resting)) return;
        Log.Info("Character Needs Resting".SetColor(""));
        TutorialNeighbour?.EnableHandTutorial(false);
        // Without this, further updates would schedule the end again.
        _updates?.Dispose();
        FinishLater();
    }

    private void FinishLater() => RunAfter(timeOffset, FinishedTutorialStep);
}
