using System.Reflection;
using System.Runtime.Loader;

namespace Fernhallow.Engine;

/// <summary>
/// Static events of a marked assembly have no listeners after a restart: whoever listened belongs to the game before. Nobody has to
/// say so beside the event.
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
          where listeners != null // else it hands its listeners on to another event
          select listeners;
}
