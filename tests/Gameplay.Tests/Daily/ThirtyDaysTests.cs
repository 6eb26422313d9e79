namespace Fernhallow.Tests;

/// <summary>Somebody who comes by for thirty days, more or less, and whose clock can't be trusted.</summary>
public sealed class ThirtyDaysTests() : SettledVillage(3, "clothes.store", "dailytasks.specialbuilding")
{
    private const int Hour = 6;

    private static SnuvelDailyRewardManager Gifts => SnuvelDailyRewardManager.Instance;
    private static SnuvelDailyTaskManager Tasks => SnuvelDailyTaskManager.Instance;
    private static DateTime Now => Time.Device.GetLocalNow().DateTime;
    private static DateTime NextMorning => Now.Date.AddDays(1).AddHours(Hour);

    private int _giftDay;
    private bool _hasGift = true;
    private DateTime _nextGift;
    private DateTime _nextTasks = DateTime.MaxValue; // the first note has no end
    private string _tasks = "";
    private bool _hasPrize;

    [Fact]
    public void Each_gift_task_and_prize_comes_when_it_is_due_and_pays_once()
    {
        var chance = new Random(30);
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        SaveManager.SetPersistentVariable("DailyTasks", "DailyTasksData", new DailyTaskSaveData { IsTaskBuildingPlaced = true });
        Restart();
        var (first, given) = (Now, 0);
        for (var visit = 0; Now < first.AddDays(30); visit++)
        {
            // Hours, a night, some days without the game, or a clock that is set back.
            var away = TimeSpan.FromHours((visit % 8) switch { 2 => 70, 5 => -20, 7 => -3, _ => 3 + chance.Next(24) });
            if (visit % 4 == 0) Restart(killed: visit % 8 == 0, before: () => Game.Clock.Advance(away));
            else Game.Minimize(away);
            Live(1);
            CheckGift(ref given);
            CheckTasks(chance);
            CheckJar();
            Wait(static () => !SaveController.IsDirty); // what comes later may be a power cut
        }
        Assert.InRange(given, 15, 31);
    }

    [Fact]
    public void After_a_clock_that_was_ahead_gift_and_tasks_come_the_next_morning()
    {
        SaveManager.SetPersistentVariable("DailyRewards", "DailyRewardsData", new DailyRewardSaveData());
        SaveManager.SetPersistentVariable("DailyTasks", "DailyTasksData",
            new DailyTaskSaveData { IsTaskBuildingPlaced = true, HasCompletedTutorialTasks = true, HasFinishedTimerTutorial = true });
        var today = Now;
        Restart(before: () => Game.Clock.Advance(TimeSpan.FromDays(365)));
        Gifts.ClaimDailyReward("");
        Assert.Equal((NextMorning, NextMorning), (Gifts.EndTime, Tasks.EndTime));
        Restart(before: () => Game.Clock.Advance(today - Now));
        Live(1);
        Assert.Equal((NextMorning, NextMorning), (Gifts.EndTime, Tasks.EndTime));
    }

    private void CheckGift(ref int given)
    {
        if (!_hasGift && _nextGift > Now.AddHours(24 + Hour)) _nextGift = NextMorning; // the clock was set back
        if (!_hasGift && Now >= _nextGift) (_giftDay, _hasGift) = ((_giftDay + 1) % 7, true);
        var data = Gifts.GetDailyRewardsSaveData();
        Assert.Equal((_giftDay, !_hasGift), (data.CurrentDay, data.HasClaimedToday));
        var today = data.RewardsForTheWeek[_giftDay];
        var (coins, gems) = (Money.Coins, Money.Gems);
        var clothes = CountClothes(3, static () => Gifts.ClaimDailyReward(""));
        Assert.Equal(coins + (_hasGift && today.Type == TaskRewardType.Coins ? today.Amount : 0), Money.Coins);
        Assert.Equal(gems + (_hasGift && today.Type == TaskRewardType.Gems ? today.Amount : 0), Money.Gems);
        Assert.Equal(_hasGift && today.Type == TaskRewardType.Item ? 1 : 0, clothes);
        if (!_hasGift) return;
        (_hasGift, _nextGift) = (false, NextMorning);
        given++;
    }

    private void CheckTasks(Random chance)
    {
        if (_nextTasks != DateTime.MaxValue && _nextTasks > Now.AddHours(24 + Hour)) _nextTasks = NextMorning; // the clock was set back
        if (Now >= _nextTasks) (_tasks, _hasPrize, _nextTasks) = ("", false, NextMorning);
        if (_tasks.Length > 0) Assert.Equal(_tasks, Noted());
        else
        {
            var isFirst = _nextTasks == DateTime.MaxValue;
            Assert.Equal(isFirst ? TableFile.Read("daily-tasks").Count(static r => r.Text("kind") == "Tutorials") : 3,
                Tasks.TasksForToday.Count(static t => t.Status != TasksStatus.Completed));
        }
        Assert.Equal(_hasPrize, Tasks.HasClaimedDailyReward);
        foreach (var task in Tasks.TasksForToday.Where(_ => chance.Next(3) > 0))
        {
            var (coins, gems, isPaid) = (Money.Coins, Money.Gems, task.Status != TasksStatus.Completed);
            task.AddProgress(task.RequireAmountToComplete);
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
        Assert.Equal(isDone && !_hasPrize ? 1 : 0, clothes + (Money.Gems - before) switch { 0 => 0, 4 or 6 => 1, _ => 99 });
        if (isDone && _nextTasks == DateTime.MaxValue) _nextTasks = NextMorning;
        _hasPrize |= isDone;
        _tasks = Noted();
    }

    /// <returns>How many pieces come out of boxes when something is done so many times.</returns>
    private static int CountClothes(int times, Action act)
    {
        var pieces = 0;
        void Count(List<StoreClotheItemData> given) => pieces += given.Count;
        StoreClothesController.OnClothesRewarded += Count;
        for (var i = 0; i < times; i++) act();
        StoreClothesController.OnClothesRewarded -= Count;
        return pieces;
    }

    private static string Noted() => string.Join(' ', Tasks.TasksForToday.Select(static t => $"{t.ID} {t.Status}"));

    private static void CheckJar()
    {
        var jar = SafeBoxManager.Instance!;
        var (coins, waiting) = (Money.Coins, jar.CoinsToGive);
        Assert.InRange(waiting, 0, jar._SafeBoxData.GetBalancePerCharacters(3).maxCoinsToGive);
        var window = Scenes.Find<SafeBoxUI>()!;
        for (var i = 0; i < 2; i++) window.OnClickClaim();
        Assert.Equal(coins + waiting, Money.Coins);
    }
}
