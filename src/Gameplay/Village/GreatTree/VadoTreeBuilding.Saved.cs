namespace Fernhallow;

/// <summary>What the great tree remembers.</summary>
public sealed partial class VadoTreeBuilding
{
    // Each "Collection:name".
    public string isActiveSaveKey { get; init; } = "";
    public string totalClaimedTimesSaveKey { get; init; } = "";
    public string dailyClaimedSaveKey { get; init; } = "";
    public string canMakeSessionResetSaveKey { get; init; } = "";

    public bool IsActive
    {
        get => SaveManager.GetPersistentVariable(isActiveSaveKey, false);
        set => SaveManager.SetPersistentVariable(isActiveSaveKey, value);
    }

    public int TotalClaimedTimes
    {
        get => SaveManager.GetPersistentVariable(totalClaimedTimesSaveKey, 0);
        set => SaveManager.SetPersistentVariable(totalClaimedTimesSaveKey, value);
    }

    /// <summary>Claims since the tree was last left alone for long.</summary>
    public int DailyClaimed
    {
        get => SaveManager.GetPersistentVariable(dailyClaimedSaveKey, 0);
        set => SaveManager.SetPersistentVariable(dailyClaimedSaveKey, value);
    }

    /// <summary>Gems for resting are due at the next start that finds the tree ready.</summary>
    public bool CanMakeSessionReset
    {
        get => SaveManager.GetPersistentVariable(canMakeSessionResetSaveKey, false);
        set => SaveManager.SetPersistentVariable(canMakeSessionResetSaveKey, value);
    }
}
