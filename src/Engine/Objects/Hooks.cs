using System.Reflection;

namespace Fernhallow.Engine;

/// <summary>Repeating hooks that a component type overrides. To save time, the engine doesn't call hooks that are not overridden.</summary>
[Flags]
internal enum Hooks
{
    None = 0,
    Frame = 1,
    LateFrame = 2,
    FixedStep = 4,
}

internal static class HookTable
{
    private static readonly Dictionary<Type, Hooks> _known = [];

    internal static Hooks Of(Type type)
    {
        if (_known.TryGetValue(type, out var hooks)) return hooks;
        if (Overrides(type, "OnFrame")) hooks |= Hooks.Frame;
        if (Overrides(type, "OnLateFrame")) hooks |= Hooks.LateFrame;
        if (Overrides(type, "OnFixedStep")) hooks |= Hooks.FixedStep;
        return _known[type] = hooks;
    }

    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
