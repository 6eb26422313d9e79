/*
 * Shows the week's gifts as a row of cards, with a neighbour who speaks about today's gift or the
 * time until the next one. `Compose` builds a card for each day in the settings, and `Refresh`
 * derives each card's state from the gift manager's saved data, which it reads anew on each call.
 * `Show` refreshes at once, whereas an update from the manager after a claim first runs the
 * opening animation and refreshes afterwards. The manager's timer keeps the remaining time current
 * through `ShowTime`.
 */
namespace Fernhallow;

/// <summary>Window with the daily gifts of a week, which hang on a rope.</summary>
public sealed class DailyRewardUI : MenuWindow
{
    /// <summary>
    /// Space between neighbouring cards, used for both the total width and the step from card to
    /// card in `Refresh`.
    /// </summary>
    private const float Gap = 34;

    private static readonly string[] _messageKeys =
    [
        "Gifts_Words_1", "Gifts_Words_2", "Gifts_Words_3", "Gifts_Words_4", "Gifts_Words_5", "Gifts_Words_6", "Gifts_Words_7",
    ];

    /// <summary>
    /// Animation of the opening gift, if one was started. While it runs, `ShowTime` leaves the text
    /// alone.
    /// </summary>
    private Routine? _opening;

    public required DailyRewardTesterStates _RewardStates { get; init; }
    public required IReadOnlyList<DailyRewardContainer> _RewardContainers { get; init; }

    /// <summary>Text about today's gift, or the time until the next one.</summary>
    public required Label MessageText { get; init; }

    /// <summary>Neighbour that speaks the text.</summary>
    public required DialogFigure Speaker { get; init; }

    private static SnuvelDailyRewardManager RewardManager => SnuvelDailyRewardManager.Instance;

