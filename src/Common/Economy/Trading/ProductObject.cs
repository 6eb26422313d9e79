using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>An inventory item that the player can buy in stores.</summary>
public sealed class ProductObject : GenericObject
{
    public ProductObject() { }

    /// <summary>Creates a product whose price is 0 in each default currency.</summary>
    public ProductObject(Guid item)
    {
        itemGUID = item.ToString();
        costAmmounts = [.. TradingManager.GetDefaultCurrencies().Select(static _ => 0.0)];
        sellAmmounts = [.. costAmmounts];
    }

    /// <inheritdoc cref="ProductObject(Guid)"/>
    public ProductObject(InventoryData inventory, int itemId) : this(InventoryDatabase.GetItemByID(itemId)?.UniqueGUID ?? Guid.Empty) { }

    /// <summary>Number of the item. Used only while <see cref="itemGUID"/> is empty.</summary>
    public int oldID { get; init; } = -1;
    [Holds("InventoryItemData.UniqueID")]
    public string itemGUID { get; set; } = "";

    /// <summary>Sales price in the first version of the file format. The game doesn't use it any more.</summary>
    public int oldSellAmmount { get; init; }

    /// <summary>What the player gets for selling one item, in each currency.</summary>
    public List<double> sellAmmounts { get; set; } = [0];
    public bool defaultSellCurrency { get; set; } = true;
    public List<NCurrency> sellCurrencies { get; set; } = [];

    /// <summary>Whether a store offers the product again although the player owns it.</summary>
    public bool isRenewable { get; set; }

    /// <summary>Name that is shown instead of the item's name. Empty to show the item's name.</summary>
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

    /// <summary>Returns what the player gets for selling one item. Modifiers change only the price of buying.</summary>
    public IReadOnlyList<double> GetSalesPrices(DateTime date) => sellAmmounts;

    /// <inheritdoc cref="GetSalesPrices"/>
    public int GetSalePrice(DateTime date) => sellAmmount;

    /// <returns>Whether the items were sold. False if the player has too few.</returns>
    public bool SellItem(int amount)
    {
        if (GetInventoryItem() is not { } item || amount <= 0 || item.GetAmount() < amount) return false;
        item.SetAmount(item.GetAmount() - amount);
        foreach (var (currency, each) in Currencies.Zip(sellAmmounts)) currency.AddValue(each * amount);
        return true;
    }
}
