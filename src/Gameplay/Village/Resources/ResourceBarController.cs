namespace Fernhallow;

/// <summary>
/// Row of goods at the lower edge of the screen. Goods that neighbours have made lie there as cards until they are sold.
/// <see cref="TapToSell"/> and <see cref="SwipeToSell"/> handle the player's taps and swipes.
/// </summary>
public sealed class ResourceBarController : Component
{
    /// <summary>Seconds after a sale in which the other cards don't move. The player may be about to tap the next card.</summary>
    private const float GapSeconds = 1;

    /// <summary>
    /// After a dialogue or another interruption, all goods keep their price and stay in the row for this number of seconds, so that the
    /// player has time to sell them. The same applies after the hint that explains why goods lose their price.
    /// </summary>
    private const float GraceSeconds = 10;

    /// <summary>Number of goods that can wait for a place in the row while the player is busy.</summary>
    private const int MaxWaiting = 24;

    /// <summary>
    /// Speed at which the landing place follows changes of the row. It is limited because flying goods would otherwise change their course
    /// suddenly.
    /// </summary>
    private const float LandingFollowRate = 12;

    private readonly Queue<BuildingResourceData> _waiting = [];

    /// <summary>
    /// Empty places in the row. Some belonged to cards that were just sold, others keep the row centred when a new card comes.
    /// </summary>
    private readonly List<SceneObject> _gaps = [];

    private double _gapsUntil;
    private double _sellingUntil; // until then the player is probably about to tap the next card
    private double _graceUntil;
    private int _room;
    private int _flying; // number of goods on their way to the row

    /// <summary>The row of cards. Its first child is no card and always stays there.</summary>
    public required SceneObject _ResourceContainer { get; init; }

    /// <summary>Movement of the cards to new places in the row.</summary>
    public required Glide Glide { get; init; }

    /// <summary>Object with the <see cref="ParticleUISpot"/> to which new goods fly. It is where their card will appear.</summary>
    public required SceneObject LandingSpot { get; init; }

    public ResourceBarData _BarData { get; init; } = Resources.Load<ResourceBarData>(ResourceBarData.FILE_NAME)!;
    public int _MaxButtonsOnBar { get; init; } = 8;
    public int _CurrentResources { get; private set; }

    /// <summary>Whether the player is there and can sell goods now. If not, their time doesn't run.</summary>
    internal static bool CanPlayerSell => GameStates.Allows(PlayerAction.Sell) && !PlayerPresence.IsAway;

    internal bool HasCaughtUp => Time.Seconds >= _graceUntil;

    /// <summary>The cards that haven't been sold yet.</summary>
    internal IEnumerable<ResourceBarObjectUI> Cards =>
        _ResourceContainer.Children.Select(static c => c.Get<ResourceBarObjectUI>()!).Where(static c => c is { Clicked: false });

    /// <summary>Number of places in the row, including the empty ones.</summary>
    internal int Length => _ResourceContainer.Children.Count - 1;

    /// <summary>Position at which the next card will appear, relative to the middle of the row.</summary>
    private Vector2 NextPlace => Length == 0 ? Vector2.Zero
        : Length > _MaxButtonsOnBar && _gaps.Count > 1 && !CanCardsMove ? ChooseGap().Transform.Position
        : _ResourceContainer.Children[^1].Transform.Position + new Vector2(ResourceIcons.Size.X, 0);

    /// <summary>Whether the cards can move without getting away from the player's finger or mouse.</summary>
    private bool CanCardsMove =>
        Time.Seconds >= _sellingUntil && !TapToSell.IsMouseOverCard && !Fingers.Down.Any(static f => f.StartedOverUI);

    public void OnResourceSpwaned(BuildingResourceData resourceData, Vector2 spawnPosition)
    {
        if (CharacterRequest.IsPlayerAway) return; // only the jar fills
        var screen = ParticlesUIManager.instance!;
        var config = screen.CoinsConfig;
        config.SetSpawnPointFromWorldPoint(spawnPosition);
        if (_flying++ == 0) LandingSpot.Transform.Position = NextPlace;
        config.FollowTarget(ParticleUISpot.GetSpotById(ParticleUIKeys.RESOURCE_BAR_TARGET_SPOT_KEY));
        screen.SpawnParticles(
            ParticleUIKeys.RESOURCE_PARTICLE_PREFAB_KEY, 1, config, particle => particle.Part<Image>().Sprite = resourceData.Icon, _ =>
        {
            _flying--;
            _CurrentResources++;
            CheckForMaxResources();
            _waiting.Enqueue(resourceData);
            ShowWaiting();
        });
    }

