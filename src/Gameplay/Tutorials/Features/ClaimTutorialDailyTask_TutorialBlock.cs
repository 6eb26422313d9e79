namespace Fernhallow;

/// <summary>The first note is done already, and pays.</summary>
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
        if (SnuvelDailyTaskManager.Instance.GetTaskCompletedCount() > 0) FinishedTutorialStep(); // somebody was quicker than the hand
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
