/*
 * Builds the card of one day and fills it from a saved gift and a state. `Compose` creates the
 * scene objects, then the component that refers to them, and last connects the two buttons to it.
 * The window passes `Appearance` to `DailyRewardTesterStates`, which switches the buttons and the
 * stamp and sets the sizes, while `SetData` sets sprites, texts and offsets. A tap on a button
 * only calls the gift manager; the card changes when the window reacts to the manager's update
 * event and calls `Open` or `SetData`.
 */
namespace Fernhallow;

/// <summary>Card of one day in the window with the daily gifts.</summary>
public sealed class DailyRewardContainer : Component, IClicked
{
    private const float LidSeconds = 0.35f;
    private const float GiftSeconds = 0.45f;
    private const float StampSeconds = 0.25f;

    private static readonly Vector2 _size = new(212, 312);

    /// <summary>
    /// Set by `SetData`, and decides whether the card itself reacts to taps.
    /// </summary>
    private bool _isUpcoming;

    /// <summary>
    /// Counted from 0, so the label and the object name show `Day + 1`.
    /// </summary>
    public required int Day { get; init; }
    public required Image Card { get; init; }
    public required SceneObject Gift { get; init; }
    public required SceneObject _AmountContainer { get; init; }
    public required Label _AmountText { get; init; }
    public required Image _IconImage { get; init; }
    public required Label _DayIndex { get; init; }
    public required SceneObject Stamp { get; init; }

    /// <summary>Buttons that are visible only on today's card.</summary>
    public required IReadOnlyList<SceneObject> Buttons { get; init; }
    public required ParticleUISpot _ParticleSpot { get; init; }

    /// <summary>
    /// Depends on the state, because `SetRewardState` changes the size: 272 for today's card, 212
    /// for the others.
    /// </summary>
    public float Width => Owner.Transform.Size.X;

    /// <summary>Objects that the card shows in each state. Today's card has buttons, and the cards of earlier days have a stamp.</summary>
    internal DailyRewardTesterStates.Reward Appearance => field ??= new()
    {
        name = Owner.Name, rewardObject = Owner, itemIconReward = Gift, selectedToActivate = Buttons, claimedToActivate = [Stamp],
        baseSize = _size, selectedSize = new Vector2(272, 436), selectedItemIconRewardScale = 1.45f, deselectedItemIconRewardScale = 1,
    };

    internal static SceneObject Compose(int day, Sprite? icon)
    {
        // The id differs for each day. The claim methods hand it to the gift manager, so it has to
        // stay unique among the cards.
        var spot = new ParticleUISpot { Id = "DailyReward_" + day };
        var gift = Ui.Image(icon, RectLayout.Center(130, 130)).With(spot);
        var amount = Ui.Text("", RectLayout.Fill(46, 0, 0, 0), 28, FontWeight.ExtraBold);
        var coin = Ui.Image("icon-coin", RectLayout.At(0, 0.5f, 40, 40, 6, 0));
        var price = Ui.Container("Amount", RectLayout.At(0.5f, 0, 170, 44, 0, 34), coin, amount);
        var label = Ui.Text("", RectLayout.Row(1, 40, -36), 26, FontWeight.ExtraBold);
        var stamp = Ui.Image("daily-stamp", RectLayout.Center(150, 150));
        var open = Ui.TextButton(Ui.Key("Gifts_Open"), null, RectLayout.At(0.5f, 0, 232, 80, 0, 34));
        var twice =
            Ui.PriceButton("icon-video", Ui.Key("Gifts_Double"), null, RectLayout.At(0.5f, 0, 220, 74, 0, -56), ButtonStyle.Secondary);
        var card = new Image { Sprite = Sprites.Get("daily-card") };
        var container = new DailyRewardContainer
        {
            Day = day, Card = card, Gift = gift, _AmountContainer = price, _AmountText = amount.Label(), _IconImage = coin.Get<Image>()!,
            _DayIndex = label.Label(), Stamp = stamp, Buttons = [open, twice], _ParticleSpot = spot,
        };
        open.Button().Clicked += container.ClaimReward;
        twice.Button().Clicked += container.DuplicateReward;
        // The pivot is in the middle of the top edge, so today's taller card grows downwards and
        // its top stays at the rope.
        return Ui.Container("Day " + (day + 1), RectLayout.Center(_size.X, _size.Y) with { Pivot = new Vector2(0.5f, 1) },
            Ui.Image("daily-peg", RectLayout.At(0.5f, 1, 40, 84, 0, 48)), label, gift, price, stamp, open, twice).With(card, container);
    }

