using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// The states of the preferences in a folder. Each is a small file of its own, written whole under a new name and never changed again, and
/// the latest whole one counts. Their names sort by time: first when the game was started, then how often it has saved since. Nobody
/// removes what he hasn't written, but for <see cref="Tidy"/>. For one thread at a time.
/// </summary>
internal sealed class SavedStates
{
    internal const string Ending = ".save";

    private const string RunForm = "yyyy-MM-dd HH.mm.ss";

    /// <summary>Of a run; of earlier ones it is <see cref="MostEarlier"/>.</summary>
    private const int MostOwn = 2;

    private const int MostEarlier = 10;

    /// <summary>In which something that is missing is looked for.</summary>
    private const int MostAsked = 4;

    /// <summary>So many runs are remembered: one whose states come back after that is told of.</summary>
    private const int MostRuns = 100;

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

    private string _run = "";
    private string _line = "";
    private string[] _runs = [];
    private int _count;

    /// <exception cref="OperationCanceledException">The player has ended the game while another program held a state.</exception>
    /// <exception cref="StartFailure">This folder will never take a game, or doesn't give the one in it.</exception>
    internal SavedStates(string folder)
    {
        _folder = FolderIn(folder);
        var found = Find();
        if (found is { } latest) Open(latest.File, latest.State);
        _run = NextRun();
        if (found == null) _line = _run;
        _runs = [.. _runs.Union(Files().Select(RunOf)).TakeLast(MostRuns - 1), _run];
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

    /// <summary>A later state than the one that opens, which can't be read.</summary>
    internal string? Unread { get; private set; }

    /// <summary>A state that has come into the folder by itself, and is not the one that opens.</summary>
    internal string? Other { get; private set; }

    /// <summary>There was something, and nothing of it can be read.</summary>
    internal bool HasLostAll { get; set; }

    /// <summary>The last writing failed.</summary>
    internal bool HasFailed { get; private set; }

    /// <summary>It failed since nobody may write into the folder: room would not help.</summary>
    internal bool IsClosed { get; private set; }

    internal static string FolderIn(string folder) => Path.Combine(folder, "saves");

    /// <summary>A village may lie in it, or a part of one.</summary>
    internal static bool IsSave(string file) =>
        IsState(file) || Path.GetFileName(file).StartsWith(OldPreferences.FileName, StringComparison.Ordinal);

    /// <returns>False when nothing was written.</returns>
    internal bool Write(IReadOnlyDictionary<string, object> values)
    {
        try
        {
            string file;
            do file = Path.Combine(_folder, $"{_run} {++_count:000000}{Ending}");
            while (File.Exists(file));
            Writing?.Invoke(file);
            WholeFile.Write(file, new SavedState(_line, _runs, values).Write());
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
        return true;
    }

    /// <summary>What comes now is another village: the states so far stay as they are, and nothing comes from them any more.</summary>
    internal void BeginAnew()
    {
        _line = _run = NextRun();
        _runs = [.. _runs, _run];
        _count = 0;
        _own.Clear();
    }

    /// <summary>Earlier states of the same line, the latest first. One that could not be read when it should have opened is among them as
    /// soon as it can.</summary>
    internal IEnumerable<SavedState> ReadEarlier()
    {
        var left = MostAsked;
        foreach (var file in Files())
        {
            SavedState? state = null;
            Try(() => state = Read(file));
            if (state?.Line != _line) continue;
            yield return state;
            if (--left == 0) yield break;
        }
    }

    /// <summary>For a start that has found everything whole. Of earlier states the latest stays, and then the largest: who begins anew
    /// again and again leaves nothing worth keeping.</summary>
    internal void Tidy()
    {
        if (Unread != null || Other != null) return;
        var earlier = Files().Where(f => IsState(f) && !_own.Contains(f)).Skip(1).Select(static f => new FileInfo(f));
        Try(() =>
        {
            foreach (var file in earlier.OrderByDescending(static f => f.Length).Skip(MostEarlier - 1).ToArray()) file.Delete();
            foreach (var half in Directory.GetFiles(_folder, "*" + Ending + WholeFile.Unfinished)) File.Delete(half);
        });
    }

    private static SavedState Read(string file)
    {
        Reading?.Invoke(file);
        return IsState(file) ? SavedState.Read(File.ReadAllBytes(file)) : OldPreferences.Read(file);
    }

    private static bool IsState(string file) => TimeOf(RunOf(file)) != null;

    /// <summary>With this a name begins.</summary>
    private static string RunOf(string file) =>
        file.EndsWith(Ending, StringComparison.Ordinal) ? string.Concat(Path.GetFileName(file).Take(RunForm.Length)) : OldPreferences.RunOf(file);

    private static DateTime? TimeOf(string run) =>
        DateTime.TryParseExact(run, RunForm, CultureInfo.InvariantCulture, default, out var time) && time < DateTime.MaxValue.Date ? time : null;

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
            var isForbidden = false;
            Unread = null;
            List<string> files = [_folder]; // stands for all that it doesn't tell
            var unlisted = Try(() => files = List());
            foreach (var file in files)
            {
                SavedState? state = null;
                var fault = unlisted ?? Try(() => state = Read(file));
                if (state != null)
                {
                    _awaited = null;
                    if (Unread != null) Log.Error($"{Unread} can't be read, and {file} opens instead.");
                    return (file, state);
                }
                if (fault is FileNotFoundException) continue; // it has gone meanwhile
                Unread ??= file;
                isForbidden |= fault is UnauthorizedAccessException;
                var patience = fault is UnauthorizedAccessException ? _patience : _longPatience;
                if (!OneProgram.IsTaken(fault!) && (fault is InvalidDataException || waited >= patience)) continue;
                awaited = fault;
                break;
            }
            if (awaited == null)
            {
                _awaited = null;
                if (isForbidden) throw Failure(StartWords.Current.IsForbidden);
                if (Unread != null) Log.Error($"{Unread} can't be read, nor any other state.");
                (HasLostAll, Unread) = (Unread != null, null);
                return null;
            }
            if (waited >= _patience && _awaited == null) Log.Warning($"The game waits for {Unread}: {awaited.Message}");
            _awaited = look == 1 || awaited is UnauthorizedAccessException ? null // most let go at once
                : OneProgram.IsTaken(awaited) ? StartWords.Current.IsHeld : StartWords.Current.IsRefused;
            Pause();
            if (Loop.QuitRequested) throw new OperationCanceledException();
        }
    }

