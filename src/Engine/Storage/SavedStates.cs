using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Saved states of the preferences in a folder. A save is a series of states, each of which is based on the one before. Each state is a
/// small file, which is written in one step under a new name and never changed. <see cref="StateTree"/> tells which state is based on
/// which. The game opens the latest state, and tells the player once about any other save in the folder. A run of the game deletes only its
/// own states, except in <see cref="Tidy"/>, and always keeps the last one of each day. Use this class on one thread at a time.
/// </summary>
internal sealed partial class SavedStates
{
    /// <summary>Number of states of the current run that are kept.</summary>
    private const int MaxOwnStates = 2;

    /// <summary>
    /// Number of earlier states that are searched for missing values. Reading the states of a whole year would take seconds.
    /// </summary>
    private const int MaxSearchedStates = 6;

    /// <summary>
    /// Number of earlier states that each state lists by name. Without a limit, the files would grow with each start of the game. For older
    /// states, the names of the files tell what belongs together.
    /// </summary>
    private const int MaxKnownStates = 100;

    /// <summary>Error code with which Linux and macOS report that the whole disk is read-only.</summary>
    private const int ReadOnlyDisk = 30;

    /// <summary>
    /// Time for repeated attempts to read a state if access is denied. Some systems report this while a file is being deleted.
    /// </summary>
    private static readonly TimeSpan _readTimeout = TimeSpan.FromSeconds(3);

    /// <summary>
    /// Time for repeated attempts to read a state if the disk reports an error. After this time, an earlier state opens. Until then, the
    /// player can read the message and close the game.
    /// </summary>
    private static readonly TimeSpan _longReadTimeout = TimeSpan.FromSeconds(30);

    /// <summary>Time between reading the values and writing them, at most.</summary>
    private static readonly TimeSpan _maxSnapshotAge = TimeSpan.FromSeconds(10);

    private static volatile string? _waitReason;

    private readonly string _folder;

    /// <summary>Latest states that the current run has written, the oldest first.</summary>
    private readonly Queue<StateFile> _ownFiles = [];

    /// <summary>Names that are stored with every state; see <see cref="SavedState"/>.</summary>
    private string[] _known = [], _reported = [], _damaged = [];

    /// <summary>State that was opened, and latest state in the folder.</summary>
    private StateName? _opened, _latest;

    /// <summary>State that was written last, even if the write has failed.</summary>
    private StateFile _current;

    /// <summary>Last state of this run that contains something the player has done. The first one always counts.</summary>
    private StateName? _played;

    /// <summary>Timestamp of the last write.</summary>
    private long _writtenAt;

    /// <summary>Local date on which the name of <see cref="_current"/> was chosen. The name may contain a later date.</summary>
    private DateTime _day;

    /// <exception cref="OperationCanceledException">The player has closed the game while another program was using a state.</exception>
    /// <exception cref="StartupException">The folder can't be written to, or its save can't be read.</exception>
    internal SavedStates(string folder)
    {
        _folder = FolderIn(folder);
        var found = Find(static tree => tree.InOrder);
        if (found != null) Choose(found);
        _current = Begin(isNewSave: false);
        // The player must know at the start that saving is impossible, and not after hours of play.
        if (found == null && PermanentFailureReason() is { } reason) throw Failure(reason);
    }

    /// <summary>Waits between two attempts to read a state. Tests replace this function to save time.</summary>
#pragma warning disable RS0030 // the thread may sleep here, because no frame runs yet
    internal static Action WaitBeforeRetry { get; set; } = static () => Thread.Sleep(250);
#pragma warning restore RS0030

    /// <summary>Called with each file before it is read. Tests use it to simulate a disk error.</summary>
    internal static Action<string>? Reading { get; set; }

    /// <summary>Called with each file before it is written. Tests use it to simulate a full disk.</summary>
    internal static Action<string>? Writing { get; set; }

    /// <summary>Text that tells the player why the game can't start yet. Null if the game isn't waiting.</summary>
    internal static string? WaitReason => _waitReason;

    /// <summary>Preferences that were read when the game started.</summary>
    internal IReadOnlyDictionary<string, object> Values { get; private set; } = new Dictionary<string, object>();

