namespace Fernhallow.Engine;

public abstract partial class Component
{
    private List<Subscription>? _subscriptions;

    /// <summary>
    /// Whether <see cref="OnEnabled"/> is running. Subscriptions that begin meanwhile end at the next <see cref="OnDisabled"/>.
    /// </summary>
    internal bool IsEnabling { get; set; }

    /// <summary>
    /// Subscribes to an event that may outlive this component (of a static class, a manager or a data asset) and unsubscribes
    /// automatically: <c>Listen(() => DayNight.OnPeriodChanged += Switch, () => DayNight.OnPeriodChanged -= Switch);</c> A subscription
    /// that begins in <see cref="OnEnabled"/> ends when the component is disabled, any other one when it is destroyed. <para>Events of the
    /// component's own object, of its children and of objects that the component created need only <c>+=</c>, because they are destroyed
    /// together with it.</para> <para>Pass methods, not lambdas: <see cref="Events"/> skips methods of a destroyed component, and a lambda
    /// can't be unsubscribed.</para>
    /// </summary>
    /// <param name="whileEnabled">Ends the subscription when the component is disabled, wherever it began.</param>
    public Subscription Listen(Action subscribe, Action unsubscribe, bool whileEnabled = false)
    {
        if (Destroyed) return new Subscription(this, null, whileEnabled);
        subscribe();
        var subscription = new Subscription(this, unsubscribe, whileEnabled || IsEnabling);
        (_subscriptions ??= []).Add(subscription);
        return subscription;
    }

    /// <summary>
    /// Subscribes to an event of one object, and later unsubscribes from the same object, even if another one has replaced it by then. Does
    /// nothing if the object is null: <c>Listen(CurrencyManager.Data, d => d.OnCoinsUpdated += Show, d => d.OnCoinsUpdated -= Show);</c>
    /// </summary>
    /// <inheritdoc cref="Listen(Action, Action, bool)"/>
    public Subscription Listen<T>(T? source, Action<T> subscribe, Action<T> unsubscribe, bool whileEnabled = false) where T : class =>
        source == null ? new Subscription(this, null, whileEnabled)
        : Listen(() => subscribe(source), () => unsubscribe(source), whileEnabled);

    internal void Forget(Subscription subscription) => _subscriptions?.Remove(subscription);

    /// <summary>Ends subscriptions in the order in which they began. This happens before the disabled or destroyed hook runs.</summary>
    /// <param name="all">True ends all subscriptions, false only those that end when the component is disabled.</param>
    internal void EndSubscriptions(bool all)
    {
        if (_subscriptions is not { Count: > 0 }) return;
        var ending = all ? _subscriptions : _subscriptions.FindAll(static l => l.WhileEnabled);
        if (all) _subscriptions = null;
        else _subscriptions.RemoveAll(static l => l.WhileEnabled);
        foreach (var subscription in ending) subscription.End();
    }
}
