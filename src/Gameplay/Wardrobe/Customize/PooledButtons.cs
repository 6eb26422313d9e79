namespace Fernhallow;

/// <summary>Takes buttons for the lists of the wardrobe from object pools, and returns them.</summary>
internal static class PooledButtons
{
    internal static T Take<T>(string pool, SceneObject container) where T : Component
    {
        var made = PoolManager.Instance.GetPrefabPool(pool).Spawn();
        made.SetParent(container, keepWorld: false);
        made.Transform.Depth = 0;
        made.Transform.Scale = Vector2.One;
        return made.Get<T>()!;
    }

    /// <summary>Returns an object to its pool. If it stayed in the list, it would be destroyed together with the village.</summary>
    internal static void Return(string pool, Component button) => Return(pool, button.Owner);

    /// <inheritdoc cref="Return(string, Component)"/>
    internal static void Return(string key, SceneObject sceneObject)
    {
        if (PoolManager.Instance.OrNull()?.Pools.GetValueOrDefault(key) is not { } pool) return;
        pool.Despawn(sceneObject);
        sceneObject.SetParent(pool.GetPoolParent(), keepWorld: false);
    }
}
