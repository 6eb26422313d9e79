using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>What a preferences file still gives, whatever has happened to it.</summary>
internal sealed class FoundPreferences
{
    /// <summary>How SQLite says that the disk doesn't do its part.</summary>
    private const int Refusal = 10;

    /// <summary>How Linux and macOS say it.</summary>
    private const int DiskFault = 5;

    private readonly bool _tells;
    private bool _hasAll;

    private FoundPreferences(bool tells) => _tells = tells;

    internal Dictionary<string, object> Values { get; } = new(StringComparer.Ordinal);

    /// <summary>Nothing speaks against the file; a value that can't be read costs only itself.</summary>
    internal bool IsWhole { get; private set; } = true;

    /// <summary>The file is there and can't even be opened, which says nothing about what is in it.</summary>
    internal bool IsHeld { get; private set; }

    /// <summary>The disk doesn't give it, or some of its values. Where another program has locked them, or a drive wakes up, it soon
    /// does.</summary>
    internal bool IsRefused { get; private set; }

    /// <summary>The game has written into it: without values it is one that was emptied on purpose.</summary>
    internal bool WasWritten { get; private set; }

    /// <summary>Which state it is.</summary>
    internal StateMark Mark { get; private set; }

    /// <summary>Gets the name of each file that is about to be read: a test can let the disk refuse it.</summary>
    internal static Action<string>? Reading { get; set; }

    /// <summary>How much is in it.</summary>
    internal long Weight => Values.Values.Sum(static v => v is string text ? text.Length : 4L);

    /// <param name="tells">Names in the log what is left out.</param>
    internal static FoundPreferences In(string file, bool tells = false)
    {
        var found = new FoundPreferences(tells);
        if (IsMissing(file)) return found;
        var refusal = TryRead(file);
        try
        {
            using var connection = Connect(new SqliteConnectionStringBuilder { DataSource = file });
            found.Read(connection);
        }
        catch (SqliteException fault)
            when (IsRefusal(fault) && refusal is not UnauthorizedAccessException && File.Exists(file + "-journal"))
        {
            found.IsRefused = true; // as long as the journal can't lead back, it may be half of one state and half of another
        }
        catch (SqliteException fault) when (IsRefusal(fault))
        {
            // What stands there can be read all the same.
            found.ReadOnly(file);
            if (!found.IsHeld && !found.IsRefused) Log.Error($"{file} can only be read: {fault.Message}");
        }
        catch (SqliteException)
        {
            found.IsWhole = false;
        }
        if (refusal?.HResult == DiskFault) found.IsHeld = false; // it can't be opened, and still nobody holds it
        found.IsRefused = (found.IsRefused || refusal is IOException) && !found.IsHeld && !found._hasAll;
        if (found.IsRefused) found.IsWhole = false;
        return found;
    }

    /// <summary>The same for whoever looks again later. On Windows a program can keep all others out of a file, and SQLite alone would try
    /// for seconds to get in.</summary>
    internal static FoundPreferences AtOnce(string file, bool tells = false) =>
        OperatingSystem.IsWindows() && IsShut(file) ? new(tells) { IsHeld = true } : In(file, tells);

    /// <summary>Nothing is there that the player could use. Where the disk refuses to tell, something may be.</summary>
    internal static bool IsMissing(string file)
    {
        try
        {
            File.GetAttributes(file);
            return false;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return fault is FileNotFoundException or DirectoryNotFoundException or UnauthorizedAccessException;
        }
    }

    internal static SqliteConnection Connect(SqliteConnectionStringBuilder options)
    {
        options.Pooling = false;
        options.DefaultTimeout = 1; // seconds: the game waits for it
        var connection = new SqliteConnection(options.ToString());
        connection.Open();
        return connection;
    }

    /// <summary>Busy, locked, read-only, out of reach, on a full disk: nothing is wrong with the file itself.</summary>
    private static bool IsRefusal(SqliteException fault) => fault.SqliteErrorCode is 3 or 5 or 6 or 8 or Refusal or 13 or 14;

    /// <summary>SQLite calls most of what the disk refuses it a damage, and the rest another program's doing.</summary>
    private static Exception? TryRead(string file)
    {
        try
        {
            using var stream = File.OpenRead(file);
            stream.CopyTo(Stream.Null);
            return null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return fault;
        }
    }

    private static bool IsShut(string file)
    {
        try
        {
            if (File.Exists(file)) File.OpenHandle(file, share: FileShare.ReadWrite).Dispose();
            return false;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return true;
        }
    }

    private void ReadOnly(string file)
    {
        try
        {
            using var connection = Connect(new SqliteConnectionStringBuilder
            { DataSource = new Uri(file).AbsoluteUri + "?immutable=1", Mode = SqliteOpenMode.ReadOnly });
            Read(connection);
        }
        catch (SqliteException fault)
        {
            IsHeld = fault.SqliteErrorCode is 3 or 5 or 6 or 14;
            IsRefused = fault.SqliteErrorCode == Refusal;
            IsWhole = IsHeld;
        }
    }

    private void Read(SqliteConnection connection)
    {
        Reading?.Invoke(connection.DataSource);
        Mark = StateMark.Of(connection);
        WasWritten = Mark.Count > 0;
        if (Ask(connection, "SELECT count(*) FROM pragma_table_info('preferences')") is 0L)
        {
            _hasAll = IsWhole = !WasWritten; // the table never goes, not even when everything is deleted
            return;
        }
        Try(() => IsWhole = Ask(connection, "PRAGMA quick_check(1)") is "ok");
        _hasAll = ReadRows(connection, "ASC");
        if (!_hasAll) ReadRows(connection, "DESC"); // a damaged page ends the reading: then the rest comes from the other end
    }

    private bool ReadRows(SqliteConnection connection, string order) => Try(() =>
    {
        using var all = connection.CreateCommand();
        all.CommandText = "SELECT key, kind, value FROM preferences ORDER BY key " + order;
        using var reader = all.ExecuteReader();
        while (reader.Read()) Take(reader.GetValue(0) as string, reader.GetValue(1), reader.GetValue(2));
    });

    /// <returns>False where a part of the file is damaged, or the disk refuses it: the others may be sound.</returns>
    private bool Try(Action read)
    {
        try
        {
            read();
            return true;
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode == Refusal || !IsRefusal(fault))
        {
            IsRefused |= fault.SqliteErrorCode == Refusal;
            return IsWhole = false;
        }
    }

    private void Take(string? key, object kind, object value)
    {
        if (key == null || Values.ContainsKey(key)) return;
        var text = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        if (kind is 0L && int.TryParse(text, CultureInfo.InvariantCulture, out var whole)) Values[key] = whole;
        else if (kind is 1L && float.TryParse(text, CultureInfo.InvariantCulture, out var number)) Values[key] = number;
        else if (kind is 2L && value is string) Values[key] = text;
        else if (_tells)
            Log.Error($"The preference {key} can't be read and is left out: «{(text.Length > 40 ? text[..40] + "…" : text)}»");
    }

    internal static object? Ask(SqliteConnection connection, string question)
    {
        using var command = connection.CreateCommand();
        command.CommandText = question;
        return command.ExecuteScalar();
    }
}
