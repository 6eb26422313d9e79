namespace Fernhallow;

/// <summary>It works.</summary>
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
        Record.RemainingRequestsToDo--;
        CharacterRequest.State = CharacterState.DoingRequest;
        // Not something that it does: while the player was away, the work may have ended within this second.
        if (!TutorialManager.Finished(TutorialKeys.NewCharacterRequest)) CharacterRequest.Run(FinishTutorialStep());
        CharacterRequest.TakePlace(building, building.StartRequest(CharacterRequest));
    }

    /// <summary>As many coins in even steps as the table says, fewer when it works already; from buildings with a
    /// <see cref="ActivityBuilding.ResourceGenerator"/> alone.</summary>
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
