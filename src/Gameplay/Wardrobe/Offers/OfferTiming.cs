namespace Fernhallow;

/// <summary>
/// Schedule of a store or of a box. For a store, it says when the offers are renewed. For a box, it says how long the cooldowns are.
/// </summary>
public abstract class OfferTiming
{
    private const int LongPauseHours = 5;

    public bool UsesTimer { get; init; }

    /// <summary>Cooldowns after the first openings of a box, one for each opening. Stores don't use this list.</summary>
    public IReadOnlyList<TimerData> TutorialTimers { get; init; } = [];

    /// <summary>
    /// For a store, the times of day at which the offers are renewed. For a box, the cooldowns after <see cref="TutorialTimers"/> is used
    /// up, one for each opening. The last cooldown is repeated. After a long pause, the box begins with the first one again.
    /// </summary>
    public IReadOnlyList<TimerData> DailyTimers { get; init; } = [];

    /// <summary>
    /// For a new box, how often the player can open it. For a new store, how often the player can replace the offers by watching an ad.
    /// </summary>
    public int InitialClaimableTimes { get; init; }

    /// <summary>
    /// For a box, how often the player can open it after each cooldown. For a store, how often the player can replace the offers each day
    /// by watching an ad.
    /// </summary>
    public int TotalClaimableTimes { get; init; }

    /// <summary>
    /// Returns the time at which the store next renews its offers: the first listed time that is later today, or else the first one
    /// tomorrow.
    /// </summary>
    public DateTime NextRenewal(DateTime now) => (DailyTimers.FirstOrDefault(t => t.On(now) > now) ?? DailyTimers[0]).GetTimerEndTime(now);

    /// <summary>Returns the latest date at which a cooldown that begins now can end.</summary>
    internal DateTime LatestCooldownEnd(DateTime now) => TutorialTimers.Concat(DailyTimers).Max(t => t.GetTimerEndTime(now));

    /// <summary>Returns the end of a cooldown that begins now.</summary>
    /// <param name="totalClaimedTimes">Number of cooldowns so far, including the one that begins now.</param>
    /// <param name="dailyClaimedTimes">Number of cooldowns since the last long pause. The one that begins now is added.</param>
    /// <param name="previousEnd">End of the previous cooldown. If there was none, this is a date long ago.</param>
    public DateTime NextCooldownEnd(DateTime now, int totalClaimedTimes, ref int dailyClaimedTimes, DateTime previousEnd)
    {
        if (totalClaimedTimes - 1 < TutorialTimers.Count) return TutorialTimers[Math.Max(0, totalClaimedTimes - 1)].GetTimerEndTime(now);
        if ((int)Math.Clamp((now - previousEnd).TotalHours, int.MinValue, int.MaxValue) > LongPauseHours) dailyClaimedTimes = 0;
        return DailyTimers[Math.Clamp(dailyClaimedTimes++, 0, DailyTimers.Count - 1)].GetTimerEndTime(now);
    }
}

/// <summary>Schedule of the clothes store and its boxes.</summary>
public sealed class ClothesTimingConfig : OfferTiming;

/// <summary>Schedule of the style store and its boxes.</summary>
public sealed class LooksTimingConfig : OfferTiming;
