/*
 * Keeps two saved records, the store's current offer and the state of the clothes boxes, and sells
 * from both. OnCreated sets up the store data and the shelf, Init completes the records once the
 * game manager has loaded, and after that OnFrame polls the timers about twice a second. Refreshes
 * by the player and renewals by the timer both end in Draw, which replaces the offered clothes and
 * tells the listeners. Payments go through WardrobePurse, and the clothes go to
 * ClothesInventoryController.
 */
using Fernhallow.Tutorials;
using Fernhallow.Village;

namespace Fernhallow.Wardrobe;

/// <summary>Runs the clothes store: its offer, its boxes and what they cost.</summary>
public sealed class StoreClothesController : Component
{
    public const int MaxItemsInStore = 8;
    public const string _ClothesBoxByADKey = "ClotheBoxByAd";

    private const int ItemsAfterRenewal = 6;
    private const float UPDATE_INTERVAL = 0.5f;

    /// <summary>
    /// The event below is static, so its subscribers would outlive this component if nothing
    /// cleared them.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(static () => OnClothesRewarded = null);

    private readonly SavedRecord<ClothesStoreSaveData> _offer = new("fc5dbc9c-db00-426a-a433-bdbc050c1702", static () => new());
    private readonly SavedRecord<ClotheBoxSaveDataContainer> _boxes = new("62b7590f-a3f2-40bb-9696-8047b0bf941f", static () => new());
    private BoxShelf<ClotheBoxData, ClotheBoxSaveData> _shelf = null!; // set in OnCreated
    /// <summary>
    /// IDs from the last opened box, whichever box it was. They are handed to the next draw and are
    /// not part of the saved records.
    /// </summary>
    private List<string> lastClotheBoxRewards = [];
    /// <summary>
    /// Copies to give of each item in the box. BuyClotheBox sets it before paying, and
    /// GiveClotheBoxReward reads it later from the payment's callback.
    /// </summary>
    private int _ClothesAmount = 1;
    private double _polled;

    /// <summary>What was just bought or won; nothing when a box had nothing left to give.</summary>
    public static event Action<List<StoreClotheItemData>>? OnClothesRewarded;

    public event Action? OnFinishLoading { add => Loaded.Came += value; remove => Loaded.Came -= value; }
    public event Action<int, IReadOnlyList<ClotheBoxSaveData>>? OnBoxTimersUpdated;
    public event Action<ClothesStoreSaveData>? OnStoreTimersUpdated;
    public event Action<ClothesStoreSaveData>? OnClothesStoreItemsUpdated;
    public event Action<int>? OnUpdateClotheBoxRemainingClaims;

    public static StoreClothesController Instance => Scenes.The<StoreClothesController>()!;

    public Moment Loaded { get; } = new();
    public bool FinishedLoading => Loaded.IsDone;
    public ClotheStoreData ClotheStoreData { get; private set; } = null!; // set in OnCreated, like the boxes
    public IReadOnlyDictionary<string, ClotheBoxData> ClotheBoxesDataDict { get; private set; } = null!;
    public int TotalRemainingClaims => _shelf.TotalRemainingClaims;
    public ClothesStoreSaveData TempClothesStoreSaveData => _offer.Value;
    public ClotheBoxSaveDataContainer TempClotheBoxesSaveData => _boxes.Value;

    public void Init()
    {
        // A saved offer that belongs to another store ID is replaced as a whole, so none of its
        // clothes, counters or timer carry over.
        if (!ExistClotheStoreSaveData(ClotheStoreData.Id))
        {
            Log.Info("Create ClothesStoreSaveData, get default clothesIds".SetColor("cyan"));
            _offer.Value = new ClothesStoreSaveData
            {
                Key = ClotheStoreData.Id,
                clothesIDs = [.. ClotheStoreData.DefaultStoreClothes.Select(static c => c.ClothesID)],
                remainingRefreshAds = ClotheStoreData.ClothesTimingConfig.InitialClaimableTimes,
            };
        }
        _shelf.AddMissing(firstEnd: "");
        // Comes last, because from here on OnFrame polls the shelf and the listeners of
        // OnFinishLoading may read the offer and the boxes.
        Loaded.Come();
    }

    /// <summary>The offer is renewed for the first time after the store was first seen.</summary>
    public void InitClotheStoreTimerFirstTime()
    {
        // A running timer is left alone, so calling this again does not postpone the renewal.
        if (!TempClothesStoreSaveData.isTimerActive) _offer.Change(StartTimer);
    }

