using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Fernhallow.Engine;

/// <summary>The preferences on disk: one small table, and beside it a copy to go back to. For one thread at a time.</summary>
internal sealed class PreferencesFile : IDisposable
{
    /// <summary>The disk has refused what may be later than all that could be read. It is kept aside, and the player has to know.</summary>
    internal const string HasLeftLater = "Preferences/HasLeftLater";

    private const string FileName = "preferences.db";
    private const string MakeTable =
        "CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, kind INTEGER, value TEXT) WITHOUT ROWID";

    /// <summary>How Linux and macOS say that nothing can be written to a whole disk.</summary>
    private const int ReadOnlyDisk = 30;

    /// <summary>How long a start waits at least for a file that another program holds.</summary>
    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(3);

    /// <summary>How long it asks for one that the disk refuses and that may hold more than its copy: afterwards that one counts as
    /// damaged. Long enough to read why, and to close the game if another time would be better.</summary>
    private static readonly TimeSpan _longPatience = TimeSpan.FromSeconds(30);

    private static volatile string? _awaited;

    private readonly string _file;
    private readonly string _copy;

    /// <summary>Everything, beside a file that can't be written. It takes its place now, or at the next start.</summary>
    private readonly string _next;

    /// <summary>None while nothing can be written.</summary>
    private SqliteConnection? _connection;

    private bool _hasLeftLater;

    /// <summary>Nobody has seen what lies beside the file, and it could not be put aside yet.</summary>
    private bool _isNextUnread;

    /// <summary>Of the last state that was read or written.</summary>
    private StateMark _mark = StateMark.NewLine();

    private PreferencesFile(string file) => (_file, _copy, _next) = (file, CopyOf(file), file + ".next");

    /// <summary>Between two looks for a file that another program holds. A test need not wait for it.</summary>
#pragma warning disable RS0030 // no frame runs yet
    internal static Action Pause { get; set; } = static () => Thread.Sleep(250);
#pragma warning restore RS0030

    /// <summary>Tells how long a start has waited: a look alone may take seconds. A test moves it by hand.</summary>
    internal static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Gets each connection that is about to write: a test can take the room away.</summary>
    internal static Action<SqliteConnection>? Writing { get; set; }

    /// <summary>Why a start waits for the file, in words for the player. Null while it doesn't.</summary>
    internal static string? Awaited => _awaited;

    /// <summary>Nobody has seen what stands in the file: it must not be written over.</summary>
    internal bool IsUnread { get; private set; }

    /// <summary>The last writing failed: what it should have written is not in the file.</summary>
    internal bool HasFailed { get; private set; }

    /// <summary>It failed since nobody may write into the folder: room would not help.</summary>
    internal bool IsClosed { get; private set; }

    /// <summary>
    /// Opens the file. When something of it is lost, the damaged file is kept aside, and what it lacks comes from the copy.
    /// </summary>
    /// <exception cref="OperationCanceledException">The player has ended the game while another program held the file.</exception>
    /// <exception cref="StartFailure">This folder will never take a game, or doesn't give the one in it.</exception>
    internal static PreferencesFile Open(string folder, out Dictionary<string, object> values)
    {
        var made = new PreferencesFile(Path.Combine(folder, FileName));
        values = [];
        try
        {
            made.IsUnread = true; // the folder may lie on a drive that comes later
            Directory.CreateDirectory(folder);
            made.IsUnread = false;
            if (made.FindLaterNext() is { } next)
            {
                // What can't take its place yet can be read all the same.
                foreach (var (key, value) in next.Values) values[key] = value;
                made._mark = next.Mark;
                made.IsUnread = FoundPreferences.AtOnce(made._file).IsHeld && !IsForbidden(made._file);
                made.TakePlace(made._hasLeftLater || next.Values.ContainsKey(HasLeftLater) ? "unread" : "left"); // as the player hears
                made.GoOnFrom(next.Mark);
            }
            else made.Read(values);
            // Written at once: the game may break off before it can tell that.
            if (made is { _hasLeftLater: true, IsUnread: false }) made.Put([KeyValuePair.Create(HasLeftLater, (object?)1)]);
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            if (values.Count == 0 && !File.Exists(made._file) && WhyNever(folder, fault) is { } reason)
                throw new StartFailure(string.Format(CultureInfo.InvariantCulture, reason, folder)); // before an evening is lost
            made.Fail($"Preferences can't be written to {made._file} now", fault); // each flush tries again
        }
        if (made._hasLeftLater) values[HasLeftLater] = 1;
        return made;
    }

    /// <summary>All values of the copy beside the file in this folder.</summary>
    internal static Dictionary<string, object> ReadCopy(string folder) =>
        FoundPreferences.In(CopyOf(Path.Combine(folder, FileName))).Values;

