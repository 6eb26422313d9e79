namespace Fernhallow;

/// <summary>Returns a pooled effect to its pool after <see cref="despawnDelay"/> seconds.</summary>
public sealed class ParticlePoolBehavior : Component
{
    public string poolKey { get; set; } = "";

    public float despawnDelay { get; set; } = 3;

    protected override void OnEnabled() => Run(GoBack());

    private IEnumerator<Wait> GoBack()
    {
        yield return Wait.Seconds(despawnDelay);
        if (PoolManager.Instance.Pools.TryGetValue(poolKey, out var pool)) pool.Despawn(Owner);
    }
}
