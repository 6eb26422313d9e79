namespace Fernhallow;

/// <summary>Saved variables of the great tree.</summary>
public sealed partial class VadoTreeBuilding
{
    // Keys of the saved variables, each as "Collection:name".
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

    /// <summary>How often the player has claimed the tree's coins since the last long pause, see <see cref="TreeCooldown"/>.</summary>
    public int DailyClaimed
    {
        get => SaveManager.GetPersistentVariable(dailyClaimedSaveKey, 0);
        set => SaveManager.SetPersistentVariable(dailyClaimedSaveKey, value);
    }

    /// <summary>
    /// Whether the number of gems for resting neighbours must be reset. This happens when the game starts and the tree is ready.
    /// </summary>
    public bool CanMakeSessionReset
    {
        get => SaveManager.GetPersistentVariable(canMakeSessionResetSaveKey, false);
        set => SaveManager.SetPersistentVariable(canMakeSessionResetSaveKey, value);
    }
}
