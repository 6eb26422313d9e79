namespace Fernhallow;

/// <summary>Timer for the cooldown after which a small wish can be given again.</summary>
public sealed class ExtraTaskTimer
{
    private readonly double _length;
    private DateTime _TaskDateTime;

    /// <param name="finished">Called when the cooldown ends, or immediately if the date has already passed.</param>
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
