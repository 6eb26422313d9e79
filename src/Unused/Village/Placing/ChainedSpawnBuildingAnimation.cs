namespace Fernhallow;

/// <summary>
/// Lets the parts of an object grow one after another. A button or an animation starts it. Other objects can grow at the same time.
/// </summary>
public sealed class ChainedSpawnBuildingAnimation : Component
{
    private const float SecondsAfterGrowth = 1;

    /// <summary>Raised each time a part has finished growing.</summary>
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
