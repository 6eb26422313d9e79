namespace Fernhallow.Engine;

/// <summary>
/// Something that is awaited and then stays so: the world stands, a manager has loaded, the tutorial is over. Who needs it says
/// <c>town.Ready.WhenDone(this, Begin)</c> and is called once: now if it is done, otherwise later, in the order of asking.
/// </summary>
/// <param name="isDone">Answers instead of the moment itself, where a saved value knows it.</param>
public sealed class Moment(Func<bool>? isDone = null)
{
    /// <summary>
    /// Each time the moment comes. A door for an event of its own name:
    /// <c>event Action? OnFinishInit { add => Ready.Came += value; remove => Ready.Came -= value; }</c>
    /// </summary>
    public event Action? Came;

    /// <summary>Setting it tells nobody; <see cref="Come"/> does.</summary>
    public bool IsDone { get => isDone?.Invoke() ?? field; set; }

    /// <summary>Calls the component once, however often it asked with this method, and never when it is destroyed by then.</summary>
    public void WhenDone(Component listener, Action act)
    {
        if (listener.Destroyed) return;
        if (IsDone)
        {
            act();
            return;
        }
        foreach (var waiting in Delegate.EnumerateInvocationList(Came))
        {
            if (waiting.Target is Waiter waiter && waiter.Act == act) return;
        }
        Came += new Waiter(this, listener, act).Call;
    }

    /// <summary>It is done from now on; whoever waits is told in the order of asking.</summary>
    public void Come()
    {
        IsDone = true;
        Came.Raise();
    }

    private sealed class Waiter(Moment moment, Component listener, Action act)
    {
        internal Action Act => act;

        public override string ToString() => listener.ToString();

        internal void Call()
        {
            moment.Came -= Call;
            if (!listener.Destroyed) act();
        }
    }
}
