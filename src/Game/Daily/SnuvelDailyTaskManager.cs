/*
 * Defines the states of a daily task, with Unavailable as the default, and a manager that counts
 * as loaded once created.
 */
namespace Fernhallow.Daily;

public enum TasksStatus
{
    Unavailable,
    NotStarted,
    InProgress,
    ReadyToClaim,
    Completed,
}

/// <summary>The tasks of the day.</summary>
[Seam("the tasks themselves")]
public sealed class SnuvelDailyTaskManager : ManagerBase
{
    public static SnuvelDailyTaskManager Instance => Scenes.TheOrNew<SnuvelDailyTaskManager>();

    protected override void OnCreated() => Initialized = FinishedLoading = true;
}