    /// <param name="changes">What is new; null for a deleted key.</param>
    /// <param name="all">Everything, for a file that has to begin anew.</param>
    /// <returns>False when nothing was written.</returns>
    internal bool Write(IReadOnlyCollection<KeyValuePair<string, object?>> changes, IReadOnlyCollection<KeyValuePair<string, object?>> all)
    {
        if (!HasFailed && Try(() => Put(changes)) == null) return true;
        // A connection that was refused once may stay so for ever, and the file may be gone or another one by now.
        Disconnect();
        var fault = IsUnread ? new IOException("Nobody has read it yet.") : Try(() => Put(all, isAll: true));
        if (fault != null)
        {
            Disconnect();
            // Then at least the next start finds everything. Where the file can be read only, or not any more, the other one replaces it.
            var refused = Try(() => WriteNext(all));
            if (refused == null && (IsUnread || fault is SqliteException { SqliteErrorCode: 8 or 11 or 26 }))
                fault = Try(() => TakePlace(IsUnread ? "unread" : "broken"));
        }
        else if (HasFailed) Try(DropNext);
        if (fault == null)
        {
            if (HasFailed) Log.Info("Preferences can be written again.");
            HasFailed = false;
            return true;
        }
        Fail("Preferences could not be written, and are kept in memory", fault);
        return false;
    }

    /// <summary>There was something, and neither the file nor its copy gives any of it.</summary>
    internal bool HasLostAll { get; set; }

    public void Dispose()
    {
        KeepCopy();
        Disconnect();
    }

    internal void Disconnect()
    {
        _connection?.Dispose();
        _connection = null;
    }

    /// <summary>Keeps what is in the file now as the copy to go back to. A copy that holds much more or is damaged stays, under another
    /// name.</summary>
    internal void KeepCopy()
    {
        if (_connection == null) return;
        var next = _copy + ".new";
        try
        {
            if (StateMark.Of(_connection).Count == 0) return; // nobody has written anything: its copy would look like a loss
            File.Delete(next);
            using (var target = FoundPreferences.Connect(new SqliteConnectionStringBuilder { DataSource = next }))
                _connection.BackupDatabase(target);
            var old = FoundPreferences.In(_copy);
            if (!old.IsWhole) KeepAside(_copy, "broken");
            else if (FoundPreferences.In(next).Weight < old.Weight / 2) KeepAside(_copy, "old");
            File.Move(next, _copy, overwrite: true);
            File.SetLastWriteTimeUtc(_copy, File.GetLastWriteTimeUtc(_file)); // no later writing leaves the two alike
        }
        catch (Exception fault) when (IsRefusal(fault))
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
        catch (Exception fault) when (IsRefusal(fault))
        {
            Log.Warning($"The copy of the preferences could not be put aside: {fault.Message}");
        }
    }

    private static bool IsRefusal(Exception fault) => fault is IOException or UnauthorizedAccessException or SqliteException;

    /// <summary>What keeps a new game out of a folder for good. Null when there may be room later.</summary>
    private static string? WhyNever(string folder, Exception fault) =>
        TryFolder(folder) switch
        {
            var refusal when IsForGood(refusal) => StartWords.Current.MayNotSave,
            PathTooLongException => StartWords.Current.SavesNotSoDeep,
            // Other files can be made there.
            null when fault is SqliteException { SqliteErrorCode: 14 } => StartWords.Current.SavesNotSoDeep,
            _ => null,
        };

    private static Exception? TryFolder(string folder) =>
        Try(() =>
        {
            Directory.CreateDirectory(folder);
            File.Create(Path.Combine(folder, FileName + ".probe"), 1, FileOptions.DeleteOnClose).Dispose();
        });

    private static bool IsForGood(Exception? refusal) => refusal is UnauthorizedAccessException or IOException { HResult: ReadOnlyDisk };

    private static string CopyOf(string file) => file + ".good";

    private static string? KeepAside(string file, string why)
    {
        if (FoundPreferences.IsMissing(file)) return null;
        for (var i = 1; ; i++)
        {
            var aside = $"{file}.{why}-{i}";
            if (File.Exists(aside)) continue;
            File.Move(file, aside);
            if (File.Exists(file + "-journal")) File.Move(file + "-journal", aside + "-journal");
            KeptFiles.Tidy(Path.GetDirectoryName(file)!, $"{Path.GetFileName(file)}.{why}-*");
            return aside;
        }
    }

    private static Exception? Try(Action write)
    {
        try
        {
            write();
            return null;
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            return fault;
        }
    }

    private static SqliteCommand Command(SqliteConnection connection, string text, SqliteTransaction? transaction = null)
    {
        var command = connection.CreateCommand();
        command.CommandText = text;
        command.Transaction = transaction;
        return command;
    }

