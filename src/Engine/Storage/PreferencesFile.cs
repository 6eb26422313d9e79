using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>The preferences on disk: one small table, and beside it a copy to go back to. For one thread at a time.</summary>
internal sealed class PreferencesFile : IDisposable
{
    private const string FileName = "preferences.db";
    private const string MakeTable =
        "CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, kind INTEGER, value TEXT) WITHOUT ROWID";

    private readonly SqliteConnection _connection;
    private readonly string _copy;

    private PreferencesFile(string file)
    {
        _copy = CopyOf(file);
        _connection = FoundPreferences.Connect(new SqliteConnectionStringBuilder { DataSource = file });
        try
        {
            using var prepare = Command("PRAGMA synchronous = NORMAL; " + MakeTable);
            prepare.ExecuteNonQuery();
        }
        catch (SqliteException fault)
        {
            Log.Error($"Preferences can't be written to {file} now: {fault.Message}"); // each flush tries again
        }
    }

    /// <summary>The last writing failed: what it should have written is not in the file.</summary>
    internal bool HasFailed { get; private set; }

    /// <summary>
    /// Opens the file. When something of it is lost, the damaged file is kept aside, and what it lacks comes from the copy.
    /// </summary>
    /// <returns>Null when nothing can be kept there.</returns>
    internal static PreferencesFile? Open(string folder, out Dictionary<string, object> values)
    {
        var file = Path.Combine(folder, FileName);
        values = [];
        try
        {
            Directory.CreateDirectory(folder);
            var found = FoundPreferences.In(file, tells: true);
            values = found.Values;
            var isEmptied = found is { IsWhole: true, WasWritten: false, Values.Count: 0 }
                && (new FileInfo(file) is { Exists: true, Length: 0 } || FoundPreferences.In(CopyOf(file)).Values.Count > 0);
            if (!found.IsWhole || isEmptied) return Rescue(file, values);
            return new PreferencesFile(file);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or SqliteException)
        {
            Log.Error($"Preferences can't be kept in {folder}: {fault.Message}");
            return null;
        }
    }

    /// <summary>All values of the copy beside the file in this folder.</summary>
    internal static Dictionary<string, object> ReadCopy(string folder) =>
        FoundPreferences.In(CopyOf(Path.Combine(folder, FileName))).Values;

    /// <returns>False when nothing was written.</returns>
    internal bool Write(IEnumerable<KeyValuePair<string, object?>> changes)
    {
        try
        {
            using var transaction = _connection.BeginTransaction();
            using (var make = Command(MakeTable, transaction)) make.ExecuteNonQuery(); // there may have been no room for it before
            using var put = Command("INSERT OR REPLACE INTO preferences VALUES ($key, $kind, $value)", transaction);
            using var delete = Command("DELETE FROM preferences WHERE key = $key", transaction);
            var (key, kind, value, deleted) = (put.Parameters.Add("$key", SqliteType.Text), put.Parameters.Add("$kind", SqliteType.Integer),
                put.Parameters.Add("$value", SqliteType.Text), delete.Parameters.Add("$key", SqliteType.Text));
            foreach (var (changed, now) in changes)
            {
                if (now == null)
                {
                    deleted.Value = changed;
                    delete.ExecuteNonQuery();
                    continue;
                }
                key.Value = changed;
                kind.Value = now switch { int => 0, float => 1, _ => 2 };
                value.Value = now is float number
                    ? number.ToString("R", CultureInfo.InvariantCulture) : Convert.ToString(now, CultureInfo.InvariantCulture);
                put.ExecuteNonQuery();
            }
            using (var mark = Command("PRAGMA user_version = 1", transaction)) mark.ExecuteNonQuery();
            transaction.Commit();
            HasFailed = false;
            return true;
        }
        catch (SqliteException fault)
        {
            if (!HasFailed) Log.Error($"Preferences could not be written, and are kept in memory: {fault.Message}");
            HasFailed = true;
            return false;
        }
    }

    public void Dispose()
    {
        KeepCopy();
        _connection.Dispose();
    }

    /// <summary>Keeps what is in the file now as the copy to go back to. A copy that holds much more stays, under another name.</summary>
    internal void KeepCopy()
    {
        var next = _copy + ".new";
        try
        {
            File.Delete(next);
            using (var target = FoundPreferences.Connect(new SqliteConnectionStringBuilder { DataSource = next }))
                _connection.BackupDatabase(target);
            var (old, now) = (FoundPreferences.In(_copy).Weight, FoundPreferences.In(next).Weight);
            if (now < old / 2) KeepAside(_copy, "old");
            File.Move(next, _copy, overwrite: true);
        }
        catch (Exception fault) when (fault is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No copy of the preferences could be kept: {fault.Message}");
        }
    }

    /// <summary>Puts the copy aside: what comes now is a new beginning, and must not go back to it.</summary>
    internal void LeaveCopy()
    {
        try
        {
            KeepAside(_copy, "old");
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The copy of the preferences could not be put aside: {fault.Message}");
        }
    }

    private static PreferencesFile? Rescue(string file, Dictionary<string, object> values)
    {
        var (read, fromCopy) = (values.Count, 0);
        foreach (var (key, value) in FoundPreferences.In(CopyOf(file)).Values)
        {
            if (values.TryAdd(key, value)) fromCopy++;
        }
        var kept = KeepAside(file, "broken");
        Log.Error($"{file} was damaged: {read} values of it could be read, {fromCopy} come from the last good copy. It is kept as {kept}.");
        var made = new PreferencesFile(file);
        made.Write(values.Select(static v => KeyValuePair.Create(v.Key, (object?)v.Value)));
        return made;
    }

    private static string CopyOf(string file) => file + ".good";

    private static string? KeepAside(string file, string why)
    {
        if (!File.Exists(file)) return null;
        for (var i = 1; ; i++)
        {
            var aside = $"{file}.{why}-{i}";
            if (File.Exists(aside)) continue;
            File.Move(file, aside);
            if (File.Exists(file + "-journal")) File.Move(file + "-journal", aside + "-journal");
            return aside;
        }
    }

    private SqliteCommand Command(string text, SqliteTransaction? transaction = null)
    {
        var command = _connection.CreateCommand();
        command.CommandText = text;
        command.Transaction = transaction;
        return command;
    }
}
