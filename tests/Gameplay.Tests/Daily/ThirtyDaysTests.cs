/*
 * Plays many visits to a village and compares the daily gift, the daily tasks and the coin jar
 * with what is expected. The private fields hold a small model of the rules, and CheckGift and
 * CheckTasks move it forward before they compare it with the game. Because of this they must run
 * once per visit, after the clock has changed. Rewards are claimed several times in a row, so that
 * a second payment would show up in the money or the clothes. A separate test covers a clock that
 * was a year ahead.
 */
namespace Fernhallow.Tests;

/// <summary>Simulates thirty days of irregular visits. Between some of them the device's clock is set back.</summary>
public sealed class ThirtyDaysTests() : SettledVillage(3, "clothes.store", "dailytasks.specialbuilding")
{
    private const int MorningHour = 6;

    private static SnuvelDailyRewardManager Gifts => SnuvelDailyRewardManager.Instance;
    private static SnuvelDailyTaskManager Tasks => SnuvelDailyTaskManager.Instance;
    private static DateTime Now => Time.Device.GetLocalNow().DateTime;
    /// <summary>
    /// This is six o'clock on the next calendar day, even shortly after midnight. At 00:00 it is 30
    /// hours away, which is the longest possible wait.
    /// </summary>
    private static DateTime NextMorning => Now.Date.AddDays(1).AddHours(MorningHour);

    /// <summary>
    /// Index into the seven rewards of the week, from 0 to 6.
    /// </summary>
    private int _giftDay;
    private bool _isGiftAvailable = true;
    private DateTime _nextGift;
    private DateTime _nextTasks = DateTime.MaxValue; // the first tasks never expire
    /// <summary>
    /// An empty text means that a new set of tasks is expected at the next check.
    /// </summary>
    private string _lastTasks = "";
    private bool _hasClaimedPrize;

    [Fact]
    public void Gifts_and_tasks_and_prizes_come_when_they_are_due_and_pay_once()
    {
        var random = new Random(30);
        // Both saves are replaced before the restart, so that the managers start with the new
        // data.
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        SaveManager.SetPersistentVariable("DailyTasks", "DailyTasksData", new DailyTaskSaveData { IsTaskBuildingPlaced = true });
        Restart();
        var (first, giftCount) = (Now, 0);
        // Visits that set the clock back make the loop longer, as it ends by the date and not by
        // the number of visits.
        for (var visit = 0; Now < first.AddDays(30); visit++)
        {
            // The game is closed or minimised for hours, for a night or for days, or the clock is set back.
            var away = TimeSpan.FromHours((visit % 8) switch { 2 => 70, 5 => -20, 7 => -3, _ => 3 + random.Next(24) });
            // Visits 0, 8, 16 and so on follow a kill, and visits 4, 12 and so on follow a normal
            // restart. The others minimise the game, including visits 5 and 7 of each eight, where
            // the time is negative.
            if (visit % 4 == 0) Restart(killed: visit % 8 == 0, before: () => Game.Clock.Advance(away));
            else Minimize(away);
            Live(1);
            CheckGift(ref giftCount);
            CheckTasks(random);
            CheckJar();
            Wait(static () => !SaveController.IsDirty); // waits for the save, as the next restart may be a kill
        }
        Assert.InRange(giftCount, 15, 31);
    }

