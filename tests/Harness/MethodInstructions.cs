using System.Reflection.Emit;

namespace Fernhallow.Tests;

/// <summary>The instructions of a compiled method, each with its place and the number of what it names, or 0.</summary>
internal static class MethodInstructions
{
    private static readonly Dictionary<short, OpCode> _codes =
        typeof(OpCodes).GetFields().Select(static f => (OpCode)f.GetValue(null)!).ToDictionary(static c => c.Value);

    internal static IEnumerable<(int At, OpCode Code, int Token)> Of(byte[] body)
    {
        for (var at = 0; at < body.Length;)
        {
            var start = at;
            var code = _codes[body[at] == 0xFE ? (short)(0xFE00 | body[at + 1]) : body[at]];
            at += code.Size;
            var token = HasToken(code) ? BitConverter.ToInt32(body, at) : 0;
            at += code.OperandType == OperandType.InlineSwitch ? 4 + 4 * BitConverter.ToInt32(body, at) : SizeOf(code.OperandType);
            yield return (start, code, token);
        }
    }

    private static bool HasToken(OpCode code) =>
        code.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineString or OperandType.InlineType or OperandType.InlineTok;

    private static int SizeOf(OperandType type) => type switch
    {
        OperandType.InlineNone => 0,
        OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
        OperandType.InlineVar => 2,
        OperandType.InlineI8 or OperandType.InlineR => 8,
        _ => 4,
    };
}
