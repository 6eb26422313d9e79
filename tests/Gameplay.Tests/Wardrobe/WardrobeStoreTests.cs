/*
 * Checks the clothes store and the looks store by buying from them and by moving the game's clock.
 * The tests call the controllers directly and then compare the saves, the wallet, the inventories
 * and the reward events. Tests of timers start the offer's timer first, change the clock in
 * Restart's before action, and run the game for a second before they look at the new times.
 */
namespace Fernhallow.Tests;

public sealed class WardrobeStoreTests : VillageGame
{
    private static StoreClothesController Store => StoreClothesController.Instance;
    private static LooksStoreController LooksStore => LooksStoreController.Instance;

    [Fact]
    public void The_offer_changes_twice_a_day_even_if_the_game_is_closed()
    {
        var first = Store.TempClothesStoreSaveData.clothesIDs;
        Assert.Equal(["stripes", "knit", "shorts", "denim", "flower", "kerchief"], first);
        Store.InitClotheStoreTimerFirstTime();
        // The offers end at 06:00 and at 15:00. Four hours of closed game carry the clock past
        // 15:00, so the second offer has to run until 06:00 on the next day.
        Assert.Equal(new DateTime(2026, 5, 1, 15, 0, 0), Store.ClothesStoreRefreshTime());
        Restart(before: () => Game.Clock.Advance(TimeSpan.FromHours(4)));
        Game.Run(1);
        var second = Store.TempClothesStoreSaveData;
        Assert.Equal((6, 0), (second.clothesIDs.Distinct().Count(), second.clothesIDs.Intersect(first).Count()));
        Assert.Equal(new DateTime(2026, 5, 2, 6, 0, 0), second.timerEndDateTime);
    }

    [Fact]
    public void Offers_and_boxes_are_not_blocked_after_a_wrong_clock_is_corrected()
    {
        AddAds();
        Game.Clock.JumpTo("2027-05-01 12:00");
        Store.InitClotheStoreTimerFirstTime();
        Store.BuyClotheBox(Store.ClotheBoxesDataDict[StoreClothesController._ClothesBoxByADKey], noCost: false, amount: 1);
        // Waits until the ad box has its timer, which is then based on the year 2027. If the saved
        // times were kept after the restart, box and offer would stay blocked for about a year.
        Game.RunUntil(Store.IsClotheBoxByAdTimerActive);
        Restart(before: () => Game.Clock.JumpTo("2026-05-01 12:00"));
        Game.Run(1);
        Assert.Equal(new DateTime(2026, 5, 1, 15, 0, 0), Store.ClothesStoreRefreshTime());
        Assert.True(Store.IsClotheBoxByAdTimerActive());
        Assert.InRange(Store.ClotheBoxByAdTimerEndTime(), new DateTime(2026, 5, 1, 12, 0, 0), new DateTime(2026, 5, 2, 12, 0, 0));
    }

    [Fact]
    public void The_player_gets_as_many_clothes_as_the_player_has_paid_for()
    {
        Money.Coins = 20_000;
        var clothes = ClothesInventoryController.Instance;
        var item = clothes.GetClothesByID("stripes")!;
        // Asks for three copies, yet one price is taken and one copy arrives: payment and delivery
        // have to agree.
        Store.BuyClothes(item, 3);
        Assert.Equal((20_000 - item.Price, 1), (Money.Coins, clothes.GetInventoryAmountByID("stripes")));

        List<string> wonIds = [];
        StoreClothesController.OnClothesRewarded += items => wonIds.AddRange(items.Select(static c => c.ClothesID));
        var box = Store.ClotheBoxesDataDict["ClotheBoxCoins"];
        Assert.True(Store.CanBuyClotheBox(box, noCost: false));
        Store.BuyClotheBox(box, noCost: false, amount: 2);
        // Two copies of a single piece are expected. If the box happens to give stripes, the
        // inventory holds 3 with the copy bought above, so that one is subtracted.
        Assert.Equal(2, clothes.GetInventoryAmountByID(Assert.Single(wonIds)) - (wonIds[0] == "stripes" ? 1 : 0));

        var looks = 0;
        LooksStoreController.OnAccesoryRewarded += given => looks += given.Count;
        LooksStoreController.OnHairColorRewarded += given => looks += given.Count;
        LooksStoreController.OnHairStyleRewarded += given => looks += given.Count;
        // Enough for exactly 60 boxes at 5000 coins each, so that a balance of 0 at the end proves
        // the total charged.
        Money.Coins = 60 * 5000;
        for (var n = 1; n <= 60; n++) // far more boxes than there are colours and styles
        {
            LooksStore.BuyLooksBox(LooksStore.LooksBoxesDataDict["LooksBoxCoins"], noCost: false, amount: 1);
            Assert.Equal(n, looks);
        }
        Assert.Equal(0, Money.Coins);
        Assert.False(LooksStore.CanBuyLooksBox(LooksStore.LooksBoxesDataDict["LooksBoxCoins"], noCost: false));
    }

    [Fact]
    public void Clothes_that_the_player_can_only_get_as_presents_are_neither_sold_nor_owned_at_the_start()
    {
        var sold = Store.ClotheBoxesDataDict.Values.SelectMany(static b => b.Clothes).Concat(Store.ClotheStoreData.AllClothes)
            .Concat(LooksStore.LooksBoxesDataDict.Values.SelectMany(static b => b.Accesories)).Select(static c => c.ClothesID);
        var owned = ClothesInventoryController.Instance.SavedData.Inventory.Select(static c => c.ClothesID);
        string[] reachable = [.. sold, .. owned];
        // Makes sure that the list was really filled, as the check for presents below would also
        // pass on an empty one.
        Assert.Superset(new HashSet<string> { "leaf", "mantle", "rainbow" }, reachable.ToHashSet());
        Assert.Empty(reachable.Intersect(["patchwork", "nightcap", "hive"]));
    }

    [Fact]
    public void Saved_boxes_keep_their_order_and_later_changes_do_not_affect_them()
    {
        var boxes = Store.TempClotheBoxesSaveData;
        var before = boxes.clotheBoxDataList.ToArray();
        // Sends the entries through the getter and the setter of the dictionary. This must keep
        // their order and must not share them: the 99 written to an old entry may not turn up in
        // the new one.
        boxes.ClotheBoxDataDict = boxes.ClotheBoxDataDict;
        before[0].remainingClaims = 99;
        Assert.Equal(before.Select(static b => b.Key), boxes.clotheBoxDataList.Select(static b => b.Key));
        Assert.NotEqual(99, boxes.ClotheBoxDataDict[before[0].Key].remainingClaims);
    }
}
