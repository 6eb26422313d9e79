extern alias Unused;

using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Fernhallow.Tests;

/// <summary>A string literal in the game's code, and the member to which the code passes it.</summary>
/// <param name="Place">File and line.</param>
/// <param name="Parameter">Name of the parameter that receives the text, or null.</param>
/// <param name="Before">Text that the previous parameter receives, or null.</param>
/// <param name="Type">Name of the type that declares the member.</param>
/// <param name="Member">Name of the method, property or field that receives the text.</param>
public sealed record CodeText(string Text, string Type, string Member, string Place, string? Parameter, string? Before)
{
    private const BindingFlags OwnMembers =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Assembly[] _code = [.. GameSetup.Layers, UnusedAssembly];

    /// <summary>
    /// The assembly with the features that the game doesn't use. Its texts, sprites and dialogue commands are checked, too.
    /// </summary>
    internal static Assembly UnusedAssembly => typeof(Unused::Fernhallow.UnusedSetup).Assembly;

    /// <summary>All literals that are passed directly to a member. Texts that are chosen or put together at runtime are missing.</summary>
    public static IReadOnlyList<CodeText> All => field ??= [.. _code.SelectMany(Read)];

    /// <summary>Returns every string literal of the code, including those that are chosen at runtime.</summary>
    public static IEnumerable<string> AllTexts() => _code.SelectMany(AllTexts);

    /// <summary>Returns all string constants, whether they are used or not.</summary>
    public static IEnumerable<string> Constants() =>
        _code.SelectMany(static c => c.GetTypes()).SelectMany(static t => t.GetFields(OwnMembers))
        .Where(static f => f.IsLiteral && f.FieldType == typeof(string)).Select(static f => (string)f.GetRawConstantValue()!);

    private static IEnumerable<string> AllTexts(Assembly code)
    {
        using var file = new PEReader(File.OpenRead(code.Location));
        var texts = file.GetMetadataReader();
        for (var at = texts.GetNextHandle(MetadataTokens.UserStringHandle(0)); !at.IsNil; at = texts.GetNextHandle(at))
            yield return texts.GetUserString(at);
    }

    private static IEnumerable<CodeText> Read(Assembly code)
    {
        using var symbols = MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(Path.ChangeExtension(code.Location, ".pdb")));
        var lines = symbols.GetMetadataReader();
        foreach (var method in code.GetTypes()
            .SelectMany(static t => t.GetMethods(OwnMembers).Concat<MethodBase>(t.GetConstructors(OwnMembers))))
        {
            if (method.GetMethodBody()?.GetILAsByteArray() is not { } body) continue;
            foreach (var (text, member, offset, parameter, before) in PassedTexts(method, body))
                yield return new CodeText(text, member.DeclaringType!.Name, member.Name, LineOf(lines, method, offset), parameter, before);
        }
    }

    /// <summary>Follows the evaluation stack of a method just enough to find out which member receives each literal.</summary>
    private static IEnumerable<(string Text, MemberInfo Member, int Offset, string? Parameter, string? Before)> PassedTexts(
        MethodBase method, byte[] body)
    {
        var stack = new Stack<string?>();
        var (ofType, ofMethod) = (
            method.DeclaringType!.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : null);
        foreach (var (start, code, token) in MethodInstructions.Of(body))
        {
            if (code == OpCodes.Ldstr) stack.Push(method.Module.ResolveString(token));
            else if (code == OpCodes.Dup) stack.Push(stack.TryPeek(out var top) ? top : null);
            else if (code.OperandType == OperandType.InlineMethod && code.FlowControl == FlowControl.Call)
            {
                var called = method.Module.ResolveMethod(token, ofType, ofMethod)!;
                var parameters = called.GetParameters();
                for (var i = parameters.Length - 1; i >= 0; i--)
                {
                    if (stack.TryPop(out var text) && text != null)
                        yield return (text, called, start, parameters[i].Name, i > 0 && stack.TryPeek(out var before) ? before : null);
                }
                if (!called.IsStatic && code != OpCodes.Newobj) stack.TryPop(out _);
                if (code == OpCodes.Newobj || called is MethodInfo { ReturnType: var type } && type != typeof(void)) stack.Push(null);
            }
            else
            {
                for (var i = Count(code.StackBehaviourPop); i > 0; i--)
                {
                    if (stack.TryPop(out var text) && text != null && code.OperandType == OperandType.InlineField)
                        yield return (text, method.Module.ResolveField(token, ofType, ofMethod)!, start, null, null);
                }
                for (var i = Count(code.StackBehaviourPush); i > 0; i--) stack.Push(null);
                if (code.FlowControl is FlowControl.Branch or FlowControl.Return or FlowControl.Throw) stack.Clear();
            }
        }
    }

    /// <summary>Counts the values of a stack behaviour: "Popref_popi_popi" means three, and "Push1_push1" means two.</summary>
    private static int Count(StackBehaviour behaviour) =>
        behaviour is StackBehaviour.Pop0 or StackBehaviour.Push0 or StackBehaviour.Varpop or StackBehaviour.Varpush
            ? 0 : behaviour.ToString().Split('_').Length;

    private static string LineOf(MetadataReader lines, MethodBase method, int offset)
    {
        var known = lines.GetMethodDebugInformation(MetadataTokens.MethodDebugInformationHandle(method.MetadataToken & 0xFFFFFF))
            .GetSequencePoints().Where(static p => !p.IsHidden).ToList();
        if (known.Count == 0) return $"{method.DeclaringType}.{method.Name}";
        var point = known.FindLast(p => p.Offset <= offset);
        if (point.Document.IsNil) point = known[0];
        return $"{lines.GetString(lines.GetDocument(point.Document).Name)}({point.StartLine})";
    }
}
