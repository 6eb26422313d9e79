namespace Fernhallow;

/// <summary>Lets the parts of its own object grow one after another, whatever else is growing. Started by a control or an
/// animation.</summary>
public sealed class ChainedSpawnBuildingAnimation : Component
{
    private const float SecondsAfterGrowth = 1;

    /// <summary>After each part.</summary>
    public event Action? OnFinishedAnimation;

    public IReadOnlyList<BuildingElementSpawnConfig> _buildingElementsConfig { get; init; } = [];

    public ChainedSpawnBuildingAnimationConfig _config { get => field ??= ChainedSpawnBuildingAnimationConfig.Load(); init; } = null!;

    public void StartChainedSpawnAnimation() =>
        Run(_config.Chain(_buildingElementsConfig, element => _config.Grow(element.Transform, Vector2.One, () => Run(Settle()))));

    private IEnumerator<Wait> Settle()
    {
        yield return Wait.Seconds(SecondsAfterGrowth);
        OnFinishedAnimation.Raise();
    }
}
