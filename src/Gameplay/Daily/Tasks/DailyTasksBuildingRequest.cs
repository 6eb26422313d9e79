namespace Fernhallow;

/// <summary>Notice board in the village. It shows an icon when the player can take the reward of a task.</summary>
public sealed class DailyTasksBuildingRequest : SpecialBuildingRequest
{
    protected override void HandleInitialization()
    {
        Listen(() => SnuvelDailyTaskManager.OnBoardChanged += UpdateRequest, () => SnuvelDailyTaskManager.OnBoardChanged -= UpdateRequest);
        UpdateRequest();
    }

    private void UpdateRequest()
    {
        if (SnuvelDailyTaskManager.Instance.HasTaskToClaim) StartRequest();
        else CompleteRequest();
    }
}
