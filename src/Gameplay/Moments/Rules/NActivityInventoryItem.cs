namespace Fernhallow;

/// <summary>Item on which an activity depends.</summary>
public class NActivityInventoryItem
{
    public InventoryItemData? itemData { get; init; }

    public bool IsOwned => itemData != null && itemData.GetAmount() != 0;
}

/// <summary>Item that an activity uses up when it appears. The activity may also appear without the item.</summary>
public sealed class NActivityConsumableInventoryItem : NActivityInventoryItem
{
    public int quantity { get; init; }
}

/// <summary>Condition on the amount of an item.</summary>
public sealed class NActivityRequiredInventoryItem : NActivityInventoryItem
{
    public RequiredInventoryItem.Mode mode { get; init; }
    public int quantity { get; init; } = 1;

    /// <summary>
    /// Whether the player can meet the condition by getting more of the item. Other conditions limit the amount, or require that there is
    /// none.
    /// </summary>
    internal bool IsToBeOwned =>
        mode != RequiredInventoryItem.Mode.SmallerThan && (mode != RequiredInventoryItem.Mode.Equals || quantity > 0);

    public bool IsMet => itemData?.GetAmount() is { } amount && mode switch
    {
        RequiredInventoryItem.Mode.Equals => amount == quantity,
        RequiredInventoryItem.Mode.GreaterThan => amount > quantity,
        RequiredInventoryItem.Mode.SmallerThan => amount < quantity,
        _ => amount != 0,
    };
}
