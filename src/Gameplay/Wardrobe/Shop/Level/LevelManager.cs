namespace Fernhallow;

/// <summary>Saved level of the player, with the number of completed requests.</summary>
public sealed class LevelSaveData
{
    public int CurrentLevel;
    public int CurrentRequestsDone;

    public bool HasReachedRequestMilestone(int neededRequests) => CurrentRequestsDone >= neededRequests;
}

/// <summary>Settings for the number of requests that the player has to complete for each level.</summary>
public sealed class LevelManagerData : DataAsset
{
    public int NumberOfRequestToLevelUpBase { get; init; } = 10;
}

/// <summary>Manages the player's level and offers the next one.</summary>
public sealed class LevelManager : Component
{
    private readonly SavedRecord<LevelSaveData> _LevelData = new("e5b3e495-874c-48d3-9c2e-fcbb867a65f3", static () => new());

    /// <summary>Raised when the player can reach the next level.</summary>
    public static event Action? OnTresholdReached;

    public static LevelManager Instance => Scenes.The<LevelManager>()!;

    public LevelManagerData _LevelManagerData { get; init; } = new();

    public LevelSaveData LevelData { get => _LevelData.Value; set => _LevelData.Value = value; }

    /// <summary>Offers the next level to the player, so that <see cref="LevelUpButton"/> appears.</summary>
    public void ReachTreshold() => OnTresholdReached.Raise();

    /// <summary>
    /// Called when the player takes the next level. It only writes to the log, because nothing in the village depends on the level.
    /// </summary>
    public void LevelUp() => Log.Info("Level up");
}
