namespace Fernhallow;

/// <summary>
/// Several entries of the catalogue that an authoring tool edits at once. If the entries differ in a property, its flag "multiple_…" is
/// true and the property has no value. A change of the property applies to all entries.
/// </summary>
public abstract class MultipleObjects<T> where T : GenericObject
{
    public bool available { get; private set; }
    public bool multiple_available { get; private set; }
    public bool defaultCostCurrency { get; private set; }
    public bool multiple_defaultCostCurrency { get; private set; }
    public string? nameKey { get; private set; }
    public bool multiple_nameKey { get; private set; }
    public string? descriptionKey { get; private set; }
    public bool multiple_descriptionKey { get; private set; }

    /// <summary>Prices of the first entry. The authoring tool compares the prices of all entries itself.</summary>
    public IReadOnlyList<double> costAmmounts { get; set; } = [];

    /// <summary>For each price, whether the entries differ in the amount. The authoring tool fills this list.</summary>
    public List<bool> multiple_costAmmounts { get; } = [];

    /// <summary>For each price, whether the entries differ in the currency. The authoring tool fills this list.</summary>
    public List<bool> multiple_costCurrencies { get; } = [];

    /// <summary>Numbers of the stores that sell the entries. The authoring tool fills this list.</summary>
    public List<int> stores { get; } = [];

    protected IReadOnlyList<T> Entries { get; private set; } = [];

    public virtual void Init(IReadOnlyList<T> entries)
    {
        Entries = entries;
        costAmmounts = entries.Count > 0 ? entries[0].costAmmounts : [];
        (available, multiple_available) = Common(static e => e.available);
        (defaultCostCurrency, multiple_defaultCostCurrency) = Common(static e => e.defaultCurrency);
        (nameKey, multiple_nameKey) = Common(static e => e.nameKey);
        (descriptionKey, multiple_descriptionKey) = Common(static e => e.descriptionKey);
    }

    public void ApplyAvailableChanges(bool value)
    {
        (available, multiple_available) = (value, false);
        foreach (var entry in Entries) entry.available = value;
    }

    public void ApplyDefaultCostCurrencyChanges(bool value)
    {
        (defaultCostCurrency, multiple_defaultCostCurrency) = (value, false);
        foreach (var entry in Entries) entry.defaultCurrency = value;
    }

    public void ApplyNameKeyChanges(string value)
    {
        (nameKey, multiple_nameKey) = (value, false);
        foreach (var entry in Entries) entry.nameKey = value;
    }

    public void ApplyDescriptionKeyChanges(string value)
    {
        (descriptionKey, multiple_descriptionKey) = (value, false);
        foreach (var entry in Entries) entry.descriptionKey = value;
    }

    protected (TValue? Value, bool Differs) Common<TValue>(Func<T, TValue> read)
    {
        var differs = Entries.Select(read).Distinct().Skip(1).Any();
        return (differs || Entries.Count == 0 ? default : read(Entries[0]), differs);
    }
}
