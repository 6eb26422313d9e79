/*
 * Runs an iterator that yields waits. Begin takes the first step at once and adds the routine to
 * Routines only if it is still running. IsDue tells whether the current wait is over, and Step
 * advances to the next one. Nested iterators lie on a stack whose top runs first. The routine ends
 * when the stack is empty, on Stop or on an exception, and its iterators are then disposed.
 */
namespace Fernhallow.Engine;

/// <summary>Routine that was started with <see cref="Component.Run"/> and can be stopped.</summary>
public sealed class Routine
{
    private readonly Component _runner;
    private readonly Stack<IEnumerator<Wait>> _stack = new();
    private Wait _wait;
    private double _until;
    private int _frame;
    private bool _stepping;

    internal Routine(Component owner, IEnumerator<Wait> steps)
    {
        _runner = owner;
        _stack.Push(steps);
    }

    public bool Running { get; private set; } = true;

    internal Wait.Kinds WaitKind => _wait.Kind;

    internal Task? Work => Running ? _wait.Work : null;

    internal bool WaitsSinceThisFrame => _frame == Time.Frame;

    public void Stop()
    {
        if (!Running) return;
        Running = false;
        if (!_stepping) DisposeSteps(); // a routine that stops itself is disposed at the end of its current step
    }

    internal void Begin()
    {
        Step();
        if (Running) Routines.Add(this);
    }

    /// <summary>
    /// Whether the current wait is over. Always false for waits for a fixed step or the end of the frame; <see cref="Routines.Run"/> ends
    /// those.
    /// </summary>
    internal bool IsDue() => _wait.Kind switch
    {
        Wait.Kinds.Seconds => Time.Seconds >= _until - 1e-6 && Time.Frame > _frame,
        Wait.Kinds.RealSeconds => Time.RealSeconds >= _until - 1e-6 && Time.Frame > _frame,
        Wait.Kinds.Until => Time.Frame > _frame && CheckCondition(),
        Wait.Kinds.Frame => Time.Frame > _frame,
        Wait.Kinds.Work => Time.Frame > _frame && _wait.Work!.IsCompleted,
        _ => false,
    };

    internal void Step()
    {
        // An iterator can't be advanced from within its own step.
        if (!Running || _stepping) return;
        _stepping = true;
        try
        {
            while (Running && _stack.Count > 0)
            {
                if (!_stack.Peek().MoveNext())
                {
                    // The iterator below continues in the same call, so the end of a nested one
                    // costs no frame.
                    _stack.Pop().Dispose();
                    continue;
                }
                _wait = _stack.Peek().Current;
                if (_wait.Kind == Wait.Kinds.Nested)
                {
                    _stack.Push(_wait.Nested!);
                    continue;
                }
                _frame = Time.Frame;
                // Only the two timed kinds read this. A Seconds wait of 2 that starts at 10 is due
                // at 12, in a later frame at the earliest.
                _until = _wait.Length + (_wait.Kind == Wait.Kinds.RealSeconds ? Time.RealSeconds : Time.Seconds);
                return;
            }
            Running = false;
        }
        catch (Exception exception)
        {
            Running = false;
            Log.Failure(_runner, exception);
        }
        finally
        {
            _stepping = false;
            if (!Running) DisposeSteps();
        }
    }

    /// <summary>
    /// A condition that throws ends the routine and counts as not met.
    /// </summary>
    private bool CheckCondition()
    {
        try
        {
            return _wait.Done!();
        }
        catch (Exception exception)
        {
            Stop();
            Log.Failure(_runner, exception);
            return false;
        }
    }

    private void DisposeSteps()
    {
        // Disposes inner iterators before outer ones, and a failure in one doesn't keep the rest
        // from being disposed.
        while (_stack.TryPop(out var steps))
        {
            try
            {
                steps.Dispose();
            }
            catch (Exception exception)
            {
                Log.Failure(_runner, exception);
            }
        }
    }
}
