namespace Fernhallow;

/// <summary>Named dates that are stored in the preferences.</summary>
public static class DateEvents
{
    private const string IndexKey = "SavedTime_Key_";

    public static Dictionary<string, DateTime> dates { get; } = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        dates.Clear();
        DataLoaded = false;
    });

    public static bool DataLoaded { get; private set; }

    public static string DateToString(DateTime iDate) => NumberText.Of(iDate);

    public static DateTime StringToDate(string iDate) =>
        NumberText.TryReadDate(iDate, out var date) ? date : throw new FormatException($"Not a date: {iDate}");

    public static DateTime GetDate(string Key)
    {
        if (!DataLoaded) LoadDateData();
        return dates.GetValueOrDefault(Key);
    }

    public static void UpdateDatePair(string Key, DateTime dateString)
    {
        if (!DataLoaded) LoadDateData();
        dates[Key] = dateString;
        SaveDates();
    }

    /// <summary>Adds a date, unless there is already one with this name.</summary>
    public static void AddDatePair(string Key, string dateString) => dates.TryAdd(Key, StringToDate(dateString));

    public static void LoadDateData()
    {
        dates.Clear();
        for (var n = 0; Preferences.Has(IndexKey + n); n++)
        {
            var name = Preferences.GetText(IndexKey + n);
            if (NumberText.TryReadDate(Preferences.GetText(name), out var date)) dates.TryAdd(name, date);
        }
        DataLoaded = true;
    }

    public static void SaveDates()
    {
        var n = 0;
        foreach (var (name, date) in dates)
        {
            Preferences.Set(IndexKey + n++, name);
            Preferences.Set(name, DateToString(date));
        }
        if (!Preferences.Has(IndexKey + n)) return;
        var oldName = Preferences.GetText(IndexKey + n);
        // The list of names may be damaged and contain names of other preferences. So a preference is only deleted if it holds a date.
        if (!dates.ContainsKey(oldName) && NumberText.TryReadDate(Preferences.GetText(oldName), out _)) Preferences.Delete(oldName);
        Preferences.Delete(IndexKey + n);
    }
}
