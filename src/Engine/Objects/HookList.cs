namespace Fernhallow.Engine;

/// <summary>The components that want one repeating hook, in the order in which they were switched on. Safe to change while it
/// runs.</summary>
internal sealed class HookList(Action<Component> hook)
{
    private readonly List<Component?> _items = [];
    private readonly Dictionary<Component, int> _places = [];
    private bool _hasHoles;

    internal void Add(Component component, Hooks kind)
    {
        if (!HookTable.Of(component.GetType()).HasFlag(kind)) return;
        _places[component] = _items.Count;
        _items.Add(component);
    }

    internal void Remove(Component component, Hooks kind)
    {
        if (!_places.Remove(component, out var place)) return;
        _items[place] = null;
        _hasHoles = true;
    }

    internal void Run()
    {
        if (_hasHoles) Close();
        var count = _items.Count; // what is switched on meanwhile waits for the next frame
        for (var i = 0; i < count; i++)
        {
            var component = _items[i];
            if (component is not { WasStarted: true, Destroyed: false }) continue;
            try
            {
                hook(component);
            }
            catch (Exception fault)
            {
                Log.Failure(component, fault);
            }
        }
    }

    internal void Clear()
    {
        _items.Clear();
        _places.Clear();
        _hasHoles = false;
    }

    private void Close()
    {
        var to = 0;
        for (var from = 0; from < _items.Count; from++)
        {
            if (_items[from] is not { } component) continue;
            _items[to] = component;
            _places[component] = to++;
        }
        _items.RemoveRange(to, _items.Count - to);
        _hasHoles = false;
    }
}
