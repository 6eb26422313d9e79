namespace Fernhallow;

/// <summary>What the save knows of one item. Every change is written at once.</summary>
public sealed class InventoryItemStoredData(InventoryItemData itemData)
{
    public const string SmVariableCollection = "InventoryStoredData";

    private StoredValues? _values;

    /// <summary>Read when first needed; null for an item that can't be saved.</summary>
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
        if (text is "" or "{}") return new StoredValues(); // it never had any
        var faults = new List<string>();
        try
        {
            if (RecordJson.ReadWhatFits(text, typeof(StoredValues), new StoredValues(), faults) is StoredValues stored) return stored;
        }
        catch (FormatException fault)
        {
            faults.Add(fault.Message);
        }
        finally
        {
            if (faults.Count > 0) Log.Error($"What is saved of {itemData.DataName} can't be read: «{string.Join(", ", faults)}»");
        }
        return new StoredValues();
    }

    /// <summary>Saved: its amount, when it came first, and whether that is new.</summary>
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

        /// <summary>To whom the values belong; until then nothing is written.</summary>
        public void Initialize(InventoryItemData item) => ItemData = item;

        public void Write() => ItemData?.StoredData.WriteData();
    }
}
