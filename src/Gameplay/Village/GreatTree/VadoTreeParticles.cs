namespace Fernhallow;

/// <summary>Cloud of sparks around the great tree when it wakes for the first time.</summary>
public sealed class VadoTreeParticles : Component
{
    private const float SecondsOfSparks = 2.6f;

    /// <summary>Raised when the last spark has disappeared.</summary>
    public event Action? OnFinishedAnimation;

    public void StartParticles() => Run(Sparkle());

    private IEnumerator<Wait> Sparkle()
    {
        var pool = PoolManager.Instance.GetPrefabPool(SpawnBuildingParticlesManager.GetPoolKey(SpawnParticleType.ExtraBig));
        var cloud = pool.Spawn(Owner.Transform.WorldPosition);
        cloud.Get<ParticleEmitter>()?.Play();
        yield return Wait.Seconds(SecondsOfSparks);
        pool.Despawn(cloud);
        OnFinishedAnimation.Raise();
    }
}
