using System.Globalization;
using System.Text.Json;

namespace Fernhallow;

/// <summary>What can't be read costs itself and nothing else: first it comes from an earlier state of the village, then it begins anew. The
/// log tells it.</summary>
internal static class SaveRescue
{
    private const int MaxLines = 12;

    /// <summary>The values of a stored save.</summary>
    internal static List<UserVariableBase> Read(string text)
    {
        ShowNotice(GameStartupMessages.Current.EarlierSaveOpened, Preferences.TakeUnreadWarning());
        ShowNotice(GameStartupMessages.Current.EarlierSaveOpenedAfterDamage, Preferences.TakeDamagedWarning());
        ShowNotice(GameStartupMessages.Current.OtherSavesFound, Preferences.TakeOtherSavesWarning());
        var faults = new List<string>();
        var values = SaveDocument.Read(text, faults);
        values.RemoveAll(v => !CanBeRead(v, faults));
        var (read, known) = (values.Count, values.Select(static v => v.IdVariable).ToHashSet());
        // An entry never leaves a save: one that only an earlier state has was lost without a trace.
        foreach (var earlier in ReadEarlierSaves()) values.AddRange(earlier.Where(v => CanBeRead(v, []) && known.Add(v.IdVariable)));
        var isLost = Preferences.TakeLossWarning();
        if (faults.Count == 0 && values.Count == read && !isLost)
        {
            if (read > 0) Preferences.MarkVerified();
            return values;
        }
        if (values.Count == 0) Say(GameStartupMessages.Current.SavesLost, App.PersistentFolder);
        Log.Error($"The save is damaged: {read} values could be read, {values.Count - read} come from earlier states. "
            + $"«{string.Join("; ", faults.Take(5))}»");
        return values;
    }

    /// <returns>What would be lost if this text took the save's place; null for nothing.</returns>
    internal static string? FindError(string text, bool isFromTesters)
    {
        var faults = new List<string>();
        var values = SaveDocument.Read(text, faults);
        foreach (var value in isFromTesters ? [] : values) IsValid(value, faults);
        return values.Count == 0 ? "it is empty" : faults.FirstOrDefault();
    }

    /// <summary>
    /// Brings back what is damaged in a save, and nothing else, from what is known of it otherwise. A date or a count of which nobody knows
    /// begins anew; for money and records the save stays damaged.
    /// </summary>
    internal static string Repair(string text, IReadOnlyDictionary<Guid, string> backups)
    {
        var faults = new List<string>();
        var values = SaveDocument.Read(text, faults);
        if (faults.Count > 0) return text;
        var mended = values.Select(v => v.value == null || IsValid(v, faults) ? v : Repair(v, backups)).OfType<UserVariableBase>().ToList();
        if (faults.Count == 0) return text;
        Log.Warning("A copy of the save is damaged: " + string.Join("; ", faults.Take(5)));
        return SaveDocument.Write(mended);
    }

    private static UserVariableBase? Repair(UserVariableBase damaged, IReadOnlyDictionary<Guid, string> backups)
    {
        var variable = SaveManager.GetPersistentVariableBase(damaged.IdVariable)!;
        if (!backups.TryGetValue(damaged.IdVariable, out var value) || !SavedText.CanRead(value, variable.idType))
            value = SavedText.NearestValue(damaged.value!, variable.idType);
        if (value != null) return new UserVariableBase(damaged.idVariable, value);
        return variable.idType == PersistentTypeData.TypeData.Null || variable.isMoney ? damaged : null;
    }

