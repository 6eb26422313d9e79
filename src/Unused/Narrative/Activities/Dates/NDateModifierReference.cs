namespace Fernhallow;

/// <summary>Dates that are either stored in this object or taken from a shared preset.</summary>
public sealed class NDateModifierReference
{
    public NDateModifierReferenceMode mode { get; set; }
    public NDateModifier modifierInstance { get; set; } = new();
    public NDateModifierPreset? modifierPreset { get; set; }
    public bool extraConditions { get; set; }
    public NDateConditions conditions { get; set; } = new();

    private bool IsShared => mode == NDateModifierReferenceMode.Preset;
    private NDateModifier InUse => IsShared ? modifierPreset?.dateModifier ?? new NDateModifier() : modifierInstance;

    public bool TimeInRange(DateTime dateTime) => InUse.TimeInRange(dateTime);

    public void SetModifierGroups(List<NDateModifierGroup> groups) => InUse.SetGroups(groups);

    public void SetModifierInstance(NDateModifier instance) => modifierInstance = instance;

    public bool CompareCondition(string condition, object value) => conditions.CompareValue(condition, value);

    public List<ObjectCondition>? GetConditions() => conditions.GetConditions();

    /// <summary>
    /// The next end date of <see cref="modifierInstance"/>. If the dates come from a preset, <see cref="DateTime.MaxValue"/>.
    /// </summary>
    public DateTime FindNearestEndDate() => IsShared ? DateTime.MaxValue : modifierInstance.FindNearestEndDate();

    public DateTime FindLatestEndDate() => IsShared ? DateTime.MinValue : modifierInstance.FindLatestEndDate();

    public DateTime FindStartDate() => IsShared ? DateTime.MinValue : modifierInstance.GetStartDate();
}
