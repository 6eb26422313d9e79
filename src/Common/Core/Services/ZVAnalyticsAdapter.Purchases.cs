using System.Globalization;
using System.Text.Json;

namespace Fernhallow;

/// <summary>What the shop tells about something that was bought for real money.</summary>
/// <param name="StoreId">The shop's own id for it.</param>
/// <param name="Price">In the buyer's currency.</param>
public sealed record PurchasedProduct(string Id, string StoreId, string TransactionId, string Currency, decimal Price, string Receipt);

/// <summary>What a product costs in US dollars.</summary>
/// <param name="ApplePriceTier">One shop has steps instead of prices.</param>
public sealed record CatalogueItem(string Id, int ApplePriceTier, decimal GooglePrice);

public sealed partial class ZVAnalyticsAdapter
{
    private const int MaxTransactionLength = 99;

    /// <summary>Tiers 51 to 72; below them a tier is one cent less than its number.</summary>
    private static readonly double[] _highTiers =
    [
        54.99, 59.99, 64.99, 69.99, 74.99, 79.99, 84.99,
        89.99, 94.99, 99.99, 109.99, 119.99, 124.99, 129.99, 139.99, 149.99, 159.99, 169.99, 174.99, 179.99, 189.99, 199.99,
    ];

    /// <summary>Everything that can be bought; nothing can in this game yet.</summary>
    public static IReadOnlyList<CatalogueItem> Catalogue { get; set; } = [];

    public static void TrackPurchasedProductEvent(PurchasedProduct purchasedProduct)
    {
        var transaction = purchasedProduct.TransactionId;
        if (transaction.Length > MaxTransactionLength) transaction = transaction[..MaxTransactionLength];
        var cost = (double)Math.Round(purchasedProduct.Price, 2);
        var item = Catalogue.FirstOrDefault(i => i.Id == purchasedProduct.Id);
        if (item == null) Log.Warning($"{purchasedProduct.Id} is not in the purchasing catalogue: its price in USD can't be reported");
        var usd = Math.Round(item?.GooglePrice ?? 0, 2);
        var order = GetOrderIdFromGoogleReceipt(purchasedProduct.Receipt);
        Log.Info($"Analytics. Event: '{IAPPurchaseEvent}', Params: {{ 'usd_revenue': '{Text(usd)}', 'sku': '{purchasedProduct.StoreId}', "
            + $"'transaction_id': '{transaction}', "
            + $"'order_id': '{order}', 'currency_code': '{purchasedProduct.Currency}', 'cost': '{Text(cost)}'}}");
        Preferences.Set(TotalPurchasesProp, Preferences.GetInt(TotalPurchasesProp) + 1);
        var spent = decimal.TryParse(Preferences.GetText(TotalSpendProp), CultureInfo.InvariantCulture, out var before)
            ? before + usd : usd;
        Preferences.Set(TotalSpendProp, Text(spent));
        List<(string, object)> parameters = [("usd_revenue", (double)usd), ("sku", purchasedProduct.StoreId),
            ("transaction_id", transaction), ("currency_code", purchasedProduct.Currency), ("cost", cost)];
        if (order.Length > 0) parameters.Add(("order_id", order));
        SendIfOn(IAPPurchaseEvent, parameters);
    }

    /// <summary>The receipt holds a text that holds a text with the id.</summary>
    public static string GetOrderIdFromGoogleReceipt(string receipt)
    {
        try
        {
            return ReadMember(ReadMember(ReadMember(receipt, "Payload"), "json"), "orderId");
        }
        catch (Exception fault) when (fault is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            Log.Error($"The receipt names no order: {fault.Message}");
            return "";
        }
    }

    /// <returns>US dollars; 0 for a tier that doesn't exist.</returns>
    public static double GetPriceByApplePriceTier(int applePriceTier) => applePriceTier switch
    {
        >= 1 and <= 50 => Math.Round(applePriceTier - 0.01, 2),
        > 50 when applePriceTier <= 50 + _highTiers.Length => _highTiers[applePriceTier - 51],
        _ => 0,
    };

    private static string ReadMember(string json, string name)
    {
        using var document = JsonDocument.Parse(json);
        return document.RootElement.GetProperty(name).GetString() ?? "";
    }
}
