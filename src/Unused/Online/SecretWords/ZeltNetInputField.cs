/*
 * Sorts a typed code into one of three cases. Codes in secretKeys and trap words are handled here
 * and only reported, while any other text goes to ZeltNetActions. Its answer comes back later
 * through the events of NetState, and the handlers turn it into a message in the field.
 */
namespace Fernhallow;

/// <summary>A code without a reward. Only its use is reported.</summary>
public sealed record SecretPassword(string secret, int roomID, int secretID, IReadOnlyList<int> itemIDs, string answer);

/// <summary>
/// Field for codes that shows the reward for a code, but doesn't give it. Players use <see cref="HttpPasswordRequest"/> instead.
/// </summary>
public sealed class ZeltNetInputField : Component
{
    /// <summary>
    /// Compared with exact case, so "refillhallsale" isn't a trap and is sent to the service like
    /// any other code.
    /// </summary>
    private static readonly string[] _traps =
        ["RefillUniqueOffer", "RefillHallSale", "RefillSupremeOffer", "RefillOtherAppsSale", "RunPromoTv"];

    public IReadOnlyList<SecretPassword> secretKeys { get; init; } = [];
    public InputField _inputField { get => field ??= Require<InputField>(); init; } = null!;

    public void CallPromoCode()
    {
        // Without the service, secret codes and traps are skipped too.
        if (ZeltNetActions.instance is not { } service) return;
        var text = _inputField.Value;
        // Checked before the traps, so a word in both lists counts as a secret. Case is ignored
        // here.
        if (secretKeys.Any(k => k.secret.Equals(text, StringComparison.OrdinalIgnoreCase)))
        {
            FirebaseManager.SendEvents("Secret:_" + text);
        }
        else if (_traps.Contains(text, StringComparer.Ordinal))
        {
            FirebaseManager.SendEvents("Cheater", [("Code", text)]);
            _inputField.ShowMessage("Cheater cheater!");
        }
        else
        {
            service.CallPromoCode(text);
        }
    }

    /// <summary>
    /// A reward can belong to another game, so its reply is shown only if the game matches this
    /// project's name.
    /// </summary>
    public void OnRewardSuccess(PromoReward reward) =>
        _inputField.ShowMessage(reward.game == RuziDudaredov.KeysFile.ProjectName ? reward.reply : "Wrong game!");

    public void OnRewardFailed(string data) => _inputField.ShowMessage("u.u");

    protected override void OnCreated()
    {
        Listen(() => NetState.SuccesfullPromoEvent += OnRewardSuccess, () => NetState.SuccesfullPromoEvent -= OnRewardSuccess);
        Listen(() => NetState.FailedPromoEvent += OnRewardFailed, () => NetState.FailedPromoEvent -= OnRewardFailed);
    }

    protected override void OnEnabled() => _inputField.Value = "";
}
