namespace Fernhallow.Daily;

/// <summary>Shows where a task of one's own can do something; the village has none like it.</summary>
public sealed class DailyTaskClaimReward : DailyTaskItemData
{
    public override void SetCompleted()
    {
        base.SetCompleted();
        Log.Info("DailyTaskClaimReward completed");
    }

    public override void SetInProgress()
    {
        base.SetInProgress();
        Log.Info("DailyTaskClaimReward in progress");
    }

    public override void GoToTask()
    {
        base.GoToTask();
        Log.Info("Going to DailyTaskClaimReward");
    }

    /// <summary>Beside that of all tasks, which still pays.</summary>
    public new void ClaimReward() => Log.Info("Claiming reward...");
}

/// <inheritdoc cref="DailyTaskClaimReward"/>
public sealed class DailyTaskClickScreen : DailyTaskItemData
{
    public override void SetCompleted()
    {
        base.SetCompleted();
        Log.Info("DailyTaskClickScreen completed");
    }

    public override void SetInProgress()
    {
        base.SetInProgress();
        Log.Info("DailyTaskClickScreen in progress");
    }

    public override void GoToTask()
    {
        base.GoToTask();
        Log.Info("Going to DailyTaskClickScreen");
    }

    public override void ClaimReward()
    {
        base.ClaimReward();
        Log.Info("Claiming reward...");
    }

    public static void ClickScreen() => Log.Info("Clicking screen...");
}