    /// <summary>
    /// A store without a currency is refused first, even when the refresh is free. A free refresh
    /// draws at once and touches neither the ad counter nor the timer. With an ad, everything
    /// happens in the callback after the video.
    /// </summary>
    public void OnClickRefreshClothesStore(ClotheStoreData store, bool noCost)
    {
        if (store.RefreshCurrencyType == CurrencyType.None) Log.Error("Currency type not found");
        else if (noCost) RefreshClothesStore(store);
        else if (store.RefreshCurrencyType == CurrencyType.Ad) Zelt.Ads?.ShowVideoAd((_, isCompleted) =>
        {
            // An ad that was broken off changes nothing.
            if (!isCompleted) return;
            var offer = TempClothesStoreSaveData;
            // Stops at zero: 2 becomes 1, but 0 stays 0.
            offer.remainingRefreshAds = Math.Max(0, offer.remainingRefreshAds - 1);
            if (store.ClothesTimingConfig.UsesTimer)
            {
                // The first refresh starts the timer. Later ones keep its end, so refreshing often
                // does not push the renewal back.
                if (!offer.isTimerActive) StartTimer(offer);
                offer.totalRefreshedTimes++;
            }
            // Drawing comes after the changes above, so that listeners told about the new clothes
            // find the counter and the timer up to date.
            RefreshClothesStore(store);
        }, PlacementKeys.RefreshClothesStoreAD);
    }

    public bool CanBuyClotheBox(ClotheBoxData box, bool noCost) =>
        WardrobePurse.CanPay(box, noCost, "Can buy clothe box, currency type not found");

    /// <summary>
    /// The amount multiplies the contents, not the draws: with 3, the box is drawn once and each
    /// item in it is added three times.
    /// </summary>
    public void BuyClotheBox(ClotheBoxData box, bool noCost, int amount)
    {
        _ClothesAmount = amount;
        WardrobePurse.Pay(box, noCost, () => Claim(box), () => GiveClotheBoxReward(box));
    }

    /// <summary>
    /// Covers returns null for a currency it does not handle. That is logged and counts as not
    /// affordable.
    /// </summary>
    public bool CanBuyClothes(StoreClotheItemData item)
    {
        var covers = WardrobePurse.Covers(item.CurrencyType, item.Price);
        if (covers == null) Log.Error("Unhandled currency type for: " + item.ClothesID);
        return covers ?? false;
    }

