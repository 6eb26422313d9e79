namespace Fernhallow;

/// <summary>A condition on the amount of an item. The code that uses the condition evaluates it.</summary>
public sealed class RequiredInventoryItem
{
    public enum Mode
    {
        Default,
        Equals,
        GreaterThan,
        SmallerThan,
    }

    public InventoryItemData? ItemData { get; init; }
    public Mode ModeType { get; init; }
    public int Quantity { get; init; } = 1;
}
