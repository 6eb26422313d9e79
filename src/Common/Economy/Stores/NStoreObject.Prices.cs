namespace Fernhallow;

/// <summary>
/// Whose modifier counts: the store's for this thing, else the store's for everything, else the thing's own. Of several the last one.
/// </summary>
public sealed partial class NStoreObject
{
    /// <summary>Place of the store's modifier for this thing that is in effect, or −1.</summary>
    public int EvaluateModifiers(GenericObject entry, DateTime date) => ModifiersOf(entry).FindLastIndex(m => m.Evaluate(date));

    public int Evaluate(int id, DateTime date, bool isItem) => FindEntry(id, isItem) is { } entry ? EvaluateModifiers(entry, date) : -1;

    public int EvaluateStoreModifier(DateTime date) => storeModifier.FindLastIndex(m => m.Evaluate(date));

    public NEconomyModifier? GetModifier(GenericObject entry, DateTime date) => FindActiveModifier(entry, date) ?? entry.GetModifier(date);

    public NEconomyModifier? GetModifier(int id, DateTime date, bool isItem) =>
    FindEntry(id, isItem) is { } entry ? GetModifier(entry, date)
        : null;

    /// <summary>One price for each currency. What is not for sale keeps its plain price.</summary>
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

    /// <summary>What is for sale and the player doesn't have.</summary>
    public List<ProductObject> GetAvailableProducts(DateTime date) =>
        [.. GetAllProducts()
        .Where(p => !(GetInventoryItem(p)?.GetAmount() > 0) && (FindActiveModifier(p, date)?.Available ?? p.isAvailable(date)))];

    public List<ServiceObject> GetAvailableServices(DateTime date) =>
        [.. GetAllServices().OfType<ServiceObject>().Where(s => FindActiveModifier(s, date)?.Available ?? s.isAvailable(date))];

    /// <summary>What the player has of what this store sells.</summary>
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
