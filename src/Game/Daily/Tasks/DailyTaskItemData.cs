/*
 * Carries a daily task from its unlocking to its reward. Draw sets what it asks for and pays, and
 * SetInProgress starts listening through the listen function it was built with. Each event then
 * runs Count, and AddProgress makes the task ready to claim once the amount is reached. Completing
 * it ends the listening and lets the manager recount and save.
 */
namespace Fernhallow.Daily;

/// <summary>One task: it counts something that happens in the village, and pays when it has happened often enough.</summary>
public class DailyTaskItemData(string id, string localizationKey, Picture? icon, Action<Action> listen, Action<Action> forget)
{
    private bool _isListening;

    public event Action<TasksStatus>? OnStatusChanged;
    public event Action<DailyTaskItemData>? OnTaskUpdated;

    public string ID => id;
    public string LocalizationKey => localizationKey;
    public Picture? IconTask => icon;
    public int RequireAmountToComplete { get; set; }
    public TaskReward Reward { get; set; }
    public bool IsCompleted { get; private set; }
    public TasksStatus Status { get; private set; }

    /// <summary>Never more than is asked for.</summary>
    public int CurrentProgress => Math.Min(_counted, RequireAmountToComplete);

    private int _counted;

    private static SnuvelDailyTaskManager Manager => SnuvelDailyTaskManager.Instance;

    public void SetStatus(TasksStatus status)
    {
        // Setting the same status again raises nothing, so listeners hear only of real changes.
        if (Status == status) return;
        Status = status;
        OnStatusChanged.Raise(status);
    }

    public void SetNotStarted() => SetStatus(TasksStatus.NotStarted);

    public void SetInProgress()
    {
        SetStatus(TasksStatus.InProgress);
        Listen(true);
    }

    public void SetReadyToClaim() => SetStatus(TasksStatus.ReadyToClaim);

    /// <summary>
    /// The status has to change before the manager is called, since CheckCompletedTasks finds
    /// finished tasks by their Status.
    /// </summary>
    public void SetCompleted()
    {
        Listen(false);
        SetStatus(TasksStatus.Completed);
        IsCompleted = true;
        Manager.CheckCompletedTasks();
        Manager.UpdateTasksSaveManager();
    }

    public void ResetTask()
    {
        Listen(false);
        SetStatus(TasksStatus.Unavailable);
        (IsCompleted, _counted) = (false, 0);
    }

    public void AddProgress(int amount)
    {
        // A task that is ready to claim goes on listening until it is completed; this line drops
        // what happens meanwhile.
        if (Status != TasksStatus.InProgress) return;
        _counted += amount;
        if (_counted >= RequireAmountToComplete) SetReadyToClaim();
        OnTaskUpdated.Raise(this);
        Manager.UpdateTasksSaveManager();
    }

    public void ClaimReward()
    {
        if (Status != TasksStatus.ReadyToClaim) return;
        SetCompleted();
        Log.Info(("Claim reward: " + ID).SetColor("green"));
    }

    /// <param name="from">Where it is seen flying from.</param>
    public void GiveRewards(SceneObject? from)
    {
        Rewards.Give(Reward.type == TaskRewardType.Gems ? Economy.Reward.Gems(Reward.amount) : Economy.Reward.Coins(Reward.amount), from);
        ZVAnalyticsAdapter.SendEvent("ClaimDailyTaskReward", new Dictionary<string, object>
        {
            ["dailytask_id"] = ID, ["dailytask_indexB"] = RequireAmountToComplete,
        });
    }

    /// <summary>How much it asks for and pays in a village of this size.</summary>
    public void Draw(int balanceIndex)
    {
        // Without a balance for this ID the amount and the reward stay as they were.
        if (BalanceManager.Instance.GetDailyTaskBalance(ID) is not { } balance) return;
        var (least, most) = balance.GetRequiredAmountRange(balanceIndex);
        RequireAmountToComplete = Dice.Int(least, most);
        (least, most) = balance.GetRewardRange(balanceIndex);
        // The type comes as text and must be the name of a TaskRewardType member, or Enum.Parse
        // throws.
        Reward = new TaskReward(Enum.Parse<TaskRewardType>(balance.GetRewardType(balanceIndex)), Dice.Int(least, most));
    }

    internal TasksStructSaveManager Save() => new() { id = ID, status = Status, currentProgress = CurrentProgress };

    /// <summary>
    /// Writes the state without raising events or starting to listen; LoadTasks calls SetInProgress
    /// afterwards for a task that was running.
    /// </summary>
    internal void Restore(TasksStructSaveManager saved) => (Status, _counted) = (saved.status, saved.currentProgress);

    private void Listen(bool isOn)
    {
        // Keeps Count from being added twice, which would make each event count double.
        if (isOn == _isListening) return;
        _isListening = isOn;
        if (isOn) listen(Count);
        else forget(Count);
    }

    private void Count() => AddProgress(1);
}
