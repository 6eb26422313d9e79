/*
 * Registers pools in a static table with case-sensitive keys, where they stay until removed or
 * replaced.
 */
namespace Fernhallow;

/// <summary>Object pools of the village, by their keys.</summary>
public static class MainPools
{
    private static readonly Dictionary<string, PoolObject> _all = new(StringComparer.Ordinal);

    internal static IEnumerable<PoolObject> All => _all.Values;

    /// <summary>
    /// Adding an existing key replaces its pool.
    /// </summary>
    public static void Add(string key, Func<SceneObject> compose) =>
        _all[key] = new PoolObject(key, new Template("Pools/" + key, compose), 0);

    public static void Remove(string key) => _all.Remove(key);
}
