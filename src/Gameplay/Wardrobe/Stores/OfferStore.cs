namespace Fernhallow;

/// <summary>What both stores do alike: they renew their offer, let their boxes rest, and take films for either.</summary>
/// <typeparam name="TOffer">What is saved of the offer.</typeparam>
/// <typeparam name="TBox">What they sell unseen.</typeparam>
/// <typeparam name="TRecord">What is saved of a box.</typeparam>
public abstract class OfferStore<TOffer, TBox, TRecord> : WardrobeStore
    where TOffer : class, IStoreOffer
    where TBox : StoreBoxData
    where TRecord : BoxSaveData, new()
{
    private const float UPDATE_INTERVAL = 0.5f;

    private BoxCooldowns<TBox, TRecord> _boxCooldowns = null!; // set in OnCreated
    private double _polled;

    /// <summary>Told twice a second: how many boxes can be opened for a film, and what is saved of all, by their keys.</summary>
    public event Action<int, IReadOnlyDictionary<string, TRecord>>? OnBoxTimersUpdated;

    /// <summary>Told twice a second.</summary>
    public event Action<TOffer>? OnStoreTimersUpdated;

    public override int TotalRemainingClaims => _boxCooldowns.TotalRemainingClaims;

    internal IReadOnlyDictionary<string, TRecord> BoxRecords => Boxes.ByKey;

    private protected abstract SavedRecord<TOffer> Offer { get; }
    private protected abstract BoxSaveDataContainer<TRecord> Boxes { get; }
    private protected abstract OfferTiming Timing { get; }

    internal abstract bool CanBuy(TBox box, bool noCost);
    internal abstract void Buy(TBox box, bool noCost);

    private protected void Open(IReadOnlyDictionary<string, TBox> boxes, Action save) => _boxCooldowns = new(boxes, () => Boxes, save);

    /// <param name="firstEnd">Of the rest that a new box never took.</param>
    private protected void Begin(string firstEnd)
    {
        _boxCooldowns.AddMissing(firstEnd);
        Loaded.Raise();
    }

    private protected void StartTimerOnce()
    {
        if (!Offer.Value.IsTimerActive) Offer.Change(StartTimer);
    }

    /// <summary>Puts other things on offer, for a film if that is the price.</summary>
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

    /// <summary>An hour of renewal has come, and the films for a refresh are back. What changed has to be saved.</summary>
    private protected abstract void Renew();

    private protected void SetBox(string key, TRecord record)
    {
        record.Key = key;
        _boxCooldowns.Put(record);
    }

    /// <summary>A film was watched to its end.</summary>
    private protected void Claim(TBox box, Action<TBox> give)
    {
        _boxCooldowns.Claim(box);
        give(box);
        RaiseClaimsChanged(0);
    }

    /// <summary>The device's own time for a box that never rested.</summary>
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
            // There is a renewal every day: the clock was ahead when this one was set.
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
