using System.Globalization;

namespace Fernhallow;

public static class InvariantText
{
    /// <summary>Formats a number with decimal digits. The result doesn't depend on the language of the system.</summary>
    public static string ToInvariant(this int number) => number.ToString(CultureInfo.InvariantCulture);
}
