namespace Fernhallow;

/// <summary>
/// Calculates how long the great tree has to rest after the player has claimed its coins. The first cooldowns are short. Later ones depend
/// on how often the player has claimed the coins since the last long pause.
/// </summary>
internal static class TreeCooldown
{
    private const int LongCooldownHours = 6;

    /// <param name="claimed">How often the player has claimed the coins in all.</param>
    /// <param name="today">How often the player has claimed the coins since the last long pause.</param>
    internal static int MinutesAfter(int claimed, int today, GeneralTimers timers)
    {
        var (first, daily) = (timers.OakTutorialTimers, timers.OakDailyTimers);
        var at = Math.Max(claimed - 1, 0);
        return at < first.Length ? first[at] : daily[Math.Clamp(today - 1, 0, daily.Length - 1)];
    }

    /// <summary>Returns how often the player has claimed the coins since the last long pause. Called after each claim.</summary>
    /// <param name="claimed">How often the player has claimed the coins in all, including this time.</param>
    /// <param name="ready">Time at which the tree became ready for this claim.</param>
    /// <param name="today">How often the player had claimed the coins since the last long pause, without this time.</param>
    internal static int CountToday(int claimed, int today, DateTime ready, GeneralTimers timers)
    {
        if (claimed <= timers.OakTutorialTimers.Length) return today;
        return (int)(NTimeManager.CurrentTime - ready).TotalHours >= LongCooldownHours ? 1 : today + 1;
    }
}
