namespace Fernhallow.Engine;

public abstract partial class Component
{
    private List<Subscription>? _subscriptions;

    /// <summary>Set during <see cref="OnEnabled"/>: what begins there ends with the next <see cref="OnDisabled"/>.</summary>
    internal bool IsEnabling { get; set; }

    /// <summary>
    /// Hears an event of something that may outlive this component (a static event, a manager, a data asset, a figure) and stops
    /// by itself: <c>Listen(() => DayNight.OnPeriodChanged += Switch, () => DayNight.OnPeriodChanged -= Switch);</c>
    /// Begun in <see cref="OnEnabled"/> it lasts until the component is disabled, begun anywhere else until it is destroyed.
    /// <para>Events of its own object, of objects below it and of what it made itself need only <c>+=</c>: they go with it.</para>
    /// <para>Hand in methods, not lambdas: an event skips methods of a destroyed component, and a lambda can't be taken away again.</para>
    /// </summary>
    /// <param name="whileEnabled">Ends when the component is disabled, wherever it began.</param>
    public Subscription Listen(Action subscribe, Action unsubscribe, bool whileEnabled = false)
    {
        if (Destroyed) return new Subscription(this, null, whileEnabled);
        subscribe();
        var listening = new Subscription(this, unsubscribe, whileEnabled || IsEnabling);
        (_subscriptions ??= []).Add(listening);
        return listening;
    }

    /// <summary>
    /// The same for an event of one object, which is remembered; without an object nothing happens:
    /// <c>Listen(CurrencyManager.Data, d => d.OnCoinsUpdated += Show, d => d.OnCoinsUpdated -= Show);</c>
    /// </summary>
    /// <inheritdoc cref="Listen(Action, Action, bool)"/>
    public Subscription Listen<T>(T? source, Action<T> subscribe, Action<T> unsubscribe, bool whileEnabled = false) where T : class =>
        source == null ? new Subscription(this, null, whileEnabled)
        : Listen(() => subscribe(source), () => unsubscribe(source), whileEnabled);

    internal void Forget(Subscription subscription) => _subscriptions?.Remove(subscription);

    /// <summary>In the order in which they began, before the hook that tells the component about it.</summary>
    internal void EndSubscriptions(bool all)
    {
        if (_subscriptions is not { Count: > 0 }) return;
        var ending = all ? _subscriptions : _subscriptions.FindAll(static l => l.WhileEnabled);
        if (all) _subscriptions = null;
        else _subscriptions.RemoveAll(static l => l.WhileEnabled);
        foreach (var listening in ending) listening.End();
    }
}
