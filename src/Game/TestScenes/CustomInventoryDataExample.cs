namespace Fernhallow;

/// <summary>Example of an inventory with properties of its own, derived from <see cref="InventoryData"/>.</summary>
public sealed class CustomInventoryDataExample : InventoryData
{
    public bool hasIsNewProperty { get; init; }

    internal static SceneObject Compose() =>
        DevUi.Lines(Resources.Load<CustomInventoryDataExample>("Tests/CustomInventory") is { } inventory
            ? [inventory.DataName, .. inventory.Items.Select(static i => $"{i.DataName}, at most {i.TopAmount}")] : []);

    /// <summary>Empty method for experiments.</summary>
    public void CheckIsNewSaveManagerVariables() { }
}
