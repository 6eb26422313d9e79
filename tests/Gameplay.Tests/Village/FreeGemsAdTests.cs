/*
 * Tests for the offers that pay for watched ads: gems, coins and the ads that end a rest. The
 * constructor starts a village one minute before the 6:00 renewal and adds an ad service, through
 * which a test can close an ad early or make it fail. Each test then drives a controller, lets
 * game time pass with Game.Run, and compares the wallet, the saved counters and the texts on the
 * buttons. Restarts and clock jumps show which values come back from the save and when they are
 * renewed.
 */
namespace Fernhallow.Tests;

public sealed class FreeGemsAdTests : VillageGame
{
    private readonly AdService _ads;

    public FreeGemsAdTests() : base("2026-05-01 05:59") => _ads = AddAds();

    private static FreeGemsADController Offer => FreeGemsADController.Instance;

    [Fact]
    public void Only_completed_ads_pay_gems_up_to_the_daily_number()
    {
        // Three ads in a row end without a reward: one is closed after 3 of its seconds, one is
        // unavailable, and one fails.
        Offer.WatchGemsAD();
        Game.Run(3);
        _ads.CloseButton.Click();
        Game.Run(8);
        _ads.IsUnavailable = true;
        Offer.WatchGemsAD();
        Game.Run(8);
        _ads.IsUnavailable = false;
        _ads.FailsNext = true;
        Offer.WatchGemsAD();
        Game.Run(8);
        // In spite of its name, remainingAds counts upwards with the ads that were paid for, so 0
        // means that none has been used up. The last value checks that the sound is on again after
        // the broken-off ads.
        Assert.Equal((0, 0, false), (Money.Gems, Offer.SavedData.remainingAds, Sounds.Muted));

        // Six requests come in three pairs, with no frame between the two of a pair. The totals
        // must still end at exactly 3.
        for (var i = 0; i < 3; i++)
        {
            Offer.WatchGemsAD();
            Offer.WatchGemsAD();
            Game.Run(8);
        }
        Assert.Equal((3, 3), (Money.Gems, Offer.SavedData.remainingAds));
        var button = Scenes.FindAll<FreeGemsButton>(includeInactive: true).Single();
        Assert.Equal(("Out of ads!", false), (button._RemainginAdsText.Text, button._Button.Interactable));
        Restart();
        Assert.Equal(3, Offer.SavedData.remainingAds);
    }

    [Fact]
    public void Coins_that_the_player_gets_for_an_ad_appear_in_the_counter_of_the_building_store()
    {
        Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        FreeCoinsADController.Instance.WatchFreeCoinsAD(false);
        Game.Run(10);
        // The expected amount is read from the game's own data, so the test still holds when the
        // reward is rebalanced. The wallet was empty before, which is why the balance and the
        // counter can be compared with the bare reward.
        var coins = Resources.Load<FreeCoinsData>("FreeCoinsData")!.CoinsToGive;
        Assert.Equal((coins, 1), (Money.Coins, FreeCoinsADController.Instance.SavedData.remainingAds));
        var counter = ParticleUISpot.GetSpotById("BuildingStoreTargetCoins").CurrencyUIReference!;
        Assert.Equal($"{coins}", counter.coinsText!.Text);
    }

    [Fact]
    public void In_a_large_village_ads_and_gems_give_as_many_coins_as_the_gem_store_shows()
    {
        Restart(killed: true, before: static () =>
        {
            NewGame.SkipTutorial();
            DisableGifts();
            SavedVillage.Write(SavedVillage.NeighbourCount);
        });
        AddAds();
        // An area costs 60 gems below, so 70 leaves exactly 10 to spare. An offer for 10 gems
        // brings no warning, while one for 11 would leave 59 and must bring it.
        Money.AddGems(70);
        var store = Show<GemStoreUI>(WindowIDs.GEM_STORE_WINDOW_ID);
        var gift = FreeCoinsADController.Instance.FreeCoinsData.CoinsToGive;
        var coins = Money.Coins;
        store.Owner.GetBelow<FreeCoinsButton>().Single().WatchFreeCoinsAD();
        Game.Run(8);
        Assert.InRange(Money.Coins, coins + gift, coins + 2 * gift - 1); // the neighbours sell goods meanwhile

        // the player has 10 gems too many for the next area
        GridController.Instance.GetGridAreaById("Area_05")!.MySaveData.UnlockingState = UnlockingState.LOCKED;
        var question = (ConfirmPurchaseUI)Menu.GetWindowByID(WindowIDs.CONFIRM_PURCHASE_WINDOW_ID)!;
        foreach (var offer in store.Owner.GetBelow<GemsToCoinsButton>())
        {
            Assert.Equal(Numbers.Format(offer.amountCoins), offer.coinsText.Text);
            offer.OnClickButton();
            Game.Run(0.6f);
            Assert.Equal(offer.amountGems > 10, question.MissingMoneyText.Text.Contains("costs 60 gems", StringComparison.Ordinal));
            Game.SaveScreenshot($"swap-{offer.amountGems}");
            // The balance is read right before the purchase, with no frame in between, so sales by
            // the neighbours can't blur the exact comparison.
            coins = Money.Coins;
            question.ConfirmPurchase();
            Assert.Equal(coins + offer.amountCoins, Money.Coins);
            // Returns the price, so that the next offer starts from 70 gems again and the limit of
            // 10 stays valid.
            Money.AddGems(offer.amountGems);
            Game.Run(0.6f);
        }
        Game.SaveScreenshot("gem-store-of-a-large-village");
    }

