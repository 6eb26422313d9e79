namespace Fernhallow;

/// <summary>Size of the dust cloud around a part of a building that appears.</summary>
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

/// <summary>Settings for one part of a new building: its dust cloud and its final size.</summary>
public readonly record struct BuildingElementSpawnConfig(
    Transform Transform, bool hasParticle, SpawnParticleType ParticleType, bool maintainScale = false, Vector2 scale = default);

/// <summary>Timing of the animation in which a new building grows.</summary>
public sealed class ChainedSpawnBuildingAnimationConfig : DataAsset
{
    public const string FILE_NAME = "ChainedSpawnBuildingAnimationConfig";

    /// <summary>
    /// Curve that starts the parts one after another. The input is the share of the total time that has passed. The result is the share of
    /// the parts that have started to grow.
    /// </summary>
    public Curve TotalAnimationCurve { get; init; } = Curve.Linear;
    public float TotalAnimationDuration { get; init; } = 1.5f;
    public Curve HorizontalSpawnAnimationCurve { get; init; } = Curve.Linear;
    public Curve VerticalSpawnAnimationCurve { get; init; } = Curve.Linear;

    /// <summary>Seconds in which one part grows.</summary>
    public float SpawnAnimationDuration { get; init; } = 0.7f;
    public bool SpawnAllParticles { get; init; } = true;

    /// <summary>Hides all parts, then starts them one after another.</summary>
    internal IEnumerator<Wait> Chain(IReadOnlyList<BuildingElementSpawnConfig> elements, Action<BuildingElementSpawnConfig> start)
    {
        foreach (var element in elements)
        {
            Tweens.Kill(element.Transform);
            element.Transform.Scale = Vector2.Zero;
        }
        var (began, next) = (Time.Seconds, 0);
        while (next < elements.Count)
        {
            var share = Math.Clamp(TotalAnimationCurve.Evaluate((float)(Time.Seconds - began) / TotalAnimationDuration), 0, 1);
            for (var target = (int)(elements.Count * share); next < target; next++) start(elements[next]);
            yield return Wait.Frame;
        }
    }

    /// <summary>Lets one part grow. Its width and its height follow different curves.</summary>
    internal void Grow(Transform part, Vector2 to, Action grown)
    {
        Tweens.To(part, () => part.Scale.X, x => part.Scale = part.Scale with { X = x }, to.X, SpawnAnimationDuration)
            .With(HorizontalSpawnAnimationCurve);
        Tweens.To(part, () => part.Scale.Y, y => part.Scale = part.Scale with { Y = y }, to.Y, SpawnAnimationDuration)
            .With(VerticalSpawnAnimationCurve).OnComplete(grown);
    }

    internal static ChainedSpawnBuildingAnimationConfig Load() => Resources.Load<ChainedSpawnBuildingAnimationConfig>(FILE_NAME)!;
}
