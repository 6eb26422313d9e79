using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>
/// The preferences of the first versions, in a database that was changed in place. They are read until there is a state of today, and stay
/// as they are.
/// </summary>
internal static class OldPreferences
{
    internal const string FileName = "preferences.db";

    /// <summary>So <see cref="OldNameOf"/> all of the very first versions, which did not count.</summary>
    internal const string Uncounted = FileName + " 0 0000000001";

    /// <summary>At the end of its name: the state of an earlier evening.</summary>
    private const string EarlierSuffix = ".good";

    /// <summary>What those versions have left in a folder, each with the state before it. They are called by what is in them: whoever plays
    /// on with such a version makes another state.</summary>
    internal static IEnumerable<StateFile> FindIn(string folder)
    {
        var file = Path.Combine(folder, FileName);
        var next = file + ".next"; // what the first one couldn't take, as on a full disk
        string[] files = IsLater(next, file) ? [next, file, file + EarlierSuffix] : [file, file + EarlierSuffix];
        StateFile[] found = [.. files.Where(File.Exists).Select(static f => new StateFile(f, NameOf(f)))];
        var named = found.TakeWhile(static f => f.Name != null).DistinctBy(static f => f.Name).ToArray();
        return [.. named.Select((f, at) =>
                named.ElementAtOrDefault(at + 1) is { } before && IsBehind(before.Path, f.Path) ? f with { Origin = before.Name } : f),
            // What is behind one that can't be read now is no game of its own.
            .. found.SkipWhile(static f => f.Name != null).Select(static f => f with { Name = null })];
    }

    internal static bool IsName(string name) => name.StartsWith(FileName, StringComparison.Ordinal);

    /// <summary>What states with short names call it in their lists.</summary>
    internal static string OldNameOf(string file) => MarkOf(file) is { } mark
        ? string.Create(CultureInfo.InvariantCulture, $"{FileName} {mark.Line} {mark.Count:0000000000}") : "";

    /// <exception cref="InvalidDataException">It is damaged.</exception>
    /// <exception cref="IOException">The disk or another program doesn't give it now.</exception>
    /// <exception cref="FileNotFoundException">Nobody has ever written into it.</exception>
    internal static SavedState Read(string file)
    {
        using (var stream = File.OpenRead(file)) // says more clearly than SQLite what is wrong
        {
            if (stream.Length == 0 && File.Exists(file + EarlierSuffix)) throw new InvalidDataException("It is empty.");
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
                if (isKilled) Copy(journal, Path.Combine(folder, FileName + "-journal")); // it leads back from half a state
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                if (isKilled) throw new IOException($"There is no room for a copy: {exception.Message}", exception);
                return ReadFrom(file, new Uri(file).AbsoluteUri + "?immutable=1", SqliteOpenMode.ReadOnly);
            }
            return ReadFrom(file, Path.Combine(folder, FileName), SqliteOpenMode.ReadWrite);
        }
        catch (SqliteException exception) when (exception.SqliteErrorCode is 10 or 13 or 14) // refused, full, out of reach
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

    /// <summary>Without its marks: a read-only one could be neither opened nor removed on Windows.</summary>
    private static void Copy(string file, string to) => File.WriteAllBytes(to, File.ReadAllBytes(file));

    private static SavedState ReadFrom(string file, string source, SqliteOpenMode mode)
    {
        using var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = source, Mode = mode, Pooling = false, DefaultTimeout = 1 }.ToString());
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = "PRAGMA quick_check(1)"; // or whatever hangs on a damaged page would be missing without a word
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

    /// <summary>As far as anybody knows: the very first versions did not count.</summary>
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
        if (!File.Exists(next) || MarkOf(next) is not { } one) return false;
        if (MarkOf(file) is not { Line: not 0 } other) return true; // nobody has counted there yet
        return one.Line == other.Line && one.Count > other.Count;
    }

    /// <summary>A journal that a crash has left leads another file that was copied there since into ruin. It tells of which state it
    /// is: the first page is in it.</summary>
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
