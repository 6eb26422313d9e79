namespace Fernhallow;

/// <summary>The strip on which everything lands that visitors make, to be sold.</summary>
public sealed class ResourceBarController : Component, IClicked, IDragged
{
    /// <summary>After a sale the cards stay where they are for so long: the hand is on its way to the next one.</summary>
    private const float SecondsOfCalm = 1;

    /// <summary>Where a card lay so lately a hand that sells still means the goods, and not the house behind them.</summary>
    private const float SecondsOfHabit = 4;

    /// <summary>After such a tap the next one does, too.</summary>
    private const float SecondsToTapOn = 2;

    /// <summary>So long after a talk or the like nothing leaves the bar or gets cheaper: the player has to get there first. The same goes
    /// for the words that tell why it gets cheaper.</summary>
    private const float SecondsToCatchUp = 10;

    /// <summary>Between the sales of one stroke: each card is seen and heard to go.</summary>
    private const float SecondsBetweenSales = 0.07f;

    /// <summary>Whoever has sold so many goods one by one is told of the stroke.</summary>
    private const int ManySales = 15;

    /// <summary>A stroke may begin so far beside the row.</summary>
    private const float RoomToBegin = 110;

    /// <summary>So long after a row has become shorter a stroke still begins where it was.</summary>
    private const float SecondsOfAim = 15;

    private const string KnowsSweeping = "KnowsSweeping";

    /// <summary>Beside those on the bar, for a player who was busy.</summary>
    private const int MostKept = 24;

    private readonly List<SceneObject> _gaps = [];
    private readonly Queue<BuildingResourceData> _waiting = [];

    /// <summary>What a finger has just been drawn over.</summary>
    private readonly Queue<ResourceBarObjectUI> _swept = [];

    /// <summary>For a row of one card, of two and so on: until when taps are still meant for it.</summary>
    private readonly double[] _meantUntil = new double[16];

    private double _nextSaleAt;
    private double _calmAt;
    private double _sellingUntil;
    private double _caughtUpAt;
    private int _room;
    private int _soldSingly;
    private float _hand; // where it has last touched the screen
    private (int Cards, double Until) _widest;

    /// <summary>The icons that wait. Its first child is a fixed one.</summary>
    public required SceneObject _ResourceContainer { get; init; }

    /// <summary>Lies behind the cards and takes what misses them.</summary>
    public required SceneObject Ground { get; init; }

    public ResourceBarData _BarData { get; init; } = Resources.Load<ResourceBarData>(ResourceBarData.FILE_NAME)!;
    public int _MaxButtonsOnBar { get; init; } = 8;
    public int _CurrentResources { get; private set; }

    internal bool HasCaughtUp => Time.Seconds >= _caughtUpAt;

    public void OnResourceSpwaned(BuildingResourceData resourceData, Vector2 spawnPosition)
    {
        var screen = ParticlesUIManager.instance!;
        var config = screen.CoinsConfig;
        config.SetSpawnPointFromWorldPoint(spawnPosition);
        config.SetTargetPointFromCanvasPoint(ParticleUISpot.GetSpotById(ParticleUIKeys.RESOURCE_BAR_TARGET_SPOT_KEY));
        screen.SpawnParticles(
            ParticleUIKeys.RESOURCE_PARTICLE_PREFAB_KEY, 1, config, particle => particle.Part<Image>().Picture = resourceData.Icon, _ =>
        {
            _CurrentResources++;
            CheckForMaxResources();
            _waiting.Enqueue(resourceData);
            ShowWaiting();
        });
    }

    /// <summary>A card that is sold leaves its place empty for a moment: the next one must not slide under the finger.</summary>
    public void KeepPlace(SceneObject card)
    {
        LeaveGap(card.SiblingIndex);
        _calmAt = Time.Seconds + SecondsOfCalm;
    }

    public void OnClickResource(ResourceBarObjectUI resourceObject)
    {
        if (--_CurrentResources <= _MaxButtonsOnBar) _room = 0;
        if (resourceObject.sellResourceType != SellResourceType.ByClick) return;
        _sellingUntil = Time.Seconds + SecondsOfHabit;
        if (++_soldSingly == ManySales) PassingHint.Tell(KnowsSweeping, "Hint_Sweeping");
    }

    /// <summary>What a tap beside the cards may sell.</summary>
    private IEnumerable<ResourceBarObjectUI> ForSale =>
        _ResourceContainer.Children.Select(static c => c.Get<ResourceBarObjectUI>()!).Where(static c => c is { CanBeSold: true });

    bool IClicked.WantsClicks => ForSale.Any();

    /// <summary>A tap between the cards sells the nearest one: whoever taps on at one place sells them all.</summary>
    void IClicked.OnClicked(Pointer pointer)
    {
        TapOn(pointer);
        ForSale.MinBy(c => MathF.Abs(MiddleOf(c.Owner) - pointer.Position.X))?.OnClick();
    }

    /// <summary>Across the screen.</summary>
    private static float MiddleOf(SceneObject card) => card.Transform.ToScreen(card.Transform.Bounds.Center).X;

