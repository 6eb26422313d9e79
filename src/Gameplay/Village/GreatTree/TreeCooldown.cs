namespace Fernhallow;

/// <summary>How long the great tree rests after a claim: not long at first, later by how often it was asked since its last long
/// pause.</summary>
internal static class TreeCooldown
{
    private const int LongCooldownHours = 6;

    /// <param name="claimed">All claims there were.</param>
    /// <param name="today">Those since the last long pause.</param>
    internal static int MinutesAfter(int claimed, int today, GeneralTimers timers)
    {
        var (first, daily) = (timers.OakTutorialTimers, timers.OakDailyTimers);
        var at = Math.Max(claimed - 1, 0);
        return at < first.Length ? first[at] : daily[Math.Clamp(today - 1, 0, daily.Length - 1)];
    }

    /// <summary>What the count of the day becomes with one more claim.</summary>
    /// <param name="claimed">All claims, this one included.</param>
    /// <param name="ready">Since when the tree had something to give.</param>
    internal static int CountToday(int claimed, int today, DateTime ready, GeneralTimers timers)
    {
        if (claimed <= timers.OakTutorialTimers.Length) return today;
        return (int)(NTimeManager.CurrentTime - ready).TotalHours >= LongCooldownHours ? 1 : today + 1;
    }
}
