using System.Globalization;
using System.Text.Json;

namespace Fernhallow;

/// <summary>A purchase with real money, as reported by the shop.</summary>
/// <param name="StoreId">Id of the product in the shop.</param>
/// <param name="Price">Price in the buyer's currency.</param>
public sealed record PurchasedProduct(string Id, string StoreId, string TransactionId, string Currency, decimal Price, string Receipt);

/// <summary>A product and its price in US dollars.</summary>
/// <param name="ApplePriceTier">Number of the price tier, for the shop that has a fixed list of prices.</param>
public sealed record CatalogueItem(string Id, int ApplePriceTier, decimal GooglePrice);

public sealed partial class ZVAnalyticsAdapter
{
    private const int MaxTransactionLength = 99;

    /// <summary>Prices of the tiers 51 to 72, in US dollars. The lower tiers cost 0.99, 1.99 and so on.</summary>
    private static readonly double[] _highTiers =
    [
        54.99, 59.99, 64.99, 69.99, 74.99, 79.99, 84.99,
        89.99, 94.99, 99.99, 109.99, 119.99, 124.99, 129.99, 139.99, 149.99, 159.99, 169.99, 174.99, 179.99, 189.99, 199.99,
    ];

    /// <summary>All products that can be bought. The game has none yet.</summary>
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

    /// <summary>
    /// Returns the order's id. The receipt is a JSON text that contains another JSON text, which contains a third one with the id.
    /// </summary>
    public static string GetOrderIdFromGoogleReceipt(string receipt)
    {
        try
        {
            return ReadMember(ReadMember(ReadMember(receipt, "Payload"), "json"), "orderId");
        }
        catch (Exception exception) when (exception is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            Log.Error($"The receipt contains no order ID: {exception.Message}");
            return "";
        }
    }

    /// <returns>Price in US dollars, or 0 for a tier that doesn't exist.</returns>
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
