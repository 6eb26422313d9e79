/*
 * Links the notice board to today's tasks. Follow puts Decide on each task whenever the list is
 * updated, and Decide starts the request while some task can be claimed and completes it
 * otherwise.
 */
namespace Fernhallow.Daily;

/// <summary>The notice board in the village. Its bubble tells that a task can be claimed.</summary>
public sealed class DailyTasksBuildingRequest : SpecialBuildingRequest
{
    protected override void HandleInitialization()
    {
        Listen(() => SnuvelDailyTaskManager.OnTodayTasksUpdated += Follow, () => SnuvelDailyTaskManager.OnTodayTasksUpdated -= Follow);
        // Tasks picked before the board began to listen are taken up here.
        Follow();
    }

    private void Follow()
    {
        foreach (var task in SnuvelDailyTaskManager.Instance.TasksForToday)
        {
            task.OnStatusChanged -= Decide;
            task.OnStatusChanged += Decide;
        }
        Decide(default);
    }

    private void Decide(TasksStatus _)
    {
        if (!BuildingObject.Alive()) return;
        if (SnuvelDailyTaskManager.Instance.TasksForToday.Exists(static t => t.Status == TasksStatus.ReadyToClaim)) StartRequest();
        else CompleteRequest();
    }
}
