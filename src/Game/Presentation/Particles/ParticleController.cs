namespace Fernhallow.Presentation;

/// <summary>The counters that particles know by themselves.</summary>
public enum eParticleTarget
{
    coins,
    gems,
    storeCoins,
    secondStoreCoins,
}

/// <summary>Sends any number of pictures to a counter, one after the other. It makes as many particles as fly at once.</summary>
public sealed class ParticleController : Component
{
    private readonly Queue<CurvedAnimation> currencyPool = [];

    public Template prefab { get; set; } = null!;

    /// <summary>Where particles live unless they are given another parent.</summary>
    public SceneObject CanvasRect { get; set; } = null!;

    /// <summary>In the order of <see cref="eParticleTarget"/>.</summary>
    public Transform[] ParticleTargets { get; set; } = [];

    public void SpawnParticle(Vector2 origin, Picture? iSprite, eParticleTarget target, Action? endCallBack = null) =>
        SpawnParticle(origin, iSprite, ParticleTargets[(int)target], endCallBack);

    /// <summary>Nothing flies while its place is hidden.</summary>
    public void SpawnParticle(Vector2 origin, Picture? iSprite, Transform target, Action? endCallBack = null, SceneObject? particleParent = null)
    {
        var parent = particleParent ?? CanvasRect;
        if (!parent.ActiveInScene) return;
        CurvedAnimation? particle = null;
        while (!particle.Alive() && currencyPool.TryDequeue(out particle)) { }
        if (!particle.Alive()) particle = CreateNewObject(parent);
        else particle.Owner.SetParent(parent, keepWorld: false);
        particle.endCall = endCallBack;
        particle.Play(origin, target.WorldPosition, iSprite);
    }

    public void SpawnBunch(int steps, Vector2 ImagePosition, Picture? iSprite, eParticleTarget Target, float delay = 0.1f,
        Action? endCallback = null, Action? intervalCallback = null, Action? spawnCallback = null) =>
        SpawnBunch(steps, ImagePosition, iSprite, ParticleTargets[(int)Target], delay, endCallback, intervalCallback, spawnCallback);

    /// <param name="endCallback">When the last one has landed.</param>
    /// <param name="intervalCallback">When any other one has landed.</param>
    /// <param name="spawnCallback">When any one sets off.</param>
    public void SpawnBunch(int steps, Vector2 ImagePosition, Picture? iSprite, Transform Target, float delay = 0.1f,
        Action? endCallback = null, Action? intervalCallback = null, Action? spawnCallback = null, SceneObject? parentRect = null)
    {
        Run(Bunch());

        IEnumerator<Wait> Bunch()
        {
            for (var i = 1; i <= steps; i++)
            {
                SpawnParticle(ImagePosition, iSprite, Target, i == steps ? endCallback : intervalCallback, parentRect);
                spawnCallback?.Invoke();
                yield return Wait.Seconds(delay);
            }
        }
    }

    private CurvedAnimation CreateNewObject(SceneObject parent)
    {
        var particle = prefab.Instantiate(parent).Get<CurvedAnimation>()!;
        particle.AnimationEnd += EnqueueParticle;
        return particle;
    }

    private void EnqueueParticle(CurvedAnimation lAnimation)
    {
        lAnimation.Owner.Active = false;
        currencyPool.Enqueue(lAnimation);
    }
}
