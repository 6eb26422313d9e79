namespace Fernhallow;

/// <summary>Explains the notice board. The first task that is done, whichever it is, ends the lesson.</summary>
public sealed class DailyTasksTutorialController()
    : FeatureTutorialController(BuildingIds.NoticeBoard, FinishedFlag,
        TutorialKeys.ClickDailyTasksBuilding, TutorialKeys.ClaimTutorialDailyTask)
{
    internal const string FinishedFlag = "hasFinishedDailyTasksTutorial";

    public static DailyTasksTutorialController Instance => Scenes.The<DailyTasksTutorialController>()!;

    public bool IsDailyTasksTutorialActive => IsActive;
    public bool IsDailyTasksTutorialFinished => IsFinished;

    public override void CompleteTutorial() => Complete();

    public void OnDailyTaskCompleted(DailyTaskItemData item) => CompleteTutorial();

    protected override void OnStarted()
    {
        // Who has had the first reward of the board already needs no lesson.
        if (!IsFinished && SnuvelDailyTaskManager.Instance.HasCompletedTutorialTasks) CompleteTutorial();
        if (!IsFinished)
            Listen(() => SnuvelDailyTaskManager.OnTaskCompleted += OnDailyTaskCompleted,
                () => SnuvelDailyTaskManager.OnTaskCompleted -= OnDailyTaskCompleted);
        base.OnStarted();
    }
}
