/*
 * Grows a placed building part by part, then tells subscribers its id. StartChainedSpawnAnimation
 * finds the building at the object's coordinates and stores it in CurrentBuilding, which blocks a
 * second growth and keeps the Modal state on. Chain lets Config start the parts one after another
 * through Grow. When a part has its full size, Settle waits, returns its dust cloud and uses the
 * shared HasFinishedAnimation and CurrentBuilding to decide whether to report the building or
 * release it.
 */
namespace Fernhallow;

/// <summary>
/// Lets a new building grow part by part, and reports when the building is complete. Only one building can grow at a time.
/// </summary>
public sealed class SpawnBuildingParticlesManager : Component
{
    /// <summary>
    /// With the default config and four parts, the first part starts after about 0.375 s and
    /// settles 0.7 + 1.5 s later, at about 2.6 s. The last part has its full size at about 2.2 s,
    /// so the report comes after all have grown.
    /// </summary>
    private const float SecondsAfterGrowth = 1.5f;

    private IReadOnlyList<BuildingElementSpawnConfig> spawnElements = [];
    private bool _isTest;

    public static SpawnBuildingParticlesManager Instance => Scenes.The<SpawnBuildingParticlesManager>()!;

    /// <summary>Raised with the id of a building when it has finished growing, or when its growth can't be shown.</summary>
    public event Action<string>? OnFinishedAnimation;

    public BuildingObject? CurrentBuilding { get; set; }
    public bool HasFinishedAnimation { get; private set; }

    public ChainedSpawnBuildingAnimationConfig Config { get => field ??= ChainedSpawnBuildingAnimationConfig.Load(); init; } = null!;

    public MainSceneController? MainSceneController => MainSceneController.Instance;

    /// <summary>
    /// The name of the enum member becomes part of the key: Big gives
    /// BuildingElementSpawnBigParticle. Puff looks up the pool by this exact text.
    /// </summary>
    public static string GetPoolKey(SpawnParticleType type) => type switch
    {
        SpawnParticleType.BasicNs or SpawnParticleType.Basic or SpawnParticleType.Big
            or SpawnParticleType.ExtraBig or SpawnParticleType.ExtraSmallNs or SpawnParticleType.SmallNs
                => $"BuildingElementSpawn{type}Particle",
        _ => "NoneParticle".SetColor("#FF2C95"),
    };

    public void StartChainedSpawnAnimation(PlaceableObject? placeableObject, bool isTest)
    {
        if (placeableObject == null)
        {
            Log.Error("PlaceableObject is null");
            return;
        }
        var id = placeableObject.MySaveData.DataId;
        Log.Info(id.SetColor("#FF2C95"));
        if (CurrentBuilding.Alive())
        {
            Log.Error("Current building already exist in SpawnBuildingParticlesManager = " + CurrentBuilding.MySaveData.DataId);
            OnFinishedAnimation.Raise(id); // subscribers wait for this event, even if the growth of the building can't be shown
            return;
        }
        BuildingObject? building = null;
        if (MainSceneController?.GetPlacedBuildingByCoords(placeableObject.SavedCoord, out building) != true)
        {
            Log.Error("Building not found SpawnBuildingParticlesManager");
            OnFinishedAnimation.Raise(id);
            return;
        }
        CurrentBuilding = building;
        spawnElements = building!.BuildingElementSpawnConfigs;
        _isTest = isTest;
        HasFinishedAnimation = false;
        Run(Chain(building));
    }

    protected override void OnCreated() => GameStates.EnterWhile(GameState.Modal, this, () => CurrentBuilding.Alive());

    private IEnumerator<Wait> Chain(BuildingObject building)
    {
        var elements = spawnElements;
        if (elements.Count == 0)
        {
            Finish(building);
            CurrentBuilding = null;
            yield break;
        }
        yield return Wait.For(Config.Chain(elements, element => Grow(building, element)));
    }

    private void Grow(BuildingObject building, BuildingElementSpawnConfig element)
    {
        var cloud = element.hasParticle && Config.SpawnAllParticles ? Puff(element) : null;
        // An element with maintainScale must also set scale, because its default is zero and the
        // part would stay invisible.
        var scale = element.maintainScale ? element.scale : Vector2.One;
        Config.Grow(element.Transform, scale, () => Run(Settle(building, cloud)));
    }

    private static (PrefabPool Pool, SceneObject Cloud)? Puff(BuildingElementSpawnConfig element)
    {
        var key = GetPoolKey(element.ParticleType);
        if (!PoolManager.Instance.Pools.TryGetValue(key, out var pool))
        {
            Log.Error("Pool with key " + key + " does not exist");
            // Only the cloud is lost: Grow passes the null on and the part still grows.
            return null;
        }
        var cloud = pool.Spawn(element.Transform.WorldPosition);
        cloud.Get<ParticleEmitter>()?.Play();
        return (pool, cloud);
    }

    private IEnumerator<Wait> Settle(BuildingObject building, (PrefabPool Pool, SceneObject Cloud)? cloud)
    {
        yield return Wait.Seconds(SecondsAfterGrowth);
        // Comes before the check below, so that parts which settle after CurrentBuilding was reset
        // return their clouds too.
        cloud?.Pool.Despawn(cloud.Value.Cloud);
        if (CurrentBuilding != building) yield break;
        // The first part that has finished growing calls Finish. The second part resets CurrentBuilding. If there is only one part, it does
        // both.
        var isOver = _isTest || HasFinishedAnimation || spawnElements.Count == 1;
        // isOver is worked out before Finish sets HasFinishedAnimation. Read afterwards, it would
        // let the first of several parts release the building.
        if (!_isTest && !HasFinishedAnimation) Finish(building);
        if (isOver) CurrentBuilding = null;
    }

    private void Finish(BuildingObject building)
    {
        // Set before the event, so that subscribers already read true. The callers reset
        // CurrentBuilding only after the subscribers have run.
        HasFinishedAnimation = true;
        OnFinishedAnimation.Raise(building.MySaveData.DataId);
    }
}
