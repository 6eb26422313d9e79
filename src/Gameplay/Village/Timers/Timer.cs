namespace Fernhallow;

/// <summary>
/// Calls a function at regular intervals, at most once per frame. The intervals are in seconds of the game, which can run faster or slower.
/// </summary>
public sealed class Timer(float interval, uint loopsCount, Action? callback)
{
    public const uint INFINITE = uint.MaxValue;

    /// <summary>Duration and remaining time of an endless timer, in seconds.</summary>
    private const float Endless = 4294967296f;

    public float Interval { get; private set; } = interval;
    public uint LoopsCount { get; private set; } = Math.Max(loopsCount, 1);
    public Action? Delegate { get; private set; } = callback;

    /// <summary>
    /// Whether the timer repeats without end. Only used for timers that are added with <see cref="TimersManager.AddTimers"/>.
    /// </summary>
    public bool m_InfiniteLoops { get; init; }

    /// <summary>Function to call. Only used for timers that are added with <see cref="TimersManager.AddTimers"/>.</summary>
    public Action? m_Event { get; init; }

    public bool IsPaused { get; private set; }
    public uint CurrentLoopsCount { get; private set; }
    public float ElapsedTime { get; private set; }
    public float CurrentCycleElapsedTime { get; private set; }

    public uint RemainingLoopsCount => LoopsCount - CurrentLoopsCount;

    public float Duration => LoopsCount == INFINITE ? Endless : Interval * LoopsCount;

    public float RemainingTime => LoopsCount == INFINITE && Interval > 0 ? Endless : Math.Max(Interval * LoopsCount - ElapsedTime, 0);

    public float CurrentCycleRemainingTime => Math.Max(Interval - CurrentCycleElapsedTime, 0);

    /// <summary>
    /// Whether the timer can be removed. The number of calls decides, and not the elapsed time: after a long frame, the timer may still
    /// have to make several calls.
    /// </summary>
    public bool ShouldClear => Delegate == null || Interval <= 0 || LoopsCount != INFINITE && CurrentLoopsCount >= LoopsCount;

    public void SetPaused(bool paused) => IsPaused = paused;

    /// <summary>Applies <see cref="m_InfiniteLoops"/> and <see cref="m_Event"/>.</summary>
    internal void Adopt()
    {
        if (m_InfiniteLoops) LoopsCount = INFINITE;
        Delegate = m_Event ?? Delegate;
    }

    internal void UpdateTimer(float delta)
    {
        if (IsPaused) return;
        if (Delegate == null || Interval < 0)
        {
            Interval = 0;
            return;
        }
        if (CurrentLoopsCount >= LoopsCount && LoopsCount != INFINITE)
        {
            ElapsedTime = Interval * LoopsCount;
            CurrentCycleElapsedTime = Interval;
            return;
        }
        ElapsedTime += delta;
        CurrentCycleElapsedTime += delta;
        if (CurrentCycleElapsedTime <= Interval) return;
        // Only the time within the current interval is counted. In a sum of several hours, small fractions would be lost.
        CurrentCycleElapsedTime -= Interval;
        CurrentLoopsCount++;
        Delegate();
    }
}
