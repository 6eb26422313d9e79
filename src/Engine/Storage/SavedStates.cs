using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// The states of the preferences in a folder. Each is a small file of its own, written whole under a new name and never changed again.
/// <see cref="StateTree"/> tells which came from which: the latest one from which nothing has gone on opens, and of all others the player
/// hears once. A start removes only states of its own, but for <see cref="Tidy"/>; the last one of each stays. For one thread at a time.
/// </summary>
internal sealed partial class SavedStates
{
    /// <summary>Of this start.</summary>
    private const int MaxOwnStates = 2;

    /// <summary>In which something that is missing is looked for: a year of evenings would take seconds.</summary>
    private const int MaxSearchedStates = 6;

    /// <summary>How Linux and macOS say that nothing can be written to a whole disk.</summary>
    private const int ReadOnlyDisk = 30;

    /// <summary>How long a start asks for a state that the player may not read: some systems say so while a file is being
    /// removed.</summary>
    private static readonly TimeSpan _readTimeout = TimeSpan.FromSeconds(3);

    /// <summary>How long it asks for one that the disk refuses, before an earlier one opens. Long enough to read why, and to close the game
    /// if another time would be better.</summary>
    private static readonly TimeSpan _longReadTimeout = TimeSpan.FromSeconds(30);

    private static volatile string? _waitReason;

    private readonly string _folder;

    /// <summary>What this start has written and not removed yet, the oldest first.</summary>
    private readonly Queue<string> _ownFiles = [];

    /// <summary>What the player knows: see <see cref="SavedState"/>.</summary>
    private string[] _known = [], _reported = [], _damaged = [];

    /// <summary>The state that has opened, and the last one that lies there.</summary>
    private StateName? _opened, _latest;

    /// <summary>What was written last, or would have been.</summary>
    private StateFile _current;

    /// <exception cref="OperationCanceledException">The player has ended the game while another program held a state.</exception>
    /// <exception cref="StartupException">This folder will never take a game, or doesn't give the one in it.</exception>
    internal SavedStates(string folder)
    {
        _folder = FolderIn(folder);
        var found = Find(static tree => tree.InOrder);
        if (found != null) Choose(found);
        _current = Begin(isNewSave: false);
        if (found == null && PermanentFailureReason() is { } reason) throw Failure(reason); // before an evening is lost
    }

    /// <summary>Between two looks for a state that can't be read now. A test need not wait for it.</summary>
#pragma warning disable RS0030 // no frame runs yet
    internal static Action WaitBeforeRetry { get; set; } = static () => Thread.Sleep(250);
#pragma warning restore RS0030

    /// <summary>Gets each file that is about to be read: a test can let the disk refuse it.</summary>
    internal static Action<string>? Reading { get; set; }

    /// <summary>Gets each file that is about to be written: a test can take the room away.</summary>
    internal static Action<string>? Writing { get; set; }

    /// <summary>Why a start waits, in words for the player. Null while it doesn't.</summary>
    internal static string? WaitReason => _waitReason;

    /// <summary>What the folder held at the start.</summary>
    internal IReadOnlyDictionary<string, object> Values { get; private set; } = new Dictionary<string, object>();

    /// <summary>Later states than the one that opens, which can't be read now.</summary>
    internal List<StateFile> Unread { get; private set; } = [];

    /// <summary>Damaged states of which nobody has heard yet.</summary>
    internal List<StateFile> Damaged { get; private set; } = [];

    /// <summary>States that have come into the folder by themselves, and are not the one that opens.</summary>
    internal List<StateFile> Others { get; private set; } = [];

    /// <summary>There was something, and nothing of it can be read.</summary>
    internal bool HasLostAll { get; set; }

    /// <summary>What has opened proved good: earlier states may go as soon as the game writes, which a damaged one never does.</summary>
    internal bool IsVerified { get; set; }

    /// <summary>The last writing failed.</summary>
    internal bool HasFailed { get; private set; }

    /// <summary>It failed since nobody may write into the folder: room would not help.</summary>
    internal bool IsAccessDenied { get; private set; }

    internal static string FolderIn(string folder) => Path.Combine(folder, "saves");

    /// <summary>It holds a state, or a part of one.</summary>
    internal static bool IsSave(string file) =>
        StateFile.At(file) != null || OldPreferences.IsName(Path.GetFileName(file));

    /// <returns>False when nothing was written.</returns>
    internal bool Write(IReadOnlyDictionary<string, object> values)
    {
        try
        {
            var name = _current.Name!.Value;
            _current = _current with { Name = name with { Count = name.Count + 1 } };
            var file = Path.Combine(_folder, _current.ToString());
            Writing?.Invoke(file);
            AtomicFile.Write(file, new SavedState(_known, _reported, _damaged, values).Write());
            _ownFiles.Enqueue(file);
            _latest = _current.Name;
        }
        catch (Exception exception) when (IsAccessError(exception))
        {
            Fail(exception);
            return false;
        }
        if (HasFailed) Log.Info("Preferences can be written again.");
        HasFailed = false;
        while (_ownFiles.Count > MaxOwnStates) Try(() => File.Delete(_ownFiles.Dequeue()));
        if (IsVerified)
        {
            IsVerified = false;
            Try(Tidy);
        }
        return true;
    }

