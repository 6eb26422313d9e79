namespace Fernhallow.Engine;

/// <summary>Starts tweens and updates all running ones.</summary>
public static class Tweens
{
    private static readonly List<Tween> _running = [];
    private static readonly List<Sequence> _sequences = [];
    private static readonly ResetAtRestart _reset = new(() =>
    {
        _running.Clear();
        _sequences.Clear();
    });

    /// <summary>Tweens a value.</summary>
    /// <param name="target">Owner of the value. The tween stops when the owner is destroyed, and <see cref="Kill"/> finds the tween by
    /// it.</param>
    public static Tween To(object? target, Func<float> read, Action<float> write, float to, float seconds, float delay = 0) =>
        Start(target, new TweenValue<float>(read, write, to, float.Lerp, static (a, b) => MathF.Abs(b - a)), seconds, delay);

    /// <inheritdoc cref="To(object, Func{float}, Action{float}, float, float, float)"/>
    public static Tween To(object? target, Func<Vector2> read, Action<Vector2> write, Vector2 to, float seconds, float delay = 0) =>
        Start(target, new TweenValue<Vector2>(read, write, to, Vector2.Lerp, Vector2.Distance), seconds, delay);

    /// <inheritdoc cref="To(object, Func{float}, Action{float}, float, float, float)"/>
    public static Tween To(object? target, Func<Color> read, Action<Color> write, Color to, float seconds, float delay = 0) =>
        Start(target, new TweenValue<Color>(read, write, to, Color.Mix, static (a, b) => Vector4.Distance(a.Vector, b.Vector)),
            seconds, delay);

    /// <summary>Starts an empty sequence, which plays as soon as a step is added.</summary>
    public static Sequence Sequence()
    {
        var sequence = new Sequence();
        _sequences.Add(sequence);
        return sequence;
    }

    /// <summary>Stops all tweens with this target or tag, and the sequences that contain them.</summary>
    public static void Kill(object targetOrTag, bool complete = false)
    {
        for (var i = 0; i < _running.Count; i++)
        {
            if (_running[i].Matches(targetOrTag)) _running[i].Kill(complete);
        }
        for (var i = 0; i < _sequences.Count; i++) _sequences[i].KillParts(targetOrTag, complete);
    }

    internal static Tween Start(object? target, ITweenValue value, float seconds, float delay)
    {
        var tween = new Tween(target, value, seconds, delay);
        _running.Add(tween);
        return tween;
    }

    /// <summary>Stops updating a tween here, because its sequence updates it.</summary>
    internal static void Adopt(Tween tween) => _running.Remove(tween);

    internal static void Step()
    {
        var count = _running.Count;
        var sequences = _sequences.Count;
        for (var i = 0; i < count && i < _running.Count; i++)
        {
            var tween = _running[i];
            if (tween.Running) tween.Step(tween.IsUnscaled ? Time.UnscaledDelta : Time.Delta);
        }
        for (var i = 0; i < sequences; i++)
        {
            var sequence = _sequences[i];
            if (sequence.Running) sequence.Step(sequence.IsUnscaled ? Time.UnscaledDelta : Time.Delta);
        }
        _running.RemoveAll(static t => !t.Running);
        _sequences.RemoveAll(static s => !s.Running);
    }
}
