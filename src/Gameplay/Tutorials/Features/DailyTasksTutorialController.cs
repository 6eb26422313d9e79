namespace Fernhallow;

/// <summary>Tutorial about the notice board. It ends when the player has completed any daily task.</summary>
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
        // A player who has already collected the board's first reward needs no tutorial.
        if (!IsFinished && SnuvelDailyTaskManager.Instance.HasCompletedTutorialTasks) CompleteTutorial();
        if (!IsFinished)
            Listen(() => SnuvelDailyTaskManager.OnTaskCompleted += OnDailyTaskCompleted,
                () => SnuvelDailyTaskManager.OnTaskCompleted -= OnDailyTaskCompleted);
        base.OnStarted();
    }
}
