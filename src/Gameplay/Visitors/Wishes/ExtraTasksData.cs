namespace Fernhallow;

/// <summary>Small wishes of neighbours. The names are saved, and each one is also the name of a <see cref="CharacterState"/>.</summary>
public enum ExtraTaskType
{
    Photo = 0,
    Pet = 1,
}

/// <param name="Cooldown">Seconds until another neighbour can have the same wish.</param>
public sealed record ExtraTask(ExtraTaskType Type, float Cooldown);

/// <summary>Settings of the small wishes: their kinds, frequency and reward.</summary>
public sealed class ExtraTasksData : DataAsset
{
    public const string Path = "Visitors/ExtraTasksData";

    public IReadOnlyList<ExtraTask> ExtraTasks { get; init; } = [];
    public int NeededTimesToPet { get; init; }
    public int CoinsToGive { get; init; }
    public float ProbabilityToForExtraRequest { get; init; } = 0.5f;
    public int MinBuildingsForExtraRequest { get; init; } = 4;

    /// <summary>Cooldown in seconds between two small wishes of any kind.</summary>
    public int GeneralCooldownInSeconds { get; init; } = 60;

    /// <summary>Returns the cooldown in seconds, or 0 if there is no such wish.</summary>
    public float GetExtraTaskCooldownByType(ExtraTaskType type) => ExtraTasks.LastOrDefault(t => t.Type == type)?.Cooldown ?? 0;
}
