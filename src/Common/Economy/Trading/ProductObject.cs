using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>An item that is for sale.</summary>
public sealed class ProductObject : GenericObject
{
    public ProductObject() { }

    /// <summary>Costs nothing yet, in each of the usual currencies.</summary>
    public ProductObject(Guid item)
    {
        itemGUID = item.ToString();
        costAmmounts = [.. TradingManager.GetDefaultCurrencies().Select(static _ => 0.0)];
        sellAmmounts = [.. costAmmounts];
    }

    /// <inheritdoc cref="ProductObject(Guid)"/>
    public ProductObject(InventoryData inventory, int itemId) : this(InventoryDatabase.GetItemByID(itemId)?.UniqueGUID ?? Guid.Empty) { }

    /// <summary>Number of the item; counts while <see cref="itemGUID"/> is empty.</summary>
    public int oldID { get; init; } = -1;
    [Holds("InventoryItemData.UniqueID")]
    public string itemGUID { get; set; } = "";

    /// <inheritdoc cref="GenericObject.oldCostAmmount"/>
    public int oldSellAmmount { get; init; }

    /// <summary>What one gets for one of it, in each currency.</summary>
    public List<double> sellAmmounts { get; set; } = [0];
    public bool defaultSellCurrency { get; set; } = true;
    public List<NCurrency> sellCurrencies { get; set; } = [];

    /// <summary>A store offers it again although the player has some.</summary>
    public bool isRenewable { get; set; }

    /// <summary>Shown instead of the item's name.</summary>
    public string currname { get; init; } = "";

    [JsonIgnore]
    public int sellAmmount
    {
        get => sellAmmounts.Count > 0 ? (int)sellAmmounts[0] : 0;
        set => sellAmmounts = [value, .. sellAmmounts.Skip(1)];
    }

    public Guid ItemGUID => NCurrency.Parse(itemGUID);
    public Sprite? sprite => GetInventoryItem()?.Icon;
    public string name => currname.Length > 0 ? currname : GetInventoryItem()?.DataName ?? "";
    public int inventoryId => GetInventoryItem()?.ID ?? -1;
    public InventoryData? inventoryType => GetInventoryItem()?.ParentInventory;

    public InventoryItemData? GetInventoryItem()
    {
        if (itemGUID.Length == 0) itemGUID = InventoryDatabase.GetItemByID(oldID)?.UniqueID ?? "";
        return InventoryDatabase.GetItemByUniqueID(itemGUID);
    }

    public override void InitilizeCurrencies(VariableBase? variable)
    {
        base.InitilizeCurrencies(variable);
        sellCurrencies = [new NCurrency(variable)];
    }

    /// <summary>Modifiers change only what things cost.</summary>
    public IReadOnlyList<double> GetSalesPrices(DateTime date) => sellAmmounts;

    /// <inheritdoc cref="GetSalesPrices"/>
    public int GetSalePrice(DateTime date) => sellAmmount;

    /// <returns>False when the player has fewer.</returns>
    public bool SellItem(int amount)
    {
        if (GetInventoryItem() is not { } item || amount <= 0 || item.GetAmount() < amount) return false;
        item.SetAmount(item.GetAmount() - amount);
        foreach (var (currency, each) in Currencies.Zip(sellAmmounts)) currency.AddValue(each * amount);
        return true;
    }
}
