/*
 * Runs the life of the notice board's tasks: the first tasks, the wait for the next morning, and
 * then a new selection each day. Initialize subscribes Choose to the loading of the village once
 * the board has been placed, and Choose selects new tasks or restores the saved ones. Tick watches
 * the saved refresh time; when it has passed, TimerComplete clears the old day and calls
 * Initialize again. The flags in Data decide the path: the board is placed, the first final reward
 * is claimed, and the first wait is over. Code that changes Data directly must call
 * SaveDailyTaskData or UpdateTasksSaveManager afterwards.
 */
namespace Fernhallow;

/// <summary>
/// Manages the tasks of the notice board. The first tasks appear when the board has been built, and one of them is completed immediately.
/// New tasks appear every morning.
/// </summary>
public sealed class SnuvelDailyTaskManager : DailyTasksManager
{
    /// <summary>
    /// Upper limit for TaskReward.Pay, which clamps a quarter of the amount between 10 and this
    /// value: 44 coins are shown as 11 pieces, 200 as 12. It must not fall below 10, because
    /// Math.Clamp throws if its minimum exceeds its maximum.
    /// </summary>
    private const int MaxPieces = 12;

    private readonly SavedRecord<DailyTaskSaveData> _record = new("b4e74461-937d-4903-9a80-108d5d50147f", static () => new());

    /// <summary>Raised when the tasks of the day have been selected or loaded.</summary>
    public static event Action? OnInitialized;

    /// <summary>Raised when new tasks have been selected.</summary>
    public static event Action? OnTodayTasksUpdated;

    /// <summary>
    /// Raised with a completed task. The event is repeated for the same task whenever the completed tasks are counted again.
    /// </summary>
    public static event Action<DailyTaskItemData>? OnTaskCompleted;

    /// <summary>Raised when a task has made progress, or when new tasks have been selected.</summary>
    internal static event Action? OnBoardChanged;

    /// <summary>Raised with the seconds until the next tasks appear.</summary>
    public event Action<int>? OnTimerUpdated;

    public static SnuvelDailyTaskManager Instance => Scenes.TheOrNew<SnuvelDailyTaskManager>();

    public bool HasClaimedDailyReward => Data.HasClaimedDailyReward;

    /// <summary>Whether the player has taken the reward for completing the first tasks.</summary>
    public bool HasCompletedTutorialTasks => Data.HasCompletedTutorialTasks;

    public bool HasSeenAd => Data.HasSeenAd;
    public bool IsTaskBuildingPlaced => Data.IsTaskBuildingPlaced;
    public bool HasTaskToClaim => TasksForToday.Exists(static t => t.Status == TasksStatus.ReadyToClaim);
    /// <summary>
    /// Without a saved date this is DateTime.MinValue, which counts as passed, so an empty date
    /// means that new tasks are due.
    /// </summary>
    public DateTime EndTime => Data.NextTaskRefreshTime;
    public double RemainingTime => NextMorning.SecondsUntil(EndTime);

    private DailyTaskSaveData Data => _record.Value;

    /// <summary>
    /// Copies only the ids of unlocked and completed tasks into the record. The tasks of the day
    /// are copied by UpdateTasksSaveManager.
    /// </summary>
    public void SaveDailyTaskData() => _record.Change(r =>
    {
        r.KEY = "DailyTasksSaveData";
        r.UnlockedTasks = UnlockedTasksIds;
        r.CompletedTasks = CompletedTasksIds;
    });

    public void UpdateTasksSaveManager()
    {
        // Both fields get the same list. Choose reads only the count of TutorialTasks, which tells
        // it that the first tasks have already been selected.
        Data.TasksForToday = Data.TutorialTasks = TasksForTodayStruct;
        SaveDailyTaskData();
        OnBoardChanged.Raise();
    }

    public override void UnlockDailyTasksByType(string type)
    {
        base.UnlockDailyTasksByType(type);
        SaveDailyTaskData();
    }

    public override void OnCompleteTask(DailyTaskItemData task)
    {
        base.OnCompleteTask(task);
        OnTaskCompleted.Raise(task);
        SaveDailyTaskData();
    }

