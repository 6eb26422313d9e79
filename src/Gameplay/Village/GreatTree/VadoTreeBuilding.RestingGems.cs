namespace Fernhallow;

/// <summary>Gems that resting neighbours can give. Their number is limited, and is reset after a cooldown of the great tree.</summary>
public sealed partial class VadoTreeBuilding
{
    public const int DEFAULT_REMAINING_RESTING_GEMS = 5;
    public const string REMAINING_RESTING_GEMS_COLLECTION_NAME = "Requests";
    public const string REMAINING_RESTING_GEMS_KEY = "RemainingRestingGems";

    /// <summary>Raised when the number of gems was reset.</summary>
    public static event Action? OnVadoSessionReset;

    /// <summary>Number of gems that resting neighbours can still give.</summary>
    public static int RemainingRestingGems
    {
        get => SaveManager.GetPersistentVariable(
            REMAINING_RESTING_GEMS_COLLECTION_NAME, REMAINING_RESTING_GEMS_KEY, DEFAULT_REMAINING_RESTING_GEMS);
        set => SaveManager.SetPersistentVariable(REMAINING_RESTING_GEMS_COLLECTION_NAME, REMAINING_RESTING_GEMS_KEY, value);
    }

    private void ResetSession()
    {
        if (State != VadoTreeStates.Ready || !CanMakeSessionReset) return;
        RemainingRestingGems = DEFAULT_REMAINING_RESTING_GEMS;
        OnVadoSessionReset.Raise();
        CanMakeSessionReset = false;
    }
}
