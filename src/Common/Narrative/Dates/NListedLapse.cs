namespace Fernhallow;

/// <summary>A condition whose values are numbers, such as months or hours.</summary>
public abstract class NListedLapse : NModifierLapse
{
    public List<int> lapse { get; set; } = [];

    protected internal abstract int Total { get; }

    /// <summary>What 0 stands for among single values. Ranges always hold the values themselves.</summary>
    protected virtual int First => 0;

    public override bool TimeInRange(DateTime dateTime)
    {
        var value = ValueOf(dateTime);
        return mode == NModifierLapseMode.Multiple ? lapse.Contains(value - First)
            : lapse.Count >= 2 && CheckIfIsInRange(lapse[0], lapse[1], Total, value);
    }

    /// <summary>All values in ascending order; none for a range across the end.</summary>
    public List<int> GetFullLapse() => mode == NModifierLapseMode.Multiple ? [.. lapse.Select(v => v + First).Order()]
        : lapse.Count >= 2 ? [.. Enumerable.Range(lapse[0], Math.Max(0, lapse[1] - lapse[0] + 1))]
        : [];

    protected abstract int ValueOf(DateTime dateTime);
}

/// <summary>Months, 1 to 12 in ranges, and from 0 when they stand alone.</summary>
public sealed class NMonthLapse : NListedLapse
{
    public override NDateLapseFlags Type => NDateLapseFlags.Month;
    protected internal override int Total => 12;
    protected override int First => 1;

    public int GetFirstUpcomingMonth() => GetFullLapse().FirstOrDefault();

    public int GetLastUpcomingMonth() => GetFullLapse().LastOrDefault();

    protected override int ValueOf(DateTime dateTime) => dateTime.Month;
}

/// <summary>Days of the month.</summary>
public sealed class NMonthDayLapse : NListedLapse
{
    public override NDateLapseFlags Type => NDateLapseFlags.MonthDay;
    protected internal override int Total => 31;

    public int GetFirstUpcomingDay(int year, int month) => Fit(GetFullLapse().FirstOrDefault(), year, month);

    public int GetLastUpcomingDay(int year, int month) => Fit(GetFullLapse().LastOrDefault(), year, month);

    protected override int ValueOf(DateTime dateTime) => dateTime.Day;

    private static int Fit(int day, int year, int month) => Math.Clamp(day, 1, DateTime.DaysInMonth(year, month));
}

/// <summary>Days of the week, <see cref="WeekDay"/> in ranges, and Monday as 0 when they stand alone.</summary>
public sealed class NWeekDayLapse : NListedLapse
{
    public override NDateLapseFlags Type => NDateLapseFlags.WeekDay;
    protected internal override int Total => 7;
    protected override int First => 1;

    public static WeekDay Of(DateTime dateTime) => dateTime.DayOfWeek == DayOfWeek.Sunday ? WeekDay.Sunday : (WeekDay)dateTime.DayOfWeek;

    public int GetLastUpcomingWeekDay() => GetFullLapse().LastOrDefault();

    protected override int ValueOf(DateTime dateTime) => (int)Of(dateTime);
}

/// <summary>Hours of the day, 0 to 23; the last one counts in full.</summary>
public sealed class NHourLapse : NListedLapse
{
    public override NDateLapseFlags Type => NDateLapseFlags.Hour;
    protected internal override int Total => 24;

    public int GetFirstUpcomingHour() => GetFullLapse().FirstOrDefault();

    public int GetLastUpcomingHour() => GetFullLapse().LastOrDefault();

    protected override int ValueOf(DateTime dateTime) => dateTime.Hour;
}
