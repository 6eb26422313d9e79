namespace Fernhallow.Narrative;

public delegate void SayDialogEventHandler(SayDialogEventArgs args);

/// <summary>Tells of every line when it begins and when it is over.</summary>
public static class SayDialogSignals
{
    private static readonly ResetAtRestart _reset = new(static () => (Started, Ended) = (Nobody, Nobody));

    public static event SayDialogEventHandler Started = Nobody;
    public static event SayDialogEventHandler Ended = Nobody;

    public static void SignalStart(SayDialogEventArgs args) => Tell(Started, args);

    public static void SignalEnd(SayDialogEventArgs args) => Tell(Ended, args);

    private static void Tell(SayDialogEventHandler listeners, SayDialogEventArgs args)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) new Action<SayDialogEventArgs>(listener).Raise(args);
    }

    private static void Nobody(SayDialogEventArgs args) { }
}
