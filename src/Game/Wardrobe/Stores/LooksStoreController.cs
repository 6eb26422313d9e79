/*
 * Keeps the looks store's offer and its boxes in two saved records, sells from them and tells the
 * windows what changed. OnCreated sets up the data and the shelf, and once the game has loaded,
 * Init fills in missing records and completes Loaded. After that OnFrame polls the timers, renews
 * refreshes and raises the events that the cards and the village building follow. Purchases go
 * through WardrobePurse, and what was won is announced by the static rewarded events before the
 * reveal is asked for.
 */
using Fernhallow.Village;

namespace Fernhallow.Wardrobe;

/// <summary>Runs the looks store: hair styles, hair colours and things for the head, and boxes with one of them.</summary>
public sealed class LooksStoreController : Component
{
    public const string LooksBoxByADKey = "LooksBoxByAd";

    private const float UPDATE_INTERVAL = 0.5f;

    private static readonly ResetAtRestart _reset = new(static () =>
        (OnHairColorRewarded, OnHairStyleRewarded, OnAccesoryRewarded) = (null, null, null));

    private readonly SavedRecord<LooksStoreSaveData> _offer = new("e80f32eb-242e-48ca-8f9c-a3134e5e6e60", static () => new());
    private readonly SavedRecord<LooksBoxSaveDataContainer> _boxes = new("633ba439-e73d-42fc-b552-9d84c94308bd", static () => new());
    private BoxShelf<LooksBoxData, LooksBoxSaveData> _shelf = null!; // set in OnCreated
    /// <summary>
    /// Time.Seconds at the last poll.
    /// </summary>
    private double _polled;

    public static event Action<List<AvatarHairColorData>>? OnHairColorRewarded;
    public static event Action<List<AvatarHairStyleData>>? OnHairStyleRewarded;
    public static event Action<List<StoreClotheItemData>>? OnAccesoryRewarded;

    /// <summary>
    /// Passed on to Loaded, so the event and the moment can't disagree about when loading ended.
    /// </summary>
    public event Action? OnFinishLoading { add => Loaded.Came += value; remove => Loaded.Came -= value; }
    public event Action<int, IReadOnlyList<LooksBoxSaveData>>? OnBoxTimersUpdated;
    public event Action<LooksStoreSaveData>? OnStoreTimersUpdated;
    public event Action<LooksStoreSaveData>? OnLooksStoreItemsUpdated;
    public event Action<int>? OnUpdateLooksBoxRemainingClaims;

    /// <summary>
    /// The null check is silenced: without a controller in the scene, the first use of the result
    /// throws.
    /// </summary>
    public static LooksStoreController Instance => Scenes.The<LooksStoreController>()!;

    public Moment Loaded { get; } = new();
    public bool FinishedLoading => Loaded.IsDone;
    public LooksStoreData LooksStoreData { get; private set; } = null!; // set in OnCreated, like the boxes
    public IReadOnlyDictionary<string, LooksBoxData> LooksBoxesDataDict { get; private set; } = null!;
    /// <summary>
    /// Needs the shelf, so it can't be read before OnCreated has run.
    /// </summary>
    public int TotalRemainingClaims => _shelf.TotalRemainingClaims;
    public LooksStoreSaveData TempLooksStoreSaveData => _offer.Value;
    public LooksBoxSaveDataContainer TempClotheBoxesSaveData => _boxes.Value;

    private static LooksInventoryController Inventory => LooksInventoryController.Instance;

