/*
 * Pairs a number with a unit and converts both to a TimeSpan on each read, so later changes of the
 * fields count.
 */
namespace Fernhallow;

/// <summary>The unit of a <see cref="TimeObject"/>.</summary>
public enum TimeObjectType
{
    Miliseconds = 0,
    Seconds = 1,
    Minutes = 2,
    Hours = 3,
    Days = 4,
}

/// <summary>Duration that consists of a number and its unit.</summary>
public sealed class TimeObject
{
    public double value;
    public TimeObjectType type;

    /// <summary>
    /// A value of 1.5 in minutes gives 90 seconds. An undefined unit gives zero.
    /// </summary>
    public TimeSpan TimeSpan => type switch
    {
        TimeObjectType.Miliseconds => TimeSpan.FromMilliseconds(value),
        TimeObjectType.Seconds => TimeSpan.FromSeconds(value),
        TimeObjectType.Minutes => TimeSpan.FromMinutes(value),
        TimeObjectType.Hours => TimeSpan.FromHours(value),
        TimeObjectType.Days => TimeSpan.FromDays(value),
        _ => TimeSpan.Zero,
    };

    public static implicit operator TimeSpan(TimeObject time) => time.TimeSpan;
}
