using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>A product or service in the catalogue of the stores.</summary>
public abstract class GenericObject
{
    /// <summary>Number in the catalogue, by which stores refer to the entry.</summary>
    public int index { get; init; } = -1;

    /// <summary>Whether stores may offer the entry at all.</summary>
    public bool available { get; set; } = true;

    /// <summary>One price for each currency.</summary>
    public List<double> costAmmounts { get; set; } = [0];

    /// <summary>Price in the first version of the file format. The game doesn't use it any more.</summary>
    public int oldCostAmmount { get; init; }

    /// <summary>Currency in the first version of the file format. The game doesn't use it any more.</summary>
    public string oldCurrency { get; init; } = "";

    /// <summary>Whether the player pays in the default currencies of the catalogue instead of <see cref="costCurrencies"/>.</summary>
    public bool defaultCurrency { get; set; } = true;
    public List<NCurrency> costCurrencies { get; set; } = [];
    public List<NEconomyModifier> modifiers { get; init; } = [];
    [Holds("words")]
    public string nameKey { get; set; } = "";
    [Holds("words")]
    public string descriptionKey { get; set; } = "";

    [JsonIgnore]
    public int costAmmount
    {
        get => costAmmounts.Count > 0 ? (int)costAmmounts[0] : 0;
        set => costAmmounts = [value, .. costAmmounts.Skip(1)];
    }

    [JsonIgnore]
    public string currency
    {
        get => costCurrencies.Count > 0 ? costCurrencies[0].GetGuidString : "";
        set => costCurrencies = [new NCurrency(SaveManager.GetPersistentVariableBase(value)), .. costCurrencies.Skip(1)];
    }

    [JsonIgnore]
    public IReadOnlyList<NCurrency> Currencies => defaultCurrency ? TradingManager.GetDefaultCurrencies() : costCurrencies;

    [JsonIgnore]
    public IReadOnlyList<double> CurrencyValues
    {
        get => [.. Currencies.Select(static c => c.GetValue())];
        set
        {
            foreach (var (currency, amount) in Currencies.Zip(value)) currency.SetValue(amount);
        }
    }

    public virtual void InitilizeCurrencies(VariableBase? variable) => costCurrencies = [new NCurrency(variable)];

    /// <summary>Returns the last index of a currency in <see cref="costCurrencies"/>, or −1.</summary>
    public int findCostCurrency(NCurrency currency) => costCurrencies.FindLastIndex(c => ReferenceEquals(c, currency));

    /// <inheritdoc cref="findCostCurrency(NCurrency)"/>
    public int findCostCurrency(InventoryItemData item) =>
        costCurrencies.FindLastIndex(c => c.isInventoryItem && c.GetGuidString == item.UniqueID);

    /// <inheritdoc cref="findCostCurrency(NCurrency)"/>
    public int findCostCurrency(VariableBase variable) =>
        costCurrencies.FindLastIndex(c => c.isVariable && c.GetGuid == variable.IdVariable);

    /// <summary>Returns the index of the last active modifier, or −1.</summary>
    public int EvaluateModifiers(DateTime date) => modifiers.FindLastIndex(m => m.Evaluate(date));

    public NEconomyModifier? GetModifier(DateTime date) => EvaluateModifiers(date) is >= 0 and var i ? modifiers[i] : null;

    /// <summary>Whether the entry is for sale. If several modifiers are active, the first one decides.</summary>
    public bool isAvailable(DateTime date) => available && (modifiers.Find(m => m.Evaluate(date))?.Available ?? true);

    public IReadOnlyList<double> GetPurchasePrices(DateTime date) => GetModifier(date)?.GetPrices(costAmmounts) ?? costAmmounts;

    public int GetPurchasePrice(DateTime date) => (int)GetPurchasePrices(date).FirstOrDefault();

    public IReadOnlyList<double> GetPurchasePrices(NStoreObject store, DateTime date) => store.GetPrice(this, date);

    public bool TryBuy(NStoreObject fromStore, int quantity) => fromStore.TryBuy(this, quantity);
}
