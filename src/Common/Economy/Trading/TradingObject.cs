namespace Fernhallow;

/// <summary>Catalogue of all products and services that stores can sell.</summary>
public sealed class TradingObject : DataAsset
{
    private Dictionary<Guid, ProductObject>? _byItem;

    /// <summary>Version of the file format.</summary>
    public int version { get; init; } = 1;
    public List<ProductObject> Products { get; init; } = [];
    public List<ServiceObject> Services { get; init; } = [];

    /// <summary>Numbers by which stores refer to the products, in the order of <see cref="Products"/>.</summary>
    public IEnumerable<int> indexProducts => Products.Select(static p => p.index);

    /// <summary>Numbers by which stores refer to the services, in the order of <see cref="Services"/>.</summary>
    public IEnumerable<int> indexServices => Services.Select(static s => s.index);

    /// <summary>Currencies of all entries that name none of their own.</summary>
    public List<NCurrency> defualtCurrencies { get; init; } = [];

    /// <summary>Default currency in the first version of the file format. The game doesn't use it any more.</summary>
    public string defualtOldCurrency { get; init; } = "";

    public string defualtCurrency => defualtCurrencies.Count > 0 ? defualtCurrencies[0].GetGuidString : "";

    public ProductObject? GetProduct(int id) => Products.Find(p => p.index == id);

    public ServiceObject? GetService(int id) => Services.Find(s => s.index == id);

    public int GetProductIndex(ProductObject product) => Products.Contains(product) ? product.index : -1;

    public int GetServiceIndex(ServiceObject service) => Services.Contains(service) ? service.index : -1;

    /// <summary>Builds the index of products by item, once. If there are two products for an item, the first one counts.</summary>
    public void IndexAllProducts()
    {
        if (_byItem != null) return;
        _byItem = [];
        foreach (var product in Products)
        {
            if (product.GetInventoryItem() is { } item && !_byItem.TryAdd(item.UniqueGUID, product))
                Log.Error($"{item.DataName} is twice in the catalogue.");
        }
    }

    public ProductObject? GetProductByInventoryID(int type, int id) => GetProductByInventoryID(type, id, out _);

    public ProductObject? GetProductByInventoryID(int type, int id, out int index) =>
        WithIndex(InventoryDatabase.GetItemByID(id) is { } item && item.ParentInventory?.ID == type ? GetProductByGUID(item.UniqueGUID)
            : null, out index);

    public ProductObject? GetProductByGUID(Guid itemGuid)
    {
        IndexAllProducts();
        return _byItem!.GetValueOrDefault(itemGuid);
    }

    public ProductObject? GetProductByGUID(Guid itemGuid, out int index) => WithIndex(GetProductByGUID(itemGuid), out index);

    public ProductObject? GetProductBySMGUID(string SMId) =>
        InventoryDatabase.GetItemBySMVariableID(SMId) is { } item ? GetProductByGUID(item.UniqueGUID) : null;

    public ProductObject? GetProductByName(string name) => Products.Find(p => p.GetInventoryItem()?.DataName == name);

    public ProductObject? GetProductByName(string name, out int index) => WithIndex(GetProductByName(name), out index);

    public ServiceObject? GetServiceByName(string name) => Services.Find(s => s.name == name);

    public ServiceObject? GetServiceByName(string name, out int index)
    {
        var service = GetServiceByName(name);
        index = service?.index ?? -1;
        return service;
    }

    public static IReadOnlyList<double> GetPrice(NStoreObject store, GenericObject entry, DateTime date) => store.GetPrice(entry, date);

    public static IReadOnlyList<double> GetPrice(GenericObject entry, DateTime date) => entry.GetPurchasePrices(date);

    public IReadOnlyList<double> GetProductPrice(int id, DateTime date) => GetProduct(id)?.GetPurchasePrices(date) ?? [];

    public IReadOnlyList<double> GetServicePrice(int id, DateTime date) => GetService(id)?.GetPurchasePrices(date) ?? [];

    public Guid GetCurrency(int id, bool isProduct)
    {
        var own = FindEntry(id, isProduct) is { defaultCurrency: false, costCurrencies: [var first, ..] } ? first.GetGuid : Guid.Empty;
        return own != Guid.Empty || defualtCurrencies.Count == 0 ? own : defualtCurrencies[0].GetGuid;
    }

    public IReadOnlyList<NCurrency> GetCurrencies(GenericObject? entry) => entry?.Currencies ?? defualtCurrencies;

    public IReadOnlyList<NCurrency> GetCurrencies(int id, bool isProduct) => GetCurrencies(FindEntry(id, isProduct));

    public List<ProductObject> GetAvailableProducts(DateTime date) => Products.FindAll(p => p.isAvailable(date));

    public List<ServiceObject> GetAvailableServices(DateTime date) => Services.FindAll(s => s.isAvailable(date));

    public int findCurrency(NCurrency currency) => defualtCurrencies.FindLastIndex(c => ReferenceEquals(c, currency));

    public int findCurrency(InventoryItemData item) =>
        defualtCurrencies.FindLastIndex(c => c.isInventoryItem && c.GetGuidString == item.UniqueID);

    public int findCurrency(VariableBase variable) =>
        defualtCurrencies.FindLastIndex(c => c.isVariable && c.GetGuid == variable.IdVariable);

    private static ProductObject? WithIndex(ProductObject? product, out int index)
    {
        index = product?.index ?? -1;
        return product;
    }

    private GenericObject? FindEntry(int id, bool isProduct) => isProduct ? GetProduct(id) : GetService(id);
}
