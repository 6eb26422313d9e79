namespace Fernhallow;

/// <summary>Request in which a neighbour works at a building.</summary>
public sealed class RequestDoing : SnuvelRequest
{
    private protected override void Enter()
    {
        if (CharacterRequest.TakeBuilding() is not { } building)
        {
            CharacterRequest.StartOver();
            return;
        }
        StartTaskRequest(building);
        StartGeneratingResources(building);
        CharacterRequest.StartTaskRequestTimer();
    }

    private void StartTaskRequest(ActivityBuilding building)
    {
        CharacterRequest.RaiseBuildingChanged();
        Buildings.RemoveAvailableBuildingForRequest(building);
        CharacterRequest.SetTaskEndDate();
        if (!CharacterRequest.IsPlayerAway) Record.RemainingRequestsToDo--;
        CharacterRequest.State = CharacterState.DoingRequest;
        // This routine runs separately from the neighbour's activity, because it must not be stopped with it. If the work ended while the
        // game was closed, the next request starts almost at once and stops the current activity.
        if (!TutorialManager.Finished(TutorialKeys.NewCharacterRequest)) CharacterRequest.Run(FinishTutorialStep());
        CharacterRequest.MoveToSpot(building, building.StartRequest(CharacterRequest));
    }

    /// <summary>
    /// Starts the production of coins at regular intervals, as often as the balance table says. If the work is already in progress, only
    /// the remaining coins are produced. Buildings without a <see cref="ActivityBuilding.ResourceGenerator"/> produce none.
    /// </summary>
    private void StartGeneratingResources(ActivityBuilding building)
    {
        var balance = CharacterRequest.Balance;
        var interval = Record.TaskTime / (balance.TaskResourceCount + 1);
        var left = (float)(CharacterRequest.ReadEnd() - NTimeManager.CurrentTime).TotalSeconds;
        if (interval > 0)
            building.StartGeneratingCoins(interval, (int)(left / interval), (balance.MinResourceReward, balance.MaxResourceReward));
    }

    private static IEnumerator<Wait> FinishTutorialStep()
    {
        yield return Wait.Seconds(1);
        TutorialManager.Finish(TutorialKeys.NewCharacterRequest);
    }
}
