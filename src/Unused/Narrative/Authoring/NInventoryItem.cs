namespace Fernhallow;

/// <summary>An item as the first scenes knew it. The game counts <see cref="InventoryItemData"/>.</summary>
public abstract class NBaseItem : DataAsset
{
    public int itemId { get; init; }
    public eInventoryType inventoryType { get; init; }
}

/// <inheritdoc/>
public sealed class NInventoryItem : NBaseItem
{
    public bool consumable { get; init; } = true;
    public bool sellable { get; init; } = true;

    /// <summary>So many fit in.</summary>
    public float topLimit { get; init; } = 1;
    public bool reStockable { get; init; } = true;
    public int baseCost { get; init; } = 1;

    public bool isUnique => float.IsFinite(topLimit) && (int)topLimit == 1;
}

/// <summary>What such an item costs for a while.</summary>
public sealed class NEconomyModifer : DataAsset
{
    public bool priceAdditive { get; init; }
    public int sellPriceAdditive { get; init; }
    public int buyPriceAdditive { get; init; }
    public int itemId { get; init; }
    public float priceMultiply { get; init; }
}
