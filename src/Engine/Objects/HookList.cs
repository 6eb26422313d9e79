namespace Fernhallow.Engine;

/// <summary>
/// Components that override one of the repeating hooks, in the order in which they were enabled. The list may change while the hooks run.
/// </summary>
internal sealed class HookList(Action<Component> hook)
{
    private readonly List<Component?> _items = [];
    private readonly Dictionary<Component, int> _indices = [];
    private bool _hasHoles;

    internal void Add(Component component, Hooks kind)
    {
        if (!HookTable.Of(component.GetType()).HasFlag(kind)) return;
        _indices[component] = _items.Count;
        _items.Add(component);
    }

    internal void Remove(Component component, Hooks kind)
    {
        if (!_indices.Remove(component, out var index)) return;
        _items[index] = null;
        _hasHoles = true;
    }

    internal void Run()
    {
        if (_hasHoles) RemoveHoles();
        var count = _items.Count; // components that are enabled meanwhile wait for the next frame
        for (var i = 0; i < count; i++)
        {
            var component = _items[i];
            if (component is not { WasStarted: true, Destroyed: false }) continue;
            try
            {
                hook(component);
            }
            catch (Exception exception)
            {
                Log.Failure(component, exception);
            }
        }
    }

    internal void Clear()
    {
        _items.Clear();
        _indices.Clear();
        _hasHoles = false;
    }

    private void RemoveHoles()
    {
        var to = 0;
        for (var from = 0; from < _items.Count; from++)
        {
            if (_items[from] is not { } component) continue;
            _items[to] = component;
            _indices[component] = to++;
        }
        _items.RemoveRange(to, _items.Count - to);
        _hasHoles = false;
    }
}
