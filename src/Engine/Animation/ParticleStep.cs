namespace Fernhallow.Engine;

public sealed class ParticleStep : FeedbackStep
{
    public ParticleEmitter? Emitter { get; set; }

    /// <summary>Number of particles that are emitted at once. 0 plays the emitter with its own settings.</summary>
    public int Burst { get; set; }

    public override float Duration => Emitter is { } emitter ? emitter.Duration + emitter.Lifetime.Most : 0;

    protected override void OnPlay()
    {
        if (Burst > 0) Emitter?.Burst(Burst);
        else Emitter?.Play();
    }

    protected override void OnStop() => Emitter?.Stop();
}
