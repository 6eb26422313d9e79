/*
 * Shows the day's tasks in three places: a note for each task, the prize for finishing them all,
 * and the button over the village that opens the board. In each, Compose builds the scene objects
 * and ties the button's click to the component. A note follows its own task through that task's
 * events, and the village button follows all of today's tasks, while the prize is redrawn when
 * SetData is called. Claims go from the button to the task or the manager, and the new state is
 * then read back from there.
 */
namespace Fernhallow.Daily;

/// <summary>One note on the board.</summary>
public sealed class DailyTaskContainer : Component
{
    /// <summary>
    /// Distance between the centres of two notes. Places 0, 1 and 2 lie at -500, -180 and 140; a
    /// fourth would land at 460, on top of the prize at 480.
    /// </summary>
    private const float Apart = 320;

    private DailyTaskItemData? _TaskData;

    public event Action? OnRewardClaimed;

    public required Image Note { get; init; }
    public required Image _TaskIcon { get; init; }
    public required Label _TaskDescription { get; init; }
    public required Slider _ProgressBar { get; init; }
    public required Label _TaskProgress { get; init; }
    public required Label _RewardText { get; init; }
    public required Image _RewardIcon { get; init; }
    public required Button _CollectButton { get; init; }
    public required SceneObject _CanClaimOutline { get; init; }

    /// <summary>Lies over a note that is done.</summary>
    public required SceneObject _IconState { get; init; }

    public DailyTaskItemData? TaskData => _TaskData;

    internal static SceneObject Compose(int place)
    {
        var icon = Ui.Picture((Picture?)null, RectLayout.At(0.5f, 1, 110, 110, 0, -50));
        var words = Ui.Text("", RectLayout.At(0.5f, 1, 236, 120, 0, -170), 26);
        var bar = Ui.Progress(0, RectLayout.At(0.5f, 0, 220, 36, 0, 128));
        var progress = Ui.Heading("", RectLayout.Fill(bottom: 2), 22);
        bar.Children.Add(progress);
        var price = Ui.PriceButton("icon-coin", "", null, RectLayout.At(0.5f, 0, 210, 84, 0, 24));
        var glow = Ui.Picture("fx-glow", RectLayout.Fill(-70, -70, -70, -70)).Hidden();
        var stamp = Ui.Picture("daily-stamp", RectLayout.Center(180, 180)).Hidden();
        var paper = new Image { Picture = Pictures.Get("daily-note"), Sliced = false, TakesTouches = false };
        var container = new DailyTaskContainer
        {
            Note = paper, _TaskIcon = icon.Get<Image>()!, _TaskDescription = words.Label(), _ProgressBar = bar.Get<Slider>()!,
            _TaskProgress = progress.Label(), _RewardText = price.Part("Price").Get<Label>()!,
                _RewardIcon = price.Part("Currency").Get<Image>()!,
            _CollectButton = price.Button(), _CanClaimOutline = glow, _IconState = stamp,
        };
        price.Button().Clicked += container.ClaimReward;
        return Ui.Area("Note " + (place + 1), RectLayout.Center(290, 470, -500 + place * Apart, -18),
            glow, Ui.Area("Paper", RectLayout.Fill()).With(paper), Ui.Picture("daily-pin", RectLayout.At(0.5f, 1, 44, 44, 0, 14)),
            icon, words, bar, price, stamp).With(container);
    }

    /// <summary>
    /// Pays once for a finished task. The check matters because GiveRewards tests nothing itself;
    /// the task's own ClaimReward then moves it to Completed, so a second click ends at the first
    /// line.
    /// </summary>
    public void ClaimReward()
    {
        if (_TaskData is not { Status: TasksStatus.ReadyToClaim } task) return;
        task.ClaimReward();
        task.GiveRewards(_CollectButton.Owner);
        OnRewardClaimed.Raise();
    }

