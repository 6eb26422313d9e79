/*
 * Runs the style store on top of OfferStore, which handles timers, ad counts and cooldowns and
 * calls back into DrawOthers and Renew. OnCreated sets the store data and opens the boxes; Init,
 * subscribed to the game manager's Loaded in OnStarted, needs both and creates the missing saved
 * states. Purchases go through WardrobePurse: a callback adds the item to an inventory, then the
 * reward event is raised, then Reveal is called. Offers and box states are kept in two separate
 * saved records.
 */
namespace Fernhallow;

/// <summary>
/// Controls the style store. It sells hair styles, hair colours and accessories for the head, and boxes with one of these items.
/// </summary>
public sealed class LooksStoreController : OfferStore<LooksStoreSaveData, LooksBoxData, LooksBoxSaveData>
{
    /// <summary>
    /// Id of the box that the two ByAd timer methods ask about. If no state is saved under it, they
    /// answer false and the device's current time.
    /// </summary>
    public const string LooksBoxByADKey = "LooksBoxByAd";

    private readonly SavedRecord<LooksStoreSaveData> _offer = new("e80f32eb-242e-48ca-8f9c-a3134e5e6e60", static () => new());
    private readonly SavedRecord<LooksBoxSaveDataContainer> _boxes = new("633ba439-e73d-42fc-b552-9d84c94308bd", static () => new());

    public static event Action<List<AvatarHairColorData>>? OnHairColorRewarded;
    public static event Action<List<AvatarHairStyleData>>? OnHairStyleRewarded;
    public static event Action<List<StoreClotheItemData>>? OnAccesoryRewarded;

    public event Action<LooksStoreSaveData>? OnLooksStoreItemsUpdated;

    /// <inheritdoc cref="WardrobeStore.ClaimsChanged"/>
    public event Action<int>? OnUpdateLooksBoxRemainingClaims { add => ClaimsChanged += value; remove => ClaimsChanged -= value; }

    public static LooksStoreController Instance => Scenes.The<LooksStoreController>()!;

    public LooksStoreData LooksStoreData { get; private set; } = null!; // this property and the next one are set in OnCreated

    public IReadOnlyDictionary<string, LooksBoxData> LooksBoxesDataDict { get; private set; } = null!;

    public LooksStoreSaveData TempLooksStoreSaveData { get => _offer.Value; set => _offer.Value = value; }

    /// <summary>
    /// Despite its name, this holds the boxes of the style store, not those of the clothes store.
    /// </summary>
    public LooksBoxSaveDataContainer TempClotheBoxesSaveData { get => _boxes.Value; set => _boxes.Value = value; }

    private protected override SavedRecord<LooksStoreSaveData> Offer => _offer;
    /// <summary>
    /// Read anew on each access. The cooldowns get it through a function, so they also see a
    /// container that was replaced through TempClotheBoxesSaveData.
    /// </summary>
    private protected override BoxSaveDataContainer<LooksBoxSaveData> Boxes => _boxes.Value;
    private protected override OfferTiming Timing => LooksStoreData.LooksTimingConfig;

    private static LooksInventoryController Inventory => LooksInventoryController.Instance;

    public void Init()
    {
        // Offers are drawn here only if the saved key isn't the id of this store, so existing
        // offers survive a restart. The draws pass null as exclusions, whereas DrawOthers passes
        // ids.
        if (!ExistLooksStoreSaveData(LooksStoreData.Id))
        {
            Log.Info("Create ClothesStoreSaveData, get default clothesIds".SetColor("cyan"));
            SetLooksStoreData(new LooksStoreSaveData
            {
                Key = LooksStoreData.Id,
                hairStylesIDs = Ids(LooksStoreData.GetRandomHairStylesFromPool(LooksStoreData.HairStylesToShow, null)),
                hairColorsIDs = Ids(LooksStoreData.GetRandomHairColorsFromPool(LooksStoreData.HairColorsToShow, null)),
                accesoriesIDs = Ids(LooksStoreData.GetRandomAccesoryFromPool(LooksStoreData.AccesoriesToShow, null)),
                remainingRefreshAds = LooksStoreData.LooksTimingConfig.InitialClaimableTimes,
            });
        }
        // Runs even if the offers were already saved, so a box that joins the store later still
        // gets a state. The date given here doesn't start a cooldown, because isTimerActive stays
        // false in the new state.
        Begin(firstEnd: NumberText.Of(Time.Device.GetLocalNow().DateTime));
    }

    /// <inheritdoc cref="StoreClothesController.InitClotheStoreTimerFirstTime"/>
    public void InitLooksStoreTimerFirstTime() => StartTimerOnce();

