namespace Fernhallow.Narrative;

/// <summary>Buys one thing. What follows runs when it was paid; after an "Else" stands what happens otherwise.</summary>
public sealed class TryBuy : ConditionCommand
{
    public string Store { get; set; } = "";

    /// <summary>Place of the thing in the store's list.</summary>
    public int ItemIds { get; set; } = -1;

    /// <summary>False for a service.</summary>
    public bool Product { get; set; } = true;

    public override bool HasNeededProperties => Store.Length > 0 && ItemIds >= 0;

    public override Color ButtonColor => Color.Hex("#FDFD96");

    public override string Summary =>
        Store.Length == 0 ? "Error: No store selected" : ItemIds < 0 ? "Error: No product/service selected"
            : $"Store: \"{Store}\" {(Product ? "Product" : "Service")}: \"{ItemIds}\"";

    public override bool Evaluate() => DialogueStores.Find(Store)?.Buy(ItemIds, Product) ?? false;
}