    /// <summary>
    /// Ties the note to a task. The handlers leave the earlier task first, so a reused note doesn't
    /// react to two tasks, and setting the same task again doesn't double them. The closing calls
    /// draw the present state, because the events tell only of later changes.
    /// </summary>
    public void SetTaskData(DailyTaskItemData task)
    {
        Forget();
        _TaskData = task;
        task.OnTaskUpdated += SetProgress;
        task.OnStatusChanged += SetState;
        _TaskIcon.Picture = task.IconTask;
        _TaskDescription.Text = Localization.Get(task.LocalizationKey);
        _RewardText.Text = Numbers.Of(task.Reward.amount);
        _RewardIcon.Picture = Pictures.Get(task.Reward.type == TaskRewardType.Gems ? "icon-gem" : "icon-coin");
        SetState(task.Status);
        SetProgress(task);
    }

    /// <summary>
    /// Without this the task would keep calling a note that has been destroyed.
    /// </summary>
    protected override void OnDestroyed() => Forget();

    /// <summary>
    /// Has to run while _TaskData still holds the old task, so SetTaskData calls it before
    /// replacing the field.
    /// </summary>
    private void Forget()
    {
        if (_TaskData == null) return;
        _TaskData.OnTaskUpdated -= SetProgress;
        _TaskData.OnStatusChanged -= SetState;
    }

    /// <summary>
    /// Completed changes the paper, shows the stamp and hides the button. The outline and a button
    /// that can be pressed belong to ReadyToClaim alone; in a state such as InProgress the button
    /// still shows the reward but can't be pressed.
    /// </summary>
    private void SetState(TasksStatus status)
    {
        var isDone = status == TasksStatus.Completed;
        Note.Picture = Pictures.Get(isDone ? "daily-note-done" : "daily-note");
        _IconState.Active = isDone;
        _CanClaimOutline.Active = _CollectButton.Interactable = status == TasksStatus.ReadyToClaim;
        _CollectButton.Owner.Active = !isDone;
    }

    private void SetProgress(DailyTaskItemData task)
    {
        _TaskProgress.Text = $"{task.CurrentProgress}/{task.RequireAmountToComplete}";
        // The cast comes before the division, which would otherwise drop the fraction: 2 of 5
        // gives 0.4. When nothing is required the bar stays empty instead of dividing by zero.
        _ProgressBar.Value = task.RequireAmountToComplete > 0 ? (float)task.CurrentProgress / task.RequireAmountToComplete : 0;
    }
}

/// <summary>What waits for whoever has done all tasks.</summary>
public sealed class DailyTaskFinalContainer : Component
{
    public required IReadOnlyList<Image> _CompletedCheckmarks { get; init; }
    public required Label _ProgressText { get; init; }
    public required Button _CollectButton { get; init; }
    public required SceneObject _MainCheckmark { get; init; }

    internal static SceneObject Compose()
    {
        // Ticks at -66, 0 and 66 from the middle. SetData can show no more than these three, which
        // matches the default of MaxDailyTasks.
        var ticks = Enumerable.Range(0, 3).Select(static i =>
            Ui.Picture("daily-tick-empty", RectLayout.Center(52, 52, (i - 1) * 66, -66))).ToArray();
        var progress = Ui.Text("", RectLayout.Center(200, 40, 0, -112), 26, FontWeight.ExtraBold);
        var take = Ui.TextButton(Ui.Key("Daily_Take"), null, RectLayout.At(0.5f, 0, 232, 84, 0, 22));
        var stamp = Ui.Picture("daily-stamp", RectLayout.Center(180, 180, 0, 60)).Hidden();
        var prize = new DailyTaskFinalContainer
        {
            _CompletedCheckmarks = [.. ticks.Select(static t => t.Get<Image>()!)], _ProgressText = progress.Label(),
                _CollectButton = take.Button(),
            _MainCheckmark = stamp,
        };
        take.Button().Clicked += prize.ClaimFinalReward;
        return Ui.Area("Prize", RectLayout.Center(290, 500, 480, -18),
            [Ui.Picture("daily-note-prize", RectLayout.Fill()),
                Ui.Text(Ui.Key("Daily_AllDone"), RectLayout.At(0.5f, 1, 250, 44, 0, -26), 30, FontWeight.ExtraBold),
                Ui.Picture("daily-gift", RectLayout.Center(200, 200, 0, 70)), .. ticks, progress, take, stamp]).With(prize);
    }

