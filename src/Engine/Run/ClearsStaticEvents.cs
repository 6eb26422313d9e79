using System.Reflection;
using System.Runtime.Loader;

namespace Fernhallow.Engine;

/// <summary>
/// Marks an assembly whose static events lose all subscribers when the game restarts, because the subscribers belong to the game before the
/// restart. The events need no reset code of their own.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class ClearsStaticEventsAttribute : Attribute
{
    private static readonly Dictionary<Assembly, FieldInfo[]> _events = [];

    internal static void ClearAll()
    {
        foreach (var assembly in AssemblyLoadContext.GetLoadContext(typeof(Loop).Assembly)!.Assemblies)
        {
            if (!_events.TryGetValue(assembly, out var events)) _events[assembly] = events = [.. EventsOf(assembly)];
            foreach (var listeners in events) listeners.SetValue(null, null);
        }
    }

    private static IEnumerable<FieldInfo> EventsOf(Assembly assembly) => !assembly.IsDefined(typeof(ClearsStaticEventsAttribute)) ? []
        : from type in assembly.GetTypes()
          where !type.ContainsGenericParameters
          from raised in type.GetEvents(BindingFlags.DeclaredOnly | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
          select type.GetField(raised.Name, BindingFlags.Static | BindingFlags.NonPublic) into listeners
          where listeners != null // an event that passes its subscribers on to another event has no field
          select listeners;
}
