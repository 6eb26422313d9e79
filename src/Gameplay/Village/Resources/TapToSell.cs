namespace Fernhallow;

/// <summary>
/// A tap that misses the cards sells the nearest one: whoever taps on at one place sells them all. The row gets shorter meanwhile, so the
/// ground that takes such taps stays as wide as the row was lately.
/// </summary>
internal sealed class TapToSell : Component, IClicked
{
    /// <summary>A hand that sells goes on for so long: where a card lay it means the goods, and not the house behind them.</summary>
    private const float SecondsOfSelling = 4;

    /// <summary>After a tap on the ground the next one comes within this time, to the same place.</summary>
    private const float SecondsToNextTap = 2;

    /// <summary>For a row of one card, of two and so on: until when taps are still meant for it.</summary>
    private readonly double[] _meantUntil = new double[16];

    private double _sellingUntil;
    private float _pointerX; // where it has last touched the screen

    /// <summary>Lies behind the cards and takes what misses them.</summary>
    public required SceneObject TouchArea { get; init; }

    private ResourceBarController Bar => field ??= Require<ResourceBarController>();

    private IEnumerable<ResourceBarObjectUI> ForSale => Bar.Cards.Where(static c => c.CanBeSold);

    bool IClicked.WantsClicks => ForSale.Any();

    void IClicked.OnClicked(Pointer pointer)
    {
        SellNearest(pointer);
        ForSale.MinBy(c => MathF.Abs(MiddleOf(c.Owner) - pointer.Position.X))?.OnClick();
    }

    /// <summary>The mouse rests on a card, most likely to sell it.</summary>
    internal static bool IsMouseOverCard =>
        Touches.Mouse is { } at && EventSystem.HitsAt(at).FirstOrDefault()?.GetAbove<ResourceBarObjectUI>() is { Clicked: false };

    /// <summary>How far the hand is from a place in the row.</summary>
    internal float DistanceTo(SceneObject place) => MathF.Abs(MiddleOf(place) - _pointerX);

    protected override void OnStarted()
    {
        Listen(() => Touches.Missed += OnMissed, () => Touches.Missed -= OnMissed);
        Listen(() => Touches.RawTouch += OnRawTouch, () => Touches.RawTouch -= OnRawTouch);
        Listen(() => ResourceBarObjectUI.OnClickResource += OnSold, () => ResourceBarObjectUI.OnClickResource -= OnSold);
    }

    protected override void OnFrame()
    {
        KeepTouchArea(Bar.Length, SecondsOfSelling);
        var cards = Time.Seconds < _sellingUntil
            ? Array.FindLastIndex(_meantUntil, static until => Time.Seconds < until) + 1 : Bar.Length;
        TouchArea.Rect = RectLayout.Center(cards * ResourceIcons.Size.X, ResourceIcons.Size.Y);
        TouchArea.Active = cards > 0; // even without a width it would take what meets its middle
    }

    private void OnSold(ResourceBarObjectUI card)
    {
        if (card.sellResourceType == SellResourceType.ByClick) _sellingUntil = Time.Seconds + SecondsOfSelling;
    }

    private void OnMissed(Pointer pointer, Control? disabledControl) => SellNearest(pointer);

    private void SellNearest(Pointer pointer)
    {
        if (pointer.Over != TouchArea) return;
        KeepTouchArea((int)MathF.Round(TouchArea.Transform.Size.X / ResourceIcons.Size.X), SecondsToNextTap);
        _sellingUntil = Time.Seconds + SecondsOfSelling;
    }

    /// <summary>A hand that does something else isn't selling any more.</summary>
    private void OnRawTouch(Finger finger, TouchPhase phase)
    {
        _pointerX = finger.Position.X;
        if (phase != TouchPhase.Pressed || !TouchArea.Active) return;
        var isOnGround = TouchArea.Transform.Bounds.Contains(TouchArea.Transform.FromScreen(finger.Position));
        if (isOnGround || Require<SwipeToSell>().TryBegin(finger)) return;
        Array.Clear(_meantUntil);
        Bar.CloseGaps();
    }

    private void KeepTouchArea(int cards, float seconds)
    {
        for (var i = 0; i < Math.Min(cards, _meantUntil.Length); i++) _meantUntil[i] = Math.Max(_meantUntil[i], Time.Seconds + seconds);
    }

    /// <summary>Across the screen.</summary>
    private static float MiddleOf(SceneObject card) => card.Transform.ToScreen(card.Transform.Bounds.Center).X;
}
