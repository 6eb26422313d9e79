using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// The states of the preferences in a folder. Each is a small file of its own, written whole under a new name and never changed again, and
/// the latest whole one counts. Nobody removes what he hasn't written, but for <see cref="Tidy"/>. For one thread at a time.
/// </summary>
internal sealed class SavedStates
{
    /// <summary>Of a run; of earlier ones it is <see cref="MostEarlier"/>.</summary>
    private const int MostOwn = 2;

    private const int MostEarlier = 10;

    /// <summary>In which something that is missing is looked for.</summary>
    private const int MostAsked = 4;

    /// <summary>So many runs are remembered after their last state has gone: one that comes back later is told of.</summary>
    private const int MostGone = 100;

    /// <summary>How Linux and macOS say that nothing can be written to a whole disk.</summary>
    private const int ReadOnlyDisk = 30;

    /// <summary>How long a start asks for a state that the player may not read: some systems say so while a file is being
    /// removed.</summary>
    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(3);

    /// <summary>How long it asks for one that the disk refuses, before an earlier one opens. Long enough to read why, and to close the game
    /// if another time would be better.</summary>
    private static readonly TimeSpan _longPatience = TimeSpan.FromSeconds(30);

    private static volatile string? _awaited;

    private readonly string _folder;

    /// <summary>What this run has written and not removed yet, the oldest first.</summary>
    private readonly List<string> _own = [];

    /// <summary>The last known state of each run.</summary>
    private readonly Dictionary<string, string> _known = new(StringComparer.Ordinal);

    /// <summary>What stays for as long as the player wants: a state, or all those of a run that had gone. Also which damage he has heard
    /// of.</summary>
    private readonly HashSet<string> _told = new(StringComparer.Ordinal);

    private string _run = "";
    private string _line = "";
    private int _count;

    /// <exception cref="OperationCanceledException">The player has ended the game while another program held a state.</exception>
    /// <exception cref="StartFailure">This folder will never take a game, or doesn't give the one in it.</exception>
    internal SavedStates(string folder)
    {
        _folder = FolderIn(folder);
        var found = Find();
        if (found is { } latest) Open(latest.File, latest.State);
        _run = StateName.NewRun(Files().Select(StateName.Of));
        if (_line.Length == 0) _line = _run;
        if (TryFolder() is not { } refusal) return;
        if (found == null && WhyNever(refusal) is { } reason) throw Failure(reason); // before an evening is lost
        Fail(refusal);
    }

    /// <summary>Between two looks for a state that can't be read now. A test need not wait for it.</summary>
#pragma warning disable RS0030 // no frame runs yet
    internal static Action Pause { get; set; } = static () => Thread.Sleep(250);
#pragma warning restore RS0030

    /// <summary>Tells how long a start has waited: a look alone may take seconds. A test moves it by hand.</summary>
    internal static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Gets each file that is about to be read: a test can let the disk refuse it.</summary>
    internal static Action<string>? Reading { get; set; }

    /// <summary>Gets each file that is about to be written: a test can take the room away.</summary>
    internal static Action<string>? Writing { get; set; }

    /// <summary>Why a start waits, in words for the player. Null while it doesn't.</summary>
    internal static string? Awaited => _awaited;

    /// <summary>What the folder held at the start.</summary>
    internal IReadOnlyDictionary<string, object> Values { get; private set; } = new Dictionary<string, object>();

    /// <summary>Later states than the one that opens, which can't be read now.</summary>
    internal List<string> Unread { get; private set; } = [];

    /// <summary>Damaged states of which nobody has heard yet.</summary>
    internal List<string> Damaged { get; } = [];

    /// <summary>States that have come into the folder by themselves, and are not the one that opens.</summary>
    internal List<string> Others { get; private set; } = [];

    /// <summary>There was something, and nothing of it can be read.</summary>
    internal bool HasLostAll { get; set; }

