namespace Fernhallow;

/// <summary>A finger that is drawn along the row sells what it meets on its way, one card after the other.</summary>
internal sealed class SwipeToSell : Component, IDragged
{
    /// <summary>Each card is seen and heard to go.</summary>
    private const float SecondsBetweenSales = 0.07f;

    /// <summary>Goods come and go, and the row is centred: who aims at a long one begins far beside a short one, so much later at most.
    /// </summary>
    private const float SecondsOfAim = 15;

    /// <summary>To take the first card as well, one begins before it: so far beside the row a stroke is still one.</summary>
    private const float RoomToBegin = 110;

    /// <summary>Whoever has sold so many goods one by one is told of the stroke.</summary>
    private const int ManySales = 15;

    private const string KnowsSweeping = "KnowsSweeping";

    /// <summary>What the finger was drawn over, and is still to be sold.</summary>
    private readonly Queue<ResourceBarObjectUI> _queue = [];

    private double _nextSaleAt;
    private (int Cards, double Until) _longestRow;
    private int _soldSingly;

    /// <inheritdoc cref="TapToSell.TouchArea"/>
    public required SceneObject TouchArea { get; init; }

    private ResourceBarController Bar => field ??= Require<ResourceBarController>();

    /// <summary>Follows a finger that comes down beside the row, if it may be about to sell.</summary>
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
        if (_queue.Count == 0 || Time.Seconds < _nextSaleAt || !_queue.Peek().CanBeSold) return; // it has only just landed
        _nextSaleAt = Time.Seconds + SecondsBetweenSales;
        _soldSingly--; // the sale will count as one by a tap
        _queue.Dequeue().OnClick();
    }

    void IDragged.OnDragBegan(Pointer pointer) => Follow(pointer, pointer.PressPosition);

    void IDragged.OnDragged(Pointer pointer) => Follow(pointer, pointer.Position - pointer.Delta);

    protected override void OnStarted() =>
        Listen(() => ResourceBarObjectUI.OnClickResource += OnSold, () => ResourceBarObjectUI.OnClickResource -= OnSold);

    protected override void OnFrame()
    {
        var row = Math.Min(Bar.Length, Bar._MaxButtonsOnBar);
        if (row >= _longestRow.Cards || Time.Seconds >= _longestRow.Until) _longestRow = (row, Time.Seconds + SecondsOfAim);
    }

    private void OnSold(ResourceBarObjectUI card)
    {
        if (card.sellResourceType == SellResourceType.ByClick && ++_soldSingly == ManySales)
            PassingHint.ShowOnce(KnowsSweeping, "Hint_Sweeping");
    }

    /// <summary>Out there, where the row was, a house or somebody under the finger means the map.</summary>
    private bool IsNearRow(Finger finger)
    {
        var (row, at) = (TouchArea.Transform.Bounds, TouchArea.Transform.FromScreen(finger.Position));
        var aside = MathF.Abs(at.X - row.Center.X) - RoomToBegin;
        if (at.Y < row.Min.Y || at.Y > row.Max.Y || aside > _longestRow.Cards * ResourceIcons.Size.X / 2) return false;
        if (aside < row.Size.X / 2 || TapArea.At(finger.Position)?.Owner is not { } met) return true;
        return met.GetAbove<BuildingObject>() == null && met.GetBelow<Figure>().Count == 0;
    }

    /// <summary>A finger from beside the row that isn't drawn along it, or gets company, moves the map.</summary>
    private void Follow(Pointer pointer, Vector2 from)
    {
        if (Fingers.Find(pointer.Finger) is { StartedOverUI: false } beside && !(Fingers.Count == 1 && IsAlongRow(beside)))
            (beside.DragsWorldObject, beside.DragTarget) = (false, null);
        else SellBetween(from, pointer.Position);
    }

    private bool IsAlongRow(Finger finger)
    {
        var way = finger.Position - finger.PressPosition;
        var middle = TouchArea.Transform.ToScreen(TouchArea.Transform.Bounds.Center);
        return MathF.Abs(way.X) > MathF.Abs(way.Y) && way.X > 0 == middle.X > finger.PressPosition.X;
    }

    private void SellBetween(Vector2 from, Vector2 to)
    {
        var way = new RectF(Vector2.Min(from, to), Vector2.Max(from, to));
        var cards = Bar.Cards.Where(static c => c._ClickButton.IsInteractable);
        foreach (var card in cards.OrderBy(c => MathF.Abs(PlaceOf(c).Center.X - from.X)))
        {
            if (way.Intersects(PlaceOf(card)) && !_queue.Contains(card)) _queue.Enqueue(card);
        }
        if (_queue.Count > 1 && !SaveManager.GetPersistentVariable("Tutorial", KnowsSweeping, false))
            SaveManager.SetPersistentVariable("Tutorial", KnowsSweeping, true);

        static RectF PlaceOf(ResourceBarObjectUI card)
        {
            var place = card.Owner.Transform;
            return new RectF(place.ToScreen(place.Bounds.Min), place.ToScreen(place.Bounds.Max));
        }
    }
}
