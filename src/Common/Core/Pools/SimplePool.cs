namespace Fernhallow;

/// <summary>Pools of copies of templates. The pool of a template is created when the template is first used.</summary>
public static class SimplePool
{
    private static readonly Dictionary<Template, Pool> _pools = [];
    private static readonly ResetAtRestart _reset = new(_pools.Clear);

    public static SceneObject Spawn(Template prefab, Vector2 position, float rotation, SceneObject? parent = null)
    {
        if (!_pools.TryGetValue(prefab, out var pool)) _pools[prefab] = pool = new Pool(prefab);
        return pool.Spawn(position, rotation, parent);
    }

    /// <summary>Returns an object to its pool. An object that comes from no pool is destroyed.</summary>
    public static void Despawn(SceneObject obj)
    {
        if (obj.Get<PoolMember>() is { } member)
        {
            member.myPool!.Despawn(obj);
            return;
        }
        Log.Info("Object '" + obj.Name + "' wasn't spawned from a pool. Destroying it instead.");
        obj.Destroy();
    }

    internal sealed class Pool(Template prefab)
    {
        private readonly Stack<SceneObject> _inactive = new(3);
        private int _nextId = 1;

        internal SceneObject Spawn(Vector2 position, float rotation, SceneObject? parent)
        {
            while (_inactive.TryPop(out var parked))
            {
                if (!parked.Alive()) continue; // this copy was destroyed together with its scene
                Place(parked, position, rotation);
                parked.Active = true;
                return parked;
            }
            return prefab.Instantiate(position, rotation, parent, made =>
            {
                made.Name = $"{prefab.Name} ({_nextId++})";
                made.Components.Add(new PoolMember { myPool = this });
            });
        }

        internal void Despawn(SceneObject obj)
        {
            obj.Active = false;
            if (!_inactive.Contains(obj)) _inactive.Push(obj);
        }

        private static void Place(SceneObject obj, Vector2 position, float rotation)
        {
            obj.Transform.WorldPosition = position;
            obj.Transform.WorldAngle = rotation;
        }
    }
}
