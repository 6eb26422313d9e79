using System.Globalization;

namespace Fernhallow;

/// <summary>Compares dates with the game's clock, and formats remaining times.</summary>
public static class TimeUtils
{
    public static bool TimeHasPassed(DateTime targetTime) => targetTime <= NTimeManager.CurrentTime;

    /// <summary>
    /// Returns the end of a countdown, but at most its full length from now. A later end can only come from a system clock that was ahead
    /// and has been put back.
    /// </summary>
    public static DateTime Within(DateTime end, double seconds)
    {
        var latest = NTimeManager.CurrentTime.AddSeconds(seconds);
        return end < latest ? end : latest;
    }

    public static TimeSpan TimePassedSince(DateTime time) => NTimeManager.CurrentTime - time;

    /// <summary>
    /// Whether today lies in a period that begins on the same day of each year and lasts for the given number of days. Uses the device's
    /// date.
    /// </summary>
    public static bool IsDateInTimeLapse(int day, int month, int availableDays)
    {
        var now = Time.Device.GetLocalNow().DateTime;
        var start = new DateTime(now.Year, month, Math.Min(day, DateTime.DaysInMonth(now.Year, month)));
        return start <= now && now <= start.AddDays(availableDays);
    }

    public static DateTime ConvertStringToDateTime(string dateTimeString) => DateTime.Parse(dateTimeString, CultureInfo.InvariantCulture);

    public static string GetTimeLeftText(TimeSpan spanLeft) =>
        spanLeft <= TimeSpan.Zero ? ""
            : Text("General_TimerPrefix") + LengthOf(spanLeft) + (spanLeft.Days >= 1 ? Text("General_SeparatorBlank") : "");

    /// <summary>Formats a time like <see cref="GetTimeLeftText"/>, but without the words "Ready in".</summary>
    internal static string LengthOf(TimeSpan span)
    {
        if (span <= TimeSpan.Zero) return "";
        if (span.Days >= 1)
        {
            return Number(span.Days, "0") + Text("General_ShortDays") + Text("General_SeparatorJapan")
                + Number(span.Hours, "0") + Text("General_ShortHours");
        }
        if (span.Hours >= 1)
        {
            return Number(span.Hours) + Text("General_ShortHours") + Text("General_Separator")
                + Number(span.Minutes) + Text("General_ShortMinutes");
        }
        if (span.Minutes >= 1)
        {
            return Number(span.Minutes) + Text("General_ShortMinutes") + Text("General_Separator")
                + Number(span.Seconds) + Text("General_ShortSeconds");
        }
        return Number(span.Seconds) + Text("General_ShortSeconds");
    }

    private static string Text(string key) => Localization.Get(key);

    private static string Number(int value, string format = "00") => value.ToString(format, CultureInfo.InvariantCulture);
}
