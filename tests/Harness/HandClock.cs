using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Device clock that stands still until a test moves it. Timers fire inside <see cref="Advance"/>; any thread may create one.
/// </summary>
public sealed class HandClock(DateTime local, TimeSpan? utcOffset = null) : TimeProvider
{
    private readonly List<HandTimer> _timers = [];
    private TimeSpan _setBack;
    private DateTimeOffset _now = new(DateTime.SpecifyKind(local, DateTimeKind.Unspecified), utcOffset ?? TimeSpan.FromHours(5));

    /// <summary>Raised after the clock has moved.</summary>
    internal event Action? Moved;

    /// <summary>The zone is created only once. Otherwise, benchmarks would count its memory for each reading of the local time.</summary>
    public override TimeZoneInfo LocalTimeZone => field?.BaseUtcOffset == _now.Offset ? field
        : field = TimeZoneInfo.CreateCustomTimeZone("Hand", _now.Offset, "Hand", "Hand");

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override DateTimeOffset GetUtcNow() => _now.ToUniversalTime();

    /// <summary>Monotonic time: it doesn't go back when the clock is set back, as on every device.</summary>
    public override long GetTimestamp() => (_now + _setBack).UtcTicks;

    /// <summary>Moves the clock to a local time.</summary>
    /// <param name="local">Local time such as "2026-05-02 07:00".</param>
    public void JumpTo(string local) => JumpTo(DateTime.Parse(local, CultureInfo.InvariantCulture));

    public void JumpTo(DateTime local) =>
        Advance(new DateTimeOffset(DateTime.SpecifyKind(local, DateTimeKind.Unspecified), _now.Offset) - _now);

    public void Advance(TimeSpan by)
    {
        var end = _now + by;
        // Timers measure elapsed time: a clock that is set back doesn't delay them.
        if (by < TimeSpan.Zero)
        {
            _setBack -= by;
            lock (_timers) _timers.ForEach(t => t.SetBack(by));
        }
        while (NextUntil(end) is { } next)
        {
            if (next.Due > _now) _now = next.Due;
            next.Fire();
        }
        _now = end;
        Moved?.Invoke();
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new HandTimer(this, callback, state);
        timer.Change(dueTime, period);
        lock (_timers) _timers.Add(timer);
        return timer;
    }

    private HandTimer? NextUntil(DateTimeOffset end)
    {
        lock (_timers) return _timers.Where(t => t.Due <= end).MinBy(t => t.Due);
    }

    private sealed class HandTimer(HandClock clock, TimerCallback callback, object? state) : ITimer
    {
        private TimeSpan _period;

        internal DateTimeOffset Due { get; private set; } = DateTimeOffset.MaxValue;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            Due = dueTime == Timeout.InfiniteTimeSpan ? DateTimeOffset.MaxValue : clock._now + dueTime;
            _period = period;
            return true;
        }

        public void Dispose()
        {
            lock (clock._timers) clock._timers.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }

        internal void SetBack(TimeSpan by)
        {
            if (Due != DateTimeOffset.MaxValue) Due += by;
        }

        internal void Fire()
        {
            Due = _period > TimeSpan.Zero ? Due + _period : DateTimeOffset.MaxValue;
            callback(state);
        }
    }
}
