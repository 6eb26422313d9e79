namespace Fernhallow;

/// <summary>
/// A condition on the time, made of several periods. Among the periods with the same unit (hours, weekdays …), at least one must contain
/// the given time. Without any period the condition always holds.
/// </summary>
public sealed class NTimeModifier
{
    private DateTime finishDate;
    private DateTime retryDate;
    private bool dateInRange;

    /// <summary>Combined result of all periods with the same unit.</summary>
    public enum lapseState
    {
        excluded = -1,

        /// <summary>No period has this unit.</summary>
        notExist,
        included,
    }

    public List<NewGenericTimeInfo> lapses { get; init; } = [];

    /// <summary>Notes of authoring tools. The game uses only <see cref="lapses"/>.</summary>
    public List<DateTime> startLapses { get; init; } = [];

    /// <inheritdoc cref="startLapses"/>
    public List<DateTime> endLapses { get; init; } = [];

    /// <inheritdoc cref="startLapses"/>
    public Modifier newData { get; init; }

    public void AddHours(int fromHour, int toHour) => Add(Modifier.hour, fromHour, toHour);

    public void AddDays(int fromDay, int toDay) => Add(Modifier.day, fromDay, toDay);

    public void AddDates(int fromDate, int toDate) => Add(Modifier.date, fromDate, toDate);

    public void AddYears(int fromYear, int toYear) => Add(Modifier.year, fromYear, toYear);

    public void AddLapse(NewGenericTimeInfo lapse)
    {
        lapses.Add(lapse);
        Clear();
    }

    public bool ChangeHours(int index, int from, int to) => Change(index, Modifier.hour, from, to);

    public bool ChangeDays(int index, int from, int to) => Change(index, Modifier.day, from, to);

    public bool ChangeDates(int index, int from, int to) => Change(index, Modifier.date, from, to);

    public bool ChangeYear(int index, int from, int to) => Change(index, Modifier.year, from, to);

    public void ChangeLapse(int index, NewGenericTimeInfo lapse)
    {
        if (index < 0 || index >= lapses.Count) return;
        lapses[index] = lapse;
        Clear();
    }

    public void RemoveLapse(int index)
    {
        if (index < 0 || index >= lapses.Count) return;
        lapses.RemoveAt(index);
        Clear();
    }

    /// <summary>
    /// Whether the condition holds at a given time. The result is cached until it can change, because stores check many conditions at once.
    /// </summary>
    public bool Evaluate(DateTime date)
    {
        if (date <= (dateInRange ? finishDate : retryDate)) return dateInRange;
        (finishDate, retryDate) = (DateTime.MinValue, DateTime.MinValue);
        var kinds = new Dictionary<Modifier, timeDescription>();
        foreach (var lapse in lapses)
        {
            if (!kinds.TryGetValue(lapse.LapseType, out var kind)) kinds[lapse.LapseType] = kind = new timeDescription();
            checkLapse(lapse, date, kind);
        }
        dateInRange = kinds.Values.All(static k => k.state == lapseState.included);
        var now = NTimeManager.CurrentTime;
        if (!dateInRange) retryDate = now.Date.AddHours(now.Hour + 1);
        // If there are periods in several units, such as days and months, the earliest end counts.
        else if (kinds.Count > 0) finishDate = kinds.Min(k => End(k.Key, k.Value.timeEndDistance, now));
        return dateInRange;
    }

    /// <summary>Adds the result of one period to the combined result of its unit.</summary>
    public static void checkLapse(NewGenericTimeInfo lapse, DateTime date, timeDescription description)
    {
        if (lapse.Evaluate(date, out var diference))
        {
            description.timeEndDistance = Math.Max(description.timeEndDistance, diference);
            description.state = lapseState.included;
            return;
        }
        if (description.state != lapseState.included) description.state = lapseState.excluded;
        if (diference >= description.timeAproxStartDistance) return;
        description.timeMinStartDistance = diference;
        if (diference >= 0) description.timeAproxStartDistance = diference;
    }

    /// <summary>Returns how long the condition still holds, according to the last call of <see cref="Evaluate"/>.</summary>
    public TimeSpan TicksToConclude(DateTime date) => finishDate > date ? finishDate - date : TimeSpan.Zero;

    private static DateTime End(Modifier kind, int left, DateTime now) => (kind switch
    {
        Modifier.hour => now.Date.AddHours(now.Hour + left + 1),
        Modifier.year => new DateTime(Math.Min(now.Year + left + 1, 9999), 1, 1),
        _ => now.Date.AddDays(left + 1),
    }).AddSeconds(-1);

    private void Add(Modifier kind, int from, int to) => AddLapse(new NewGenericTimeInfo(kind, from, to));

    private bool Change(int index, Modifier kind, int from, int to)
    {
        if (index < 0 || index >= lapses.Count) return false;
        ChangeLapse(index, new NewGenericTimeInfo(kind, from, to));
        return true;
    }

    private void Clear() => (finishDate, retryDate) = (DateTime.MinValue, DateTime.MinValue);

    /// <summary>Combined result of all periods with the same unit, and the time until it changes.</summary>
    public sealed class timeDescription
    {
        public lapseState state { get; internal set; }

        /// <summary>
        /// Time until the current period ends, in the unit of the periods. If several periods contain the given time, the longest remaining
        /// time counts. −1 outside of all periods.
        /// </summary>
        public int timeEndDistance { get; internal set; } = -1;

        /// <summary>
        /// Shortest time until a period begins on the same day, in the same week or in the same year, in the unit of the periods. For
        /// years, the shortest time since a past period began. 1000 if there is no such period.
        /// </summary>
        public int timeAproxStartDistance { get; internal set; } = 1000;

        /// <summary>
        /// Like <see cref="timeAproxStartDistance"/>, but this time can be negative, as in <see cref="NewGenericTimeInfo.Evaluate"/>.
        /// </summary>
        public int timeMinStartDistance { get; internal set; } = 1000;
    }
}
