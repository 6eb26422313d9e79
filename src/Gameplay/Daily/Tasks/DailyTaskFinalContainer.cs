/*
 * Builds the note for the day's final reward and redraws it from the manager's state. Compose
 * creates the scene objects and passes them to the component, whose SetData then derives the
 * counter, ticks, button, stamp and gift from the list of tasks and the manager's
 * HasClaimedDailyReward. A click on the button runs ClaimFinalReward, which asks the manager for
 * the reward and then redraws the note. The component keeps no progress of its own, so SetData can
 * be called again at any time.
 */
namespace Fernhallow;

/// <summary>Note on the notice board with the reward for completing all tasks of the day.</summary>
public sealed class DailyTaskFinalContainer : Component
{
    public required IReadOnlyList<Image> _CompletedCheckmarks { get; init; }
    public required Label _ProgressText { get; init; }
    public required Button _CollectButton { get; init; }
    public required SceneObject _MainCheckmark { get; init; }
    public required SceneObject Gift { get; init; }

    /// <param name="mostTasks">Largest number of tasks on one day.</param>
    internal static SceneObject Compose(int mostTasks)
    {
        // Creates a tick for the largest possible day, because SetData only shows or hides
        // existing ticks and never adds one.
        var ticks = Enumerable.Range(0, mostTasks).Select(static _ => Ui.Image("daily-tick-empty", RectLayout.Center(52, 52))).ToArray();
        var progress = Ui.Text("", RectLayout.Center(200, 40, 0, -112), 26, FontWeight.ExtraBold);
        var take = Ui.TextButton(Ui.Key("Daily_Take"), null, RectLayout.At(0.5f, 0, 232, 84, 0, 22));
        var gift = Ui.Image("daily-gift", RectLayout.Fill());
        // The reward flies from this container, because the picture of the gift is hidden when the reward is given.
        var place = Ui.Container("Gift", RectLayout.Center(200, 200, 0, 70), gift)
            .With(new ParticleUISpot { Id = ParticleUIKeys.DAILY_TASK_FINAL_REWARD_TARGET_SPOT_KEY });
        var stamp = Ui.Image("daily-stamp", RectLayout.Center(180, 180, 0, 60)).Hidden();
        var prize = new DailyTaskFinalContainer
        {
            _CompletedCheckmarks = [.. ticks.Select(static t => t.Get<Image>()!)], _ProgressText = progress.Label(),
            _CollectButton = take.Button(), _MainCheckmark = stamp, Gift = gift,
        };
        take.Button().Clicked += prize.ClaimFinalReward;
        // The reason is a delegate, so it counts the tasks when it is asked for, not when the note
        // is built. A task in ReadyToClaim still counts as remaining until its own reward is
        // taken.
        take.Button().DisabledReason = static () => DailyTaskContainer.RemainingText(
            SnuvelDailyTaskManager.Instance.TasksForToday.Count(static t => t.Status != TasksStatus.Completed));
        return Ui.Container("Prize", RectLayout.Center(290, 500, 480, -18),
            Ui.Image("daily-note-prize", RectLayout.Fill()),
            Ui.Text(Ui.Key("Daily_AllDone"), RectLayout.At(0.5f, 1, 200, 44, 0, -34), 28, FontWeight.ExtraBold),
            place, Ui.Row(RectLayout.Center(240, 52, 0, -66), 14, ticks), progress, take, stamp).With(prize);
    }

    public void ClaimFinalReward()
    {
        // The claim comes before SetData, which reads HasClaimedDailyReward to choose between gift
        // and stamp.
        SnuvelDailyTaskManager.Instance.ClaimFinalReward();
        SetData(SnuvelDailyTaskManager.Instance.TasksForToday);
    }

    public void SetData(IReadOnlyList<DailyTaskItemData> tasksForToday)
    {
        var completed = tasksForToday.Count(static t => t.Status == TasksStatus.Completed);
        _ProgressText.Text = $"{completed}/{tasksForToday.Count}";
        // Ticks fill from the first one by number, not by which task is done. With 5 ticks, 3
        // tasks and 2 completed, ticks 0 and 1 are filled, 2 is empty, and 3 and 4 are hidden.
        for (var i = 0; i < _CompletedCheckmarks.Count; i++)
        {
            _CompletedCheckmarks[i].Owner.Active = i < tasksForToday.Count;
            _CompletedCheckmarks[i].Sprite = Sprites.Get(i < completed ? "daily-tick" : "daily-tick-empty");
        }
        CheckForAllTasksToBeCompleted(completed, tasksForToday.Count);
        var isClaimed = SnuvelDailyTaskManager.Instance.HasClaimedDailyReward;
        _CollectButton.Owner.Active = !isClaimed;
        _MainCheckmark.Active = isClaimed;
        Gift.Active = !isClaimed;
    }

    /// <summary>Enables the button if all tasks are completed and the reward has not been taken.</summary>
    public void CheckForAllTasksToBeCompleted(int completedTasks, int tasksForToday) =>
        _CollectButton.Interactable = completedTasks == tasksForToday && !SnuvelDailyTaskManager.Instance.HasClaimedDailyReward;
}
