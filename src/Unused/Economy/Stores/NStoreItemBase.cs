namespace Fernhallow;

/// <summary>Saved state of one place in a store.</summary>
public sealed class NStoreItemSerializable
{
    /// <summary>Number of the product in the catalogue.</summary>
    public int itemId;

    /// <summary>Whether the product was bought.</summary>
    public bool tierUnlocked;
    public int prefId;
}

/// <summary>A product that a store offers.</summary>
public class NStoreItemBase(InventoryItemData? inventoryItem, GenericObject item, NEconomyModifier? modifier, int index)
{
    public NStoreItemBase(ProductObject product)
        : this(product.GetInventoryItem(), product, product.GetModifier(NTimeManager.CurrentTime), product.index) { }

    public NStoreItemBase(InventoryItemData? inventoryItem, GenericObject item, int index)
        : this(inventoryItem, item, item.GetModifier(NTimeManager.CurrentTime), index) { }

    public GenericObject Item => item;
    public InventoryItemData? InventoryItem => inventoryItem;
    public int Index => index;
    public NStoreItemSerializable? SerializedData { get; private set; }

    public int Cost => modifier switch
    {
        null => item.costAmmount,
        { CostAdditive: true } => (int)(item.costAmmount + modifier.CostAdditiveAmount),
        _ => (int)(item.costAmmount * modifier.CostPriceMultiplier),
    };

    public IReadOnlyList<double> Costs => modifier switch
    {
        null => item.costAmmounts,
        { CostAdditive: true } => [.. item.costAmmounts.Select(c => c + modifier.CostAdditiveAmount)],
        _ => modifier.GetPrices(item.costAmmounts),
    };

    public virtual void SetSerializableData(NStoreItemSerializable record) => SerializedData = record;

    public virtual bool OnBuy(NStoreControllerBase controller, int quantity)
    {
        if (SerializedData is { tierUnlocked: true }) return false;
        return item is ProductObject ? controller.store.buyProduct(index, quantity) : controller.store.buyService(index, quantity);
    }

    /// <summary>Sells one item back to the store. If the player has none, nothing happens.</summary>
    public virtual void OnSell() => (item as ProductObject)?.SellItem(1);
}
