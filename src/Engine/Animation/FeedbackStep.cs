namespace Fernhallow.Engine;

/// <summary>One part of a feedback: a movement, a sound, a flash. The game adds its own.</summary>
public abstract class FeedbackStep
{
    /// <summary>A step that is not active is left out.</summary>
    public bool Active { get; set; } = true;

    /// <summary>Seconds between the player's start and this step's.</summary>
    public float Delay { get; set; }

    /// <summary>Seconds it takes, without the delay.</summary>
    public virtual float Duration => 0;

    protected FeedbackPlayer Player { get; private set; } = null!; // set before any hook runs

    internal void Prepare(FeedbackPlayer player)
    {
        Player = player;
        OnInitialize();
    }

    internal void Start() => OnPlay();

    internal void Stop() => OnStop();

    internal void Reset() => OnReset();

    /// <summary>Once, before the first play.</summary>
    protected virtual void OnInitialize() { }

    protected abstract void OnPlay();

    protected virtual void OnStop() { }

    /// <summary>Puts back what the step has changed.</summary>
    protected virtual void OnReset() { }
}
