using System.Reflection;
using System.Runtime.CompilerServices;

namespace Fernhallow.Game.Tests;

/// <summary>What lies below knows nothing of what is built on it: the kit serves every game, the framework every village.</summary>
public sealed class LayerTests
{
    private const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>
    /// The lowest first. The other subsystems call each other and the village in circles by design, but stand above the framework too.
    /// </summary>
    private static readonly string[] _order = ["Kit", "Framework", "Economy", "Village"];
    private static readonly string[] _others = ["Daily", "DevTools", "Narrative", "Online", "Tutorials", "Visitors", "Wardrobe"];

    /// <summary>Types that may look up, and why.</summary>
    private static readonly Dictionary<string, string> _allowed = new()
    {
        ["BackButton"] = "a tutorial may still need the window",
        ["MenuController"] = "a tutorial may want no back key",
    };

    [Fact]
    public void References_point_downwards()
    {
        var upwards = new SortedSet<string>(StringComparer.Ordinal);
        var excused = new HashSet<string>();
        foreach (var type in typeof(GameSetup).Assembly.GetTypes())
        {
            var level = Array.IndexOf(_order, Subsystem(type));
            if (level < 0) continue;
            foreach (var used in Used(type))
            {
                var isAbove = Array.IndexOf(_order, Subsystem(used)) > level || (level < 2 && _others.Contains(Subsystem(used)));
                if (isAbove && _allowed.ContainsKey(Outer(type).Name)) excused.Add(Outer(type).Name);
                else if (isAbove) upwards.Add($"{Subsystem(type)}/{Outer(type).Name} names {Subsystem(used)}/{Outer(used).Name}");
            }
        }
        Assert.True(upwards.Count == 0, string.Join('\n', upwards));
        Assert.Equal(_allowed.Keys.Order(), excused.Order()); // an exception that nobody needs any more would hide the next one
    }

    private static string? Subsystem(Type type) => Outer(type).Namespace?.Split('.').Last();

    private static Type Outer(Type type)
    {
        while (type.DeclaringType != null) type = type.DeclaringType;
        return type;
    }

    private static IEnumerable<Type> Used(Type type)
    {
        var named = new List<Type?> { type.BaseType };
        named.AddRange(type.GetInterfaces());
        named.AddRange(type.GetFields(Own).Select(static f => f.FieldType));
        foreach (var method in type.GetMethods(Own).Concat<MethodBase>(type.GetConstructors(Own)))
        {
            named.AddRange(method.GetParameters().Select(static p => p.ParameterType));
            if (method is MethodInfo { ReturnType: var result }) named.Add(result);
            if (method.GetMethodBody()?.GetILAsByteArray() is not { } body) continue;
            var (ofType, ofMethod) = (type.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : null);
            foreach (var (_, code, token) in CodeSteps.Of(body))
            {
                if (token == 0 || code.OperandType == System.Reflection.Emit.OperandType.InlineString) continue;
                var member = type.Module.ResolveMember(token, ofType, ofMethod);
                named.Add(member as Type ?? member?.DeclaringType);
                if (member is MethodInfo { IsGenericMethod: true } generic) named.AddRange(generic.GetGenericArguments());
            }
        }
        return named.OfType<Type>().SelectMany(Parts).Where(t => t.Assembly == type.Assembly && !t.IsGenericParameter).Distinct();
    }

    /// <summary>A list of cards names both the list and the card.</summary>
    private static IEnumerable<Type> Parts(Type type)
    {
        if (type.HasElementType) return Parts(type.GetElementType()!);
        return type.IsGenericType ? type.GetGenericArguments().SelectMany(Parts).Append(type) : [type];
    }
}
