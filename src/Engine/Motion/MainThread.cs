using System.Collections.Concurrent;

namespace Fernhallow.Engine;

/// <summary>Hands work from other threads to the game's own thread, where it runs at the start of the next frame.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> _queue = new();
    private static readonly ResetAtRestart _reset = new(_queue.Clear);

    public static void Post(Action action) => _queue.Enqueue(action);

    internal static void Run()
    {
        // Only what is there now: an entry that posts again waits for the next frame.
        for (var left = _queue.Count; left > 0 && _queue.TryDequeue(out var act); left--)
        {
            try
            {
                act();
            }
            catch (Exception fault)
            {
                Log.Failure(act.Target ?? act.Method, fault);
            }
        }
    }
}
