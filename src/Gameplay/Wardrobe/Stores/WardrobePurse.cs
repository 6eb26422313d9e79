namespace Fernhallow;

/// <summary>How both stores take money.</summary>
internal static class WardrobePurse
{
    private static CurrencyData Money => CurrencyManager.Data;

    /// <summary>Null for a currency in which nobody pays.</summary>
    internal static bool? CanAfford(CurrencyType currency, int price) => currency switch
    {
        CurrencyType.Coins => Money.HasEnoughCoins(price),
        CurrencyType.Gems => Money.HasEnoughGems(price),
        _ => null,
    };

    internal static bool CanPay(CurrencyType currency, int price, string id)
    {
        var covers = CanAfford(currency, price);
        if (covers == null) Log.Error("Unhandled currency type for: " + id);
        return covers ?? false;
    }

    /// <summary>Pays for a thing and hands it over in between, so that an end of the game never takes only the money.</summary>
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
        var covers = CanAfford(box.CurrencyType, box.Price);
        if (covers == null) Log.Error(complaint);
        return covers ?? false;
    }

    /// <summary>Takes the price of a box, or shows the film; then the player gets what is in it.</summary>
    /// <param name="claim">Instead of <paramref name="give"/>, after a film that was watched to its end.</param>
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

    /// <summary>Opens the window in which the piece comes out of its box. Who bought it in a store or in the wardrobe comes back there.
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
