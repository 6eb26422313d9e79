namespace Fernhallow;

/// <summary>Between which dates stories let an activity appear. Saved; without a window it may appear at any time.</summary>
public static class NActivitiesAppearDates
{
    private static readonly ResetAtRestart _reset = new(static () => (_dates, _readFrom, _areHeld) = ([], null, false));
    private static readonly SavedRecord<DatesOfStories> _ofStories = new("5c72c53b-f275-414a-9aad-04d9010e6a7a", static () => new());
    private static Dictionary<int, AppearDate> _dates = [];
    private static string? _readFrom;
    private static bool _areHeld;

    public static IReadOnlyDictionary<int, AppearDate> AppearDates => Dates;

    public static string ActivitiesAppearDatesRawData
    {
        get => SaveManager.GetPersistentVariable<string>("Activities:ActivitiesAppearDates", "")!;
        set => SaveManager.SetPersistentVariable("Activities:ActivitiesAppearDates", _readFrom = value);
    }

    /// <summary>Read anew when another save was loaded.</summary>
    private static Dictionary<int, AppearDate> Dates
    {
        get
        {
            var text = ActivitiesAppearDatesRawData;
            if (text == _readFrom) return _dates;
            _readFrom = text;
            return _dates = Load(text);
        }
    }

    public static bool IsDateSet(int activityId) => Dates.ContainsKey(activityId);

    public static NDateRange GetDate(int activityId) => Dates.GetValueOrDefault(activityId)?.dateRange ?? NDateRange.Default;

    public static void AddDate(int activityId, NDateRange date, bool updateSavedDataAfter)
    {
        Dates[activityId] = new AppearDate { dateRange = date, recentlyChanged = true };
        if (NActivityDatabase.GetActivityById(activityId) is { exclusions.prioritizeWhenAppearDateChange: true } activity)
            activity.scene?.runtimeData.InsertPriorityActivities([activityId]);
        if (updateSavedDataAfter) UpdateSavedData();
    }

    /// <summary>A story puts something off until a day of its own, which holds however far away that is.</summary>
    internal static void SetByStory(int activityId)
    {
        var start = NumberText.Of(GetDate(activityId).startDate);
        _ofStories.Change(s =>
        {
            s.dates.RemoveAll(d => d.activityId == activityId);
            s.dates.Add(new DateOfStory { activityId = activityId, start = start });
        });
    }

    /// <summary>Whether the present date comes from a story; the game puts moments off, too.</summary>
    internal static bool IsSetByStory(int activityId) => _ofStories.Value.dates.Find(d => d.activityId == activityId) is { } known
        && known.start == NumberText.Of(GetDate(activityId).startDate);

    public static void RemoveSetDate(int activityId, bool updateSavedDataAfter)
    {
        Dates.Remove(activityId);
        if (updateSavedDataAfter) UpdateSavedData();
    }

    public static void SetRecentlyChangedState(int activityId, bool newState, bool updateSavedDataAfter)
    {
        if (Dates.GetValueOrDefault(activityId) is not { } known || known.recentlyChanged == newState) return;
        known.recentlyChanged = newState;
        if (updateSavedDataAfter) UpdateSavedData();
    }

    public static bool GetRecentlyChangedState(int activityId) => Dates.GetValueOrDefault(activityId)?.recentlyChanged ?? false;

    public static void UpdateSavedData()
    {
        if (_areHeld && GameStates.Is(GameState.Story)) return; // one that was broken off holds nothing up
        ActivitiesAppearDatesRawData = RecordJson.Write(new DataParser
        {
            members = [.. Dates.Select(static d => new DataParserMember
            { activityId = d.Key, dateRange = d.Value.dateRange.ToString(), recentlySet = d.Value.recentlyChanged })],
        });
    }

    /// <summary>What a moment tells of others is saved with its end. Whoever is cut off in the middle of a part would meet the next one.
    /// </summary>
    internal static void SaveWhenOver()
    {
        _areHeld = true;
        StoryMode.RunAfterStory(static () =>
        {
            _areHeld = false;
            UpdateSavedData();
        });
    }

    private static Dictionary<int, AppearDate> Load(string text)
    {
        var dates = new Dictionary<int, AppearDate>();
        if (text.Length == 0) return dates;
        foreach (var member in PreferenceRecord.Parse<DataParser>("ActivitiesAppearDates", text)?.members ?? [])
        {
            dates[member.activityId] = new AppearDate
            {
                dateRange = NDateRange.FromString(member.dateRange),
                recentlyChanged = member.recentlySet
            };
        }
        return dates;
    }

    public sealed class AppearDate
    {
        public NDateRange dateRange { get; init; } = NDateRange.Default;

        /// <summary>Nobody has seen yet that a story changed it.</summary>
        public bool recentlyChanged { get; set; }
    }

    private sealed class DataParser
    {
        public List<DataParserMember> members = [];
    }

    private sealed class DataParserMember
    {
        public int activityId;
        public string dateRange = "";
        public bool recentlySet;
    }
}

/// <summary>Saved: until when stories have put something off.</summary>
public sealed class DatesOfStories
{
    public List<DateOfStory> dates = [];
}

public sealed class DateOfStory
{
    public int activityId;
    public string start = "";
}
