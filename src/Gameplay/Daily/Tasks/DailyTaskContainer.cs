/*
 * Displays one daily task at a time and lets the player collect its reward. Compose builds the
 * note without a task, and SetTaskData then binds it to one, which may be repeated with another
 * task. While bound, the note follows the task's events: SetState redraws the stamp, glow and
 * button, and SetProgress redraws the count and bar. ClaimReward pays through the task and then
 * raises OnRewardClaimed for listeners outside.
 */
namespace Fernhallow;

/// <summary>Note on the notice board that shows a daily task.</summary>
public sealed class DailyTaskContainer : Component
{
    /// <summary>
    /// Null until the first SetTaskData. It has to name the task whose events are subscribed,
    /// because Unsubscribe detaches from whatever is stored here.
    /// </summary>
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

    /// <summary>Place from which the reward flies. It stays active when the button is hidden.</summary>
    public required ParticleUISpot _ParticleSpot { get; init; }

    /// <summary>Text and icons of the note. They are paler when the note is stamped.</summary>
    public required Group NoteContent { get; init; }

    /// <summary>Stamp on the note of a completed task.</summary>
    public required SceneObject _IconState { get; init; }

    public DailyTaskItemData? TaskData => _TaskData;

    internal static SceneObject Compose(int place)
    {
        var icon = Ui.Image((Sprite?)null, RectLayout.At(0.5f, 1, 100, 100, 0, -38));
        var words = Ui.Text("", RectLayout.At(0.5f, 1, 236, 108, 0, -142), 26);
        var bar = Ui.Progress(0, RectLayout.At(0.5f, 0, 220, 36, 0, 172));
        var progress = Ui.Heading("", RectLayout.Fill(bottom: 2), 22);
        bar.Children.Add(progress);
        var payment = RectLayout.At(0.5f, 0, 210, 84, 0, 24);
        var take = Ui.TextButton(Ui.Key("Daily_Take"), null, payment);
        var coin = Ui.Image("icon-coin", RectLayout.At(0.5f, 0, 45, 45, -48, 117));
        var amount = Ui.Text("", RectLayout.At(0.5f, 0, 110, 45, 34, 117), 28, FontWeight.ExtraBold);
        // The id contains the place, so each note has its own starting point for rewards. Place 0
        // gives "DailyTask_0", although the object below is named "Note 1".
        var spot = new ParticleUISpot { Id = "DailyTask_" + place };
        var glow = Ui.Image("fx-glow", RectLayout.Fill(-70, -70, -70, -70)).Hidden();
        var stamp = Ui.Image("daily-stamp", RectLayout.Center(180, 180)).Hidden();
        var writing = new Group();
        var paper = new Image { Sprite = Sprites.Get("daily-note"), Sliced = false, TakesTouches = false };
        var container = new DailyTaskContainer
        {
            Note = paper, _TaskIcon = icon.Get<Image>()!, _TaskDescription = words.Label(), _ProgressBar = bar.Get<Slider>()!,
            _TaskProgress = progress.Label(), _RewardText = amount.Label(),
            _RewardIcon = coin.Get<Image>()!,
            _CollectButton = take.Button(), _CanClaimOutline = glow, _IconState = stamp,
            NoteContent = writing, _ParticleSpot = spot,
        };
        take.Button().Clicked += container.ClaimReward;
        // Reads the field on each call, so the text follows the current task and progress. With 10
        // required and 7 done it speaks of 3; without a task it is empty.
        take.Button().DisabledReason = () =>
            container._TaskData is { } task ? RemainingText(task.RequireAmountToComplete - task.CurrentProgress) : "";
        // The spot gets a container with the same rectangle as the button, so rewards start from
        // where the button is even after SetState has hidden it.
        return Ui.Container("Note " + (place + 1), RectLayout.Center(290, 470),
            glow, Ui.Container("Paper", RectLayout.Fill()).With(paper), Ui.Image("daily-pin", RectLayout.At(0.5f, 1, 44, 44, 0, 14)),
            Ui.Container("Writing", RectLayout.Fill(), icon, words, bar, coin, amount).With(writing),
            Ui.Container("Payment", payment).With(spot), take, stamp).With(container);
    }

    /// <summary>Returns a text that says how much is missing until the reward can be taken.</summary>
    internal static string RemainingText(int count) => count > 0 ? Localization.GetPlural("Daily_ToGo", NumberText.Of(count)) : "";

    public void ClaimReward()
    {
        // The pattern also fails when there is no task yet. The local variable keeps the steps
        // below on the same task, even if a listener binds the note to another one meanwhile.
        if (_TaskData is not { Status: TasksStatus.ReadyToClaim } task) return;
        task.ClaimReward();
        task.GiveRewards(_ParticleSpot.Id);
        // Raised last, so listeners run after the reward has been handed over.
        OnRewardClaimed.Raise();
    }

    public void SetTaskData(DailyTaskItemData task)
    {
        // Detaches from the previous task first. Otherwise that task would go on redrawing this
        // note, and binding the same task twice would run each handler twice.
        Unsubscribe();
        _TaskData = task;
        task.OnTaskUpdated += SetProgress;
        task.OnStatusChanged += SetState;
        _TaskIcon.Sprite = task.IconTask;
        _TaskDescription.Text = Localization.Get(task.LocalizationKey);
        _RewardText.Text = Numbers.Format(task.Reward.amount);
        // Every type other than gems gets the coin icon.
        _RewardIcon.Sprite = Sprites.Get(task.Reward.type == TaskRewardType.Gems ? "icon-gem" : "icon-coin");
        // The events report only later changes, so the current status and progress are drawn once
        // by hand.
        SetState(task.Status);
        SetProgress(task);
    }

    /// <summary>
    /// The task can outlive the note. Without this, its events would still call into a destroyed
    /// note and keep it in memory.
    /// </summary>
    protected override void OnDestroyed() => Unsubscribe();

    private void Unsubscribe()
    {
        if (_TaskData == null) return;
        _TaskData.OnTaskUpdated -= SetProgress;
        _TaskData.OnStatusChanged -= SetState;
    }

    private void SetState(TasksStatus status)
    {
        // These two are only logged. The code below then draws them like a task in progress: plain
        // paper, no glow and a button that can't be pressed.
        if (status is TasksStatus.Unavailable or TasksStatus.NotStarted) Log.Info("Task state not supported");
        var isDone = status == TasksStatus.Completed;
        Note.Sprite = Sprites.Get(isDone ? "daily-note-done" : "daily-note");
        _IconState.Active = isDone;
        NoteContent.Opacity = isDone ? 0.35f : 1;
        // Glow and button share one condition, so the note glows exactly when ClaimReward would
        // accept the click.
        _CanClaimOutline.Active = _CollectButton.Interactable = status == TasksStatus.ReadyToClaim;
        // Before completion the button stays visible though disabled, which leaves room for its
        // DisabledReason. A completed note shows the stamp instead.
        _CollectButton.Owner.Active = !isDone;
    }

    private void SetProgress(DailyTaskItemData task)
    {
        _TaskProgress.Text = $"{task.CurrentProgress}/{task.RequireAmountToComplete}";
        _ProgressBar.Value = task.CompletionPercentage;
    }
}
