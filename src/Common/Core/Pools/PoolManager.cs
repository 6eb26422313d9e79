namespace Fernhallow;

/// <summary>Definition of a pool: its name, the template of its objects, and how many of them are created in advance.</summary>
public sealed record PoolObject(string name, Template Prefab, int PreloadedItems = 1);

/// <summary>All pools by name. The manager survives scene loads.</summary>
public sealed class PoolManager : Singleton<PoolManager>
{
    public bool initialized { get; private set; }

    public List<PoolObject> m_PoolsPrefabs { get; init; } = [];

    public Dictionary<string, PrefabPool> Pools { get; } = [];

    public void Initialize()
    {
        if (Instance.Alive() && Instance != this)
        {
            Owner.Destroy();
            return;
        }
        Owner.KeepAcrossScenes();
        foreach (var pool in m_PoolsPrefabs) CreatePrefabPool(pool.Prefab, pool.PreloadedItems, pool.name);
        initialized = true;
    }

    /// <summary>Creates a pool. If a pool with this name exists already, nothing changes.</summary>
    public void CreatePrefabPool(Template template, int amount, string name)
    {
        if (string.IsNullOrEmpty(name))
        {
            Log.Info("The pool name is empty or null");
            return;
        }
        if (Pools.ContainsKey(name))
        {
            Log.Info("The pool name: " + name + " already exist");
            return;
        }
        var pool = new PrefabPool("Pool_" + name, template, amount);
        Pools.Add(name, pool);
        Owner.Children.Add(pool.GetPoolParent());
    }

    public PrefabPool GetPrefabPool(string key) =>
        Pools.GetValueOrDefault(key) ?? throw new KeyNotFoundException($"There is no pool \"{key}\".");

    public void CreatePrefabPoolInstances(string Key, int numInstances)
    {
        for (var i = 0; i < numInstances; i++) GetPrefabPool(Key).CreateNewInstance();
    }

    public void DespawnAllPools()
    {
        foreach (var pool in Pools.Values) pool.DespawnAll();
    }

    public void DestroyObjectsOfPools()
    {
        foreach (var pool in Pools.Values) pool.DeleteAllInternalObjects();
    }

    /// <summary>Initialises the pools, unless another component has done this already.</summary>
    protected override void OnCreated()
    {
        if (!initialized) Initialize();
    }
}
