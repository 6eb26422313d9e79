namespace Fernhallow;

[Flags]
public enum NDateLapseFlags
{
    Date = 1,
    Month = 2,
    MonthDay = 4,
    WeekDay = 8,
    Hour = 16,
    Event = 32,
}

public enum NModifierLapseMode
{
    /// <summary>Only the listed values are allowed.</summary>
    Multiple,

    /// <summary>
    /// All values from the first to the second are allowed, both included. The range may run across the end of the year, month, week or
    /// day.
    /// </summary>
    Range,
}

/// <summary>One condition on the date or the time of day.</summary>
public abstract class NModifierLapse
{
    public NModifierLapseMode mode { get; set; }

    public abstract NDateLapseFlags Type { get; }

    public abstract bool TimeInRange(DateTime dateTime);

    /// <param name="total">Number of values before they start again, such as 12 for months.</param>
    public static bool CheckIfIsInRange(int from, int to, int total, int testedValue)
    {
        if (testedValue < from) testedValue += total;
        if (to < from) to += total;
        return from <= testedValue && testedValue <= to;
    }
}
