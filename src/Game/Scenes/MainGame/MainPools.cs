namespace Fernhallow;

/// <summary>Everything in the village that is used again and again, by the keys under which it is asked for.</summary>
public static class MainPools
{
    private static readonly Dictionary<string, PoolObject> _all = new(StringComparer.Ordinal);

    internal static IEnumerable<PoolObject> All => _all.Values;

    /// <param name="ready">How many wait from the beginning.</param>
    public static void Add(string key, Func<SceneObject> compose, int ready = 0) =>
        _all[key] = new PoolObject(key, new Template("Pools/" + key, compose), ready);

    public static void Remove(string key) => _all.Remove(key);
}
