using System.Collections;

namespace Fernhallow.Engine;

/// <summary>Children of a <see cref="SceneObject"/> that were not destroyed. UI elements are drawn in this order.</summary>
public sealed class ChildList(SceneObject owner) : IReadOnlyList<SceneObject>
{
    private readonly List<SceneObject> _items = [];

    public int Count => _items.Count;

    public SceneObject this[int index] => _items[index];

    /// <summary>
    /// Makes an object a child of this list's owner. Its position, angle and scale relative to the parent stay as they are.
    /// </summary>
    public void Add(SceneObject child) => child.SetParent(owner, keepWorld: false);

    /// <summary>Adds all children of a list, so that a collection initialiser may contain lists.</summary>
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
