namespace Fernhallow;

/// <summary>Unit in which a period of time is given.</summary>
public enum Modifier
{
    none = -1,
    /// <summary>Hour of the day, from 0 to 23.</summary>
    hour,
    /// <summary>Day of the week; Sunday is 0.</summary>
    day,
    /// <summary>Day of the year, from 1 to 366. Each date has the same number every year; 60 is 29 February.</summary>
    date,
    year,
}

/// <summary>
/// A recurring period of time. Start and end belong to the period. If the end is smaller than the start, the period continues after
/// midnight, in the next week or in the next year.
/// </summary>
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

    /// <summary>
    /// Whether an author has entered the period as two dates. The game uses only <see cref="FromLapse"/> and <see cref="ToLapse"/>.
    /// </summary>
    public bool isDateTIme { get; init; }

    /// <summary>First date that an author has entered, in ticks. The game uses only <see cref="FromLapse"/>.</summary>
    public long startDate { get; init; }

    /// <summary>Last date that an author has entered, in ticks. The game uses only <see cref="ToLapse"/>.</summary>
    public long endDate { get; init; }

    /// <param name="diference">Inside the period: hours, days or years until it ends. Outside: hours or days until it begins, or a negative
    /// number if it has begun earlier on the same day, in the same week or in the same year. For years outside the period: years since it
    /// began, or a negative number if it begins later.</param>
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
