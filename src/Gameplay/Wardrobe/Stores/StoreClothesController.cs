namespace Fernhallow;

/// <summary>Controls the clothes store: its offers, its boxes and the purchases.</summary>
public sealed class StoreClothesController : OfferStore<ClothesStoreSaveData, ClotheBoxData, ClotheBoxSaveData>
{
    public const int MaxItemsInStore = 8;
    public const string _ClothesBoxByADKey = "ClotheBoxByAd";

    private const int ItemsAfterRenewal = 6;
    private const int ForSmallPurses = 2;

    private readonly SavedRecord<ClothesStoreSaveData> _offer = new("fc5dbc9c-db00-426a-a433-bdbc050c1702", static () => new());
    private readonly SavedRecord<ClotheBoxSaveDataContainer> _boxes = new("62b7590f-a3f2-40bb-9696-8047b0bf941f", static () => new());
    private List<string> lastClotheBoxRewards = [];

    /// <summary>Number of copies that the player got with the last purchase or box.</summary>
    public int _ClothesAmount { get; private set; } = 1;

    /// <summary>
    /// Raised with the clothes that the player has just bought or won. The list is empty if a box had nothing left to give.
    /// </summary>
    public static event Action<List<StoreClotheItemData>>? OnClothesRewarded;

    public event Action<ClothesStoreSaveData>? OnClothesStoreItemsUpdated;

    /// <inheritdoc cref="WardrobeStore.ClaimsChanged"/>
    public event Action<int>? OnUpdateClotheBoxRemainingClaims { add => ClaimsChanged += value; remove => ClaimsChanged -= value; }

    public static StoreClothesController Instance => Scenes.The<StoreClothesController>()!;

    public ClotheStoreData ClotheStoreData { get; private set; } = null!; // this property and the next one are set in OnCreated

    public IReadOnlyDictionary<string, ClotheBoxData> ClotheBoxesDataDict { get; private set; } = null!;

    public ClothesStoreSaveData TempClothesStoreSaveData { get => _offer.Value; set => _offer.Value = value; }

    public ClotheBoxSaveDataContainer TempClotheBoxesSaveData { get => _boxes.Value; set => _boxes.Value = value; }

    private protected override SavedRecord<ClothesStoreSaveData> Offer => _offer;
    private protected override BoxSaveDataContainer<ClotheBoxSaveData> Boxes => _boxes.Value;
    private protected override OfferTiming Timing => ClotheStoreData.ClothesTimingConfig;

    public void Init()
    {
        if (!ExistClotheStoreSaveData(ClotheStoreData.Id))
        {
            Log.Info("Create ClothesStoreSaveData, get default clothesIds".SetColor("cyan"));
            SetClotheStoreData(new ClothesStoreSaveData
            {
                Key = ClotheStoreData.Id,
                clothesIDs = [.. ClotheStoreData.DefaultStoreClothes.Select(static c => c.ClothesID)],
                remainingRefreshAds = ClotheStoreData.ClothesTimingConfig.InitialClaimableTimes,
            });
        }
        Begin(firstEnd: "");
    }

    /// <summary>Starts the timer for the renewal of the offers, if it isn't running. Called when the player opens the store.</summary>
    public void InitClotheStoreTimerFirstTime() => StartTimerOnce();

    public void OnClickRefreshClothesStore(ClotheStoreData store, bool noCost) => Refresh(store.RefreshCurrencyType, noCost);

    public bool CanBuyClotheBox(ClotheBoxData box, bool noCost) =>
        WardrobePurse.CanPay(box, noCost, "Can buy clothe box, currency type not found");

    public void BuyClotheBox(ClotheBoxData box, bool noCost, int amount)
    {
        _ClothesAmount = amount;
        WardrobePurse.Pay(box, noCost, () => Claim(box, GiveClotheBoxReward), () => GiveClotheBoxReward(box));
    }

    /// <summary>Opens a box for free. It gives a piece of clothing that the player doesn't own, as long as there is one.</summary>
    internal void GiveNewPiece(ClotheBoxData box, int copies = 1)
    {
        lastClotheBoxRewards = [.. ClothesInventoryController.Instance.SavedData.Inventory.Select(static c => c.ClothesID)];
        BuyClotheBox(box, noCost: true, copies);
    }

    public bool CanBuyClothes(StoreClotheItemData item) => WardrobePurse.CanPay(item.CurrencyType, item.Price, item.ClothesID);