    /// <summary>
    /// With noCost, the offers are replaced at once, without using up an ad or starting the timer.
    /// Only the currency is taken from the given store; the new offers come from LooksStoreData.
    /// </summary>
    public void OnClickRefreshLooksStore(LooksStoreData store, bool noCost) => Refresh(store.RefreshCurrencyType, noCost);

    public bool CanBuyLooksBox(LooksBoxData box, bool noCost) =>
        WardrobePurse.CanPay(box, noCost, "Can buy look box, currency type not found");

    /// <summary>Opens a box. It gives one item, regardless of <paramref name="amount"/>.</summary>
    public void BuyLooksBox(LooksBoxData box, bool noCost, int amount) =>
        WardrobePurse.Pay(box, noCost, () => Claim(box, GiveLooksBoxReward), () => GiveLooksBoxReward(box));

    public bool CanBuyLooks(AvatarLookData look) => WardrobePurse.CanPay(look.CurrencyType, look.Price, look.ID);

    /// <summary>
    /// The flag selects the inventory and the analytics value, but the event depends on the runtime
    /// type of the look. So both have to agree: a hair style needs true, a hair colour false.
    /// </summary>
    public void BuyLook(AvatarLookData look, bool isHairStyle)
    {
        var isPaid = WardrobePurse.Buy(look.CurrencyType, look.Price, () =>
        {
            if (isHairStyle) Inventory.AddHairStyleToInventory(look.ID, showNewHairStyleIcon: true);
            else Inventory.AddHairColorToInventory(look.ID, showNewHairColorIcon: false);
        });
        // Without a completed payment there must be no reward event, no reveal and no analytics.
        if (!isPaid) return;
        if (look is AvatarHairStyleData style) OnHairStyleRewarded.Raise([style]);
        if (look is AvatarHairColorData color) OnHairColorRewarded.Raise([color]);
        WardrobePurse.Reveal();
        Log.Info($"SendBuyClotheAnalytic, clothe id: {look.ID}, rarity: {look.Rarity}");
        ZVAnalyticsAdapter.SendEvent("BuyLook",
            new Dictionary<string, object> { ["look_id"] = look.ID, ["look_type"] = isHairStyle ? "hair_style" : "hair_color" });
    }

