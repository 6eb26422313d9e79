/*
 * Shows the coin and gem balances as numbers that move over several frames instead of jumping.
 * Events of CurrencyData feed one ShownBalance per currency, OnFrame advances both, and Write
 * copies a number to its label only when the text would change. Enabling starts again from the
 * stored balance, using the landing totals remembered when the counter was last disabled.
 */
namespace Fernhallow;

/// <summary>Counters for the player's coins and gems. The numbers rise while flying rewards land.</summary>
public sealed class CurrencyUI : Component
{
    private const float FeedbackCooldown = 0.07f;

    /// <summary>
    /// Static, so counters share one cooldown per currency: a coin landing on one counter can
    /// silence a coin landing on another shortly after.
    /// </summary>
    private static double lastCoinParticleArrivedFeedbackTime;
    private static double lastGemParticleArrivedFeedbackTime;

    private static readonly ResetAtRestart _reset = new(() =>
        lastCoinParticleArrivedFeedbackTime = lastGemParticleArrivedFeedbackTime = 0);

    private readonly ShownBalance _coins = new();
    private readonly ShownBalance _gems = new();
    /// <summary>
    /// Landing totals at the last disable. They stay at zero until then, so the first enable counts
    /// every earlier landing as missed.
    /// </summary>
    private (int Coins, int Gems) _counted;
    /// <summary>
    /// No balance is negative, so -1 never equals a shown number and forces the next write.
    /// </summary>
    private int _writtenCoins = -1;
    private int _writtenGems = -1;
    private int _writtenLanguage = -1;

    /// <summary>Id of the counter. A flying reward names the counter at its target, and only that counter plays its feedback.</summary>
    public string Id { get; set; } = "";

    public Label? coinsText { get; set; }
    public Label? gemsText { get; set; }
    public FeedbackPlayer? onCoinParticleArrivedFeedback { get; set; }
    public FeedbackPlayer? onGemParticleArrivedFeedback { get; set; }

    /// <summary>Approximate number of seconds until a counter reaches a new balance.</summary>
    public float animationTime { get; set; } = 0.3f;

    public CurrencyData currencyData { get => field ??= CurrencyManager.Instance.CurrencyData; set; } = null!;

    protected override void OnEnabled()
    {
        Listen(currencyData, c => c.OnCoinsUpdated += _coins.FollowDecrease, c => c.OnCoinsUpdated -= _coins.FollowDecrease);
        Listen(currencyData, c => c.OnCoinParticleArrived += OnCoinParticleArrived, c => c.OnCoinParticleArrived -= OnCoinParticleArrived);
        Listen(currencyData, c => c.OnCoinParticleSpawned += _coins.ParticleSpawned,
            c => c.OnCoinParticleSpawned -= _coins.ParticleSpawned);
        Listen(currencyData, c => c.OnGemsUpdated += _gems.FollowDecrease, c => c.OnGemsUpdated -= _gems.FollowDecrease);
        Listen(currencyData, c => c.OnGemParticleArrived += OnGemParticleArrived, c => c.OnGemParticleArrived -= OnGemParticleArrived);
        Listen(currencyData, c => c.OnGemParticleSpawned += _gems.ParticleSpawned, c => c.OnGemParticleSpawned -= _gems.ParticleSpawned);
        // Landings raise no handler here while the counter is disabled, so the totals are compared
        // instead. With 5 coins landed at disable and 8 now, hasMissed is true.
        _coins.Reset(currencyData.Coins, hasMissed: currencyData.Landed.Coins != _counted.Coins);
        _gems.Reset(currencyData.Gems, hasMissed: currencyData.Landed.Gems != _counted.Gems);
        Write();
    }

    protected override void OnDisabled() => _counted = currencyData.Landed;

    protected override void OnFrame()
    {
        _coins.Step(animationTime, Time.Delta);
        _gems.Step(animationTime, Time.Delta);
        Write();
    }

    private void OnCoinParticleArrived(string targetId)
    {
        // Runs for every enabled counter, whatever the target, because they all show the same
        // balance. Only the feedback depends on the id.
        _coins.ParticleArrived(currencyData.Coins);
        if (targetId == Id) Play(onCoinParticleArrivedFeedback, ref lastCoinParticleArrivedFeedbackTime);
    }

    private void OnGemParticleArrived(string targetId)
    {
        _gems.ParticleArrived(currencyData.Gems);
        if (targetId == Id) Play(onGemParticleArrivedFeedback, ref lastGemParticleArrivedFeedbackTime);
    }

    private static void Play(FeedbackPlayer? feedback, ref double last)
    {
        var now = Time.Seconds;
        // Measured from the last accepted landing, since a skipped one leaves the time unchanged.
        // After feedback at 1.00 s, a landing at 1.05 s is skipped and one at 1.08 s plays.
        if (now - last < FeedbackCooldown) return;
        last = now;
        feedback?.Play();
    }

    private void Write()
    {
        var language = Localization.HasInstance ? Localization.Instance.selectedLanguage : 0;
        // Forgetting both written numbers makes unchanged balances be formatted again after a
        // change of language.
        if (language != _writtenLanguage) (_writtenLanguage, _writtenCoins, _writtenGems) = (language, -1, -1);
        Write(coinsText, _coins.Shown, ref _writtenCoins);
        Write(gemsText, _gems.Shown, ref _writtenGems);
    }

    private static void Write(Label? label, int shown, ref int written)
    {
        // A missing label leaves the written number untouched, so a label assigned later is filled
        // on the next frame.
        if (shown == written || label == null) return;
        written = shown;
        label.Text = Numbers.Format(shown);
    }
}
