namespace Fernhallow;

/// <summary>The saved state of one item. Every change is saved at once.</summary>
public sealed class InventoryItemStoredData(InventoryItemData itemData)
{
    public const string SmVariableCollection = "InventoryStoredData";

    private StoredValues? _values;

    /// <summary>The saved values, read on first access. Null for an item without a saved variable.</summary>
    public StoredValues? Values
    {
        get
        {
            if (_values == null) ReadData();
            return _values;
        }
    }

    public string StoredJsonSmVariableID => itemData.StoredJsonSmVariableID;

    public string StoredJsonSmVariableName => "InventoryItemStoredData_" + itemData.ID;

    /// <inheritdoc cref="InventoryItemData.GetStoredDataSMVariableForReview"/>
    public VariableRev GetStoredDataSMVariableForReview() => new(StoredJsonSmVariableName, "{}", PersistentTypeData.TypeData.String,
        SmVariableCollection, "", itemData.GetStoredDataSMVariableGUID());

    public void Initialize() => ReadData();

    public void ReadData()
    {
        if (StoredJsonSmVariableID.Length == 0)
        {
            Log.Error("Inventory Item stored data json cloudn't be empty.");
            return;
        }
        _values = Read(SaveManager.GetPersistentVariable(StoredJsonSmVariableID, "") ?? "");
        _values.Initialize(itemData);
    }

    public void WriteData()
    {
        if (_values != null) SaveManager.SetPersistentVariable(StoredJsonSmVariableID, RecordJson.Write(_values));
    }

    private StoredValues Read(string text)
    {
        if (text is "" or "{}") return new StoredValues(); // nothing was ever saved
        var errors = new List<string>();
        try
        {
            if (RecordJson.ReadWhatFits(text, typeof(StoredValues), new StoredValues(), errors) is StoredValues stored) return stored;
        }
        catch (FormatException exception)
        {
            errors.Add(exception.Message);
        }
        finally
        {
            if (errors.Count > 0) Log.Error($"The saved values of {itemData.DataName} can't be read: «{string.Join(", ", errors)}»");
        }
        return new StoredValues();
    }

    /// <summary>The saved values of an item: amount, date of the first unlock, and whether the unlock is recent.</summary>
    public sealed class StoredValues
    {
        [Saved] private int amount;
        [Saved] private string firstUnlockDate = "";
        [Saved] private bool isRecentlyUnlock;

        public InventoryItemData? ItemData { get; private set; }

        public int Amount
        {
            get => amount;
            set
            {
                amount = value;
                Write();
            }
        }

        public string FirstUnlockDate
        {
            get => firstUnlockDate;
            set
            {
                firstUnlockDate = value;
                Write();
            }
        }

        public bool IsRecentlyUnlock
        {
            get => isRecentlyUnlock;
            set
            {
                isRecentlyUnlock = value;
                Write();
            }
        }

        /// <summary>Sets the item to which the values belong. Changes before this call are not saved.</summary>
        public void Initialize(InventoryItemData item) => ItemData = item;

        public void Write() => ItemData?.StoredData.WriteData();
    }
}
