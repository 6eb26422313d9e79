namespace Fernhallow;

/// <summary>
/// Base class for the management of daily tasks. It selects the tasks of a day from the unlocked types, and counts the completed ones.
/// </summary>
public abstract class DailyTasksManager : ManagerBase
{
    /// <summary>Raised when all tasks of the day are completed.</summary>
    public event Action? ReadyToClaimTaskReward;

    public DailyTasksData DailyTasksData { get; init; } = Resources.Load<DailyTasksData>(DailyTasksData.Path)!;
    public List<DailyTaskItemData> TasksForToday { get; protected set; } = [];
    public List<DailyTaskItemData> UnlockedItemTasks { get; private set; } = [];
    public List<DailyTaskItemData> CompletedItemTasks { get; private set; } = [];
    public int CompletedTodayTasks { get; private set; }

    public List<TasksStructSaveManager> TasksForTodayStruct => ConvertTaskForTodayToStruct();
    public List<string> CompletedTasksIds => GetCompletedTasksIds();
    public List<string> UnlockedTasksIds => GetUnlockedTasksIds();

    protected static int NeighbourCount => CharactersManager.Instance?.CurrentCharactersNumber() ?? 0;

    /// <summary>
    /// Selects the tasks of a new day. The scene doesn't call this method, but the hidden <see cref="ManagerBase.Initialize"/> of the base
    /// class.
    /// </summary>
    public new virtual void Initialize() => SetDailyTasksInNotStarted(UnlockedItemTasks);

    public void InitLists() => (TasksForToday, UnlockedItemTasks, CompletedItemTasks) = ([], [], []);

    public IEnumerable<DailyTaskItemData> GetAllTasks() => DailyTasksData.TypeDailyTasks.SelectMany(static k => k.DailyTaskItemsData);

    public IReadOnlyList<DailyTaskItemData> GetTasksFromType(string type)
    {
        if (FindKind(type) is { } kind) return kind.DailyTaskItemsData;
        Log.Error("TasksType is null");
        return [];
    }

    public static DailyTaskItemData? GetFirstTaskNotStarted(TypeDailyTasksItem kind) =>
        kind.DailyTaskItemsData.FirstOrDefault(static t => t.Status == TasksStatus.NotStarted);

    public Sprite? GetSpriteByType(string type) => FindKind(type)?.IconTask;

    public TypeDailyTasksItem? GetTypeByDailyTask(DailyTaskItemData task) =>
        DailyTasksData.TypeDailyTasks.FirstOrDefault(k => k.DailyTaskItemsData.Contains(task));

    public int GetTaskCompletedCount() => TasksForToday.Count(static t => t.Status == TasksStatus.Completed);

    public int GetTaskInProgressCount() => TasksForToday.Count(static t => t.Status == TasksStatus.InProgress);

    /// <summary>Returns random unlocked types of tasks. The type of the first day is never included.</summary>
    public List<TypeDailyTasksItem> GetRandomTypesOfTasks(int maxTasks)
    {
        var candidates = DailyTasksData.TypeDailyTasks.Where(static k => k.type != SnuvelDailyTaskTypes.TUTORIAL_TASKS).ToList();
        var picked = new List<TypeDailyTasksItem>();
        while (picked.Count < maxTasks && candidates.Count > 0)
        {
            var index = Dice.Int(0, candidates.Count);
            if (UnlockedItemTasks.Contains(candidates[index].DailyTaskItemsData[0])) picked.Add(candidates[index]);
            candidates.RemoveAt(index);
        }
        return picked;
    }

    public virtual void SelectTasksForToday()
    {
        CompletedItemTasks.Clear();
        TasksForToday = [];
        foreach (var kind in GetRandomTypesOfTasks(DailyTasksData.MaxDailyTasks))
        {
            if (GetFirstTaskNotStarted(kind) is not { } task || !Draw(task)) continue;
            task.SetInProgress();
            task.SetIconTask(kind.IconTask);
            TasksForToday.Add(task);
        }
    }

    /// <summary>Continues the tasks of a saved day. Their required amounts and rewards are chosen at random again.</summary>
    public virtual void LoadTasksForToday()
    {
        if (TasksForToday.Count == 0) Log.Error("TasksForToday is null or empty");
        TasksForToday.RemoveAll(static t => !Draw(t));
        foreach (var task in TasksForToday.ToArray())
        {
            task.LoadTaskFromSaveManager();
            if (task.Status is TasksStatus.ReadyToClaim or TasksStatus.Completed) task.Fill();
            if (CompletedItemTasks.Contains(task)) task.SetCompleted();
            else if (task.Status == TasksStatus.InProgress) task.SetInProgress();
            if (GetTypeByDailyTask(task) is { type: not SnuvelDailyTaskTypes.TUTORIAL_TASKS } kind) task.SetIconTask(kind.IconTask);
        }
    }