    internal static SceneObject Compose()
    {
        var days = Resources.Load<DailyRewardData>(DailyRewardData.Path)!.DaysRewards;
        var cards = days.Select(static (day, i) => DailyRewardContainer.Compose(i, day.IconTask)).ToArray();
        var words = Ui.Text("", RectLayout.Fill(36, 10, 36, 24), 30);
        var board = new SceneObject("Words")
        {
            Rect = RectLayout.Center(900, 108, 0, -436),
            Components = { new Image { Sprite = Sprites.Get("ui-answer"), TakesTouches = false } },
            Children = { words },
        };
        var speaker = DialogTemplates.Portrait(RectLayout.Center(224, 224, -320, -312), looksLeft: false);
        // The index is the day, here as well as in `rewards`, `RewardsForTheWeek` and
        // `CurrentDay`, so the order must be kept.
        DailyRewardContainer[] containers = [.. cards.Select(static c => c.Get<DailyRewardContainer>()!)];
        var looks = new DailyRewardTesterStates { rewards = [.. containers.Select(static c => c.Appearance)] };
        var window = new DailyRewardUI
        {
            _RewardStates = looks,
            _RewardContainers = containers,
            MessageText = words.Label(),
            Speaker = speaker.Get<DialogFigure>()!,
        };
        var rope = new SceneObject("Rope")
        {
            Rect = RectLayout.Row(0.5f, 28, 290, -40, -40),
            Components = { new Image { Sprite = Sprites.Get("daily-rope"), TakesTouches = false } },
        };
        // The button is at the last card and not in the corner of the screen. The window opens by itself, and a player who is about to tap
        // the menu button in that corner would close it unseen.
        var close = Ui.CloseButton(Ui.GoBack).At(RectLayout.Center(80, 87, 872, 276));
        return Ui.WindowCanvas(window, WindowIDs.DAILY_REWARD_WINDOW_ID, Ui.Container("Window", RectLayout.Fill(), Ui.Backdrop(),
            Ui.Container("Panel", RectLayout.Fill(),
                Ui.Container("Title", RectLayout.Center(620, 130, 0, 362), Ui.Ribbon(Ui.Key("Gifts_Title"))),
                rope, Ui.Container("Days", RectLayout.Fill(), cards).With(looks), speaker, board, close)));
    }

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        Speaker.Show(NarrativeAssets.GetCharacter("Scout"));
        base.Show(animationTime, animationType, showDelay, OnComplete);
        // Without this, an animation left from an earlier showing could refresh the window later
        // and hold back the time until then.
        _opening?.Stop();
        Refresh();
    }

    protected override void OnStarted()
    {
        Listen(() => SnuvelDailyRewardManager.OnDailyRewardUpdate += OnGiftsChanged, () =>
            SnuvelDailyRewardManager.OnDailyRewardUpdate -= OnGiftsChanged);
        Listen(RewardManager, g => g.OnTimerUpdated += ShowTime, g => g.OnTimerUpdated -= ShowTime);
    }

    /// <summary>Updates the window. If the player has just taken a gift, the animation of the opening gift is played first.</summary>
    private void OnGiftsChanged()
    {
        var data = RewardManager.GetDailyRewardsSaveData();
        _opening?.Stop();
        // The animation needs an open window and a claimed gift; other updates, such as a new day,
        // only refresh. `CurrentDay` is used as an index without a check, so it must be lower than
        // the number of cards.
        if (IsCanvasActive && data.HasClaimedToday) _opening = Run(Open(_RewardContainers[data.CurrentDay]));
        else Refresh();
    }

    private IEnumerator<Wait> Open(DailyRewardContainer today)
    {
        // The card keeps its large size during the wait, because only `Refresh` gives it the look
        // of a claimed one.
        yield return Wait.Seconds(today.Open());
        Refresh();
    }

    private void Refresh()
    {
        var data = RewardManager.GetDailyRewardsSaveData();
        // Limited by both counts, as the saved week may differ in length from the settings. Cards
        // without a saved gift are left as they are.
        for (var i = 0; i < _RewardContainers.Count && i < data.RewardsForTheWeek.Count; i++)
        {
            // With `CurrentDay` 2 and an unclaimed gift, cards 0 and 1 are claimed, card 2 is
            // selected and the rest are upcoming. After the claim card 2 counts as claimed too,
            // and no card is selected.
            var state = i > data.CurrentDay ? RewardState.NextDayReward
                : i == data.CurrentDay && !data.HasClaimedToday ? RewardState.Selected : RewardState.Claimed;
            _RewardStates.SetRewardState(i, state);
            _RewardContainers[i].SetData(data.RewardsForTheWeek[i], state);
        }
        // Calculated after the loop, because the states determine the widths. With seven cards,
        // one of them today's, the row is 6 × 212 + 272 + 6 × 34 = 1748 wide and starts at -874,
        // which centres it.
        var x = -(_RewardContainers.Sum(static c => c.Width) + Gap * (_RewardContainers.Count - 1)) / 2;
        foreach (var card in _RewardContainers)
        {
            // `x` is the left edge of the card, but the pivot is in its middle, hence the half
            // width.
            card.Owner.Transform.Offset = new Vector2(x + card.Width / 2, 290);
            x += card.Width + Gap;
        }
        // Before the claim the text depends on the day; an index past the last message starts
        // again at the first.
        if (data.HasClaimedToday) ShowTime((int)RewardManager.RemainingTime);
        else MessageText.Text = Localization.Get(_messageKeys[data.CurrentDay % _messageKeys.Length]);
    }

    private void ShowTime(int seconds)
    {
        // Called on each timer update, so it must not replace the words about a gift that is still
        // unclaimed or just opening. Zero seconds are ignored, and the previous text stays.
        if (IsCanvasActive && seconds > 0 && RewardManager.HasClaimedDailyReward && _opening is not { Running: true })
            MessageText.Text = Localization.GetFormat("Gifts_Next", TimeUtils.LengthOf(TimeSpan.FromSeconds(seconds)));
    }
}
