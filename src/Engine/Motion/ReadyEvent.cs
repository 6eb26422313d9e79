namespace Fernhallow.Engine;

/// <summary>
/// Event that stays true once it has happened, for example when the world or a manager is loaded. <c>town.Ready.Subscribe(this, Begin)</c>
/// calls the method once: immediately if the event has happened already, otherwise later, in the order of the subscriptions.
/// </summary>
/// <param name="isDone">Calculates <see cref="IsReady"/>, if a saved value tells whether the event has happened.</param>
public sealed class ReadyEvent(Func<bool>? isDone = null)
{
    /// <summary>
    /// Raised each time the event happens. Other types can forward an event of their own to it: <c>event Action? OnFinishInit { add =>
    /// Ready.Occurred += value; remove => Ready.Occurred -= value; }</c>
    /// </summary>
    public event Action? Occurred;

    /// <summary>Whether the event has happened. Setting this property calls no subscriber; <see cref="Raise"/> does.</summary>
    public bool IsReady { get => isDone?.Invoke() ?? field; set; }

    /// <summary>
    /// Calls an action once, now or as soon as the event happens. A repeated subscription is ignored. The action is not called if the
    /// component was destroyed meanwhile.
    /// </summary>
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

    /// <summary>Sets <see cref="IsReady"/> and calls the subscribers in the order of their subscriptions.</summary>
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
