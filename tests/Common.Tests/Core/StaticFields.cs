using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;

namespace Fernhallow.Tests;

/// <summary>What engine and game hold in their static fields, as texts that can be compared.</summary>
internal static class StaticFields
{
    private const BindingFlags Statics = BindingFlags.DeclaredOnly | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
    private const BindingFlags Members = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
    private const int Deepest = 3;

    /// <summary>Each field by "Type.Name". A type that wasn't used yet is made ready for use first.</summary>
    internal static Dictionary<string, string> Read(params Assembly[] assemblies)
    {
        var fields = assemblies.SelectMany(static a => a.GetTypes()).SelectMany(Closed).Distinct()
            .SelectMany(static t => t.GetFields(Statics))
            .Where(static f => !f.IsLiteral && !f.Name.StartsWith("<>", StringComparison.Ordinal)).ToArray();
        foreach (var type in fields.Select(static f => f.DeclaringType!).Distinct()) RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        return fields.ToDictionary(static f => $"{f.DeclaringType}.{Plain(f.Name)}", static f => Text(f.GetValue(null), 0));
    }

    /// <summary>The type itself and, of generic ones, the forms from which other types derive: each has statics of its own.</summary>
    private static IEnumerable<Type> Closed(Type type)
    {
        if (type.Name.StartsWith('<')) yield break; // the compiler's own
        for (var one = type; one != null && one.Assembly == type.Assembly; one = one.BaseType)
        {
            if (!one.ContainsGenericParameters) yield return one;
        }
    }

    /// <summary>The field behind a property has its name between brackets.</summary>
    private static string Plain(string field) => field.StartsWith('<') ? field[1..field.IndexOf('>')] : field;

    private static string Text(object? value, int depth) => value switch
    {
        null => "null",
        string or IFormattable => value.ToString()!,
        bool => value.ToString()!,
        MemberInfo or Assembly => value.ToString()!,
        Delegate calls =>
            "calls " + string.Join(", ", calls.GetInvocationList().Select(static c => $"{c.Method.DeclaringType}.{c.Method.Name}")),
        ITuple parts => $"({string.Join(", ", Enumerable.Range(0, parts.Length).Select(i => Text(parts[i], depth)))})",
        IEnumerable items when IsSystem(value) => Text([.. items.Cast<object?>()], depth),
        _ when depth < Deepest && (!IsSystem(value) || IsPair(value)) =>
            $"{value.GetType()} {{{string.Join("; ", Parts(value, depth + 1))}}}",
        _ => value.GetType().ToString(),
    };

    private static string Text(object?[] items, int depth) =>
        $"{items.Length} [{(depth < Deepest ? string.Join("; ", items.Select(i => Text(i, depth + 1)).Order(StringComparer.Ordinal)) : "")}]";

    private static bool IsSystem(object value) => !value.GetType().FullName!.StartsWith(nameof(Fernhallow), StringComparison.Ordinal);

    private static bool IsPair(object value) =>
        value.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(KeyValuePair<,>);

    private static IEnumerable<string> Parts(object value, int depth)
    {
        for (var type = value.GetType(); type != null; type = type.BaseType)
        {
            foreach (var field in type.GetFields(Members)) yield return $"{Plain(field.Name)}={Text(field.GetValue(value), depth)}";
        }
    }

    /// <summary>Loads engine and game a second time, with statics in which nothing has happened yet.</summary>
    internal sealed class Untouched() : AssemblyLoadContext(nameof(Untouched), isCollectible: true)
    {
        protected override Assembly? Load(AssemblyName name)
        {
            var file = Path.Combine(AppContext.BaseDirectory, name.Name + ".dll");
            return name.Name!.StartsWith(nameof(Fernhallow), StringComparison.Ordinal) ? LoadFromAssemblyPath(file) : null;
        }
    }
}
