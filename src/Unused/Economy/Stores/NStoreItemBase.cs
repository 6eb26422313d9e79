namespace Fernhallow;

/// <summary>Saved: one place on a store's shelf.</summary>
public sealed class NStoreItemSerializable
{
    /// <summary>Number of the product in the catalogue.</summary>
    public int itemId;

    /// <summary>It was bought.</summary>
    public bool tierUnlocked;
    public int prefId;
}

/// <summary>One thing on a store's shelf.</summary>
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

    /// <summary>Gives one back. Who has none gets nothing for it.</summary>
    public virtual void OnSell() => (item as ProductObject)?.SellItem(1);
}
