namespace Fernhallow;

/// <summary>
/// Opens the window for exchanging gems for coins when the player can't pay a price. The class also describes how much is missing.
/// </summary>
public static class Shortage
{
    private static readonly ResetAtRestart _reset = new(Clear);

    private static (CurrencyType Currency, int Price) _purchase;

    /// <summary>
    /// Describes how much is missing for the purchase that opened the window. Empty if the player has opened the window without a purchase.
    /// </summary>
    internal static string MissingText => Describe(_purchase.Currency, _purchase.Price);

    /// <summary>Describes how much the player lacks for a price, and how to get the rest. Empty if the player can pay.</summary>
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
