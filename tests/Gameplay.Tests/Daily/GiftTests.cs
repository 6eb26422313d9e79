/*
 * Checks the daily gifts and the jar that fills with coins while the player is away. Most tests
 * write the saved gift data, restart with RestartAfter so that the game reads it at a new time,
 * and compare the player's money before and after a claim. The expected sums come from the game's
 * own balance data through FirstGift and CoinsInJarAfter, so they stay right when the balance
 * changes. Ads are added after the restart and decide whether a gift or the jar pays double.
 */
namespace Fernhallow.Tests;

public sealed class GiftTests : VillageGame
{
    private static SnuvelDailyRewardManager Gifts => SnuvelDailyRewardManager.Instance;

    private static SafeBoxManager Jar => SafeBoxManager.Instance!;

    private static DailyRewardData Data => Resources.Load<DailyRewardData>(DailyRewardData.Path)!;

    /// <summary>The gifts of a week in their order.</summary>
    private static DailyReward[] Week => [.. Data.DaysRewards.Select(static d => d.Reward)];

    /// <summary>Coins of the first gift in a village without neighbours.</summary>
    private static int FirstGift => Data.CoinsByNeighbours[0] * Week[0].MinAmount;

    /// <summary>Coins in the jar after a number of hours, in a village without neighbours.</summary>
    private static int CoinsInJarAfter(double hours)
    {
        var row = Jar._SafeBoxData.GetBalancePerCharacters(0);
        // The integer division counts only full periods, and the row limits the total. With 5
        // coins per 600 seconds, half an hour gives 1800 / 600 = 3 periods and 15 coins; 1799
        // seconds would give 10.
        return Math.Min((int)(hours * 3600) / row.secondsForPeriod * row.coinsToGivePerPeriod, row.maxCoinsToGive);
    }

    private void RestartAfter(double hours)
    {
        // Zero hours is a plain restart, and a negative number sets the clock back.
        Restart(before: () => Game.Clock.Advance(TimeSpan.FromHours(hours)));
        Game.Run(2);
    }

