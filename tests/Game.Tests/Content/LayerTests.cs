using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Fernhallow.Game.Tests;

/// <summary>
/// What lies below knows nothing of what is built on it. A subsystem is a folder of the game; its set-up makes it known, and may name
/// whom it tells.
/// </summary>
public sealed partial class LayerTests
{
    private const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>The storeys of the house, from below. Folders of one storey know each other.</summary>
    private static readonly string[][] _storeys =
    [
        ["Kit", "Framework", "Core", "Language", "Sound", "Camera", "Ui", "Figures"],
        ["Economy"],
        ["Online", "DevTools"], // a code that somebody types may be one for testers
        ["Photo"],
        ["Narrative"],
        ["Village", "Visitors", "Wardrobe", "Tutorials", "Daily"], // the life of the village
        ["Moments"],
        ["Start"],
        ["Menu"],
        ["Scenes"],
        ["TestScenes"],
    ];

    /// <summary>Types that may look up, and why.</summary>
    private static readonly Dictionary<string, string> _allowed = new()
    {
        ["Zelt"] = "finds services of all subsystems",
    };

    /// <summary>Folder of each type that the game declares, by its full name; none for what stands beside the subsystems.</summary>
    private static readonly Dictionary<string, string> _folders = Folders();

    [Fact]
    public void References_point_downwards()
    {
        var upwards = new SortedSet<string>(StringComparer.Ordinal);
        var excused = new HashSet<string>();
        foreach (var type in typeof(GameSetup).Assembly.GetTypes())
        {
            var level = Level(type);
            if (level == 0 || IsSetup(Outer(type))) continue;
            foreach (var used in Used(type))
            {
                var isAbove = Level(used) > level;
                if (isAbove && _allowed.ContainsKey(Outer(type).Name)) excused.Add(Outer(type).Name);
                else if (isAbove) upwards.Add($"{Subsystem(type)}/{Outer(type).Name} names {Subsystem(used)}/{Outer(used).Name}");
            }
        }
        Assert.True(upwards.Count == 0, string.Join('\n', upwards));
        Assert.Equal(_allowed.Keys.Order(), excused.Order()); // an exception that nobody needs any more would hide the next one
    }

    [Fact]
    public void Every_folder_has_its_storey() =>
        Assert.Equal(_folders.Values.Where(static f => f.Length > 0).Distinct().Order(), _storeys.SelectMany(static s => s).Order());

    /// <summary>From 1, the ground. 0 for the game's own set-up, which belongs to no subsystem.</summary>
    private static int Level(Type type) => Array.FindIndex(_storeys, s => s.Contains(Subsystem(type))) + 1;

    /// <summary>Some components have such a name, too.</summary>
    private static bool IsSetup(Type type) => type is { IsAbstract: true, IsSealed: true } && type.Name.EndsWith("Setup", StringComparison.Ordinal);

    private static string Subsystem(Type type)
    {
        var declared = Outer(type);
        if (declared.Name.Contains('<')) return ""; // made by the compiler
        return _folders[$"{declared.Namespace}.{declared.Name.Split('`')[0]}"];
    }

    private static Dictionary<string, string> Folders([CallerFilePath] string here = "")
    {
        var game = Path.GetFullPath(Path.Combine(here, "../../../../src/Game"));
        var folders = new Dictionary<string, string>(StringComparer.Ordinal);
        foreach (var file in Directory.EnumerateFiles(game, "*.cs", SearchOption.AllDirectories))
        {
            var way = Path.GetRelativePath(game, file).Split(Path.DirectorySeparatorChar);
            if (way[0] is "bin" or "obj") continue;
            var room = "";
            foreach (Match line in Declaration().Matches(File.ReadAllText(file)))
            {
                if (line.Groups[1].Success) room = line.Groups[1].Value;
                else folders[$"{room}.{line.Groups[2].Value}"] = way.Length > 1 ? way[0] : "";
            }
        }
        return folders;
    }

    /// <summary>A namespace, or a type that stands in no other. Only generated files indent those, with a tab.</summary>
    [GeneratedRegex(@"^(?:namespace ([\w.]+)|\t?(?:[a-z]+ )*(?:class|struct|enum|interface|record|delegate \S+) @?(\w+))", RegexOptions.Multiline)]
    private static partial Regex Declaration();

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