    [Fact]
    public void New_ads_come_at_6_am_and_6_pm()
    {
        (string Now, int Watched, string Next, string Text)[] day =
        [
            // the renewal at 6:00 is skipped, because it is only half a minute away
            ("2026-05-01 05:59:30", 4, "2026-05-02 06:00:00", "seen, new in 24 h"),
            ("2026-05-02 06:00:01", 0, "2026-05-02 18:00:00", "seen, new at 18:00"),
            ("2026-05-02 17:59:30", 4, "2026-05-02 18:00:00", "seen, new at 18:00"),
            ("2026-05-02 18:00:01", 0, "2026-05-03 06:00:00", "seen, new at 6:00"),
        ];
        // The rows build on each other, as each jump starts from the renewal date that the row
        // before has left behind. The counter is set to 4 before each jump: a 0 afterwards proves
        // a renewal, and a 4 proves that none took place.
        foreach (var (now, watched, next, text) in day)
        {
            Offer.SavedData.remainingAds = 4;
            Game.Clock.JumpTo(now);
            Game.Run(1);
            // The first 19 characters hold the date and the time down to the second, such as
            // "2026-05-02 06:00:00". The rest of the saved text is not compared.
            Assert.Equal((watched, next), (Offer.SavedData.remainingAds, Offer.SavedData.dateToRefreshAds[..19]));
            // The dates above belong to the gem offer, but these texts belong to a button for
            // coins, so both offers have to follow the same timetable.
            var coins = Scenes.FindAll<FreeCoinsButton>(includeInactive: true).First();
            Assert.Equal(("0 / 1", text), (coins._RemainginAdsText.Text, coins.RefillText.Text));
        }

        Offer.SavedData.remainingAds = 4;
        NTimeManager.OverwriteCurrentTime(TimeSpan.FromDays(3)); // setting the clock ahead renews the ads only once
        Game.Run(2);
        Assert.Equal(0, Offer.SavedData.remainingAds);
        // With the counter at 4 again, a second renewal during the next 5 seconds would show up as
        // 0.
        Offer.SavedData.remainingAds = 4;
        Game.Run(5);
        Assert.Equal(4, Offer.SavedData.remainingAds);

        NTimeManager.OverwriteCurrentTime(TimeSpan.Zero); // after the correction the player doesn't have to wait for days
        Game.Run(1);
        // A date kept from the clock that was three days ahead would be about 72 hours away or
        // more, far beyond the limit of 30 hours (108,000 seconds).
        Assert.InRange(Offer.RemainingTime, 1, 30 * 3600);
    }

    [Fact]
    public void Ads_for_ending_a_rest_are_renewed_one_by_one_or_all_at_once_after_a_long_absence()
    {
        var stock = RestRequestAdManager.Instance!;
        Assert.Equal((3, 4 * 3600), (stock.RestRequestAdSaveData.availableAds, stock.ColdownRestoreRestAd));
        // Five ads are taken from a stock of three. The surplus calls must not push the number
        // below 0, or the first returning ad would not bring it to 1.
        for (var i = 0; i < 5; i++) stock.ReduceAvailableRestRequestAd();
        Assert.False(stock.HasAvailableRestRequestAd());
        Game.Run(5); // the first ad returns at once, as its cooldown began long ago
        Assert.Equal(1, stock.RestRequestAdSaveData.availableAds);
        // Four hours after 5:59 is 9:59, so at 10:01 one more ad is due, but not yet the third.
        Game.Clock.JumpTo("2026-05-01 10:01");
        Game.Run(5);
        Assert.Equal(2, stock.RestRequestAdSaveData.availableAds);

        // another save was loaded while the game was minimised
        Game.Minimize(TimeSpan.FromMinutes(1), static () => SaveManager.SetPersistentVariable(
            "ADS", "RestRequestAdSaveData", new RestRequestAdSaveData
            {
                availableAds = 2, dateToRefreshAd = "2026-05-01 13:00:00", dateToRefreshAllAds = "2026-05-01 14:00:00",
                offeredBy = ["moss"]
            }));
        Assert.Equal((2, true), (stock.RestRequestAdSaveData.availableAds, stock.IsOfferedBy("moss")));

        // The loaded dates are 13:00 and 14:00, and it is only shortly after 10:00. Nothing is
        // renewed during the restart, so 2 - 1 = 1 has to come from the save.
        stock.ReduceAvailableRestRequestAd();
        Restart();
        Assert.Equal(1, RestRequestAdManager.Instance!.RestRequestAdSaveData.availableAds);
        // The next morning lies beyond the date for renewing all ads, so the stock is full again
        // after loading.
        Game.Clock.JumpTo("2026-05-02 10:01");
        Restart();
        Assert.Equal(3, RestRequestAdManager.Instance!.RestRequestAdSaveData.availableAds);
    }
}
