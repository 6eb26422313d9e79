namespace Fernhallow;

/// <summary>
/// Conditions on a date that all have to be met. Only the conditions whose flag is set in <see cref="lapseFlags"/> are checked.
/// </summary>
public sealed class NDateModifierGroup
{
    public NDateLapseFlags lapseFlags { get; set; }
    public NMonthLapse internalMonth { get; set; } = new();
    public NMonthDayLapse internalMonthDay { get; set; } = new();
    public NDateLapse internalDate { get; set; } = new();
    public NWeekDayLapse internalWeekDay { get; set; } = new();
    public NHourLapse internalHour { get; set; } = new();
    public NDaysEventLapse internalDaysEvent { get; set; } = new();

    private NModifierLapse[] Lapses => [internalMonth, internalMonthDay, internalDate, internalWeekDay, internalHour, internalDaysEvent];

    public bool TimeInRange(DateTime dateTime) => Array.TrueForAll(Lapses, l => !Has(l.Type) || l.TimeInRange(dateTime));

    public static TimeSpan GetTimeRemainingFromDate(DateTime dateTime) => TimeSpan.Zero;

    /// <summary>Returns the allowed months among the next twelve, beginning with the given month.</summary>
    public List<int> GetFullMonthLapse(int currentMonth)
    {
        var allowed = Has(NDateLapseFlags.Month) ? internalMonth.GetFullLapse()
            : Has(NDateLapseFlags.Date) ? internalDate.GetFullMonthLapse()
            : [.. Enumerable.Range(1, 12)];
        return [.. Enumerable.Range(0, 12).Select(i => (currentMonth - 1 + i) % 12 + 1).Where(allowed.Contains)];
    }

    public List<int> GetFullHourLapse(int currentHour) => Has(NDateLapseFlags.Hour) ? internalHour.GetFullLapse()
        : [.. Enumerable.Range(0, 24).Select(i => (currentHour + i) % 24)];

    public List<int> GetFullDayLapse(int month, int year)
    {
        var days = DateTime.DaysInMonth(year, month);
        return Has(NDateLapseFlags.MonthDay) ? [.. internalMonthDay.GetFullLapse().Where(d => d >= 1 && d <= days)]
            : Has(NDateLapseFlags.Date) ? internalDate.GetFullDayLapse(month, days)
            : [.. Enumerable.Range(1, days)];
    }

    public List<WeekDay> GetWeekdays() =>
        Has(NDateLapseFlags.WeekDay) ? [.. internalWeekDay.GetFullLapse().Select(static d => (WeekDay)d)] : [];

    public int FindFirstUpcomingDay(int currentDateDay, int year, int month) =>
        Has(NDateLapseFlags.MonthDay) ? internalMonthDay.GetFirstUpcomingDay(year, month) : currentDateDay;

    public int FindLastUpcomingDay(int currentDateDay, int year, int month) =>
        Has(NDateLapseFlags.MonthDay) ? internalMonthDay.GetLastUpcomingDay(year, month) : currentDateDay;

    /// <summary>
    /// Finds the next day on which the conditions are met. The hour of the result is the first allowed hour after the hour of the given
    /// date.
    /// </summary>
    /// <returns>False if there is no such date.</returns>
    public bool FindMostNearestDateTo(DateTime date, out DateTime nearestDate)
    {
        var (months, weekdays) = (GetFullMonthLapse(date.Month), GetWeekdays());
        var hour = GetFullHourLapse(date.Hour).Find(h => h > date.Hour);
        nearestDate = DateTime.MinValue;
        if (hour <= date.Hour) return false;
        foreach (var month in months)
        {
            var year = date.Year + (month < date.Month ? 1 : 0);
            var days = GetFullDayLapse(month, year);
            if (months.Count == 1 && days.Count == 1 && days[0] < date.Day) year = date.Year + 1;
            foreach (var day in days.Where(d => d <= DateTime.DaysInMonth(year, month)))
            {
                var midnight = new DateTime(year, month, day);
                if (midnight < date || (Has(NDateLapseFlags.WeekDay) && !weekdays.Contains(NWeekDayLapse.Of(midnight)))) continue;
                nearestDate = midnight.AddHours(hour);
                return true;
            }
        }
        return false;
    }

    /// <summary>The end of the current period in which the conditions are met, or of the next period.</summary>
    public DateTime FindLastUpcomingDate()
    {
        var now = NTimeManager.CurrentTime;
        var month = Has(NDateLapseFlags.Month) ? internalMonth.GetLastUpcomingMonth() : now.Month;
        var end = CreateDate(month, isLast: true, Has(NDateLapseFlags.Hour) ? internalHour.GetLastUpcomingHour() : 23)
            .AddMinutes(59).AddSeconds(59);
        return end < now.AddTicks(-(now.Ticks % TimeSpan.TicksPerSecond)) ? end.AddYears(1) : end;
    }

    public DateTime FindStartDate()
    {
        var month = Has(NDateLapseFlags.Month) ? internalMonth.GetFirstUpcomingMonth() : NTimeManager.CurrentTime.Month;
        return CreateDate(month, isLast: false, Has(NDateLapseFlags.Hour) ? internalHour.GetFirstUpcomingHour() : 0);
    }

    private bool Has(NDateLapseFlags flag) => (lapseFlags & flag) != 0;

    private DateTime CreateDate(int month, bool isLast, int hour)
    {
        var now = NTimeManager.CurrentTime;
        // If the allowed months run across the end of the year, the given month is 0. The current month is used then.
        month = month is >= 1 and <= 12 ? month : now.Month;
        var day = isLast ? FindLastUpcomingDay(now.Day, now.Year, month) : FindFirstUpcomingDay(now.Day, now.Year, month);
        if (Has(NDateLapseFlags.Date)) (month, day) = isLast ? internalDate.GetLastUpcomingDate() : internalDate.GetFirstUpcomingDate();
        return new DateTime(now.Year, month, Math.Min(day, DateTime.DaysInMonth(now.Year, month))).AddHours(hour);
    }
}
