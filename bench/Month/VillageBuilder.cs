/*
 * Turns a simulated player's coins and gems into purchases by driving the game's own buttons and
 * windows. Each call of Spend looks at the village afresh and follows one of two paths: everyday
 * spending, or filling the whole village if the profile has an area policy. Both paths pick a
 * building with Next and end in Buy or Expand, which open a window, act in it and call the
 * supplied wait between steps. The fields keep only what must outlast a call: how long somebody
 * has been tired, and which village states were tested.
 */
namespace Fernhallow.Bench;

/// <summary>
/// Spends the money of a simulated player: first on the next building, then on upgrades that cost at most a quarter of its price. The
/// player also buys places to rest for tired neighbours, and sometimes clothes.
/// </summary>
internal sealed class VillageBuilder(PlayerProfile profile, PlayStatistics statistics, Action<float> wait)
{
    private readonly ClothesBuyer _clothesBuyer = new(profile, statistics, wait);
    /// <summary>
    /// Village states whose store was already checked, so that the check runs once for each pair of
    /// counts and not on each call.
    /// </summary>
    private readonly HashSet<(int Buildings, int Areas)> _tried = [];
    /// <summary>
    /// Number of successive everyday calls of Spend that found somebody tired without a place to
    /// rest. One call without such a neighbour sets it back to 0.
    /// </summary>
    private int _tired;

    private static CurrencyData Money => CurrencyManager.Data;
    private static MenuController Menu => MenuController.Instance;
    private static MainSceneController MainScene => MainSceneController.Instance!;

    private static BuildingStoreUI Store => (BuildingStoreUI)Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;

    /// <summary>Whether there is nothing left to buy for a player with this profile.</summary>
    internal bool IsDone => profile.AreaPurchases switch
    {
        null => false,
        AreaPolicy.None => BuildingStoreButton.HasNoPlot,
        _ => Store.IsSoldOut && GridAreas_StateController.Instance.GetNextAreaToUnlock() == null,
    };

    /// <summary>
    /// Tries an upgrade first, then a rest station, the next building and the next area, and takes
    /// only the first branch that applies. Clothes come after that, if no window is open.
    /// </summary>
    internal void Spend()
    {
        if (profile.AreaPurchases != null)
        {
            FillTheVillage();
            return;
        }
        // Buildings without a free place stay in the choice here. Buy then turns to the next area
        // instead.
        var next = Next(static b => b is not RestStationData);
        _tired = IsSomebodyTired() ? _tired + 1 : 0;
        var area = GridAreas_StateController.Instance.GetNextAreaToUnlock();
        // Without a building to save for, the price of an area that costs coins is the goal. If
        // there is none either, the goal is int.MaxValue, so the limit hardly restrains upgrades.
        // With a goal of 400, an upgrade may cost 100 and a rest station 200.
        var goal = next?.Price ?? (area is { Currency: CurrencyType.Coins } ? area.Cost : int.MaxValue);
        var limit = goal / 4;
        if (!BuildingStoreButton.HasNoPlot && Next(IsRefused) is { } refused) statistics.AddRefusedHouse(refused.ID);
        if (Scenes.Find<ResourceUpgradeButton>() is { _ButtonObject.Active: true } quick
            && ResourcesManager.Instance!.GetCheapestResourceToUpgrade() is { } good
            && ResourcesManager.Instance.GetResourceUpgradeCost(good.ResourceID) <= limit)
        {
            quick._ButtonObject.Button().Click();
            // The level is read after the click. Because the text ends with a digit, AddEvent
            // doesn't count it as something new.
            statistics.AddEvent($"{good.ResourceID} {good.CurrentLevel}");
        }
        else if (_tired > 15 && Next(static b => b is RestStationData) is { } bed && bed.Price <= limit * 2L) Buy(bed);
        else if (next != null) Buy(next);
        else if (area != null) Expand();
        if (profile.LikesClothes && !Menu.IsShowingAnyWindow()) _clothesBuyer.BuyClothes(goal);
    }

    /// <summary>
    /// Buys all buildings, upgrades and areas through the windows that players use. Throws an exception if the store offers something that
    /// can't be bought.
    /// </summary>
    private void FillTheVillage()
    {
        // This comes before the test of IsDone, so the finished village is checked too.
        if (_tried.Add((MainScene.PlacedBuildings.Count, GridAreas_StateController.Instance.UnlockedAreasCount))
            && StoreRules.Test(wait) is { Length: > 0 } fault) throw new InvalidOperationException(fault);
        if (IsDone || Menu.IsShowingAnyWindow()) return;
        // Only buildings that fit count here, rest stations included. Null therefore also means
        // that nothing for sale has room, which is the signal for WhenFull to expand.
        var next = Next(HasRoom);
        if (Scenes.Find<ResourceUpgradeButton>() is { _ButtonObject.Active: true } quick
            && ResourcesManager.Instance!.GetCheapestResourceToUpgrade() is { } good
            && ResourcesManager.Instance.GetResourceUpgradeCost(good.ResourceID) <= (next?.Price ?? int.MaxValue) / 4)
            quick._ButtonObject.Button().Click();
        else if (profile.AreaPurchases == AreaPolicy.AtOnce || (profile.AreaPurchases == AreaPolicy.WhenFull && next == null)) Expand();
        // Expand does nothing if the area is too expensive, so a building can still be bought in
        // the same call. An open window or another game state puts this off.
        if (next != null && !Menu.IsShowingAnyWindow() && GameStates.Current == GameState.Free) Buy(next);
    }

