using System.Globalization;

namespace Fernhallow;

internal static class WardrobePrices
{
    /// <summary>
    /// The currency of a row: a member's exact name or its number, nothing else. Without one the thing can't be sold, and the log says
    /// so.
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
