namespace Fernhallow.Daily;

public enum TasksStatus
{
    Unavailable,
    /// <summary>Can be picked for a day.</summary>
    NotStarted,
    InProgress,
    ReadyToClaim,
    Completed,
}

/// <summary>What a day or a task gives.</summary>
public enum TaskRewardType
{
    None = -1,
    Coins,
    Gems,
    /// <summary>A piece of clothing.</summary>
    Item,
}

public readonly record struct TaskReward(TaskRewardType type, int amount);

/// <summary>Saved: how far one task has come.</summary>
public struct TasksStructSaveManager
{
    public string id;
    public TasksStatus status;
    public int currentProgress;
}

/// <summary>Saved: the tasks of the day, and how far the notice board has come.</summary>
public sealed class DailyTaskSaveData
{
    public string KEY = "";
    public bool HasSeenAd;
    public List<string> CompletedTasks = [];
    public List<TasksStructSaveManager> TasksForToday = [];
    public List<string> UnlockedTasks = [];
    public bool IsTaskBuildingPlaced;
    public string NextTaskRefreshDate = "";
    public bool HasClaimedDailyReward;
    public List<TasksStructSaveManager> TutorialTasks = [];
    public bool HasCompletedTutorialTasks;
    public bool HasFinishedTimerTutorial;

    public DateTime NextTaskRefreshTime =>
        NumberText.TryReadDate(NextTaskRefreshDate, out var date) ? date : DateTime.MinValue; // none is due at once
}
