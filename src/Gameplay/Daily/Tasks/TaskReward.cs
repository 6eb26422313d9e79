namespace Fernhallow;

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

public readonly record struct TaskReward(TaskRewardType type, int amount)
{
    private const int MinPieces = 10;

    /// <summary>Gives gems, or for everything else coins.</summary>
    /// <param name="particleSpotID">The spot on the screen from which they are seen flying.</param>
    /// <param name="mostPieces">How many may fly for a large amount; as many as there are when it is left out.</param>
    internal void Pay(string particleSpotID, int? mostPieces = null)
    {
        var reward = type == TaskRewardType.Gems ? Reward.Gems(amount) : Reward.Coins(amount);
        if (mostPieces is { } most)
            reward = reward with { Pieces = (int)MathF.Round(Math.Clamp(amount * 0.25f, MinPieces, most), MidpointRounding.ToEven) };
        Rewards.Give(reward, ParticleUISpot.Find(particleSpotID));
    }
}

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
