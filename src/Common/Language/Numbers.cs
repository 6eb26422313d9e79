using System.Globalization;

namespace Fernhallow;

/// <summary>Formats the amounts of coins, gems and goods: as plain digits, the same in every language.</summary>
public static class Numbers
{
    public static string Format(int number) => number.ToString(CultureInfo.InvariantCulture);
}
