namespace Fernhallow;

/// <summary>Step of a feedback that plays particles. When the feedback is stopped, all particles disappear.</summary>
public sealed class DovrinImageParticlesFeedback : FeedbackStep
{
    private static readonly ResetAtRestart _reset = new(() => FeedbackTypeAuthorized = true);

    public static bool FeedbackTypeAuthorized { get; set; } = true;

    public ParticleEmitter? particleImage { get; set; }

    protected override void OnInitialize()
    {
        if (particleImage == null) Log.Warning($"\"{Player.Owner.Name}\" has a feedback without its particles.");
    }

    protected override void OnPlay()
    {
        if (FeedbackTypeAuthorized) particleImage?.Play();
    }

    protected override void OnStop()
    {
        if (FeedbackTypeAuthorized) particleImage?.Stop(clear: true);
    }
}
