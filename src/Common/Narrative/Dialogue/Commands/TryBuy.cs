namespace Fernhallow;

/// <summary>
/// Buys a product or service. The commands after this one run if the player has paid. The commands after "Else" run if the player can't
/// pay.
/// </summary>
public sealed class TryBuy : ConditionCommand
{
    public string Store { get; set; } = "";

    /// <summary>Index of the product or service in the catalogue.</summary>
    public int ItemIds { get; set; } = -1;

    /// <summary>True for a product, false for a service.</summary>
    public bool Product { get; set; } = true;

    public override bool HasNeededProperties => Store.Length > 0 && ItemIds >= 0;

    public override Color ButtonColor => Color.Hex("#FDFD96");

    public override string Summary =>
        Store.Length == 0 ? "Error: No store selected" : ItemIds < 0 ? "Error: No product/service selected"
            : Entry is { } entry ? $"Store: \"{Store}\" {Kind}: \"{DialogueStores.NameOf(entry)}\""
            : $"{Store}(Invalid {Kind} ID)";

    private string Kind => Product ? "Product" : "Service";

    /// <summary>The product or service to buy. Null if the store doesn't sell it.</summary>
    private GenericObject? Entry => DialogueStores.Find(Store) is not { } store ? null
        : Product ? store.GetAllProducts().FirstOrDefault(p => p.index == ItemIds)
        : store.GetAllServices().Find(s => s?.index == ItemIds);

    public override bool Evaluate() => DialogueStores.Find(Store)?.Buy(ItemIds, Product) ?? false;
}
