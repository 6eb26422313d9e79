namespace Fernhallow.Engine;

/// <summary>
/// Resets the static fields of a type when the game restarts. Declare it next to the fields: <c>private static readonly ResetAtRestart
/// _reset = new(() => Instance = null);</c> Static events don't need it, because they lose their subscribers anyway
/// (<see cref="ClearsStaticEventsAttribute"/>).
/// </summary>
public sealed class ResetAtRestart
{
    private static readonly List<ResetAtRestart> _all = [];
    private readonly Action _reset;

    public ResetAtRestart(Action reset)
    {
        _reset = reset;
        lock (_all) _all.Add(this);
    }

    internal static void RunAll()
    {
        ClearsStaticEventsAttribute.ClearAll();
        ResetAtRestart[] all;
        lock (_all) all = [.. _all];
        foreach (var entry in all) entry._reset();
    }
}
