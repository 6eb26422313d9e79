namespace Fernhallow;

/// <summary>Item in the format of the first scenes. The game uses <see cref="InventoryItemData"/> instead.</summary>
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

    /// <summary>Largest number of these items that the player can have.</summary>
    public float topLimit { get; init; } = 1;
    public bool reStockable { get; init; } = true;
    public int baseCost { get; init; } = 1;

    public bool isUnique => float.IsFinite(topLimit) && (int)topLimit == 1;
}

/// <summary>Temporary change of the price of an <see cref="NInventoryItem"/>.</summary>
public sealed class NEconomyModifer : DataAsset
{
    public bool priceAdditive { get; init; }
    public int sellPriceAdditive { get; init; }
    public int buyPriceAdditive { get; init; }
    public int itemId { get; init; }
    public float priceMultiply { get; init; }
}
