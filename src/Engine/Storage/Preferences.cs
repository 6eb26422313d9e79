namespace Fernhallow.Engine;

/// <summary>
/// Small values that are stored under a key and outlive the process. They are kept in memory, and all of them are written together in the
/// background. All methods can be called on any thread. The values are saved as they are between two frames, after
/// <see cref="Loop.SaveNow"/> has asked other classes for their unsaved values. So a payment and the things that were bought are either
/// both saved or both missing.
/// </summary>
public static class Preferences
{
    private const string Unread = "Preferences/Unread";
    private const string Damaged = "Preferences/Damaged";
    private const string Others = "Preferences/Others";

    private static readonly TimeSpan _delay = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan _retryDelay = TimeSpan.FromSeconds(5);
    private static readonly Lock _gate = new();

    /// <summary>
    /// Held from taking a snapshot until it is on the disk. Otherwise, a slow thread could replace a newer state with an older one.
    /// </summary>
    private static readonly Lock _writing = new();
    private static readonly Dictionary<string, object> _values = new(StringComparer.Ordinal);

    /// <summary>Last snapshot of the values, until it is written.</summary>
    private static Dictionary<string, object>? _snapshot;

    /// <summary>Whether a value has changed since the last snapshot.</summary>
    private static bool _hasChanged;

    private static SavedStates? _states;
    private static string? _folder;
    private static ITimer? _timer;
    private static bool _locked;
    private static bool _isWaiting;

    /// <summary>Whether the game's thread was asked to take a snapshot and has not done so yet.</summary>
    private static bool _isAsked;

    /// <summary>
    /// Whether the last write has failed. The game repeats it until it succeeds, and keeps all values in memory meanwhile.
    /// </summary>
    public static bool IsWriteFailing => _states is { HasFailed: true };

    /// <summary>Whether writing fails because access to the folder is denied, and not because the disk is full.</summary>
    public static bool IsAccessDenied => _states is { HasFailed: true, IsAccessDenied: true };

    /// <summary>
    /// Whether changes are ignored. Set while the game restarts with a restored save, so that the old objects don't overwrite it while they
    /// are being destroyed.
    /// </summary>
    public static bool Locked
    {
        get => _locked;
        set
        {
            lock (_gate) _locked = value;
        }
    }

    /// <summary>Reads the preferences of a folder and writes all changes there from now on.</summary>
    public static void Open(string folder)
    {
        Close();
        var states = new SavedStates(folder);
        Use(states, states.Values);
        StoreWarnings(states);
        _folder = folder;
        Loop.FocusChanged += OnFocus;
        Loop.Ended += Flush;
    }

    /// <summary>
    /// Reads the folder again for a new session, as a start of the game does. The player may have played on another computer that shares
    /// the folder. The values in memory stay if they couldn't be written, or if the folder holds only older states.
    /// </summary>
    internal static void Reopen()
    {
        Locked = false;
        if (_folder == null || InstallCheck.IsDamaged) return;
        SavedStates? states;
        Dictionary<string, object> values;
        lock (_gate)
        {
            if (_hasChanged || _snapshot != null) return;
            (states, values) = (_states, new(_values));
            _states = null; // prevents saving until all values are loaded
            _values.Clear();
        }
        var isRead = false;
        try
        {
            var read = new SavedStates(_folder);
            isRead = read.IsAtLeastAsNewAs(states); // false if the latest files were deleted or damaged while the game was open
            if (isRead) (states, values) = (read, new(read.Values));
        }
        catch (StartupException exception)
        {
            Log.Warning($"The save can't be loaded again, so the game continues with the values in memory: {exception.Message}");
        }
        finally
        {
            Use(states, values);
        }
        if (isRead) StoreWarnings(states!);
    }

    /// <summary>Whether the player has continued this save on another computer that shares the folder, and hasn't returned yet.</summary>
    public static bool IsContinuedElsewhere => _states?.IsContinuedElsewhere == true;

    /// <summary>
    /// Ignores all changes until <see cref="Reopen"/>, if <see cref="IsContinuedElsewhere"/>. The game may call this only while the player
    /// is away.
    /// </summary>
    internal static void YieldToOtherComputer()
    {
        if (!IsContinuedElsewhere) return;
        lock (_gate) (_locked, _hasChanged) = (true, false);
    }