    /// <summary>Whether only a free place is missing: the player can pay for the building and doesn't own one of its kind.</summary>
    private static bool IsRefused(BuildingData kind) =>
        MainScene.GetPlacedBuildingsCountById(kind.ID) == 0 && Money.HasEnoughCoins(kind.Price) && !HasRoom(kind);

    private static bool HasRoom(BuildingData kind) =>
        PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(kind.Size, kind.ContentMask) != null;

    private static bool IsSomebodyTired() =>
        CharactersManager.Instance!.CharactersInScene.Exists(static n => n.State == CharacterState.NeedsRest)
        && !RequestsManager.Instance!.IsRestStationAvailable();

    /// <summary>The cheapest building that the store sells now.</summary>
    private static BuildingData? Next(Func<BuildingData, bool> isWanted) => AssetReferencesManager.Instance.GetAssetsByType<BuildingData>()
        .Where(static b => b is { HasBalance: true, Price: > 0 })
        .Where(static b => MainScene.GetPlacedBuildingsCountById(b.ID) < b.TimesCanBeBought)
        .Where(static b => b.NeededBuilding == null || MainScene.GetPlacedBuildingsCountById(b.NeededBuilding.ID) > 0)
        .Where(isWanted).MinBy(static b => b.Price);

    private void Buy(BuildingData kind)
    {
        if (!HasRoom(kind))
        {
            Expand();
            return;
        }
        // With a price of 500 and 420 coins, an exchange must bring at least 80. If it can't,
        // nothing is bought and a later call tries again.
        if (!Money.HasEnoughCoins(kind.Price) && !TrySwapGems(kind.Price - Money.Coins)) return;
        Scenes.Find<BuildingStoreButton>()!.OnClick();
        wait(1);
        if (!Menu.IsWindowShowing(Store.ID)) throw new InvalidOperationException($"The store doesn't open for {kind.ID}.");
        Store.ChangeTab(kind.BuildingType);
        wait(1);
        Store.BuyButtons.First(b => b.BuildingData == kind).TryBuyBuilding();
        wait(2);
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        statistics.AddEvent("builds " + kind.ID);
        wait(2);
    }

    /// <summary>Exchanges gems for the missing coins, if the player does such things and a single offer is enough.</summary>
    private bool TrySwapGems(int missing)
    {
        if (!profile.SwapsGems) return false;
        // Gems for the next area are held back: with 50 gems and an area for 30, an offer may cost
        // at most 20.
        var kept = GridAreas_StateController.Instance.GetNextAreaToUnlock() is { Currency: CurrencyType.Gems } area ? area.Cost : 0;
        // The search runs before the gem store is shown, so it includes inactive buttons. The
        // order makes the first match the one that costs the fewest gems.
        var offer = Scenes.FindAll<GemsToCoinsButton>(includeInactive: true).OrderBy(static o => o.amountGems)
            .FirstOrDefault(o => o.amountCoins >= missing && o.amountGems <= Money.Gems - kept);
        if (offer == null) return false;
        Menu.ShowWindow(WindowIDs.GEM_STORE_WINDOW_ID, hideOtherWindows: true);
        wait(1);
        offer.OnClickButton();
        wait(1);
        ((ConfirmPurchaseUI)Menu.GetWindowByID(WindowIDs.CONFIRM_PURCHASE_WINDOW_ID)!).ConfirmPurchase();
        wait(1);
        statistics.AddEvent($"exchanges {offer.amountGems} gems for {offer.amountCoins}");
        // Leaves the gem store before Buy goes on to open the building store.
        Menu.GoBack();
        wait(1);
        return true;
    }

    /// <summary>
    /// Returns quietly if no area is left or the money is short, so callers needn't check either.
    /// </summary>
    private void Expand()
    {
        if (GridAreas_StateController.Instance.GetNextAreaToUnlock() is not { } area) return;
        if (area.Currency == CurrencyType.Gems ? !Money.HasEnoughGems(area.Cost) : !Money.HasEnoughCoins(area.Cost)) return;
        var sign = (ExpandForestUI)Menu.ShowWindow(WindowIDs.EXPAND_FOREST_WINDOW_ID, hideOtherWindows: true)!;
        wait(1);
        sign.TryExpandForest();
        statistics.AddEvent("opens " + area.Id);
        wait(4);
    }
}