    void IDragged.OnDragBegan(Pointer pointer) => Follow(pointer, pointer.PressPosition);

    void IDragged.OnDragged(Pointer pointer) => Follow(pointer, pointer.Position - pointer.Delta);

    /// <summary>A finger from beside the row that isn't drawn along it, or gets company, moves the map.</summary>
    private void Follow(Pointer pointer, Vector2 from)
    {
        if (Fingers.Find(pointer.Finger) is { StartedOverUI: false } beside && !(Fingers.Count == 1 && IsAlongRow(beside)))
            (beside.Carries, beside.Drags) = (false, null);
        else Sweep(from, pointer.Position);
    }

    private bool IsAlongRow(Finger finger)
    {
        var way = finger.Position - finger.PressPosition;
        var middle = Ground.Transform.ToScreen(Ground.Transform.Bounds.Center);
        return MathF.Abs(way.X) > MathF.Abs(way.Y) && way.X > 0 == middle.X > finger.PressPosition.X;
    }

    /// <summary>A finger that is drawn along the row sells what it meets on its way.</summary>
    private void Sweep(Vector2 from, Vector2 to)
    {
        var way = new Box(Vector2.Min(from, to), Vector2.Max(from, to));
        var cards = _ResourceContainer.Children.Select(static c => c.Get<ResourceBarObjectUI>()!)
            .Where(static c => c is { Clicked: false, _ClickButton.IsInteractable: true });
        foreach (var card in cards.OrderBy(c => MathF.Abs(PlaceOf(c).Center.X - from.X)))
        {
            if (way.Meets(PlaceOf(card)) && !_swept.Contains(card)) _swept.Enqueue(card);
        }
        if (_swept.Count > 1 && !SaveManager.GetPersistentVariable("Tutorial", KnowsSweeping, false))
            SaveManager.SetPersistentVariable("Tutorial", KnowsSweeping, true);

        static Box PlaceOf(ResourceBarObjectUI card)
        {
            var place = card.Owner.Transform;
            return new Box(place.ToScreen(place.Bounds.Min), place.ToScreen(place.Bounds.Max));
        }
    }

    private void SellSwept()
    {
        while (_swept.TryPeek(out var next) && next.Clicked) _swept.Dequeue();
        if (_swept.Count == 0 || Time.Seconds < _nextSaleAt || !_swept.Peek().CanBeSold) return; // it has only just landed
        _nextSaleAt = Time.Seconds + SecondsBetweenSales;
        _soldSingly--; // the sale counts as one by itself
        _swept.Dequeue().OnClick();
    }

    /// <summary>The mouse rests on a card, most likely to sell it.</summary>
    private static bool IsAimedAt =>
        Touches.Mouse is { } at && EventSystem.HitsAt(at).FirstOrDefault()?.GetAbove<ResourceBarObjectUI>() is { Clicked: false };

    protected override void OnStarted()
    {
        Listen(() => CharacterRequest.OnResourceSpawned += OnResourceSpwaned,
            () => CharacterRequest.OnResourceSpawned -= OnResourceSpwaned);
        Listen(() => Touches.Missed += OnMissed, () => Touches.Missed -= OnMissed);
        Listen(() => Touches.Felt += OnFelt, () => Touches.Felt -= OnFelt);
        Listen(() => ResourceBarObjectUI.OnClickResource += OnClickResource, () => ResourceBarObjectUI.OnClickResource -= OnClickResource);
    }

    protected override void OnFrame()
    {
        if (!Play.Allows(Act.Sell) || !ResourceBarObjectUI.IsHalfPriceKnown) _caughtUpAt = Time.Seconds + SecondsToCatchUp;
        if (_gaps.Count > 0 && Time.Seconds >= _calmAt && !IsAimedAt && !Fingers.Down.Any(static f => f.StartedOverUI))
        {
            foreach (var gap in _gaps) gap.Destroy();
            _gaps.Clear();
        }
        SellSwept();
        ShowWaiting();
        SpreadGround();
    }

    /// <summary>What nobody has sold before leaving goes for half, as it would have a little later.</summary>
    protected override void OnQuit()
    {
        var cards = _ResourceContainer.Children.Select(static c => c.Get<ResourceBarObjectUI>());
        var left = cards.Where(static c => c is { Clicked: false }).Select(static c => c!.Resource).Concat(_waiting).ToArray();
        foreach (var resource in left)
        {
            CurrencyManager.Data.AddCoins((ResourcesManager.Instance?.GetResourceReward(resource.Id, false) ?? 0) / 2);
            ResourceBarObjectUI.Tell(resource, SellResourceType.ByTime);
        }
        _waiting.Clear();
    }

