namespace Fernhallow;

/// <summary>Hands a callback to its caller after a time.</summary>
public sealed class TimeScheduler
{
    private Action? _action;
    private ITimeHandler? _caller;
    private TimeTask? task;

    internal bool IsRunning => task is { IsRunning: true };

    /// <param name="timeout">Seconds.</param>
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

/// <summary>One timer that fires once. It fires on another thread.</summary>
public sealed class TimeTask
{
    /// <summary>System timers take no longer waits: a longer one comes in pieces.</summary>
    private const long LongestWait = 24L * 60 * 60 * 1000;

    private ITimer? timer;
    private long _left;

    public TimeTask(long timeoutMs)
    {
        _left = timeoutMs;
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
        _left -= piece;
        timer?.Change(TimeSpan.FromMilliseconds(piece), Timeout.InfiniteTimeSpan);
    }
}
