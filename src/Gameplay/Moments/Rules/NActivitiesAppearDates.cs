namespace Fernhallow;

/// <summary>
/// Saved dates between which activities may appear. They are set by dialogues, and by the game when it postpones a moment. An activity
/// without dates may appear at any time.
/// </summary>
public static class NActivitiesAppearDates
{
    private static readonly ResetAtRestart _reset = new(static () => (_dates, _readFrom, _isSavingDelayed) = ([], null, false));
    private static readonly SavedRecord<DatesOfStories> _ofStories = new("5c72c53b-f275-414a-9aad-04d9010e6a7a", static () => new());
    private static Dictionary<int, AppearDate> _dates = [];
    private static string? _readFrom;
    private static bool _isSavingDelayed;

    public static IReadOnlyDictionary<int, AppearDate> AppearDates => Dates;

    public static string ActivitiesAppearDatesRawData
    {
        get => SaveManager.GetPersistentVariable<string>("Activities", "ActivitiesAppearDates", "")!;
        set => SaveManager.SetPersistentVariable("Activities", "ActivitiesAppearDates", _readFrom = value);
    }

    /// <summary>The dates from the save. They are read again when another save was loaded.</summary>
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

    /// <summary>Records that a dialogue has set the activity's start date. Such a date is valid, no matter how far away it is.</summary>
    internal static void SetByStory(int activityId)
    {
        var start = NumberText.Of(GetDate(activityId).startDate);
        _ofStories.Change(s =>
        {
            s.dates.RemoveAll(d => d.activityId == activityId);
            s.dates.Add(new DateOfStory { activityId = activityId, start = start });
        });
    }

    /// <summary>Whether a dialogue has set the current start date. If not, the game has postponed the activity.</summary>
    internal static bool IsSetByStory(int activityId) => _ofStories.Value.dates.Find(d => d.activityId == activityId) is { } entry
        && entry.start == NumberText.Of(GetDate(activityId).startDate);

    public static void RemoveSetDate(int activityId, bool updateSavedDataAfter)
    {
        Dates.Remove(activityId);
        if (updateSavedDataAfter) UpdateSavedData();
    }

    public static void SetRecentlyChangedState(int activityId, bool newState, bool updateSavedDataAfter)
    {
        if (Dates.GetValueOrDefault(activityId) is not { } entry || entry.recentlyChanged == newState) return;
        entry.recentlyChanged = newState;
        if (updateSavedDataAfter) UpdateSavedData();
    }

    public static bool GetRecentlyChangedState(int activityId) => Dates.GetValueOrDefault(activityId)?.recentlyChanged ?? false;

    public static void UpdateSavedData()
    {
        // Saving is delayed only while a dialogue is running. After an interrupted dialogue, _isSavingDelayed is still true, so the game
        // state is checked, too.
        if (_isSavingDelayed && GameStates.Is(GameState.Story)) return;
        ActivitiesAppearDatesRawData = RecordJson.Write(new DataParser
        {
            members = [.. Dates.Select(static d => new DataParserMember
            { activityId = d.Key, dateRange = d.Value.dateRange.ToString(), recentlySet = d.Value.recentlyChanged })],
        });
    }

    /// <summary>
    /// Delays the saving of dates until the current dialogue is over. A dialogue can announce the next part of its tale. If the player
    /// quits before the end of the dialogue, the announcement must not be saved.
    /// </summary>
    internal static void SaveWhenOver()
    {
        _isSavingDelayed = true;
        StoryMode.RunAfterStory(static () =>
        {
            _isSavingDelayed = false;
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

        /// <summary>Whether the dates have changed and the player hasn't seen the activity since then.</summary>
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

/// <summary>Save data with the start dates that dialogues have set.</summary>
public sealed class DatesOfStories
{
    public List<DateOfStory> dates = [];
}

public sealed class DateOfStory
{
    public int activityId;
    public string start = "";
}
