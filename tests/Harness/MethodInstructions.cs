/*
 * Walks a method's IL bytes from start to end and lazily yields each instruction's offset, opcode
 * and metadata token, with 0 for no token.
 */
using System.Reflection.Emit;

namespace Fernhallow.Tests;

/// <summary>Decodes the instructions of a compiled method.</summary>
internal static class MethodInstructions
{
    private static readonly Dictionary<short, OpCode> _codes =
        typeof(OpCodes).GetFields().Select(static f => (OpCode)f.GetValue(null)!).ToDictionary(static c => c.Value);

    internal static IEnumerable<(int Offset, OpCode Code, int Token)> Of(byte[] body)
    {
        for (var offset = 0; offset < body.Length;)
        {
            var start = offset;
            // Two-byte opcodes start with 0xFE and have a negative Value: FE 01 (ceq) becomes
            // -511.
            var code = _codes[body[offset] == 0xFE ? (short)(0xFE00 | body[offset + 1]) : body[offset]];
            offset += code.Size;
            var token = HasToken(code) ? BitConverter.ToInt32(body, offset) : 0;
            // A switch has a count and that many 4-byte targets: 3 targets take 16 bytes. A wrong
            // size would make operand bytes pass for opcodes.
            offset += code.OperandType == OperandType.InlineSwitch ? 4 + 4 * BitConverter.ToInt32(body, offset) : SizeOf(code.OperandType);
            yield return (start, code, token);
        }
    }

    private static bool HasToken(OpCode code) =>
        code.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineString or OperandType.InlineType or OperandType.InlineTok;

    /// <summary>
    /// The default covers tokens, 32-bit constants, long branches and floats; the caller sizes
    /// InlineSwitch itself.
    /// </summary>
    private static int SizeOf(OperandType type) => type switch
    {
        OperandType.InlineNone => 0,
        OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
        OperandType.InlineVar => 2,
        OperandType.InlineI8 or OperandType.InlineR => 8,
        _ => 4,
    };
}
