/*
 * Counts the watched videos of a batch, pays a gift for each completed one and empties the count
 * when a saved date has passed. OnStarted holds everything back until the tutorial is over; then
 * Begin reports the saved count and StartTimer sets Look to run again and again, which calls
 * Refresh when the date is due. Watch is the other path: count, gift, report, save. The derived
 * classes supply the record, the placement, the gift and a static event through which buttons hear
 * the count.
 */
using System.Globalization;

namespace Fernhallow.Online;

/// <summary>What both offers save.</summary>
public interface IFreeAdsSaveData
{
    /// <summary>Despite its name: how many were watched since the last refill.</summary>
    int RemainingAds { get; set; }

    /// <summary>
    /// Kept as text that must be readable under the invariant culture; StartTimer treats a date it
    /// can't read as one that is due.
    /// </summary>
    string DateToRefreshAds { get; set; }
}

/// <summary>A few videos for a gift each, refilled in the morning and in the evening.</summary>
public abstract class FreeAdsController<TSaved> : Component where TSaved : class, IFreeAdsSaveData, new()
{
    private const float Tick = 0.5f;

    /// <summary>
    /// The moment of the next refill, valid only after StartTimer has read or renewed it.
    /// </summary>
    private DateTime ADTimer;

    /// <summary>While it waits for the next refill, with the whole seconds that are left.</summary>
    public event Action<int>? OnTimerUpdated;

    public int MaxAdsPerBatch { get; init; } = 4;
    /// <summary>
    /// An hour of the day, not a length of time; it has to be smaller than HourPMToRefreh, because
    /// Refresh takes the span between them as daytime.
    /// </summary>
    public float TimeToRefreshAds { get; init; } = 6;
    public float HourPMToRefreh { get; init; } = 18;
    public TSaved SavedData => Stored.Value;

    /// <summary>
    /// The extra tenth makes up for the cut to whole seconds: 59.95 seconds left become 60.05 and
    /// are told as 60, not 59. A date in the past gives 0.
    /// </summary>
    public double RemainingTime => Math.Max((ADTimer - NTimeManager.CurrentTime).TotalSeconds + 0.1, 0);

    private protected abstract string Placement { get; }

    private protected abstract SavedRecord<TSaved> Stored { get; }

    public void SaveData() => Stored.Save();

    /// <summary>
    /// A new record is dated at the moment it is made, so its first refill is due as soon as that
    /// moment lies behind.
    /// </summary>
    private protected static TSaved First() => new() { DateToRefreshAds = NumberText.Of(VedadoTime.Now) };

    private protected abstract void GiveReward();

    private protected abstract void RaiseRemaining(int watched, int max);

    private protected void Watch()
    {
        if (Zelt.Ads is not { } ads) return;
        ads.ShowVideoAd((_, completed) =>
        {
            // A video that was broken off neither counts nor pays.
            if (!completed) return;
            // Raised before the report, so that listeners get the new number: the fourth video of
            // four reports 4 of 4, which closes the button.
            SavedData.RemainingAds++;
            GiveReward();
            RaiseRemaining(SavedData.RemainingAds, MaxAdsPerBatch);
            SaveData();
        }, Placement);
    }

    protected override void OnStarted()
    {
        // Begin has the shape of the event's handler, so the same method serves both the direct
        // start and the delayed one.
        if (FernhallowTutorialController.Instance.MainTutorialHasFinished) Begin(true);
        else FernhallowTutorialController.Instance.OnTutorialFinishedEvent += Begin;
    }

    private void Begin(bool finished)
    {
        // Unhooked first, so that the timer is not started again by a later event; on the direct
        // path there is nothing to remove.
        FernhallowTutorialController.Instance.OnTutorialFinishedEvent -= Begin;
        // Needed even though Refresh reports too: when the saved date still lies ahead, no refill
        // happens and the buttons would not learn the saved count.
        RaiseRemaining(SavedData.RemainingAds, MaxAdsPerBatch);
        StartTimer();
    }

    private void StartTimer()
    {
        if (!DateTime.TryParse(SavedData.DateToRefreshAds, CultureInfo.InvariantCulture, out ADTimer) || TimeUtils.TimeHasPassed(ADTimer)) Refresh();
        // Also when the new date has passed already, as under a clock that was put forward: then the next look refills, not this one for ever.
        TimersManager.SetLoopableTimer(this, Tick, Look);
        // Told at once, so that the text does not wait for the first tick.
        OnTimerUpdated.Raise((int)RemainingTime);
    }

    private void Look()
    {
        if (TimeUtils.TimeHasPassed(ADTimer))
        {
            Refresh();
            // If even the new date counts as passed, each further tick would refill the batch
            // again, so the ticking ends here.
            if (TimeUtils.TimeHasPassed(ADTimer)) TimersManager.ClearTimer(Look);
        }
        OnTimerUpdated.Raise((int)RemainingTime);
    }

