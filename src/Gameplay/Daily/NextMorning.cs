namespace Fernhallow;

/// <summary>Calculates when new gifts and tasks appear: in the morning of the next day.</summary>
internal static class NextMorning
{
    /// <summary>Returns the next morning in the format of the save.</summary>
    internal static string At(int hour) => NumberText.ShortOf(NTimeManager.Today.AddDays(1).AddHours(hour));

    /// <summary>
    /// Whether a saved date is later than the next morning. Such a date is wrong: it was saved while the system clock was ahead.
    /// </summary>
    internal static bool IsBefore(DateTime date, int hour) => date > NTimeManager.CurrentTime.AddHours(24 + hour);

    internal static double SecondsUntil(DateTime date) => Math.Max(0, (date - NTimeManager.CurrentTime.AddSeconds(-0.1)).TotalSeconds);
}
