namespace Fernhallow;

/// <summary>
/// A range of dates that returns every year, such as 1 December to 6 January. Both dates are included, and their years are ignored.
/// </summary>
public sealed class NDateLapse : NModifierLapse
{
    public string fromDate { get; set; } = "";
    public string toDate { get; set; } = "";

    public override NDateLapseFlags Type => NDateLapseFlags.Date;

    public override bool TimeInRange(DateTime dateTime)
    {
        if (!TryRead(out var from, out var to)) return false;
        // Month and day are compared, not the day's number in the year, because that number is different in leap years.
        var (a, b, tested) = (Place(from), Place(to), Place(dateTime));
        return a <= b ? a <= tested && tested <= b : tested >= a || tested <= b;
    }

    public List<int> GetFullMonthLapse() =>
        TryRead(out var from, out var to) ? [.. Enumerable.Range(from.Month, Math.Max(0, to.Month - from.Month + 1))] : [];

    public List<int> GetFullDayLapse(int month, int daysInMonth)
    {
        if (!TryRead(out var from, out var to)) return [];
        var (first, last) = month == from.Month ? (from.Day, daysInMonth) : month == to.Month ? (1, to.Day) : (1, daysInMonth);
        return [.. Enumerable.Range(first, Math.Max(0, last - first + 1))];
    }

    public (int Month, int Day) GetFirstUpcomingDate() => TryRead(out var from, out _) ? (from.Month, from.Day) : (1, 1);

    public (int Month, int Day) GetLastUpcomingDate() => TryRead(out _, out var to) ? (to.Month, to.Day) : (12, 31);

    private static int Place(DateTime date) => date.Month * 100 + date.Day;

    private bool TryRead(out DateTime from, out DateTime to)
    {
        to = default;
        return NumberText.TryReadDate(fromDate, out from) && NumberText.TryReadDate(toDate, out to);
    }
}