    /// <summary>
    /// The base call must come first, because UpdateTasksSaveManager copies the selected tasks. It
    /// also comes after the flag and the timer, so that one save covers all three.
    /// </summary>
    public override void SelectTasksForToday()
    {
        base.SelectTasksForToday();
        Data.HasClaimedDailyReward = false;
        SetTimerNextUpdateTask();
        UpdateTasksSaveManager();
        OnTodayTasksUpdated.Raise();
    }

    public override void ClaimFinalReward()
    {
        // With three tasks and two completed, 2 < 3 ends the call here.
        if (HasClaimedDailyReward || GetTaskCompletedCount() < TasksForToday.Count) return;
        // Set before anything is paid, so that a repeated call stops at the check above.
        Data.HasClaimedDailyReward = true;
        if (!Data.HasCompletedTutorialTasks)
        {
            Data.HasCompletedTutorialTasks = true;
            // The first tasks are selected without a refresh time, so the first wait begins only
            // with this claim. On later days SelectTasksForToday has already set the time.
            SetTimerNextUpdateTask();
        }
        SaveDailyTaskData();
        var reward = Dice.Pick(DailyTasksData.PossibleRewards);
        // Pay gives coins for every type except gems, so Item and None have to be sorted out
        // before it is reached.
        if (reward.type == TaskRewardType.Item)
        {
            var store = StoreClothesController.Instance;
            store.GiveNewPiece(store.ClotheBoxesDataDict[DailyTasksData.ClothesPool]);
        }
        else if (reward.type != TaskRewardType.None)
            GiveCurrencyRewards(reward.type, reward.amount, ParticleUIKeys.DAILY_TASK_FINAL_REWARD_TARGET_SPOT_KEY);
        ClaimDailyTaskReward(CompletedTodayTasks);
        ZVAnalyticsAdapter.SendEvent("CompletedDailyTasks", "dailytask_indexB", NeighbourCount);
    }

    public override void GiveCurrencyRewards(TaskRewardType rewardType, int amount, string particleSpotID) =>
        new TaskReward(rewardType, amount).Pay(particleSpotID, MaxPieces);

    /// <summary>Sets the time of the next tasks to the next morning.</summary>
    public override void SetTimerNextUpdateTask()
    {
        Data.NextTaskRefreshDate = NextMorning.At(DailyTasksData.HourToRefreshTasks);
        LoopTimer();
    }

    /// <summary>Selects the tasks of a new day, or continues the saved ones.</summary>
    public override void Initialize()
    {
        InitLists();
        // Before the board is placed, only the lists are prepared. OnBuilt calls Initialize again
        // once the flag is set.
        if (Data.IsTaskBuildingPlaced && CharactersManager.Instance is { } village) village.Loaded.Subscribe(this, Choose);
    }

    protected override void OnCreated() => RaiseFinishLoading();

    protected override void OnStarted()
    {
        Log.Info("DailyTasksManager Start".SetColor("#BEF319"));
        Listen(() => BuildingObject.OnBuildingPlacedGlobal += OnBuilt, () => BuildingObject.OnBuildingPlacedGlobal -= OnBuilt);
        Initialize();
    }

    private void OnBuilt(BuildingObject building, PlacingType placingType)
    {
        var id = building.BuildingData?.ID;
        // The flag keeps a further placement of a notice board from starting the first tasks
        // again. It is set before the unlocking, whose save then includes it.
        if (id == BuildingIds.NoticeBoard && !Data.IsTaskBuildingPlaced)
        {
            Data.IsTaskBuildingPlaced = true;
            UnlockDailyTasksByType(SnuvelDailyTaskTypes.TUTORIAL_TASKS);
            Initialize();
        }
        else if (id == BuildingIds.ClothesStore && Data.HasFinishedTimerTutorial
            && !UnlockedItemTasks.Exists(static t => t is ChangeClothesDailyTask))
        {
            Log.Info("Unlock Change Clothes Task".SetColor("#C6FF93"));
            UnlockKinds(aboutClothes: true);
        }
    }