    /// <summary>Opens a state, or a larger one that has come into the folder since: whoever puts a village there has perhaps only looked at
    /// the game before.</summary>
    private void Open(string file, SavedState state)
    {
        Other = Files().SkipWhile(f => f != file).FirstOrDefault(f => f != file && !state.Runs.Contains(RunOf(f)));
        _runs = [.. state.Runs];
        SavedState? other = null;
        if (Other != null) Try(() => other = Read(Other));
        if (other?.Weight / 2 > state.Weight) (Other, state) = (file, other!);
        (_line, Values) = (state.Line, state.Values);
    }

    /// <summary>Later than all that lie there, whatever the clock says.</summary>
    private string NextRun()
    {
        var last = Files().Select(RunOf).Append(_run).Max(TimeOf);
        var now = Time.Device.GetLocalNow().DateTime;
        return (last >= now.AddSeconds(-1) ? last.Value.AddSeconds(1) : now).ToString(RunForm, CultureInfo.InvariantCulture);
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
        Directory.CreateDirectory(_folder);
        File.Create(Path.Combine(_folder, $"{_run} {0:000000}{Ending}{WholeFile.Unfinished}"), 1, FileOptions.DeleteOnClose).Dispose();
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
        var states = Directory.Exists(_folder) ? Directory.GetFiles(_folder, "*" + Ending) : [];
        return [.. states.Where(IsState).OrderByDescending(Path.GetFileName, StringComparer.Ordinal),
            .. OldPreferences.In(Path.GetDirectoryName(_folder)!)];
    }
}
