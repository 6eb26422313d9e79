/*
 * Compares dates with the game's clock and turns a remaining span into a short localized text. The
 * yearly window is the exception: it goes by the device's local time. Numbers and parsed dates use
 * the invariant culture, so they don't change with the device's language.
 */
using System.Globalization;

namespace Fernhallow.Village;

/// <summary>Dates against the game's clock, and the countdown text of every label.</summary>
public static class TimeUtils
{
    public static bool TimeHasPassed(DateTime targetTime) => targetTime <= NTimeManager.CurrentTime;

    public static TimeSpan TimePassedSince(DateTime time) => NTimeManager.CurrentTime - time;

    /// <summary>Whether today, on the device's own clock, lies in a yearly window that begins at a day.</summary>
    public static bool IsDateInTimeLapse(int day, int month, int availableDays)
    {
        var now = Time.Device.GetLocalNow().DateTime;
        // A day that the month lacks becomes its last one: 29 February starts on the 28th in a
        // common year.
        var start = new DateTime(now.Year, month, Math.Min(day, DateTime.DaysInMonth(now.Year, month)));
        // Both ends count: from the 10th with 3 days, the window runs from midnight on the 10th to
        // midnight on the 13th.
        return start <= now && now <= start.AddDays(availableDays);
    }

    public static DateTime ConvertStringToDateTime(string dateTimeString) => DateTime.Parse(dateTimeString, CultureInfo.InvariantCulture);

    public static string GetTimeLeftText(TimeSpan spanLeft)
    {
        if (spanLeft <= TimeSpan.Zero) return "";
        // The largest unit that isn't zero leads, and at most one smaller unit follows: 30 hours
        // give 1 day and 6 hours, and any minutes are dropped.
        if (spanLeft.Days >= 1)
        {
            return Text("TimerPrefix") + Number(spanLeft.Days, "0") + Text("ShortDays") + Text("SeparatorJapan")
                + Number(spanLeft.Hours, "0") + Text("ShortHours") + Text("SeparatorBlank");
        }
        if (spanLeft.Hours >= 1)
        {
            return Text("TimerPrefix") + Number(spanLeft.Hours)
                + Text("ShortHours") + Text("Separator") + Number(spanLeft.Minutes) + Text("ShortMinutes");
        }
        if (spanLeft.Minutes >= 1)
        {
            return Text("TimerPrefix") + Number(spanLeft.Minutes)
                + Text("ShortMinutes") + Text("Separator") + Number(spanLeft.Seconds) + Text("ShortSeconds");
        }
        return Text("TimerPrefix") + Number(spanLeft.Seconds) + Text("ShortSeconds");
    }

    private static string Text(string key) => Presentation.Localization.Get("General_" + key);

    private static string Number(int value, string format = "00") => value.ToString(format, CultureInfo.InvariantCulture);
}