    private void Choose()
    {
        Unlock();
        var isDue = TimeUtils.TimeHasPassed(EndTime);
        // The first wait ended while the game wasn't running. TimerComplete calls Initialize,
        // which leads to Choose again, so this run must stop here.
        if (isDue && Data is { HasCompletedTutorialTasks: true, HasFinishedTimerTutorial: false })
        {
            TimerComplete();
            return;
        }
        // New tasks are also selected before the time is due if the saved list is empty.
        if (Data.HasFinishedTimerTutorial && (isDue || Data.TasksForToday.Count == 0)) SelectTasksForToday();
        else if (!Data.HasFinishedTimerTutorial && Data.TutorialTasks.Count == 0) SelectTasksTutorial();
        else
        {
            TasksForToday = GetTasksFromStructSaveManager([.. Data.TasksForToday]);
            LoadTasksForToday();
            // The tutorial about the notice board needs a completed task.
            if (!Data.HasFinishedTimerTutorial) CheckCompletedTasks();
            // The time is due here only while the first tasks have no date yet, and then there is
            // nothing to count down.
            if (!isDue) LoopTimer();
        }
        Log.Info("FINISHED INITIALIZE DailyTasks".SetColor("#FFC0CB"));
        Initialized = true;
        // PlaceBuildingTask counts this event, so the tasks must have been selected or loaded
        // before it is raised.
        OnInitialized.Raise();
        OnBoardChanged.Raise();
    }

    private void Unlock()
    {
        if (!Data.HasFinishedTimerTutorial)
        {
            UnlockDailyTasksByType(SnuvelDailyTaskTypes.TUTORIAL_TASKS);
            return;
        }
        UnlockKinds(aboutClothes: false);
        // The player can change clothes only after the clothes store has been built.
        if (MainSceneController.Instance!.GetPlacedBuildingById(BuildingIds.ClothesStore, out _))
            UnlockKinds(aboutClothes: true);
    }

    private void UnlockKinds(bool aboutClothes)
    {
        foreach (var (type, _, tasks) in DailyTasksData.TypeDailyTasks)
        {
            // The first task stands for its whole type, so each type needs at least one. With
            // aboutClothes false, a type matches if its first task is not about clothes.
            var isMeant = tasks[0] is ChangeClothesDailyTask == aboutClothes;
            if (isMeant && type != SnuvelDailyTaskTypes.TUTORIAL_TASKS) UnlockDailyTasksByType(type);
        }
    }

    private void SelectTasksTutorial()
    {
        TasksForToday = [.. GetTasksFromType(SnuvelDailyTaskTypes.TUTORIAL_TASKS).Where(Draw)];
        foreach (var task in TasksForToday) task.SetInProgress();
        Data.HasClaimedDailyReward = false;
        UpdateTasksSaveManager();
        OnTodayTasksUpdated.Raise();
    }

    private void LoopTimer()
    {
        TimersManager.SetLoopableTimer(this, 0.5f, Tick);
        // Gives listeners a value at once instead of after the first tick. The cast drops
        // fractions: 59.9 becomes 59.
        OnTimerUpdated.Raise((int)RemainingTime);
    }

    private void Tick()
    {
        if (TimeUtils.TimeHasPassed(EndTime)) TimerComplete();
        else if (NextMorning.IsBefore(EndTime, DailyTasksData.HourToRefreshTasks))
        {
            SetTimerNextUpdateTask();
            SaveDailyTaskData();
        }
        OnTimerUpdated.Raise((int)RemainingTime);
    }

    private void TimerComplete()
    {
        // Counted before the reset below, because the event at the end reports the finished day.
        var completed = GetTaskCompletedCount();
        TimersManager.ClearTimer(Tick);
        Data.NextTaskRefreshDate = "";
        if (!Data.HasFinishedTimerTutorial) Log.Info("Timer Tutorial Complete".SetColor("#92FF2C"));
        // Must be set before Initialize. With the date cleared and the first reward claimed,
        // Choose would otherwise come straight back here without end.
        Data.HasFinishedTimerTutorial = true;
        ResetTasksForToday();
        SaveDailyTaskData();
        Initialize();
        ZVAnalyticsAdapter.SendEvent(
            "RefreshDailyTasks", new Dictionary<string, object> { ["dailytask_indexB"] = NeighbourCount, ["daily_completed"] = completed });
    }
}