    /// <summary>What comes now is another game: the states so far stay as they are, and nothing comes from them any more.</summary>
    internal void StartNewSave()
    {
        _current = Begin(isNewSave: true);
        _ownFiles.Clear();
    }

    /// <summary>Earlier states of this game, the latest first.</summary>
    internal IEnumerable<SavedState> ReadEarlier()
    {
        if (_latest is not { } latest) return [];
        if (_current.IsNewSave && latest.Start != _current.Name?.Start) return []; // that is still the game before
        return new StateTree(Files()).History(latest, ofOneGame: true).Select(static f => TryRead(f.Path)).OfType<SavedState>()
            .Take(MaxSearchedStates);
    }

    private StateFile Begin(bool isNewSave)
    {
        if (_latest != null) _known = [.. _known, $"{_latest}"];
        return new StateFile("", StateName.Next(Files().Select(static f => f.Name).OfType<StateName>()), _latest, isNewSave);
    }

    /// <summary>Once in a start that has found everything whole: of the one from which it goes on the last state is enough. What a kill has
    /// left half goes, too.</summary>
    private void Tidy()
    {
        foreach (var file in Files())
        {
            if (file.Name?.Start != _opened?.Start || file.Name?.Count >= _opened?.Count) continue;
            if (file.IsOriginal) Try(() => File.Delete(file.Path)); // whoever copies one under another name keeps it for himself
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

    /// <summary>The first of some states that is whole. Whatever can't be read now is awaited before an earlier one opens: for as long as
    /// another program holds it, and for a while where the disk or the system refuses it.</summary>
    private Found? Find(Func<StateTree, IEnumerable<StateFile>> inOrder)
    {
        var began = Time.Device.GetTimestamp();
        for (var attempt = 1; ; attempt++)
        {
            var waited = Time.Device.GetElapsedTime(began); // a look alone may take seconds
            StateFile[] files = [];
            var unlisted = Try(() => files = List());
            var tree = new StateTree(files);
            var found = unlisted == null ? ReadFirst(inOrder(tree), tree, IsAwaited)
                : new Found { Refused = { new StateFile(_folder, null) }, Refusal = unlisted, IsAwaited = IsAwaited(unlisted) };
            if (!found.IsAwaited)
            {
                _waitReason = null;
                if (found.File != null) return found;
                // Whoever began anew now would look for the other one in vain.
                if (found.Refusal is UnauthorizedAccessException) throw Failure(StartupMessages.Current.SaveAccessDenied);
                if (found.Refusal != null) throw Failure(StartupMessages.Current.DiskNotResponding);
                HasLostAll = found.Damaged.Count > 0;
                _damaged = [.. found.Damaged.Select(static f => f.DisplayName)]; // there are other words for all
                if (HasLostAll) Log.Error($"{found.Damaged[0].Path} is damaged, and so is every other state.");
                return null;
            }
            if (attempt > 1 && found.Refusal is not UnauthorizedAccessException)
                _waitReason = ProcessLock.IsTaken(found.Refusal!) ? StartupMessages.Current.SaveLocked
                : StartupMessages.Current.SaveUnreadable;
            if (attempt == 2) Log.Warning($"The game waits for {found.Refused[^1].Path}: {found.Refusal!.Message}"); // most let go at once
            WaitBeforeRetry();
            if (Loop.QuitRequested) throw new OperationCanceledException();

            bool IsAwaited(Exception refusal) =>
                ProcessLock.IsTaken(refusal) || waited < (refusal is UnauthorizedAccessException ? _readTimeout : _longReadTimeout);
        }
    }

    /// <summary>Finds the first of these that is whole, or has to be awaited.</summary>
    private static Found ReadFirst(IEnumerable<StateFile> files, StateTree tree, Func<Exception, bool> isAwaited)
    {
        var found = new Found();
        foreach (var file in files)
        {
            var exception = Try(() => found.State = Read(file.Path));
            if (exception is FileNotFoundException) continue; // it has gone meanwhile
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

    /// <summary>What keeps a new game out of the folder for good. Null when there may be room later.</summary>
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
        catch (Exception exception) when (exception is DirectoryNotFoundException or PathTooLongException) { } // nobody was there
        return [.. states.Select(StateFile.At).OfType<StateFile>(), .. OldPreferences.FindIn(Path.GetDirectoryName(_folder)!)];
    }
}
