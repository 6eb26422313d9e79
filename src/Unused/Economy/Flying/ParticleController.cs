namespace Fernhallow;

/// <summary>Counters to which particles can fly.</summary>
public enum eParticleTarget
{
    coins,
    gems,
    storeCoins,
    secondStoreCoins,
}

/// <summary>Lets any number of sprites fly to a counter, one after the other. Particles are reused after their flight.</summary>
public sealed class ParticleController : Component
{
    public static readonly string DefaultLayerName = SortingLayers.Default;

    private const int Order = 600; // in front of all windows

    /// <summary>Keys of the counters to which particles fly, in the order of <see cref="eParticleTarget"/>.</summary>
    private static readonly string[] _counters =
    [
        ParticleUIKeys.INGAME_COINS_TARGET_SPOT_KEY, ParticleUIKeys.INGAME_GEMS_TARGET_SPOT_KEY,
        ParticleUIKeys.BUILDING_STORE_TARGET_COINS_SPOT_KEY, ParticleUIKeys.GEM_STORE_TARGET_COINS_SPOT_KEY,
    ];

    private readonly Queue<CurvedAnimation> currencyPool = [];

    public Template prefab { get; set; } = null!;

    /// <summary>Parent of the particles, unless a call names another one.</summary>
    public SceneObject CanvasRect { get => field ?? Owner; set; } = null!;

    /// <summary>
    /// The counters in the order of <see cref="eParticleTarget"/>. If the list is empty, the counters of the village are used.
    /// </summary>
    public Transform[] ParticleTargets { get; set; } = [];

    /// <summary>Composes a controller over the village. Its particles show a coin, unless a flight has another sprite.</summary>
    internal static SceneObject Compose()
    {
        var particle = new Template("Particles/Curved", static () => new SceneObject("Curved")
        {
            Rect = RectLayout.Center(64, 64),
            Components =
            {
                new Canvas { Order = Order },
                new Image { Sprite = Sprites.Get("icon-coin"), KeepAspect = true, TakesTouches = false },
                new CurvedAnimation(),
            },
        });
        return Ui.Canvas("Curved flights", Order).With(new ParticleController { prefab = particle });
    }

    public void SpawnParticle(Vector2 origin, Sprite? iSprite, eParticleTarget target, Action? endCallBack = null) =>
        SpawnParticle(origin, iSprite, ParticleTargets[(int)target], endCallBack);

    /// <summary>Starts one particle. Nothing happens while its parent is hidden.</summary>
    public void SpawnParticle(Vector2 origin, Sprite? iSprite, Transform target, Action? endCallBack = null,
        SceneObject? particleParent = null) =>
        Spawn(origin, iSprite, target, endCallBack, particleParent, null);

    public void SpawnParticleOnLayer(Vector2 origin, Sprite? iSprite, eParticleTarget target, Action? endCallBack = null,
        bool customLayer = false, string customLayerName = "") =>
        SpawnParticleOnLayer(origin, iSprite, ParticleTargets[(int)target], endCallBack, customLayer, customLayerName);

    /// <param name="customLayer">Whether to use the given sorting layer instead of the default one.</param>
    public void SpawnParticleOnLayer(Vector2 origin, Sprite? iSprite, Transform target, Action? endCallBack = null,
        bool customLayer = false, string customLayerName = "") =>
        Spawn(origin, iSprite, target, endCallBack, null, customLayer ? customLayerName : DefaultLayerName);

    public void SpawnBunch(int steps, Vector2 ImagePosition, Sprite? iSprite, eParticleTarget Target, float delay = 0.1f,
        Action? endCallback = null, Action? intervalCallback = null, Action? spawnCallback = null) =>
        SpawnBunch(steps, ImagePosition, iSprite, ParticleTargets[(int)Target], delay, endCallback, intervalCallback, spawnCallback);

    /// <param name="endCallback">Called when the last particle has landed.</param>
    /// <param name="intervalCallback">Called when any other particle has landed.</param>
    /// <param name="spawnCallback">Called when a particle starts.</param>
    public void SpawnBunch(int steps, Vector2 ImagePosition, Sprite? iSprite, Transform Target, float delay = 0.1f,
        Action? endCallback = null, Action? intervalCallback = null, Action? spawnCallback = null) =>
        Run(Bunch(steps, delay, last => SpawnParticle(ImagePosition, iSprite, Target, last ? endCallback : intervalCallback),
            spawnCallback));

    /// <inheritdoc cref="SpawnBunch(int, Vector2, Sprite?, Transform, float, Action?, Action?, Action?)"/>
    public void SpawnBunchOnRect(int steps, Vector2 ImagePosition, Sprite? iSprite, Transform Target, SceneObject parentRect,
        float delay = 0.1f,
        Action? endCallback = null, Action? intervalCallback = null, Action? spawnCallback = null) =>
        Run(Bunch(steps, delay, last => SpawnParticle(ImagePosition, iSprite, Target, last ? endCallback : intervalCallback, parentRect),
            spawnCallback));

    public void TrySpawnBunchOnLayer(int steps, Vector2 ImagePosition, Sprite? iSprite, eParticleTarget Target, bool customLayer,
        string customLayerName, float delay = 0.1f,
        Action? endCallback = null, Action? intervalCallback = null, Action? spawnCallback = null) =>
        TrySpawnBunchOnLayer(steps, ImagePosition, iSprite, ParticleTargets[(int)Target], customLayer, customLayerName, delay,
            endCallback, intervalCallback, spawnCallback);

    /// <inheritdoc cref="SpawnBunch(int, Vector2, Sprite?, Transform, float, Action?, Action?, Action?)"/>
    public void TrySpawnBunchOnLayer(int steps, Vector2 ImagePosition, Sprite? iSprite, Transform Target, bool customLayer,
        string customLayerName, float delay = 0.1f,
        Action? endCallback = null, Action? intervalCallback = null, Action? spawnCallback = null) =>
        Run(Bunch(steps, delay,
            last => SpawnParticleOnLayer(ImagePosition, iSprite, Target, last ? endCallback : intervalCallback, customLayer,
                customLayerName), spawnCallback));

    /// <summary>Converts the position of an object in the world to the particles' canvas, so that a flight can start there.</summary>
    public Vector2 transformWorldToCanvas(SceneObject WorldObject) =>
        UIPositionUtility.ReferencePointToWorldPointInCanvasRectangle(WorldObject.Transform.WorldPosition, Camera.Main,
            CanvasRect.GetAbove<Canvas>()!);

    protected override void OnStarted()
    {
        if (ParticleTargets.Length == 0)
            ParticleTargets = [.. _counters.Select(static id => ParticleUISpot.GetSpotById(id).Owner.Transform)];
    }

    private static IEnumerator<Wait> Bunch(int steps, float delay, Action<bool> spawn, Action? spawned)
    {
        for (var i = 1; i <= steps; i++)
        {
            spawn(i == steps);
            spawned?.Invoke();
            yield return Wait.Seconds(delay);
        }
    }

    private void Spawn(Vector2 origin, Sprite? sprite, Transform target, Action? landed, SceneObject? under, string? layer)
    {
        var parent = under ?? CanvasRect;
        if (!parent.ActiveInScene) return;
        CurvedAnimation? particle = null;
        while (!particle.Alive() && currencyPool.TryDequeue(out particle)) { }
        if (!particle.Alive()) particle = CreateNewObject(parent);
        else particle.Owner.SetParent(parent, keepWorld: false);
        particle.endCall = landed;
        particle.PlayOnLayer(origin, target.WorldPosition, sprite, layer != null, layer ?? "");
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
