namespace Fernhallow;

/// <summary>
/// Lets pooled particles fly from a place in the world to a counter, at most six at a time. Each particle's own settings name the counter.
/// The game uses <see cref="ParticlesUIManager"/> for its coins.
/// </summary>
public sealed class ParticleManager : Component
{
    public const int MAX_PARTICLES = 6;

    private const string CanvasName = "ParticleCanvas";
    private const float Gap = 0.1f;

    public static ParticleManager? instance => Scenes.The<ParticleManager>();

    /// <param name="OnStart">Called for each particle when it starts.</param>
    /// <param name="OnFinish">Called for each particle when it has landed.</param>
    public void SpawnBunchOfUIParticles(int amount, string particleKey, Vector2 spawnPosition, Action? OnStart = null,
        Action? OnFinish = null, Sprite? particleSprite = null) =>
        Run(SpawnBunchOfUIParticlesCoroutine(amount, particleKey, spawnPosition, OnStart, OnFinish, particleSprite));

    /// <inheritdoc cref="SpawnBunchOfUIParticles"/>
    public IEnumerator<Wait> SpawnBunchOfUIParticlesCoroutine(int amount, string particleKey, Vector2 spawnPosition,
        Action? OnStart = null, Action? OnFinish = null, Sprite? particleSprite = null)
    {
        for (var i = Math.Min(amount, MAX_PARTICLES); i > 0; i--)
        {
            var particle = GenerateUIParticle(particleKey, spawnPosition).Get<ParticleUILegacy>()!;
            if (particleSprite != null) particle.SetSprite(particleSprite);
            particle.SetActions(OnStart, OnFinish);
            particle.OnStart -= OnStartParticle;
            particle.OnStart += OnStartParticle;
            particle.OnFinish -= OnFinishParticle;
            particle.OnFinish += OnFinishParticle;
            particle.InitParticle();
            yield return Wait.Seconds(Gap);
        }
    }

    private static void OnStartParticle(ParticleUILegacy particle, Action? action)
    {
        particle.OnStart -= OnStartParticle;
        action?.Invoke();
    }

    private static void OnFinishParticle(ParticleUILegacy particle, Action? action)
    {
        particle.OnFinish -= OnFinishParticle;
        action?.Invoke();
    }

    /// <summary>Spawns one particle in the world.</summary>
    public static SceneObject GenerateParticle(string particleKey, Vector2 position) =>
        PoolManager.Instance.GetPrefabPool(particleKey).Spawn(position);

    /// <summary>Spawns one particle on the screen, in front of a point in the world.</summary>
    /// <param name="duration">Seconds after which the particle returns to its pool. 0 to keep it.</param>
    public SceneObject GenerateUIParticle(string particleKey, Vector2 position, float duration = 0)
    {
        var canvas = Scenes.Find(CanvasName)?.Get<Canvas>() ?? Owner.Get<Canvas>() ?? Owner.Add<Canvas>();
        var made = PoolManager.Instance.GetPrefabPool(particleKey).Spawn(position);
        var particle = made.Get<ParticleUILegacy>();
        particle?.originalParent = made.Parent;
        made.SetParent(canvas.Owner, keepWorld: false);
        made.Transform.WorldPosition = UIPositionUtility.ReferencePointToWorldPointInCanvasRectangle(position, Camera.Main, canvas);
        if (duration > 0)
        {
            if (particle != null) particle.DespawnByTime(duration);
            else Log.Error("Particle: " + particleKey + " has no ParticleUI component");
        }
        return made;
    }
}
