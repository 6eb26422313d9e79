namespace Fernhallow;

/// <summary>An inventory of a kind of its own, as a game derives it.</summary>
public sealed class CustomInventoryDataExample : InventoryData
{
    public bool hasIsNewProperty { get; init; }

    internal static SceneObject Compose() =>
        DevUi.Lines(Resources.Load<CustomInventoryDataExample>("Tests/CustomInventory") is { } inventory
            ? [inventory.DataName, .. inventory.Items.Select(static i => $"{i.DataName}, at most {i.TopAmount}")] : []);

    /// <summary>Free for whatever somebody wants to try.</summary>
    public void CheckIsNewSaveManagerVariables() { }
}
