using System.Globalization;
using System.Text.Json;

namespace Fernhallow;

/// <summary>
/// Recovers damaged saves. A value that can't be read is replaced by the value in an earlier version of the save. If there is none, the
/// value is reset. All other values stay as they are, and every loss is logged.
/// </summary>
internal static class SaveRescue
{
    private const int MaxLines = 12;

    /// <summary>Returns the values of a save, and tells the player about damaged or unreadable save files.</summary>
    internal static List<UserVariableBase> Read(string text)
    {
        ShowNotice(GameStartupMessages.Current.EarlierSaveOpened, Preferences.TakeUnreadWarning());
        ShowNotice(GameStartupMessages.Current.EarlierSaveOpenedAfterDamage, Preferences.TakeDamagedWarning());
        ShowNotice(GameStartupMessages.Current.OtherSavesFound, Preferences.TakeOtherSavesWarning());
        var errors = new List<string>();
        var values = SaveDocument.Read(text, errors);
        values.RemoveAll(v => !CanBeRead(v, errors));
        var (read, known) = (values.Count, values.Select(static v => v.IdVariable).ToHashSet());
        // Restores entries that only an earlier version of the save contains. The game never removes entries, so these were lost by damage.
        foreach (var earlier in ReadEarlierSaves()) values.AddRange(earlier.Where(v => CanBeRead(v, []) && known.Add(v.IdVariable)));
        var isLost = Preferences.TakeLossWarning();
        if (errors.Count == 0 && values.Count == read && !isLost)
        {
            if (read > 0) Preferences.MarkVerified();
            return values;
        }
        if (values.Count == 0) ShowMessage(GameStartupMessages.Current.SavesLost, App.PersistentFolder);
        Log.Error($"The save is damaged: {read} values could be read, {values.Count - read} come from earlier states. "
            + $"«{string.Join("; ", errors.Take(5))}»");
        return values;
    }

    /// <returns>A description of what would be lost if the text replaced the save, or null.</returns>
    internal static string? FindError(string text, bool isFromTesters)
    {
        var errors = new List<string>();
        var values = SaveDocument.Read(text, errors);
        foreach (var value in isFromTesters ? [] : values) IsValid(value, errors);
        return values.Count == 0 ? "it is empty" : errors.FirstOrDefault();
    }

    /// <summary>
    /// Repairs the damaged values of a save with backups from another source. Dates and counters without a backup are reset. Money and
    /// records without a backup stay damaged.
    /// </summary>
    internal static string Repair(string text, IReadOnlyDictionary<Guid, string> backups)
    {
        var errors = new List<string>();
        var values = SaveDocument.Read(text, errors);
        if (errors.Count > 0) return text;
        var repaired = values.Select(v => v.value == null || IsValid(v, errors) ? v : Repair(v, backups)).OfType<UserVariableBase>()
            .ToList();
        if (errors.Count == 0) return text;
        Log.Warning("A copy of the save is damaged: " + string.Join("; ", errors.Take(5)));
        return SaveDocument.Write(repaired);
    }

    private static UserVariableBase? Repair(UserVariableBase damaged, IReadOnlyDictionary<Guid, string> backups)
    {
        var variable = SaveManager.GetPersistentVariableBase(damaged.IdVariable)!;
        if (!backups.TryGetValue(damaged.IdVariable, out var value) || !SavedText.CanRead(value, variable.idType))
            value = SavedText.NearestValue(damaged.value!, variable.idType);
        if (value != null) return new UserVariableBase(damaged.idVariable, value);
        return variable.idType == PersistentTypeData.TypeData.Null || variable.isMoney ? damaged : null;
    }

    /// <summary>
    /// Reads as much as possible of a damaged value, and completes it from an earlier version of the save. The result replaces the saved
    /// value.
    /// </summary>
    internal static T? Read<T>(VariableBase variable, string text, Exception exception)
    {
        var (value, source) = (variable.GetDefaultValue<T>(), "It is reset to its default");
        // Damaged values in the file are removed on load, so this value was written later. It is newer than all earlier versions of the
        // save, which are used only if the value can't be converted.
        var nearest = SavedText.NearestValue(text, variable.idType);
        if (nearest != null) (value, source) = (SavedText.Read<T>(nearest), $"It is set to {nearest}");
        foreach (var earlier in nearest == null ? ReadEarlierSaves() : [])
        {
            if (earlier.Find(v => v.IdVariable == variable.IdVariable)?.value is not { Length: > 0 } older || older == text) continue;
            try
            {
                (value, source) = (SavedText.Read<T>(older), "It is restored from an earlier state");
                break;
            }
            catch (FormatException) { }
        }
        if (variable.idType == PersistentTypeData.TypeData.Null)
        {
            try
            {
                var errors = new List<string>();
                value = (T?)RecordJson.ReadWhatFits(text, typeof(T), value, errors);
                source = "These parts are lost: " + string.Join("; ", errors);
            }
            catch (FormatException) { }
        }
        Log.Error($"{variable.FullPath} can't be read as a whole: «{exception.Message}. {source}.»");
        SaveManager.SaveScritableFile.SetVariableValue(variable.IdVariable, value == null ? null : SavedText.Write(value));
        return value;
    }

    /// <summary>
    /// Returns earlier versions of a record, the latest first. Versions that can't be read are left out. The callers use the result to
    /// restore lost entries. They know that an entry was lost, because normal play never removes entries from these records.
    /// </summary>
    internal static IEnumerable<T> ReadEarlierRecords<T>(string id) where T : class
    {
        foreach (var earlier in ReadEarlierSaves())
        {
            if (earlier.Find(v => v.idVariable == id)?.value is { Length: > 0 } text && TryRead<T>(text) is { } older) yield return older;
        }
    }

    /// <summary>Returns the values of a variable in earlier versions of the save.</summary>
    internal static IEnumerable<string> ReadEarlierValues(string collection, string name)
    {
        var id = SaveManager.SaveScritableFile.GetVariableID(collection, name);
        return ReadEarlierSaves().Select(earlier => earlier.Find(v => v.IdVariable == id)?.value).OfType<string>();
    }

    /// <summary>Returns earlier versions of the save in the current format, the latest first.</summary>
    private static IEnumerable<List<UserVariableBase>> ReadEarlierSaves() =>
        SaveManager.GetEarlierCollections().Select(static text => SaveMigrations.Migrate(SaveDocument.Read(text, [])));

    /// <param name="files">Paths of the files that the message names, one per line. If null, no message is shown. The message names each
    /// folder only once and shortens long lists, because the system's message box could become larger than the screen.</param>
    private static void ShowNotice(string format, string? files)
    {
        if (files == null) return;
        var lines = files.Split('\n').GroupBy(Path.GetDirectoryName)
            .SelectMany(static f => f.Select(Path.GetFileName).Prepend(f.Key + Path.DirectorySeparatorChar)).ToArray();
        ShowMessage(format, string.Join('\n', lines.Length <= MaxLines ? lines : [.. lines[..(MaxLines - 1)], "…"]));
    }

    private static void ShowMessage(string format, string path) =>
    DesktopHost.ReportFailure(string.Format(CultureInfo.InvariantCulture, format, path));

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

    /// <summary>
    /// Whether a value from another source is valid. The rules are stricter than those for this computer's own save, because testers can
    /// write negative balances into their own save.
    /// </summary>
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
        // no error, because an empty value counts as never written
        if (stored.value is not { } text || (isRecord && text.Length == 0)) return false;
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
