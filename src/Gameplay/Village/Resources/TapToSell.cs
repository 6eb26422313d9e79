namespace Fernhallow;

/// <summary>
/// Handles taps that miss the cards in the row of goods. Such a tap sells the nearest card, so the player can sell all goods by tapping at
/// one place. The row gets shorter with each sale, so the touch area keeps its former width for some seconds.
/// </summary>
internal sealed class TapToSell : Component, IClicked
{
    /// <summary>
    /// Seconds after a sale in which the touch area keeps its width. A tap where a card has been is meant for the goods, not for the house
    /// behind.
    /// </summary>
    private const float SellingSeconds = 4;

    /// <summary>
    /// Seconds for which the touch area keeps its width after a tap on it, because the next tap will come to the same place.
    /// </summary>
    private const float NextTapSeconds = 2;

    /// <summary>
    /// Seconds after an automatic sale in which a press at this place is still meant for the sold card. The player can't react earlier.
    /// </summary>
    private const float LateSeconds = 0.25f;

    /// <summary>
    /// Times until which the touch area keeps at least a certain width, in seconds like <see cref="Time.Seconds"/>. The first entry is for
    /// the width of one card, the second for the width of two cards, and so on.
    /// </summary>
    private readonly double[] _validUntil = new double[16];

    private double _sellingUntil;
    private float _pointerX; // horizontal position of the last touch, in pixels of the screen
    private (double Time, float X) _automaticSale; // the last one, in real seconds, and the middle of its card in pixels of the screen
    private int _lateFrame = -1; // frame in which a tap came too late

    /// <summary>Invisible area behind the cards that receives taps which miss them.</summary>
    public required SceneObject TouchArea { get; init; }

    private ResourceBarController Bar => field ??= Require<ResourceBarController>();

    private IEnumerable<ResourceBarObjectUI> ForSale => Bar.Cards.Where(static c => c.CanBeSold);

    bool IClicked.WantsClicks => ForSale.Any();

    void IClicked.OnClicked(Pointer pointer)
    {
        SellNearest(pointer);
        if (!IsTooLate) ForSale.MinBy(c => MathF.Abs(MiddleOf(c.Owner) - pointer.Position.X))?.SellForPlayer();
    }

    /// <summary>Whether the mouse is over a card. The player is then probably about to sell it.</summary>
    internal static bool IsMouseOverCard =>
        Touches.Mouse is { } at && EventSystem.HitsAt(at).FirstOrDefault()?.GetAbove<ResourceBarObjectUI>() is { Clicked: false };

    /// <summary>
    /// Whether the present tap is meant for a card that has just been sold automatically. Such a tap must not sell another card.
    /// </summary>
    internal bool IsTooLate => _lateFrame == Time.Frame;

    /// <summary>Returns the horizontal distance between the last touch and a place in the row, in pixels.</summary>
    internal float DistanceTo(SceneObject place) => MathF.Abs(MiddleOf(place) - _pointerX);

    protected override void OnStarted()
    {
        Listen(() => Touches.Missed += OnMissed, () => Touches.Missed -= OnMissed);
        Listen(() => Touches.RawTouch += OnRawTouch, () => Touches.RawTouch -= OnRawTouch);
        Listen(() => ResourceBarObjectUI.OnClickResource += OnSold, () => ResourceBarObjectUI.OnClickResource -= OnSold);
    }

    protected override void OnFrame()
    {
        KeepTouchArea(Bar.Length, SellingSeconds);
        var cards = Time.Seconds < _sellingUntil
            ? Array.FindLastIndex(_validUntil, static until => Time.Seconds < until) + 1 : Bar.Length;
        TouchArea.Rect = RectLayout.Center(cards * ResourceIcons.Size.X, ResourceIcons.Size.Y);
        TouchArea.Active = cards > 0; // an area without a width would still receive taps at its middle
    }

    private void OnSold(ResourceBarObjectUI card)
    {
        if (card.sellResourceType == SellResourceType.ByClick) _sellingUntil = Time.Seconds + SellingSeconds;
        else _automaticSale = (Time.RealSeconds, MiddleOf(card.Owner));
    }

    private void OnMissed(Pointer pointer, Control? disabledControl) => SellNearest(pointer);

    private void SellNearest(Pointer pointer)
    {
        if (pointer.Over != TouchArea) return;
        KeepTouchArea((int)MathF.Round(TouchArea.Transform.Size.X / ResourceIcons.Size.X), NextTapSeconds);
        _sellingUntil = Time.Seconds + SellingSeconds;
    }

    /// <summary>Resets the touch area when the player touches something else.</summary>
    private void OnRawTouch(Finger finger, TouchPhase phase)
    {
        _pointerX = finger.Position.X;
        _lateFrame = phase == TouchPhase.Released && ComesTooLate(finger) ? Time.Frame : -1;
        if (phase != TouchPhase.Pressed || !TouchArea.Active) return;
        var isOnGround = TouchArea.Transform.Bounds.Contains(TouchArea.Transform.FromScreen(finger.Position));
        if (isOnGround || Require<SwipeToSell>().TryBegin(finger)) return;
        Array.Clear(_validUntil);
        Bar.CloseGaps();
    }

    /// <summary>
    /// Whether a finger has pressed the place of a card that was sold automatically just before or since then. A player who taps repeatedly
    /// at one place wants to sell all cards, so only the first tap can come too late.
    /// </summary>
    private bool ComesTooLate(Finger finger) => finger.TapCount == 1 && finger.PressTime <= _automaticSale.Time + LateSeconds
        && MathF.Abs(ToRow(_automaticSale.X) - ToRow(finger.PressPosition.X)) <= ResourceIcons.Size.X / 2;

    private void KeepTouchArea(int cards, float seconds)
    {
        for (var i = 0; i < Math.Min(cards, _validUntil.Length); i++) _validUntil[i] = Math.Max(_validUntil[i], Time.Seconds + seconds);
    }

    /// <summary>Converts a horizontal position from pixels of the screen to the units of the row.</summary>
    private float ToRow(float x) => TouchArea.Transform.FromScreen(new Vector2(x, 0)).X;

    /// <summary>Returns the horizontal middle of a card, in pixels of the screen.</summary>
    private static float MiddleOf(SceneObject card) => card.Transform.ToScreen(card.Transform.Bounds.Center).X;
}
