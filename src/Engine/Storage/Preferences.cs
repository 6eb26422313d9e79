namespace Fernhallow.Engine;

/// <summary>
/// Small values by key that outlive the process. Read from memory and written in the background, always all of them together; usable from
/// any thread. What reaches the disk is the state between two frames, and before it is taken <see cref="Loop.SaveNow"/> asks for what
/// others still keep back: what is paid and what is used up for it are there together, or neither is.
/// </summary>
public static class Preferences
{
    private const string Unread = "Preferences/Unread";
    private const string Damaged = "Preferences/Damaged";
    private const string Others = "Preferences/Others";

    private static readonly TimeSpan _delay = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan _retryDelay = TimeSpan.FromSeconds(5);
    private static readonly Lock _gate = new();

    /// <summary>Held from taking a state until it is on disk: a slower writer must not put an older one behind a newer one.</summary>
    private static readonly Lock _writing = new();
    private static readonly Dictionary<string, object> _values = new(StringComparer.Ordinal);

    /// <summary>The last state that was taken, until it is written.</summary>
    private static Dictionary<string, object>? _snapshot;

    /// <summary>Something was set since.</summary>
    private static bool _hasChanged;

    private static SavedStates? _states;
    private static ITimer? _timer;
    private static bool _locked;
    private static bool _isWaiting;

    /// <summary>The game's thread was asked for its state, and has not answered yet.</summary>
    private static bool _isAsked;

    /// <summary>The disk doesn't take what is to be kept. It is tried again and again; until then all of it lives in memory only.</summary>
    public static bool IsWriteFailing => _states is { HasFailed: true };

    /// <summary>They are stuck because nobody may write into their folder, however much room there is.</summary>
    public static bool IsAccessDenied => _states is { HasFailed: true, IsAccessDenied: true };

    /// <summary>While it is set, writes are dropped: a restored save must not be overwritten by old objects on their way out.</summary>
    public static bool Locked
    {
        get => _locked;
        set
        {
            lock (_gate) _locked = value;
        }
    }

    /// <summary>Keeps the values in a folder from now on, and reads those that lie there.</summary>
    public static void Open(string folder)
    {
        Close();
        var states = new SavedStates(folder);
        lock (_gate)
        {
            foreach (var (key, value) in states.Values) _values.TryAdd(key, value); // the player can do something while they are awaited
            _states = states;
            // Kept until somebody has heard of it: the game may break off before.
            foreach (var (key, files) in (ReadOnlySpan<(string, List<StateFile>)>)
                [(Unread, states.Unread), (Damaged, states.Damaged), (Others, states.Others)])
            {
                if (files.Count > 0) Put(key, string.Join('\n', files.Select(static f => f.Path)));
            }
        }
        Loop.FocusChanged += OnFocus;
        Loop.Ended += Flush;
    }

    /// <summary>Writes what is left and forgets everything; then values live in memory only.</summary>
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
                _snapshot = null;
                _timer?.Dispose();
                _timer = null;
                _values.Clear();
            }
        }
    }

    /// <summary>Nothing more reaches the disk: the game breaks off, and what it has in memory may be half of something.</summary>
    internal static void DiscardWrites()
    {
        lock (_gate) _states = null;
    }

    public static bool Has(string key)
    {
        lock (_gate) return _values.ContainsKey(key);
    }

    /// <summary>The stored whole number; the default also when something else is stored.</summary>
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

    /// <summary>Begins anew with nothing. The states so far stay.</summary>
    public static void DeleteAll()
    {
        if (!_locked) StartNewSave(keepsValues: false);
    }

    /// <summary>What is set from now on is another game: that of today stays as it is, and nothing of it comes back into this
    /// one.</summary>
    public static void StartNewSave() => StartNewSave(keepsValues: true);

    private static void StartNewSave(bool keepsValues)
    {
        lock (_writing)
        {
            Flush();
            lock (_gate)
            {
                (_snapshot, _hasChanged) = (null, true); // what could not be written is no part of what comes now
                if (!keepsValues)
                {
                    _values.Clear();
                    ScheduleWrite(); // or a kill would bring all of it back
                }
            }
            _states?.StartNewSave();
        }
    }

    /// <summary>The stored values have proved good: as soon as something is written, only as many of the earlier ones stay as could be
    /// wanted.</summary>
    public static void MarkVerified()
    {
        if (_states is { } states) states.IsVerified = true;
    }

    /// <summary>Says once that there were some, and that nothing of them could be read.</summary>
    public static bool TakeLossWarning()
    {
        if (_states is not { HasLostAll: true } states) return false;
        states.HasLostAll = false;
        return true;
    }

    /// <summary>Says once in which files later states lie that could not be read; a line each, the latest first.</summary>
    public static string? TakeUnreadWarning() => TakeWarning(Unread);

    /// <summary>Says once which files are damaged; a line each, the latest first.</summary>
    public static string? TakeDamagedWarning() => TakeWarning(Damaged);

    /// <summary>Says once which files have come into the folder by themselves, and are not the one that has opened; a line each.</summary>
    public static string? TakeOtherSavesWarning() => TakeWarning(Others);

    /// <summary>What earlier states say, the latest first.</summary>
    public static List<string> GetEarlierTexts(string key)
    {
        lock (_writing) return [.. (_states?.ReadEarlier() ?? []).Select(s => s.Values.GetValueOrDefault(key)).OfType<string>()];
    }

    /// <summary>Takes the state of this moment, with what others kept back, and writes it on another thread. For the game's own
    /// thread.</summary>
    public static void FlushInBackground()
    {
        Loop.RaiseSaveNow();
        TakeSnapshot();
        ThreadPool.QueueUserWorkItem(static _ =>
        {
            if (InstallCheck.IsFinished) Write();
            else lock (_gate) ScheduleWriteIn(_delay); // the first frame comes first
        });
    }

    /// <summary>Writes all changes now, in one step: the file holds the old state or the new one, never a mixture.</summary>
    public static void Flush()
    {
        TakeSnapshot();
        Write();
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
        if (_states == null || InstallCheck.IsDamaged) return; // whatever a damaged game has made of them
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
        if (!gained && InstallCheck.IsFinished) Flush(); // else it comes by itself, as soon as the game is known to be sound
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

    /// <summary>Counts from the first change: steady ones must not put the writing off for ever.</summary>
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

    /// <summary>Only the game's own thread knows a moment at which everything fits together. While no frame runs, nothing
    /// changes.</summary>
    private static void OnTimer()
    {
        lock (_gate)
        {
            if (!_isWaiting) return; // written meanwhile
            if (!_isAsked && !Loop.IsPaused)
            {
                _isAsked = true;
                MainThread.Post(FlushInBackground);
                ScheduleWriteIn(_retryDelay); // in case that it never comes to that
                return;
            }
        }
        // That thread may be stuck in the window system for ever: then everything fits together, too. In the midst of a frame it doesn't.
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
