/*
 * Chooses the tasks of a day and keeps track of those unlocked and completed. Kinds are first
 * unlocked by type; SelectTasksForToday then draws among them and starts one task of each, while
 * LoadTasks brings back a saved day instead. A completed task calls CheckCompletedTasks, which
 * recounts the day. The lists share the task objects of DailyTasksData, so a change of status is
 * seen through each list that holds the task.
 */
using Fernhallow.Visitors;

namespace Fernhallow.Daily;

/// <summary>Picks the tasks of a day among the kinds that are unlocked, and counts those that are done.</summary>
public abstract class DailyTasksManager : ManagerBase
{
    /// <summary>All tasks of the day are done.</summary>
    public event Action? ReadyToClaimTaskReward;

    public DailyTasksData DailyTasksData { get; init; } = Resources.Load<DailyTasksData>(DailyTasksData.Path)!;
    public List<DailyTaskItemData> TasksForToday { get; protected set; } = [];
    public List<DailyTaskItemData> UnlockedItemTasks { get; private set; } = [];
    public List<DailyTaskItemData> CompletedItemTasks { get; private set; } = [];
    public int CompletedTodayTasks { get; private set; }

    /// <summary>
    /// Used as the balance index when a task is drawn; 0 while there is no CharactersManager.
    /// </summary>
    protected static int Neighbours => CharactersManager.Instance?.CurrentCharactersNumber() ?? 0;

    public void InitLists() => (TasksForToday, UnlockedItemTasks, CompletedItemTasks) = ([], [], []);

    public IEnumerable<DailyTaskItemData> GetAllTasks() => DailyTasksData.TypeDailyTasks.SelectMany(static k => k.DailyTaskItemsData);

    public IReadOnlyList<DailyTaskItemData> GetTasksFromType(string type) =>
        DailyTasksData.TypeDailyTasks.FirstOrDefault(k => k.type == type)?.DailyTaskItemsData ?? [];

    public int GetTaskCompletedCount() => TasksForToday.Count(static t => t.Status == TasksStatus.Completed);

    public int GetTaskInProgressCount() => TasksForToday.Count(static t => t.Status == TasksStatus.InProgress);

    /// <summary>Kinds by chance, never that of the first day.</summary>
    public List<TypeDailyTasksItem> GetRandomTypesOfTasks(int maxTasks)
    {
        var candidates = DailyTasksData.TypeDailyTasks.Where(static k => k.type != SnuvelDailyTaskTypes.TUTORIAL_TASKS).ToList();
        var picked = new List<TypeDailyTasksItem>();
        // Each pass removes a candidate, picked or not, so no kind comes twice and the loop ends.
        // Fewer than maxTasks come back when too few kinds are unlocked.
        while (picked.Count < maxTasks && candidates.Count > 0)
        {
            var index = Dice.Int(0, candidates.Count);
            // Looking at the first task is enough, because UnlockDailyTasksByType adds the tasks
            // of a kind together.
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
            // A kind with no task left to start is passed over without a substitute, so the day
            // can be shorter than the maximum.
            if (kind.DailyTaskItemsData.FirstOrDefault(static t => t.Status == TasksStatus.NotStarted) is not { } task) continue;
            // The amount has to be drawn before the task starts counting, because AddProgress
            // compares against it.
            task.Draw(Neighbours);
            task.SetInProgress();
            TasksForToday.Add(task);
        }
    }

    public virtual void OnCompleteTask(DailyTaskItemData task)
    {
        // CheckCompletedTasks reports finished tasks anew at each recount, so those already listed
        // are skipped.
        if (!CompletedItemTasks.Contains(task)) CompletedItemTasks.Add(task);
    }

    /// <summary>
    /// Counts from zero each time. With a maximum of 3, two finished tasks raise nothing and the
    /// third raises the event. A later recount raises it again, so handlers must bear repeated
    /// calls.
    /// </summary>
    public void CheckCompletedTasks()
    {
        CompletedTodayTasks = 0;
        foreach (var task in TasksForToday.Where(static t => t.Status == TasksStatus.Completed).ToArray())
        {
            OnCompleteTask(task);
            CompletedTodayTasks++;
        }
        if (CompletedTodayTasks >= DailyTasksData.MaxDailyTasks) ReadyToClaimTaskReward.Raise();
    }

    public virtual void UnlockDailyTasksByType(string type)
    {
        var tasks = GetTasksFromType(type);
        if (tasks.Count == 0) Log.Error("No se encuentra el tipo de tarea: " + type);
        // Tasks already unlocked are left out, so that unlocking a kind again doesn't set a
        // running task back to NotStarted.
        foreach (var task in tasks.Except(UnlockedItemTasks).ToArray())
        {
            UnlockedItemTasks.Add(task);
            task.SetNotStarted();
        }
    }

    public void ResetTasksForToday()
    {
        foreach (var task in TasksForToday) task.ResetTask();
    }

    /// <summary>The tasks of a saved day. What they ask for and pay is drawn anew.</summary>
    protected void LoadTasks(List<TasksStructSaveManager> saved)
    {
        TasksForToday = [];
        foreach (var record in saved)
        {
            // A saved id that the data doesn't contain is skipped.
            if (GetAllTasks().FirstOrDefault(t => t.ID == record.id) is not { } task) continue;
            task.Draw(Neighbours);
            task.Restore(record);
            TasksForToday.Add(task);
            // Restore has already set this status, so the call raises no event and only starts the
            // listening.
            if (record.status == TasksStatus.InProgress) task.SetInProgress();
        }
        // Comes after the loop because the count goes through TasksForToday, which must be
        // complete by then.
        CheckCompletedTasks();
    }
}
