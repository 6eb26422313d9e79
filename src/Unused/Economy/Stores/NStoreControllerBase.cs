/*
 * Keeps the offer of a store in Preferences and replaces it when the restock time has passed.
 * Enabling the component runs SetUp, which asks CanReload and then either picks new products and
 * saves one record per place, or rebuilds the products from those records; Fill then recreates the
 * rows. A sale is written into the record of its place, so it outlasts a rebuild. The keys for
 * offer and timer derive from GetPrefsKey, so stores that return the same number share both.
 */
namespace Fernhallow;

/// <summary>Where the player has selected an item: in the offer of the store or in the player's own inventory.</summary>
public enum storeOpenOption
{
    fromSellItems,
    fromInventory,
}

/// <summary>Store that offers a few products at a time. The offer stays the same until the store is filled again.</summary>
public abstract class NStoreControllerBase : Component
{
    public required NStoreObject store { get; init; }

    /// <summary>Creates the component that shows a product.</summary>
    public required Func<NItemStoreControllerBase> itemTemplate { get; init; }

    /// <summary>Parent of the components that show the products.</summary>
    public SceneObject? itemsHolder { get; init; }

    /// <summary>Window with the player's own items, beside the store.</summary>
    public ItemLogWindowCore? itemsWindow { get; init; }

    /// <summary>Products on offer. Null for an empty place.</summary>
    public List<NStoreItemBase?> ItemsOnStore { get; protected set; } = [];

    public virtual string StorePref => "StoreReload_" + GetPrefsKey();

    protected override void OnEnabled()
    {
        if (itemsHolder != null) SetUp();
    }

    public virtual int GetPrefsKey() => store.idStore;

    public virtual void SetUp()
    {
        var isDue = CanReload();
        Log.Info(isDue ? "Reloading" : "Persistent");
        if (isDue) SetUpNewItems();
        else SetUpItemsFromPersistentData();
        if (itemsHolder is { } holder) Fill(holder);
    }

    /// <summary>
    /// Prices can change while the offer stays, because the modifier is looked up again for the
    /// current time. Sold products are included with their flag and empty places are left out, so
    /// an index in this list can differ from prefId.
    /// </summary>
    public virtual void SetUpItemsFromPersistentData() => ItemsOnStore = [.. Saved().Select(slot =>
    {
        // Saved has already dropped records without a product, so this can't be null.
        var product = NStoreObject.GetProduct(slot.itemId)!;
        var item = new NStoreItemBase(product.GetInventoryItem(), product, store.GetModifier(product, NTimeManager.CurrentTime),
            product.index);
        item.SetSerializableData(slot);
        return item;
    })];

    public virtual void SetUpNewItems()
    {
        // The timer starts before the products are known. If none turn up, the previous
        // ItemsOnStore and its records stay, and the next attempt waits for the full restock time.
        StartReloadTimer();
        var items = GetNewItemsToShow();
        if (items.Count == 0)
        {
            Log.Warning("Store items are null, probably the ammount is greater than the items configured or the collection not exists");
            return;
        }
        var keep = store.minNumberOfCheapItems;
        if (keep > 0)
        {
            items = [.. items.OrderBy(static i => i.Cost)];
            for (var place = 0; place < Math.Min(keep, items.Count); place++)
            {
                // Swaps a product from the cheap end of the sorted list into each of the first
                // places. With keep = 2 the roll is bounded by 6; in a list of 4 products, a roll
                // of 5 is cut to index 3.
                var other = Math.Min(Dice.Int(0, 3 * keep), items.Count - 1);
                (items[place], items[other]) = (items[other], items[place]);
            }
        }
        items.Shuffle(Math.Max(0, keep));
        ItemsOnStore = ConfigureEconomyModifiers(items, refreshSerializedData: true);
    }

    /// <summary>Puts products into all places of the store.</summary>
    /// <param name="refreshSerializedData">Whether to save the products.</param>
    public virtual List<NStoreItemBase?> ConfigureEconomyModifiers(List<NStoreItemBase> storeItems, bool refreshSerializedData)
    {
        // The result has exactly numberOfShowedItems entries: 5 places and 3 products give two
        // nulls at the end, while surplus products are dropped.
        var places = Enumerable.Range(0, store.numberOfShowedItems).Select(storeItems.ElementAtOrDefault).ToList();
        for (var place = 0; refreshSerializedData && place < places.Count; place++)
        {
            // A place that is now empty loses its old record, or Saved would bring back a product
            // of the previous offer.
            if (places[place] is { } item) Save(item, new NStoreItemSerializable { itemId = item.Index, prefId = place });
            else Preferences.Delete(Key(place));
        }
        return places;
    }

    public virtual void SaveReloadTime(string text) => Preferences.Set(StorePref, text);

