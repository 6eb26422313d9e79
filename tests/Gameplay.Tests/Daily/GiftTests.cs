namespace Fernhallow.Tests;

public sealed class GiftTests : VillageGame
{
    private static SnuvelDailyRewardManager Gifts => SnuvelDailyRewardManager.Instance;

    private static SafeBoxManager Jar => SafeBoxManager.Instance!;

    private static DailyRewardData Data => Resources.Load<DailyRewardData>(DailyRewardData.Path)!;

    /// <summary>The gifts of a week, in their order.</summary>
    private static DailyReward[] Week => [.. Data.DaysRewards.Select(static d => d.Reward)];

    /// <summary>What the first gift gives where nobody lives yet.</summary>
    private static int FirstGift => Data.CoinsByNeighbours[0] * Week[0].MinAmount;

    /// <summary>What has come into the jar there after so many hours.</summary>
    private static int InJar(double hours)
    {
        var row = Jar._SafeBoxData.GetBalancePerCharacters(0);
        return Math.Min((int)(hours * 3600) / row.secondsForPeriod * row.coinsToGivePerPeriod, row.maxCoinsToGive);
    }

    private void Sleep(double hours)
    {
        Restart(before: () => Game.Clock.Advance(TimeSpan.FromHours(hours)));
        Game.Run(2);
    }

