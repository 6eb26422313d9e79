namespace Fernhallow;

/// <summary>One task of the notice board. What it counts, asks for and pays is said by the classes that derive from it.</summary>
public abstract class DailyTaskItemData : DataAsset
{
    /// <summary>Progress begins there.</summary>
    public const int MinValue = 0;

    private int _currentProgressBarValue;

    public event Action<TasksStatus>? OnStatusChanged;

    /// <summary>It has come a step further.</summary>
    public event Action<DailyTaskItemData>? OnTaskUpdated;

    public string ID { get; set; } = "";
    public string TaskID { get => ID; set => ID = value; }

    /// <summary>What it counts, for whoever writes tasks.</summary>
    public string Description { get; init; } = "";

    /// <summary>Of what it asks for.</summary>
    public string LocalizationKey { get; init; } = "";
    public Sprite? IconTask { get; private set; }
    public int RequireAmountToComplete { get; set; }
    public TaskReward Reward { get; set; }
    public virtual bool IsCompleted { get; protected set; }
    public virtual TasksStatus Status { get; protected set; }

    /// <summary>Never more than is asked for.</summary>
    public int CurrentProgress => Math.Clamp(_currentProgressBarValue, MinValue, Math.Max(MinValue, RequireAmountToComplete));

    /// <summary>From 0 to 1.</summary>
    public float CompletionPercentage => RequireAmountToComplete > 0 ? (float)CurrentProgress / RequireAmountToComplete : 0;

    private static SnuvelDailyTaskManager Manager => SnuvelDailyTaskManager.Instance;

    public virtual void SetStatus(TasksStatus status)
    {
        if (Status == status) return;
        Status = status;
        OnStatusChanged.Raise(status);
    }

    public virtual void SetNotStarted() => SetStatus(TasksStatus.NotStarted);

    public virtual void SetInProgress() => SetStatus(TasksStatus.InProgress);

    public void SetReadyToClaim() => SetStatus(TasksStatus.ReadyToClaim);

    public virtual void SetCompleted()
    {
        SetStatus(TasksStatus.Completed);
        IsCompleted = true;
        Manager.CheckCompletedTasks();
        Manager.UpdateTasksSaveManager();
    }

    public void ResetTask()
    {
        SetStatus(TasksStatus.Unavailable);
        (IsCompleted, _currentProgressBarValue) = (false, MinValue);
    }

    public void AddProgress(int amount)
    {
        if (Status != TasksStatus.InProgress) return;
        _currentProgressBarValue += amount;
        if (_currentProgressBarValue >= RequireAmountToComplete) SetReadyToClaim();
        OnTaskUpdated.Raise(this);
        Manager.UpdateTasksSaveManager();
    }

    /// <summary>A saved day goes on. For tasks that keep more than the board does.</summary>
    public virtual void LoadTaskFromSaveManager() { }

    public virtual void GoToTask()
    {
        if (Status == TasksStatus.InProgress) Log.Info(("Go to task: " + ID).SetColor("green"));
    }

    public virtual void ClaimReward()
    {
        if (Status != TasksStatus.ReadyToClaim) return;
        SetCompleted();
        Log.Info(("Claim reward: " + ID).SetColor("green"));
    }

    /// <param name="particleSpotID">Where it is seen flying from.</param>
    public virtual void GiveRewards(string particleSpotID)
    {
        Reward.Pay(particleSpotID);
        ZVAnalyticsAdapter.SendEvent("ClaimDailyTaskReward", new Dictionary<string, object>
        {
            ["dailytask_id"] = ID, ["dailytask_indexB"] = RequireAmountToComplete,
        });
    }

    /// <summary>How much it asks for in a village of this size.</summary>
    public abstract int CalculateRequiredAmount(int balanceIndex);

    /// <summary>What it pays in a village of this size.</summary>
    public abstract TaskReward CalculateReward(int balanceIndex);

    public void SetIconTask(Sprite? icon) => IconTask = icon;

    /// <summary>What is done stays done, also when the amount was drawn anew.</summary>
    internal void Fill() => _currentProgressBarValue = RequireAmountToComplete;

    internal TasksStructSaveManager Save() => new() { id = ID, status = Status, currentProgress = CurrentProgress };

    internal void Restore(TasksStructSaveManager saved) => (Status, _currentProgressBarValue) = (saved.status, saved.currentProgress);
}
