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
    /// <summary>Single values.</summary>
    Multiple,

    /// <summary>From the first value to the second, both included; it may run across the end of the year, month, week or day.</summary>
    Range,
}

/// <summary>One condition on the calendar or the clock.</summary>
public abstract class NModifierLapse
{
    public NModifierLapseMode mode { get; set; }

    public abstract NDateLapseFlags Type { get; }

    public abstract bool TimeInRange(DateTime dateTime);

    /// <param name="total">How many values there are before it begins anew.</param>
    public static bool CheckIfIsInRange(int from, int to, int total, int testedValue)
    {
        if (testedValue < from) testedValue += total;
        if (to < from) to += total;
        return from <= testedValue && testedValue <= to;
    }
}
