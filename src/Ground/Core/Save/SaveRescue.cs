using System.Globalization;
using System.Text.Json;

namespace Fernhallow;

/// <summary>What can't be read costs itself and nothing else: first it comes from a copy, then it begins anew. The log tells it, and the
/// damaged text is kept.</summary>
internal static class SaveRescue
{
    /// <summary>The values of a stored save.</summary>
    internal static List<UserVariableBase> Read(string text)
    {
        if (Preferences.TellLater() && (text.Length > 2 || SaveCopies.Read().Any(static c => c.Count > 0)))
            DesktopHost.Tell(string.Format(CultureInfo.InvariantCulture, StartTexts.Current.IsOlder, App.PersistentFolder));
        var faults = new List<string>();
        var values = SaveDocument.Read(text, faults);
        values.RemoveAll(v => !CanBeRead(v, faults));
        var known = values.Select(static v => v.IdVariable).ToHashSet();
        // An entry never leaves a save: one that only a copy has was lost without a trace.
        if (faults.Count == 0 && values.Count > 0 && SaveCopies.Read().SelectMany(static c => c).All(v => known.Contains(v.IdVariable)))
        {
            // A fault inside a record shows only later, and of the last evening perhaps nothing but this copy is without it.
            if (SaveManager.ReadCopiedText() is { } last && SaveManager.IsBackup(last)) SaveCopies.KeepGood(last);
            SaveCopies.KeepGood(text);
            Preferences.KeepCopy();
            return values;
        }

        var read = values.Count;
        foreach (var copy in SaveCopies.Read()) values.AddRange(copy.Where(v => CanBeRead(v, []) && known.Add(v.IdVariable)));
        if (values.Count == 0 && (Preferences.TellLoss() | SaveCopies.PutUnreadableAside() | faults.Count > 0))
            DesktopHost.Tell(string.Format(CultureInfo.InvariantCulture, StartTexts.Current.IsLost, App.PersistentFolder));
        if (faults.Count == 0 && values.Count == 0) return values; // a new game
        var kept = SaveCopies.KeepAside("unreadable", text);
        Log.Error($"The save is damaged and is kept in {kept}: {read} values could be read, "
            + $"{values.Count - read} come from a copy, which may be older. «{string.Join("; ", faults.Take(5))}»");
        return values;
    }

    /// <returns>What would be lost if this text took the save's place; null for nothing.</returns>
    internal static string? FaultIn(string text, bool isTesters)
    {
        var faults = new List<string>();
        var values = SaveDocument.Read(text, faults);
        foreach (var value in isTesters ? [] : values) IsSound(value, faults);
        return values.Count == 0 ? "it is empty" : faults.FirstOrDefault();
    }

    /// <summary>
    /// Brings back what is damaged in a save, and nothing else, from what is known of it otherwise. A date or a count of which nobody knows
    /// begins anew; for money and records the save stays damaged.
    /// </summary>
    internal static string Mend(string text, IReadOnlyDictionary<Guid, string> known)
    {
        var faults = new List<string>();
        var values = SaveDocument.Read(text, faults);
        if (faults.Count > 0) return text;
        var mended = values.Select(v => v.value == null || IsSound(v, faults) ? v : Mend(v, known)).OfType<UserVariableBase>().ToList();
        if (faults.Count == 0) return text;
        Log.Warning("A copy of the save is damaged: " + string.Join("; ", faults.Take(5)));
        return SaveDocument.Write(mended);
    }

    private static UserVariableBase? Mend(UserVariableBase damaged, IReadOnlyDictionary<Guid, string> known)
    {
        var variable = SaveManager.GetPersistentVariableBase(damaged.IdVariable)!;
        if (!known.TryGetValue(damaged.IdVariable, out var value) || !SavedText.Fits(value, variable.idType))
            value = SavedText.Nearest(damaged.value!, variable.idType);
        if (value != null) return new UserVariableBase(damaged.idVariable, value);
        return variable.idType == PersistentTypeData.TypeData.Null || variable.isMoney ? damaged : null;
    }

    /// <summary>Reads what can be read of one value; what it lacks comes from a copy. The variable holds the result from then on.</summary>
    internal static T? Read<T>(VariableBase variable, string text, Exception fault)
    {
        var (value, source) = (variable.GetDefaultValue<T>(), "It begins anew");
        // What doesn't fit in a file is damage, and never comes here. So this was written since the start, and is later than any copy.
        var nearest = SavedText.Nearest(text, variable.idType);
        if (nearest != null) (value, source) = (SavedText.Read<T>(nearest), $"It is {nearest} from now on");
        foreach (var copy in nearest == null ? SaveCopies.Read() : [])
        {
            if (copy.Find(v => v.IdVariable == variable.IdVariable)?.value is not { Length: > 0 } older || older == text) continue;
            try
            {
                (value, source) = (SavedText.Read<T>(older), "It comes from a copy, which may be older");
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
        var kept = SaveCopies.KeepAside("unreadable", text);
        Log.Error($"{variable.FullPath} can't be read as a whole and is kept in {kept}: «{fault.Message}. {source}.»");
        SaveManager.SaveScritableFile.SetVariableValue(variable.IdVariable, value == null ? null : SavedText.Write(value));
        return value;
    }

    /// <summary>Earlier states of a record, the latest first, with what can be read of each. What never leaves a village and is in one of
    /// them belongs into today's, too.</summary>
    internal static IEnumerable<T> ReadOlder<T>(string id) where T : class
    {
        foreach (var copy in SaveCopies.Read())
        {
            if (copy.Find(v => v.idVariable == id)?.value is { Length: > 0 } text && TryRead<T>(text) is { } older) yield return older;
        }
    }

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
    private static bool IsSound(UserVariableBase stored, List<string> faults)
    {
        if (!CanBeRead(stored, faults)) return false;
        if (SaveManager.GetPersistentVariableBase(stored.IdVariable) is not { isMoney: true } money) return true;
        if (!stored.value!.StartsWith('-')) return true;
        faults.Add($"{money.FullPath} is {stored.value}");
        return false;
    }

    private static bool CanBeRead(UserVariableBase stored, List<string> faults)
    {
        if (SaveManager.GetPersistentVariableBase(stored.IdVariable) is not { } variable) return true;
        var isRecord = variable.idType == PersistentTypeData.TypeData.Null;
        if (stored.value is not { } text || (isRecord && text.Length == 0)) return false; // as good as never written
        if (isRecord ? IsJson(text) : SavedText.Fits(text, variable.idType)) return true;
        faults.Add($"{variable.FullPath} is \"{(text.Length > 40 ? text[..40] + "…" : text)}\"");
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
