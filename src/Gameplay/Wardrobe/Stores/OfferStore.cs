namespace Fernhallow;

/// <summary>Base class of both stores. It renews the offers, manages the cooldowns of the boxes, and shows ads for both.</summary>
/// <typeparam name="TOffer">Saved offers of the store.</typeparam>
/// <typeparam name="TBox">Type of the boxes in the store.</typeparam>
/// <typeparam name="TRecord">Saved state of a box.</typeparam>
public abstract class OfferStore<TOffer, TBox, TRecord> : WardrobeStore
    where TOffer : class, IStoreOffer
    where TBox : StoreBoxData
    where TRecord : BoxSaveData, new()
{
    private const float UPDATE_INTERVAL = 0.5f;

    private BoxCooldowns<TBox, TRecord> _boxCooldowns = null!; // set by Open
    private double _polled;

    /// <summary>
    /// Raised twice a second, with the number of boxes that the player can open by watching an ad, and the saved states of all boxes by
    /// their ids.
    /// </summary>
    public event Action<int, IReadOnlyDictionary<string, TRecord>>? OnBoxTimersUpdated;

    /// <summary>Raised twice a second, with the saved offers.</summary>
    public event Action<TOffer>? OnStoreTimersUpdated;

    public override int TotalRemainingClaims => _boxCooldowns.TotalRemainingClaims;

    internal IReadOnlyDictionary<string, TRecord> BoxRecords => Boxes.ByKey;

    private protected abstract SavedRecord<TOffer> Offer { get; }
    private protected abstract BoxSaveDataContainer<TRecord> Boxes { get; }
    private protected abstract OfferTiming Timing { get; }

    internal abstract bool CanBuy(TBox box, bool noCost);
    internal abstract void Buy(TBox box, bool noCost);

    private protected void Open(IReadOnlyDictionary<string, TBox> boxes, Action save) => _boxCooldowns = new(boxes, () => Boxes, save);

    /// <param name="firstEnd">Date that is saved as the end of the cooldown for a box that never had one.</param>
    private protected void Begin(string firstEnd)
    {
        _boxCooldowns.AddMissing(firstEnd);
        Loaded.Raise();
    }

    private protected void StartTimerOnce()
    {
        if (!Offer.Value.IsTimerActive) Offer.Change(StartTimer);
    }

    /// <summary>Replaces the offers. If the currency is <see cref="CurrencyType.Ad"/>, the player has to watch an ad first.</summary>
    private protected void Refresh(CurrencyType currency, bool noCost)
    {
        if (currency == CurrencyType.None) Log.Error("Currency type not found");
        else if (noCost) DrawOthers();
        else if (currency == CurrencyType.Ad) Zelt.Ads?.ShowVideoAd((_, isCompleted) =>
        {
            if (!isCompleted) return;
            var offer = Offer.Value;
            offer.RemainingRefreshAds = Math.Max(0, offer.RemainingRefreshAds - 1);
            if (Timing.UsesTimer)
            {
                if (!offer.IsTimerActive) StartTimer(offer);
                offer.TotalRefreshedTimes++;
            }
            DrawOthers();
        }, PlacementKeys.RefreshClothesStoreAD);
    }

    private protected abstract void DrawOthers();

    /// <summary>
    /// Called when the store's timer ends. The player can then replace the offers again by watching an ad. The implementation has to save
    /// the changes.
    /// </summary>
    private protected abstract void Renew();

    private protected void SetBox(string key, TRecord record)
    {
        record.Key = key;
        _boxCooldowns.Put(record);
    }

    /// <summary>Opens a box after the player has watched an ad to its end.</summary>
    private protected void Claim(TBox box, Action<TBox> give)
    {
        _boxCooldowns.Claim(box);
        give(box);
        RaiseClaimsChanged(0);
    }

    /// <summary>Returns the end of a box's cooldown, or the current time of the device if the box never had one.</summary>
    private protected DateTime CooldownEnd(string key) => BoxRecords.GetValueOrDefault(key) is { timerEndString.Length: > 0 } box
        ? box.timerEndDateTime : Time.Device.GetLocalNow().DateTime;

    protected override void OnFrame()
    {
        if (!FinishedLoading || Time.Seconds - _polled <= UPDATE_INTERVAL) return;
        _polled = Time.Seconds;
        var offer = Offer.Value;
        if (Timing.UsesTimer && offer.IsTimerActive)
        {
            var end = OfferDates.Read(offer.TimerEnd);
            if (TimeUtils.TimeHasPassed(end))
            {
                StartTimer(offer);
                offer.RemainingRefreshAds = Timing.TotalClaimableTimes;
                Renew();
            }
            // Offers are renewed every day. A later date was set while the system clock was ahead.
            else if (end > NTimeManager.CurrentTime.AddDays(1)) Offer.Change(StartTimer);
        }
        OnStoreTimersUpdated.Raise(offer);
        if (_boxCooldowns.Poll()) RaiseClaimsChanged(TotalRemainingClaims);
        OnBoxTimersUpdated.Raise(TotalRemainingClaims, BoxRecords);
    }

    private void StartTimer(TOffer offer)
    {
        offer.IsTimerActive = true;
        offer.TimerEnd = NumberText.ShortOf(Timing.NextRenewal(NTimeManager.CurrentTime));
    }
}
