namespace Fernhallow;

/// <summary>A pool of objects that are used again, instead of being created anew each time.</summary>
public class PoolBase<T> where T : class
{
    private readonly Lock _gate = new();

    private protected List<T> InUse { get; } = [];
    private protected List<T> Available { get; } = [];

    public int Size { get; private set; }

    public void CreatePoolBase(int Amount)
    {
        InUse.Clear();
        Available.Clear();
        Size = Amount;
    }

    /// <summary>Returns the object that has been unused for the longest time, or a new one.</summary>
    public T Spawn()
    {
        lock (_gate)
        {
            T? clone = null;
            while (clone == null && Available.Count > 0)
            {
                if (IsUsable(Available[0])) clone = Available[0];
                Available.RemoveAt(0);
            }
            clone ??= CreateInstance()!;
            InUse.Add(clone);
            OnSpawned(clone);
            return clone;
        }
    }

    /// <summary>Returns an object to the pool. Objects that don't come from this pool are ignored.</summary>
    public void Despawn(T? instance)
    {
        if (instance == null) return;
        lock (_gate)
        {
            if (!InUse.Remove(instance)) return;
            if (!IsUsable(instance)) return;
            Available.Add(instance);
            OnDespawned(instance);
        }
    }

    public void DespawnAll()
    {
        lock (_gate)
        {
            foreach (var clone in InUse.ToArray())
            {
                if (!IsUsable(clone)) continue;
                Available.Add(clone);
                OnDespawned(clone);
            }
            InUse.Clear();
        }
    }

    public virtual void DeleteAllInternalObjects() { }

    public virtual T? CreateInstance() => null;

    public virtual void OnSpawned(T clone) { }

    public virtual void OnDespawned(T clone) { }

    /// <summary>Whether an unused object can be used again. False if it was destroyed in the meantime.</summary>
    private protected virtual bool IsUsable(T clone) => true;
}
