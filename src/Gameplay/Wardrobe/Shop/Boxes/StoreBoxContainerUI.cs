namespace Fernhallow;

/// <summary>Controls the card of a box in a store. The player can open the box, or the card shows the remaining cooldown.</summary>
/// <typeparam name="TOffer">Saved offers of the store.</typeparam>
/// <typeparam name="TBox">Type of the boxes in the store.</typeparam>
/// <typeparam name="TRecord">Saved state of a box.</typeparam>
public abstract class StoreBoxContainerUI<TOffer, TBox, TRecord> : Component, IStoreItemView
    where TOffer : class, IStoreOffer
    where TBox : StoreBoxData
    where TRecord : BoxSaveData, new()
{
    private readonly BoxCard _card;
    private Subscription? _timers;

    private protected StoreBoxContainerUI(TBox box, BoxCard card) => (Box, _card) = (box, card);

    /// <summary>Whether this box is free during the tutorial of the clothes store.</summary>
    public bool isTutorialized => Box.IsTutorialized;

    /// <summary>Whether the box costs gems. Such a box can't be opened during the tutorial.</summary>
    public bool _IsMarvelouz => Box.CurrencyType == CurrencyType.Gems;

    public Button _Button => _card.Button;
    public SceneObject _FreeButton => _card.Free;
    public SceneObject? _AdButton => _card.AdPrice;
    public SceneObject? _SpecialPrizeText => _card.ContentText;
    public SceneObject? _ReloadingPrizeText => _card.CooldownText;
    public PriceTag _CurrencyPrice => _card.Price;
    public SceneObject disableFilter => _card.CooldownIcon;
    public Label disableTimerText => _card.Timer;

    /// <summary>Suitcase that is visible during the cooldown, despite the property's name.</summary>
    public SceneObject suitcaseActive => _card.CooldownView;

    /// <summary>Suitcase that is visible while the box can be opened, despite the property's name.</summary>
    public SceneObject suitcaseInactive => _card.ReadyView;

    public SuitcaseBackgroundChanger? suitcaseBackgroundChanger => field ??= Scenes.Find<SuitcaseBackgroundChanger>();

    public SuitcaseColorsAndTextures? suitcaseColorsAndTextures => field ??= Scenes.Find<SuitcaseColorsAndTextures>();

    private protected TBox Box { get; }

    private protected abstract OfferStore<TOffer, TBox, TRecord> Store { get; }

    public void SetPrice() => CheckForPrice();

    public void HandleOnStartShowingWindow()
    {
        OnBoxTimersUpdated(0, Store.BoxRecords);
        _timers?.Dispose();
        _timers = Listen(Store, s => s.OnBoxTimersUpdated += OnBoxTimersUpdated, s => s.OnBoxTimersUpdated -= OnBoxTimersUpdated);
        if (suitcaseBackgroundChanger == null) Log.Error("SuitcaseBackgroundChanger instance not found.");
        else
        {
            suitcaseBackgroundChanger.ChangeState(SuitcaseBackgroundChanger.State.Basic);
            Log.Info("ChangeBackground Done!");
        }
        if (suitcaseColorsAndTextures == null) Log.Error("SuitcaseColorsAndTextures instance not found.");
        else
        {
            suitcaseColorsAndTextures.ChangeState(SuitcaseColorsAndTextures.State.Basic);
            Log.Info("ColorsAndTextures Done!");
        }
    }

    public void HandleOnStartHiddingWindow() => _timers?.Dispose();

    public void OnBoxTimersUpdated(int completedBoxTimers, IReadOnlyDictionary<string, TRecord> records)
    {
        if (!records.TryGetValue(Box.Id, out var record)) return;
        _FreeButton.Active = false;
        var isTutorialActive = FeatureTutorials.IsClothingTutorialActive;
        if (record.remainingClaims <= 0 && !(isTutorialActive && isTutorialized)) // the free box of the tutorial ignores its cooldown
        {
            EnableButton(false);
            disableTimerText.Text = Offers.TimeLeft(record.timerEndDateTime);
            return;
        }
        EnableButton(!isTutorialActive || isTutorialized);
        if (!isTutorialActive) return;
        _FreeButton.Active = isTutorialized;
        _AdButton?.Active = false;
        _card.Countdown.Active = false; // a box that the tutorial blocks has no cooldown
    }

    public void EnableButton(bool isEnabled)
    {
        _Button.Interactable = isEnabled && !(_IsMarvelouz && FeatureTutorials.IsClothingTutorialActive);
        CheckForPrice();
        suitcaseActive.Active = disableFilter.Active = !isEnabled;
        _ReloadingPrizeText?.Active = !isEnabled;
        _card.Countdown.Active = !isEnabled;
        suitcaseInactive.Active = isEnabled;
        _SpecialPrizeText?.Active = isEnabled;
        var isKnown = Box.HoldsNothingNew;
        _SpecialPrizeText?.Get<LocalizeZeltTextUI>()!.Show(isKnown ? "ClothesStore_NothingNew" : "ClothesStore_Inside");
        _card.OwnedMark.Active = isEnabled && isKnown;
        _AdButton?.Active = isEnabled;
    }

    public void CheckForPrice() => _CurrencyPrice.Show(Box.CurrencyType, Box.Price);

    public void OnClickContainer()
    {
        Select();
        switch (Box.CurrencyType)
        {
            case CurrencyType.Coins or CurrencyType.Gems:
                Ask();
                break;
            case CurrencyType.Ad:
                var isFree = FeatureTutorials.IsClothingTutorialActive;
                if (Store.CanBuy(Box, isFree)) Store.Buy(Box, isFree);
                break;
            default:
                Log.Error("CurrencyType not found: " + Box.CurrencyType);
                break;
        }
    }

    /// <summary>Tells the reveal window which box is about to be opened.</summary>
    private protected abstract void Select();
    private protected abstract void Ask();

    protected override void OnStarted()
    {
        _Button.Clicked += OnClickContainer;
        _card.Card.Get<RarityCard>()!.Show(Box.Rarity);
        SetPrice();
    }
}
