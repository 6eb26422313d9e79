namespace Fernhallow;

/// <summary>The notice board wants to be looked at.</summary>
public sealed class ClickDailyTasksBuilding_TutorialBlock : ClickBuildingStep
{
    private Subscription? _tasks;

    protected override string BuildingID => BuildingIds.NoticeBoard;
    protected override string WindowID => WindowIDs.DAILY_TASKS_WINDOW_ID;
    protected override TutorialKeys Next => TutorialKeys.ClaimTutorialDailyTask;

    public override void OnTrigger()
    {
        base.OnTrigger();
        // Its window has another door, and who has taken a reward there knows the way.
        _tasks = Listen(() => SnuvelDailyTaskManager.OnTaskCompleted += OnDailyTaskCompleted,
            () => SnuvelDailyTaskManager.OnTaskCompleted -= OnDailyTaskCompleted);
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _tasks?.Dispose();
    }

    private void OnDailyTaskCompleted(DailyTaskItemData task) => OpenDailyTasksUI();
}
