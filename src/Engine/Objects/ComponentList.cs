/*
 * Stores the components of one object. Add attaches a component and, on an active object, wakes it
 * at once through LifeCycle; Drop takes it out after its last hooks.
 */
using System.Collections;

namespace Fernhallow.Engine;

/// <summary>Components of a <see cref="SceneObject"/>, in the order in which they were added.</summary>
public sealed class ComponentList(SceneObject owner) : IReadOnlyList<Component>
{
    private readonly List<Component> _items = [];

    public int Count => _items.Count;

    public Component this[int index] => _items[index];

    public void Add(Component component)
    {
        // Attach throws if the component already has an owner, so it runs before the list changes.
        component.Attach(owner);
        _items.Add(component);
        if (owner.ActiveInScene) LifeCycle.Wake(component);
    }

    internal void Drop(Component component) => _items.Remove(component);

    public List<Component>.Enumerator GetEnumerator() => _items.GetEnumerator();

    IEnumerator<Component> IEnumerable<Component>.GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _items.GetEnumerator();
}
