namespace Fernhallow.Engine;

/// <summary>
/// Small values by key that outlive the process. Read from memory and written in the background; usable from any thread. What reaches
/// the disk is the state between two frames, and before it is taken <see cref="Loop.SaveNow"/> asks for what others still keep back: what
/// is paid and what is used up for it are there together, or neither is.
/// </summary>
public static class Preferences
{
    private static readonly TimeSpan _delay = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan _retry = TimeSpan.FromSeconds(5);
    private static readonly Lock _gate = new();

    /// <summary>Held from taking the changes until they are on disk: a slower writer must not put an older value over a newer
    /// one.</summary>
    private static readonly Lock _writing = new();
    private static readonly Dictionary<string, object> _values = new(StringComparer.Ordinal);

    /// <summary>What was set since the last state was taken; null for a deleted key.</summary>
    private static readonly Dictionary<string, object?> _changes = new(StringComparer.Ordinal);

    /// <summary>The last state that was taken for the file, and what of it is not written yet.</summary>
    private static readonly Dictionary<string, object?> _taken = new(StringComparer.Ordinal);
    private static readonly Dictionary<string, object?> _unwritten = new(StringComparer.Ordinal);

    private static PreferencesFile? _file;
    private static string? _folder;
    private static ITimer? _timer;
    private static bool _locked;
    private static bool _isWaiting;

    /// <summary>The game's thread was asked for its state, and has not answered yet.</summary>
    private static bool _isAsked;

    /// <summary>The disk doesn't take what is to be kept. It is tried again and again; until then all of it lives in memory only.</summary>
    public static bool AreStuck => _file is { HasFailed: true };

