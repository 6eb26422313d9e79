namespace Fernhallow;

/// <inheritdoc/>
public sealed class MultipleProductObjects : MultipleObjects<ProductObject>
{
    public MultipleProductObjects(IReadOnlyList<ProductObject> products) => Init(products);

    public IReadOnlyList<ProductObject> products => Entries;

    /// <summary>One of them sells nothing that exists.</summary>
    public bool hasError { get; private set; }

    /// <summary>Number of the first one's inventory, or −1.</summary>
    public int inventory { get; private set; }
    public bool multiple_inventory { get; private set; }
    public bool isRenewable { get; private set; }
    public bool multiple_isRenewable { get; private set; }
    public bool defaultSellCurrency { get; private set; }
    public bool multiple_defaultSellCurrency { get; private set; }

    /// <summary>Only a single product has any here: two never share a list.</summary>
    public IReadOnlyList<double>? sellAmmounts { get; private set; }
    public bool multiple_sellAmmount { get; private set; }

    /// <summary>Left to the tool, as the costs are.</summary>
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

/// <summary>Lets an authoring tool show them as if they were one asset.</summary>
public sealed class MultipleProductObjectsBase : DataAsset
{
    private static readonly ResetAtRestart _reset = new(static () => instance = null);

    public MultipleProductObjectsBase() => instance = this;

    /// <summary>The newest one.</summary>
    public static MultipleProductObjectsBase? instance { get; private set; }

    public MultipleProductObjects? data { get; set; }
}
