namespace Fernhallow;

public enum TasksStatus
{
    Unavailable,
    /// <summary>The task can be selected for a day.</summary>
    NotStarted,
    InProgress,
    ReadyToClaim,
    Completed,
}

/// <summary>Type of a reward for a day or a task.</summary>
public enum TaskRewardType
{
    None = -1,
    Coins,
    Gems,
    /// <summary>Piece of clothing.</summary>
    Item,
}

public readonly record struct TaskReward(TaskRewardType type, int amount)
{
    private const int MinPieces = 10;

    /// <summary>Gives the reward to the player: gems, or coins for all other types.</summary>
    /// <param name="particleSpotID">Id of the place on the screen from which the coins or gems fly.</param>
    /// <param name="mostPieces">Largest number of coins or gems that are shown for a large amount. Null sets no limit.</param>
    internal void Pay(string particleSpotID, int? mostPieces = null)
    {
        var reward = type == TaskRewardType.Gems ? Reward.Gems(amount) : Reward.Coins(amount);
        if (mostPieces is { } most)
            reward = reward with { Pieces = (int)MathF.Round(Math.Clamp(amount * 0.25f, MinPieces, most), MidpointRounding.ToEven) };
        Rewards.Give(reward, ParticleUISpot.Find(particleSpotID));
    }
}

/// <summary>Saved progress of a task.</summary>
public struct TasksStructSaveManager
{
    public string id;
    public TasksStatus status;
    public int currentProgress;
}

/// <summary>Saved tasks of the day, and the state of the notice board.</summary>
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
        // Without a saved date, new tasks appear immediately.
        NumberText.TryReadDate(NextTaskRefreshDate, out var date) ? date : DateTime.MinValue;
}
