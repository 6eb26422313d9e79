namespace Fernhallow;

/// <summary>Conditions under which a story scene is open.</summary>
public sealed class NSceneExclusions
{
    /// <summary>Speakers of whom at least one is always in the scene. They don't decide whether the scene is open.</summary>
    public List<ZeltCharacter> vipCharacters { get; init; } = [];
    public List<NActivityInventoryItem> requiredItems { get; init; } = [];
    public List<NActivitySMVariable> requiredSMVariables { get; init; } = [];
    public List<NActivitySMVariable> optionalSMVariables { get; init; } = [];
    public bool locked { get; init; }

    public bool IsUnlocked() => !locked && requiredItems.TrueForAll(static i => i.IsOwned)
        && requiredSMVariables.TrueForAll(static v => v.Validate()) && IsUnlockedByOptionalVariables();

    public bool IsUnlockedByOptionalVariables() => optionalSMVariables.Count == 0 || optionalSMVariables.Exists(static v => v.Validate());
}
