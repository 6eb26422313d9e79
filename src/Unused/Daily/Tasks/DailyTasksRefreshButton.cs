namespace Fernhallow;

/// <summary>
/// Button that replaces the daily tasks, and shows the time until they change by themselves. The village doesn't use this button, because
/// its notice board keeps the tasks all day.
/// </summary>
public sealed class DailyTasksRefreshButton : Component
{
    public required Label _TimerText { get; init; }

    /// <summary>Covers the button while the tasks can't be replaced.</summary>
    public required SceneObject _GrayBackground { get; init; }

    public void RefreshTasks() { }
}
