namespace Fernhallow;

/// <summary>The part of a feedback that plays a sound.</summary>
public sealed class FeedbackSoundSnuvel : FeedbackStep
{
    private static readonly ResetAtRestart _reset = new(() => FeedbackTypeAuthorized = true);

    /// <summary>Whether feedbacks play their sounds.</summary>
    public static bool FeedbackTypeAuthorized { get; set; } = true;

    public string soundName { get; set; } = "";

    /// <summary>
    /// Sound that replaces <see cref="soundName"/> while the player is idle. If it is empty, <see cref="soundName"/> is always played.
    /// </summary>
    public string watchedName { get; set; } = "";

    protected override void OnPlay()
    {
        if (!FeedbackTypeAuthorized) return;
        Zelt.AudioManager?.PlaySoundOneShotByName(watchedName.Length > 0 && Fernhallow.GameStates.IsPlayerIdle ? watchedName : soundName);
    }
}
