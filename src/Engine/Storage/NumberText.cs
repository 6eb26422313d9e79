using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>Numbers and dates as they stand in saves: the same on every machine.</summary>
public static class NumberText
{
    /// <summary>The long form of dates, and that of the default culture.</summary>
    public const string DateForm = "yyyy-MM-dd HH:mm:ss.fffffff";

    /// <summary>The form of some records.</summary>
    public const string ShortDateForm = "MM/dd/yyyy HH:mm:ss";

    /// <summary>The culture of every thread: invariant, with dates in the long form.</summary>
    public static CultureInfo Culture { get; } = MakeCulture();

    /// <summary>From before the first scene on, texts of numbers and dates depend on no machine.</summary>
    public static void UseCulture() => CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = Culture;

    public static string Of(float number) => number.ToString("G7", CultureInfo.InvariantCulture);

    public static string Of(double number) => number.ToString("G15", CultureInfo.InvariantCulture);

    public static string Of(DateTime date) => date.ToString(DateForm, CultureInfo.InvariantCulture);

    public static string ShortOf(DateTime date) => date.ToString(ShortDateForm, CultureInfo.InvariantCulture);

    /// <summary>Reads both forms, and whatever else is plainly a date.</summary>
    public static bool TryReadDate(string text, out DateTime date) =>
        DateTime.TryParseExact(text, [DateForm, ShortDateForm], CultureInfo.InvariantCulture, DateTimeStyles.None, out date)
        || DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.None, out date);

    private static CultureInfo MakeCulture()
    {
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        culture.DateTimeFormat.ShortDatePattern = "yyyy-MM-dd";
        culture.DateTimeFormat.LongTimePattern = "HH:mm:ss.fffffff";
        return CultureInfo.ReadOnly(culture);
    }
}
