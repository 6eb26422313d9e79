namespace Fernhallow.Bench;

/// <summary>
/// Buys clothes for a simulated player. Every few minutes, the player visits the stores and buys the cheapest new piece that isn't too
/// expensive.
/// </summary>
internal sealed class ClothesBuyer(PlayerProfile profile, PlayStatistics statistics, Action<float> wait)
{
    private static readonly TimeSpan _between = TimeSpan.FromMinutes(8);

    private DateTime _next;

    private static DateTime Now => Time.Device.GetLocalNow().DateTime;

    /// <param name="goal">Price of the next building.</param>
    internal void BuyClothes(int goal)
    {
        if (Now < _next) return;
        _next = Now + _between;
        var offers = OpenStore(BuildingIds.ClothesStore).Concat(OpenStore(BuildingIds.StyleStore)).ToArray();
        // The player keeps 60 gems until the area that costs gems is bought.
        var gems = CurrencyManager.Data.Gems - (GridAreas_StateController.Instance.UnlockedAreasCount < 5 ? 60 : 0);
        var coins = Math.Min(goal * profile.ClothesPriceShare, CurrencyManager.Data.Coins);
        var chosen = offers.Where(o => o.Price > 0 && o.Price <= (o.IsInGems ? gems : coins)).OrderBy(static o => o.IsInGems)
            .ThenBy(static o => o.Price).FirstOrDefault();
        if (chosen != null)
        {
            chosen.Buy();
            statistics.AddEvent(PlayStatistics.WearsPrefix + chosen.Name);
            wait(2);
        }
        ReturnToVillage();
    }

    /// <summary>
    /// Closes all windows. After a purchase, the wardrobe is open behind the store, so a single step back may not be enough.
    /// </summary>
    private void ReturnToVillage()
    {
        while (MenuController.Instance.IsShowingAnyWindow())
        {
            MenuController.Instance.GoBack();
            wait(1);
        }
    }

    /// <summary>Opens a store, and returns its offers without the pieces that the player owns already.</summary>
    private IReadOnlyList<Offer> OpenStore(string store)
    {
        ReturnToVillage();
        if (!MainSceneController.Instance!.GetPlacedBuildingById(store, out var building)) return [];
        building!.OnSelected();
        wait(2);
        if (!MenuController.Instance.IsShowingAnyWindow()) return []; // the store is still being built
        var (clothes, looks) = (StoreClothesController.Instance, LooksStoreController.Instance);
        if (profile.WatchesAds)
        {
            if (store == BuildingIds.ClothesStore)
                Open(clothes, StoreClothesController._ClothesBoxByADKey, clothes.ClotheBoxesDataDict, clothes.BuyClotheBox);
            else Open(looks, LooksStoreController.LooksBoxByADKey, looks.LooksBoxesDataDict, looks.BuyLooksBox);
        }
        var (wardrobe, likeness) = (ClothesInventoryController.Instance, LooksInventoryController.Instance);
        var shelf = looks.TempLooksStoreSaveData;
        var pieces = store == BuildingIds.ClothesStore ? clothes.TempClothesStoreSaveData.clothesIDs : shelf.accesoriesIDs;
        var offers = pieces.Where(id => wardrobe.GetInventoryAmountByID(id) == 0)
            .Select(wardrobe.GetClothesByID).OfType<StoreClotheItemData>()
            .Select(p => new Offer(p.ClothesID, p.CurrencyType, p.Price, () => clothes.BuyClothes(p, 1)));
        if (store == BuildingIds.ClothesStore) return [.. offers];
        var styles = shelf.hairStylesIDs.Where(id => !likeness.IsHairStyleInInventory(id)).Select(likeness.GetHairStyleByID);
        var colors = shelf.hairColorsIDs.Where(id => !likeness.IsHairColorInInventory(id)).Select(likeness.GetHairColorByID);
        return [.. offers, .. styles.Concat<AvatarLookData?>(colors).OfType<AvatarLookData>()
            .Select(l => new Offer(l.ID, l.CurrencyType, l.Price, () => looks.BuyLook(l, isHairStyle: l is AvatarHairStyleData)))];
    }

    /// <summary>Opens the box that the player gets for watching an ad.</summary>
    private void Open<TBox>(WardrobeStore store, string key, IReadOnlyDictionary<string, TBox> boxes, Action<TBox, bool, int> buy)
    {
        if (store.TotalRemainingClaims == 0) return;
        buy(boxes[key], false, 1);
        statistics.AddEvent("watches an ad for " + key);
        AdViewer.WatchToEnd(wait);
    }

    private sealed record Offer(string Name, CurrencyType Currency, int Price, Action Buy)
    {
        internal bool IsInGems => Currency == CurrencyType.Gems;
    }
}