    /// <summary>Writes all changes, stops writing to the folder and clears the values. Later values exist only in memory.</summary>
    public static void Close()
    {
        Loop.FocusChanged -= OnFocus;
        Loop.Ended -= Flush;
        lock (_writing)
        {
            Flush();
            lock (_gate)
            {
                _states = null;
                _folder = null;
                (_snapshot, _hasChanged) = (null, false); // values set without a folder are no changes of the next folder
                _timer?.Dispose();
                _timer = null;
                _values.Clear();
            }
        }
    }

    /// <summary>
    /// Prevents all further writes. Called when the game stops after an error, because its state in memory may be inconsistent.
    /// </summary>
    internal static void DiscardWrites()
    {
        lock (_gate) _states = null;
    }

    public static bool Has(string key)
    {
        lock (_gate) return _values.ContainsKey(key);
    }

    /// <summary>Returns a stored whole number. If there is none, or another type is stored, returns the default value.</summary>
    public static int GetInt(string key, int defaultValue = 0) => Get(key) is int value ? value : defaultValue;

    public static float GetFloat(string key, float defaultValue = 0) => Get(key) is float value ? value : defaultValue;

    public static string GetText(string key, string defaultValue = "") => Get(key) as string ?? defaultValue;

    public static void Set(string key, int value) => Put(key, value);

    public static void Set(string key, float value) => Put(key, value);

    public static void Set(string key, string value) => Put(key, value);

    public static void Delete(string key)
    {
        lock (_gate)
        {
            if (_locked || !_values.Remove(key)) return;
            _hasChanged = true;
            ScheduleWrite();
        }
    }

    /// <summary>Deletes all values and begins a new save. The states written so far stay on the disk.</summary>
    public static void DeleteAll()
    {
        if (!_locked) StartNewSave(keepsValues: false);
    }

    /// <summary>
    /// Begins a new save with the current values. The previous save stays as it is, and its earlier states don't belong to the new one.
    /// </summary>
    public static void StartNewSave() => StartNewSave(keepsValues: true);

    private static void StartNewSave(bool keepsValues)
    {
        lock (_writing)
        {
            Flush();
            lock (_gate)
            {
                // discards a snapshot that could not be written, because it belongs to the previous save
                (_snapshot, _hasChanged) = (null, true);
                if (!keepsValues)
                {
                    _values.Clear();
                    ScheduleWrite(); // otherwise, the old values would come back if the process is killed
                }
            }
            _states?.StartNewSave();
        }
    }

    /// <summary>
    /// Confirms that the loaded values are valid. The next write then deletes earlier states that are not needed any more.
    /// </summary>
    public static void MarkVerified()
    {
        if (_states is { } states) states.IsVerified = true;
    }

    /// <summary>
    /// Returns true if there were saved states, but none of them could be read. All later calls return false, so that the player is told
    /// only once.
    /// </summary>
    public static bool TakeLossWarning()
    {
        if (_states is not { HasLostAll: true } states) return false;
        states.HasLostAll = false;
        return true;
    }

    /// <summary>
    /// Returns the paths of newer states that could not be read, one per line, the latest first. Null if there are none, and for all later
    /// calls.
    /// </summary>
    public static string? TakeUnreadWarning() => TakeWarning(Unread);

    /// <summary>
    /// Returns the paths of damaged states, one per line, the latest first. Null if there are none, and for all later calls.
    /// </summary>
    public static string? TakeDamagedWarning() => TakeWarning(Damaged);

    /// <summary>
    /// Returns the paths of other saves that were copied into the folder and didn't open, one per line. Null if there are none, and for all
    /// later calls.
    /// </summary>
    public static string? TakeOtherSavesWarning() => TakeWarning(Others);

    /// <summary>Returns the texts that earlier states have stored under a key, the latest first.</summary>
    public static List<string> GetEarlierTexts(string key)
    {
        lock (_writing) return [.. (_states?.ReadEarlier() ?? []).Select(s => s.Values.GetValueOrDefault(key)).OfType<string>()];
    }

