using System.Globalization;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>A thing of which the player can have one or many.</summary>
public class InventoryItemData : DataAsset
{
    [Holds("saved")]
    public required int ID { get; init; }

    /// <summary>The number within its inventory. An authoring tool makes the <see cref="ID"/> from both numbers, this far apart.</summary>
    public int LocalID { get; init; }

    /// <inheritdoc cref="LocalID"/>
    public int MultiplyIDAtCreationBy { get; init; } = 100000;
    [Holds("saved")]
    public required string UniqueID { get; init; }
    [Holds("saved")]
    public required string DataName { get; init; }

    /// <summary>The saved text with its amount. <see cref="InventoryItemStoredData.StoredJsonSmVariableName"/> is its name.</summary>
    [Holds("variable")]
    public required string StoredJsonSmVariableID { get; init; }

    /// <summary>A number in which older saves hold the amount; none for most.</summary>
    [Holds("variable?")]
    public string AmountSmVariableID { get; init; } = "";

    /// <summary>Whether <see cref="DefaultValue"/> stands for an amount of 0.</summary>
    public bool HasDefaultValue { get; init; }
    public int DefaultValue { get; init; }
    public bool HasUnlimitedAmount { get; set; }
    public int TopAmount { get; set; } = 1;

    /// <summary>Keys of the texts.</summary>
    [Holds("words")]
    public string NameKey { get; init; } = "";

    /// <inheritdoc cref="NameKey"/>
    [Holds("words")]
    public string Description { get; init; } = "";
    public Sprite? Icon { get; init; }

    [JsonIgnore]
    public InventoryData? ParentInventory { get; internal set; }

    [JsonIgnore]
    public Action<int>? AmountChanged { get; set; }

    public InventoryItemStoredData StoredData => field ??= new InventoryItemStoredData(this);

    public Guid UniqueGUID => field != Guid.Empty ? field : field = NCurrency.Parse(UniqueID);

    /// <summary>No more of it fits in.</summary>
    public bool IsFull => !HasUnlimitedAmount && GetAmount() >= TopAmount;

    private int Cap => HasUnlimitedAmount ? int.MaxValue : TopAmount;

    public virtual int GetAmount()
    {
        var amount = StoredData.Values?.Amount ?? 0;
        if (amount == 0) amount = OldGetAmount();
        return amount == 0 && HasDefaultValue ? DefaultValue : amount;
    }

    /// <summary>Never less than none and never more than fit.</summary>
    public virtual void SetAmount(int newAmount)
    {
        if (StoredData.Values is not { } values) return;
        if (values.FirstUnlockDate.Length == 0)
            values.FirstUnlockDate = NTimeManager.CurrentTime.ToString("G", CultureInfo.InvariantCulture);
        values.Amount = Math.Clamp(newAmount, 0, Cap);
        OldSetAmount(0);
        AmountChanged?.Invoke(values.Amount);
    }

    /// <param name="isUnlimited">Then the amount has no end.</param>
    public virtual void SetTopAmount(int newTopAmount, bool isUnlimited)
    {
        (HasUnlimitedAmount, TopAmount) = (isUnlimited, newTopAmount);
        if (StoredData.Values is not { } values) return;
        values.Amount = Math.Clamp(values.Amount, 0, Cap);
        OldSetAmount(0);
    }

    public virtual string GetFirstUnlockDate() => StoredData.Values?.FirstUnlockDate ?? "";

    public virtual void SetFirstUnlockDate(string date)
    {
        if (StoredData.Values is { } values) values.FirstUnlockDate = date;
    }

    public virtual bool GetIsRecentlyUnlock() => StoredData.Values?.IsRecentlyUnlock ?? false;

    public virtual void SetIsRecentlyUnlock(bool isRecent)
    {
        if (StoredData.Values is { } values) values.IsRecentlyUnlock = isRecent;
    }

    public virtual bool IsUnlocked() => GetAmount() != 0;

    /// <summary>Whether there can be more than one of it.</summary>
    public virtual bool IsConsumable() => TopAmount >= 2 || HasUnlimitedAmount;

    public void InitializeStoredData() => StoredData.Initialize();

    /// <summary>The saved variable that holds its state; empty when the item names none.</summary>
    public Guid GetStoredDataSMVariableGUID() => NCurrency.Parse(StoredJsonSmVariableID);

    public string GetStoredDataSMVariableName() => StoredData.StoredJsonSmVariableName;

    /// <summary>Which saved variables it needs, for whoever looks after their table.</summary>
    /// <param name="oldAmountVariable">The number in which older saves hold the amount; null for most.</param>
    public VariableRev GetStoredDataSMVariableForReview(ref VariableRev? oldAmountVariable)
    {
        oldAmountVariable = AmountSmVariableID.Length == 0 ? null
            : new VariableRev($"{ParentInventory?.DataName}_{DataName}", "0", PersistentTypeData.TypeData.Int,
                ParentInventory?.DataName ?? "", Description, NCurrency.Parse(AmountSmVariableID));
        return StoredData.GetStoredDataSMVariableForReview();
    }

    public int OldGetAmount() =>
        AmountSmVariableID.Length == 0 ? 0 : SaveManager.GetPersistentVariable(AmountSmVariableID, 0);

    public void OldSetAmount(int amount)
    {
        if (AmountSmVariableID.Length > 0) SaveManager.SetPersistentVariable(AmountSmVariableID, amount);
    }
}
