namespace Fernhallow.Engine;

/// <summary>Plays several <see cref="FeedbackStep"/>s together, for example as the response to a tap.</summary>
public sealed class FeedbackPlayer : Component
{
    private readonly List<FeedbackStep> _waiting = [];
    private float _time;
    private bool _initialized;

    public List<FeedbackStep> Steps { get; } = [];

    public bool PlaysAtStart { get; set; }

    public bool Unscaled { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Seconds until the last active step has ended.</summary>
    public float TotalDuration
    {
        get
        {
            var longest = 0f;
            foreach (var step in Steps)
            {
                if (step.Active) longest = MathF.Max(longest, step.Delay + step.Duration);
            }
            return longest;
        }
    }

    /// <summary>Prepares all steps. The first <see cref="Play"/> does this automatically.</summary>
    public void Initialize()
    {
        _initialized = true;
        foreach (var step in Steps) step.Prepare(this);
    }

    /// <summary>Starts all active steps from the beginning. Does nothing on an inactive object.</summary>
    public void Play()
    {
        if (!Running) return;
        if (!_initialized) Initialize();
        if (IsPlaying) Stop();
        IsPlaying = true;
        _time = 0;
        _waiting.Clear();
        foreach (var step in Steps)
        {
            if (!step.Active) continue;
            if (step.Delay > 0) _waiting.Add(step);
            else step.Start();
        }
    }

    /// <summary>Stops all steps and leaves their changes as they are.</summary>
    public void Stop()
    {
        IsPlaying = false;
        _waiting.Clear();
        if (!_initialized) return;
        foreach (var step in Steps) step.Stop();
    }

    /// <summary>Stops all steps and undoes their changes.</summary>
    public void Reset()
    {
        Stop();
        if (!_initialized) return;
        foreach (var step in Steps) step.Reset();
    }

    protected override void OnStarted()
    {
        if (PlaysAtStart) Play();
    }

    protected override void OnDisabled()
    {
        if (IsPlaying) Stop();
    }

    protected override void OnFrame()
    {
        if (!IsPlaying) return;
        _time += Unscaled ? Time.UnscaledDelta : Time.Delta;
        for (var i = 0; i < _waiting.Count; i++)
        {
            if (_waiting[i].Delay > _time) continue;
            var step = _waiting[i];
            _waiting.RemoveAt(i--);
            step.Start();
        }
        if (_waiting.Count == 0 && _time >= TotalDuration) IsPlaying = false;
    }
}