    /// <summary>
    /// Buys an accessory. The window of the style store doesn't use this method, but <see cref="StoreClothesController.BuyClothes"/>.
    /// </summary>
    public void BuyAccesory(StoreClotheItemData item)
    {
        if (!WardrobePurse.Buy(item.CurrencyType, item.Price, () =>
            ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, 1, NewClothes: true))) return;
        OnAccesoryRewarded.Raise([item]);
        WardrobePurse.Reveal();
        Log.Info($"SendBuyClotheAnalytic, clothe id: {item.ClothesID}, rarity: {item.Rarity}");
        ZVAnalyticsAdapter.SendEvent("BuyClothes",
            new Dictionary<string, object> { ["clothe_id"] = item.ClothesID, ["clothes_type"] = "accesory" });
    }

    /// <summary>Whether the player owns all hair colours with these ids.</summary>
    public bool IsHairColorAvailable(IReadOnlyCollection<string> ids) => ids.All(Inventory.IsHairColorInInventory);

    /// <summary>Whether the player owns all hair styles with these ids.</summary>
    public bool IsHairStyleAvailable(IReadOnlyCollection<string> ids) => ids.All(Inventory.IsHairStyleInInventory);

    public bool IsLooksStoreRefreshTimerActive() => TempLooksStoreSaveData.isTimerActive;

    public DateTime LooksStoreRefreshTime() => TempLooksStoreSaveData.timerEndDateTime;

    public bool IsLooksBoxByAdTimerActive() => GetLooksBoxData(LooksBoxByADKey)?.isTimerActive ?? false;

    public DateTime LooksBoxByAdTimerEndTime() => CooldownEnd(LooksBoxByADKey);

    public LooksBoxSaveData? GetLooksBoxData(string key) => TempClotheBoxesSaveData.LooksBoxDataDict.GetValueOrDefault(key);

    /// <summary>
    /// The record holds the offers of a single store, so comparing its key is enough. A different
    /// id makes Init replace the offers.
    /// </summary>
    public bool ExistLooksStoreSaveData(string storeKey) => TempLooksStoreSaveData.Key == storeKey;

    public bool ExistsLooksBoxData(string key) => GetLooksBoxData(key) != null;

    public void SetLooksStoreData(LooksStoreSaveData data) => TempLooksStoreSaveData = data;

    /// <summary>
    /// Overwrites the key inside the data with the given one, then stores that same object and
    /// saves. Later changes to the object therefore reach the stored state.
    /// </summary>
    public void SetLooksBoxSaveData(string key, LooksBoxSaveData data) => SetBox(key, data);

    public DateTime GetLooksStoreNextTimerEnd(LooksStoreSaveData record, LooksStoreData store) =>
        store.LooksTimingConfig.NextRenewal(NTimeManager.CurrentTime);

    /// <inheritdoc cref="StoreBoxData.NextEnd"/>
    public DateTime GetLooksBoxNextTimerEnd(LooksBoxSaveData record, LooksBoxData box) => box.NextEnd(record);

    internal override bool CanBuy(LooksBoxData box, bool noCost) => CanBuyLooksBox(box, noCost);
    internal override void Buy(LooksBoxData box, bool noCost) => BuyLooksBox(box, noCost, 1);

    protected override void OnCreated()
    {
        LooksStoreData = WardrobeStores.LooksStore;
        // Two boxes with the same id would throw here. Ids are compared case-sensitively.
        LooksBoxesDataDict = WardrobeStores.LooksBoxes.ToDictionary(static b => b.Id, StringComparer.Ordinal);
        // Creates the cooldowns object that Begin, the claims count and the frame updates rely on,
        // so it has to come before Init. The save function is handed over because the cooldowns
        // change box states without knowing their saved record.
        Open(LooksBoxesDataDict, _boxes.Save);
    }

    protected override void OnStarted() => FernhallowGameManager.Instance.Loaded.Subscribe(this, Init);

    private protected override void DrawOthers()
    {
        var store = LooksStoreData;
        // Accessories are drawn with the ids now on offer as exclusions, hair styles and colours
        // with the ids that the player owns. So an owned accessory can come back, and a hair style
        // not yet bought can be offered twice in a row. After an ad, Refresh has already changed
        // the ad count and timer on this record and leaves saving to this method.
        _offer.Change(o =>
        {
            o.accesoriesIDs = Ids(store.GetRandomAccesoryFromPool(store.AccesoriesToShow, o.accesoriesIDs));
            o.hairStylesIDs = Ids(store.GetRandomHairStylesFromPool(store.HairStylesToShow, Inventory.GetAllHairStylesID()));
            o.hairColorsIDs = Ids(store.GetRandomHairColorsFromPool(store.HairColorsToShow, Inventory.GetAllHairColorsID()));
        });
        OnLooksStoreItemsUpdated.Raise(TempLooksStoreSaveData);
    }

    /// <summary>
    /// Called when the store's timer ends. The offers stay the same, but the player can replace them again by watching an ad.
    /// </summary>
    private protected override void Renew()
    {
        // OnFrame has already restarted the timer and reset the ad count on this object, so only
        // saving is left. Without it, both changes could be lost on a restart.
        _offer.Save();
        OnLooksStoreItemsUpdated.Raise(TempLooksStoreSaveData);
    }

    /// <summary>
    /// Keeps the order of the draw. The shared entry interface lets hair styles, hair colours and
    /// accessories use the same conversion.
    /// </summary>
    private static List<string> Ids(IEnumerable<IDropTableEntry> entries) => [.. entries.Select(static e => e.EntryId)];

    private void GiveLooksBoxReward(LooksBoxData box)
    {
        // The box first chooses a kind of item, then draws one that the player lacks. The pattern
        // with one element matches only a list of exactly one item. For example, if HairStyle is
        // chosen but all styles are owned, the draw is empty, the case fails and the default gives
        // an accessory.
        switch (box.GetItemTypeToGive())
        {
            case LooksBoxItem.HairColor when box.GetRandomHairColorFromPool(1, Inventory.GetAllHairColorsID()) is [var color] colors:
                Inventory.AddHairColorToInventory(color.ID, showNewHairColorIcon: true);
                OnHairColorRewarded.Raise(colors);
                break;
            case LooksBoxItem.HairStyle when box.GetRandomHairStyleFromPool(1, Inventory.GetAllHairStylesID()) is [var style] styles:
                Inventory.AddHairStyleToInventory(style.ID, showNewHairStyleIcon: true);
                OnHairStyleRewarded.Raise(styles);
                break;
            default: // an accessory, which also replaces a hair colour or hair style if the player already owns all of them
                // Owned accessories aren't excluded, so the player can get a duplicate. If nothing
                // is drawn, the loop adds nothing, but the event is still raised with the empty
                // list.
                var accesories = box.GetRandomAccesory(1, null);
                foreach (var item in accesories)
                    ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, 1, NewClothes: false);
                OnAccesoryRewarded.Raise(accesories);
                break;
        }
        WardrobePurse.Reveal();
    }
}
