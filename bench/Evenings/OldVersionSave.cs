using Microsoft.Data.Sqlite;

namespace Fernhallow.Bench;

/// <summary>
/// Writes saves like the first versions of the game. They kept the village in a database, and ignored today's save files.
/// </summary>
internal static class OldVersionSave
{
    internal const string FileName = "preferences.db";

    /// <summary>Suffix of a backup file. The backup contains the save of an earlier day.</summary>
    internal const string BackupSuffix = ".good";

    internal static void Write(string file, SaveContent evening, string village)
    {
        using var connection = new SqliteConnection($"Data Source={file};Pooling=False");
        connection.Open();
        using var run = connection.CreateCommand();
        run.CommandText = $"""
            PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF;
            CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, kind INTEGER, value TEXT) WITHOUT ROWID;
            REPLACE INTO preferences VALUES ('past', 2, '{string.Join(' ', evening.History)}'), ('village', 2, '{village}');
            """ + (evening.HasWriteCount ? $"PRAGMA application_id = {evening.History[0].Split('.')[0]}; PRAGMA user_version = {evening.Day + 1000}" : "");
        run.ExecuteNonQuery();
    }
}
