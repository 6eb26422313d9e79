namespace Fernhallow;

/// <summary>
/// The strip on which everything lands that visitors make, to be sold: what lies there, at which place and for how long.
/// <see cref="TapToSell"/> and <see cref="SwipeToSell"/> know what a hand there means.
/// </summary>
public sealed class ResourceBarController : Component
{
    /// <summary>After a sale the cards stay where they are for so long: the hand is on its way to the next one.</summary>
    private const float SecondsOfCalm = 1;

    /// <summary>So long after a talk or the like nothing leaves the bar or gets cheaper: the player has to get there first. The same goes
    /// for the words that tell why it gets cheaper.</summary>
    private const float SecondsToCatchUp = 10;

    /// <summary>Beside those on the bar, for a player who was busy.</summary>
    private const int MaxWaiting = 24;

    private readonly Queue<BuildingResourceData> _waiting = [];

    /// <summary>Places of cards that were sold just now, and what balances new ones.</summary>
    private readonly List<SceneObject> _gaps = [];

    private double _calmUntil;
    private double _caughtUpAt;
    private int _room;

    /// <summary>The icons that wait. Its first child is a fixed one.</summary>
    public required SceneObject _ResourceContainer { get; init; }

    public ResourceBarData _BarData { get; init; } = Resources.Load<ResourceBarData>(ResourceBarData.FILE_NAME)!;
    public int _MaxButtonsOnBar { get; init; } = 8;
    public int _CurrentResources { get; private set; }

    internal bool HasCaughtUp => Time.Seconds >= _caughtUpAt;

    /// <summary>What can still be sold.</summary>
    internal IEnumerable<ResourceBarObjectUI> Cards =>
        _ResourceContainer.Children.Select(static c => c.Get<ResourceBarObjectUI>()!).Where(static c => c is { Clicked: false });

    /// <summary>How many cards would fill the row, with the places that are kept.</summary>
    internal int Length => _ResourceContainer.Children.Count - 1;

    public void OnResourceSpwaned(BuildingResourceData resourceData, Vector2 spawnPosition)
    {
        var screen = ParticlesUIManager.instance!;
        var config = screen.CoinsConfig;
        config.SetSpawnPointFromWorldPoint(spawnPosition);
        config.SetTargetPointFromCanvasPoint(ParticleUISpot.GetSpotById(ParticleUIKeys.RESOURCE_BAR_TARGET_SPOT_KEY));
        screen.SpawnParticles(
            ParticleUIKeys.RESOURCE_PARTICLE_PREFAB_KEY, 1, config, particle => particle.Part<Image>().Sprite = resourceData.Icon, _ =>
        {
            _CurrentResources++;
            CheckForMaxResources();
            _waiting.Enqueue(resourceData);
            ShowWaiting();
        });
    }

    public void OnClickResource(ResourceBarObjectUI resourceObject)
    {
        if (--_CurrentResources <= _MaxButtonsOnBar) _room = _MaxButtonsOnBar;
    }

    /// <summary>A card that is sold leaves its place empty for a moment: the next one must not slide under the finger.</summary>
    public void KeepGap(SceneObject card)
    {
        LeaveGap(card.SiblingIndex);
        _calmUntil = Time.Seconds + SecondsOfCalm;
    }

    /// <summary>The hand has gone elsewhere.</summary>
    internal void CloseGaps() => _calmUntil = 0;

    protected override void OnStarted()
    {
        Listen(() => CharacterRequest.OnResourceSpawned += OnResourceSpwaned,
            () => CharacterRequest.OnResourceSpawned -= OnResourceSpwaned);
        Listen(() => ResourceBarObjectUI.OnClickResource += OnClickResource, () => ResourceBarObjectUI.OnClickResource -= OnClickResource);
    }

    protected override void OnFrame()
    {
        if (!GameStates.Allows(PlayerAction.Sell) || !ResourceBarObjectUI.IsHalfPriceKnown) _caughtUpAt = Time.Seconds + SecondsToCatchUp;
        if (_gaps.Count > 0 && Time.Seconds >= _calmUntil && !TapToSell.IsMouseOverCard && !Fingers.Down.Any(static f => f.StartedOverUI))
        {
            foreach (var gap in _gaps) gap.Destroy();
            _gaps.Clear();
        }
        Require<SwipeToSell>().SellNext(); // before others come to the places that it leaves
        ShowWaiting();
    }

    /// <summary>What nobody has sold before leaving goes for half, as it would have a little later.</summary>
    protected override void OnQuit()
    {
        foreach (var resource in Cards.Select(static c => c.Resource).Concat(_waiting).ToArray())
        {
            CurrencyManager.Data.AddCoins((ResourcesManager.Instance?.GetResourceReward(resource.Id, false) ?? 0) / 2);
            ResourceBarObjectUI.SendSaleAnalytics(resource, SellResourceType.ByTime);
        }
        _waiting.Clear();
    }

    /// <summary>New cards come to the end. Beside a place that is kept, or under the mouse, they must not move the others.</summary>
    private void ShowWaiting()
    {
        while (_waiting.Count > 0 && Length - _gaps.Count < _MaxButtonsOnBar)
        {
            var place = _ResourceContainer.Children.Count;
            if ((_gaps.Count > 0 || TapToSell.IsMouseOverCard) && place <= _MaxButtonsOnBar)
            {
                LeaveGap(1); // the row is centred: what grows at one end grows at the other
                place++;
            }
            else if (_gaps.Count > 1)
            {
                // Whoever taps on at one place must not meet there what can't be sold yet.
                var gap = _gaps.MaxBy(Require<TapToSell>().DistanceTo)!;
                place = gap.SiblingIndex;
                gap.Destroy();
                _gaps.Remove(gap);
            }
            else if (_gaps.Count > 0) return; // the only free place is under the finger
            CreateResource(_waiting.Dequeue(), place);
        }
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
        if (!ResourceBarObjectUI.CanLosePrice)
            _room = Math.Clamp(_CurrentResources, _room, _MaxButtonsOnBar + MaxWaiting);
        if (_CurrentResources <= _room || _CurrentResources < 2) return;
        for (var i = 1; i < _ResourceContainer.Children.Count; i++)
        {
            if (_ResourceContainer.Children[i].Get<ResourceBarObjectUI>() is not { Clicked: false } icon) continue;
            icon.ForceSell();
            if (_CurrentResources <= _room) return;
        }
    }
}
