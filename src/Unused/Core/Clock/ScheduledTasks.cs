namespace Fernhallow;

/// <summary>Receives a timed task's callback when its time has come.</summary>
public interface ITimeHandler
{
    void OnTimeUp(Action action);
}

/// <summary>Calls that wait until the game's clock reaches a date. What the village counts down is a timer of
/// <see cref="TimersManager"/>.</summary>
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
        // A finished or revoked task makes room, so that the new one can be revoked too.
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
        /// <summary>Calls once when the game's clock reaches a date; at once when it has.</summary>
        public void ScheduleNewTask(Action action, DateTime dateOfExecution) =>
            (clock.Owner.Get<ScheduledTasks>() ?? clock.Owner.Add<ScheduledTasks>()).Add(action, dateOfExecution);

        public void RemoveActiveTask(Action action) => clock.Owner.Get<ScheduledTasks>()?.Remove(action);
    }
}
