using System.Globalization;

namespace Fernhallow;

internal static class WardrobePrices
{
    /// <summary>
    /// Returns the currency of a table row, which contains the exact name or the number of a <see cref="CurrencyType"/>. Any other value is
    /// logged and gives <see cref="CurrencyType.None"/>. The item can't be sold then.
    /// </summary>
    internal static CurrencyType CurrencyOf(string id, WardrobeDataDefinition row, string complaint)
    {
        var isNumber = int.TryParse(row.Currency, NumberStyles.None, CultureInfo.InvariantCulture, out var number);
        var currency = isNumber && Enum.IsDefined((CurrencyType)number) ? (CurrencyType)number
            : Enum.GetNames<CurrencyType>().Contains(row.Currency) ? Enum.Parse<CurrencyType>(row.Currency)
            : CurrencyType.None;
        if (currency == CurrencyType.None)
            Log.Info($"{complaint}{id}, currencyString: {row.Currency}, index: {row.Index}, rarity: {row.Rarity}");
        return currency;
    }
}