    /// <summary>States that are newer than the opened one, but can't be read at the moment.</summary>
    internal List<StateFile> Unread { get; private set; } = [];

    /// <summary>Damaged states about which the player was not told yet.</summary>
    internal List<StateFile> Damaged { get; private set; } = [];

    /// <summary>Other saves that were copied into the folder and didn't open.</summary>
    internal List<StateFile> Others { get; private set; } = [];

    /// <summary>Whether there were states, but none of them can be read.</summary>
    internal bool HasLostAll { get; set; }

    /// <summary>
    /// Whether the opened state has proved valid. Earlier states are then deleted with the next write. If the game's own files are damaged,
    /// nothing is written, and so nothing is deleted.
    /// </summary>
    internal bool IsVerified { get; set; }

    /// <summary>Whether the last write has failed.</summary>
    internal bool HasFailed { get; private set; }

    /// <summary>Whether the last write has failed because access to the folder is denied, and not because the disk is full.</summary>
    internal bool IsAccessDenied { get; private set; }

    /// <summary>
    /// Whether the latest state in the folder is based on this run's states, and was written by a run that began after the player had left.
    /// </summary>
    internal bool IsContinuedElsewhere
    {
        get
        {
            var tree = new StateTree(Files());
            return _latest is { } own && tree.Files is [{ Name: { } last }, ..] && last.Start != own.Start
                && last.Time > PlayerPresence.LastSeen && tree.IsBasedOn(last, own.Start);
        }
    }

    /// <summary>Whether the opened state is the latest one that the other object has written or opened, or a later one.</summary>
    internal bool IsAtLeastAsNewAs(SavedStates? other) => _opened is { } opened && !(other?._latest?.CompareTo(opened) > 0);

    internal static string FolderIn(string folder) => Path.Combine(folder, "saves");

    /// <summary>Whether a file holds a state or a part of one.</summary>
    internal static bool IsSave(string file) =>
        StateFile.At(file) != null || OldPreferences.IsName(Path.GetFileName(file));

    /// <summary>Whether a new save was begun, but nothing of it is written yet.</summary>
    private bool IsNewSaveEmpty => _current.IsNewSave && _latest?.Start != _current.Name?.Start;

    /// <summary>
    /// Whether another computer has begun a later run, but the player has been here since. The next start would then open the other
    /// computer's state. The condition holds only after some minutes. Otherwise, two players on two computers would cause a new name with
    /// each save.
    /// </summary>
    private bool IsOvertaken => Files().Max(static f => f.Name) is { } last && last.CompareTo(_current.Name!.Value) > 0
        && last.Time < PlayerPresence.LastSeen.AddMinutes(-PlayerPresence.TimeoutMinutes);

    /// <summary>Whether the player may have done something since the last write.</summary>
    private bool HasPlayerActed => !PlayerPresence.IsAway
        && PlayerPresence.Absence <= Time.Device.GetElapsedTime(_writtenAt) + _maxSnapshotAge;

    private static DateTime Today => Time.Device.GetLocalNow().Date;

    /// <summary>
    /// Writes a state. The first state of a day gets a new name, as if the game had been launched again. So a game that stays open for days
    /// keeps the last state of each day. A run that <see cref="IsOvertaken"/> gets a new name, too. The name stays while the player is
    /// away, because an idle game must not count as newer than a game that is played on another computer.
    /// </summary>
    /// <returns>False if nothing was written.</returns>
    internal bool Write(IReadOnlyDictionary<string, object> values)
    {
        try
        {
            if (!PlayerPresence.IsAway && (Today != _day || IsOvertaken)) _current = Begin(IsNewSaveEmpty);
            var name = _current.Name!.Value;
            _current = _current with { Name = name with { Count = name.Count + 1 } };
            if (_played == null || HasFailed || HasPlayerActed) _played = _current.Name;
            var file = Path.Combine(_folder, _current.ToString());
            Writing?.Invoke(file);
            AtomicFile.Write(file, new SavedState(_known, _reported, _damaged, values, $"{_played}").Write());
            _writtenAt = Time.Device.GetTimestamp();
            _ownFiles.Enqueue(_current with { Path = file });
            _latest = _current.Name;
        }
        catch (Exception exception) when (IsAccessError(exception))
        {
            Fail(exception);
            return false;
        }
        if (HasFailed) Log.Info("Preferences can be written again.");
        HasFailed = false;
        while (_ownFiles.Count > MaxOwnStates)
        {
            var oldest = _ownFiles.Dequeue();
            if (!IsKept(oldest, _ownFiles.Peek())) Try(() => File.Delete(oldest.Path));
        }
        if (IsVerified)
        {
            IsVerified = false;
            Try(Tidy);
        }
        return true;
    }

