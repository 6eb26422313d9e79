namespace Fernhallow;

/// <summary>
/// Sound of a sale. There are hundreds of sales in an evening. So in a quick series only the first sale plays a tone, and all further sales
/// play a short knock.
/// </summary>
internal sealed class SaleSound : FeedbackStep
{
    /// <summary>Seconds without a sale after which the next sale plays a tone again.</summary>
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
