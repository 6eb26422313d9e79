namespace Fernhallow;

/// <inheritdoc/>
public sealed class MultipleProductObjects : MultipleObjects<ProductObject>
{
    public MultipleProductObjects(IReadOnlyList<ProductObject> products) => Init(products);

    public IReadOnlyList<ProductObject> products => Entries;

    /// <summary>Whether one of the products has no item in an inventory.</summary>
    public bool hasError { get; private set; }

    /// <summary>Number of the first product's inventory, or −1 if it has none.</summary>
    public int inventory { get; private set; }
    public bool multiple_inventory { get; private set; }
    public bool isRenewable { get; private set; }
    public bool multiple_isRenewable { get; private set; }
    public bool defaultSellCurrency { get; private set; }
    public bool multiple_defaultSellCurrency { get; private set; }

    /// <summary>Prices for selling the item back. Null for several products, because each has a list of its own.</summary>
    public IReadOnlyList<double>? sellAmmounts { get; private set; }
    public bool multiple_sellAmmount { get; private set; }

    /// <summary>Whether the products differ in the currencies of their selling prices. The authoring tool sets this flag.</summary>
    public bool multiple_sellCurrencies { get; set; }

    public override void Init(IReadOnlyList<ProductObject> entries)
    {
        base.Init(entries);
        hasError = entries.Any(static p => p.GetInventoryItem() == null);
        inventory = entries.Count > 0 ? InventoryOf(entries[0]) : -1;
        multiple_inventory = entries.Any(p => InventoryOf(p) != inventory);
        (isRenewable, multiple_isRenewable) = Common(static p => p.isRenewable);
        (defaultSellCurrency, multiple_defaultSellCurrency) = Common(static p => p.defaultSellCurrency);
        (sellAmmounts, multiple_sellAmmount) = Common(static p => p.sellAmmounts);
    }

    public void ApplyIsRenewableChanges(bool value)
    {
        (isRenewable, multiple_isRenewable) = (value, false);
        foreach (var product in products) product.isRenewable = value;
    }

    public void ApplyDefaultSellCurrencyChanges(bool value)
    {
        (defaultSellCurrency, multiple_defaultSellCurrency) = (value, false);
        foreach (var product in products) product.defaultSellCurrency = value;
    }

    private static int InventoryOf(ProductObject product) => product.inventoryType?.ID ?? -1;
}

/// <summary>Asset with which an authoring tool edits several products like a single one.</summary>
public sealed class MultipleProductObjectsBase : DataAsset
{
    private static readonly ResetAtRestart _reset = new(static () => instance = null);

    public MultipleProductObjectsBase() => instance = this;

    /// <summary>The instance that was created last.</summary>
    public static MultipleProductObjectsBase? instance { get; private set; }

    public MultipleProductObjects? data { get; set; }
}
