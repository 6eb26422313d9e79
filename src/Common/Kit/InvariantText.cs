using System.Globalization;

namespace Fernhallow;

public static class InvariantText
{
    /// <summary>Decimal digits, the same on every machine.</summary>
    public static string ToInvariant(this int number) => number.ToString(CultureInfo.InvariantCulture);
}
