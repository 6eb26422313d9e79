using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>
/// Reads the preferences of the first versions, which were stored in a database. The game never changes this database. It is used only
/// until the folder holds a state in the current format.
/// </summary>
internal static class OldPreferences
{
    internal const string FileName = "preferences.db";

    /// <summary>Result of <see cref="OldNameOf"/> for all databases of the very first versions, which had no counter.</summary>
    internal const string Uncounted = FileName + " 0 0000000001";

    /// <summary>End of the file name of a backup, which holds an earlier state.</summary>
    private const string EarlierSuffix = ".good";

    /// <summary>
    /// Returns the databases that old versions have left in a folder, each with the name of its predecessor. The name is calculated from
    /// the content, so a database that is changed later counts as a new one.
    /// </summary>
    internal static IEnumerable<StateFile> FindIn(string folder)
    {
        var file = Path.Combine(folder, FileName);
        var next = file + ".next"; // old versions wrote this file when they could not write the main one, for example on a full disk
        string[] files = IsLater(next, file) ? [next, file, file + EarlierSuffix] : [file, file + EarlierSuffix];
        StateFile[] found = [.. files.Where(File.Exists).Select(static f => new StateFile(f, NameOf(f)))];
        var named = found.TakeWhile(static f => f.Name != null).DistinctBy(static f => f.Name).ToArray();
        return [.. named.Select((f, at) =>
                named.ElementAtOrDefault(at + 1) is { } before && IsBehind(before.Path, f.Path) ? f with { Origin = before.Name } : f),
            // A database that can't be read has no name. The databases after it get no name either, because they may hold earlier states of
            // the same save.
            .. found.SkipWhile(static f => f.Name != null).Select(static f => f with { Name = null })];
    }

    internal static bool IsName(string name) => name.StartsWith(FileName, StringComparison.Ordinal);

    /// <summary>
    /// Returns the name that older versions of the game have used for a database in their state files. Empty if the database can't be read.
    /// </summary>
    internal static string OldNameOf(string file) => MarkOf(file) is { } mark
        ? string.Create(CultureInfo.InvariantCulture, $"{FileName} {mark.Line} {mark.Count:0000000000}") : "";

    /// <exception cref="InvalidDataException">The database is damaged.</exception>
    /// <exception cref="IOException">The disk or another program refuses access at the moment.</exception>
    /// <exception cref="FileNotFoundException">The database exists, but nothing was ever written to it.</exception>
    internal static SavedState Read(string file)
    {
        using (var stream = File.OpenRead(file)) // the exceptions of this stream are clearer than those of SQLite
        {
            if (stream.Length == 0 && File.Exists(file + EarlierSuffix)) throw new InvalidDataException("The database is empty.");
        }
        var journal = file + "-journal";
        var isKilled = File.Exists(journal) && IsOf(file, journal);
        string? folder = null;
        try
        {
            try
            {
                folder = Directory.CreateTempSubdirectory("preferences").FullName;
                Copy(file, Path.Combine(folder, FileName));
                // The journal is copied, too, because SQLite needs it to restore the state before an interrupted write.
                if (isKilled) Copy(journal, Path.Combine(folder, FileName + "-journal"));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                if (isKilled) throw new IOException($"The database can't be copied to a temporary folder: {exception.Message}", exception);
                return ReadFrom(file, new Uri(file).AbsoluteUri + "?immutable=1", SqliteOpenMode.ReadOnly);
            }
            return ReadFrom(file, Path.Combine(folder, FileName), SqliteOpenMode.ReadWrite);
        }
        // These codes stand for an input or output error, a full disk, and a file that can't be opened.
        catch (SqliteException exception) when (exception.SqliteErrorCode is 10 or 13 or 14)
        {
            throw new IOException(exception.Message, exception);
        }
        catch (SqliteException exception)
        {
            throw new InvalidDataException(exception.Message, exception);
        }
        finally
        {
            if (folder != null) Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Copies a file without its attributes. On Windows, a read-only copy could be neither opened nor deleted.</summary>
    private static void Copy(string file, string to) => File.WriteAllBytes(to, File.ReadAllBytes(file));

    private static SavedState ReadFrom(string file, string source, SqliteOpenMode mode)
    {
        using var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = source, Mode = mode, Pooling = false, DefaultTimeout = 1 }.ToString());
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = "PRAGMA quick_check(1)"; // finds damaged pages, whose values would otherwise be missing without any error
        if (command.ExecuteScalar() is not "ok") throw new InvalidDataException("The database is damaged.");
        command.CommandText = "SELECT user_version + (SELECT count(*) FROM sqlite_schema) FROM pragma_user_version";
        if (command.ExecuteScalar() is 0L) throw new FileNotFoundException("Nothing was written yet.");
        command.CommandText = "SELECT key, kind, value FROM preferences";
        var values = new Dictionary<string, object>(StringComparer.Ordinal);
        using var reader = command.ExecuteReader();
        while (reader.Read())
        {
            if (reader.GetValue(0) is string key && ValueOf(reader.GetValue(1), reader.GetValue(2)) is { } value) values[key] = value;
        }
        return new SavedState([], [], [], values);
    }

    /// <summary>
    /// Whether the first database holds an earlier state of the second one. If a database has no counter, as in the very first versions,
    /// the result is always true.
    /// </summary>
    private static bool IsBehind(string other, string file) =>
        MarkOf(other) is not { Line: not 0 } one || MarkOf(file) is not { Line: not 0 } two
        || (one.Line == two.Line && one.Count <= two.Count);

    private static StateName? NameOf(string file)
    {
        try
        {
            using var stream = File.OpenRead(file);
            return new StateName($"{FileName} {Convert.ToHexStringLower(SHA256.HashData(stream))[..6]}", 0);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Converts a stored value. Returns null for one that can't be read, so that only this value is lost.</summary>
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

    /// <summary>
    /// Whether the first database holds a later state than the second one. Each write increases the counter of a database.
    /// </summary>
    private static bool IsLater(string next, string file)
    {
        if (!File.Exists(next) || MarkOf(next) is not { } one) return false;
        if (MarkOf(file) is not { Line: not 0 } other) return true; // the second database is from a version without a counter
        return one.Line == other.Line && one.Count > other.Count;
    }

    /// <summary>
    /// Whether a journal belongs to a database. If a crash has left a journal and another database was copied to this place later, applying
    /// the journal would destroy that database. The journal contains the first page, whose counter identifies the state.
    /// </summary>
    private static bool IsOf(string file, string journal)
    {
        var bytes = File.ReadAllBytes(journal);
        if (bytes.Length < 28 || MarkOf(file) is not { } mark) return true;
        var (first, page) = (ReadNumber(bytes, 20), ReadNumber(bytes, 24));
        for (var at = first; page > 0 && at > 0 && at + 4 + page <= bytes.Length; at += page + 8)
        {
            if (ReadNumber(bytes, at) != 1) continue;
            var before = MarkOf(bytes.AsSpan(at + 4));
            return before.Line == mark.Line && mark.Count - before.Count is 0 or 1;
        }
        return true;
    }

    private static (int Line, int Count)? MarkOf(string file)
    {
        try
        {
            var head = new byte[72];
            using var stream = File.OpenRead(file);
            stream.ReadExactly(head);
            return MarkOf(head);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static (int Line, int Count) MarkOf(ReadOnlySpan<byte> page) => (ReadNumber(page, 68), ReadNumber(page, 60));

    private static int ReadNumber(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadInt32BigEndian(bytes[at..]);
}
