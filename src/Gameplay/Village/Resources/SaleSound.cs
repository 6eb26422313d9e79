namespace Fernhallow;

/// <summary>What a hand hears when it sells: the first thing of a quick row has a tone, the next ones only knock. There are hundreds
/// of them in an evening.</summary>
internal sealed class SaleSound : FeedbackStep
{
    /// <summary>Without a sale, until another row begins.</summary>
    private const double ResetSeconds = 9;

    private static double _last = double.NegativeInfinity;
    private static readonly ResetAtRestart _reset = new(static () => _last = double.NegativeInfinity);

    protected override void OnPlay()
    {
        if (!FeedbackSoundSnuvel.FeedbackTypeAuthorized) return;
        var isFirst = Time.RealSeconds > _last + ResetSeconds;
        _last = Time.RealSeconds;
        Zelt.AudioManager?.PlaySoundOneShotByName(isFirst ? "Sale_SFX_UI" : "SaleAgain_SFX_UI");
    }
}
