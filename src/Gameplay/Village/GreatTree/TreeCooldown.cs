namespace Fernhallow;

/// <summary>
/// Calculates the cooldown of the great tree after a claim. The first cooldowns are short. Later ones depend on the number of claims since
/// the player's last long pause.
/// </summary>
internal static class TreeCooldown
{
    private const int LongCooldownHours = 6;

    /// <param name="claimed">Number of all claims.</param>
    /// <param name="today">Number of claims since the last long pause.</param>
    internal static int MinutesAfter(int claimed, int today, GeneralTimers timers)
    {
        var (first, daily) = (timers.OakTutorialTimers, timers.OakDailyTimers);
        var at = Math.Max(claimed - 1, 0);
        return at < first.Length ? first[at] : daily[Math.Clamp(today - 1, 0, daily.Length - 1)];
    }

    /// <summary>Returns the number of claims since the last long pause, after a new claim.</summary>
    /// <param name="claimed">Number of all claims, including the new one.</param>
    /// <param name="ready">Time at which the tree became ready for the new claim.</param>
    /// <param name="today">Number of claims since the last long pause, without the new one.</param>
    internal static int CountToday(int claimed, int today, DateTime ready, GeneralTimers timers)
    {
        if (claimed <= timers.OakTutorialTimers.Length) return today;
        return (int)(NTimeManager.CurrentTime - ready).TotalHours >= LongCooldownHours ? 1 : today + 1;
    }
}
