namespace Fernhallow;

/// <summary>
/// Prices of a store. The price of an entry follows the first of these modifiers that is active: the store's modifier for this entry, the
/// store's modifier for all entries, the entry's own modifier. If several modifiers of one kind are active, the last one counts.
/// </summary>
public sealed partial class NStoreObject
{
    /// <summary>Returns the index of the store's active modifier for this entry, or −1.</summary>
    public int EvaluateModifiers(GenericObject entry, DateTime date) => ModifiersOf(entry).FindLastIndex(m => m.Evaluate(date));

    public int Evaluate(int id, DateTime date, bool isItem) => FindEntry(id, isItem) is { } entry ? EvaluateModifiers(entry, date) : -1;

    public int EvaluateStoreModifier(DateTime date) => storeModifier.FindLastIndex(m => m.Evaluate(date));

    public NEconomyModifier? GetModifier(GenericObject entry, DateTime date) => FindActiveModifier(entry, date) ?? entry.GetModifier(date);

    public NEconomyModifier? GetModifier(int id, DateTime date, bool isItem) =>
    FindEntry(id, isItem) is { } entry ? GetModifier(entry, date)
        : null;

    /// <summary>Returns one price for each currency. Entries that are not for sale keep their normal prices.</summary>
    public IReadOnlyList<double> GetPrice(GenericObject entry, DateTime date)
    {
        if (FindActiveModifier(entry, date) is { } modifier) return modifier.Available ? modifier.GetPrices(entry.costAmmounts)
            : entry.costAmmounts;
        return entry.isAvailable(date) ? entry.GetPurchasePrices(date) : entry.costAmmounts;
    }

    public IReadOnlyList<double> getPrice(int id, DateTime date, bool isItem) => FindEntry(id, isItem) is { } entry ? GetPrice(entry, date)
        : [];

    public bool IsAvailable(GenericObject entry, DateTime date) =>
        entry.available && (FindActiveModifier(entry, date)?.Available ?? entry.isAvailable(date));

    public bool IsAvailable(int id, DateTime date, bool isItem) => FindEntry(id, isItem) is { } entry && IsAvailable(entry, date);

    /// <summary>Returns the products that are for sale and that the player doesn't own.</summary>
    public List<ProductObject> GetAvailableProducts(DateTime date) =>
        [.. GetAllProducts()
        .Where(p => !(GetInventoryItem(p)?.GetAmount() > 0) && (FindActiveModifier(p, date)?.Available ?? p.isAvailable(date)))];

    public List<ServiceObject> GetAvailableServices(DateTime date) =>
        [.. GetAllServices().OfType<ServiceObject>().Where(s => FindActiveModifier(s, date)?.Available ?? s.isAvailable(date))];

    /// <summary>Returns the products of this store that the player owns.</summary>
    public List<ProductObject> GetUnlockedProducts() => [.. GetAllProducts().Where(static p => GetInventoryItem(p)?.IsUnlocked() ?? false)];

    private static GenericObject? FindEntry(int id, bool isItem) => isItem ? GetProduct(id) : GetService(id);

    private NEconomyModifier? FindActiveModifier(GenericObject entry, DateTime date) =>
        ModifiersOf(entry).FindLast(m => m.Evaluate(date)) ?? storeModifier.FindLast(m => m.Evaluate(date));

    private List<NEconomyModifier> ModifiersOf(GenericObject entry)
    {
        var all = GetVaultOfModifiers(entry).arrayModifiers;
        return GetInternalIndex(entry) is >= 0 and var i && i < all.Count ? all[i].modifiers : [];
    }
}
