namespace Fernhallow;

/// <summary>Lets a button or a moment of an animation make a kind of tasks possible.</summary>
public sealed class UnlockDailyTask : Component
{
    /// <summary>One of <see cref="SnuvelDailyTaskTypes"/>.</summary>
    public string taskType { get; init; } = "";

    public void UnlockTask() => SnuvelDailyTaskManager.Instance.UnlockDailyTasksByType(taskType);
}
