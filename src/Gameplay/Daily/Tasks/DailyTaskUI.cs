/*
 * Shows the day's tasks as notes, together with the prize note and a countdown to the next tasks.
 * Compose builds a fixed set of notes, and Show fills them whenever the window opens. While the
 * window exists, OnStarted's subscriptions keep it current: a new list of tasks refills
 * everything, a board change or a claimed note redraws only the prize, and the timer updates the
 * clock. All data is read from the manager, so nothing here needs saving.
 */
namespace Fernhallow;

/// <summary>Window of the notice board, with a note for each task and the reward for completing all of them.</summary>
public sealed class DailyTaskUI : MenuWindow
{
    public required IReadOnlyList<DailyTaskContainer> _TaskContainers { get; init; }
    public required DailyTaskFinalContainer _FinalContainer { get; init; }
    public required Label _RemainingTimeText { get; init; }
    public required SceneObject _TimerContainer { get; init; }

    private static SnuvelDailyTaskManager Tasks => SnuvelDailyTaskManager.Instance;

    internal static SceneObject Compose()
    {
        // The number of notes is fixed here by MostTasks, the larger of MaxDailyTasks and the
        // number of tutorial tasks. With 3 and 5, there are 5 notes, and the prize note gets the
        // same number of ticks.
        var notes = Enumerable.Range(0, Resources.Load<DailyTasksData>(DailyTasksData.Path)!.MostTasks)
            .Select(static i => DailyTaskContainer.Compose(i)).ToArray();
        var prize = DailyTaskFinalContainer.Compose(notes.Length);
        var what = Ui.Text(Ui.Key("Daily_New"), RectLayout.Fill(60, 4, 278, 10), 26, FontWeight.SemiBold, TextAlign.Right);
        var time = Ui.Text("", RectLayout.Fill(214, 4, 20, 10), 26, FontWeight.ExtraBold, TextAlign.Left);
        var clock = Ui.Container("Next", RectLayout.At(0.5f, 0, 480, 60, 0, -34),
            Ui.Image("icon-clock", RectLayout.At(0, 0.5f, 66, 66, -14, 2)), what, time)
            .With(new Image { Sprite = Sprites.Get("ui-counter"), TakesTouches = false });
        var board = new SceneObject("Board")
        {
            Rect = RectLayout.Fill(30, 60, 30, 34),
            Components = { new Image { Sprite = Sprites.Get("daily-board"), TakesTouches = false } },
        };
        var window = new DailyTaskUI
        {
            _TaskContainers = [.. notes.Select(static n => n.Get<DailyTaskContainer>()!)],
            _FinalContainer = prize.Get<DailyTaskFinalContainer>()!, _RemainingTimeText = time.Label(), _TimerContainer = clock,
        };
        return Ui.WindowCanvas(window, WindowIDs.DAILY_TASKS_WINDOW_ID, Ui.Window(Ui.Key("Daily_Title"), 1460, 780, Ui.GoBack,
            board, Ui.Row(RectLayout.Center(930, 470, -180, -18), 30, notes), prize, clock));
    }

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        // The base call comes first, because ShowTime does nothing while the canvas is inactive.
        base.Show(animationTime, animationType, showDelay, OnComplete);
        SetTasksContainersData();
        // Fills the clock at once instead of waiting for the next OnTimerUpdated. The cast drops
        // fractions of a second.
        ShowTime((int)Tasks.RemainingTime);
    }

    /// <summary>
    /// Serves both the notes' own event and OnBoardChanged, so it may run more than once for one
    /// claim. That is harmless, as it only redraws the prize note.
    /// </summary>
    public void OnRewardClaimed() => _FinalContainer.SetData(Tasks.TasksForToday);

    protected override void OnStarted()
    {
        Listen(() => SnuvelDailyTaskManager.OnTodayTasksUpdated += SetTasksContainersData,
            () => SnuvelDailyTaskManager.OnTodayTasksUpdated -= SetTasksContainersData);
        Listen(Tasks, t => t.OnTimerUpdated += ShowTime, t => t.OnTimerUpdated -= ShowTime);
        foreach (var note in _TaskContainers) note.OnRewardClaimed += OnRewardClaimed;
        // The window updates itself after every change, because the developer console can complete tasks, too.
        Listen(() => SnuvelDailyTaskManager.OnBoardChanged += OnRewardClaimed,
            () => SnuvelDailyTaskManager.OnBoardChanged -= OnRewardClaimed);
    }

    private void SetTasksContainersData()
    {
        // Loops over notes rather than tasks, so that notes left over from a longer day are
        // hidden. The second check keeps the index inside today's list.
        for (var i = 0; i < _TaskContainers.Count; i++)
        {
            _TaskContainers[i].Owner.Active = i < Tasks.TasksForToday.Count;
            if (i < Tasks.TasksForToday.Count) _TaskContainers[i].SetTaskData(Tasks.TasksForToday[i]);
        }
        OnRewardClaimed();
    }

    private void ShowTime(int seconds)
    {
        if (!IsCanvasActive) return;
        // The whole clock disappears at zero, and a later positive value brings it back.
        _TimerContainer.Active = seconds > 0;
        _RemainingTimeText.Text = TimeUtils.GetTimeLeftText(TimeSpan.FromSeconds(seconds));
    }
}