    private void Read(Dictionary<string, object> values)
    {
        var found = Await(_file, CopyServes, tells: true);
        foreach (var (key, value) in found.Values) values[key] = value;
        _mark = found.WasWritten ? found.Mark : FoundPreferences.In(_copy).Mark.AfterUnseen; // it may lie there all evening
        var isRefused = found.IsRefused || (found.IsHeld && IsForbidden(_file));
        _hasLeftLater |= isRefused && !IsCopied();
        if (found.IsHeld && !isRefused)
        {
            IsUnread = HasFailed = true;
            var copied = AddCopied(values);
            Log.Error($"Another program holds {_file}, and it can't be read: {copied} values come from the last good copy.");
            return;
        }
        var isEmptied = found is { IsWhole: true, WasWritten: false, Values.Count: 0 }
            && (new FileInfo(_file) is { Exists: true, Length: 0 } || FoundPreferences.In(_copy).Values.Count > 0);
        if (found.IsWhole && !isEmptied && !isRefused)
        {
            HasLostAll = !found.WasWritten && values.Count == 0 && File.Exists(_copy);
            GoOnFrom(found.Mark);
            Connect();
            return;
        }
        var (read, fromCopy) = (values.Count, AddCopied(values));
        HasLostAll = values.Count == 0 && (!found.IsWhole || File.Exists(_copy));
        Log.Error($"{_file} was {(isRefused ? "refused by the disk" : "damaged")}: "
            + $"{read} values of it could be read, {fromCopy} come from the last good copy.");
        IsUnread = isRefused; // the disk may give it later: until it is aside nothing is written there
        if (_hasLeftLater) values[HasLeftLater] = 1; // also beside the file, where the next start may find it
        WriteNext([.. values.Select(static v => KeyValuePair.Create(v.Key, (object?)v.Value))]);
        TakePlace(IsUnread ? "unread" : "broken");
        GoOnFrom(_mark);
    }

    /// <summary>Looks again while another program holds a file or the disk refuses it, and for as long as nothing else serves. What the
    /// disk still refuses after long is damaged.</summary>
    /// <exception cref="StartFailure">No waiting helps: nobody holds the file, and still it can't be opened.</exception>
    private static FoundPreferences Await(string file, Func<bool> otherServes, bool tells = false)
    {
        var found = FoundPreferences.AtOnce(file, tells);
        var began = Clock.GetTimestamp();
        long? freeSince = null;
        for (var (isFirst, isTold) = (true, false); found.IsHeld || found.IsRefused; isFirst = false)
        {
            var now = Clock.GetTimestamp();
            var waited = Clock.GetElapsedTime(began, now);
            var isLong = waited >= _patience;
            if (isLong && (otherServes() || (found.IsRefused && waited >= _longPatience))) break;
            var isTaken = Try(() => File.OpenRead(file).Dispose()) is IOException;
            freeSince = isTaken ? null : freeSince ?? now;
            if (found.IsHeld && freeSince is { } since && Clock.GetElapsedTime(since, now) >= _patience) throw Unreachable(file);
            var why = found.IsRefused ? "The disk refuses" : "Another program holds";
            if (isLong && !isTold) Log.Warning($"{why} {file}: the game waits for it.");
            isTold = isLong;
            _awaited = isFirst ? null // most let go at once
                : found.IsRefused ? StartWords.Current.IsRefused : isTaken ? StartWords.Current.IsHeld : null;
            Pause();
            if (Loop.QuitRequested) throw new OperationCanceledException();
            found = FoundPreferences.AtOnce(file, tells);
        }
        _awaited = null;
        return found;
    }

    private static StartFailure Unreachable(string file) => new(string.Format(CultureInfo.InvariantCulture,
        IsForbidden(file) ? StartWords.Current.IsForbidden : StartWords.Current.IsTooDeep, Path.GetDirectoryName(file)));

    /// <summary>Whoever goes on with the copy loses what came after it, as after a crash. That is right only where no waiting helps: the
    /// player may not read the file.</summary>
    private bool CopyServes() => IsCopied() || (IsForbidden(_file) && FoundPreferences.In(_copy).Values.Count > 0);

    /// <summary>The copy holds all that the file does.</summary>
    private bool IsCopied()
    {
        var copy = FoundPreferences.In(_copy);
        if (copy.Values.Count == 0) return false;
        var (written, copied) = (WrittenAt(_file), WrittenAt(_copy));
        return written == copied || (!copy.Mark.IsCounted && written < copied);
    }

    /// <summary>Later than all others where the disk refuses to tell.</summary>
    private static DateTime WrittenAt(string file)
    {
        var written = DateTime.MaxValue;
        Try(() => written = File.GetLastWriteTimeUtc(file));
        return written;
    }

    private static bool IsForbidden(string file) => Try(() => File.OpenRead(file).Dispose()) is UnauthorizedAccessException;

