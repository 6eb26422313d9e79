using System.Globalization;

namespace Fernhallow;

/// <summary>Card in the row of goods at the lower edge of the screen. The player taps it to sell the goods.</summary>
public sealed class ResourceBarObjectUI : Component
{
    private const float _SPAWN_CLICK_DELAY = 0.3f;
    private const float _SPAWN_CLICK_TUTORIAL_DELAY = 1;
    private const float Wobble = 6;
    private const string HalfPriceReadKey = "KnowsHalfPrice";

    private int _CoinsToGive = 10;
    private int _BaseCoinsToGive;
    private double _SpawnTime;
    private BuildingResourceData _ResourceData = null!; // set by SetData
    private Routine? _expiry;
    private Subscription? _levels;

    public static event Action<ResourceBarObjectUI>? OnClickResource;

    public required Image _IconImage { get; init; }
    public required Label _PriceText { get; init; }
    public required Label _LevelText { get; init; }
    public required SceneObject _HalfPriceObject { get; init; }
    public required Button _ClickButton { get; init; }
    public required Image _ButtonImage { get; init; }
    public FeedbackPlayer? ClaimFeedback { get; init; }
    public FeedbackPlayer? ForcedClaimFeedback { get; init; }
    public bool Clicked { get; private set; }
    public BuildingResourceData Resource => _ResourceData;
    public SellResourceType sellResourceType { get; set; }

    /// <summary>Whether the goods can be sold now. A card can't be sold right after it has appeared.</summary>
    internal bool CanBeSold =>
        !Clicked && Time.Seconds - _SpawnTime >= (IsTutorialOver ? _SPAWN_CLICK_DELAY : _SPAWN_CLICK_TUTORIAL_DELAY);

    internal static bool CanLosePrice =>
        ResourceBarController.CanPlayerSell && Scenes.The<ResourceBarController>() is not { HasCaughtUp: false };

    /// <summary>Whether the player has read why goods lose their price. Until then the price stays.</summary>
    internal static bool IsHalfPriceKnown => SaveManager.GetPersistentVariable("Tutorial", HalfPriceReadKey, false);

    private static bool IsTutorialOver => !GameStates.Is(GameState.MainTutorial);

    /// <summary>
    /// Shows goods on this card, and starts the time until they are sold automatically. The names of the two parameters are misleading.
    /// </summary>
    /// <param name="timeToDespawn">Seconds at full price.</param>
    /// <param name="timeBeforeHalfPrice">Seconds at half price, which follow the seconds at full price.</param>
    public void SetData(BuildingResourceData resourceData, float timeToDespawn, float timeBeforeHalfPrice)
    {
        _ResourceData = resourceData;
        _IconImage.Sprite = resourceData.Icon;
        ClaimFeedback?.Reset();
        ForcedClaimFeedback?.Reset();
        SetPrice();
        _IconImage.TakesTouches = _ButtonImage.TakesTouches = _ClickButton.Interactable = true;
        Clicked = false;
        _SpawnTime = Time.Seconds;
        sellResourceType = SellResourceType.ByClick;
        _levels?.Dispose(); // a card from the pool may still have a subscription
        _levels = Listen(
            () => ResourcesManager.OnResourceUpdate += OnResourceUpgrade, () => ResourcesManager.OnResourceUpdate -= OnResourceUpgrade);
        _expiry?.Stop();
        _expiry = IsTutorialOver ? Run(Expire(timeToDespawn, timeBeforeHalfPrice)) : null;
        Tweens.Kill(Owner.Transform);
        Owner.Transform.Scale = new Vector2(0.75f); // the picture on the card is then about as large as the one that has just landed
        Owner.Transform.ScaleTo(1, 0.25f).With(Ease.OutBack);
    }

    public int GetCoinsRewards() => ResourcesManager.Instance?.GetResourceReward(_ResourceData.Id, false) ?? 0;