    public virtual void OnCompleteTask(DailyTaskItemData task)
    {
        if (!CompletedItemTasks.Contains(task)) CompletedItemTasks.Add(task);
    }

    public virtual void CheckCompletedTasks()
    {
        CompletedTodayTasks = 0;
        foreach (var task in TasksForToday.Where(static t => t.Status == TasksStatus.Completed).ToArray())
        {
            OnCompleteTask(task);
            CompletedTodayTasks++;
        }
        ClaimDailyTaskReward(CompletedTodayTasks);
    }

    public virtual void ClaimDailyTaskReward(int completedTasks)
    {
        if (completedTasks >= DailyTasksData.MaxDailyTasks) ReadyToClaimTaskReward.Raise();
    }

    public virtual void UnlockDailyTasksByType(string type)
    {
        if (FindKind(type) is not { } kind)
        {
            Log.Error("No se encuentra el tipo de tarea: " + type);
            return;
        }
        foreach (var task in kind.DailyTaskItemsData.Except(UnlockedItemTasks).ToArray())
        {
            UnlockedItemTasks.Add(task);
            task.SetNotStarted();
        }
    }

    /// <summary>Sets the time at which new tasks appear.</summary>
    public abstract void SetTimerNextUpdateTask();

    /// <summary>Gives the reward for completing all tasks of the day.</summary>
    public abstract void ClaimFinalReward();

    /// <param name="particleSpotID">Id of the place on the screen from which the reward flies.</param>
    public abstract void GiveCurrencyRewards(TaskRewardType rewardType, int amount, string particleSpotID);

    public void ResetTasksForToday()
    {
        foreach (var task in TasksForToday) task.ResetTask();
    }

    public void SetTasksNotStartedByID(IReadOnlyCollection<string> taskIDs)
    {
        if (taskIDs.Count == 0) Log.Error("TaskIDs is null or empty");
        SetDailyTasksInNotStarted(GetTasksByIdsFromSaveManager(taskIDs));
    }

    public static void SetDailyTasksInNotStarted(IEnumerable<DailyTaskItemData> list)
    {
        foreach (var task in list) task.SetNotStarted();
    }

    /// <summary>Returns the tasks with these ids, in the same order. Ids that no longer exist are left out.</summary>
    public List<DailyTaskItemData> GetTasksByIdsFromSaveManager(IEnumerable<string> tasksIds) =>
        [.. tasksIds.Select(id => GetAllTasks().FirstOrDefault(t => t.ID == id)).OfType<DailyTaskItemData>()];

    /// <summary>Returns the tasks of saved records, with their saved progress.</summary>
    public List<DailyTaskItemData> GetTasksFromStructSaveManager(IReadOnlyCollection<TasksStructSaveManager> listStructTasks)
    {
        if (listStructTasks.Count == 0) Log.Error("TasksStruct is null or empty");
        var tasks = new List<DailyTaskItemData>();
        foreach (var record in listStructTasks)
        {
            if (GetAllTasks().FirstOrDefault(t => t.ID == record.id) is not { } task) continue;
            task.Restore(record);
            tasks.Add(task);
        }
        return tasks;
    }

    public List<TasksStructSaveManager> ConvertTaskForTodayToStruct() => [.. TasksForToday.Select(static t => t.Save())];

    public List<TasksStructSaveManager> GetTaskStructFromType(string type) => [.. GetTasksFromType(type).Select(static t => t.Save())];

    public List<string> GetCompletedTasksIds() => [.. CompletedItemTasks.Select(static t => t.ID)];

    public List<string> GetUnlockedTasksIds()
    {
        if (UnlockedItemTasks.Count == 0) Log.Error("UnlockedItemTasks is null or empty");
        return [.. UnlockedItemTasks.Select(static t => t.ID)];
    }

    /// <summary>Completes all tasks of the day. Only for tests by developers.</summary>
    public void CompleteAllTasks()
    {
        foreach (var task in TasksForToday.ToArray()) task.SetCompleted();
    }

    /// <summary>Chooses the required amount and the reward of a task at random.</summary>
    /// <returns>False if the amounts in the table are missing or invalid. The task is then left out.</returns>
    protected static bool Draw(DailyTaskItemData task)
    {
        try
        {
            (task.RequireAmountToComplete, task.Reward) =
                (task.CalculateRequiredAmount(NeighbourCount), task.CalculateReward(NeighbourCount));
            return true;
        }
        catch (InvalidDataException exception)
        {
            Log.Error(exception.Message);
            return false;
        }
    }

    private TypeDailyTasksItem? FindKind(string type) => DailyTasksData.TypeDailyTasks.FirstOrDefault(k => k.type == type);
}
