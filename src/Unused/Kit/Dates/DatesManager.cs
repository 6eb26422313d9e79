using System.Globalization;

namespace Fernhallow;

/// <summary>Named dates that are stored in the preferences.</summary>
public static class DatesManager
{
    private const string DateKey = "SavedDateKey_";

    private static readonly List<(string Key, DateTime Date)> _dates = [];
    private static bool _dataLoaded;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _dates.Clear();
        _dataLoaded = false;
    });

    public static void UpdateDate(string key, DateTime date)
    {
        LoadData();
        var at = _dates.FindIndex(d => d.Key == key);
        if (at < 0) _dates.Add((key, date));
        else _dates[at] = (key, date);
        SaveData();
    }

    /// <summary>The stored date. If there is none, <see cref="DateTime.MinValue"/>.</summary>
    public static DateTime GetDate(string key)
    {
        LoadData();
        return _dates.Find(d => d.Key == key).Date;
    }

    private static void LoadData()
    {
        if (_dataLoaded) return;
        _dates.Clear();
        for (var i = 0; Preferences.Has(DateKey + i.ToInvariant()); i++)
        {
            var key = Preferences.GetText(DateKey + i.ToInvariant());
            if (_dates.Exists(d => d.Key == key) || !TryRead(key, out var date)) continue;
            _dates.Add((key, date));
        }
        _dataLoaded = true;
    }

    private static void SaveData()
    {
        for (var i = 0; i < _dates.Count; i++)
        {
            Preferences.Set(DateKey + i.ToInvariant(), _dates[i].Key);
            Preferences.Set(_dates[i].Key, _dates[i].Date.ToString("G", CultureInfo.CurrentCulture));
        }
        var beyond = DateKey + _dates.Count.ToInvariant();
        if (!Preferences.Has(beyond)) return;
        var old = Preferences.GetText(beyond);
        Preferences.Delete(beyond);
        // The list of names may be damaged and contain the names of other preferences, for example of the saved village. So a preference is
        // only deleted if it holds a date.
        if (!_dates.Exists(d => d.Key == old) && TryRead(old, out _)) Preferences.Delete(old);
    }

    private static bool TryRead(string key, out DateTime date)
    {
        var text = Preferences.GetText(key);
        return DateTime.TryParse(text, CultureInfo.CurrentCulture, DateTimeStyles.AssumeLocal, out date)
            || DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal, out date);
    }
}
