using System.Collections.Concurrent;

namespace Fernhallow.Engine;

/// <summary>Queue for actions from other threads. They run on the game's thread at the start of the next frame.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> _queue = new();
    private static readonly ResetAtRestart _reset = new(_queue.Clear);

    public static void Post(Action action) => _queue.Enqueue(action);

    internal static void Run()
    {
        // An action that is added during this loop waits for the next frame.
        for (var left = _queue.Count; left > 0 && _queue.TryDequeue(out var action); left--)
        {
            try
            {
                action();
            }
            catch (Exception exception)
            {
                Log.Failure(action.Target ?? action.Method, exception);
            }
        }
    }
}
