using Fernhallow;

// This namespace keeps the class apart from the Tween of the engine.
namespace KVR_Framework;

/// <summary>
/// Changes a number from a start value to an end value, and calls back at each step. The tween changes nothing else: callers read
/// <see cref="Value"/>.
/// </summary>
public sealed class Tween(
    Tween.Config config, Func<float, float> easeFunction, Action<Tween>? updateCallback, Action<Tween>? finishCallback)
{
    public enum State
    {
        Running,
        Paused,
        Stopped,
    }

    public enum StopAction
    {
        CompleteInterpolationAndCallFinish,
        CallFinish,
        DoNothing,
    }

    public Config CurrentConfig { get; set; } = config;
    public State CurrentState { get; set; }

    /// <summary>Seconds that have passed.</summary>
    public float Time { get; set; }
    public float Progress { get; set; }
    public float DeltaProgress { get; set; }

    /// <summary>The current value. Before the first step it is 0, not the start value.</summary>
    public float Value { get; set; }
    public float DeltaValue { get; set; }
    public Action<Tween>? UpdateCallback { get; set; } = updateCallback;
    public Action<Tween>? FinishCallback { get; set; } = finishCallback;
    public Func<float, float> EaseFunction { get; set; } = easeFunction;

    public void Update(float elapsed)
    {
        if (CurrentState != State.Running) return;
        Time = Math.Clamp(Time + elapsed, 0, Math.Max(0, CurrentConfig.Duration));
        if (Time >= CurrentConfig.Duration) Stop(StopAction.CompleteInterpolationAndCallFinish);
        else UpdateInterpolation();
    }

    public void UpdateInterpolation()
    {
        // A tween without a duration is at its end immediately.
        var progress = CurrentConfig.Duration > 0 ? Time / CurrentConfig.Duration : 1;
        DeltaProgress = progress - Progress;
        Progress = progress;
        var value = CurrentConfig.StartValue + (CurrentConfig.EndValue - CurrentConfig.StartValue) * EaseFunction(progress);
        DeltaValue = value - Value;
        Value = value;
        UpdateCallback.Raise(this);
    }

    public void Pause()
    {
        if (CurrentState == State.Running) CurrentState = State.Paused;
    }

    public void Resume()
    {
        if (CurrentState == State.Paused) CurrentState = State.Running;
    }

    /// <summary>Ends the tween. Further calls do nothing.</summary>
    public void Stop(StopAction action)
    {
        if (CurrentState == State.Stopped) return;
        CurrentState = State.Stopped;
        if (action == StopAction.DoNothing) return;
        if (action == StopAction.CompleteInterpolationAndCallFinish)
        {
            Time = CurrentConfig.Duration;
            UpdateInterpolation();
        }
        FinishCallback.Raise(this);
    }

    /// <summary>Settings of a tween, with the IDs by which it is found.</summary>
    public sealed class Config
    {
        /// <summary>Settings for a tween that belongs to an object. Tweens of other objects can have the same ID.</summary>
        public Config(SceneObject sceneObject, string id, float startValue, float endValue, float duration, bool useUnscaledTime = false)
            : this(sceneObject.Id.ToInvariant() + id, startValue, endValue, duration, useUnscaledTime)
        {
            SceneObject = sceneObject;
            Id = id;
        }

        public Config(string uniqueId, float startValue, float endValue, float duration, bool useUnscaledTime = false)
        {
            Id = UniqueId = uniqueId;
            StartValue = startValue;
            EndValue = endValue;
            Length = MathF.Abs(endValue - startValue);
            Duration = duration;
            UseUnscaledTime = useUnscaledTime;
        }

        public SceneObject? SceneObject { get; set; }
        public string Id { get; set; }

        /// <summary>ID that only one registered tween can have.</summary>
        public string UniqueId { get; set; }
        public float StartValue { get; set; }
        public float EndValue { get; set; }
        public float Length { get; set; }
        public float Duration { get; set; }
        public bool UseUnscaledTime { get; set; }
    }
}
