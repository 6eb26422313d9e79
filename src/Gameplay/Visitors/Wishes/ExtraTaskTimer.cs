namespace Fernhallow;

/// <summary>Waits until a small wish may come again.</summary>
public sealed class ExtraTaskTimer
{
    private readonly double _length;
    private DateTime _TaskDateTime;

    /// <param name="finished">Called even when the date has passed already.</param>
    public ExtraTaskTimer(DateTime taskDateTime, ExtraTaskType type, Action<ExtraTaskTimer> finished)
    {
        (_TaskDateTime, TaskType, OnFinishTimer) = (taskDateTime, type, finished);
        _length = (taskDateTime - NTimeManager.CurrentTime).TotalSeconds;
        StartTaskRequestTimer();
    }

    public event Action<ExtraTaskTimer>? OnFinishTimer;

    public ExtraTaskType TaskType { get; }

    public void StartTaskRequestTimer()
    {
        if (TimeUtils.TimeHasPassed(_TaskDateTime)) OnTaskTimerComplete();
        else TimersManager.SetLoopableTimer(this, 0.5f, UpdateTaskTimer);
    }

    public void UpdateTaskTimer()
    {
        _TaskDateTime = TimeUtils.Within(_TaskDateTime, _length);
        if (!TimeUtils.TimeHasPassed(_TaskDateTime)) return;
        TimersManager.ClearTimer(UpdateTaskTimer);
        OnTaskTimerComplete();
    }

    public void OnTaskTimerComplete() => OnFinishTimer.Raise(this);
}