    public void ClaimReward() => SnuvelDailyRewardManager.Instance.ClaimDailyReward(_ParticleSpot.Id);

    public void DuplicateReward() => SnuvelDailyRewardManager.Instance.ClaimDoubleReward(_ParticleSpot.Id);

    /// <summary>
    /// Sets nothing that `SetRewardState` sets, so the order of the two calls doesn't matter.
    /// </summary>
    public void SetData(DailyRewardStructSaveManager gift, RewardState state)
    {
        var isToday = state == RewardState.Selected;
        _isUpcoming = state == RewardState.NextDayReward;
        Card.Sprite = Sprites.Get(isToday ? "daily-card-today" : state == RewardState.Claimed ? "daily-card-done" : "daily-card");
        _DayIndex.Text = Localization.GetFormat("Gifts_Day", NumberText.Of(Day + 1));
        // Gift and stamp share one offset, so that the stamp lands on the gift.
        Gift.Transform.Offset = Stamp.Transform.Offset = new Vector2(0, isToday ? 44 : -4);
        // `or` belongs to the pattern, so this reads as (coins or gems) and not claimed. Gifts of
        // other types show no amount.
        _AmountContainer.Active = gift.Type is TaskRewardType.Coins or TaskRewardType.Gems && state != RewardState.Claimed;
        _AmountContainer.Transform.Offset = new Vector2(0, isToday ? 122 : 34);
        _AmountText.Text = Numbers.Format(gift.Amount);
        _IconImage.Sprite = Sprites.Get(gift.Type == TaskRewardType.Gems ? "icon-gem" : "icon-coin");
    }

    bool IClicked.WantsClicks => _isUpcoming;

    /// <summary>Shakes a gift that can't be opened before its day.</summary>
    void IClicked.OnClicked(Pointer pointer)
    {
        Zelt.AudioManager?.PlaySoundOneShotByName("NotAllowed_SFX_UI");
        Gift.Shake(14, 1.2f);
    }

    /// <summary>Plays the animation in which the gift opens and the card is stamped.</summary>
    /// <returns>Duration of the animation in seconds.</returns>
    internal float Open()
    {
        // Hidden before the animation starts, so that the gift can't be claimed again while it
        // opens.
        foreach (var button in Buttons) button.Active = false;
        var (gift, stamp) = (Gift.Transform, Stamp.Transform);
        // The animation is relative to the current scale: from 1.45 on today's card, the gift
        // grows to 1.74 and then shrinks to about 1.3.
        var size = gift.Scale.X;
        Tweens.Kill(gift);
        gift.ScaleTo(size * 1.2f, LidSeconds).With(Ease.OutBack)
            .OnComplete(() => gift.ScaleTo(size * 0.9f, GiftSeconds).With(Ease.OutQuad).OnComplete(() =>
        {
            Stamp.Active = true;
            stamp.Scale = new Vector2(2);
            stamp.ScaleTo(1, StampSeconds).With(Ease.InQuad);
        }));
        // The three steps run one after another, 0.35 + 0.45 + 0.25 = 1.05 seconds. The window
        // waits this long before it refreshes, so a further step must be added to the sum, or the
        // refresh would cut it off.
        return LidSeconds + GiftSeconds + StampSeconds;
    }
}
