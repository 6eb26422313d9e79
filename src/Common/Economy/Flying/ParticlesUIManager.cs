namespace Fernhallow;

/// <summary>Lets rewards fly over the screen, with at most six particles for each reward.</summary>
public sealed class ParticlesUIManager : Component
{
    public const int MAX_SPAWNABLE_PARTICLES = 6;

    public static ParticlesUIManager? instance => Scenes.The<ParticlesUIManager>();

    /// <summary>Templates of the particles by key.</summary>
    public Dictionary<string, Template> prefabsDictionary { get; init; } = [];

    public Canvas myCanvas => field ??= Owner.GetBelow<Canvas>(includeInactive: true)[0];

    /// <summary>Course of the flight over time. Coins and gems start slowly and reach their counter at high speed.</summary>
    public Curve _coinsAnimationCurve { get; set; } = new(new Curve.Key(0, 0, 0.6f, 0.6f), new Curve.Key(0.45f, 0.32f, 0.5f, 0.5f),
        new Curve.Key(1, 1, 2.2f, 0));
    public Curve _gemsAnimationCurve { get; set; } = new(new Curve.Key(0, 0, 0.6f, 0.6f), new Curve.Key(0.5f, 0.3f, 0.45f, 0.45f),
        new Curve.Key(1, 1, 2.4f, 0));

    public ParticleConfig DefaultConfig => new(myCanvas);

    public ParticleConfig CoinsConfig => Smooth(_coinsAnimationCurve, new Vector2(60, 120), 0);

    /// <summary>Flight of coins that start at a button. The path is less curved than that of <see cref="CoinsConfig"/>.</summary>
    public ParticleConfig CoinsUIConfig => Smooth(_coinsAnimationCurve, new Vector2(40, 50), 0);

    public ParticleConfig GemsConfig => Smooth(_gemsAnimationCurve, new Vector2(60, 140), 0.35f);

    /// <param name="OnStart">Called with each particle when its flight begins.</param>
    /// <param name="OnFinish">Called with each particle after it has landed.</param>
    public void SpawnParticles(string key, int amountParticles, ParticleConfig config, Action<SceneObject>? OnStart = null,
        Action<SceneObject>? OnFinish = null)
    {
        if (prefabsDictionary.TryGetValue(key, out var prefab)) SpawnParticles(prefab, amountParticles, config, OnStart, OnFinish);
        else Log.Error($"There is no particle \"{key}\".");
    }

    public void SpawnParticles(Template prefab, int amountParticles, ParticleConfig config, Action<SceneObject>? OnStart = null,
        Action<SceneObject>? OnFinish = null) =>
        Run(Spawn(prefab, Math.Min(amountParticles, MAX_SPAWNABLE_PARTICLES), config, OnStart, OnFinish));

    public void OnStartParticle(ParticleUI particle, Action<SceneObject>? action)
    {
        particle.OnStart -= OnStartParticle;
        action?.Invoke(particle.Owner);
    }

    public void OnFinishParticle(ParticleUI particle, Action<SceneObject>? action)
    {
        particle.OnFinish -= OnFinishParticle;
        action?.Invoke(particle.Owner);
    }

    private ParticleConfig Smooth(Curve curve, Vector2 curvature, float fromScale) => new(myCanvas)
    {
        AnimationType = ParticleAnimationType.SmoothExpandToTarget,
        AnimationTime = 1.25f,
        AnimationCurve = curve,
        SpawnRatioRange = new Vector2(0.01f, 0.07f),
        SpawnRadioRange = curvature,
        FromScale = fromScale,
        ToScale = 1,
        DurationScaleAnim = 0.3f,
    };

    private IEnumerator<Wait> Spawn(Template prefab, int amount, ParticleConfig config, Action<SceneObject>? onStart,
        Action<SceneObject>? onFinish)
    {
        for (var i = 0; i < amount; i++)
        {
            var particle = SimplePool.Spawn(prefab, config.SpawnPoint, 0, myCanvas.Owner).Get<ParticleUI>()!;
            particle.Init(myCanvas, config);
            particle.SetActions(onStart, onFinish);
            // A reused particle may still have the handlers of its last flight, so they are removed first.
            particle.OnStart -= OnStartParticle;
            particle.OnStart += OnStartParticle;
            particle.OnFinish -= OnFinishParticle;
            particle.OnFinish += OnFinishParticle;
            particle.StartAnimation();
            yield return Wait.Seconds(Dice.Float(config.SpawnRatioRange.X, config.SpawnRatioRange.Y));
        }
    }
}
