/*
 * Waits for a delay on a system timer and then hands an action to a handler, which decides where
 * it runs. Execute makes a TimeTask that starts counting in its constructor; its taskComplete
 * event leads to RemoveTask, which calls the handler. Revoke detaches from that event and disposes
 * the timer.
 */
namespace Fernhallow;

/// <summary>Passes an action to its handler after some time.</summary>
public sealed class TimeScheduler
{
    private Action? _action;
    private ITimeHandler? _caller;
    private TimeTask? task;

    internal bool IsRunning => task is { IsRunning: true };

    /// <param name="timeout">Delay in seconds.</param>
    public void Execute(Action act, ITimeHandler caller, long timeout)
    {
        (_action, _caller) = (act, caller);
        task = new TimeTask(timeout * 1000);
        task.taskComplete += RemoveTask;
    }

    public void RemoveTask(object? sender, EventArgs e)
    {
        _caller?.OnTimeUp(_action!);
        if (sender is TimeTask done) done.taskComplete -= RemoveTask;
    }

    public void Revoke()
    {
        if (task == null) return;
        task.taskComplete -= RemoveTask;
        task.Revoke();
        task = null;
    }
}

/// <summary>Timer that raises its event once, on another thread.</summary>
public sealed class TimeTask
{
    /// <summary>Longest time for which a system timer can wait. Longer times are split.</summary>
    private const long LongestWait = 24L * 60 * 60 * 1000;

    private ITimer? timer;
    private long _left;

    public TimeTask(long timeoutMs)
    {
        _left = timeoutMs;
        // The timer is created idle and started by Wait, so that the field is set before
        // TimerElapsed can run. That method returns at once if the field is null.
        timer = Time.Device.CreateTimer(TimerElapsed, null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        Wait();
    }

    public event EventHandler? taskComplete;

    internal bool IsRunning => timer != null;

    public void Revoke()
    {
        timer?.Dispose();
        timer = null;
    }

    private void TimerElapsed(object? state)
    {
        if (timer == null) return;
        if (_left > 0)
        {
            Wait();
            return;
        }
        Revoke();
        taskComplete?.Invoke(this, EventArgs.Empty);
    }

    private void Wait()
    {
        var piece = Math.Min(_left, LongestWait);
        // From here on, _left is what remains after the current piece. For 36 hours, the first
        // wait takes 24 and leaves 12, the second leaves 0, and then the event is raised.
        _left -= piece;
        timer?.Change(TimeSpan.FromMilliseconds(piece), Timeout.InfiniteTimeSpan);
    }
}
