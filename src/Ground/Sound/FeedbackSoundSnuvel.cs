namespace Fernhallow;

/// <summary>The sound in a feedback.</summary>
public sealed class FeedbackSoundSnuvel : FeedbackStep
{
    private static readonly ResetAtRestart _reset = new(() => FeedbackTypeAuthorized = true);

    /// <summary>Off, feedbacks are seen but not heard.</summary>
    public static bool FeedbackTypeAuthorized { get; set; } = true;

    public string soundName { get; set; } = "";

    protected override void OnPlay()
    {
        if (FeedbackTypeAuthorized) Zelt.AudioManager?.PlaySoundOneShotByName(soundName);
    }
}
