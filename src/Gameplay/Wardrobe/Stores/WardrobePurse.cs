namespace Fernhallow;

/// <summary>Payments in both stores.</summary>
internal static class WardrobePurse
{
    private static CurrencyData Money => CurrencyManager.Data;

    /// <summary>Whether the player can pay the price. Null if the currency can't be used for payments.</summary>
    internal static bool? CanAfford(CurrencyType currency, int price) => currency switch
    {
        CurrencyType.Coins => Money.HasEnoughCoins(price),
        CurrencyType.Gems => Money.HasEnoughGems(price),
        _ => null,
    };

    internal static bool CanPay(CurrencyType currency, int price, string id)
    {
        var canAfford = CanAfford(currency, price);
        if (canAfford == null) Log.Error("Unhandled currency type for: " + id);
        return canAfford ?? false;
    }

    /// <summary>
    /// Takes the price and gives the item in one step. So the player can't lose the money without getting the item, even if the game ends
    /// suddenly.
    /// </summary>
    internal static bool Buy(CurrencyType currency, int price, Action take)
    {
        switch (CanAfford(currency, price))
        {
            case null:
                Log.Error("Currency type not found");
                return false;
            case false:
                Log.Info(currency == CurrencyType.Gems ? "Not enough gems" : "Not enough coins");
                return false;
        }
        if (currency == CurrencyType.Gems) Money.SetPriceGemsInQueue(-price);
        else Money.SetPriceCoinsInQueue(-price);
        take();
        Money.ConsumePriceInQueue();
        return true;
    }

    internal static bool CanPay(StoreBoxData box, bool noCost, string complaint)
    {
        if (noCost) return true;
        if (box.CurrencyType == CurrencyType.Ad) return Zelt.Ads?.IsAdAvaible() ?? false;
        var canAfford = CanAfford(box.CurrencyType, box.Price);
        if (canAfford == null) Log.Error(complaint);
        return canAfford ?? false;
    }

    /// <summary>Takes the price of a box or shows an ad, and then gives the content.</summary>
    /// <param name="claim">Called in place of <paramref name="give"/> when the player has watched an ad to its end.</param>
    internal static void Pay(StoreBoxData box, bool noCost, Action claim, Action give)
    {
        Log.Info(("SendClaimClothingLootboxAnalytic, id: " + box.Id).SetColor("magenta"));
        ZVAnalyticsAdapter.SendEvent("ClaimClothingLootbox", "clothebox_id", box.Id);
        switch (box.CurrencyType)
        {
            case CurrencyType.None:
                Log.Error("Currency type not found");
                return;
            case var _ when noCost:
                break;
            case CurrencyType.Ad:
                Zelt.Ads?.ShowVideoAd((_, isCompleted) =>
                {
                    if (isCompleted) claim();
                }, PlacementKeys.StoreFreeClothesAD);
                return;
            case CurrencyType.Coins:
                Money.AddCoins(-box.Price);
                break;
            case CurrencyType.Gems:
                Money.AddGems(-box.Price);
                break;
        }
        give();
    }

    /// <summary>
    /// Opens the window in which the item comes out of its box. Afterwards the player returns to the store or to the wardrobe.
    /// </summary>
    internal static void Reveal()
    {
        if (Scenes.The<MenuController>() is not { } menu) return;
        if (menu.GetWindowByID(WindowIDs.SUITCASE_BFD_WINDOW_ID) is not SuitcaseBFDUI window) return;
        if (menu.MenuSystem.IsShowingWindow(window))
        {
            window.OpenNext();
            return;
        }
        Scenes.Find<LooksStoreUI>()?.Leave(comesBack: true);
        string[] places = [WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, WindowIDs.CLOTHES_SUITCASE_WINDOW_ID];
        var place = FeatureTutorials.IsClothingTutorialActive ? null : Array.Find(places, menu.IsWindowShowing);
        menu.ShowWindow(window, hideOtherWindows: true);
        if (place != null) menu.AddWindowAtQueueStart(place);
    }
}
