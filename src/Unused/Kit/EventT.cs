/*
 * Keeps listeners in one delegate field per event object, with a class for each count of arguments
 * from one to four. Adding and removing replace the delegate, and invoking passes the current one
 * on together with the arguments.
 */
namespace Fernhallow;

/// <summary>Event that is stored as an object, so that listeners can be added and removed.</summary>
public sealed class EventT<T>
{
    /// <summary>
    /// Null as long as there are no listeners, and again after the last one is removed.
    /// </summary>
    private Action<T>? _listeners;

    public void AddListener(Action<T> listener) => _listeners += listener;

    /// <summary>
    /// Takes out one matching entry, the last one added. A listener that isn't registered changes
    /// nothing.
    /// </summary>
    public void RemoveListener(Action<T> listener) => _listeners -= listener;

    public void Invoke(T value) => _listeners.Raise(value);
}

/// <inheritdoc cref="EventT{T}"/>
public sealed class EventT<T1, T2>
{
    private Action<T1, T2>? _listeners;

    public void AddListener(Action<T1, T2> listener) => _listeners += listener;

    public void RemoveListener(Action<T1, T2> listener) => _listeners -= listener;

    public void Invoke(T1 first, T2 second) => _listeners.Raise(first, second);
}

/// <inheritdoc cref="EventT{T}"/>
public sealed class EventT<T1, T2, T3>
{
    private Action<T1, T2, T3>? _listeners;

    public void AddListener(Action<T1, T2, T3> listener) => _listeners += listener;

    public void RemoveListener(Action<T1, T2, T3> listener) => _listeners -= listener;

    public void Invoke(T1 first, T2 second, T3 third) => _listeners.Raise(first, second, third);
}

/// <inheritdoc cref="EventT{T}"/>
public sealed class EventT<T1, T2, T3, T4>
{
    private Action<T1, T2, T3, T4>? _listeners;

    public void AddListener(Action<T1, T2, T3, T4> listener) => _listeners += listener;

    public void RemoveListener(Action<T1, T2, T3, T4> listener) => _listeners -= listener;

    public void Invoke(T1 first, T2 second, T3 third, T4 fourth) => _listeners.Raise(first, second, third, fourth);
}
