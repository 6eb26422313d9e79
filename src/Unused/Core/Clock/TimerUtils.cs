using System.Globalization;

namespace Fernhallow;

/// <summary>Compares dates with the game's clock, and formats countdowns.</summary>
public static class TimerUtils
{
    /// <param name="format">Key of a localised number format, or an empty text for plain numbers.</param>
    public static string GetRaminingTimeForSpan(TimeSpan spanLeft, string format = "")
    {
        if (spanLeft < TimeSpan.FromSeconds(1)) return "";
        if (spanLeft.Days >= 1)
        {
            return Text("General_TimerPrefix") + Number(spanLeft.Days) + Text("General_ShortDays") + Text("General_SeparatorJapan")
                + Number(spanLeft.Hours) + Text("General_ShortHours") + Text("General_SeparatorBlank");
        }
        return spanLeft.Hours >= 1
            ? Text("General_TimerPrefix") + Number(spanLeft.Hours)
            + Text("General_ShortHours") + Text("General_Separator") + Number(spanLeft.Minutes) + Text("General_ShortMinutes")
            : Text("General_TimerPrefix") + Number(spanLeft.Minutes)
            + Text("General_ShortMinutes") + Text("General_Separator") + Number(spanLeft.Seconds) + Text("General_ShortSeconds");

        string Number(int value) => value.ToString(format.Length == 0 ? "0" : Localization.Get(format), CultureInfo.InvariantCulture);
    }

    public static bool TimeHasPassed(DateTime targetTime) => targetTime <= NTimeManager.CurrentTime;

    public static TimeSpan TimeUntil(DateTime targetTime) => targetTime - NTimeManager.CurrentTime;

    /// <summary>Share of the interval that has already passed, in percent. The name of the method is misleading.</summary>
    public static double GetPercentageRemainingTime(DateTime startDate, DateTime endDate) =>
        endDate == startDate ? 100 : (NTimeManager.CurrentTime - startDate) / (endDate - startDate) * 100;

    private static string Text(string key) => Localization.Get(key);
}
