using System.Reflection;

namespace Fernhallow.Engine;

/// <summary>Saved fields of each type, in the order of their declaration. Fields of a base type come first.</summary>
internal static class RecordFields
{
    private static readonly Dictionary<Type, FieldInfo[]> _known = [];
    private static readonly Lock _gate = new();

    internal static FieldInfo[] Of(Type type)
    {
        lock (_gate)
        {
            if (_known.TryGetValue(type, out var fields)) return fields;
            return _known[type] = [.. Find(type)];
        }
    }

    private static IEnumerable<FieldInfo> Find(Type type)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var hierarchy = new Stack<Type>();
        for (var at = type; at != null && at != typeof(object) && at != typeof(ValueType); at = at.BaseType) hierarchy.Push(at);
        foreach (var declaring in hierarchy)
        {
            // Reflection guarantees no order, but the metadata tokens follow the order of the source code.
            foreach (var field in declaring.GetFields(own).OrderBy(static f => f.MetadataToken))
            {
                var wanted = field.IsPublic ? !field.IsDefined(typeof(UnsavedAttribute)) : field.IsDefined(typeof(SavedAttribute));
                if (wanted && !field.IsInitOnly && !typeof(Delegate).IsAssignableFrom(field.FieldType)) yield return field;
            }
        }
    }
}
