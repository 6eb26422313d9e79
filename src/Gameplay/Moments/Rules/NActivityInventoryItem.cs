namespace Fernhallow;

/// <summary>An item on which an activity depends.</summary>
public class NActivityInventoryItem
{
    public InventoryItemData? itemData { get; init; }

    public bool IsOwned => itemData != null && itemData.GetAmount() != 0;
}

/// <summary>An item that the activity uses up when it appears. It may appear without it, too.</summary>
public sealed class NActivityConsumableInventoryItem : NActivityInventoryItem
{
    public int quantity { get; init; }
}

/// <summary>An amount that must hold.</summary>
public sealed class NActivityRequiredInventoryItem : NActivityInventoryItem
{
    public RequiredInventoryItem.Mode mode { get; init; }
    public int quantity { get; init; } = 1;

    /// <summary>Whoever has none can do something about it. The others want the player to have few, or none.</summary>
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