    /// <summary>New cards come to the end. Beside a place that is kept, or under the mouse, they must not move the others.</summary>
    private void ShowWaiting()
    {
        while (_waiting.Count > 0 && _ResourceContainer.Children.Count - 1 - _gaps.Count < _MaxButtonsOnBar)
        {
            var place = _ResourceContainer.Children.Count;
            if ((_gaps.Count > 0 || IsAimedAt) && place <= _MaxButtonsOnBar)
            {
                LeaveGap(1); // the row is centred: what grows at one end grows at the other
                place++;
            }
            else if (_gaps.Count > 1)
            {
                // Whoever taps on at one place must not meet there what can't be sold yet.
                var gap = _gaps.MaxBy(g => MathF.Abs(MiddleOf(g) - _hand))!;
                place = gap.SiblingIndex;
                gap.Destroy();
                _gaps.Remove(gap);
            }
            else if (_gaps.Count > 0) return; // the only free place is under the finger
            CreateResource(_waiting.Dequeue(), place);
        }
    }

    /// <summary>As wide as the row has been lately.</summary>
    private void SpreadGround()
    {
        KeepGround(_ResourceContainer.Children.Count - 1, SecondsOfHabit);
        var row = Math.Min(_ResourceContainer.Children.Count - 1, _MaxButtonsOnBar);
        if (row >= _widest.Cards || Time.Seconds >= _widest.Until) _widest = (row, Time.Seconds + SecondsOfAim);
        var cards = Time.Seconds < _sellingUntil
            ? Array.FindLastIndex(_meantUntil, static until => Time.Seconds < until) + 1 : _ResourceContainer.Children.Count - 1;
        Ground.Rect = RectLayout.Center(cards * ResourceIcons.Size.X, ResourceIcons.Size.Y);
        Ground.Active = cards > 0; // even without a width it would take what meets its middle
    }

    private void OnMissed(Pointer pointer, Control? asleep) => TapOn(pointer);

    /// <summary>A hand that has done something else isn't selling any more.</summary>
    private void OnFelt(Finger finger, TouchPhase phase)
    {
        _hand = finger.Position.X;
        if (phase != TouchPhase.Pressed || !Ground.Active) return;
        var at = Ground.Transform.FromScreen(finger.Position);
        if (Ground.Transform.Bounds.Contains(at)) return;
        if (!finger.StartedOverUI && Fingers.Count == 1 && Play.Allows(Act.Sell) && !Play.Is(PlayMode.Placing) && MayBegin(finger, at))
        {
            (finger.Carries, finger.Drags) = (true, Owner);
            return;
        }
        Array.Clear(_meantUntil);
        _calmAt = 0;
    }

    /// <summary>Goods come and go, and the row is centred: who aims at a long one begins far beside a short one. Out there a house or
    /// somebody under the finger means the map.</summary>
    private bool MayBegin(Finger finger, Vector2 at)
    {
        var row = Ground.Transform.Bounds;
        var aside = MathF.Abs(at.X - row.Center.X) - RoomToBegin;
        if (at.Y < row.Min.Y || at.Y > row.Max.Y || aside > _widest.Cards * ResourceIcons.Size.X / 2) return false;
        if (aside < row.Size.X / 2 || TapArea.At(finger.Position)?.Owner is not { } met) return true;
        return met.GetAbove<BuildingObject>() == null && met.GetBelow<Figure>().Count == 0;
    }

    private void TapOn(Pointer pointer)
    {
        if (pointer.Over != Ground) return;
        KeepGround((int)MathF.Round(Ground.Transform.Size.X / ResourceIcons.Size.X), SecondsToTapOn);
        _sellingUntil = Time.Seconds + SecondsOfHabit;
    }

    private void KeepGround(int cards, float seconds)
    {
        for (var i = 0; i < Math.Min(cards, _meantUntil.Length); i++) _meantUntil[i] = Math.Max(_meantUntil[i], Time.Seconds + seconds);
    }

    private void LeaveGap(int place)
    {
        var gap = new SceneObject("Gap") { Rect = RectLayout.Center(ResourceIcons.Size.X, ResourceIcons.Size.Y) };
        _ResourceContainer.Children.Add(gap);
        gap.SiblingIndex = place;
        _gaps.Add(gap);
    }

    private void CreateResource(BuildingResourceData resource, int place)
    {
        var icon = PoolManager.Instance.GetPrefabPool(PoolKeys.ResourceBarIconButton).Spawn();
        icon.SetParent(_ResourceContainer, keepWorld: false);
        icon.SiblingIndex = place;
        icon.Transform.Scale = Vector2.One;
        icon.Get<ResourceBarObjectUI>()!.SetData(resource, _BarData.ResourceDuration, _BarData.TimeToHalfPrice);
    }

    /// <summary>The oldest ones make room, at half price. What comes while the player can't sell waits for its place.</summary>
    private void CheckForMaxResources()
    {
        _room = Math.Max(_room, _MaxButtonsOnBar);
        if (!ResourceBarObjectUI.MayGoForHalf)
            _room = Math.Clamp(_CurrentResources, _room, _MaxButtonsOnBar + MostKept);
        if (_CurrentResources <= _room || _CurrentResources < 2) return;
        for (var i = 1; i < _ResourceContainer.Children.Count; i++)
        {
            if (_ResourceContainer.Children[i].Get<ResourceBarObjectUI>() is not { Clicked: false } icon) continue;
            icon.ForceSell();
            if (_CurrentResources <= _room) return;
        }
    }
}
