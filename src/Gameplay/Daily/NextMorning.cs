namespace Fernhallow;

/// <summary>When gifts and tasks change: early on the next day, however late it is today.</summary>
internal static class NextMorning
{
    /// <summary>As it is saved.</summary>
    internal static string At(int hour) => NumberText.ShortOf(NTimeManager.Today.AddDays(1).AddHours(hour));

    /// <summary>No morning is so far away: the clock was ahead when the date was set.</summary>
    internal static bool IsBefore(DateTime date, int hour) => date > NTimeManager.CurrentTime.AddHours(24 + hour);

    internal static double SecondsUntil(DateTime date) => Math.Max(0, (date - NTimeManager.CurrentTime.AddSeconds(-0.1)).TotalSeconds);
}
