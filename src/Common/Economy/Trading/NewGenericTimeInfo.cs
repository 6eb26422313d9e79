namespace Fernhallow;

/// <summary>What a window of time counts.</summary>
public enum Modifier
{
    none = -1,
    /// <summary>0 to 23.</summary>
    hour,
    /// <summary>Of the week; Sunday is 0.</summary>
    day,
    /// <summary>Of the year, 1 to 366. Each date has the same number every year; 60 is 29 February.</summary>
    date,
    year,
}

/// <summary>A window of time. Both ends belong to it; an end before the start lies in the next round.</summary>
public sealed class NewGenericTimeInfo
{
    public NewGenericTimeInfo() : this(Modifier.hour, 0, 1) { }

    public NewGenericTimeInfo(Modifier type) : this(type, type == Modifier.year ? NTimeManager.CurrentTime.Year : 0,
        type == Modifier.year ? NTimeManager.CurrentTime.Year : 1)
    { }

    public NewGenericTimeInfo(Modifier type, int from, int to) => (LapseType, FromLapse, ToLapse) = (type, from, to);

    public Modifier LapseType { get; init; }
    public int FromLapse { get; init; }
    public int ToLapse { get; init; }

    /// <summary>Dates between which authors think of it, in ticks. Only the lapses count.</summary>
    public bool isDateTIme { get; init; }

    /// <inheritdoc cref="isDateTIme"/>
    public long startDate { get; init; }

    /// <inheritdoc cref="isDateTIme"/>
    public long endDate { get; init; }

    /// <param name="diference">How many more units it lasts; outside, how far away it begins.</param>
    public bool Evaluate(DateTime date, out int diference)
    {
        switch (LapseType)
        {
            case Modifier.hour:
                return circularRange(FromLapse, ToLapse, 24, date.Hour, out diference);
            case Modifier.day:
                return circularRange(FromLapse, ToLapse, 7, (int)date.DayOfWeek, out diference);
            case Modifier.date:
                return circularRange(FromLapse, ToLapse, 365, DayOfAnyYear(date), out diference);
            case Modifier.year:
                var isInside = date.Year >= FromLapse && date.Year <= ToLapse;
                diference = isInside ? ToLapse - date.Year : date.Year - FromLapse;
                return isInside;
            default:
                diference = 0;
                return false;
        }
    }

    public static bool circularRange(int first, int last, int elements, int numToTest, out int diference)
    {
        if (numToTest < first) numToTest += elements;
        if (last < first) last += elements;
        var isInside = first <= numToTest && numToTest <= last;
        diference = (isInside ? last : first) - numToTest;
        return isInside;
    }

    private static int DayOfAnyYear(DateTime date) =>
        date.DayOfYear + (date.DayOfYear >= 60 && !DateTime.IsLeapYear(date.Year) ? 1 : 0);
}
