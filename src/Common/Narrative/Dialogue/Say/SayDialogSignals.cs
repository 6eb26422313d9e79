namespace Fernhallow;

public delegate void SayDialogEventHandler(SayDialogEventArgs args);

/// <summary>Events at the beginning and at the end of every line of dialogue.</summary>
public static class SayDialogSignals
{
    public static event SayDialogEventHandler? Started;
    public static event SayDialogEventHandler? Ended;

    public static void SignalStart(SayDialogEventArgs args) => Started.Raise(l => l(args));

    public static void SignalEnd(SayDialogEventArgs args) => Ended.Raise(l => l(args));
}