    /// <summary>What has opened proved good: earlier states may go as soon as the game writes, which a damaged one never does.</summary>
    internal bool IsSound { get; set; }

    /// <summary>The last writing failed.</summary>
    internal bool HasFailed { get; private set; }

    /// <summary>It failed since nobody may write into the folder: room would not help.</summary>
    internal bool IsClosed { get; private set; }

    internal static string FolderIn(string folder) => Path.Combine(folder, "saves");

    /// <summary>It holds a state, or a part of one.</summary>
    internal static bool IsSave(string file) =>
        StateName.IsState(file) || Path.GetFileName(file).StartsWith(OldPreferences.FileName, StringComparison.Ordinal);

    /// <returns>False when nothing was written.</returns>
    internal bool Write(IReadOnlyDictionary<string, object> values)
    {
        try
        {
            var file = Path.Combine(_folder, $"{_run} {++_count:000000}{StateName.Ending}");
            _known[_run] = StateName.Of(file);
            Writing?.Invoke(file);
            WholeFile.Write(file, new SavedState(_line, _known.Values, _told, values).Write());
            _own.Add(file);
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            Fail(fault);
            return false;
        }
        if (HasFailed) Log.Info("Preferences can be written again.");
        HasFailed = false;
        while (_own.Count > MostOwn && Try(() => File.Delete(_own[0])) == null) _own.RemoveAt(0);
        if (IsSound) Try(Tidy);
        IsSound = false;
        return true;
    }

    /// <summary>What comes now is another game: the states so far stay as they are, and nothing comes from them any more.</summary>
    internal void BeginAnew()
    {
        _line = _run = StateName.NewRun(Files().Select(StateName.Of).Append(_run));
        _own.Clear();
    }

    /// <summary>Earlier states of the same line, the latest first.</summary>
    internal IEnumerable<SavedState> ReadEarlier()
    {
        var left = MostAsked;
        foreach (var file in Files().Where(IsPast))
        {
            if (TryRead(file) is not { } state || state.Line != _line) continue;
            yield return state;
            if (!_own.Contains(file) && --left == 0) yield break; // its own have come from what is asked about
        }
    }

    /// <summary>Once in a start that has found everything whole. Of earlier runs the last state stays: of this game the ten latest and the
    /// ten largest, and as many of those before it. Who begins anew again and again leaves nothing worth keeping, and of two players who
    /// take turns nobody loses an evening to whoever has more.</summary>
    private void Tidy()
    {
        // Whoever copies one under another name keeps it for himself.
        var past = Files().Where(f => IsPast(f) && !_own.Contains(f) && !_told.Contains(StateName.RunOf(StateName.Of(f)))
            && Path.GetFileName(f) == StateName.Of(f) + StateName.Ending);
        foreach (var game in past.ToArray().GroupBy(f => TryRead(f)?.Line.Equals(_line, StringComparison.Ordinal)))
        {
            if (game.Key == null) continue; // nobody knows what is in them
            var last = game.DistinctBy(static f => StateName.RunOf(StateName.Of(f))).ToArray();
            var largest = last.OrderByDescending(static f => new FileInfo(f).Length).Take(MostEarlier);
            foreach (var file in game.Skip(MostOwn).Except(last.Take(MostEarlier)).Except(largest).ToArray()) Try(() => File.Delete(file));
        }
        foreach (var half in Directory.GetFiles(_folder, "*" + StateName.Ending + WholeFile.Unfinished)) File.Delete(half);
        MarkGone();
    }

    /// <summary>Whoever puts a state back that had gone wants it to stay.</summary>
    private void MarkGone()
    {
        var gone = _known.Keys.Except(Files().Select(static f => StateName.RunOf(StateName.Of(f)))).Order(StringComparer.Ordinal).ToArray();
        _told.UnionWith(gone);
        foreach (var run in gone.SkipLast(MostGone))
        {
            _known.Remove(run);
            _told.Remove(run);
        }
    }