    /// <summary>Begins a new save. The states written so far stay as they are and don't belong to it.</summary>
    internal void StartNewSave()
    {
        _current = Begin(isNewSave: true);
        _ownFiles.Clear();
    }

    /// <summary>Returns earlier states of this save, the latest first.</summary>
    internal IEnumerable<SavedState> ReadEarlier()
    {
        if (_latest is not { } latest || IsNewSaveEmpty) return [];
        return new StateTree(Files()).History(latest, ofOneGame: true).Select(static f => TryRead(f.Path)).OfType<SavedState>()
            .Take(MaxSearchedStates);
    }

    /// <summary>
    /// Whether a state must be kept, because it is the last state of its day, or because the next state of this day can't be read.
    /// </summary>
    private bool IsKept(StateFile state, StateFile next) => state.Name?.Start != next.Name?.Start
        || (next.Name?.Start != _current.Name?.Start && TryRead(next.Path) == null);

    /// <summary>
    /// Removes the oldest names from a list of earlier states. Databases of the first versions stay in it, because their files can have
    /// other names than in the list.
    /// </summary>
    private static string[] Shorten(string[] known) =>
        [.. known.Where((name, at) => at >= known.Length - MaxKnownStates || OldPreferences.IsName(name))];

    private StateFile Begin(bool isNewSave)
    {
        (_day, _played) = (Today, null);
        if (_latest != null) _known = Shorten([.. _known.Union([$"{_latest}"])]);
        return new StateFile("", StateName.Next(Files().Select(static f => f.Name).OfType<StateName>()), _latest, isNewSave);
    }

    /// <summary>
    /// Deletes files that are not needed after a successful launch: all states of the previous run except the last one, and incomplete
    /// files of killed processes.
    /// </summary>
    private void Tidy()
    {
        foreach (var file in Files())
        {
            if (file.Name?.Start != _opened?.Start || file.Name?.Count >= _opened?.Count) continue;
            if (file.IsOriginal) Try(() => File.Delete(file.Path)); // a player who has renamed a copy wants to keep it
        }
        foreach (var incomplete in Directory.GetFiles(_folder, "*" + StateFile.Extension + AtomicFile.TemporaryExtension)) File.Delete(
            incomplete);
    }

    private static SavedState? TryRead(string file)
    {
        SavedState? state = null;
        Try(() => state = Read(file));
        return state;
    }

    private static SavedState Read(string file)
    {
        Reading?.Invoke(file);
        return StateFile.At(file) != null ? SavedState.Read(File.ReadAllBytes(file)) : OldPreferences.Read(file);
    }

    private static bool IsAccessError(Exception exception) => exception is IOException or UnauthorizedAccessException;

    private static bool IsPermanent(Exception? refusal) => refusal is UnauthorizedAccessException or IOException { HResult: ReadOnlyDisk };

    private static Exception? Try(Action action)
    {
        try
        {
            action();
            return null;
        }
        catch (Exception exception) when (IsAccessError(exception) || exception is InvalidDataException)
        {
            return exception;
        }
    }

    private StartupException Failure(string message) =>
        new(string.Format(CultureInfo.InvariantCulture, message, Path.GetDirectoryName(_folder)));

