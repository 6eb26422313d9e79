/*
 * Passes the beginning and end of a line, with its arguments, to whoever has subscribed.
 */
namespace Fernhallow.Narrative;

public delegate void SayDialogEventHandler(SayDialogEventArgs args);

/// <summary>Tells of every line when it begins and when it is over.</summary>
public static class SayDialogSignals
{
    /// <summary>
    /// Puts Nobody back in place of all subscribers, so the events start each run empty of
    /// listeners yet not null.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(static () => (Started, Ended) = (Nobody, Nobody));

    public static event SayDialogEventHandler Started = Nobody;
    public static event SayDialogEventHandler Ended = Nobody;

    public static void SignalStart(SayDialogEventArgs args) => Started.Raise(l => l(args));

    public static void SignalEnd(SayDialogEventArgs args) => Ended.Raise(l => l(args));

    private static void Nobody(SayDialogEventArgs args) { }
}
