namespace Fernhallow;

/// <summary>Tutorial step in which the player opens the notice board.</summary>
public sealed class ClickDailyTasksBuilding_TutorialBlock : ClickBuildingStep
{
    private Subscription? _tasks;

    protected override string BuildingID => BuildingIds.NoticeBoard;
    protected override string WindowID => WindowIDs.DAILY_TASKS_WINDOW_ID;
    protected override TutorialKeys Next => TutorialKeys.ClaimTutorialDailyTask;

    public override void OnTrigger()
    {
        base.OnTrigger();
        // The window with the tasks can also be opened in another way. A player who has collected a reward there doesn't need this step.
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
