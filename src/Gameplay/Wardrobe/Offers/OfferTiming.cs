namespace Fernhallow;

/// <summary>When an offer is renewed, or how long a box rests after it was claimed.</summary>
public abstract class OfferTiming
{
    private const int HoursThatBeginAnew = 5;

    public bool UsesTimer { get; init; }

    /// <summary>A box: its first rests, one each.</summary>
    public IReadOnlyList<TimerData> TutorialTimers { get; init; } = [];

    /// <summary>A store: the times of renewal. A box: its later rests; the last one stays.</summary>
    public IReadOnlyList<TimerData> DailyTimers { get; init; } = [];

    /// <summary>Claims, or refreshes by video, of a new record.</summary>
    public int InitialClaimableTimes { get; init; }

    /// <summary>How many there are again after a rest or a renewal.</summary>
    public int TotalClaimableTimes { get; init; }

    /// <summary>The first listed time that is still ahead today, else the first one tomorrow.</summary>
    public DateTime NextRenewal(DateTime now) => (DailyTimers.FirstOrDefault(t => t.On(now) > now) ?? DailyTimers[0]).GetTimerEndTime(now);

    /// <summary>No rest that begins now ends later.</summary>
    internal DateTime LatestCooldownEnd(DateTime now) => TutorialTimers.Concat(DailyTimers).Max(t => t.GetTimerEndTime(now));

    /// <inheritdoc cref="StoreBoxData.NextEnd"/>
    /// <param name="totalClaimedTimes">With the rest that begins now.</param>
    /// <param name="dailyClaimedTimes">Rests since the last long pause; this one is counted.</param>
    /// <param name="previousEnd">Of the rest before; long ago when there was none.</param>
    public DateTime NextCooldownEnd(DateTime now, int totalClaimedTimes, ref int dailyClaimedTimes, DateTime previousEnd)
    {
        if (totalClaimedTimes - 1 < TutorialTimers.Count) return TutorialTimers[Math.Max(0, totalClaimedTimes - 1)].GetTimerEndTime(now);
        if ((int)Math.Clamp((now - previousEnd).TotalHours, int.MinValue, int.MaxValue) > HoursThatBeginAnew) dailyClaimedTimes = 0;
        return DailyTimers[Math.Clamp(dailyClaimedTimes++, 0, DailyTimers.Count - 1)].GetTimerEndTime(now);
    }
}

/// <summary>Of the clothes store and its boxes.</summary>
public sealed class ClothesTimingConfig : OfferTiming;

/// <summary>Of the looks store and its boxes.</summary>
public sealed class LooksTimingConfig : OfferTiming;