    /// <summary>
    /// A text that can't be read as a date counts as due, so the store fills itself when no restock
    /// time is stored.
    /// </summary>
    public virtual bool CanReload() =>
        !NumberText.TryReadDate(Preferences.GetText(StorePref), out var due) || due <= NTimeManager.CurrentTime;

    /// <summary>
    /// The text has to stay readable for CanReload, or the store would restock at each SetUp.
    /// </summary>
    public virtual void StartReloadTimer() =>
        SaveReloadTime(NumberText.ShortOf(NTimeManager.CurrentTime.AddSeconds(store.restockTimeInSeconds)));

    public virtual void OnTimeUp()
    {
        // Without a stored date CanReload returns true, so SetUp picks new products whatever time
        // was left.
        Preferences.Delete(StorePref);
        SetUp();
    }

    /// <summary>
    /// Nothing is random up to here: the products keep the order of the store's items, and
    /// SetUpNewItems mixes them.
    /// </summary>
    public virtual List<NStoreItemBase> GetNewItemsToShow() => GetRandomUniqueItems(store.GetAllInventoryItems());

    /// <summary>Products that the player can still buy.</summary>
    public virtual List<NStoreItemBase> GetRandomUniqueItems(IReadOnlyList<InventoryItemData> items) =>
        [.. from item in items
            let product = NStoreObject.GetProductByInventoryItem(item)
            where product != null && !item.IsFull
                && store.IsAvailable(product, NTimeManager.CurrentTime) && (!item.IsUnlocked() || product.isRenewable)
            select new NStoreItemBase(product)];

    /// <summary>Marks a product as sold. <see cref="NStoreItemBase.OnBuy"/> takes the money, and has to be called before.</summary>
    public virtual NStoreItemBase OnBuyItem(NStoreItemBase item)
    {
        FirebaseManager.SendEvents("ItemPurchase", [("Store", store.storeName), ("ItemID", item.Index),
            ("AmountOnInventory", item.InventoryItem?.GetAmount() ?? 0), ("Cost", item.Cost), ("Currency", "No premium"),
            ("Status", "Purchased")]);
        // Without a record the item belongs to no saved place, so there is nothing to mark.
        if (item.SerializedData is not { } slot) return item;
        // The slot is the object that the item itself holds, so NStoreItemBase.OnBuy refuses a
        // second purchase from now on.
        slot.tierUnlocked = true;
        Save(item, slot);
        return item;
    }

    public virtual void OnInventoryItemSelect(InventoryItemData item) { }

    public virtual void OnItemSelect(NItemStoreControllerBase row, storeOpenOption option) { }

    public IReadOnlyList<ProductObject> GetInventory() => store.GetAllProducts();

    /// <summary>
    /// Also true when no record is saved, because TrueForAll holds for an empty list.
    /// </summary>
    public bool IsStoreSoldOut() => Saved().TrueForAll(static s => s.tierUnlocked);

    /// <summary>Creates the components that show the products.</summary>
    private void Fill(SceneObject holder)
    {
        // Loops over a copy, since destroying a row may change Children.
        foreach (var row in holder.Children.ToArray()) row.Destroy();
        foreach (var item in ItemsOnStore.OfType<NStoreItemBase>())
        {
            var row = itemTemplate();
            row.Setup(item, this);
            holder.Children.Add(row.Owner);
        }
    }

    /// <summary>
    /// Place 2 of store 7 has the key "7_Item_2".
    /// </summary>
    private string Key(int place) => $"{GetPrefsKey()}_Item_{place}";

    private void Save(NStoreItemBase item, NStoreItemSerializable slot)
    {
        Preferences.Set(Key(slot.prefId), RecordJson.Write(slot));
        item.SetSerializableData(slot);
    }

    /// <summary>The saved products that this store still sells.</summary>
    private List<NStoreItemSerializable> Saved()
    {
        var slots = new List<NStoreItemSerializable>();
        // A missing or unreadable record only skips its place; the search goes on to the later
        // ones.
        for (var place = 0; place < store.itemIds.Count; place++)
        {
            if (!Preferences.Has(Key(place))) continue;
            if (Read(Preferences.GetText(Key(place))) is not { } slot) continue;
            if (store.itemIds.Contains(slot.itemId) && NStoreObject.GetProduct(slot.itemId) != null) slots.Add(slot);
            else Log.Error($"The item {slot.itemId} doesn't exist int the store \"{store.storeName}\"");
        }
        return slots;
    }

    private static NStoreItemSerializable? Read(string text)
    {
        try
        {
            return RecordJson.Read<NStoreItemSerializable>(text);
        }
        catch (FormatException)
        {
            return null; // the place stays empty
        }
    }
}
