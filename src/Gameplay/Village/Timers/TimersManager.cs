/*
 * Holds the timers in one static list, which the active component walks through in OnFrame. The
 * SetTimer overloads and SetLoopableTimer end in one method that replaces a timer with an equal
 * callback, while AddTimers only appends. The callback is also the key for removing, pausing and
 * querying a timer, so callers must pass an equal delegate, meaning the same method on the same
 * object.
 */
namespace Fernhallow;

/// <summary>
/// Runs functions at regular intervals. A timer ends when its owner is destroyed or garbage-collected. A new timer with the same callback
/// replaces the old one.
/// </summary>
public sealed class TimersManager : Component
{
    private static readonly List<Entry> m_Timers = [];
    private static bool m_bPaused;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        m_Timers.Clear();
        m_bPaused = false;
    });

    private readonly List<Entry> _pass = [];

    private bool IsActiveInstance => Scenes.The<TimersManager>() == this;

    private sealed record Entry(WeakReference<object> Owner, Timer Timer);

    public static void SetLoopableTimer(object? owner, float interval, Action? callback) =>
        Register(owner, interval, Timer.INFINITE, callback);

    /// <summary>Calls a function once, after the interval.</summary>
    public static void SetTimer(object? owner, float interval, Action? callback) => Register(owner, interval, 1, callback);

    public static void SetTimer(object? owner, float interval, uint LoopsCount, Action? callback) =>
        Register(owner, interval, LoopsCount, callback);

    /// <summary>
    /// Invalid input returns before ClearTimer, so an existing timer with the same callback keeps
    /// running.
    /// </summary>
    public static void SetTimer(object? owner, Timer timer)
    {
        if (owner == null || timer.Delegate == null || timer.Interval <= 0) return;
        ClearTimer(timer.Delegate);
        m_Timers.Add(new Entry(new WeakReference<object>(owner), timer));
    }

    /// <summary>Adds timers that have their own settings. Timers with the same callback don't replace each other here.</summary>
    public static void AddTimers(object? owner, IEnumerable<Timer> Timers)
    {
        if (owner == null) return;
        foreach (var timer in Timers)
        {
            if (timer.Interval <= 0) continue;
            // Must come before the timer runs, because its callback and its endless repetition may
            // be given only in m_Event and m_InfiniteLoops.
            timer.Adopt();
            m_Timers.Add(new Entry(new WeakReference<object>(owner), timer));
        }
    }

    /// <summary>
    /// Removes the first match only; further timers with the same callback, added with AddTimers,
    /// stay.
    /// </summary>
    public static void ClearTimer(Action? callback)
    {
        if (callback == null) return;
        var at = m_Timers.FindIndex(e => e.Timer.Delegate == callback);
        if (at >= 0) m_Timers.RemoveAt(at);
    }

    public static Timer? GetTimerByName(Action? callback) =>
        callback == null ? null : m_Timers.Find(e => e.Timer.Delegate == callback)?.Timer;

    public static bool IsTimerActive(Action? callback) => GetTimerByName(callback) != null;

    public static bool IsTimerPaused(Action? callback) => GetTimerByName(callback)?.IsPaused ?? false;

    public static void SetPaused(Action? callback, bool paused) => GetTimerByName(callback)?.SetPaused(paused);

    public static float Interval(Action? callback) => GetTimerByName(callback)?.Interval ?? 0;

    public static uint LoopsCount(Action? callback) => GetTimerByName(callback)?.LoopsCount ?? 0;

    public static uint CurrentLoopsCount(Action? callback) => GetTimerByName(callback)?.CurrentLoopsCount ?? 0;

    public static uint RemainingLoopsCount(Action? callback) => GetTimerByName(callback)?.RemainingLoopsCount ?? 0;

    public static float Duration(Action? callback) => GetTimerByName(callback)?.Duration ?? 0;

    /// <summary>
    /// Times give -1 when no timer is found, because 0 is a real value here. A finished timer is
    /// removed and then gives -1 as well.
    /// </summary>
    public static float RemainingTime(Action? callback) => GetTimerByName(callback)?.RemainingTime ?? -1;

    public static float ElapsedTime(Action? callback) => GetTimerByName(callback)?.ElapsedTime ?? -1;

    public static float CurrentCycleElapsedTime(Action? callback) => GetTimerByName(callback)?.CurrentCycleElapsedTime ?? -1;

    public static float CurrentCycleRemainingTime(Action? callback) => GetTimerByName(callback)?.CurrentCycleRemainingTime ?? -1;

    protected override void OnCreated()
    {
        if (IsActiveInstance) Owner.KeepAcrossScenes();
        else Owner.Destroy(); // a second instance would run every timer at double speed
    }

    protected override void OnPause(bool paused) => m_bPaused = paused;

    protected override void OnFrame()
    {
        if (m_bPaused || !IsActiveInstance || m_Timers.Count == 0) return;
        // Callbacks may add or remove timers, which would break a loop over m_Timers itself, so a
        // copy is walked. A timer that a callback adds first runs in the next frame.
        _pass.Clear();
        _pass.AddRange(m_Timers);
        foreach (var entry in _pass)
        {
            if (!m_Timers.Contains(entry)) continue; // the timer may have been removed by a callback in the same frame
            var alive = entry.Owner.TryGetTarget(out var owner)
                && owner is not (Component { Destroyed: true } or SceneObject { Destroyed: true });
            if (alive) Advance(entry.Timer, owner!);
            // A one-shot timer makes its call in Advance and is removed here in the same frame. If
            // its callback has set itself again, the old entry is already gone and the new one, a
            // different entry, stays.
            if (!alive || entry.Timer.ShouldClear) m_Timers.Remove(entry);
        }
    }

    private static void Register(object? owner, float interval, uint loops, Action? callback)
    {
        if (owner == null || callback == null || interval <= 0) return;
        SetTimer(owner, new Timer(interval, loops, callback));
    }

    /// <summary>
    /// Logs a failing callback so that the other timers still run. UpdateTimer counts the call
    /// before making it, so a one-shot timer that throws is still removed and not tried again.
    /// </summary>
    private static void Advance(Timer timer, object owner)
    {
        try
        {
            timer.UpdateTimer(Time.Delta);
        }
        catch (Exception exception)
        {
            Log.Failure(owner, exception);
        }
    }
}
