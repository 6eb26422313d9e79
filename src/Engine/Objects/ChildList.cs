using System.Collections;

namespace Fernhallow.Engine;

/// <summary>The living children of one object. In the UI their order is the order of drawing.</summary>
public sealed class ChildList(SceneObject owner) : IReadOnlyList<SceneObject>
{
    private readonly List<SceneObject> _items = [];

    public int Count => _items.Count;

    public SceneObject this[int index] => _items[index];

    /// <summary>Makes the object a child that keeps its local placement.</summary>
    public void Add(SceneObject child) => child.SetParent(owner, keepWorld: false);

    /// <summary>Adds several, which a template's author often has as a list.</summary>
    public void Add(IEnumerable<SceneObject> children)
    {
        foreach (var child in children) Add(child);
    }

    public int IndexOf(SceneObject child) => _items.IndexOf(child);

    internal void Insert(SceneObject child) => _items.Add(child);

    internal void Drop(SceneObject child) => _items.Remove(child);

    internal void Clear() => _items.Clear();

    internal void Move(SceneObject child, int index)
    {
        _items.Remove(child);
        _items.Insert(Math.Clamp(index, 0, _items.Count), child);
    }

    public List<SceneObject>.Enumerator GetEnumerator() => _items.GetEnumerator();

    IEnumerator<SceneObject> IEnumerable<SceneObject>.GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _items.GetEnumerator();
}
