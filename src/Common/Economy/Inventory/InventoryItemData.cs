using System.Globalization;
using System.Text.Json.Serialization;

namespace Fernhallow;

/// <summary>An item of which the player can own one or more.</summary>
public class InventoryItemData : DataAsset
{
    [Holds("saved")]
    public required int ID { get; init; }

    /// <summary>
    /// Number of the item within its inventory. An authoring tool calculates the <see cref="ID"/> as the inventory's number times
    /// <see cref="MultiplyIDAtCreationBy"/> plus this number.
    /// </summary>
    public int LocalID { get; init; }

    /// <summary>Factor with which an authoring tool calculates the <see cref="ID"/>; see <see cref="LocalID"/>.</summary>
    public int MultiplyIDAtCreationBy { get; init; } = 100000;
    [Holds("saved")]
    public required string UniqueID { get; init; }
    [Holds("saved")]
    public required string DataName { get; init; }

    /// <summary>
    /// Id of the saved variable that holds the item's state as JSON. The variable's name is
    /// <see cref="InventoryItemStoredData.StoredJsonSmVariableName"/>.
    /// </summary>
    [Holds("variable")]
    public required string StoredJsonSmVariableID { get; init; }

    /// <summary>Id of the numeric variable in which older saves hold the amount. Empty for most items.</summary>
    [Holds("variable?")]
    public string AmountSmVariableID { get; init; } = "";

    /// <summary>Whether an amount of 0 is replaced by <see cref="DefaultValue"/>.</summary>
    public bool HasDefaultValue { get; init; }
    public int DefaultValue { get; init; }
    public bool HasUnlimitedAmount { get; set; }
    public int TopAmount { get; set; } = 1;

    /// <summary>Key of a localised text.</summary>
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

    /// <summary>Whether the player has the maximum amount.</summary>
    public bool IsFull => !HasUnlimitedAmount && GetAmount() >= TopAmount;

    private int Cap => HasUnlimitedAmount ? int.MaxValue : TopAmount;

    public virtual int GetAmount()
    {
        var amount = StoredData.Values?.Amount ?? 0;
        if (amount == 0) amount = OldGetAmount();
        return amount == 0 && HasDefaultValue ? DefaultValue : amount;
    }

    /// <summary>Sets and saves the amount, clamped to the range from 0 to the maximum.</summary>
    public virtual void SetAmount(int newAmount)
    {
        if (StoredData.Values is not { } values) return;
        if (values.FirstUnlockDate.Length == 0)
            values.FirstUnlockDate = NTimeManager.CurrentTime.ToString("G", CultureInfo.InvariantCulture);
        values.Amount = Math.Clamp(newAmount, 0, Cap);
        OldSetAmount(0);
        AmountChanged?.Invoke(values.Amount);
    }

    /// <param name="isUnlimited">Whether the amount has no maximum.</param>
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

    /// <summary>Whether the player can own more than one of this item.</summary>
    public virtual bool IsConsumable() => TopAmount >= 2 || HasUnlimitedAmount;

    public void InitializeStoredData() => StoredData.Initialize();

    /// <summary>Returns the id of the saved variable that holds the item's state. The id is empty if the item names none.</summary>
    public Guid GetStoredDataSMVariableGUID() => NCurrency.Parse(StoredJsonSmVariableID);

    public string GetStoredDataSMVariableName() => StoredData.StoredJsonSmVariableName;

    /// <summary>
    /// Returns the definition of the saved variable that the item needs, so that a tool can compare it with the declared one.
    /// </summary>
    /// <param name="oldAmountVariable">Definition of the variable in which older saves hold the amount, or null.</param>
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