    /// <summary>It has come from nowhere else, and nobody was told that it waits.</summary>
    private bool IsPast(string file) => IsKnown(file) && !_told.Contains(StateName.Of(file));

    private bool IsKnown(string file) => StateName.Of(file) is var name
        && string.CompareOrdinal(name, _known.GetValueOrDefault(StateName.RunOf(name))) <= 0;

    private static SavedState? TryRead(string file)
    {
        SavedState? state = null;
        Try(() => state = Read(file));
        return state;
    }

    private static SavedState Read(string file)
    {
        Reading?.Invoke(file);
        return StateName.IsState(file) ? SavedState.Read(File.ReadAllBytes(file)) : OldPreferences.Read(file);
    }

    private static bool IsRefusal(Exception fault) => fault is IOException or UnauthorizedAccessException;

    private static bool IsForGood(Exception refusal) => refusal is UnauthorizedAccessException or IOException { HResult: ReadOnlyDisk };

    private static Exception? Try(Action act)
    {
        try
        {
            act();
            return null;
        }
        catch (Exception fault) when (IsRefusal(fault) || fault is InvalidDataException)
        {
            return fault;
        }
    }

    private StartFailure Failure(string words) =>
        new(string.Format(CultureInfo.InvariantCulture, words, Path.GetDirectoryName(_folder)));

    /// <summary>The latest state that is whole. Whatever can't be read now is awaited before an earlier one opens: for as long as another
    /// program holds it, and for a while where the disk or the system refuses it.</summary>
    private (string File, SavedState State)? Find()
    {
        var began = Clock.GetTimestamp();
        for (var look = 1; ; look++)
        {
            var waited = Clock.GetElapsedTime(began);
            Exception? awaited = null;
            var (isForbidden, unread, damaged) = (false, new List<string>(), new List<string>());
            List<string> files = [_folder]; // stands for all that it doesn't tell
            var unlisted = Try(() => files = List());
            foreach (var file in files)
            {
                SavedState? state = null;
                var fault = unlisted ?? Try(() => state = Read(file));
                if (state != null)
                {
                    _awaited = null;
                    Unread = unread;
                    if (unread.Concat(damaged).FirstOrDefault() is { } later)
                        Log.Error($"{later} can't be read, and {file} opens instead.");
                    unread.ForEach(Leave);
                    damaged.ForEach(TellDamage);
                    return (file, state);
                }
                if (fault is FileNotFoundException) continue; // it has gone meanwhile
                (fault is InvalidDataException ? damaged : unread).Add(file);
                isForbidden |= fault is UnauthorizedAccessException;
                var patience = fault is UnauthorizedAccessException ? _patience : _longPatience;
                if (!OneProgram.IsTaken(fault!) && (fault is InvalidDataException || waited >= patience)) continue;
                awaited = fault;
                break;
            }
            if (awaited == null)
            {
                _awaited = null;
                // Whoever began anew now would look for the other one in vain.
                if (unread.Count > 0) throw Failure(isForbidden ? StartWords.Current.IsForbidden : StartWords.Current.IsOutOfReach);
                HasLostAll = damaged.Count > 0;
                damaged.ForEach(TellDamage);
                Damaged.Clear(); // there are other words for all
                if (HasLostAll) Log.Error($"{damaged[0]} is damaged, and so is every other state.");
                return null;
            }
            if (waited >= _patience && _awaited == null) Log.Warning($"The game waits for {unread[^1]}: {awaited.Message}");
            _awaited = look == 1 || awaited is UnauthorizedAccessException ? null // most let go at once
                : OneProgram.IsTaken(awaited) ? StartWords.Current.IsHeld : StartWords.Current.IsRefused;
            Pause();
            if (Loop.QuitRequested) throw new OperationCanceledException();
        }
    }

