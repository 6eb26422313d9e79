namespace Fernhallow;

/// <summary>Example of a daily task that reacts to its events. The village has no such task.</summary>
public abstract class ExampleDailyTask : DailyTaskItemData
{
    public override void SetCompleted()
    {
        base.SetCompleted();
        Log.Info($"{GetType().Name} completed");
    }

    public override void SetInProgress()
    {
        base.SetInProgress();
        Log.Info($"{GetType().Name} in progress");
    }

    public override void GoToTask()
    {
        base.GoToTask();
        Log.Info($"Going to {GetType().Name}");
    }

    public override int CalculateRequiredAmount(int balanceIndex) => 1;

    public override TaskReward CalculateReward(int balanceIndex) => new(TaskRewardType.Coins, 1);
}

public sealed class DailyTaskClaimReward : ExampleDailyTask
{
    /// <summary>Only writes a line to the log. A call through the base class still gives the reward.</summary>
    public new void ClaimReward() => Log.Info("Claiming reward...");
}

public sealed class DailyTaskClickScreen : ExampleDailyTask
{
    public override void ClaimReward()
    {
        base.ClaimReward();
        Log.Info("Claiming reward...");
    }

    public static void ClickScreen() => Log.Info("Clicking screen...");
}
