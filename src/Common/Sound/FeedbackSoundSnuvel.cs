namespace Fernhallow;

/// <summary>The sound in a feedback.</summary>
public sealed class FeedbackSoundSnuvel : FeedbackStep
{
    private static readonly ResetAtRestart _reset = new(() => FeedbackTypeAuthorized = true);

    /// <summary>Off, feedbacks are seen but not heard.</summary>
    public static bool FeedbackTypeAuthorized { get; set; } = true;

    public string soundName { get; set; } = "";

    /// <summary>Heard in its place by whoever only watches; empty for the same sound.</summary>
    public string watchedName { get; set; } = "";

    protected override void OnPlay()
    {
        if (!FeedbackTypeAuthorized) return;
        Zelt.AudioManager?.PlaySoundOneShotByName(watchedName.Length > 0 && Fernhallow.GameStates.IsPlayerIdle ? watchedName : soundName);
    }
}
