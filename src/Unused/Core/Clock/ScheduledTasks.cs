namespace Fernhallow;

/// <summary>Receives the action of a <see cref="TimeScheduler"/> when its time has passed.</summary>
public interface ITimeHandler
{
    void OnTimeUp(Action action);
}

/// <summary>
/// Actions that wait until the game's clock reaches a date. The countdowns of the village are timers of <see cref="TimersManager"/>.
/// </summary>
public sealed class ScheduledTasks : Component, ITimeHandler
{
    private readonly Dictionary<Action, TimeScheduler> tasks = [];

    public void OnTimeUp(Action action) => MainThread.Post(action);

    internal void Add(Action action, DateTime dateOfExecution)
    {
        var delay = (long)(dateOfExecution - NTimeManager.CurrentTime).TotalSeconds;
        if (delay <= 0)
        {
            action();
            return;
        }
        // For each action, only the registered task can be cancelled. A new task is registered if the old one has finished or was
        // cancelled.
        if (tasks.TryGetValue(action, out var old) && old.IsRunning) old = null;
        var scheduler = new TimeScheduler();
        scheduler.Execute(action, this, delay);
        if (old != null || !tasks.ContainsKey(action)) tasks[action] = scheduler;
    }

    internal void Remove(Action action)
    {
        if (tasks.TryGetValue(action, out var scheduler)) scheduler.Revoke();
    }

    protected override void OnDestroyed()
    {
        foreach (var task in tasks.Values) task.Revoke();
    }
}

public static class ClockExtensions
{
    extension(NTimeManager clock)
    {
        /// <summary>
        /// Calls an action once when the game's clock reaches a date. If the date has passed already, the action is called at once.
        /// </summary>
        public void ScheduleNewTask(Action action, DateTime dateOfExecution) =>
            (clock.Owner.Get<ScheduledTasks>() ?? clock.Owner.Add<ScheduledTasks>()).Add(action, dateOfExecution);

        public void RemoveActiveTask(Action action) => clock.Owner.Get<ScheduledTasks>()?.Remove(action);
    }
}
