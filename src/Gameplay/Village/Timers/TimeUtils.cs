using System.Globalization;

namespace Fernhallow;

/// <summary>Dates against the game's clock, and the countdown text of every label.</summary>
public static class TimeUtils
{
    public static bool TimeHasPassed(DateTime targetTime) => targetTime <= NTimeManager.CurrentTime;

    /// <summary>The end of something that lasts so long at most: a later one was set before the clock went back.</summary>
    public static DateTime Within(DateTime end, double seconds)
    {
        var latest = NTimeManager.CurrentTime.AddSeconds(seconds);
        return end < latest ? end : latest;
    }

    public static TimeSpan TimePassedSince(DateTime time) => NTimeManager.CurrentTime - time;

    /// <summary>Whether today, on the device's own clock, lies in a yearly window that begins at a day.</summary>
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

    /// <summary>The same without "Ready in", for a sentence or beside a clock.</summary>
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
