namespace Fernhallow.Engine;

/// <summary>
/// Puts a type's statics back to their first state when the game restarts. It stands beside them:
/// <c>private static readonly ResetAtRestart _reset = new(() => Instance = null);</c> Listeners of static events are forgotten anyway.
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
        foreach (var one in all) one._reset();
    }
}
