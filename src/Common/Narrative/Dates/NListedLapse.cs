namespace Fernhallow;

/// <summary>A condition on a date whose values are numbers, such as months or hours.</summary>
public abstract class NListedLapse : NModifierLapse
{
    public List<int> lapse { get; set; } = [];

    protected internal abstract int Total { get; }

    /// <summary>
    /// The lowest value, such as 1 for January. A list of single values stores it as 0. A range stores all values unchanged.
    /// </summary>
    protected virtual int First => 0;

    public override bool TimeInRange(DateTime dateTime)
    {
        var value = ValueOf(dateTime);
        return mode == NModifierLapseMode.Multiple ? lapse.Contains(value - First)
            : lapse.Count >= 2 && CheckIfIsInRange(lapse[0], lapse[1], Total, value);
    }

    /// <summary>
    /// Returns all allowed values in ascending order. For a range across the end, such as November to February, the list is empty.
    /// </summary>
    public List<int> GetFullLapse() => mode == NModifierLapseMode.Multiple ? [.. lapse.Select(v => v + First).Order()]
        : lapse.Count >= 2 ? [.. Enumerable.Range(lapse[0], Math.Max(0, lapse[1] - lapse[0] + 1))]
        : [];

    protected abstract int ValueOf(DateTime dateTime);
}

/// <summary>Allowed months. A range stores them as 1 to 12, a list of single months as 0 to 11.</summary>
public sealed class NMonthLapse : NListedLapse
{
    public override NDateLapseFlags Type => NDateLapseFlags.Month;
    protected internal override int Total => 12;
    protected override int First => 1;

    public int GetFirstUpcomingMonth() => GetFullLapse().FirstOrDefault();

    public int GetLastUpcomingMonth() => GetFullLapse().LastOrDefault();

    protected override int ValueOf(DateTime dateTime) => dateTime.Month;
}

/// <summary>Allowed days of the month.</summary>
public sealed class NMonthDayLapse : NListedLapse
{
    public override NDateLapseFlags Type => NDateLapseFlags.MonthDay;
    protected internal override int Total => 31;

    public int GetFirstUpcomingDay(int year, int month) => Fit(GetFullLapse().FirstOrDefault(), year, month);

    public int GetLastUpcomingDay(int year, int month) => Fit(GetFullLapse().LastOrDefault(), year, month);

    protected override int ValueOf(DateTime dateTime) => dateTime.Day;

    private static int Fit(int day, int year, int month) => Math.Clamp(day, 1, DateTime.DaysInMonth(year, month));
}

/// <summary>
/// Allowed days of the week. A range stores values of <see cref="WeekDay"/>. A list of single days stores Monday as 0 and Sunday as 6.
/// </summary>
public sealed class NWeekDayLapse : NListedLapse
{
    public override NDateLapseFlags Type => NDateLapseFlags.WeekDay;
    protected internal override int Total => 7;
    protected override int First => 1;

    public static WeekDay Of(DateTime dateTime) => dateTime.DayOfWeek == DayOfWeek.Sunday ? WeekDay.Sunday : (WeekDay)dateTime.DayOfWeek;

    public int GetLastUpcomingWeekDay() => GetFullLapse().LastOrDefault();

    protected override int ValueOf(DateTime dateTime) => (int)Of(dateTime);
}

/// <summary>Allowed hours of the day, 0 to 23. The last hour is included up to its last minute.</summary>
public sealed class NHourLapse : NListedLapse
{
    public override NDateLapseFlags Type => NDateLapseFlags.Hour;
    protected internal override int Total => 24;

    public int GetFirstUpcomingHour() => GetFullLapse().FirstOrDefault();

    public int GetLastUpcomingHour() => GetFullLapse().LastOrDefault();

    protected override int ValueOf(DateTime dateTime) => dateTime.Hour;
}
