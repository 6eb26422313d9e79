namespace Fernhallow.Engine;

/// <summary>Small values by key that outlive the process. Read from memory and written in the background; usable from any thread.</summary>
public static class Preferences
{
    private static readonly TimeSpan _delay = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan _retry = TimeSpan.FromSeconds(5);
    private static readonly Lock _gate = new();

    /// <summary>Held from taking the changes until they are on disk: a slower writer must not put an older value over a newer
    /// one.</summary>
    private static readonly Lock _writing = new();
    private static readonly Dictionary<string, object> _values = new(StringComparer.Ordinal);

    /// <summary>What the file doesn't know yet; null for a deleted key.</summary>
    private static readonly Dictionary<string, object?> _changes = new(StringComparer.Ordinal);

    private static PreferencesFile? _file;
    private static string? _folder;
    private static ITimer? _timer;
    private static bool _locked;
    private static bool _isWaiting;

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
            foreach (var (key, value) in values) _values[key] = value;
            _file = file;
            _folder = folder;
            if (file is { HasFailed: true }) // rescued from a damaged file, and in none since
            {
                foreach (var (key, value) in values) _changes[key] = value;
                WriteIn(_retry);
            }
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
                _values.Clear();
                _changes.Clear();
            }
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

    /// <summary>What the copy holds; null when there is none.</summary>
    public static string? GetCopiedText(string key)
    {
        lock (_writing) return _folder == null ? null : PreferencesFile.ReadCopy(_folder).GetValueOrDefault(key) as string;
    }

    /// <summary>Writes all changes at once, but on another thread.</summary>
    public static void FlushInBackground()
    {
        lock (_gate) WriteIn(TimeSpan.Zero);
    }

    /// <summary>Writes all changes now, in one step: the file holds the old state or the new one, never a mixture.</summary>
    public static void Flush()
    {
        lock (_writing)
        {
            PreferencesFile? file;
            KeyValuePair<string, object?>[] changes;
            lock (_gate)
            {
                _isWaiting = false;
                file = _file;
                if (file == null || _changes.Count == 0) return;
                changes = [.. _changes];
                _changes.Clear();
            }
            if (file.Write(changes)) return;
            lock (_gate)
            {
                // Try again later, unless something newer was set meanwhile.
                foreach (var (key, value) in changes) _changes.TryAdd(key, value);
                if (ReferenceEquals(file, _file)) WriteIn(_retry);
            }
        }
    }

    private static void OnFocus(bool gained)
    {
        if (!gained) Flush();
    }

    private static void OnPause(bool paused)
    {
        if (paused) Flush();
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
        _timer ??= TimeProvider.System.CreateTimer(static _ => Flush(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        _timer.Change(delay, Timeout.InfiniteTimeSpan);
    }
}