    private void Refresh()
    {
        var (hour, today) = (NTimeManager.CurrentTime.Hour, Time.Device.GetLocalNow().Date);
        // At 10 o'clock the next refill is today at 18:00, at 20 o'clock it is tomorrow at 06:00.
        // The upper bound is exclusive, so 18 itself already leads to the next morning.
        ADTimer = hour >= TimeToRefreshAds && hour < HourPMToRefreh ? today.AddHours(HourPMToRefreh) : today.AddDays(1).AddHours(TimeToRefreshAds);
        // Date and count are changed together and saved below, so that a restart finds the new
        // batch with its own date.
        SavedData.DateToRefreshAds = NumberText.Of(ADTimer);
        SavedData.RemainingAds = 0;
        RaiseRemaining(0, MaxAdsPerBatch);
        SaveData();
    }
}

/// <summary>Saved: the offer of free coins.</summary>
public sealed class FreeCoinsSaveData : IFreeAdsSaveData
{
    public int remainingAds;
    public string dateToRefreshAds = "";

    /// <summary>
    /// Implemented explicitly: the shared controller reaches the field through the interface, while
    /// the record itself shows only its fields.
    /// </summary>
    int IFreeAdsSaveData.RemainingAds { get => remainingAds; set => remainingAds = value; }

    string IFreeAdsSaveData.DateToRefreshAds { get => dateToRefreshAds; set => dateToRefreshAds = value; }
}

/// <summary>Saved: the offer of free gems.</summary>
public sealed class FreeGemsSaveData : IFreeAdsSaveData
{
    public int remainingAds;
    public string dateToRefreshAds = "";

    int IFreeAdsSaveData.RemainingAds { get => remainingAds; set => remainingAds = value; }

    string IFreeAdsSaveData.DateToRefreshAds { get => dateToRefreshAds; set => dateToRefreshAds = value; }
}

/// <summary>Coins for a video.</summary>
public sealed class FreeCoinsADController : FreeAdsController<FreeCoinsSaveData>
{
    /// <summary>
    /// Statics outlive the component, so the instance and the listeners are dropped together.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(() => (Instance, OnRemainingAdsUpdate) = (null!, null));

    public static FreeCoinsADController Instance { get; private set; } = null!;

    /// <summary>How many were watched, and how many there are.</summary>
    public static event Action<int, int>? OnRemainingAdsUpdate;

    public int CoinsToGive { get; init; } = 20;

    /// <summary>Decides where the coins fly.</summary>
    public bool IsFromGemStore { get; private set; }

    private protected override string Placement => PlacementKeys.StoreFreeCoinsAD;

    private protected override SavedRecord<FreeCoinsSaveData> Stored { get; } = new("95ff026a-0f4a-444a-a95a-b42f9611f4e0", First);

    public void WatchFreeCoinsAD(bool isFromGemStore)
    {
        // Must be set before the video starts, because GiveReward reads it only when the video is
        // over.
        IsFromGemStore = isFromGemStore;
        Watch();
    }

    protected override void OnCreated() => Instance = this;

    private protected override void RaiseRemaining(int watched, int max) => OnRemainingAdsUpdate.Raise(watched, max);

    private protected override void GiveReward()
    {
        var store = IsFromGemStore ? "GemStore" : "BuildingStore";
        // A quarter of the amount, held between 10 and 50: 20 coins give 5, raised to 10, and 100
        // coins give 25.
        var coins = Reward.Coins(CoinsToGive) with { Pieces = (int)Math.Clamp(MathF.Round(CoinsToGive * 0.25f), 10, 50) };
        Rewards.Give(coins, ParticleUISpot.Find(store + "SpawnPoint"), store + "TargetCoins");
    }
}

/// <summary>Gems for a video.</summary>
public sealed class FreeGemsADController : FreeAdsController<FreeGemsSaveData>
{
    private static readonly ResetAtRestart _reset = new(() => (Instance, OnRemainingAdsUpdate) = (null!, null));

    public static FreeGemsADController Instance { get; private set; } = null!;

    /// <inheritdoc cref="FreeCoinsADController.OnRemainingAdsUpdate"/>
    public static event Action<int, int>? OnRemainingAdsUpdate;

    public int GemsToGive { get; init; } = 20;

    private protected override string Placement => PlacementKeys.StoreFreeGemsAD;

    /// <summary>
    /// Each controller has a record under its own id, so coins and gems keep separate counts and
    /// dates.
    /// </summary>
    private protected override SavedRecord<FreeGemsSaveData> Stored { get; } = new("266d730a-c933-4857-a194-8a1fafd557cf", First);

    public void WatchGemsAD() => Watch();

    protected override void OnCreated() => Instance = this;

    private protected override void RaiseRemaining(int watched, int max) => OnRemainingAdsUpdate.Raise(watched, max);

    private protected override void GiveReward()
    {
        // The lower bound is 5 here: 20 gems give exactly 5 pieces, and 400 would give 100, cut to
        // 50.
        var gems = Reward.Gems(GemsToGive) with { Pieces = (int)Math.Clamp(MathF.Round(GemsToGive * 0.25f), 5, 50) };
        Rewards.Give(gems, ParticleUISpot.Find(ParticleUIKeys.GEM_STORE_SPAWN_SPOT_KEY), ParticleUIKeys.GEM_STORE_TARGET_GEMS_SPOT_KEY);
    }
}