    /// <summary>Reads what can be read of one value; what it lacks comes from a copy. The variable holds the result from then on.</summary>
    internal static T? Read<T>(VariableBase variable, string text, Exception exception)
    {
        var (value, source) = (variable.GetDefaultValue<T>(), "It begins anew");
        // What doesn't fit in a file is damage, and never comes here. So this was written since the start, and is later than any state.
        var nearest = SavedText.NearestValue(text, variable.idType);
        if (nearest != null) (value, source) = (SavedText.Read<T>(nearest), $"It is {nearest} from now on");
        foreach (var earlier in nearest == null ? ReadEarlierSaves() : [])
        {
            if (earlier.Find(v => v.IdVariable == variable.IdVariable)?.value is not { Length: > 0 } older || older == text) continue;
            try
            {
                (value, source) = (SavedText.Read<T>(older), "It comes from an earlier state");
                break;
            }
            catch (FormatException) { }
        }
        if (variable.idType == PersistentTypeData.TypeData.Null)
        {
            try
            {
                var faults = new List<string>();
                value = (T?)RecordJson.ReadWhatFits(text, typeof(T), value, faults);
                source = "Lost are " + string.Join("; ", faults);
            }
            catch (FormatException) { }
        }
        Log.Error($"{variable.FullPath} can't be read as a whole: «{exception.Message}. {source}.»");
        SaveManager.SaveScritableFile.SetVariableValue(variable.IdVariable, value == null ? null : SavedText.Write(value));
        return value;
    }

    /// <summary>Earlier states of a record, the latest first, with what can be read of each. What never leaves a village and is in one of
    /// them belongs into today's, too.</summary>
    internal static IEnumerable<T> ReadEarlierRecords<T>(string id) where T : class
    {
        foreach (var earlier in ReadEarlierSaves())
        {
            if (earlier.Find(v => v.idVariable == id)?.value is { Length: > 0 } text && TryRead<T>(text) is { } older) yield return older;
        }
    }

    /// <summary>What earlier states hold of one variable.</summary>
    internal static IEnumerable<string> ReadEarlierValues(string collection, string name)
    {
        var id = SaveManager.SaveScritableFile.GetVariableID(collection, name);
        return ReadEarlierSaves().Select(earlier => earlier.Find(v => v.IdVariable == id)?.value).OfType<string>();
    }

    /// <summary>In the form of today, the latest first.</summary>
    private static IEnumerable<List<UserVariableBase>> ReadEarlierSaves() =>
        SaveManager.GetEarlierCollections().Select(static text => SaveMigrations.Migrate(SaveDocument.Read(text, [])));

    /// <param name="files">A line each. Their folder gets a line of its own: the system's box breaks none, and grows as large as they are,
    /// even when its button leaves the screen.</param>
    private static void ShowNotice(string words, string? files)
    {
        if (files == null) return;
        var lines = files.Split('\n').GroupBy(Path.GetDirectoryName)
            .SelectMany(static f => f.Select(Path.GetFileName).Prepend(f.Key + Path.DirectorySeparatorChar)).ToArray();
        Say(words, string.Join('\n', lines.Length <= MaxLines ? lines : [.. lines[..(MaxLines - 1)], "…"]));
    }

    private static void Say(string words, string place) =>
    DesktopHost.ReportFailure(string.Format(CultureInfo.InvariantCulture, words, place));

    private static T? TryRead<T>(string text) where T : class
    {
        try
        {
            return (T?)RecordJson.ReadWhatFits(text, typeof(T), null, []);
        }
        catch (FormatException)
        {
            return null;
        }
    }

    /// <summary>What comes from elsewhere is asked for more than this machine's own save, into which testers write debts, too.</summary>
    private static bool IsValid(UserVariableBase stored, List<string> errors)
    {
        if (!CanBeRead(stored, errors)) return false;
        if (SaveManager.GetPersistentVariableBase(stored.IdVariable) is not { isMoney: true } money) return true;
        if (!stored.value!.StartsWith('-')) return true;
        errors.Add($"{money.FullPath} is {stored.value}");
        return false;
    }

    private static bool CanBeRead(UserVariableBase stored, List<string> errors)
    {
        if (SaveManager.GetPersistentVariableBase(stored.IdVariable) is not { } variable) return true;
        var isRecord = variable.idType == PersistentTypeData.TypeData.Null;
        if (stored.value is not { } text || (isRecord && text.Length == 0)) return false; // as good as never written
        if (isRecord ? IsJson(text) : SavedText.CanRead(text, variable.idType)) return true;
        errors.Add($"{variable.FullPath} is \"{(text.Length > 40 ? text[..40] + "…" : text)}\"");
        return false;
    }

    private static bool IsJson(string text)
    {
        try
        {
            using var document = JsonDocument.Parse(text);
            return document.RootElement.ValueKind is JsonValueKind.Object or JsonValueKind.Array;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
