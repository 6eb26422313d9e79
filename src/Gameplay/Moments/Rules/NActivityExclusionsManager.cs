namespace Fernhallow;

/// <summary>List of activities that may appear even if their conditions aren't met. It is saved in the preferences.</summary>
public static class NActivityExclusionsManager
{
    private const string Key = "NActivityExclusionsStoredData";

    private static readonly ResetAtRestart _reset = new(static () => _forced = null);
    private static List<NActivityData>? _forced;

    public static IReadOnlyList<NActivityData> ForcedToUnlockActivities => Forced;

    private static List<NActivityData> Forced
    {
        get
        {
            if (_forced == null) ReadStoredData();
            return _forced!;
        }
    }

    /// <summary>Adds an activity to the list. An activity that was added twice must be removed twice.</summary>
    public static void AddForcedActivity(NActivityData activityData)
    {
        Forced.Add(activityData);
        WriteStoredData();
    }

    public static void RemoveForcedActivity(NActivityData activityData)
    {
        Forced.Remove(activityData);
        WriteStoredData();
    }

    public static void ClearForcedActivities()
    {
        Forced.Clear();
        WriteStoredData();
    }

    public static void ReadStoredData() => _forced =
        [.. (PreferenceRecord.Read<StoredData>(Key).exclusions ?? [])
            .Select(static e => NActivityDatabase.GetActivityById(e.activityID)).OfType<NActivityData>()];

    public static void WriteStoredData() => Preferences.Set(Key, RecordJson.Write(new StoredData
    {
        exclusions = [.. Forced.Select(static a => new StoredActivityExclusionsData { activityID = a.id })],
    }));

    private sealed class StoredData
    {
        public List<StoredActivityExclusionsData> exclusions = [];
    }

    private sealed class StoredActivityExclusionsData
    {
        public int activityID;
    }
}