    /// <summary>
    /// Returns the first state that can be read, or null if there is none. If a state can't be read at the moment, the method tries again
    /// before it opens an earlier state. There is no time limit if another program is using the file, but there is one after an error of
    /// the disk or the system.
    /// </summary>
    private Found? Find(Func<StateTree, IEnumerable<StateFile>> inOrder)
    {
        var began = Time.Device.GetTimestamp();
        for (var attempt = 1; ; attempt++)
        {
            var waited = Time.Device.GetElapsedTime(began); // a single attempt may take several seconds
            StateFile[] files = [];
            var unlisted = Try(() => files = List());
            var tree = new StateTree(files);
            var found = unlisted == null ? ReadFirst(inOrder(tree), tree, IsAwaited)
                : new Found { Refused = { new StateFile(_folder, null) }, Refusal = unlisted, IsAwaited = IsAwaited(unlisted) };
            if (!found.IsAwaited)
            {
                _waitReason = null;
                if (found.File != null) return found;
                // A new save would hide the existing one, so the game doesn't start.
                if (found.Refusal is UnauthorizedAccessException) throw Failure(StartupMessages.Current.SaveAccessDenied);
                if (found.Refusal != null) throw Failure(StartupMessages.Current.DiskNotResponding);
                HasLostAll = found.Damaged.Count > 0;
                _damaged = [.. found.Damaged.Select(static f => f.DisplayName)]; // the player gets one message about all of them
                if (HasLostAll) Log.Error($"{found.Damaged[0].Path} is damaged, and so is every other state.");
                return null;
            }
            if (attempt > 1 && found.Refusal is not UnauthorizedAccessException)
                _waitReason = ProcessLock.IsTaken(found.Refusal!) ? StartupMessages.Current.SaveLocked
                : StartupMessages.Current.SaveUnreadable;
            // The first failure isn't logged, because most programs release a file at once.
            if (attempt == 2) Log.Warning($"The game waits for {found.Refused[^1].Path}: {found.Refusal!.Message}");
            WaitBeforeRetry();
            if (Loop.QuitRequested) throw new OperationCanceledException();

            bool IsAwaited(Exception refusal) =>
                ProcessLock.IsTaken(refusal) || waited < (refusal is UnauthorizedAccessException ? _readTimeout : _longReadTimeout);
        }
    }

    /// <summary>Reads the states in order. Stops at the first valid state, or at a state for which the game has to wait.</summary>
    private static Found ReadFirst(IEnumerable<StateFile> files, StateTree tree, Func<Exception, bool> isAwaited)
    {
        var found = new Found();
        foreach (var file in files)
        {
            var exception = Try(() => found.State = Read(file.Path));
            if (exception is FileNotFoundException) continue; // the file was deleted meanwhile
            if (exception == null) (found.File, found.History) = (file, HistoryOf(file, found.State, tree));
            else if (exception is InvalidDataException) found.Damaged.Add(file);
            else
            {
                found.Refused.Add(file);
                found.Refusal = exception;
                found.IsAwaited = isAwaited(exception);
            }
            if (found.File != null || found.IsAwaited) break;
        }
        return found;
    }

    private void Fail(Exception exception)
    {
        if (!HasFailed) Log.Error($"Preferences could not be written, and are kept in memory: {exception.Message}");
        (HasFailed, IsAccessDenied) = (true, IsPermanent(exception));
    }

    /// <summary>Returns the reason why nothing can ever be saved in the folder. Null if saving may work later.</summary>
    private string? PermanentFailureReason()
    {
        var file = Path.Combine(_folder, _current + AtomicFile.TemporaryExtension);
        var refusal = Try(() =>
        {
            Directory.CreateDirectory(_folder);
            File.Create(file, 1, FileOptions.DeleteOnClose).Dispose();
        });
        return IsPermanent(refusal) ? StartupMessages.Current.SaveFolderNotWritable
            : refusal is PathTooLongException ? StartupMessages.Current.PathTooLong : null;
    }

    private StateFile[] Files()
    {
        StateFile[] files = [];
        Try(() => files = List());
        return files;
    }

    private StateFile[] List()
    {
        string[] states = [];
        try
        {
            states = Directory.GetFiles(_folder, "*" + StateFile.Extension);
        }
        catch (Exception exception) when (exception is DirectoryNotFoundException or PathTooLongException) { } // there is no save yet
        return [.. states.Select(StateFile.At).OfType<StateFile>(), .. OldPreferences.FindIn(Path.GetDirectoryName(_folder)!)];
    }
}