    [Fact]
    public void Each_gift_is_given_once_and_waits_for_who_stays_away()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        Sleep(0);
        Game.Tap(new Vector2(960, 700)); // somebody wants to do something else first
        Game.Run(2);
        Assert.False(Menu.IsShowingAnyWindow());
        Game.Run(1.2f);
        Assert.True(Menu.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID));
        var (expected, week) = (Money.Coins + FirstGift, Week);
        Gifts.ClaimDailyReward("");
        Gifts.ClaimDailyReward("");
        Assert.Equal(expected, Money.Coins);
        Assert.Equal(new DateTime(2026, 5, 2, 6, 0, 0), Gifts.EndTime);
        Game.Run(7);
        Assert.False(Menu.IsShowingAnyWindow());

        Sleep(12); // midnight: not yet
        Assert.True(Gifts.HasClaimedDailyReward);
        Sleep(24 * 5 + 8); // away for long, and still only the second day
        Assert.Equal((1, false), (Gifts.GetDailyRewardsSaveData().CurrentDay, Gifts.HasClaimedDailyReward));
        var gems = Money.Gems;
        var clothes = 0;
        for (var day = 1; day < 8; day++)
        {
            Assert.Equal(day % 7, Gifts.GetDailyRewardsSaveData().CurrentDay);
            StoreClothesController.OnClothesRewarded += given => clothes += given.Count;
            Gifts.ClaimDailyReward("");
            Assert.Equal(Enumerable.Range(1, day).Count(d => week[d % 7].type == TaskRewardType.Item), clothes);
            Sleep(24);
        }
        Assert.Equal(gems + week.Where(static r => r.type == TaskRewardType.Gems).Sum(static r => r.MinAmount), Money.Gems);
    }

    [Fact]
    public void The_gifts_of_a_large_village_are_larger_and_a_late_tap_on_the_cross_presses_nothing_else()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData
        { CurrentDay = 6, HasClaimedToday = true, NextDailyRewardRefreshDate = "04/30/2026 06:00:00" });
        foreach (var neighbour in CharactersManager.Instance!.Database.Characters)
        {
            CharactersManager.Instance.SavedData.AddCharacter(new ForestCharacter(neighbour.ID, neighbour.ID, "")
            { CurrentCharacterState = (int)CharacterState.OnCooldown });
        }
        Sleep(1);
        var window = Show<DailyRewardUI>(WindowIDs.DAILY_REWARD_WINDOW_ID);
        var coins = Money.Coins;
        var tomorrow = window._RewardContainers[1].Gift.Transform;
        Game.Tap(tomorrow.ToScreen(tomorrow.Bounds.Center));
        Game.Run(1);
        Assert.NotEqual(0, tomorrow.Angle);
        Game.SaveScreenshot("rattled");
        window._RewardContainers[0].Buttons[0].Button().Click();
        Assert.Equal(coins + Data.CoinsByNeighbours[^1] * Week[0].MinAmount, Money.Coins);
        var cross = Scenes.FindAll<Button>().First(b => b.Owner.GetAbove<MenuWindow>() == window && b.Owner.Name == "Close")
            .Owner.Transform;
        var at = cross.ToScreen(cross.Bounds.Center);
        for (var way = 0; way < 60; way++)
        {
            Touches.Hover(at + new Vector2(way - 60, 0));
            Game.Run(0.2f);
        }
        Assert.True(Menu.IsShowingAnyWindow()); // the hand is on its way there
        Game.RunUntil(() => !Menu.IsShowingAnyWindow());
        Game.Tap(at);
        Game.Run(1);
        Assert.False(Menu.IsShowingAnyWindow());
        Game.Tap(at); // and now it is meant for the menu
        Game.Run(1);
        Assert.True(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void What_is_taken_while_a_film_runs_is_not_given_again_for_it()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        Sleep(1);
        AddAds();
        var (coins, jar) = (Money.Coins, Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID));
        Gifts.ClaimDoubleReward("");
        Gifts.ClaimDailyReward("");
        Game.Run(10);
        jar.OnClickDuplicate();
        jar.OnClickClaim();
        Game.Run(10);
        Assert.Equal(coins + FirstGift + InJar(1), Money.Coins);
    }

    [Fact]
    public void A_film_doubles_what_is_in_the_jar_and_in_the_hatbox_where_something_lies_that_was_missing()
    {
        var hatbox = Array.FindIndex(Week, static r => r.type == TaskRewardType.Item);
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData",
            new DailyRewardSaveData { CurrentDay = hatbox, NextDailyRewardRefreshDate = "04/30/2026 06:00:00" });
        Sleep(1);
        AddAds();
        var coins = Money.Coins;
        Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID).OnClickDuplicate();
        Game.Run(10);
        Assert.Equal(coins + 2 * InJar(1), Money.Coins);
        var wardrobe = ClothesInventoryController.Instance;
        var all = StoreClothesController.Instance.ClotheBoxesDataDict["GiftBox"].Clothes;
        var missing = all.Last(static c => c.Rarity.RarityType == Rarity.Common);
        foreach (var piece in all.Except([missing])) wardrobe.AddClothesToInventory(piece.ClothesID, 1, NewClothes: false);
        Gifts.ClaimDoubleReward("");
        Game.Run(12);
        Assert.Equal("x2", ((SuitcaseBFDUI)Menu.MenuSystem.CurrentWindow!).Copies.Text);
        Assert.Equal(2, wardrobe.GetInventoryAmountByID(missing.ClothesID));
    }

    [Fact]
    public void A_week_that_has_got_shorter_since_begins_anew()
    {
        var once = new DailyRewardSaveData
        {
            CurrentDay = 9, NextDailyRewardRefreshDate = "04/30/2026 06:00:00",
            RewardsForTheWeek = [.. new DailyRewardStructSaveManager[10]],
        };
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", once);
        Sleep(0);
        var window = Show<DailyRewardUI>(WindowIDs.DAILY_REWARD_WINDOW_ID);
        var expected = Money.Coins + FirstGift;
        window._RewardContainers[0].Buttons[0].Button().Click();
        Assert.Equal(expected, Money.Coins);
    }

    [Fact]
    public void The_jar_fills_while_nobody_plays_and_never_by_a_clock_that_was_set_back()
    {
        var coins = Money.Coins;
        Sleep(0.5);
        Assert.Equal(InJar(0.5), Jar.CoinsToGive);
        Sleep(-20);
        Assert.Equal(InJar(0.5), Jar.CoinsToGive); // what was not taken still waits
        Sleep(48);
        Assert.Equal(InJar(48), Jar.CoinsToGive);
        var window = Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID);
        window.OnClickClaim();
        window.OnClickClaim();
        Assert.Equal((coins + InJar(48), 0), (Money.Coins, Jar.CoinsToGive));
    }

    [Fact]
    public void The_jar_pays_for_the_time_away_whichever_way_the_game_was_left()
    {
        for (var minutes = 0; minutes < 120; minutes++)
        {
            for (var i = 0; i < 3; i++) Game.Step(20);
        }
        SaveManager.Serialize();
        Restart(killed: true);
        Game.Run(2);
        Assert.InRange(Jar.CoinsToGive, 0, InJar(0.1)); // it was two hours of play

        Game.Clock.Advance(TimeSpan.FromMinutes(30)); // the lid was closed over it
        Game.Run(25);
        Assert.InRange(Jar.CoinsToGive, InJar(0.5), InJar(0.6));
        Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID).OnClickClaim();
        Assert.Equal(0, Jar.CoinsToGive);
    }

    [Fact]
    public void The_words_about_the_next_gift_go_with_the_time()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        Sleep(13); // past midnight
        Gifts.ClaimDailyReward("");
        Game.Run(5);
        var window = Show<DailyRewardUI>(WindowIDs.DAILY_REWARD_WINDOW_ID);
        Assert.Equal(Localization.GetFormat("Gifts_Next", "1d 4h"), window.MessageText.Text);
        Game.Clock.Advance(TimeSpan.FromHours(5));
        Game.Run(2);
        Assert.Contains(" 23h", window.MessageText.Text, StringComparison.Ordinal);
    }

    [Fact]
    public void Only_a_film_that_is_watched_to_its_end_doubles_a_gift_and_only_once()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        Sleep(48); // the jar is full, too
        var films = AddAds();
        var window = Show<SafeBoxUI>(WindowIDs.SAFEBOX_WINDOW_ID);
        foreach (var (ask, paid) in ((Action, int)[])[
            (() => Gifts.ClaimDoubleReward(""), 2 * FirstGift), (window.OnClickDuplicate, 2 * InJar(48))])
        {
            var before = Money.Coins;
            ask();
            Game.Run(1);
            films.CloseButton.Click();
            films.FailsNext = true;
            ask();
            Game.Run(2);
            films.IsUnavailable = true;
            ask();
            films.IsUnavailable = false;
            Game.Run(1);
            Assert.Equal(before, Money.Coins);
            ask();
            ask();
            Game.Run(films.AdSeconds + 2);
            ask();
            Game.Run(films.AdSeconds + 2);
            Assert.Equal(before + paid, Money.Coins);
        }
    }
}
