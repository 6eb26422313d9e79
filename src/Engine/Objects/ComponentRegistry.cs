namespace Fernhallow.Engine;

/// <summary>
/// Index of the components of every type that was requested with <see cref="Scenes.The{T}"/>, so that a request doesn't search all scenes.
/// When a scene is activated, its components are added before any <see cref="Component.OnCreated"/> runs. Destroyed components are removed.
/// </summary>
internal abstract class ComponentRegistry
{
    private static readonly List<ComponentRegistry> _registries = [];
    private static readonly Dictionary<Type, ComponentRegistry[]> _byType = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        foreach (var registry in _registries) registry.Clear();
        _registries.Clear();
        _byType.Clear();
    });

    internal static void Register(Component component)
    {
        foreach (var registry in Of(component)) registry.Add(component);
    }

    internal static void Unregister(Component component)
    {
        foreach (var registry in Of(component)) registry.Remove(component);
    }

    private protected abstract bool Accepts(Type type);

    private protected abstract void Add(Component component);

    private protected abstract void Remove(Component component);

    private protected abstract void Clear();

    private protected static void Begin(ComponentRegistry registry)
    {
        _registries.Add(registry);
        _byType.Clear();
    }

    private static ComponentRegistry[] Of(Component component)
    {
        var type = component.GetType();
        if (!_byType.TryGetValue(type, out var registries)) _byType[type] = registries = [.. _registries.Where(r => r.Accepts(type))];
        return registries;
    }
}

/// <inheritdoc cref="ComponentRegistry"/>
internal sealed class ComponentRegistry<T> : ComponentRegistry where T : class
{
    private static readonly ComponentRegistry<T> _instance = new();

    private readonly List<Component> _living = [];
    private bool _isFilled;

    /// <summary>Component that was registered first, or null if there is none.</summary>
    internal static T? First
    {
        get
        {
            if (!_instance._isFilled) _instance.Fill();
            foreach (var component in _instance._living)
            {
                if (!component.Destroyed) return component as T;
            }
            return null;
        }
    }

    private protected override bool Accepts(Type type) => type.IsAssignableTo(typeof(T));

    private protected override void Add(Component component) => _living.Add(component);

    private protected override void Remove(Component component) => _living.Remove(component);

    private protected override void Clear()
    {
        _living.Clear();
        _isFilled = false;
    }

    private void Fill()
    {
        _isFilled = true;
        Begin(this);
        foreach (var found in Scenes.FindAll<T>(includeInactive: true))
        {
            if (found is Component { IsRegistered: true } component) _living.Add(component);
        }
    }
}