    /// <summary>Buys one copy of a piece of clothing, regardless of <paramref name="amount"/>.</summary>
    public void BuyClothes(StoreClotheItemData item, int amount)
    {
        _ClothesAmount = 1;
        if (!WardrobePurse.Buy(item.CurrencyType, item.Price, () =>
            ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, 1, NewClothes: true))) return;
        OnClothesRewarded.Raise([item]);
        WardrobePurse.Reveal();
        Log.Info($"SendBuyClotheAnalytic, clothe id: {item.ClothesID}, rarity: {item.Rarity}");
        ZVAnalyticsAdapter.SendEvent("BuyClothes",
            new Dictionary<string, object> { ["clothe_id"] = item.ClothesID, ["rarity"] = item.Rarity.ToString() });
    }

    public bool IsClothesStoreRefreshTimerActive() => TempClothesStoreSaveData.isTimerActive;

    public DateTime ClothesStoreRefreshTime() => TempClothesStoreSaveData.timerEndDateTime;

    public bool IsClotheBoxByAdTimerActive() => GetCLotheBoxData(_ClothesBoxByADKey)?.isTimerActive ?? false;

    public DateTime ClotheBoxByAdTimerEndTime() => CooldownEnd(_ClothesBoxByADKey);

    public ClotheBoxSaveData? GetCLotheBoxData(string key) => TempClotheBoxesSaveData.ClotheBoxDataDict.GetValueOrDefault(key);

    public bool ExistClotheStoreSaveData(string storeKey) => TempClothesStoreSaveData.Key == storeKey;

    public bool ExistsClotheBoxData(string key) => GetCLotheBoxData(key) != null;

    public void SetClotheStoreData(ClothesStoreSaveData data) => TempClothesStoreSaveData = data;

    public void SetClotheBoxSaveData(string key, ClotheBoxSaveData data) => SetBox(key, data);

    public DateTime GetClothesStoreNextTimerEnd(ClothesStoreSaveData record, ClotheStoreData store) =>
        store.ClothesTimingConfig.NextRenewal(NTimeManager.CurrentTime);

    /// <inheritdoc cref="StoreBoxData.NextEnd"/>
    public DateTime GetClotheBoxNextTimerEnd(ClotheBoxSaveData record, ClotheBoxData box) => box.NextEnd(record);

    internal override bool CanBuy(ClotheBoxData box, bool noCost) => CanBuyClotheBox(box, noCost);
    internal override void Buy(ClotheBoxData box, bool noCost) => BuyClotheBox(box, noCost, 1);

    protected override void OnCreated()
    {
        ClotheStoreData = WardrobeStores.ClothesStore;
        ClotheBoxesDataDict = WardrobeStores.ClotheBoxes.ToDictionary(static b => b.Id, StringComparer.Ordinal);
        Open(ClotheBoxesDataDict, _boxes.Save);
    }

    protected override void OnStarted() => FernhallowGameManager.Instance.Loaded.Subscribe(this, Init);

    private protected override void DrawOthers() => Draw(MaxItemsInStore);

    private protected override void Renew() => Draw(ItemsAfterRenewal);

    private void Draw(int count)
    {
        _offer.Change(o =>
        {
            var small = ClotheStoreData.GetClothesForSmallPurses(ForSmallPurses, o.clothesIDs);
            var others = ClotheStoreData.GetRandomClothesFromPool(count - small.Count, [.. o.clothesIDs, .. Ids(small)]);
            o.clothesIDs = [.. Ids(small), .. Ids(others)];
        });
        OnClothesStoreItemsUpdated.Raise(TempClothesStoreSaveData);
    }

    private static IEnumerable<string> Ids(IEnumerable<StoreClotheItemData> clothes) => clothes.Select(static c => c.ClothesID);

    private void GiveClotheBoxReward(ClotheBoxData box)
    {
        List<StoreClotheItemData> given = FeatureTutorials.IsClothingTutorialActive ? [.. box.TutorialClothes] : [];
        // The gift of the tutorial must not come out of a box before the tutorial.
        string[] excluded = FeatureTutorials.IsClothingTutorialFinished ? [] : [WardrobeStores.TutorialGift];
        if (given.Count == 0) given = box.GetRandomClothesFromPool(1, [.. lastClotheBoxRewards, .. excluded]);
        // if there are no new clothes of the usual rarities, the box gives clothes of any rarity
        if (given.Count == 0) given = DropTable.Draw(box.Clothes, 1, static _ => 1, [.. lastClotheBoxRewards, .. excluded]);
        // if there are no new clothes at all, the box gives clothes that the player already owns
        if (given.Count == 0) given = box.GetRandomClothesFromPool(1, null);
        foreach (var item in given)
            ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, _ClothesAmount, NewClothes: true);
        lastClotheBoxRewards = [.. given.Select(static c => c.ClothesID)];
        OnClothesRewarded.Raise(given);
        WardrobePurse.Reveal();

        int Count(Rarity rarity) => given.Count(c => c.Rarity.RarityType == rarity);
        var counts = (Common: Count(Rarity.Common), Rare: Count(Rarity.Rare), Epic: Count(Rarity.Epic), Legendary: Count(Rarity.Legendary));
        Log.Info(($"SendRewardsClothingLootboxAnalyticcount common: {counts.Common}, " +
            $"countRare: {counts.Rare}, count epic: {counts.Epic}, count legendary: {counts.Legendary}").SetColor("magenta"));
        ZVAnalyticsAdapter.SendEvent("RewardsClothingLootbox", new Dictionary<string, object>
        {
            ["clothebox_id"] = box.Id, ["count_common"] = counts.Common, ["count_rare"] = counts.Rare, ["count_epic"] = counts.Epic,
            ["count_legendary"] = counts.Legendary,
        });
    }
}
