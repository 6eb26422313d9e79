namespace Fernhallow;

public enum TimerType
{
    /// <summary>Duration that starts now.</summary>
    TimeInterval,

    /// <summary>Time of day.</summary>
    SpecificTime,
}

/// <summary>Entry of a schedule: either a duration or a time of day.</summary>
public sealed record TimerData(int timeInHours, int timeInMinutes, int timeInSeconds, TimerType timerType)
{
    public DateTime GetTimerEndTime(DateTime currentTime) => timerType switch
    {
        TimerType.TimeInterval => currentTime.AddHours(timeInHours).AddMinutes(timeInMinutes).AddSeconds(timeInSeconds),
        TimerType.SpecificTime when On(currentTime) > currentTime => On(currentTime),
        TimerType.SpecificTime => On(currentTime).AddDays(1),
        _ => currentTime,
    };

    /// <summary>Returns this time of day on the given date.</summary>
    internal DateTime On(DateTime day) => day.Date.Add(new TimeSpan(timeInHours, timeInMinutes, timeInSeconds));
}
