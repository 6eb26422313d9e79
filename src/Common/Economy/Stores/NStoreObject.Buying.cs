/*
 * Sells a store's products and services to the player. A purchase first checks that this store
 * lists the entry, then CalculateBill works out the balances that would remain, and a refusal up
 * to that point changes nothing. Only then are the analytics sent and the balances overwritten by
 * Pay. Delivery comes last: a product raises its inventory amount, a service runs its own purchase
 * code.
 */
namespace Fernhallow;

public sealed partial class NStoreObject
{
    /// <returns>Whether the player has paid.</returns>
    public bool TryBuy(GenericObject entry, int quantity) => entry switch
    {
        ServiceObject service => buyService(service, quantity),
        ProductObject product => buyProduct(product, quantity),
        _ => false,
    };

    /// <inheritdoc cref="TryBuy"/>
    public bool buyProduct(int id, int quantity) =>
        GetProduct(id) is { } product ? buyProduct(product, quantity) : LogMissing("product", id);

    /// <inheritdoc cref="TryBuy"/>
    public bool buyProduct(ProductObject product, int quantity)
    {
        if (!itemIds.Contains(product.index)) return LogMissing("product", product.index);
        // Both checks come before Pay, so the player is never charged for a product without an
        // inventory item.
        if (GetInventoryItem(product) is not { } item || CalculateBill(product, quantity) is not { } bill) return false;
        Analytics.Send("ItemBrought", [("ItemBrought", product.name), ("Price", bill.First), ("Money", bill.Money)]);
        // TotalItems is counted before the new item is added below.
        ZVAnalyticsAdapter.SendEvent("ItemBrought", new Dictionary<string, object>
        {
            ["Name"] = product.name, ["Price"] = bill.First, ["TotalItems"] = GetUnlockedProducts().Count, ["IdStore"] = idStore,
            ["StoreName"] = storeName,
        });
        Pay(product, bill.Left);
        // The sum is a long so that it can't wrap: 2147483647 plus 1 stays at 2147483647.
        item.SetAmount((int)Math.Min(int.MaxValue, (long)item.GetAmount() + quantity));
        return true;
    }

    /// <inheritdoc cref="TryBuy"/>
    public bool buyService(int id, int quantity) =>
        GetService(id) is { } service ? buyService(service, quantity) : LogMissing("service", id);

    /// <inheritdoc cref="TryBuy"/>
    public bool buyService(ServiceObject service, int quantity)
    {
        if (!servicesIds.Contains(service.index)) return LogMissing("service", service.index);
        if (CalculateBill(service, quantity) is not { } bill) return false;
        Analytics.Send("ServiceBrought", [("ServiceBrought", service.name), ("Price", bill.First), ("Money", bill.Money)]);
        ZVAnalyticsAdapter.SendEventTo(service.name + "_ServiceBrought", [AnalyticProviders.Engine]);
        Pay(service, bill.Left);
        service.excecuteBuyClass(this, bill.Costs, service.Currencies);
        return true;
    }

    /// <summary>
    /// Writes absolute balances, not differences, so a balance changed between CalculateBill and
    /// this call would be overwritten.
    /// </summary>
    private static void Pay(GenericObject entry, IReadOnlyList<double> left)
    {
        entry.CurrencyValues = left;
        CurrencyManager.Data.AddCoins(0); // adding 0 raises the event that updates the counter
        CurrencyManager.Data.AddGems(0);
    }

    /// <summary>Returns the prices and the remaining balances, or null if the player can't pay.</summary>
    private Bill? CalculateBill(GenericObject entry, int quantity)
    {
        var (costs, money) = (GetPrice(entry, NTimeManager.CurrentTime), entry.CurrencyValues);
        // a price without a currency can't be paid, but must not be free either
        if (quantity <= 0 || costs.Count > money.Count) return null;
        // Currencies beyond the last price keep their balance: money [100, 5], costs [30] and
        // quantity 2 leave [40, 5].
        var left = money.Select((m, i) => i < costs.Count ? m - costs[i] * quantity : m).ToList();
        // A remainder of exactly 0 is still payable.
        return left.Exists(static l => l < 0) ? null : new Bill(costs, costs.FirstOrDefault(), money.FirstOrDefault(), left);
    }

    /// <summary>
    /// Always returns false, so that callers can log and refuse in one expression.
    /// </summary>
    private bool LogMissing(string kind, int id)
    {
        Log.Error($"The {kind} {id} dont exist in this store ({storeName})");
        return false;
    }

    /// <summary>
    /// Costs and First are prices for one unit; only Left takes the quantity into account. Money is
    /// the first balance before paying.
    /// </summary>
    private sealed record Bill(IReadOnlyList<double> Costs, double First, double Money, IReadOnlyList<double> Left);
}
