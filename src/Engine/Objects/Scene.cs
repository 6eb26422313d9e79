namespace Fernhallow.Engine;

/// <summary>Scene with a name and its root objects.</summary>
public sealed class Scene(string name)
{
    private readonly List<SceneObject> _roots = [];

    public string Name { get; } = name;

    public RootList Roots => new(_roots);

    /// <summary>Whether the scene was activated. Until then all its objects are inactive.</summary>
    public bool Awake { get; internal set; }

    internal void Insert(SceneObject root) => _roots.Add(root);

    internal void Drop(SceneObject root) => _roots.Remove(root);

    internal void Move(SceneObject root, int index)
    {
        _roots.Remove(root);
        _roots.Insert(Math.Clamp(index, 0, _roots.Count), root);
    }

    internal SceneObject[] Snapshot() => [.. _roots];
}

/// <summary>Read-only list of a scene's root objects.</summary>
public readonly struct RootList(List<SceneObject> items)
{
    public int IndexOf(SceneObject root) => items.IndexOf(root);

    public List<SceneObject>.Enumerator GetEnumerator() => items.GetEnumerator();
}
