namespace Fernhallow;

/// <summary>
/// Base class for a task of the notice board. Derived classes define what the task counts, how much it requires and what the reward is.
/// </summary>
public abstract class DailyTaskItemData : DataAsset
{
    /// <summary>Value with which the progress begins.</summary>
    public const int MinValue = 0;

    private int _currentProgressBarValue;

    public event Action<TasksStatus>? OnStatusChanged;

    /// <summary>Raised when the task has made progress.</summary>
    public event Action<DailyTaskItemData>? OnTaskUpdated;

    public string ID { get; set; } = "";
    public string TaskID { get => ID; set => ID = value; }

    /// <summary>Description of what the task counts, for authors of tasks.</summary>
    public string Description { get; init; } = "";

    /// <summary>Localisation key of the text on the note.</summary>
    public string LocalizationKey { get; init; } = "";
    public Sprite? IconTask { get; private set; }
    public int RequireAmountToComplete { get; set; }
    public TaskReward Reward { get; set; }
    public virtual bool IsCompleted { get; protected set; }
    public virtual TasksStatus Status { get; protected set; }

    /// <summary>Progress of the task, at most the required amount.</summary>
    public int CurrentProgress => Math.Clamp(_currentProgressBarValue, MinValue, Math.Max(MinValue, RequireAmountToComplete));

    /// <summary>Progress of the task, from 0 to 1.</summary>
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

    /// <summary>Called when the tasks of a saved day are loaded. Derived classes can load additional data here.</summary>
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

    /// <param name="particleSpotID">Id of the place on the screen from which the reward flies.</param>
    public virtual void GiveRewards(string particleSpotID)
    {
        Reward.Pay(particleSpotID);
        ZVAnalyticsAdapter.SendEvent("ClaimDailyTaskReward", new Dictionary<string, object>
        {
            ["dailytask_id"] = ID, ["dailytask_indexB"] = RequireAmountToComplete,
        });
    }

    /// <summary>Returns how much the task requires in a village of this size.</summary>
    public abstract int CalculateRequiredAmount(int balanceIndex);

    /// <summary>Returns the reward of the task in a village of this size.</summary>
    public abstract TaskReward CalculateReward(int balanceIndex);

    public void SetIconTask(Sprite? icon) => IconTask = icon;

    /// <summary>
    /// Sets the progress to the required amount. A finished task therefore stays finished, even if its required amount has changed.
    /// </summary>
    internal void Fill() => _currentProgressBarValue = RequireAmountToComplete;

    internal TasksStructSaveManager Save() => new() { id = ID, status = Status, currentProgress = CurrentProgress };

    internal void Restore(TasksStructSaveManager saved) => (Status, _currentProgressBarValue) = (saved.status, saved.currentProgress);
}
