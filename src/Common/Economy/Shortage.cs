namespace Fernhallow;

/// <summary>Leads from a price that the player can't pay yet to the exchange, which says what is missing.</summary>
public static class Shortage
{
    private static readonly ResetAtRestart _reset = new(Clear);

    private static (CurrencyType Currency, int Price) _purchase;

    /// <summary>One line for whoever has come because of it; otherwise it is empty.</summary>
    internal static string MissingText => Describe(_purchase.Currency, _purchase.Price);

    /// <summary>How much the player lacks for a price, and what helps; empty when it can be paid.</summary>
    internal static string Describe(CurrencyType currency, int price)
    {
        var purse = CurrencyManager.Data;
        var left = price - (currency == CurrencyType.Gems ? purse.Gems : purse.Coins);
        var help = currency == CurrencyType.Gems ? "Confirm_Missing_Gems"
            : purse.Gems == 0 ? "Confirm_Missing_NoGems" : "Confirm_Missing_Coins";
        return left > 0 ? Localization.GetPlural(help, NumberText.Of(left)) : "";
    }

    internal static void OpenExchange(CurrencyType currency, int price)
    {
        _purchase = (currency, price);
        Zelt.AudioManager?.PlaySoundOneShotByName("NotEnough_SFX_UI");
        MenuController.Instance.ShowWindow(WindowIDs.GEM_STORE_WINDOW_ID, hideOtherWindows: true);
    }

    internal static void Clear() => _purchase = default;
}
