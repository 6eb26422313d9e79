namespace Fernhallow;

/// <summary>What a dialogue has to know about one thing that is for sale.</summary>
/// <param name="Price">As answers carry it: "30 Coins".</param>
/// <param name="IsFull">The player can have no more of it.</param>
/// <param name="HasUse">The player could do something with it by now.</param>
public sealed record StoreOffer(
    string Name, string Description, string Price, bool IsAvailable, bool IsOwned, bool IsFull, bool HasUse);

/// <summary>The stores as dialogues use them: by name, and their things by number.</summary>
public static class DialogueStores
{
    /// <summary>Whether somebody waits for such a thing already.</summary>
    internal static Func<InventoryItemData, bool> IsNeeded { get; set; } = static _ => true;

    public static NStoreObject? Find(string name) => TradingManager.GetStore(name);

    public static StoreOffer? Offer(this NStoreObject store, int index, bool isProduct)
    {
        GenericObject? entry = isProduct ? NStoreObject.GetProduct(index) : NStoreObject.GetService(index);
        if (entry == null) return null;
        var (now, item) = (NTimeManager.CurrentTime, (entry as ProductObject)?.GetInventoryItem());
        var prices = store.GetPrice(entry, now).Zip(entry.Currencies, static (price, currency) => $"{price:0} {currency.GetName()}");
        return new StoreOffer(NameOf(entry), entry.descriptionKey.Length > 0 ? Localization.Get(entry.descriptionKey) : "",
            string.Join(", ", prices), store.IsAvailable(entry, now), item?.IsUnlocked() ?? false, item?.IsFull ?? false,
            item == null || item.IsUnlocked() || IsNeeded(item));
    }

    public static bool Buy(this NStoreObject store, int index, bool isProduct) =>
        isProduct ? store.buyProduct(index, 1) : store.buyService(index, 1);

    internal static string NameOf(GenericObject entry) =>
        entry.nameKey.Length > 0 ? Localization.Get(entry.nameKey) : (entry as ProductObject)?.name ?? ((ServiceObject)entry).name;
}
