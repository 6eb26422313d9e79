namespace Fernhallow;

/// <summary>Example of an item for <see cref="CustomInventoryDataExample"/>.</summary>
public sealed class ExampleInventoryItemData : InventoryItemData
{
    public bool hasIsNewProperty { get; init; }
}
