using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>A store: the products and services that it sells, and their prices.</summary>
public sealed partial class NStoreObject : DataAsset
{
    private List<ProductObject>? items;

    [Holds("saved")]
    public int idStore { get; init; }
    public string storeName { get; init; } = "NewStore";
    public List<NEconomyModifier> storeModifier { get; init; } = [];

    /// <summary>Number of cheap products that are chosen first whenever the store restocks.</summary>
    public int minNumberOfCheapItems { get; init; } = 1;
    public int numberOfShowedItems { get; init; } = 3;
    public int restockTimeInSeconds { get; init; } = 5;

    /// <summary>Numbers of the products in the catalogue, see <see cref="GenericObject.index"/>.</summary>
    [Holds("GenericObject.index")]
    public List<int> itemIds { get; init; } = [];

    /// <summary>Numbers of the services in the catalogue, see <see cref="GenericObject.index"/>.</summary>
    [Holds("GenericObject.index")]
    public List<int> servicesIds { get; init; } = [];

    /// <summary>Last index that an authoring tool has assigned to a product. The game doesn't use this value.</summary>
    public int lastProductIndex { get; init; }

    /// <summary>Last index that an authoring tool has assigned to a service. The game doesn't use this value.</summary>
    public int lastServiceIndex { get; init; }

    /// <summary>Modifiers of each product, in the order of <see cref="itemIds"/>.</summary>
    public ModifiersList modifiers { get; init; } = new();

    /// <summary>Modifiers of each service, in the order of <see cref="servicesIds"/>.</summary>
    public ModifiersList servicesModifiers { get; init; } = new();

    [JsonIgnore]
    public string StorePref => "StoreReload_" + idStore;

    [JsonIgnore]
    public int RestockTimeInSeconds => restockTimeInSeconds;

    private static TradingObject? Catalogue => TradingManager.tradingObject;

    public int GetPrefsKey() => idStore;

    public static ProductObject? GetProduct(int id) => Catalogue?.GetProduct(id);

    public static ServiceObject? GetService(int id) => Catalogue?.GetService(id);

    public static ProductObject? GetProductByName(string name) => Catalogue?.GetProductByName(name);

    public static ServiceObject? GetServiceByName(string name) => Catalogue?.GetServiceByName(name);

    public IReadOnlyList<ProductObject> GetAllProducts()
    {
        if (items?.Count != itemIds.Count) items = [.. itemIds.Select(GetProduct).OfType<ProductObject>()];
        return items;
    }

    public List<ServiceObject?> GetAllServices() => [.. servicesIds.Select(GetService)];

    public List<InventoryItemData> GetAllInventoryItems() => [.. GetAllProducts().Select(GetInventoryItem).OfType<InventoryItemData>()];

    public static InventoryItemData? GetInventoryItem(ProductObject? product) => product?.GetInventoryItem();

    public static InventoryItemData? GetInventoryItem(int id) => GetInventoryItem(GetProduct(id));

    public static int GetInventoryType(ProductObject? product) => product?.inventoryType?.ID ?? -1;

    public static int GetInventoryType(int id) => GetInventoryType(GetProduct(id));

    public static int GetIndexOfProduct(ProductObject product) => TradingManager.GetProductIndex(product);

    public static int GetIndexOfService(ServiceObject service) => TradingManager.GetServiceIndex(service);

    public static ProductObject? GetProductByInventoryItem(InventoryItemData item) => Catalogue?.GetProductByGUID(item.UniqueGUID);

    public static ProductObject? GetProductByGUID(string ItemId, out int index)
    {
        if (Guid.TryParse(ItemId, out var id)) return GetProductByGUID(id, out index);
        Log.Error("The ItemId is not a valid Guid");
        index = -1;
        return null;
    }

    public static ProductObject? GetProductByGUID(Guid ItemId, out int index)
    {
        index = -1;
        return Catalogue?.GetProductByGUID(ItemId, out index);
    }

    public static ProductObject? GetProductByInventoryID(int type, int id, out int index)
    {
        index = -1;
        return Catalogue?.GetProductByInventoryID(type, id, out index);
    }

    public static ProductObject? GetProductBySMGUID(string SMId) => Catalogue?.GetProductBySMGUID(SMId);

    /// <summary>Returns the position of the entry in this store, or −1.</summary>
    public int GetInternalIndex(GenericObject entry) => (entry is ProductObject ? itemIds : servicesIds).IndexOf(entry.index);

    public ModifiersList GetVaultOfModifiers(GenericObject entry) => entry is ProductObject ? modifiers : servicesModifiers;

    /// <summary>Lists of modifiers, one for each product or service of a store.</summary>
    public sealed class ModifiersList
    {
        public List<ModifiersContainer> arrayModifiers { get; init; } = [];
    }

    /// <summary>The modifiers of one product or service.</summary>
    public sealed class ModifiersContainer
    {
        public List<NEconomyModifier> modifiers { get; init; } = [];
    }
}
