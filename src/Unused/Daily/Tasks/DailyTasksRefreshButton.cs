namespace Fernhallow;

/// <summary>
/// For a board that would change its tasks when asked, beside the time until it does so by itself. That of the village keeps them all day.
/// </summary>
public sealed class DailyTasksRefreshButton : Component
{
    public required Label _TimerText { get; init; }

    /// <summary>Lies over the button while there is nothing to change.</summary>
    public required SceneObject _GrayBackground { get; init; }

    public void RefreshTasks() { }
}