    /// <summary>
    /// Leaves it to the manager what the claim brings. SetData comes second so that it reads
    /// HasClaimedDailyReward after the claim.
    /// </summary>
    public void ClaimFinalReward()
    {
        SnuvelDailyTaskManager.Instance.ClaimFinalReward(_CollectButton.Owner);
        SetData(SnuvelDailyTaskManager.Instance.TasksForToday);
    }

    public void SetData(IReadOnlyList<DailyTaskItemData> tasksForToday)
    {
        var completed = tasksForToday.Count(static t => t.Status == TasksStatus.Completed);
        var isClaimed = SnuvelDailyTaskManager.Instance.HasClaimedDailyReward;
        _ProgressText.Text = $"{completed}/{tasksForToday.Count}";
        // Ticks fill from the left by number, not by task: with 2 of 3 done the first two are
        // filled, whichever tasks those were. Ticks beyond the number of tasks are hidden.
        for (var i = 0; i < _CompletedCheckmarks.Count; i++)
        {
            _CompletedCheckmarks[i].Owner.Active = i < tasksForToday.Count;
            _CompletedCheckmarks[i].Picture = Pictures.Get(i < completed ? "daily-tick" : "daily-tick-empty");
        }
        _CollectButton.Interactable = !isClaimed && completed == tasksForToday.Count;
        _CollectButton.Owner.Active = !isClaimed;
        _MainCheckmark.Active = isClaimed;
    }
}

/// <summary>The way to the notice board, over the village.</summary>
public sealed class DailyTaskIcon : Component
{
    public required SceneObject Button { get; init; }
    public required SceneObject _NotificationIcon { get; init; }
    public required Label _ProgressText { get; init; }

    internal static SceneObject Compose(InGameUIController hud)
    {
        var badge = Ui.Badge("!").Hidden();
        var progress = Ui.Heading("", RectLayout.At(0.5f, 0, 90, 34, 34, 8), 22);
        var button = Ui.RoundButton("icon-tasks", Ui.Key("Daily_Hud"), null, RectLayout.Center(0, 0), 0.8f).Holding(badge, progress);
        var icon = new DailyTaskIcon { Button = button, _NotificationIcon = badge, _ProgressText = progress.Label() };
        button.Button().Clicked += icon.OpenDailyTasksWindow;
        // Only the button starts hidden. The component sits on the area around it, and Show brings
        // the button out once the task building is placed.
        return Ui.Area("Tasks", RectLayout.At(0, 0, 110, 116, 30, 524), button.Hidden()).With(icon);
    }

    public void OpenDailyTasksWindow() => MenuController.Instance.ShowWindow(WindowIDs.DAILY_TASKS_WINDOW_ID, hideOtherWindows: true);

    protected override void OnCreated() =>
        Listen(() => SnuvelDailyTaskManager.OnTodayTasksUpdated += Initialize, () =>
            SnuvelDailyTaskManager.OnTodayTasksUpdated -= Initialize);

    /// <summary>
    /// Runs whenever the day's tasks are updated. Taking the handler off before adding it keeps a
    /// single one on each task however often that happens; removing one that isn't there does
    /// nothing.
    /// </summary>
    private void Initialize()
    {
        foreach (var task in SnuvelDailyTaskManager.Instance.TasksForToday)
        {
            task.OnStatusChanged -= Show;
            task.OnStatusChanged += Show;
        }
        Show(default);
    }

    /// <summary>
    /// Ignores the status it is given and reads everything from the manager again, which is why
    /// Initialize can pass a default value.
    /// </summary>
    private void Show(TasksStatus _)
    {
        // Destroying the icon doesn't take Show off the tasks, so a task may still call it
        // afterwards.
        if (!Owner.Alive()) return;
        var tasks = SnuvelDailyTaskManager.Instance;
        Button.Active = tasks.IsTaskBuildingPlaced;
        _ProgressText.Text = $"{tasks.GetTaskCompletedCount()}/{tasks.TasksForToday.Count}";
        _NotificationIcon.Active = tasks.TasksForToday.Exists(static t => t.Status == TasksStatus.ReadyToClaim);
    }
}