    /// <summary>They are stuck because nobody may write into their folder, however much room there is.</summary>
    public static bool AreShutOut => _file is { HasFailed: true, IsClosed: true };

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
        var file = PreferencesFile.Open(folder, out var values);
        lock (_gate)
        {
            _values.Clear();
            foreach (var (key, value) in values) _values[key] = _taken[key] = value;
            foreach (var (key, value) in _changes) // the player can do something while the file is awaited
            {
                if (value == null) _values.Remove(key);
                else _values[key] = value;
            }
            _file = file;
            _folder = folder;
            if (file.HasFailed) WriteIn(_retry);
            else if (_changes.Count > 0) WriteSoon();
        }
        Loop.FocusChanged += OnFocus;
        Loop.PauseChanged += OnPause;
        Loop.Ended += OnEnded;
    }

    /// <summary>Writes what is left and forgets everything; then values live in memory only.</summary>
    public static void Close()
    {
        Loop.FocusChanged -= OnFocus;
        Loop.PauseChanged -= OnPause;
        Loop.Ended -= OnEnded;
        lock (_writing)
        {
            Flush();
            lock (_gate)
            {
                _file?.Dispose();
                _file = null;
                _folder = null;
                _timer?.Dispose();
                _timer = null;
                _isWaiting = _isAsked = false;
                foreach (var state in (IDictionary<string, object?>[])[_changes, _taken, _unwritten]) state.Clear();
                _values.Clear();
            }
        }
    }

    /// <summary>Nothing more reaches the disk: the game breaks off, and what it has in memory may be half of something. It also lets go of
    /// the file: on Windows nobody could take the folder elsewhere while the player reads why.</summary>
    internal static void Abandon()
    {
        lock (_writing)
        {
            _file?.Disconnect();
            lock (_gate) _file = null;
        }
    }

    public static bool Has(string key)
    {
        lock (_gate) return _values.ContainsKey(key);
    }

    /// <summary>The stored whole number; the default also when something else is stored.</summary>
    public static int GetInt(string key, int otherwise = 0) => Get(key) is int value ? value : otherwise;

    public static float GetFloat(string key, float otherwise = 0) => Get(key) is float value ? value : otherwise;

    public static string GetText(string key, string otherwise = "") => Get(key) as string ?? otherwise;

    public static void Set(string key, int value) => Put(key, value);

    public static void Set(string key, float value) => Put(key, value);

    public static void Set(string key, string value) => Put(key, value);

    public static void Delete(string key)
    {
        lock (_gate)
        {
            if (_locked || !_values.Remove(key)) return;
            _changes[key] = null;
            WriteSoon();
        }
    }

    /// <summary>Begins anew. The copy stays under another name.</summary>
    public static void DeleteAll()
    {
        lock (_writing)
        {
            lock (_gate)
            {
                if (_locked) return;
                foreach (var key in _values.Keys) _changes[key] = null;
                _values.Clear();
                WriteSoon();
            }
            _file?.LeaveCopy();
        }
    }

    /// <summary>Takes the stored values, which have proved good, as the copy to go back to when the file is damaged one day.</summary>
    public static void KeepCopy()
    {
        lock (_writing) _file?.KeepCopy();
    }

    /// <summary>Says once that there were some, and that nothing of them could be read, nor of their copy.</summary>
    public static bool TellLoss()
    {
        if (_file is not { HasLostAll: true } file) return false;
        file.HasLostAll = false;
        return true;
    }

    /// <summary>Says once that the disk has refused what may be a later state than this one. It is kept beside the file.</summary>
    public static bool TellLater()
    {
        var isLeft = Has(PreferencesFile.HasLeftLater);
        if (_file is not { IsUnread: true }) Delete(PreferencesFile.HasLeftLater); // else the next start finds it and puts it aside
        return isLeft;
    }

    /// <summary>Puts the copy aside: other values take the place of those it knows.</summary>
    public static void LeaveCopy()
    {
        lock (_writing) _file?.LeaveCopy();
    }

    /// <summary>What the copy holds; null when there is none.</summary>
    public static string? GetCopiedText(string key)
    {
        lock (_writing) return _folder == null ? null : PreferencesFile.ReadCopy(_folder).GetValueOrDefault(key) as string;
    }

    /// <summary>Takes the state of this moment, with what others kept back, and writes it on another thread. For the game's own
    /// thread.</summary>
    public static void FlushInBackground()
    {
        Loop.AskToSave();
        Take();
        ThreadPool.QueueUserWorkItem(static _ =>
        {
            if (PublishedFiles.AreProven) Write();
            else lock (_gate) WriteIn(_delay); // the first frame comes first
        });
    }

    /// <summary>Writes all changes now, in one step: the file holds the old state or the new one, never a mixture.</summary>
    public static void Flush()
    {
        Take();
        Write();
    }

    private static void Take()
    {
        lock (_gate)
        {
            _isWaiting = _isAsked = false;
            if (_file == null) return;
            foreach (var (key, value) in _changes)
            {
                _unwritten[key] = value;
                if (value == null) _taken.Remove(key);
                else _taken[key] = value;
            }
            _changes.Clear();
        }
    }

    private static void Write()
    {
        if (_file == null || PublishedFiles.IsDamaged) return; // whatever a damaged game has made of them
        lock (_writing)
        {
            PreferencesFile? file;
            KeyValuePair<string, object?>[] changes, all;
            lock (_gate)
            {
                file = _file;
                if (file == null || (_unwritten.Count == 0 && !file.HasFailed)) return;
                (changes, all) = ([.. _unwritten], [.. _taken]);
                _unwritten.Clear();
            }
            if (file.Write(changes, all)) return;
            lock (_gate) WriteIn(_retry); // then everything
        }
    }

    private static void OnFocus(bool gained) => OnPause(!gained);

    private static void OnPause(bool paused)
    {
        if (paused && PublishedFiles.AreProven) Flush(); // else it comes by itself, as soon as the game is known to be sound
    }

    private static void OnEnded()
    {
        lock (_writing)
        {
            Flush();
            _file?.KeepCopy();
        }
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
            _changes[key] = value;
            WriteSoon();
        }
    }

    /// <summary>Counts from the first change: steady ones must not put the writing off for ever.</summary>
    private static void WriteSoon()
    {
        if (!_isWaiting) WriteIn(_delay);
    }

    private static void WriteIn(TimeSpan delay)
    {
        if (_file == null) return;
        _isWaiting = true;
        _timer ??= Time.Device.CreateTimer(static _ => OnDue(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        _timer.Change(delay, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Only the game's own thread knows a moment at which everything fits together. While no frame runs, nothing
    /// changes.</summary>
    private static void OnDue()
    {
        lock (_gate)
        {
            if (!_isWaiting) return; // written meanwhile
            if (!_isAsked && !Loop.IsPaused)
            {
                _isAsked = true;
                MainThread.Post(FlushInBackground);
                WriteIn(_retry); // in case that it never comes to that
                return;
            }
        }
        // That thread may be stuck in the window system for ever: then everything fits together, too. In the midst of a frame it doesn't.
        if (!Loop.Turn.TryEnter())
        {
            lock (_gate) WriteIn(_retry);
            return;
        }
        try
        {
            if (!Loop.IsPaused) Loop.AskToSave();
            Take();
        }
        finally
        {
            Loop.Turn.Exit();
        }
        Write();
    }
}