    public void OnClickResource(ResourceBarObjectUI resourceObject)
    {
        if (resourceObject.sellResourceType == SellResourceType.ByClick) _sellingUntil = Time.Seconds + GapSeconds;
        if (--_CurrentResources <= _MaxButtonsOnBar) _room = _MaxButtonsOnBar;
    }

    /// <summary>
    /// Leaves the place of a sold card empty for <see cref="GapSeconds"/>. Otherwise the next card would slide under the player's finger.
    /// </summary>
    public void KeepGap(SceneObject card)
    {
        LeaveGap(card.SiblingIndex);
        _gapsUntil = Time.Seconds + GapSeconds;
    }

    /// <summary>Removes the empty places at once, because the player has touched something else.</summary>
    internal void CloseGaps() => _gapsUntil = _sellingUntil = 0;

    protected override void OnStarted()
    {
        Listen(() => CharacterRequest.OnResourceSpawned += OnResourceSpwaned,
            () => CharacterRequest.OnResourceSpawned -= OnResourceSpwaned);
        Listen(() => ResourceBarObjectUI.OnClickResource += OnClickResource, () => ResourceBarObjectUI.OnClickResource -= OnClickResource);
    }

    protected override void OnFrame()
    {
        if (!CanPlayerSell || !ResourceBarObjectUI.IsHalfPriceKnown) _graceUntil = Time.Seconds + GraceSeconds;
        if (_gaps.Count > 0 && Time.Seconds >= _gapsUntil && CanCardsMove) RemoveGaps();
        Require<SwipeToSell>().SellNext(); // sells before new cards are shown, because new cards may take the places of sold ones
        ShowWaiting();
        if (Glide.IsMoving) Glide.Paused = Time.Seconds < _sellingUntil || Fingers.Down.Any(static f => f.StartedOverUI);
    }

    protected override void OnLateFrame()
    {
        if (_flying == 0) return;
        var place = LandingSpot.Transform;
        place.Position = Vector2.Lerp(NextPlace, place.Position, MathF.Exp(-LandingFollowRate * Time.Delta));
    }

    /// <summary>
    /// Sells all remaining goods for their full price when the game ends. So it doesn't matter whether the player closes the game for the
    /// night or returns to the open one.
    /// </summary>
    protected override void OnQuit()
    {
        foreach (var resource in Cards.Select(static c => c.Resource).Concat(_waiting).ToArray())
        {
            CurrencyManager.Data.AddCoins(ResourcesManager.Instance?.GetResourceReward(resource.Id, false) ?? 0);
            ResourceBarObjectUI.SendSaleAnalytics(resource, SellResourceType.ByTime);
        }
        _waiting.Clear();
    }

    /// <summary>
    /// Adds cards for waiting goods at the end of the row. The other cards must not move while there are empty places or the mouse is over
    /// a card.
    /// </summary>
    private void ShowWaiting()
    {
        while (_waiting.Count > 0 && Length - _gaps.Count < _MaxButtonsOnBar)
        {
            if (_gaps.Count > 1 && Length > _MaxButtonsOnBar && CanCardsMove) RemoveGaps(); // so that the card appears at the end
            var place = _ResourceContainer.Children.Count;
            if ((_gaps.Count > 0 || TapToSell.IsMouseOverCard) && place <= _MaxButtonsOnBar + 1)
            {
                LeaveGap(1); // the row is centred, so an empty place at the other end keeps the cards where they are
                place++;
            }
            else if (_gaps.Count > 1)
            {
                var gap = ChooseGap();
                place = gap.SiblingIndex;
                gap.Destroy();
                _gaps.Remove(gap);
            }
            else if (_gaps.Count > 0) return; // the only empty place is under the player's finger
            CreateResource(_waiting.Dequeue(), place);
        }
    }

    /// <summary>
    /// Returns the empty place that is farthest from the last touch. A player who keeps tapping at one place must not hit a new card there,
    /// because a new card can't be sold at once.
    /// </summary>
    private SceneObject ChooseGap() => _gaps.MaxBy(Require<TapToSell>().DistanceTo)!;

    private void RemoveGaps()
    {
        foreach (var gap in _gaps) gap.Destroy();
        _gaps.Clear();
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

    /// <summary>
    /// Sells the oldest goods for half their price if there are too many. While the player can't sell anything, more goods may wait for a
    /// place.
    /// </summary>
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
