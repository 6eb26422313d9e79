/*
 * Keeps the daily tasks in one saved record and decides what is on offer. OnStarted calls
 * Initialize, which waits for the board to be placed and then for the village to load before
 * Choose picks new tasks or restores the saved ones. ClaimFinalReward and SelectTasksForToday set
 * the next refresh date and start a half-second timer; once the date has passed, TimerComplete
 * empties the day and calls Initialize again. Values are set straight on Data, so a call to
 * SaveDailyTaskData has to follow.
 */
using Fernhallow.Visitors;

namespace Fernhallow.Daily;

/// <summary>
/// Runs the notice board: nothing before it stands, then one note that is done at once, and from the next morning on three tasks a day.
/// </summary>
public sealed class SnuvelDailyTaskManager : DailyTasksManager
{
    private const string Board = "dailytasks.specialbuilding";

    /// <summary>
    /// The events are static and would otherwise keep subscribers from before a restart.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(
        static () => (OnInitialized, OnTodayTasksUpdated, OnTaskCompleted) = (null, null, null));

    private readonly SavedRecord<DailyTaskSaveData> _record = new("b4e74461-937d-4903-9a80-108d5d50147f", static () => new());
    /// <summary>
    /// Held only to hear of the board being placed; the next Initialize disposes it.
    /// </summary>
    private Listening? _building;

    public static event Action? OnInitialized;

    /// <summary>Other tasks hang there.</summary>
    public static event Action? OnTodayTasksUpdated;

    /// <summary>For each task that is done, at every count.</summary>
    public static event Action<DailyTaskItemData>? OnTaskCompleted;

    /// <summary>Seconds until the next tasks.</summary>
    public event Action<int>? OnTimerUpdated;

    public static SnuvelDailyTaskManager Instance => Scenes.TheOrNew<SnuvelDailyTaskManager>();

    public bool HasClaimedDailyReward => Data.HasClaimedDailyReward;

    /// <summary>The first reward of all was taken.</summary>
    public bool HasCompletedTutorialTasks => Data.HasCompletedTutorialTasks;

    public bool HasSeenAd => Data.HasSeenAd;
    public bool IsTaskBuildingPlaced => Data.IsTaskBuildingPlaced;
    public DateTime EndTime => Data.NextTaskRefreshTime;
    /// <summary>
    /// The clock is taken 0.1 s early, so 9.95 s left count as 10.05 and show as 10 once cut to an
    /// int. A date gone by, or none, gives 0.
    /// </summary>
    public double RemainingTime => Math.Max(0, (EndTime - NTimeManager.CurrentTime.AddSeconds(-0.1)).TotalSeconds);

    private DailyTaskSaveData Data => _record.Value;

    /// <summary>
    /// Takes over the unlocked and completed ids from the base class. The tasks of the day are not
    /// copied here but in UpdateTasksSaveManager.
    /// </summary>
    public void SaveDailyTaskData() => _record.Change(r =>
    {
        r.KEY = "DailyTasksSaveData";
        r.UnlockedTasks = UnlockedTasksIds;
        r.CompletedTasks = CompletedTasksIds;
    });

    public void UpdateTasksSaveManager()
    {
        // Both fields get the same list. Choose restores from TasksForToday and looks at
        // TutorialTasks only to see whether the tutorial was picked already.
        Data.TasksForToday = Data.TutorialTasks = TasksForTodayStruct;
        SaveDailyTaskData();
    }

    public override void UnlockDailyTasksByType(string type)
    {
        base.UnlockDailyTasksByType(type);
        SaveDailyTaskData();
    }

    public override void OnCompleteTask(DailyTaskItemData task)
    {
        base.OnCompleteTask(task);
        // Subscribers run before the save, so what they change in the record is saved with it.
        OnTaskCompleted.Raise(task);
        SaveDailyTaskData();
    }

    public override void SelectTasksForToday()
    {
        base.SelectTasksForToday();
        Data.HasClaimedDailyReward = false;
        // This comes before the save, so that the new date is saved together with the new tasks.
        SetTimerNextUpdateTask();
        UpdateTasksSaveManager();
        OnTodayTasksUpdated.Raise();
    }

    /// <summary>The last reward of the day.</summary>
    /// <param name="from">Where it is seen flying from.</param>
    public void ClaimFinalReward(SceneObject? from)
    {
        // With three tasks and two done, 2 < 3 ends it here; a reward already taken does too.
        if (HasClaimedDailyReward || GetTaskCompletedCount() < TasksForToday.Count) return;
        // Set and saved before anything is given, so a second call stops at the check above.
        Data.HasClaimedDailyReward = true;
        if (!Data.HasCompletedTutorialTasks)
        {
            // The tutorial has no refresh date until its reward is taken; only now does the wait
            // for the next day begin.
            Data.HasCompletedTutorialTasks = true;
            SetTimerNextUpdateTask();
        }
        SaveDailyTaskData();
        // Clothing ignores the amount; whatever is neither Item nor Gems is paid in coins.
        var reward = Dice.Pick(DailyTasksData.PossibleRewards);
        if (reward.type == TaskRewardType.Item)
        {
            var store = StoreClothesController.Instance;
            store.BuyClotheBox(store.ClotheBoxesDataDict[DailyTasksData.ClothesPool], noCost: true, 1);
        }
        else Rewards.Give(reward.type == TaskRewardType.Gems ? Reward.Gems(reward.amount) : Reward.Coins(reward.amount), from);
        ZVAnalyticsAdapter.SendEvent("CompletedDailyTasks", "dailytask_indexB", Neighbours);
    }

    /// <summary>Begins a day, or goes on with the one that was saved.</summary>
    public override void Initialize()
    {
        InitLists();
        // Initialize runs again after each refresh and once the board is placed; without this,
        // OnBuilt could be subscribed twice.
        _building?.Dispose();
        if (!Data.IsTaskBuildingPlaced)
        {
            _building = Listen(
                () => BuildingObject.OnBuildingPlacedGlobal += OnBuilt, () => BuildingObject.OnBuildingPlacedGlobal -= OnBuilt);
            return;
        }
        if (CharactersManager.Instance is { } village) village.Loaded.WhenDone(this, Choose);
    }

    protected override void OnCreated() => RaiseFinishLoading();

    protected override void OnStarted()
    {
        Log.Info("DailyTasksManager Start".SetColor("#BEF319"));
        Initialize();
    }

    private void OnBuilt(BuildingObject building, PlacingType placingType)
    {
        // The event comes for other buildings as well; only the board starts the tasks.
        if (building.BuildingData?.ID != Board) return;
        Data.IsTaskBuildingPlaced = true;
        SaveDailyTaskData();
        Initialize();
    }

    /// <summary>
    /// The saved flags decide. A tutorial that is over and due goes through TimerComplete; later
    /// days get new tasks when due or empty; a tutorial not yet picked is picked; all else is
    /// restored.
    /// </summary>
    private void Choose()
    {
        Unlock();
        var isDue = TimerUtils.TimeHasPassed(EndTime);
        if (isDue && Data is { HasCompletedTutorialTasks: true, HasFinishedTimerTutorial: false })
        {
            // TimerComplete sets HasFinishedTimerTutorial and leads back here through Initialize,
            // so the second pass goes on to pick tasks. Returning keeps this pass from raising the
            // events too.
            TimerComplete();
            return;
        }
        if (Data.HasFinishedTimerTutorial && (isDue || Data.TasksForToday.Count == 0)) SelectTasksForToday();
        else if (!Data.HasFinishedTimerTutorial && Data.TutorialTasks.Count == 0) SelectTasksTutorial();
        else
        {
            TasksForToday = GetTasksFromStructSaveManager([.. Data.TasksForToday]);
            LoadTasksForToday();
            CheckCompletedTasks();
            // In the tutorial the date is still empty and so counts as passed: no timer runs until
            // the reward is taken.
            if (!isDue) LoopTimer();
        }
        Initialized = true;
        OnInitialized.Raise();
        OnTodayTasksUpdated.Raise();
    }

    private void Unlock()
    {
        // Until the tutorial's wait is over, no other kind is unlocked.
        if (!Data.HasFinishedTimerTutorial)
        {
            UnlockDailyTasksByType(SnuvelDailyTaskTypes.TUTORIAL_TASKS);
            return;
        }
        string[] kinds = [SnuvelDailyTaskTypes.DO_WORK,
            SnuvelDailyTaskTypes.DO_RESTING, SnuvelDailyTaskTypes.COLLECT_ACORNS, SnuvelDailyTaskTypes.CLAIM_VADO_REWARD];
        foreach (var kind in kinds) UnlockDailyTasksByType(kind);
        // Only what can be done: the camera has to be there, and something to put on.
        if (MenuController.Instance.menuWindows.Exists(static w => w.ID == WindowIDs.SCREENSHOT_WINDOW_ID))
            UnlockDailyTasksByType(SnuvelDailyTaskTypes.TAKE_PICTURES);
        if (MainSceneController.Instance!.GetPlacedBuildingById("clothes.store", out _))
            UnlockDailyTasksByType(SnuvelDailyTaskTypes.CHANGE_CLOTHES);
    }

    private void SelectTasksTutorial()
    {
        TasksForToday = [.. GetTasksFromType(SnuvelDailyTaskTypes.TUTORIAL_TASKS).Where(Draw)];
        foreach (var task in TasksForToday) task.SetInProgress();
        Data.HasClaimedDailyReward = false;
        // No refresh date is set here, unlike in SelectTasksForToday.
        UpdateTasksSaveManager();
    }

    private void SetTimerNextUpdateTask()
    {
        // The hour is counted from tomorrow: with 6 as the hour, tasks picked on the 3rd end on
        // the 4th at 06:00.
        Data.NextTaskRefreshDate = NumberText.ShortOf(NTimeManager.Today.AddDays(1).AddHours(DailyTasksData.HourToRefreshTasks));
        LoopTimer();
    }

    private void LoopTimer()
    {
        TimersManager.SetLoopableTimer(this, 0.5f, Tick);
        // Raised at once, so that a display need not wait for the first tick.
        OnTimerUpdated.Raise((int)RemainingTime);
    }

    private void Tick()
    {
        if (TimerUtils.TimeHasPassed(EndTime)) TimerComplete();
        // Read after TimerComplete, which may already have set a new date.
        OnTimerUpdated.Raise((int)RemainingTime);
    }

    private void TimerComplete()
    {
        // Counted before the reset, because the event below reports the day that has ended.
        var completed = GetTaskCompletedCount();
        // Cleared before Initialize, which may start the timer for the next day.
        TimersManager.ClearTimer(Tick);
        // An empty date reads as DateTime.MinValue, so Choose finds the tasks due and picks new
        // ones.
        Data.NextTaskRefreshDate = "";
        Data.HasFinishedTimerTutorial = true;
        ResetTasksForToday();
        SaveDailyTaskData();
        Initialize();
        ZVAnalyticsAdapter.SendEvent(
            "RefreshDailyTasks", new Dictionary<string, object> { ["dailytask_indexB"] = Neighbours, ["daily_completed"] = completed });
    }
}
