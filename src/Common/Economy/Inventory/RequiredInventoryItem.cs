namespace Fernhallow;

/// <summary>That a rule asks for an item. Whoever has the rule also decides.</summary>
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