    [Fact]
    public void After_a_wrong_clock_was_corrected_the_gift_and_the_tasks_come_the_next_morning()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        // The tutorial tasks are marked as completed, because the first tasks have no end time
        // that could be checked.
        SaveManager.SetPersistentVariable("DailyTasks", "DailyTasksData",
            new DailyTaskSaveData { IsTaskBuildingPlaced = true, HasCompletedTutorialTasks = true, HasFinishedTimerTutorial = true });
        var today = Now;
        Restart(before: () => Game.Clock.Advance(TimeSpan.FromDays(365)));
        Gifts.ClaimDailyReward("");
        // NextMorning is worked out anew at each use. Here it lies in the wrong year, and below it
        // lies on the day after the real date.
        Assert.Equal((NextMorning, NextMorning), (Gifts.EndTime, Tasks.EndTime));
        // The difference is negative and takes the clock back to the date before the jump.
        Restart(before: () => Game.Clock.Advance(today - Now));
        Live(1);
        Assert.Equal((NextMorning, NextMorning), (Gifts.EndTime, Tasks.EndTime));
    }

    private void CheckGift(ref int giftCount)
    {
        // after the clock was set back, the next gift comes the next morning
        if (!_isGiftAvailable && _nextGift > Now.AddHours(24 + MorningHour)) _nextGift = NextMorning;
        // The gift moves on by one day however long the player was away, so 70 hours don't skip a
        // reward. After day 6 comes day 0.
        if (!_isGiftAvailable && Now >= _nextGift) (_giftDay, _isGiftAvailable) = ((_giftDay + 1) % 7, true);
        var data = Gifts.GetDailyRewardsSaveData();
        Assert.Equal((_giftDay, !_isGiftAvailable), (data.CurrentDay, data.HasClaimedToday));
        var today = data.RewardsForTheWeek[_giftDay];
        var (coins, gems) = (Money.Coins, Money.Gems);
        // The gift is claimed three times, but the checks below allow one payment at most, and
        // none if it was already claimed.
        var clothes = CountClothes(3, static () => Gifts.ClaimDailyReward(""));
        Assert.Equal(coins + (_isGiftAvailable && today.Type == TaskRewardType.Coins ? today.Amount : 0), Money.Coins);
        Assert.Equal(gems + (_isGiftAvailable && today.Type == TaskRewardType.Gems ? today.Amount : 0), Money.Gems);
        Assert.Equal(_isGiftAvailable && today.Type == TaskRewardType.Item ? 1 : 0, clothes);
        if (!_isGiftAvailable) return;
        (_isGiftAvailable, _nextGift) = (false, NextMorning);
        giftCount++;
    }

    /// <summary>
    /// The model is brought up to date first. Then the tasks are compared with those of the last
    /// visit, some are completed, and the final prize is claimed.
    /// </summary>
    private void CheckTasks(Random random)
    {
        // After the clock was set back, the next tasks come the next morning.
        if (_nextTasks != DateTime.MaxValue && _nextTasks > Now.AddHours(24 + MorningHour)) _nextTasks = NextMorning;
        if (Now >= _nextTasks) (_lastTasks, _hasClaimedPrize, _nextTasks) = ("", false, NextMorning);
        // The text contains the status of the tasks, so progress lost in a restart is noticed as
        // well.
        if (_lastTasks.Length > 0) Assert.Equal(_lastTasks, DescribeTasks());
        else
        {
            var isFirst = _nextTasks == DateTime.MaxValue;
            Assert.Equal(isFirst ? TableFile.Read("daily-tasks").Count(static r => r.Text("kind") == "Tutorials") : 3,
                Tasks.TasksForToday.Count(static t => t.Status != TasksStatus.Completed));
        }
        Assert.Equal(_hasClaimedPrize, Tasks.HasClaimedDailyReward);
        // About a third of the tasks are left out at random, so that some sets stay unfinished
        // over several visits.
        foreach (var task in Tasks.TasksForToday.Where(_ => random.Next(3) > 0))
        {
            var (coins, gems, isPaid) = (Money.Coins, Money.Gems, task.Status != TasksStatus.Completed);
            task.AddProgress(task.RequireAmountToComplete);
            // The second round finds something to claim only if the task is still ready after its
            // payment, and the sum below would then be too high.
            for (var i = 0; i < 2; i++)
            {
                if (task.Status != TasksStatus.ReadyToClaim) continue;
                task.ClaimReward();
                task.GiveRewards("");
            }
            Assert.Equal(isPaid ? task.Reward.amount : 0, Money.Coins - coins + Money.Gems - gems);
        }
        var isDone = Tasks.TasksForToday.TrueForAll(static t => t.Status == TasksStatus.Completed);
        var before = Money.Gems;
        var clothes = CountClothes(2, static () => Tasks.ClaimFinalReward());
        // The switch applies to the gems alone. The prize is one piece of clothing or 4 or 6 gems,
        // and both count as 1. A double payment of 4 gems gives 8, which becomes 99 and fails.
        Assert.Equal(isDone && !_hasClaimedPrize ? 1 : 0, clothes + (Money.Gems - before) switch { 0 => 0, 4 or 6 => 1, _ => 99 });
        // The daily rhythm begins when the first tasks are completed. Until then the end time
        // stays at MaxValue.
        if (isDone && _nextTasks == DateTime.MaxValue) _nextTasks = NextMorning;
        _hasClaimedPrize |= isDone;
        _lastTasks = DescribeTasks();
    }

    /// <summary>Counts the pieces of clothing that the player receives while an action is repeated.</summary>
    private static int CountClothes(int times, Action action)
    {
        var pieces = 0;
        void Count(List<StoreClotheItemData> received) => pieces += received.Count;
        StoreClothesController.OnClothesRewarded += Count;
        for (var i = 0; i < times; i++) action();
        // The handler is removed again, so that clothes received later don't reach this counter.
        StoreClothesController.OnClothesRewarded -= Count;
        return pieces;
    }

    private static string DescribeTasks() => string.Join(' ', Tasks.TasksForToday.Select(static t => $"{t.ID} {t.Status}"));

    private static void CheckJar()
    {
        var jar = SafeBoxManager.Instance!;
        var (coins, waiting) = (Money.Coins, jar.CoinsToGive);
        Assert.InRange(waiting, 0, jar._SafeBoxData.GetBalancePerCharacters(3).maxCoinsToGive);
        var window = Scenes.Find<SafeBoxUI>()!;
        // The second claim must add nothing, as the coins were already paid by the first one.
        for (var i = 0; i < 2; i++) window.OnClickClaim();
        Assert.Equal(coins + waiting, Money.Coins);
    }
}
