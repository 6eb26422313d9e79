namespace Fernhallow;

/// <summary>Calls back every so many scaled seconds, once a frame at most.</summary>
public sealed class Timer(float interval, uint loopsCount, Action? callback)
{
    public const uint INFINITE = uint.MaxValue;

    /// <summary>What an endless timer answers for its length.</summary>
    private const float Endless = 4294967296f;

    public float Interval { get; private set; } = interval;
    public uint LoopsCount { get; private set; } = Math.Max(loopsCount, 1);
    public Action? Delegate { get; private set; } = callback;

    /// <summary>An authored timer repeats without end, whatever its count.</summary>
    public bool m_InfiniteLoops { get; init; }

    /// <summary>What an authored timer calls.</summary>
    public Action? m_Event { get; init; }

    public bool IsPaused { get; private set; }
    public uint CurrentLoopsCount { get; private set; }
    public float ElapsedTime { get; private set; }
    public float CurrentCycleElapsedTime { get; private set; }

    public uint RemainingLoopsCount => LoopsCount - CurrentLoopsCount;

    public float Duration => LoopsCount == INFINITE ? Endless : Interval * LoopsCount;

    public float RemainingTime => LoopsCount == INFINITE && Interval > 0 ? Endless : Math.Max(Interval * LoopsCount - ElapsedTime, 0);

    public float CurrentCycleRemainingTime => Math.Max(Interval - CurrentCycleElapsedTime, 0);

    /// <summary>Done when its last call was made, not when its time is over: after a long frame there are calls to catch up.</summary>
    public bool ShouldClear => Delegate == null || Interval <= 0 || LoopsCount != INFINITE && CurrentLoopsCount >= LoopsCount;

    public void SetPaused(bool paused) => IsPaused = paused;

    /// <summary>Makes an authored timer one like the others.</summary>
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
        // Counted within the cycle: hours of accumulated seconds would lose the small ones.
        CurrentCycleElapsedTime -= Interval;
        CurrentLoopsCount++;
        Delegate();
    }
}
