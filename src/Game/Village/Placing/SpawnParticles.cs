namespace Fernhallow.Village;

/// <summary>How large a cloud a part makes that appears.</summary>
public enum SpawnParticleType
{
    None,
    BasicNs,
    Basic,
    Big,
    ExtraBig,
    ExtraSmallNs,
    SmallNs,
}

/// <summary>How one part of a new building appears.</summary>
public readonly record struct BuildingElementSpawnConfig(Transform Transform, bool hasParticle, SpawnParticleType ParticleType, bool maintainScale = false, Vector2 scale = default);

/// <summary>The rhythm in which new buildings grow.</summary>
public sealed class ChainedSpawnBuildingAnimationConfig : DataAsset
{
    public const string FILE_NAME = "ChainedSpawnBuildingAnimationConfig";

    /// <summary>Which share of the parts has started after which share of the time.</summary>
    public Curve TotalAnimationCurve { get; init; } = Curve.Linear;
    public float TotalAnimationDuration { get; init; } = 1.5f;
    public Curve HorizontalSpawnAnimationCurve { get; init; } = Curve.Linear;
    public Curve VerticalSpawnAnimationCurve { get; init; } = Curve.Linear;

    /// <summary>Seconds in which one part grows.</summary>
    public float SpawnAnimationDuration { get; init; } = 0.7f;
    public bool SpawnAllParticles { get; init; } = true;

    internal static ChainedSpawnBuildingAnimationConfig Load() => Resources.Load<ChainedSpawnBuildingAnimationConfig>(FILE_NAME)!;
}
