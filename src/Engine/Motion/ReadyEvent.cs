namespace Fernhallow.Engine;

/// <summary>
/// Something that is awaited and then stays so: the world stands, a manager has loaded, the tutorial is over. Who needs it says
/// <c>town.Ready.WhenDone(this, Begin)</c> and is called once: now if it is done, otherwise later, in the order of asking.
/// </summary>
/// <param name="isDone">Answers instead of the moment itself, where a saved value knows it.</param>
public sealed class ReadyEvent(Func<bool>? isDone = null)
{
    /// <summary>
    /// Each time the moment comes. A door for an event of its own name:
    /// <c>event Action? OnFinishInit { add => Ready.Came += value; remove => Ready.Came -= value; }</c>
    /// </summary>
    public event Action? Occurred;

    /// <summary>Setting it tells nobody; <see cref="Raise"/> does.</summary>
    public bool IsReady { get => isDone?.Invoke() ?? field; set; }

    /// <summary>Calls the component once, however often it asked with this method, and never when it is destroyed by then.</summary>
    public void Subscribe(Component listener, Action action)
    {
        if (listener.Destroyed) return;
        if (IsReady)
        {
            action();
            return;
        }
        foreach (var waiting in Delegate.EnumerateInvocationList(Occurred))
        {
            if (waiting.Target is Subscriber waiter && waiter.Act == action) return;
        }
        Occurred += new Subscriber(this, listener, action).Call;
    }

    /// <summary>It is done from now on; whoever waits is told in the order of asking.</summary>
    public void Raise()
    {
        IsReady = true;
        Occurred.Raise();
    }

    private sealed class Subscriber(ReadyEvent readyEvent, Component listener, Action action)
    {
        internal Action Act => action;

        public override string ToString() => listener.ToString();

        internal void Call()
        {
            readyEvent.Occurred -= Call;
            if (!listener.Destroyed) action();
        }
    }
}
