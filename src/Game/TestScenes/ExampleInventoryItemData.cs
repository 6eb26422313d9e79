namespace Fernhallow;

/// <summary>An item of such an inventory.</summary>
public sealed class ExampleInventoryItemData : InventoryItemData
{
    public bool hasIsNewProperty { get; init; }
}
