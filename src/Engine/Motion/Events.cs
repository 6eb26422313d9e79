using System.Runtime.CompilerServices;

namespace Fernhallow.Engine;

/// <summary>
/// Raises events: <c>OnPeriodChanged.Raise(period)</c>. Use only these methods to raise an event. An exception in a subscriber is logged
/// and doesn't stop the other subscribers. Subscribers whose component or object was destroyed are skipped.
/// </summary>
public static class Events
{
    public static void Raise(this Action? listeners) => Invoke(listeners, 0, static (l, _) => l());

    public static void Raise<T>(this Action<T>? listeners, T value) => Invoke(listeners, value, static (l, v) => l(v));

    public static void Raise<T1, T2>(this Action<T1, T2>? listeners, T1 first, T2 second) =>
        Invoke(listeners, (first, second), static (l, v) => l(v.first, v.second));

    public static void Raise<T1, T2, T3>(this Action<T1, T2, T3>? listeners, T1 first, T2 second, T3 third) =>
        Invoke(listeners, (first, second, third), static (l, v) => l(v.first, v.second, v.third));

    public static void Raise<T1, T2, T3, T4>(this Action<T1, T2, T3, T4>? listeners, T1 first, T2 second, T3 third, T4 fourth) =>
        Invoke(listeners, (first, second, third, fourth), static (l, v) => l(v.first, v.second, v.third, v.fourth));

    /// <summary>Raises an event with a delegate type of its own: <c>OnLoginSuccess.Raise(static l => l())</c>.</summary>
    [OverloadResolutionPriority(-1)] // a call with null must choose one of the other overloads
    public static void Raise<T>(this T? listeners, Action<T> invoke) where T : Delegate => Invoke(listeners, invoke, static (l, t) => t(l));

    private static void Invoke<T, TValue>(T? listeners, TValue value, Action<T, TValue> invoke) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            if (IsListenerGone(listener)) continue;
            try
            {
                invoke(listener, value);
            }
            catch (Exception exception)
            {
                Log.Failure(listener.Target ?? listener.Method, exception);
            }
        }
    }

    private static bool IsListenerGone(Delegate listener) =>
    listener.Target is Component { Destroyed: true } or SceneObject { Destroyed: true };
}
