/*
 * Supplies the hooks that PoolBase calls while it moves copies between InUse and Available. Spawn
 * takes a living parked copy or calls CreateInstance, and then activates it; Despawn parks and
 * deactivates it. New copies are created under one parent object, which PoolManager adds to its
 * own children.
 */
namespace Fernhallow;

/// <summary>A pool of copies of one template. Unused copies are inactive.</summary>
public sealed class PrefabPool : PoolBase<SceneObject>
{
    private readonly Template _template;
    private readonly SceneObject _parent;

    public PrefabPool(string name, Template Prefab, int amount)
    {
        _parent = new SceneObject(name);
        _template = Prefab;
        CreatePoolBase(amount);
    }

    public Template GetPrefab() => _template;

    public SceneObject GetPoolParent() => _parent;

    public SceneObject Spawn(Vector2 pos, float rot = 0)
    {
        var clone = Spawn();
        clone.Transform.WorldPosition = pos;
        clone.Transform.WorldAngle = rot;
        return clone;
    }

    public override SceneObject CreateInstance() => _template.Instantiate(_parent, made =>
    {
        made.Active = false;
        // The new copy isn't in either list yet: with two in use and one parked, its suffix is
        // "_3".
        made.Name += "_" + (InUse.Count + Available.Count);
    });

    /// <summary>Creates a copy in advance.</summary>
    public void CreateNewInstance()
    {
        var clone = CreateInstance();
        Available.Add(clone);
        OnDespawned(clone);
    }

    public override void OnSpawned(SceneObject clone) => clone.Active = true;

    public override void OnDespawned(SceneObject clone) => clone.Active = false;

    public override void DeleteAllInternalObjects()
    {
        // Copies in use are destroyed too. ToArray keeps the loop valid if destroying a copy
        // changes the lists.
        foreach (var clone in InUse.Concat(Available).ToArray()) clone.Destroy();
        InUse.Clear();
        Available.Clear();
    }

    private protected override bool IsUsable(SceneObject clone) => clone.Alive();
}
