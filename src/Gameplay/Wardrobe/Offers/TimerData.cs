namespace Fernhallow;

public enum TimerType
{
    /// <summary>So long from now.</summary>
    TimeInterval,

    /// <summary>A time of day.</summary>
    SpecificTime,
}

/// <summary>One step of a timing: a while, or a time of day.</summary>
public sealed record TimerData(int timeInHours, int timeInMinutes, int timeInSeconds, TimerType timerType)
{
    public DateTime GetTimerEndTime(DateTime currentTime) => timerType switch
    {
        TimerType.TimeInterval => currentTime.AddHours(timeInHours).AddMinutes(timeInMinutes).AddSeconds(timeInSeconds),
        TimerType.SpecificTime when On(currentTime) > currentTime => On(currentTime),
        TimerType.SpecificTime => On(currentTime).AddDays(1),
        _ => currentTime,
    };

    /// <summary>The moment on the day of another one.</summary>
    internal DateTime On(DateTime day) => day.Date.Add(new TimeSpan(timeInHours, timeInMinutes, timeInSeconds));
}