    public void Init()
    {
        // A saved offer is kept as long as its key is this store's id. Otherwise a new one is
        // drawn with nothing excluded, and its refresh timer isn't running yet.
        if (!ExistLooksStoreSaveData(LooksStoreData.Id))
        {
            Log.Info("Create ClothesStoreSaveData, get default clothesIds".SetColor("cyan"));
            _offer.Value = new LooksStoreSaveData
            {
                Key = LooksStoreData.Id,
                hairStylesIDs = Ids(LooksStoreData.GetRandomHairStylesFromPool(LooksStoreData.HairStylesToShow, null)),
                hairColorsIDs = Ids(LooksStoreData.GetRandomHairColorsFromPool(LooksStoreData.HairColorsToShow, null)),
                accesoriesIDs = Ids(LooksStoreData.GetRandomAccesoryFromPool(LooksStoreData.AccesoriesToShow, null)),
                remainingRefreshAds = LooksStoreData.LooksTimingConfig.InitialClaimableTimes,
            };
        }
        // Runs on each start and not just the first, so a box added to the store's data later gets
        // its record too.
        _shelf.AddMissing(firstEnd: NumberText.Of(Time.Device.GetLocalNow().DateTime));
        // Must stay last, since those who wait for it read the offer and the claims right away.
        Loaded.Come();
    }

    /// <inheritdoc cref="StoreClothesController.InitClotheStoreTimerFirstTime"/>
    public void InitLooksStoreTimerFirstTime()
    {
        // A running timer is left alone, so that calling this again doesn't set a new end.
        if (!TempLooksStoreSaveData.isTimerActive) _offer.Change(StartTimer);
    }

    public void OnClickRefreshLooksStore(LooksStoreData store, bool noCost)
    {
        // A refresh without cost happens at once and uses up no film. With a film the offer
        // changes in the callback, and just when the film was watched to its end; without an ad
        // service nothing happens.
        if (store.RefreshCurrencyType == CurrencyType.None) Log.Error("Currency type not found");
        else if (noCost) RefreshLooksStore(store);
        else if (store.RefreshCurrencyType == CurrencyType.Ad) Zelt.Ads?.ShowVideoAd((_, isCompleted) =>
        {
            if (!isCompleted) return;
            // Read inside the callback, so the record is the one in force when the film ends. The
            // count stops at zero: 2 becomes 1, and 0 stays 0.
            var offer = TempLooksStoreSaveData;
            offer.remainingRefreshAds = Math.Max(0, offer.remainingRefreshAds - 1);
            if (store.LooksTimingConfig.UsesTimer)
            {
                // The first film starts the clock and later ones leave it running, so watching
                // more doesn't put off the renewal.
                if (!offer.isTimerActive) StartTimer(offer);
                offer.totalRefreshedTimes++;
            }
            RefreshLooksStore(store);
        }, PlacementKeys.RefreshClothesStoreAD);
    }

    public bool CanBuyLooksBox(LooksBoxData box, bool noCost) =>
        WardrobePurse.CanPay(box, noCost, "Can buy look box, currency type not found");

    /// <summary>A box gives one thing, whatever the amount.</summary>
    public void BuyLooksBox(LooksBoxData box, bool noCost, int amount) =>
        WardrobePurse.Pay(box, noCost, () => Claim(box), () => GiveLooksBoxReward(box));

    public bool CanBuyLooks(AvatarLookData look)
    {
        // Null means that the purse doesn't know the currency, which is logged and treated as not
        // affordable; false is the ordinary case of too little money.
        var covers = WardrobePurse.Covers(look.CurrencyType, look.Price);
        if (covers == null) Log.Error("Unhandled currency type for: " + look.ID);
        return covers ?? false;
    }

    /// <summary>
    /// The flag picks the inventory, but the type of the look picks the event. Callers have to keep
    /// the two in agreement, or a style could land among the colours and still be announced as a
    /// style.
    /// </summary>
    public void BuyLook(AvatarLookData look, bool isHairStyle)
    {
        var isPaid = WardrobePurse.Buy(look.CurrencyType, look.Price, () =>
        {
            if (isHairStyle) Inventory.AddHairStyleToInventory(look.ID, showNewHairStyleIcon: true);
            else Inventory.AddHairColorToInventory(look.ID, showNewHairColorIcon: false);
        });
        // An unpaid look ends here, before it is announced, revealed or reported.
        if (!isPaid) return;
        if (look is AvatarHairStyleData style) OnHairStyleRewarded.Raise([style]);
        if (look is AvatarHairColorData color) OnHairColorRewarded.Raise([color]);
        WardrobePurse.Reveal();
        Log.Info($"SendBuyClotheAnalytic, clothe id: {look.ID}, rarity: {look.Rarity.Name} ({nameof(ItemRarity)})");
        ZVAnalyticsAdapter.SendEvent("BuyLook", new Dictionary<string,
            object> { ["look_id"] = look.ID, ["look_type"] = isHairStyle ? "hair_style" : "hair_color" });
    }

