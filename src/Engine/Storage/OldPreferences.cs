using System.Buffers.Binary;
using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>
/// The preferences of the first versions, in a database that was changed in place. They are read until there is a state of today, and stay
/// as they are.
/// </summary>
internal static class OldPreferences
{
    internal const string FileName = "preferences.db";

    /// <summary>At the end of its name: the state of an earlier evening.</summary>
    private const string Copy = ".good";

    /// <summary>SQLite can't open a longer one.</summary>
    private const int LongestPath = 500;

    /// <summary>What those versions have left in a folder, the latest first.</summary>
    internal static IEnumerable<string> In(string folder)
    {
        var file = Path.Combine(folder, FileName);
        var next = file + ".next"; // what the first one couldn't take, as on a full disk
        string[] files = IsLater(next, file) ? [next, file, file + Copy] : [file, file + Copy];
        return files.Where(File.Exists);
    }

    /// <summary>Another one as soon as an older version has played on with it.</summary>
    internal static string RunOf(string file) => $"{FileName} {MarkOf(file)?.Count}";

    /// <exception cref="InvalidDataException">It is damaged.</exception>
    /// <exception cref="IOException">The disk or another program doesn't give it now.</exception>
    /// <exception cref="FileNotFoundException">Nobody has ever written into it.</exception>
    internal static SavedState Read(string file)
    {
        using (var stream = File.OpenRead(file)) // says more clearly than SQLite what is wrong
        {
            if (stream.Length == 0 && File.Exists(file + Copy)) throw new InvalidDataException("It is empty.");
        }
        var journal = file + "-journal";
        var copy = File.Exists(journal) || file.Length > LongestPath ? Directory.CreateTempSubdirectory("preferences").FullName : null;
        try
        {
            var runs = In(Path.GetDirectoryName(file)!).Select(RunOf).ToArray();
            if (copy == null) return new SavedState("", runs, ReadFrom(new Uri(file).AbsoluteUri + "?immutable=1", SqliteOpenMode.ReadOnly));
            var read = Path.Combine(copy, FileName);
            File.Copy(file, read);
            if (File.Exists(journal)) File.Copy(journal, read + "-journal"); // it leads back from half a state, and changes the file
            return new SavedState("", runs, ReadFrom(read, SqliteOpenMode.ReadWrite));
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode is 5 or 6 or 10 or 13 or 14) // busy, locked, refused, full, out of reach
        {
            throw new IOException(fault.Message, fault);
        }
        catch (SqliteException fault)
        {
            throw new InvalidDataException(fault.Message, fault);
        }
        finally
        {
            if (copy != null) Directory.Delete(copy, recursive: true);
        }
    }

    private static Dictionary<string, object> ReadFrom(string source, SqliteOpenMode mode)
    {
        using var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = source, Mode = mode, Pooling = false, DefaultTimeout = 1 }.ToString());
        connection.Open();
        using var ask = connection.CreateCommand();
        ask.CommandText = "PRAGMA quick_check(1)";
        if (ask.ExecuteScalar() is not "ok") throw new InvalidDataException("The database is damaged.");
        ask.CommandText = "SELECT user_version + (SELECT count(*) FROM sqlite_schema) FROM pragma_user_version";
        if (ask.ExecuteScalar() is 0L) throw new FileNotFoundException("Nothing was written yet.");
        ask.CommandText = "SELECT key, kind, value FROM preferences";
        var values = new Dictionary<string, object>(StringComparer.Ordinal);
        using var reader = ask.ExecuteReader();
        while (reader.Read())
        {
            if (reader.GetValue(0) is string key && ValueOf(reader.GetValue(1), reader.GetValue(2)) is { } value) values[key] = value;
        }
        return values;
    }

    /// <summary>One that can't be read costs only itself.</summary>
    private static object? ValueOf(object kind, object value)
    {
        var text = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        return kind switch
        {
            0L when int.TryParse(text, CultureInfo.InvariantCulture, out var whole) => whole,
            1L when float.TryParse(text, CultureInfo.InvariantCulture, out var number) => number,
            2L when value is string => text,
            _ => null,
        };
    }

    /// <summary>Each writing has counted on in its line of states.</summary>
    private static bool IsLater(string next, string file)
    {
        if (!File.Exists(next)) return false;
        if (MarkOf(next) is not { } one) return false;
        return MarkOf(file) is not { } other || (one.Line == other.Line && one.Count > other.Count);
    }

    private static (int Line, int Count)? MarkOf(string file)
    {
        try
        {
            var head = new byte[72];
            using var stream = File.OpenRead(file);
            stream.ReadExactly(head);
            return (BinaryPrimitives.ReadInt32BigEndian(head.AsSpan(68)), BinaryPrimitives.ReadInt32BigEndian(head.AsSpan(60)));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