    /// <summary>Opens a state, or a much larger one that has come into the folder since: whoever brings a game along has perhaps only
    /// looked at the new one before. Where so many runs were that some are forgotten, it could be an old one of this very game.</summary>
    private void Open(string file, SavedState state)
    {
        var games = new List<(string File, SavedState State, string? Later)>(); // the last state of each that lies there
        string? later = null; // it can't be read now, and may belong to the next game
        Add(file, state);
        foreach (var older in Files().SkipWhile(f => f != file).Skip(1))
        {
            if (IsKnown(older)) continue;
            SavedState? other = null;
            var fault = Try(() => other = Read(older));
            if (fault is FileNotFoundException) continue; // it has gone meanwhile
            if (fault is InvalidDataException) TellDamage(older);
            else if (fault != null) later ??= older;
            else if (!IsKnown(older)) Add(older, other!); // one that was held a moment ago had not told its name
        }
        var largest = games.MaxBy(static g => g.State.Weight);
        var opened = state.Known.Count <= MostGone && largest.State.Weight / 2 > state.Weight ? largest : games[0];
        games.Remove(opened);
        Others = games.ConvertAll(static g => g.File);
        Others.ForEach(Leave);
        _told.Remove(StateName.Of(opened.File));
        if (opened.Later != null)
        {
            Unread.Add(opened.Later);
            Leave(opened.Later);
        }
        MarkGone();
        Values = opened.State.Values;
        // Two that have gone on from the same evening have nothing more to do with each other.
        if (!games.Exists(g => g.State.Line == opened.State.Line)) _line = opened.State.Line;

        void Add(string file, SavedState state)
        {
            games.Add((file, state, later));
            foreach (var name in state.Known.Append(StateName.Of(file))) Learn(name);
            _told.UnionWith(state.Told);
        }
    }

    private void Learn(string name)
    {
        if (string.CompareOrdinal(_known.GetValueOrDefault(StateName.RunOf(name)), name) < 0) _known[StateName.RunOf(name)] = name;
    }

    /// <summary>The player hears of it, and it stays.</summary>
    private void Leave(string file)
    {
        Learn(StateName.Of(file));
        _told.Add(StateName.Of(file));
    }

    /// <summary>Once: if it is whole again some day, it counts like one that has come from elsewhere.</summary>
    private void TellDamage(string file)
    {
        if (_told.Add(StateName.Of(file) + " damaged")) Damaged.Add(file);
    }

    private void Fail(Exception fault)
    {
        if (!HasFailed) Log.Error($"Preferences could not be written, and are kept in memory: {fault.Message}");
        (HasFailed, IsClosed) = (true, TryFolder() is { } refusal && IsForGood(refusal));
    }

    /// <summary>What keeps a new game out of the folder for good. Null when there may be room later.</summary>
    private static string? WhyNever(Exception refusal) => IsForGood(refusal) ? StartWords.Current.MayNotSave
        : refusal is PathTooLongException ? StartWords.Current.SavesNotSoDeep : null;

    /// <summary>With a name as long as that of a state.</summary>
    private Exception? TryFolder() => Try(() =>
    {
        var file = Path.Combine(Directory.CreateDirectory(_folder).FullName, $"{_run} 000000{StateName.Ending}{WholeFile.Unfinished}");
        File.Create(file, 1, FileOptions.DeleteOnClose).Dispose();
    });

    /// <summary>The latest first; those of older versions are older than all others.</summary>
    private List<string> Files()
    {
        List<string> files = [];
        Try(() => files = List());
        return files;
    }

    private List<string> List()
    {
        string[] states = [];
        try
        {
            states = Directory.GetFiles(_folder, "*" + StateName.Ending);
        }
        catch (Exception fault) when (fault is DirectoryNotFoundException or PathTooLongException) { } // nobody was there
        return [.. states.Where(StateName.IsState).OrderByDescending(StateName.Of, StringComparer.Ordinal),
            .. OldPreferences.In(Path.GetDirectoryName(_folder)!)];
    }
}
