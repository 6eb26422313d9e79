using System.Globalization;

namespace Fernhallow;

/// <summary>Amounts of coins, gems and all else that is counted: plain digits, the same in every language.</summary>
public static class Numbers
{
    public static string Format(int number) => number.ToString(CultureInfo.InvariantCulture);
}
