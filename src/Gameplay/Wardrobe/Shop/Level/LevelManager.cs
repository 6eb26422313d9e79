namespace Fernhallow;

/// <summary>Saved: how far the player has got.</summary>
public sealed class LevelSaveData
{
    public int CurrentLevel;
    public int CurrentRequestsDone;

    public bool HasReachedRequestMilestone(int neededRequests) => CurrentRequestsDone >= neededRequests;
}

/// <summary>How many requests make a level.</summary>
public sealed class LevelManagerData : DataAsset
{
    public int NumberOfRequestToLevelUpBase { get; init; } = 10;
}

/// <summary>Keeps the player's level and offers the next one.</summary>
public sealed class LevelManager : Component
{
    private readonly SavedRecord<LevelSaveData> _LevelData = new("e5b3e495-874c-48d3-9c2e-fcbb867a65f3", static () => new());

    /// <summary>The next level can be had.</summary>
    public static event Action? OnTresholdReached;

    public static LevelManager Instance => Scenes.The<LevelManager>()!;

    public LevelManagerData _LevelManagerData { get; init; } = new();

    public LevelSaveData LevelData { get => _LevelData.Value; set => _LevelData.Value = value; }

    /// <summary>Offers the next level; the button for it appears.</summary>
    public void ReachTreshold() => OnTresholdReached.Raise();

    /// <summary>Nothing in the village depends on the level.</summary>
    public void LevelUp() => Log.Info("Level up");
}
