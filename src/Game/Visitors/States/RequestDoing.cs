/*
 * Starts a neighbour's work when this state is entered: it takes a building, sets the end date,
 * counts the request down, sends the neighbour to its place and starts the timer.
 */
namespace Fernhallow.Visitors;

/// <summary>It works.</summary>
public sealed class RequestDoing : SnuvelRequest
{
    private protected override void Enter()
    {
        if (CharacterRequest.TakeBuilding() is not { } building)
        {
            // Without a building it starts over before anything is counted or timed.
            CharacterRequest.StartOver();
            return;
        }
        CharacterRequest.TellBuilding();
        Buildings.RemoveAvailableBuildingForRequest(building);
        CharacterRequest.SetTaskEndDate();
        Record.RemainingRequestsToDo--;
        CharacterRequest.State = CharacterState.DoingRequest;
        // Runs beside the rest of Enter, which doesn't wait for its one second.
        CharacterRequest.Do(FinishTutorialStep());
        CharacterRequest.TakePlace(building, building.StartRequest(CharacterRequest));
        CharacterRequest.LetBuildingGenerate(building);
        CharacterRequest.StartTaskRequestTimer();
    }

    private static IEnumerator<Wait> FinishTutorialStep()
    {
        yield return Wait.Seconds(1);
        if (!TutorialManager.Finished(TutorialKeys.NewCharacterRequest)) TutorialManager.Finish(TutorialKeys.NewCharacterRequest);
    }
}
