using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>Converts numbers and dates to the text form of save files, which is the same on every machine.</summary>
public static class NumberText
{
    /// <summary>Long format for dates, which <see cref="Culture"/> uses, too.</summary>
    public const string DateForm = "yyyy-MM-dd HH:mm:ss.fffffff";

    /// <summary>Short format for dates, which some records use.</summary>
    public const string ShortDateForm = "MM/dd/yyyy HH:mm:ss";

    /// <summary>Culture of all threads: the invariant culture with dates in the long format.</summary>
    public static CultureInfo Culture { get; } = MakeCulture();

    /// <summary>
    /// Sets <see cref="Culture"/> for all threads, so that texts of numbers and dates don't depend on the machine. Call this before the
    /// first scene is loaded.
    /// </summary>
    public static void UseCulture() => CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = Culture;

    public static string Of(float number) => number.ToString("G7", CultureInfo.InvariantCulture);

    public static string Of(double number) => number.ToString("G15", CultureInfo.InvariantCulture);

    public static string Of(DateTime date) => date.ToString(DateForm, CultureInfo.InvariantCulture);

    public static string ShortOf(DateTime date) => date.ToString(ShortDateForm, CultureInfo.InvariantCulture);

    /// <summary>Reads a date in the long format, the short one, or any other that .NET recognises.</summary>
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
