namespace Fernhallow;

/// <summary>The notice board in the village. Its bubble tells that a task can be claimed.</summary>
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