    /// <summary>The store's window sells these through the clothes store.</summary>
    public void BuyAccesory(StoreClotheItemData item)
    {
        if (!WardrobePurse.Buy(item.CurrencyType, item.Price, () =>
            ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, 1, NewClothes: true))) return;
        OnAccesoryRewarded.Raise([item]);
        WardrobePurse.Reveal();
        Log.Info($"SendBuyClotheAnalytic, clothe id: {item.ClothesID}, rarity: {item.Rarity.Name} ({nameof(ItemRarity)})");
        ZVAnalyticsAdapter.SendEvent("BuyClothes", new Dictionary<string,
            object> { ["clothe_id"] = item.ClothesID, ["clothes_type"] = "accesory" });
    }

    /// <summary>Whether the player has all of them.</summary>
    public bool IsHairColorAvailable(IReadOnlyCollection<string> ids) => ids.All(Inventory.IsHairColorInInventory);

    /// <inheritdoc cref="IsHairColorAvailable"/>
    public bool IsHairStyleAvailable(IReadOnlyCollection<string> ids) => ids.All(Inventory.IsHairStyleInInventory);

    public bool IsLooksStoreRefreshTimerActive() => TempLooksStoreSaveData.isTimerActive;

    public DateTime LooksStoreRefreshTime() => TempLooksStoreSaveData.timerEndDateTime;

    public bool IsLooksBoxByAdTimerActive() => GetLooksBoxData(LooksBoxByADKey)?.isTimerActive ?? false;

    /// <summary>
    /// Falls back to the present when the box has no record or no end has been saved, so callers
    /// get a time that leaves nothing to wait for.
    /// </summary>
    public DateTime LooksBoxByAdTimerEndTime() =>
        GetLooksBoxData(LooksBoxByADKey) is { timerEndString.Length: > 0 } box ? box.timerEndDateTime : Time.Device.GetLocalNow().DateTime;

    public LooksBoxSaveData? GetLooksBoxData(string key) => _shelf.Find(key);

    public bool ExistLooksStoreSaveData(string storeKey) => TempLooksStoreSaveData.Key == storeKey;

    public bool ExistsLooksBoxData(string key) => GetLooksBoxData(key) != null;

    /// <summary>
    /// Everything Init and the properties rely on is set here, before OnStarted can lead to Init.
    /// Two boxes with the same id would make ToDictionary throw.
    /// </summary>
    protected override void OnCreated()
    {
        LooksStoreData = WardrobeStores.LooksStore;
        LooksBoxesDataDict = WardrobeStores.LooksBoxes.ToDictionary(static b => b.Id, StringComparer.Ordinal);
        // The shelf gets a function and not the list itself, so it reads the list of the current
        // save record each time.
        _shelf = new(LooksBoxesDataDict, () => TempClotheBoxesSaveData.lookBoxDataList, _boxes.Save);
    }

    protected override void OnStarted() => FernhallowGameManager.Instance.Loaded.WhenDone(this, Init);

    protected override void OnFrame()
    {
        // Lets a poll through when more than half a second has gone by: after one at 10.0, a frame
        // at 10.5 is still skipped and one at 10.6 runs.
        if (!FinishedLoading || Time.Seconds - _polled <= UPDATE_INTERVAL) return;
        _polled = Time.Seconds;
        RestoreRefreshes();
        // The claims event is raised when the poll reports a change, while the timer event below
        // goes out on each poll, because the cards' countdown texts depend on it.
        if (_shelf.Poll()) OnUpdateLooksBoxRemainingClaims.Raise(TotalRemainingClaims);
        OnBoxTimersUpdated.Raise(TotalRemainingClaims, TempClotheBoxesSaveData.lookBoxDataList);
    }

    private static List<string> Ids(IEnumerable<IDropTableEntry> entries) => [.. entries.Select(static e => e.EntryId)];

    /// <summary>The clock brings back the films for a refresh; what is on offer stays.</summary>
    private void RestoreRefreshes()
    {
        var (offer, timing) = (TempLooksStoreSaveData, LooksStoreData.LooksTimingConfig);
        if (timing.UsesTimer && offer.isTimerActive && TimeUtils.TimeHasPassed(offer.timerEndDateTime))
        {
            // The new end is counted from now and the films are set, not added up. A player who
            // was away for three periods comes back to one full count, not to three.
            StartTimer(offer);
            offer.remainingRefreshAds = timing.TotalClaimableTimes;
            _offer.Save();
            OnLooksStoreItemsUpdated.Raise(offer);
        }
        OnStoreTimersUpdated.Raise(offer);
    }

    /// <summary>
    /// Changes the record without saving it; that is left to the caller, as in RestoreRefreshes.
    /// </summary>
    private void StartTimer(LooksStoreSaveData offer) =>
        (offer.isTimerActive, offer.timerEndString) = (true,
            NumberText.ShortOf(LooksStoreData.LooksTimingConfig.NextRenewal(NTimeManager.CurrentTime)));

    private void RefreshLooksStore(LooksStoreData store)
    {
        _offer.Change(o =>
        {
            // Things for the head leave out what is on offer now, so a refresh brings others, even
            // some the player may own. Styles and colours leave out what the player owns, so one
            // that was on offer and not bought can come up again.
            o.accesoriesIDs = Ids(store.GetRandomAccesoryFromPool(store.AccesoriesToShow, o.accesoriesIDs));
            o.hairStylesIDs = Ids(store.GetRandomHairStylesFromPool(store.HairStylesToShow, Inventory.GetAllHairStylesID()));
            o.hairColorsIDs = Ids(store.GetRandomHairColorsFromPool(store.HairColorsToShow, Inventory.GetAllHairColorsID()));
        });
        // Raised after the change, so that listeners are handed the new offer.
        OnLooksStoreItemsUpdated.Raise(TempLooksStoreSaveData);
    }

    private void Claim(LooksBoxData box)
    {
        _shelf.Claim(box);
        OnUpdateLooksBoxRemainingClaims.Raise(0);
    }

    private void GiveLooksBoxReward(LooksBoxData box)
    {
        switch (box.GetItemTypeToGive())
        {
            // The pattern matches just when exactly one colour was drawn. If the player owns all
            // that the box could give, the draw is empty, the case fails and the default gives a
            // thing for the head instead. Styles work the same way.
            case LooksBoxItem.HairColor when box.GetRandomHairColorFromPool(1, Inventory.GetAllHairColorsID()) is [var color] colors:
                Inventory.AddHairColorToInventory(color.ID, showNewHairColorIcon: true);
                OnHairColorRewarded.Raise(colors);
                break;
            case LooksBoxItem.HairStyle when box.GetRandomHairStyleFromPool(1, Inventory.GetAllHairStylesID()) is [var style] styles:
                Inventory.AddHairStyleToInventory(style.ID, showNewHairStyleIcon: true);
                OnHairStyleRewarded.Raise(styles);
                break;
            default: // also for colours and styles of which nothing is left that the box would give
                // Nothing is excluded, so this last resort can also give a thing the player
                // already has.
                var accesories = box.GetRandomAccesory(1, null);
                foreach (var item in accesories)
                    ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, 1, NewClothes: false);
                OnAccesoryRewarded.Raise(accesories);
                break;
        }
        WardrobePurse.Reveal();
    }
}
