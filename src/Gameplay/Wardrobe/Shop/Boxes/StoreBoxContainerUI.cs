namespace Fernhallow;

/// <summary>A box on offer. It can be opened, or it rests and tells for how long.</summary>
/// <typeparam name="TOffer">What its store saves of the offer.</typeparam>
/// <typeparam name="TBox">The boxes of that store.</typeparam>
/// <typeparam name="TRecord">What is saved of them.</typeparam>
public abstract class StoreBoxContainerUI<TOffer, TBox, TRecord> : Component, IStoreItemView
    where TOffer : class, IStoreOffer
    where TBox : StoreBoxData
    where TRecord : BoxSaveData, new()
{
    private readonly BoxCard _card;
    private Subscription? _timers;

    private protected StoreBoxContainerUI(TBox box, BoxCard card) => (Box, _card) = (box, card);

    /// <summary>The one that is free while the player is shown how boxes work.</summary>
    public bool isTutorialized => Box.IsTutorialized;

    /// <summary>It stays closed meanwhile.</summary>
    public bool _IsMarvelouz => Box.CurrencyType == CurrencyType.Gems;

    public Button _Button => _card.Button;
    public SceneObject _FreeButton => _card.Free;
    public SceneObject? _AdButton => _card.AdPrice;
    public SceneObject? _SpecialPrizeText => _card.ContentText;
    public SceneObject? _ReloadingPrizeText => _card.CooldownText;
    public PriceTag _CurrencyPrice => _card.Price;
    public SceneObject disableFilter => _card.CooldownIcon;
    public Label disableTimerText => _card.Timer;

    /// <summary>The suitcase that rests.</summary>
    public SceneObject suitcaseActive => _card.CooldownView;

    /// <summary>The one that can be opened.</summary>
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
        var isTaught = FeatureTutorials.IsClothingTutorialActive;
        if (record.remainingClaims <= 0 && !(isTaught && isTutorialized)) // the lesson's gift doesn't wait for a rest to end
        {
            EnableButton(false);
            disableTimerText.Text = Offers.TimeLeft(record.timerEndDateTime);
            return;
        }
        EnableButton(!isTaught || isTutorialized);
        if (!isTaught) return;
        _FreeButton.Active = isTutorialized;
        _AdButton?.Active = false;
        _card.Countdown.Active = false; // nobody knows how long a lesson takes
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

    /// <summary>Tells the reveal which box will open.</summary>
    private protected abstract void Select();
    private protected abstract void Ask();

    protected override void OnStarted()
    {
        _Button.Clicked += OnClickContainer;
        _card.Card.Get<RarityCard>()!.Show(Box.Rarity);
        SetPrice();
    }
}
