namespace Fernhallow.Engine;

/// <summary>
/// Single effect of a <see cref="FeedbackPlayer"/>, such as a movement, a sound or a flash. The game defines steps of its own.
/// </summary>
public abstract class FeedbackStep
{
    /// <summary>Whether the step is played.</summary>
    public bool Active { get; set; } = true;

    /// <summary>Seconds between the start of the <see cref="FeedbackPlayer"/> and the start of this step.</summary>
    public float Delay { get; set; }

    /// <summary>Length of the step in seconds, without the delay.</summary>
    public virtual float Duration => 0;

    protected FeedbackPlayer Player { get; private set; } = null!; // set before the first hook runs

    internal void Prepare(FeedbackPlayer player)
    {
        Player = player;
        OnInitialize();
    }

    internal void Start() => OnPlay();

    internal void Stop() => OnStop();

    internal void Reset() => OnReset();

    /// <summary>Called once, before the step is played for the first time.</summary>
    protected virtual void OnInitialize() { }

    protected abstract void OnPlay();

    protected virtual void OnStop() { }

    /// <summary>Undoes the changes that the step has made.</summary>
    protected virtual void OnReset() { }
}
