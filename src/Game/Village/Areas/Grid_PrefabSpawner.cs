/*
 * Spawns pooled decoration while the component is enabled and gives it back when it is disabled.
 * GeneratePrefabs clears the earlier things, then gives each prefab its own run of consecutive
 * points and fills the beginning of that run. The list of spawned things is what DespawnAll works
 * from.
 */
namespace Fernhallow.Village;

/// <param name="spawnRatio">Which share of its own points it fills.</param>
public sealed record Grid_Prefab(string nameTemplate, Template template, float spawnRatio = 0.5f);

/// <summary>Dresses a part of the map with plants and stones on authored points. They only please the eye.</summary>
public sealed class Grid_PrefabSpawner : Component
{
    private readonly List<SceneObject> _spawnedList = [];

    /// <summary>Which share of the points is used.</summary>
    public float FillRatio { get; init; } = 0.5f;
    public IReadOnlyList<Grid_Prefab> Prefabs { get; init; } = [];
    public IReadOnlyList<Vector2> RandomPoints { get; init; } = [];

    public SceneObject SpawnedContainer
    {
        get
        {
            // Made at first use and kept when the things are despawned, so later rounds reuse it.
            if (field == null) Owner.Children.Add(field = new SceneObject("SpawnedContainer"));
            return field;
        }
        set;
    }

    public IReadOnlyList<SceneObject> SpawnedList => _spawnedList;

    public void GeneratePrefabs()
    {
        // Returns before DespawnAll, so things spawned earlier stay where they are.
        if (RandomPoints.Count == 0)
        {
            Log.Error("RandomPoints array is empty. Please generate random points first.");
            return;
        }
        DespawnAll();
        // With 40 points, a FillRatio of 0.5 and 3 prefabs, 20 / 3 gives runs of 6. At a
        // spawnRatio of 0.5 the prefabs fill points 0 to 2, 6 to 8 and 12 to 14. A spawnRatio
        // above 1 would reach into the next prefab's run.
        var perEntry = Prefabs.Count == 0 ? 0 : (int)(FillRatio * RandomPoints.Count) / Prefabs.Count;
        for (var i = 0; i < Prefabs.Count; i++)
        {
            var (_, template, ratio) = Prefabs[i];
            for (var at = i * perEntry; at < i * perEntry + (int)(ratio * perEntry); at++)
            {
                var thing = SimplePool.Spawn(template, RandomPoints[at], 0);
                thing.Name = template.Name;
                thing.SetParent(SpawnedContainer, keepWorld: true);
                thing.Transform.WorldDepth = RandomPoints[at].Y;
                _spawnedList.Add(thing);
            }
        }
    }

    public void DespawnAll()
    {
        foreach (var thing in _spawnedList)
        {
            // Something destroyed in the meantime is still in the list, and must not go back to
            // the pool.
            if (thing.Alive()) SimplePool.Despawn(thing);
        }
        _spawnedList.Clear();
    }

    protected override void OnEnabled() => GeneratePrefabs();

    protected override void OnDisabled() => DespawnAll();
}
