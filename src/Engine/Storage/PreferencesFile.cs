using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>The preferences on disk: one small table, and beside it a copy of the last file that could be read. For one thread at a time.</summary>
internal sealed class PreferencesFile : IDisposable
{
    private const string FileName = "preferences.db";

    private readonly SqliteConnection _connection;
    private readonly string _copy;

    private PreferencesFile(SqliteConnection connection, string copy)
    {
        _connection = connection;
        _copy = copy;
    }

    /// <summary>Opens the file. One that can't be read is kept aside, and the last good copy takes its place.</summary>
    internal static PreferencesFile? Open(string folder, out Dictionary<string, object> values)
    {
        var file = Path.Combine(folder, FileName);
        var copy = file + ".good";
        try
        {
            Directory.CreateDirectory(folder);
            if (TryOpen(file, copy, out var opened, out values)) return opened;
            KeepAside(file);
            if (File.Exists(copy))
            {
                Log.Error($"{file} could not be read. It is kept aside, and the last good copy is used.");
                File.Copy(copy, file, overwrite: true);
                if (TryOpen(file, copy, out opened, out values)) return opened;
                KeepAside(file);
            }
            Log.Error($"{file} could not be read and there is no good copy. It is kept aside, and a new one begins.");
            if (TryOpen(file, copy, out opened, out values)) return opened;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Preferences can't be kept in {folder}: {fault.Message}");
        }
        values = [];
        return null;
    }

    /// <returns>False when nothing was written.</returns>
    internal bool Write(IReadOnlyList<KeyValuePair<string, object?>> changes)
    {
        try
        {
            using var transaction = _connection.BeginTransaction();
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
                value.Value = now is float number ? number.ToString("R", CultureInfo.InvariantCulture) : Convert.ToString(now, CultureInfo.InvariantCulture);
                put.ExecuteNonQuery();
            }
            transaction.Commit();
            return true;
        }
        catch (SqliteException fault)
        {
            Log.Error($"Preferences could not be written: {fault.Message}");
            return false;
        }
    }

    public void Dispose()
    {
        KeepCopy();
        _connection.Dispose();
    }

    private static bool TryOpen(string file, string copy, out PreferencesFile? opened, out Dictionary<string, object> values)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        values = [];
        try
        {
            connection.Open();
            opened = new PreferencesFile(connection, copy);
            using (var prepare = opened.Command("PRAGMA synchronous = NORMAL; CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, kind INTEGER, value TEXT) WITHOUT ROWID"))
            {
                prepare.ExecuteNonQuery();
            }
            using (var check = opened.Command("PRAGMA quick_check(1)"))
            {
                if (check.ExecuteScalar() as string != "ok") throw new SqliteException("damaged", 11);
            }
            using var all = opened.Command("SELECT key, kind, value FROM preferences");
            using var reader = all.ExecuteReader();
            while (reader.Read())
            {
                var text = reader.GetString(2);
                values[reader.GetString(0)] = reader.GetInt32(1) switch
                {
                    0 => int.Parse(text, CultureInfo.InvariantCulture),
                    1 => float.Parse(text, CultureInfo.InvariantCulture),
                    _ => text,
                };
            }
            reader.Close();
            if (values.Count > 0) opened.KeepCopy();
            return true;
        }
        catch (Exception fault) when (fault is SqliteException or FormatException or InvalidOperationException or InvalidCastException)
        {
            connection.Dispose();
            opened = null;
            values = [];
            return false;
        }
    }

    private static void KeepAside(string file)
    {
        if (!File.Exists(file)) return;
        for (var i = 1; ; i++)
        {
            var aside = $"{file}.broken-{i}";
            if (File.Exists(aside)) continue;
            File.Move(file, aside);
            if (File.Exists(file + "-journal")) File.Move(file + "-journal", aside + "-journal");
            return;
        }
    }

    /// <summary>Keeps what is in the file now as the last good copy.</summary>
    internal void KeepCopy()
    {
        var next = _copy + ".new";
        try
        {
            using (var target = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = next, Pooling = false }.ToString()))
            {
                target.Open();
                _connection.BackupDatabase(target);
            }
            File.Move(next, _copy, overwrite: true);
        }
        catch (Exception fault) when (fault is SqliteException or IOException)
        {
            Log.Warning($"No copy of the preferences could be kept: {fault.Message}");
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
