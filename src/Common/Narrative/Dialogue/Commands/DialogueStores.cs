namespace Fernhallow;

/// <summary>A product or service of a store, as dialogues show it.</summary>
/// <param name="Price">The price as answers show it, such as "30 Coins".</param>
/// <param name="IsFull">Whether the player owns as many as possible.</param>
/// <param name="HasUse">False for an item that has no purpose for the player yet.</param>
public sealed record StoreOffer(
    string Name, string Description, string Price, bool IsAvailable, bool IsOwned, bool IsFull, bool HasUse);

/// <summary>Gives dialogues access to the stores by name, and to their products and services by index.</summary>
public static class DialogueStores
{
    /// <summary>Whether an item already has a purpose for the player, for example because a moment needs it.</summary>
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
