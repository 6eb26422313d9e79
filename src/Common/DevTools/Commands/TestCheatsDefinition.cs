/*
 * Offers three commands whose only effect is a line in the error log, which shows whether lookup
 * by GUID and conversion of arguments work.
 */
namespace Fernhallow;

/// <summary>Commands for checking whether commands work at all.</summary>
[CheatClass("F95DD097-01B6-49FE-9173-C8303DAE263C", "Test Cheats Class Description")]
public sealed class TestCheatsDefinition : CheatDefinition
{
    [CheatMethod("8416BA85-7998-49ED-A2A2-C4D50A981F28", "Do Something A Description")]
    public static void DoSomethingA() => Log.Error("AAA");

    [CheatMethod("FF902D69-69D3-4F5C-A259-EF62DD380F1A", "Do Something B Description")]
    public static void DoSomethingB() => Log.Error("BBB");

    /// <summary>
    /// Arguments must come in this order: "7" and "x" log "AAA with parameters int: 7, string: x".
    /// </summary>
    [CheatMethod("224A15E3-1B11-46D4-A023-470ACC06A238", "Do Something With Parameters A Description")]
    public static void DoSomethingWithParametersA(int integer, string text) =>
        Log.Error($"AAA with parameters int: {integer}, string: {text}");
}
