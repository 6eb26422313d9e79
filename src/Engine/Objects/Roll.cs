namespace Fernhallow.Engine;

/// <summary>
/// Keeps the living components of those types that somebody asks for with <see cref="Scenes.The{T}"/>, so that asking costs no
/// walk through the scenes. A component is on it from before the first created hook of its scene until its own last hook.
/// </summary>
internal abstract class Roll
{
    private static readonly List<Roll> _asked = [];
    private static readonly Dictionary<Type, Roll[]> _byType = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        foreach (var roll in _asked) roll.Clear();
        _asked.Clear();
        _byType.Clear();
    });

    internal static void Enter(Component component)
    {
        foreach (var roll in Of(component)) roll.Add(component);
    }

    internal static void Leave(Component component)
    {
        foreach (var roll in Of(component)) roll.Remove(component);
    }

    private protected abstract bool Takes(Type type);

    private protected abstract void Add(Component component);

    private protected abstract void Remove(Component component);

    private protected abstract void Clear();

    private protected static void Begin(Roll roll)
    {
        _asked.Add(roll);
        _byType.Clear();
    }

    private static Roll[] Of(Component component)
    {
        var type = component.GetType();
        if (!_byType.TryGetValue(type, out var rolls)) _byType[type] = rolls = [.. _asked.Where(r => r.Takes(type))];
        return rolls;
    }
}

/// <inheritdoc cref="Roll"/>
internal sealed class Roll<T> : Roll where T : class
{
    private static readonly Roll<T> _only = new();

    private readonly List<Component> _living = [];
    private bool _isKept;

    /// <summary>The one that woke up first.</summary>
    internal static T? First
    {
        get
        {
            if (!_only._isKept) _only.Fill();
            foreach (var component in _only._living)
            {
                if (!component.Destroyed) return component as T;
            }
            return null;
        }
    }

    private protected override bool Takes(Type type) => type.IsAssignableTo(typeof(T));

    private protected override void Add(Component component) => _living.Add(component);

    private protected override void Remove(Component component) => _living.Remove(component);

    private protected override void Clear()
    {
        _living.Clear();
        _isKept = false;
    }

    private void Fill()
    {
        _isKept = true;
        Begin(this);
        foreach (var found in Scenes.FindAll<T>(inactive: true))
        {
            if (found is Component { IsOnRoll: true } component) _living.Add(component);
        }
    }
}