    private int AddCopied(Dictionary<string, object> values) =>
        FoundPreferences.In(_copy).Values.Count(copied => copied.Key != HasLeftLater && values.TryAdd(copied.Key, copied.Value));

    private void Connect()
    {
        if (_connection != null) return;
        Directory.CreateDirectory(Path.GetDirectoryName(_file)!);
        _connection = Connect(_file);
    }

    private static SqliteConnection Connect(string file)
    {
        var connection = FoundPreferences.Connect(new SqliteConnectionStringBuilder { DataSource = file });
        try
        {
            using var prepare = Command(connection, "PRAGMA synchronous = NORMAL; " + MakeTable);
            prepare.ExecuteNonQuery();
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    private void Fail(string what, Exception fault)
    {
        Disconnect();
        if (!HasFailed) Log.Error($"{what}: {fault.Message}");
        (HasFailed, IsClosed) = (true, IsForGood(TryFolder(Path.GetDirectoryName(_file)!)));
    }

    private void GoOnFrom(StateMark mark) => _mark = mark.IsCounted ? mark : StateMark.NewLine();

    /// <summary>What lies beside the file because the game ended before that could be written again. Where it is not the later one, it is
    /// put aside.</summary>
    private FoundPreferences? FindLaterNext()
    {
        if (FoundPreferences.IsMissing(_next)) return null;
        var next = Await(_next, () => IsForbidden(_next));
        if (next is { IsWhole: true, WasWritten: true } && (FoundPreferences.IsMissing(_file) || IsLater(next.Mark))) return next;
        _hasLeftLater = next.IsHeld || next.IsRefused;
        if (_hasLeftLater) Log.Error($"{_next} can't be read, and may hold more than {_file}. It is put aside.");
        _isNextUnread = Try(() => KeepAside(_next, _hasLeftLater ? "unread" : "old")) != null && _hasLeftLater;
        return null;
    }

    private void DropNext()
    {
        if (_isNextUnread) KeepAside(_next, "unread");
        else File.Delete(_next);
        _isNextUnread = false;
    }

    private bool IsLater(StateMark next)
    {
        var copied = FoundPreferences.In(_copy).Mark; // the best that can be known of a file that can't tell
        var isNewer = WrittenAt(_next) > WrittenAt(_file);
        var file = Await(_file, () => isNewer || next.IsLaterThan(copied) == false || IsForbidden(_file));
        _hasLeftLater = !isNewer && (file.IsHeld || file.IsRefused);
        var there = file.WasWritten ? file.Mark : copied;
        var wasNeverWritten = there.Count == 0 && !file.IsHeld;
        return next.IsLaterThan(there) ?? (wasNeverWritten || isNewer);
    }

    /// <summary>The one before stays until this one is whole: perhaps the file has taken nothing all evening.</summary>
    private void WriteNext(IReadOnlyCollection<KeyValuePair<string, object?>> all)
    {
        var made = _next + ".new";
        try
        {
            File.Delete(made);
            using (var next = Connect(made)) Put(next, all, isAll: false);
            if (_isNextUnread) DropNext();
            File.Move(made, _next, overwrite: true);
        }
        finally
        {
            File.Delete(made); // what found no room
        }
    }

    /// <summary>The file that can't be used is kept aside.</summary>
    private void TakePlace(string why)
    {
        if (IsUnread && FoundPreferences.AtOnce(_file) is var there)
        {
            if (there.IsHeld && !IsForbidden(_file)) throw new IOException("Another program still holds it.");
            if (_mark.IsLaterThan(there.Mark) == false) throw new IOException("It holds a game that nobody has seen.");
        }
        if (KeepAside(_file, why) is { } kept) Log.Warning($"The old preferences are kept as {kept}.");
        if (File.Exists(_file + "-journal")) File.Delete(_file + "-journal"); // it would be played into the new one
        File.Move(_next, _file);
        IsUnread = false;
        Connect();
    }

    private void Put(IReadOnlyCollection<KeyValuePair<string, object?>> changes, bool isAll = false)
    {
        Connect();
        Put(_connection!, changes, isAll);
    }

    private void Put(SqliteConnection connection, IReadOnlyCollection<KeyValuePair<string, object?>> changes, bool isAll)
    {
        _mark = _mark.Next; // also when it fails: nobody knows how much of it has arrived
        Writing?.Invoke(connection);
        using var transaction = connection.BeginTransaction();
        if (isAll)
        {
            using var clear = Command(connection, "DELETE FROM preferences", transaction);
            clear.ExecuteNonQuery();
        }
        using var put = Command(connection, "INSERT OR REPLACE INTO preferences VALUES ($key, $kind, $value)", transaction);
        using var delete = Command(connection, "DELETE FROM preferences WHERE key = $key", transaction);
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
        using (var mark = Command(connection, _mark.ToSql(), transaction)) mark.ExecuteNonQuery();
        transaction.Commit();
    }
}
