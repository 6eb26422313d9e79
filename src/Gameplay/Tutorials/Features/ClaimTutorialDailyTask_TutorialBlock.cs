namespace Fernhallow;

/// <summary>Tutorial step in which the player collects the reward of the first daily task. The task is already completed.</summary>
public sealed class ClaimTutorialDailyTask_TutorialBlock : WindowStep
{
    private Subscription? _tasks;

    protected override string BuildingID => BuildingIds.NoticeBoard;
    protected override string WindowID => WindowIDs.DAILY_TASKS_WINDOW_ID;

    public override void OnTrigger()
    {
        _tasks = Listen(() => SnuvelDailyTaskManager.OnTaskCompleted += OnDailyTaskCompleted,
            () => SnuvelDailyTaskManager.OnTaskCompleted -= OnDailyTaskCompleted);
        base.OnTrigger();
        // The player may have collected the reward before the hand appeared. Then the step is finished.
        if (SnuvelDailyTaskManager.Instance.GetTaskCompletedCount() > 0) FinishedTutorialStep();
    }

    public override void OnFinish()
    {
        base.OnFinish();
        _tasks?.Dispose();
    }

    public void OnDailyTaskCompleted(DailyTaskItemData task) => FinishedTutorialStep();

    public override void FinishedTutorialStep()
    {
        if (!TutorialManager.Finish(key)) return;
        FernhallowTutorialController.Instance.OnTutorialFinished();
        Hud.EnableButtons(true);
        SendAnalytic("TutorialDailyRewardClaim");
    }
}
