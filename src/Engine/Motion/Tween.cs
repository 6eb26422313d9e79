namespace Fernhallow.Engine;

/// <summary>
/// Change of a value over time. The tween reads its start value after the delay. By default, it uses <see cref="Ease.OutQuad"/> and scaled
/// time.
/// </summary>
public sealed class Tween
{
    private readonly ITweenValue _value;
    private readonly float _delay;
    private Ease _ease = Ease.OutQuad;
    private Curve? _curve;
    private float _seconds;
    private double _elapsed;
    private bool _bySpeed;
    private bool _backAndForth;
    private bool _begun;
    private int _times = 1;
    private Action? _onStart;
    private Action? _onUpdate;
    private Action? _onComplete;
    private List<object>? _tags;

    internal Tween(object? target, ITweenValue value, float seconds, float delay)
    {
        Target = target;
        _value = value;
        _seconds = seconds;
        _delay = delay;
        if (seconds > 0 || delay > 0) return;
        // A tween without a length and a delay sets its end value now. The completion callback is called in the next step.
        _begun = true;
        _value.Begin();
        _value.Apply(1);
    }

    public bool Running { get; private set; } = true;

    /// <summary>Whether the tween has reached its end. False while it runs, and if it was stopped before.</summary>
    public bool Completed { get; private set; }

    public object? Target { get; }

    internal bool IsUnscaled { get; private set; }

    /// <summary>
    /// Seconds between the end of the tween and the end of the step in which it ended. A sequence uses this time for its next tween.
    /// </summary>
    internal float Overshoot { get; private set; }

    public Tween With(Ease ease)
    {
        _ease = ease;
        return this;
    }

    public Tween With(Curve ease)
    {
        _curve = ease;
        return this;
    }

    /// <param name="times">Number of repetitions, including those that run backwards.</param>
    /// <param name="backAndForth">Whether every second repetition runs backwards.</param>
    public Tween Loop(bool backAndForth, int times = int.MaxValue)
    {
        _backAndForth = backAndForth;
        _times = Math.Max(1, times);
        return this;
    }

    public Tween Unscaled()
    {
        IsUnscaled = true;
        return this;
    }

    /// <summary>Treats the length of the tween as a speed in units per second instead of a time in seconds.</summary>
    public Tween BySpeed()
    {
        _bySpeed = true;
        return this;
    }

    /// <summary>Adds a tag by which <see cref="Tweens.Kill"/> finds the tween, besides its target.</summary>
    public Tween Tag(object tag)
    {
        (_tags ??= []).Add(tag);
        return this;
    }

    /// <summary>Moves the tween forward immediately, for example to start in the middle.</summary>
    public Tween Advance(float seconds)
    {
        Step(seconds);
        return this;
    }

    public Tween OnStart(Action action)
    {
        _onStart += action;
        return this;
    }

    public Tween OnUpdate(Action action)
    {
        _onUpdate += action;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        _onComplete += action;
        return this;
    }

    /// <param name="complete">Whether the end value is set and the completion callback is called first.</param>
    public void Kill(bool complete = false)
    {
        if (!Running) return;
        Running = false;
        if (!complete || TargetGone) return;
        if (!_begun) Begin();
        _value.Apply(_backAndForth && _times % 2 == 0 ? 0 : 1);
        Completed = true;
        Call(_onComplete);
    }

    internal bool Matches(object targetOrTag) => ReferenceEquals(Target, targetOrTag) || (_tags?.Contains(targetOrTag) ?? false);

    internal void Step(float seconds)
    {
        if (!Running) return;
        if (TargetGone)
        {
            Running = false;
            return;
        }
        _elapsed += seconds;
        var time = _elapsed - _delay;
        if (time < -1e-6) return;
        if (!_begun) Begin();
        if (!Running) return;
        // Without this tolerance, a rounding error could delay the end by one frame.
        var repetitions = _seconds <= 0 ? _times : (time + 1e-5) / _seconds;
        if (repetitions >= _times)
        {
            Overshoot = (float)Math.Max(0, time - (double)_seconds * _times);
            Apply(_backAndForth && _times % 2 == 0 ? 0 : 1);
            if (!Running) return;
            Running = false;
            Completed = true;
            Call(_onComplete);
            return;
        }
        var round = (int)repetitions;
        var progress = (float)(repetitions - round);
        Apply(_backAndForth && round % 2 == 1 ? 1 - progress : progress);
    }

    private bool TargetGone => Target switch
    {
        SceneObject sceneObject => sceneObject.Destroyed,
        Component component => component.Destroyed,
        Transform transform => transform.Owner.Destroyed,
        _ => false,
    };

    private void Begin()
    {
        _begun = true;
        _value.Begin();
        if (_bySpeed) _seconds = _seconds <= 0 ? 0 : _value.Distance / _seconds;
        Call(_onStart);
    }

    private void Apply(float progress)
    {
        try
        {
            _value.Apply(_curve?.Evaluate(progress) ?? _ease.Evaluate(progress));
        }
        catch (Exception exception)
        {
            Running = false;
            Log.Failure(Target ?? this, exception);
            return;
        }
        Call(_onUpdate);
    }

    private void Call(Action? action)
    {
        if (action == null) return;
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Failure(Target ?? this, exception);
        }
    }
}
