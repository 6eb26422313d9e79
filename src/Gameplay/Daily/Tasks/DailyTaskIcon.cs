/*
 * Keeps the notice board button over the village up to date. Compose builds the button and
 * registers it with the HUD for tutorials, and OnCreated subscribes Show to the manager's board
 * event. Show then reads visibility, counter and badge afresh from the manager, while a click
 * opens the window of daily tasks.
 */
namespace Fernhallow;

/// <summary>Button over the village that opens the notice board. It shows how many tasks are completed.</summary>
public sealed class DailyTaskIcon : Component
{
    public required SceneObject Button { get; init; }
    public required SceneObject _NotificationIcon { get; init; }
    public required Label _ProgressText { get; init; }

    internal static SceneObject Compose(InGameUIController hud)
    {
        var badge = Ui.Badge("!").Hidden();
        var progress = Ui.Heading("", RectLayout.At(0.5f, 0, 90, 34, 34, 16), 22);
        var button = Ui.RoundButton("icon-tasks", Ui.Key("Daily_Hud"), null, RectLayout.Center(0, 0), 0.8f).Holding(badge, progress);
        var icon = new DailyTaskIcon { Button = button, _NotificationIcon = badge, _ProgressText = progress.Label() };
        button.Button().Clicked += icon.OpenDailyTasksWindow;
        // Tutorials only enable and disable the button. This class decides whether the button is visible.
        hud.DailyTasksButton = new UITutorialButton { button = button.Button() };
        // The button starts hidden until Show runs for the first time. The component sits on the
        // outer container, so switching the button off leaves the component's own object active.
        return Ui.Container("Tasks", RectLayout.At(0, 0, 110, 116, 30, 524), button.Hidden()).With(icon, hud.DailyTasksButton);
    }

    public void OpenDailyTasksWindow() => MenuController.Instance.ShowWindow(WindowIDs.DAILY_TASKS_WINDOW_ID, hideOtherWindows: true);

    /// <summary>
    /// The event is static and can outlive this icon, so the subscription is paired with its
    /// removal.
    /// </summary>
    protected override void OnCreated() =>
        Listen(() => SnuvelDailyTaskManager.OnBoardChanged += Show, () => SnuvelDailyTaskManager.OnBoardChanged -= Show);

    private void Show()
    {
        var tasks = SnuvelDailyTaskManager.Instance;
        Button.Active = tasks.IsTaskBuildingPlaced;
        _ProgressText.Text = $"{tasks.GetTaskCompletedCount()}/{tasks.TasksForToday.Count}";
        _NotificationIcon.Active = tasks.HasTaskToClaim;
    }
}
