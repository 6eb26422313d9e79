/*
 * Plays a list of steps, each a group of factories whose tweens run side by side. Tweens.Step
 * calls Step once per frame until Running is false; Begin then creates the tweens of the next
 * step, and the time left over from one step flows into the next. A sequence that finds no step
 * left ends for good, so steps have to be added before that update. Kill can stop it early or rush
 * through the rest, and only End calls the completion callback.
 */
namespace Fernhallow.Engine;

/// <summary>
/// Runs tweens, pauses and callbacks one after another. Each tween is created when its turn comes, so it starts from the value at this
/// time.
/// </summary>
public sealed class Sequence
{
    private readonly List<List<Func<Tween?>>> _steps = [];
    private readonly List<Tween> _current = [];
    private int _next;
    private Action? _onComplete;

    public bool Running { get; private set; } = true;

    /// <summary>
    /// Chooses the clock for all steps. The IsUnscaled setting of a tween inside the sequence has
    /// no effect, because Step passes on the sequence's time.
    /// </summary>
    internal bool IsUnscaled { get; private set; }

    public Sequence Append(Func<Tween> step)
    {
        _steps.Add([step]);
        return this;
    }

    /// <summary>Adds a tween that starts together with the previous step.</summary>
    public Sequence Join(Func<Tween> step)
    {
        if (_steps.Count == 0) _steps.Add([]);
        _steps[^1].Add(step);
        return this;
    }

    public Sequence Interval(float seconds)
    {
        _steps.Add([() => Tweens.To(null, static () => 0f, static _ => { }, 1, seconds)]);
        return this;
    }

    public Sequence Call(Action action)
    {
        // Returning null adds no tween, so Step goes on to the next step within the same frame.
        _steps.Add([() =>
        {
            action();
            return null;
        }]);
        return this;
    }

    public Sequence Unscaled()
    {
        IsUnscaled = true;
        return this;
    }

    public Sequence OnComplete(Action action)
    {
        _onComplete += action;
        return this;
    }

    /// <param name="complete">Whether all remaining steps are finished immediately, including their callbacks.</param>
    public void Kill(bool complete = false)
    {
        if (!Running) return;
        if (complete)
        {
            // Iterates over a copy, because a completion callback may kill this sequence and so
            // clear the list.
            foreach (var tween in _current.ToArray()) tween.Kill(complete: true);
            _current.Clear();
            while (Running && _next < _steps.Count)
            {
                Begin();
                foreach (var tween in _current.ToArray()) tween.Kill(complete: true);
                _current.Clear();
            }
            if (!Running) return;
            End();
            return;
        }
        Running = false;
        foreach (var tween in _current) tween.Kill();
    }

    /// <summary>
    /// Stops the whole sequence if one of its running tweens matches. The following steps would otherwise undo the effect of the stop.
    /// </summary>
    internal void KillParts(object targetOrTag, bool complete)
    {
        for (var i = 0; i < _current.Count; i++)
        {
            if (!_current[i].Matches(targetOrTag)) continue;
            Kill(complete);
            return;
        }
    }

    internal void Step(float seconds)
    {
        var remaining = seconds;
        while (Running)
        {
            if (_current.Count == 0)
            {
                if (_next >= _steps.Count)
                {
                    End();
                    return;
                }
                Begin();
                if (_current.Count == 0) continue;
            }
            var left = float.MaxValue;
            for (var i = 0; i < _current.Count && Running; i++)
            {
                var tween = _current[i];
                tween.Step(remaining);
                if (tween.Running) left = 0;
                else if (!tween.Completed)
                {
                    // A tween that stopped before its end, for example because its target was
                    // destroyed, ends the sequence without the completion callback.
                    Kill();
                    return;
                }
                else left = Math.Min(left, tween.Overshoot);
            }
            if (left == 0 && _current.Exists(static t => t.Running)) return;
            _current.Clear();
            // With frames of 0.02 s, an interval of 0.05 s ends in the third frame, and the next
            // step starts with the remaining 0.01 s. MaxValue means that no tween was stepped,
            // because the sequence stopped in Begin.
            remaining = left == float.MaxValue ? 0 : left;
        }
    }

    private void Begin()
    {
        // The index advances before the factories run, so a callback that completes the sequence
        // doesn't run this step again.
        foreach (var make in _steps[_next++])
        {
            try
            {
                if (make() is not { } tween) continue;
                // Otherwise, Tweens.Step would advance the tween a second time in each frame.
                Tweens.Adopt(tween);
                _current.Add(tween);
            }
            catch (Exception exception)
            {
                Log.Failure(this, exception);
                Kill();
                return;
            }
        }
    }

    private void End()
    {
        // Cleared first, so that a Kill from the callback returns at once.
        Running = false;
        try
        {
            _onComplete?.Invoke();
        }
        catch (Exception exception)
        {
            Log.Failure(this, exception);
        }
    }
}