    /// <summary>
    /// Takes a snapshot, including the unsaved values of other classes, and writes it on another thread. Call this on the game's thread.
    /// </summary>
    public static void FlushInBackground()
    {
        Loop.RaiseSaveNow();
        TakeSnapshot();
        ThreadPool.QueueUserWorkItem(static _ =>
        {
            if (InstallCheck.IsFinished) Write();
            else lock (_gate) ScheduleWriteIn(_delay); // the game's own files are not checked yet, so the snapshot is written later
        });
    }

    /// <summary>Writes all changes immediately, in one step: the file holds either the old state or the new one.</summary>
    public static void Flush()
    {
        TakeSnapshot();
        Write();
    }

    private static void Use(SavedStates? states, IEnumerable<KeyValuePair<string, object>> values)
    {
        lock (_gate)
        {
            // Values that the player has changed while the folder was being read have priority.
            foreach (var (key, value) in values) _values.TryAdd(key, value);
            _states = states;
        }
    }

    /// <summary>Stores the warnings until the game has shown them, because the process may end before.</summary>
    private static void StoreWarnings(SavedStates states)
    {
        foreach (var (key, files) in (ReadOnlySpan<(string, List<StateFile>)>)
            [(Unread, states.Unread), (Damaged, states.Damaged), (Others, states.Others)])
        {
            if (files.Count > 0) Put(key, string.Join('\n', files.Select(static f => f.Path)));
        }
    }

    private static void TakeSnapshot()
    {
        lock (_gate)
        {
            _isWaiting = _isAsked = false;
            if (_states == null || !_hasChanged) return;
            _snapshot = new Dictionary<string, object>(_values, StringComparer.Ordinal);
            _hasChanged = false;
        }
    }

    private static void Write()
    {
        if (_states == null || InstallCheck.IsDamaged) return; // the values may be wrong if the game's own files are damaged
        lock (_writing)
        {
            var (states, taken) = (_states, _snapshot);
            if (states == null || taken == null) return;
            var isWritten = states.Write(taken);
            lock (_gate)
            {
                if (!isWritten) ScheduleWriteIn(_retryDelay);
                else if (_snapshot == taken) _snapshot = null;
            }
        }
    }

    private static void OnFocus(bool gained)
    {
        // Until the game's own files are checked, nothing may be written. The changes are saved after the check, by the scheduled write.
        if (!gained && InstallCheck.IsFinished) Flush();
    }

    private static string? TakeWarning(string key)
    {
        var files = GetText(key);
        Delete(key);
        return files.Length > 0 ? files : null;
    }

    private static object? Get(string key)
    {
        lock (_gate) return _values.GetValueOrDefault(key);
    }

    private static void Put(string key, object value)
    {
        lock (_gate)
        {
            if (_locked || (_values.TryGetValue(key, out var known) && known.Equals(value))) return;
            _values[key] = value;
            _hasChanged = true;
            ScheduleWrite();
        }
    }

    /// <summary>
    /// Schedules a write. The time counts from the first change, because constant changes would otherwise postpone the write forever.
    /// </summary>
    private static void ScheduleWrite()
    {
        if (!_isWaiting) ScheduleWriteIn(_delay);
    }

    private static void ScheduleWriteIn(TimeSpan delay)
    {
        if (_states == null) return;
        _isWaiting = true;
        _timer ??= Time.Device.CreateTimer(static _ => OnTimer(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        _timer.Change(delay, Timeout.InfiniteTimeSpan);
    }

    /// <summary>
    /// Requests a snapshot from the game's thread, because only this thread can take it between two frames. While no frames run, nothing
    /// changes, and the snapshot is taken here.
    /// </summary>
    private static void OnTimer()
    {
        lock (_gate)
        {
            if (!_isWaiting) return; // the values were written meanwhile
            if (!_isAsked && !Loop.IsPaused)
            {
                _isAsked = true;
                MainThread.Post(FlushInBackground);
                ScheduleWriteIn(_retryDelay); // in case the game's thread doesn't respond
                return;
            }
        }
        // The snapshot can be taken here if no frame is running, because the game is paused or its thread is stuck in the window system.
        // During a frame, the game's thread holds this lock.
        if (!Loop.FrameLock.TryEnter())
        {
            lock (_gate) ScheduleWriteIn(_retryDelay);
            return;
        }
        try
        {
            if (!Loop.IsPaused) Loop.RaiseSaveNow();
            TakeSnapshot();
        }
        finally
        {
            Loop.FrameLock.Exit();
        }
        Write();
    }
}
