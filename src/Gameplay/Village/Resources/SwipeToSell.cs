namespace Fernhallow;

/// <summary>Sells all goods over which the player swipes, one card after another.</summary>
internal sealed class SwipeToSell : Component, IDragged
{
    /// <summary>Delay between two sales, so that the player sees and hears each one.</summary>
    private const float SecondsBetweenSales = 0.07f;

    /// <summary>
    /// When the row has become shorter, a swipe may still begin at its former end for this number of seconds. The row is centred, so its
    /// ends move whenever goods come or go.
    /// </summary>
    private const float RowMemorySeconds = 15;

    /// <summary>
    /// Distance from the end of the row at which a swipe may begin, in pixels. To include the first card, the player begins beside it.
    /// </summary>
    private const float StartMargin = 110;

    /// <summary>Number of single sales after which a hint explains the swipe.</summary>
    private const int ManySales = 15;

    private const string SwipingLearnedKey = "KnowsSweeping";

    /// <summary>Cards that the finger has passed and that are not yet sold.</summary>
    private readonly Queue<ResourceBarObjectUI> _queue = [];

    private double _nextSaleAt;
    private (int Cards, double Until) _maxRowLength;
    private int _soldSingly;

    /// <inheritdoc cref="TapToSell.TouchArea"/>
    public required SceneObject TouchArea { get; init; }

    private ResourceBarController Bar => field ??= Require<ResourceBarController>();

    /// <summary>Treats a finger that is pressed beside the row as a possible swipe.</summary>
    /// <returns>Whether the finger now belongs to this component.</returns>
    internal bool TryBegin(Finger finger)
    {
        if (finger.StartedOverUI || Fingers.Count != 1 || !GameStates.Allows(PlayerAction.Sell)
            || GameStates.Is(GameState.Placing)) return false;
        if (!IsNearRow(finger)) return false;
        (finger.DragsWorldObject, finger.DragTarget) = (true, Owner);
        return true;
    }

    internal void SellNext()
    {
        while (_queue.TryPeek(out var next) && next.Clicked) _queue.Dequeue();
        // a card can't be sold directly after it has appeared
        if (_queue.Count == 0 || Time.Seconds < _nextSaleAt || !_queue.Peek().CanBeSold) return;
        _nextSaleAt = Time.Seconds + SecondsBetweenSales;
        _soldSingly--; // OnSold adds 1 for every sale, but a sale by a swipe must not be counted
        _queue.Dequeue().SellForPlayer();
    }

    void IDragged.OnDragBegan(Pointer pointer) => Follow(pointer, pointer.AimPosition);

    void IDragged.OnDragged(Pointer pointer) => Follow(pointer, pointer.Position - pointer.Delta);

    protected override void OnStarted() =>
        Listen(() => ResourceBarObjectUI.OnClickResource += OnSold, () => ResourceBarObjectUI.OnClickResource -= OnSold);

    protected override void OnFrame()
    {
        var row = Math.Min(Bar.Length, Bar._MaxButtonsOnBar);
        if (row >= _maxRowLength.Cards || Time.Seconds >= _maxRowLength.Until) _maxRowLength = (row, Time.Seconds + RowMemorySeconds);
    }

    private void OnSold(ResourceBarObjectUI card)
    {
        if (card.sellResourceType == SellResourceType.ByClick && ++_soldSingly == ManySales)
            PassingHint.ShowOnce(SwipingLearnedKey, "Hint_Sweeping");
    }

    /// <summary>
    /// Whether a finger is close enough to the row to begin a swipe. Beyond the current end of the row, a building or a character under the
    /// finger has priority.
    /// </summary>
    private bool IsNearRow(Finger finger)
    {
        var (row, at) = (TouchArea.Transform.Bounds, TouchArea.Transform.FromScreen(finger.Position));
        var aside = MathF.Abs(at.X - row.Center.X) - StartMargin;
        if (at.Y < row.Min.Y || at.Y > row.Max.Y || aside > _maxRowLength.Cards * ResourceIcons.Size.X / 2) return false;
        if (aside < row.Size.X / 2 || TapArea.At(finger.Position)?.Owner is not { } met) return true;
        return met.GetAbove<BuildingObject>() == null && met.GetBelow<Figure>().Count == 0;
    }

    /// <summary>
    /// Sells the cards that the finger has passed. A swipe that began beside the row moves the map instead when the finger no longer moves
    /// along the row, or when a second finger is pressed.
    /// </summary>
    private void Follow(Pointer pointer, Vector2 from)
    {
        if (Fingers.Find(pointer.Finger) is { StartedOverUI: false } beside && !(Fingers.Count == 1 && IsAlongRow(beside)))
            (beside.DragsWorldObject, beside.DragTarget) = (false, null);
        else SellBetween(SkipToAim(pointer, from), SkipToAim(pointer, pointer.Position));
    }

    /// <summary>
    /// If the first card has glided away from the finger just before the press, the swipe begins at that card. The way to it doesn't count.
    /// </summary>
    private static Vector2 SkipToAim(Pointer pointer, Vector2 at) =>
        (at.X - pointer.PressPosition.X) * (at.X - pointer.AimPosition.X) <= 0 ? pointer.AimPosition : at;

    private bool IsAlongRow(Finger finger)
    {
        var path = finger.Position - finger.PressPosition;
        var middle = TouchArea.Transform.ToScreen(TouchArea.Transform.Bounds.Center);
        return MathF.Abs(path.X) > MathF.Abs(path.Y) && path.X > 0 == middle.X > finger.PressPosition.X;
    }

    private void SellBetween(Vector2 from, Vector2 to)
    {
        var path = new RectF(Vector2.Min(from, to), Vector2.Max(from, to));
        var cards = Bar.Cards.Where(static c => c._ClickButton.IsInteractable);
        foreach (var card in cards.OrderBy(c => MathF.Abs(PlaceOf(c).Center.X - from.X)))
        {
            if (path.Intersects(PlaceOf(card)) && !_queue.Contains(card)) _queue.Enqueue(card);
        }
        if (_queue.Count > 1 && !SaveManager.GetPersistentVariable("Tutorial", SwipingLearnedKey, false))
            SaveManager.SetPersistentVariable("Tutorial", SwipingLearnedKey, true);

        static RectF PlaceOf(ResourceBarObjectUI card)
        {
            var place = card.Owner.Transform;
            return new RectF(place.ToScreen(place.Bounds.Min), place.ToScreen(place.Bounds.Max));
        }
    }
}
