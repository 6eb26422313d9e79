/*
 * Leads the first neighbour from its arrival to its first work. The claim step ends when the BFD
 * window closes, or after half a second if the neighbour is already in the village. The request
 * step ends through FinishStepTutorial, and its OnFinish hands over to the forest dialogue. The
 * last class is a plain component whose methods start other parts of the flow.
 */
using Fernhallow.Visitors;

namespace Fernhallow.Tutorials;

/// <summary>Somebody is at the window of the new house, and comes down from the sky.</summary>
public sealed class ClaimNewCharacterTutorialBlock : FirstPlayStep
{
    private const string FirstHouse = "lumberjack.building";

    private Listening? _window;

    public override void OnTrigger()
    {
        base.OnTrigger();
        // Kept so that OnFinish can dispose it; otherwise a later closing of the window would
        // finish this key again.
        _window = Listen(() => CharacterBFD_UI.OnBFDWindowClose += Finish, () => CharacterBFD_UI.OnBFDWindowClose -= Finish);
        After(0.5f, () =>
        {
            // Ending the step does not leave the lambda, so the camera is still checked below.
            if (CharactersManager.Instance!.CurrentCharacters.Any(static c => c.ID == FirstNeighbour)) Finish();
            var place = Town.GetPlacedBuildingById(FirstHouse, out var house) ? house!.Owner.Transform.WorldPosition : Vector2.Zero;
            // Without the house the place is zero, and the camera goes to (0, 0.1).
            CheckCamera(place + new Vector2(0, 0.1f), Meadow.FocusZoom);
        });
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _window?.Dispose();
    }

    private void Finish() => TutorialManager.Finish(key);
}

/// <summary>The first neighbour goes to work.</summary>
public sealed class NewCharacterRequestTutorialBlock : FirstPlayStep
{
    public override void OnTrigger()
    {
        base.OnTrigger();
        WhenNeighboursAreHere(() => After(0, static () =>
        {
            // Looked up when the delayed action runs, not when the step is triggered.
            if (Neighbour is { } neighbour) CheckCamera(PlaceOf(neighbour));
        }));
    }

    public override void OnFinish()
    {
        base.OnFinish();
        if (Neighbour is not { } neighbour) return;
        // The dialogue is triggered by the end of the camera's move; without a neighbour the
        // return above skips it.
        LookAt(neighbour, static () => TutorialManager.Trigger(TutorialKeys.ForestDialog));
        Taught?.EnableHandTutorial(false);
    }

    public void FinishStepTutorial() => After(1.2f, () => TutorialManager.Finish(key));
}

/// <summary>The neighbour's own introduction leads through its first talk; here is what a dialogue may ask for besides.</summary>
public sealed class NewCharacterIntroductionTutorialBlock : Component
{
    public void CallAnalytic() => SesionTracking.Send("CharacterDialogue", "SessionTracking not initialized");

    public void MakeTutorialRequest() => TutorialManager.Trigger(TutorialKeys.NewCharacterRequest);

    public void CheckDialogue() => NewCharacterIntroduction.Instance?.TriggerDialogue("character.scout");
}