    [Fact]
    public void Each_gift_is_given_once_and_waits_while_the_player_is_away()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        RestartAfter(0);
        Game.Tap(new Vector2(960, 700)); // the player taps the village, so the window with the gift has to wait
        Game.Run(2);
        Assert.False(Menu.IsShowingAnyWindow());
        Game.Run(1.2f);
        Assert.True(Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID));
        // The expected sum is fixed before both claims, so the second one must pay nothing.
        var (expected, week) = (Money.Coins + FirstGift, Week);
        Gifts.ClaimDailyReward("");
        Gifts.ClaimDailyReward("");
        Assert.Equal(expected, Money.Coins);
        Assert.Equal(new DateTime(2026, 5, 2, 6, 0, 0), Gifts.EndTime);
        Game.Run(7);
        Assert.False(Menu.IsShowingAnyWindow());

        RestartAfter(12); // at midnight there is no new gift yet
        Assert.True(Gifts.HasClaimedDailyReward);
        RestartAfter(24 * 5 + 8); // the player was away for days and still gets the gift of the second day
        Assert.Equal((1, false), (Gifts.GetDailyRewardsSaveData().CurrentDay, Gifts.HasClaimedDailyReward));
        var gems = Money.Gems;
        var clothes = 0;
        // Claims the gifts with the indexes 1 to 6 and then 0, because 7 % 7 is 0. This is each
        // gift of the week once, and it shows that the week starts again after its last day.
        for (var day = 1; day < 8; day++)
        {
            Assert.Equal(day % 7, Gifts.GetDailyRewardsSaveData().CurrentDay);
            StoreClothesController.OnClothesRewarded += received => clothes += received.Count;
            Gifts.ClaimDailyReward("");
            // Counts the clothes among the gifts claimed in this loop so far, so a missing or
            // additional piece shows on the day it happens.
            Assert.Equal(Enumerable.Range(1, day).Count(d => week[d % 7].type == TaskRewardType.Item), clothes);
            RestartAfter(24);
        }
        Assert.Equal(gems + week.Where(static r => r.type == TaskRewardType.Gems).Sum(static r => r.MinAmount), Money.Gems);
    }

    [Fact]
    public void Large_villages_get_larger_gifts_and_a_tap_for_the_menu_button_leaves_them_open()
    {
        // The last day of the week is claimed and its date has passed, so the restart moves on to
        // the first gift of a new week.
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData
        { CurrentDay = 6, HasClaimedToday = true, NextDailyRewardRefreshDate = "04/30/2026 06:00:00" });
        // With every character of the database in the village, the highest amount of coins
        // applies, which is the last entry of CoinsByNeighbours.
        foreach (var neighbour in CharactersManager.Instance!.Database.Characters)
        {
            CharactersManager.Instance.SavedData.AddCharacter(new ForestCharacter(neighbour.ID, neighbour.ID, "")
            { CurrentCharacterState = (int)CharacterState.OnCooldown });
        }
        RestartAfter(1);
        var window = Show<DailyRewardUI>(WindowIDs.DAILY_REWARD_WINDOW_ID);
        var coins = Money.Coins;
        var tomorrow = window._RewardContainers[1].Gift.Transform;
        Game.Tap(tomorrow.ToScreen(tomorrow.Bounds.Center));
        Game.Run(1);
        // Tomorrow's gift can't be claimed, but it answers the tap by tilting.
        Assert.NotEqual(0, tomorrow.Angle);
        Game.SaveScreenshot("rattled");
        var menu = InGameUIController.Instance.MenuButton!.Owner.Transform;
        var menuAt = menu.ToScreen(menu.Bounds.Center);
        Game.Tap(menuAt); // the window has opened by itself, and the player didn't expect it
        Game.Run(1);
        Assert.True(window.IsCanvasActive);
        window._RewardContainers[0].Buttons[0].Button().Click();
        Assert.Equal(coins + Data.CoinsByNeighbours[^1] * Week[0].MinAmount, Money.Coins);
        var cross = Scenes.FindAll<Button>().First(b => b.Owner.GetAbove<MenuWindow>() == window && b.Owner.Name == "Close")
            .Owner.Transform;
        var at = cross.ToScreen(cross.Bounds.Center);
        // The mouse moves one pixel every 0.2 seconds, from 60 pixels to the left of the button up
        // to 1 pixel, which takes 12 seconds. After that it rests, and the window may close by
        // itself.
        for (var pixels = 0; pixels < 60; pixels++)
        {
            Touches.Hover(at + new Vector2(pixels - 60, 0));
            Game.Run(0.2f);
        }
        Assert.True(Menu.IsShowingAnyWindow()); // the window stays open while the mouse moves towards the close button
        Game.RunUntil(() => !Menu.IsShowingAnyWindow());
        Game.Tap(menuAt); // too soon after the window has closed by itself
        Game.Run(1);
        Assert.False(Menu.IsShowingAnyWindow());
        Game.Tap(menuAt);
        Game.Run(1);
        Assert.True(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void A_gift_that_is_claimed_during_an_ad_is_not_given_again_after_the_ad()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        RestartAfter(1);
        AddAds();
        var (coins, jar) = (Money.Coins, Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID));
        // The ad starts first and the plain claim comes while it runs. When the ad ends, the gift
        // is already taken, so it counts once in the sum below. The jar then goes through the same
        // order.
        Gifts.ClaimDoubleReward("");
        Gifts.ClaimDailyReward("");
        Game.Run(10);
        jar.OnClickDuplicate();
        jar.OnClickClaim();
        Game.Run(10);
        Assert.Equal(coins + FirstGift + CoinsInJarAfter(1), Money.Coins);
    }

    [Fact]
    public void An_ad_doubles_the_coins_of_the_jar_and_the_clothes_in_the_hatbox()
    {
        var hatbox = Array.FindIndex(Week, static r => r.type == TaskRewardType.Item);
        // The day is set to the first gift with clothes and isn't claimed yet, so this gift waits
        // after the restart.
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData",
            new DailyRewardSaveData { CurrentDay = hatbox, NextDailyRewardRefreshDate = "04/30/2026 06:00:00" });
        RestartAfter(1);
        AddAds();
        var coins = Money.Coins;
        Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID).OnClickDuplicate();
        Game.Run(10);
        Assert.Equal(coins + 2 * CoinsInJarAfter(1), Money.Coins);
        var wardrobe = ClothesInventoryController.Instance;
        var all = StoreClothesController.Instance.ClotheBoxesDataDict["GiftBox"].Clothes;
        // The player gets every other piece of the box, so the missing common one is the piece to
        // expect. Two copies of it prove that the ad doubled the same piece and didn't add a
        // different one.
        var missing = all.Last(static c => c.Rarity.RarityType == Rarity.Common);
        foreach (var piece in all.Except([missing])) wardrobe.AddClothesToInventory(piece.ClothesID, 1, NewClothes: false);
        Gifts.ClaimDoubleReward("");
        Game.Run(12);
        Assert.Equal("x2", ((SuitcaseBFDUI)Menu.MenuSystem.CurrentWindow!).Copies.Text);
        Assert.Equal(2, wardrobe.GetInventoryAmountByID(missing.ClothesID));
    }

    [Fact]
    public void A_saved_day_beyond_the_end_of_the_week_becomes_the_first_day()
    {
        // Day 9 fits into the ten saved rewards but not into a week of seven days, so the length
        // of the saved list alone doesn't reveal that it is out of range.
        var saved = new DailyRewardSaveData
        {
            CurrentDay = 9, NextDailyRewardRefreshDate = "04/30/2026 06:00:00",
            RewardsForTheWeek = [.. new DailyRewardStructSaveManager[10]],
        };
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", saved);
        RestartAfter(0);
        var window = Show<DailyRewardUI>(WindowIDs.DAILY_REWARD_WINDOW_ID);
        var expected = Money.Coins + FirstGift;
        window._RewardContainers[0].Buttons[0].Button().Click();
        Assert.Equal(expected, Money.Coins);
    }

    [Fact]
    public void The_jar_fills_between_two_sessions_and_ignores_a_clock_that_was_set_back()
    {
        var coins = Money.Coins;
        RestartAfter(0.5);
        Assert.Equal(CoinsInJarAfter(0.5), Jar.CoinsToGive);
        RestartAfter(-20);
        Assert.Equal(CoinsInJarAfter(0.5), Jar.CoinsToGive); // coins that were not taken are still in the jar
        RestartAfter(48);
        Assert.Equal(CoinsInJarAfter(48), Jar.CoinsToGive);
        var window = Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID);
        window.OnClickClaim();
        // The second click finds an empty jar and must not pay again.
        window.OnClickClaim();
        Assert.Equal((coins + CoinsInJarAfter(48), 0), (Money.Coins, Jar.CoinsToGive));
    }

    [Fact]
    public void After_a_kill_or_standby_the_jar_counts_only_the_time_away()
    {
        // 120 rounds of three steps with 20 seconds each are two hours of play.
        for (var minutes = 0; minutes < 120; minutes++)
        {
            for (var i = 0; i < 3; i++) Game.Step(20);
        }
        // Saves at the end of the two hours, so the time away is counted from here and not from
        // the start of the session.
        SaveManager.Serialize();
        Restart(killed: true);
        Game.Run(2);
        Assert.InRange(Jar.CoinsToGive, 0, CoinsInJarAfter(0.1)); // the game ran for two hours; that time doesn't count

        Game.Clock.Advance(TimeSpan.FromMinutes(30)); // the computer was in standby with the game open
        Game.Run(25);
        // The clock jumped by 30 minutes while the game stayed open. The upper limit of 36 minutes
        // leaves room for the seconds that ran around it.
        Assert.InRange(Jar.CoinsToGive, CoinsInJarAfter(0.5), CoinsInJarAfter(0.6));
        Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID).OnClickClaim();
        Assert.Equal(0, Jar.CoinsToGive);
    }

    [Fact]
    public void The_text_about_the_next_gift_shows_the_remaining_time()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        RestartAfter(13); // past midnight, but before the time of the next gift
        Gifts.ClaimDailyReward("");
        Game.Run(5);
        var window = Show<DailyRewardUI>(WindowIDs.DAILY_REWARD_WINDOW_ID);
        // More than 28 hours remain, so a gift claimed between midnight and six isn't followed by
        // another at six the same morning. Five hours later 23 hours are left.
        Assert.Equal(Localization.GetFormat("Gifts_Next", "1d 4h"), window.MessageText.Text);
        Game.Clock.Advance(TimeSpan.FromHours(5));
        Game.Run(2);
        Assert.Contains(" 23h", window.MessageText.Text, StringComparison.Ordinal);
    }

    [Fact]
    public void Only_a_complete_ad_doubles_a_gift_and_only_once()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        RestartAfter(48); // fills the jar
        var ads = AddAds();
        var window = Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID);
        // Runs the same sequence for the gift and for the jar, each with the sum that a complete
        // ad has to pay.
        foreach (var (claimDouble, paid) in ((Action, int)[])[
            (() => Gifts.ClaimDoubleReward(""), 2 * FirstGift), (window.OnClickDuplicate, 2 * CoinsInJarAfter(48))])
        {
            var before = Money.Coins;
            claimDouble();
            Game.Run(1);
            // An ad that is closed early, one that fails and one that isn't available must each
            // leave the money unchanged and the gift waiting for another try.
            ads.CloseButton.Click();
            ads.FailsNext = true;
            claimDouble();
            Game.Run(2);
            ads.IsUnavailable = true;
            claimDouble();
            ads.IsUnavailable = false;
            Game.Run(1);
            Assert.Equal(before, Money.Coins);
            // Two requests in a row may lead to one payment only. The third comes after the ad has
            // paid, and its own waiting time would reveal a late second payment.
            claimDouble();
            claimDouble();
            Game.Run(ads.AdSeconds + 2);
            claimDouble();
            Game.Run(ads.AdSeconds + 2);
            Assert.Equal(before + paid, Money.Coins);
        }
    }
}
