namespace Fernhallow;

/// <summary>
/// Button that would replace the daily tasks, with the time until they change by themselves. The notice board of the village keeps its
/// tasks all day.
/// </summary>
public sealed class DailyTasksRefreshButton : Component
{
    public required Label _TimerText { get; init; }

    /// <summary>Covers the button while the tasks can't be replaced.</summary>
    public required SceneObject _GrayBackground { get; init; }

    public void RefreshTasks() { }
}
