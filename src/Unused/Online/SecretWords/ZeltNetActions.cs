/*
 * Posts a code together with the game name from ZeltCrossActions, and hands the answer to
 * NetState, whose events carry the result onward.
 */
namespace Fernhallow;

/// <summary>Sends a code to a service, which returns the reward for the code.</summary>
public sealed class ZeltNetActions : Component
{
    private static readonly ResetAtRestart _reset = new(static () => instance = null);

    public static ZeltNetActions? instance { get; private set; }

    public void CallPromoCode(string promoCode)
    {
        // An empty code or a missing game name ends the call silently: nothing is sent, and
        // NetState raises no event.
        if (promoCode.Length == 0 || ZeltCrossActions.instance?.GameName is not { Length: > 0 } game) return;
        var form = new Dictionary<string, string> { ["uuid"] = AdRules.NewUserId(), ["reward"] = promoCode, ["gameName"] = game };
        HttpRequestCore.Instance?.HTTPPOST(NetState.REWARD_URL, form, static answer =>
        {
            if (answer.IsDone) NetState.SuccesfullCall(answer.Text);
            else NetState.FailedCall(answer.Error);
        });
    }

    /// <summary>
    /// The first component created stays the instance, and later ones don't replace it.
    /// </summary>
    protected override void OnCreated() => instance ??= this;
}
