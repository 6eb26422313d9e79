namespace Fernhallow;

/// <summary>The small wishes. Their names are saved, and are also those of a <see cref="CharacterState"/>.</summary>
public enum ExtraTaskType
{
    Photo = 0,
    Pet = 1,
}

/// <param name="Cooldown">Seconds until somebody else may have the same wish.</param>
public sealed record ExtraTask(ExtraTaskType Type, float Cooldown);

/// <summary>Which small wishes there are, how often, and what they give.</summary>
public sealed class ExtraTasksData : DataAsset
{
    public const string Path = "Visitors/ExtraTasksData";

    public IReadOnlyList<ExtraTask> ExtraTasks { get; init; } = [];
    public int NeededTimesToPet { get; init; }
    public int CoinsToGive { get; init; }
    public float ProbabilityToForExtraRequest { get; init; } = 0.5f;
    public int MinBuildingsForExtraRequest { get; init; } = 4;

    /// <summary>Pause between two wishes of any kind.</summary>
    public int GeneralCooldownInSeconds { get; init; } = 60;

    /// <summary>That of the last entry of this kind.</summary>
    public float GetExtraTaskCooldownByType(ExtraTaskType type) => ExtraTasks.LastOrDefault(t => t.Type == type)?.Cooldown ?? 0;
}
