namespace Fernhallow;

public delegate void SayDialogEventHandler(SayDialogEventArgs args);

/// <summary>Tells of every line when it begins and when it is over.</summary>
public static class SayDialogSignals
{
    public static event SayDialogEventHandler? Started;
    public static event SayDialogEventHandler? Ended;

    public static void SignalStart(SayDialogEventArgs args) => Started.Raise(l => l(args));

    public static void SignalEnd(SayDialogEventArgs args) => Ended.Raise(l => l(args));
}
