/*
 * Keeps one box card in step with the saved record of its box and answers a click on it. While its
 * window is shown, the card listens to its store: OnBoxTimersUpdated looks up the record whose key
 * is the box's id and lets EnableButton paint the card as ready or resting. A click goes first to
 * Select and then, by currency, to a question or straight to opening. Subclasses supply the store,
 * the records and the ways to buy, while a running clothing tutorial changes which cards can be
 * clicked.
 */
namespace Fernhallow.Wardrobe;

/// <summary>A box on offer. It can be opened, or it rests and tells for how long.</summary>
/// <typeparam name="TBox">The boxes of one store.</typeparam>
/// <typeparam name="TRecord">What is saved of them.</typeparam>
public abstract class StoreBoxContainerUI<TBox, TRecord> : Component
    where TBox : DataAsset, IStoreBox
    where TRecord : BoxSaveData
{
    /// <summary>
    /// Held from show to hide. The old one is disposed before a new one is made, so showing the
    /// window twice in a row doesn't leave the card listening twice.
    /// </summary>
    private Listening? _timers;

    /// <summary>The one that is free while the player is shown how boxes work.</summary>
    public bool isTutorialized { get; init; }

    /// <summary>It stays closed meanwhile.</summary>
    public bool _IsMarvelouz { get; init; }
    public required Button _Button { get; init; }
    public required RarityCard Card { get; init; }
    public SceneObject? _ReloadingPrizeText { get; init; }
    public SceneObject? _SpecialPrizeText { get; init; }
    public required SceneObject _FreeButton { get; init; }

    /// <summary>Only on a box for which a film is watched.</summary>
    public SceneObject? _AdButton { get; init; }
    public required PriceTag _CurrencyPrice { get; init; }
    public required SceneObject disableFilter { get; init; }
    public required Label disableTimerText { get; init; }

    /// <summary>The box while it rests, strange as it sounds.</summary>
    public required SceneObject suitcaseActive { get; init; }
    public required SceneObject suitcaseInactive { get; init; }

    /// <summary>
    /// Searched for again on each read until one is found, then kept, so a changer that appears
    /// late is still picked up.
    /// </summary>
    public SuitcaseBackgroundChanger? suitcaseBackgroundChanger => field ??= Scenes.Find<SuitcaseBackgroundChanger>();

    public SuitcaseColorsAndTextures? suitcaseColorsAndTextures => field ??= Scenes.Find<SuitcaseColorsAndTextures>();

    private protected TBox Box { get; init; } = null!; // each kind has its own name for it

    private protected abstract IReadOnlyList<TRecord> Records { get; }

    public void SetPrice() => CheckForPrice();

    public void HandleOnStartShowingWindow()
    {
        // Painted from the saved records at once, or the card would keep its old look until the
        // store's next timer event.
        OnBoxTimersUpdated(0, Records);
        _timers?.Dispose();
        _timers = Follow();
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

    public void OnBoxTimersUpdated(int completedBoxTimers, IReadOnlyList<TRecord> records)
    {
        // Without a record for this box the card stays as it was.
        if (Find(records) is not { } record) return;
        _FreeButton.Active = false;
        var isTaught = FeatureTutorials.IsClothingTutorialActive;
        if (record.remainingClaims <= 0 && !(isTaught && isTutorialized)) // the lesson's gift doesn't wait for a rest to end
        {
            EnableButton(false);
            disableTimerText.Text = Offers.TimeLeft(record.timerEndDateTime);
            return;
        }
        // In the lesson just the tutorialized box is enabled. Another box gets false here and
        // looks as if it rested, even with claims left.
        EnableButton(!isTaught || isTutorialized);
        if (!isTaught) return;
        // Has to follow EnableButton, which switches the film button on for an enabled card; the
        // free button takes its place during the lesson.
        _FreeButton.Active = isTutorialized;
        if (_AdButton != null) _AdButton.Active = false;
    }

    public void EnableButton(bool isEnabled)
    {
        // A _IsMarvelouz box can look ready during the lesson and still not react, since this
        // condition touches the button and not the looks set below.
        _Button.Interactable = isEnabled && !(_IsMarvelouz && FeatureTutorials.IsClothingTutorialActive);
        CheckForPrice();
        foreach (var one in (ReadOnlySpan<SceneObject?>)[_ReloadingPrizeText, disableFilter, disableTimerText.Owner.Parent, suitcaseActive])
            one?.Active = !isEnabled;
        foreach (var one in (ReadOnlySpan<SceneObject?>)[_SpecialPrizeText, _AdButton, suitcaseInactive]) one?.Active = isEnabled;
    }

    public void CheckForPrice() => _CurrencyPrice.Show(Box.CurrencyType, Box.Price);

    public void OnClickContainer()
    {
        // Comes before the branches, so listeners know the box before a question is asked or a
        // purchase starts.
        Select();
        switch (Box.CurrencyType)
        {
            case CurrencyType.Coins or CurrencyType.Gems:
                Ask();
                break;
            case CurrencyType.Ad:
                Open(noCost: FeatureTutorials.IsClothingTutorialActive);
                break;
            default:
                Log.Error("CurrencyType not found: " + Box.CurrencyType);
                break;
        }
    }

    private protected abstract Listening Follow();

    /// <summary>Tells the reveal which box will open.</summary>
    private protected abstract void Select();

    private protected abstract void Ask();

    private protected abstract void Open(bool noCost);

    private protected abstract Rarity RarityOf(TBox box);

    protected override void OnStarted()
    {
        _Button.Clicked += OnClickContainer;
        Card.Show(RarityOf(Box));
        SetPrice();
    }

    private TRecord? Find(IReadOnlyList<TRecord> records)
    {
        foreach (var record in records)
        {
            if (record.Key == Box.Id) return record;
        }
        return null;
    }
}
