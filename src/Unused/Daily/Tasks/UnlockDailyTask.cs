namespace Fernhallow;

/// <summary>Unlocks a kind of daily tasks when a button or an animation calls it.</summary>
public sealed class UnlockDailyTask : Component
{
    /// <summary>One of <see cref="SnuvelDailyTaskTypes"/>.</summary>
    public string taskType { get; init; } = "";

    public void UnlockTask() => SnuvelDailyTaskManager.Instance.UnlockDailyTasksByType(taskType);
}
