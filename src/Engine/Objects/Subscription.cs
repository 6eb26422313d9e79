namespace Fernhallow.Engine;

/// <summary>Subscription of a component to an event. It ends together with the component, or earlier if it is disposed.</summary>
public sealed class Subscription : IDisposable
{
    private readonly Component _listener;
    private Action? _end;

    internal Subscription(Component listener, Action? unsubscribe, bool whileEnabled)
    {
        _listener = listener;
        _end = unsubscribe;
        WhileEnabled = whileEnabled;
    }

    internal bool WhileEnabled { get; }

    public void Dispose()
    {
        _listener.Forget(this);
        End();
    }

    internal void End()
    {
        if (_end is not { } end) return;
        _end = null;
        try
        {
            end();
        }
        catch (Exception exception)
        {
            Log.Failure(_listener, exception);
        }
    }
}
