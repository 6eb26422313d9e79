namespace Fernhallow;

/// <summary>The gems that resting visitors may give. The tree counts them, and has new ones after each of its own rests.</summary>
public sealed partial class VadoTreeBuilding
{
    public const int DEFAULT_REMAINING_RESTING_GEMS = 5;
    public const string REMAINING_RESTING_GEMS_COLLECTION_NAME = "Requests";
    public const string REMAINING_RESTING_GEMS_KEY = "RemainingRestingGems";

    /// <summary>There are new ones.</summary>
    public static event Action? OnVadoSessionReset;

    /// <summary>How many are left.</summary>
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
