namespace Fernhallow;

/// <summary>Windows of time. One of each kind that occurs has to hold the moment; without any it is always time.</summary>
public sealed class NTimeModifier
{
    private DateTime finishDate;
    private DateTime retryDate;
    private bool dateInRange;

    /// <summary>What the windows of one kind say about a moment.</summary>
    public enum lapseState
    {
        excluded = -1,

        /// <summary>There are none.</summary>
        notExist,
        included,
    }

    public List<NewGenericTimeInfo> lapses { get; init; } = [];

    /// <summary>Notes of authoring tools; the lapses alone count.</summary>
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

    /// <summary>An answer is kept until it can change: store lists ask for many of these at once.</summary>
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
        else if (kinds.Count > 0) finishDate = kinds.Min(k => End(k.Key, k.Value.timeEndDistance, now)); // the first to end ends them all
        return dateInRange;
    }

    /// <summary>Adds one window to what its kind says.</summary>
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

    /// <summary>How long the last answer still holds.</summary>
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

    /// <inheritdoc cref="lapseState"/>
    public sealed class timeDescription
    {
        public lapseState state { get; internal set; }

        /// <summary>So many more units one of them lasts; −1 when none holds the moment.</summary>
        public int timeEndDistance { get; internal set; } = -1;

        /// <summary>So many units away the next one begins.</summary>
        public int timeAproxStartDistance { get; internal set; } = 1000;

        /// <summary>The same, below 0 for one that has passed.</summary>
        public int timeMinStartDistance { get; internal set; } = 1000;
    }
}