    /// <summary>One copy, whatever the amount.</summary>
    public void BuyClothes(StoreClotheItemData item, int amount)
    {
        // Adding to the inventory is passed in as part of the purchase. If the purchase fails, the
        // method ends here, without an event or analytics.
        if (!WardrobePurse.Buy(item.CurrencyType, item.Price, () =>
            ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, 1, NewClothes: true))) return;
        OnClothesRewarded.Raise([item]);
        WardrobePurse.Reveal();
        var rarity = $"{item.Rarity.Name} ({nameof(ItemRarity)})";
        Log.Info($"SendBuyClotheAnalytic, clothe id: {item.ClothesID}, rarity: {rarity}");
        ZVAnalyticsAdapter.SendEvent("BuyClothes", new Dictionary<string, object> { ["clothe_id"] = item.ClothesID, ["rarity"] = rarity });
    }

    public bool IsClothesStoreRefreshTimerActive() => TempClothesStoreSaveData.isTimerActive;

    public DateTime ClothesStoreRefreshTime() => TempClothesStoreSaveData.timerEndDateTime;

    public bool IsClotheBoxByAdTimerActive() => GetCLotheBoxData(_ClothesBoxByADKey)?.isTimerActive ?? false;

    /// <summary>
    /// Without a box, or while its end text is empty, the device's current local time is returned,
    /// so an empty text is not parsed.
    /// </summary>
    public DateTime ClotheBoxByAdTimerEndTime() =>
        GetCLotheBoxData(_ClothesBoxByADKey) is { timerEndString.Length: > 0 } box ? box.timerEndDateTime
            : Time.Device.GetLocalNow().DateTime;

    public ClotheBoxSaveData? GetCLotheBoxData(string key) => _shelf.Find(key);

    public bool ExistClotheStoreSaveData(string storeKey) => TempClothesStoreSaveData.Key == storeKey;

    public bool ExistsClotheBoxData(string key) => GetCLotheBoxData(key) != null;

    protected override void OnCreated()
    {
        ClotheStoreData = WardrobeStores.ClothesStore;
        // IDs are compared exactly, including case, and two boxes with the same ID would make
        // ToDictionary throw.
        ClotheBoxesDataDict = WardrobeStores.ClotheBoxes.ToDictionary(static b => b.Id, StringComparer.Ordinal);
        // The shelf gets a function instead of the list itself, so it looks up the list in the
        // saved record each time it asks.
        _shelf = new(ClotheBoxesDataDict, () => TempClotheBoxesSaveData.clotheBoxDataList, _boxes.Save);
    }

    protected override void OnStarted() => FernhallowGameManager.Instance.Loaded.WhenDone(this, Init);

    protected override void OnFrame()
    {
        // More than half a second must have passed: after a poll at 10.0, a frame at 10.5 is
        // skipped and one at 10.6 polls.
        if (!FinishedLoading || Time.Seconds - _polled <= UPDATE_INTERVAL) return;
        _polled = Time.Seconds;
        Renew();
        // The number of claims is announced when the shelf reports a change, whereas the timers
        // are announced at every poll.
        if (_shelf.Poll()) OnUpdateClotheBoxRemainingClaims.Raise(TotalRemainingClaims);
        OnBoxTimersUpdated.Raise(TotalRemainingClaims, TempClotheBoxesSaveData.clotheBoxDataList);
    }

    /// <summary>
    /// Renews the offer once its timer has expired. The listeners are told at every poll, even if
    /// nothing was renewed, so they can follow the timer.
    /// </summary>
    private void Renew()
    {
        var (offer, timing) = (TempClothesStoreSaveData, ClotheStoreData.ClothesTimingConfig);
        if (timing.UsesTimer && offer.isTimerActive && TimeUtils.TimeHasPassed(offer.timerEndDateTime))
        {
            // The next end is worked out from the current time, not from the end that has just
            // passed.
            StartTimer(offer);
            // The counter is set, not added to, so refreshes left over from the last period do not
            // pile up.
            offer.remainingRefreshAds = timing.TotalClaimableTimes;
            Draw(ItemsAfterRenewal);
        }
        OnStoreTimersUpdated.Raise(offer);
    }

    /// <summary>
    /// Changes the given offer in place and raises no event; callers that need listeners informed
    /// do that themselves.
    /// </summary>
    private void StartTimer(ClothesStoreSaveData offer) =>
        (offer.isTimerActive, offer.timerEndString) = (true,
            NumberText.ShortOf(ClotheStoreData.ClothesTimingConfig.NextRenewal(NTimeManager.CurrentTime)));

    /// <summary>
    /// A refresh by the player asks for 8 items, a renewal by the timer for 6.
    /// </summary>
    private void RefreshClothesStore(ClotheStoreData store) => Draw(MaxItemsInStore);

    private void Draw(int count)
    {
        // The IDs now on offer are passed to the draw before its result replaces them.
        _offer.Change(o => o.clothesIDs = [.. ClotheStoreData.GetRandomClothesFromPool(count, o.clothesIDs).Select(static c =>
            c.ClothesID)]);
        OnClothesStoreItemsUpdated.Raise(TempClothesStoreSaveData);
    }

    private void Claim(ClotheBoxData box)
    {
        _shelf.Claim(box);
        OnUpdateClotheBoxRemainingClaims.Raise(0);
    }

    private void GiveClotheBoxReward(ClotheBoxData box)
    {
        // During the clothing tutorial the box gives its whole fixed set instead of one random
        // item, so the tutorial knows what the player receives.
        var given = FeatureTutorials.IsClothingTutorialActive ? [.. box.TutorialClothes]
            : box.GetRandomClothesFromPool(1, lastClotheBoxRewards);
        if (given.Count == 0) given = box.GetRandomClothesFromPool(1, null); // better the same again than nothing for the price
        foreach (var item in given)
            ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, _ClothesAmount, NewClothes: true);
        lastClotheBoxRewards = [.. given.Select(static c => c.ClothesID)];
        OnClothesRewarded.Raise(given);
        WardrobePurse.Reveal();
        // Counts items, not copies: one common item bought with an amount of 3 is reported as 1.
        int Count(Rarity rarity) => given.Count(c => c.Rarity.RarityType == rarity);
        var counts = (Common: Count(Rarity.Common), Rare: Count(Rarity.Rare), Epic: Count(Rarity.Epic), Legendary: Count(Rarity.Legendary));
        Log.Info($"SendRewardsClothingLootboxAnalyticcount common: {counts.Common}, " +
            $"countRare: {counts.Rare}, count epic: {counts.Epic}, count legendary: {counts.Legendary}".SetColor("magenta"));
        ZVAnalyticsAdapter.SendEvent("RewardsClothingLootbox", new Dictionary<string, object>
        {
            ["clothebox_id"] = box.Id, ["count_common"] = counts.Common, ["count_rare"] = counts.Rare, ["count_epic"] = counts.Epic,
                ["count_legendary"] = counts.Legendary,
        });
    }
}