    /// <summary>Sells the goods.</summary>
    public void OnClick()
    {
        if (!CanBeSold) return;
        _ClickButton.Interactable = _ButtonImage.TakesTouches = _IconImage.TakesTouches = false;
        Owner.GetAbove<ResourceBarController>()?.KeepGap(Owner);
        Owner.SetParent(Owner.Parent?.Parent, keepWorld: true);
        _expiry?.Stop();
        Clicked = true;
        Run(GiveRewards());
        OnClickResource.Raise(this);
        SendSaleAnalytics(_ResourceData, sellResourceType);
    }

    /// <summary>
    /// Sells the goods because the player wants it. The card may be one that was too new for <see cref="ForceSell"/>.
    /// </summary>
    internal void SellForPlayer()
    {
        sellResourceType = SellResourceType.ByClick;
        OnClick();
    }

    /// <summary>
    /// Sells the goods for half their price. A card that is too new for a sale stays in the row at that price until the player taps it.
    /// </summary>
    public void ForceSell()
    {
        _expiry?.Stop();
        HalvePrice();
        if (Clicked) return;
        sellResourceType = SellResourceType.ForcedSell;
        OnClick();
    }

    /// <summary>Sends an analytics event for a sale.</summary>
    internal static void SendSaleAnalytics(BuildingResourceData resource, SellResourceType sellType)
    {
        Log.Info("Send " + "SellResource".SetColor("magenta"));
        ZVAnalyticsAdapter.SendEvent("SellResource",
            new Dictionary<string, object> { ["res_id"] = resource.Id, ["sell_res_type"] = sellType.ToString() });
    }

    protected override void OnCreated() => _ClickButton.Clicked += () =>
    {
        if (Owner.GetAbove<TapToSell>() is { IsTooLate: true }) return;
        if (CanBeSold) SellForPlayer();
        else if (!Clicked) Owner.Shake(Wobble, _SPAWN_CLICK_DELAY);
    };

    private void SetPrice()
    {
        _HalfPriceObject.Active = false; // an upgrade ends the half price, because better goods are worth their full price
        _CoinsToGive = _BaseCoinsToGive = GetCoinsRewards();
        ShowPrice();
        var level = ResourcesManager.Instance?.GetResourceLevel(_ResourceData.Id) ?? 1;
        _LevelText.Text = "Lv " + level.ToString(CultureInfo.InvariantCulture);
    }

    private void ShowPrice() => _PriceText.Text = Numbers.Format(_CoinsToGive);

    private void OnResourceUpgrade(string resourceID)
    {
        if (resourceID == _ResourceData.Id) SetPrice();
    }

    private void HalvePrice()
    {
        _HalfPriceObject.Active = true;
        _CoinsToGive = _BaseCoinsToGive / 2;
        ShowPrice();
    }

    private IEnumerator<Wait> Expire(float fullPrice, float halfPrice)
    {
        yield return Wait.For(SecondsToSell(fullPrice));
        PassingHint.ShowOnce(HalfPriceReadKey, "Hint_HalfPrice");
        yield return Wait.Until(static () => CanLosePrice);
        HalvePrice();
        yield return Wait.For(SecondsToSell(halfPrice));
        sellResourceType = SellResourceType.ByTime;
        OnClick();
    }

    /// <summary>Waits for some seconds. Only the time in which the player can sell goods counts.</summary>
    private static IEnumerator<Wait> SecondsToSell(float seconds)
    {
        for (var left = seconds; left > 0; left -= ResourceBarController.CanPlayerSell ? Time.Delta : 0) yield return Wait.Frame;
    }

    private IEnumerator<Wait> GiveRewards()
    {
        _levels?.Dispose();
        (sellResourceType == SellResourceType.ByClick ? ClaimFeedback : ForcedClaimFeedback)?.Play();
        Rewards.Give(Reward.Coins(_CoinsToGive) with { HidesUnderWindows = true }, from: Owner);
        Tweens.Kill(Owner.Transform);
        Owner.Transform.ScaleTo(0, 0.28f).With(Ease.InBack);
        yield return Wait.Seconds(0.3f);
        while (ClaimFeedback is { IsPlaying: true } || ForcedClaimFeedback is { IsPlaying: true }) yield return Wait.Frame;
        PoolManager.Instance.GetPrefabPool(PoolKeys.ResourceBarIconButton).Despawn(Owner);
    }
}
