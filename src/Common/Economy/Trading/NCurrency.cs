namespace Fernhallow;

/// <summary>Currency of a price: a saved number, such as the coins, or an inventory item.</summary>
public sealed class NCurrency : IEquatable<NCurrency>
{
    [Saved] private bool variableSelected;
    [Saved] private string guid = "";

    private Guid? _parsed;

    public NCurrency() { }

    public NCurrency(VariableBase? variable)
    {
        if (variable != null) (variableSelected, guid) = (true, variable.StringIdVariable);
    }

    public NCurrency(InventoryItemData item) => guid = item.UniqueID;

    /// <summary>
    /// Whether the currency is a saved number instead of an inventory item. Used only to read and write the file of the catalogue.
    /// </summary>
    public bool IsVariable { get => variableSelected; init => variableSelected = value; }

    /// <summary>Id of the saved number or of the inventory item. Used only to read and write the file of the catalogue.</summary>
    [Holds("variable|InventoryItemData.UniqueID")]
    public string Id { get => guid; init => guid = value; }

    public bool isVariable => variableSelected;
    public bool isInventoryItem => !variableSelected;
    public string GetGuidString => guid;

    public Guid GetGuid
    {
        get
        {
            if (_parsed is { } known) return known;
            if (!Guid.TryParse(guid, out var id)) Log.Info($"\"{guid}\" isn't a GUID");
            return (_parsed = id).Value;
        }
    }

    private VariableBase? Variable => variableSelected ? SaveManager.GetPersistentVariableBase(GetGuid) : null;

    private InventoryItemData? Item => variableSelected ? null : InventoryDatabase.GetItemByUniqueID(GetGuid);

    public static bool operator ==(NCurrency? a, NCurrency? b) => a?.Equals(b) ?? b is null;

    public static bool operator !=(NCurrency? a, NCurrency? b) => !(a == b);

    /// <summary>Returns an empty id for a text that is no GUID.</summary>
    public static Guid Parse(string text) => Guid.TryParse(text, out var id) ? id : Guid.Empty;

    public double GetValue() => variableSelected ? Variable?.GetValue<double>() ?? 0 : Item?.GetAmount() ?? 0;

    /// <summary>Sets the balance. Items and integer variables lose the decimal places.</summary>
    public void SetValue(double value)
    {
        if (Variable is { IdType: PersistentTypeData.TypeData.Int } whole)
            whole.SetValue((int)Math.Clamp(value, int.MinValue, int.MaxValue));
        else if (Variable is { } variable) variable.SetValue(value);
        else Item?.SetAmount((int)Math.Clamp(value, int.MinValue, int.MaxValue));
    }

    public void AddValue(double value) => SetValue(GetValue() + (isInventoryItem ? Math.Truncate(value) : value));

    public string GetName() => Variable?.NameVariable ?? Item?.DataName ?? "<none>";

    public string GetFullName() =>
        Variable?.FullPath ?? (Item is { } item ? $"{item.ParentInventory?.DataName}/{item.DataName}" : "<none>");

    public bool Equals(NCurrency? other) => other is not null && (variableSelected, guid) == (other.variableSelected, other.guid);

    public override bool Equals(object? obj) => Equals(obj as NCurrency);

    public override int GetHashCode() => HashCode.Combine(variableSelected, guid);
}
