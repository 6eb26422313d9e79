using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Fernhallow;

public delegate void SuccessCheatEvent(RewardResponse answer);

public delegate void FailCheatEvent(RewardResponse? answer);

/// <summary>
/// A field in which the player enters a code. The code is sent to the rewards service. If that service doesn't have the code, it is sent to
/// the service for testers.
/// </summary>
public partial class HttpPasswordRequest : Component
{
    private const string Rewards = "rewards";

    private static readonly ResetAtRestart _reset = new(static () => _pendingRequests = 0);

    private static int _pendingRequests;

    public static event SuccessCheatEvent? OnSuccessCheat;

    public static event FailCheatEvent? OnFailCheat;

    /// <summary>
    /// Callback for accepted codes that were entered in this field. The game never calls it, because all fields use
    /// <see cref="OnSuccessCheat"/>.
    /// </summary>
    public OnRewardResponse? OnRequestSuccess { get; init; }

    /// <summary>
    /// Callback for refused codes that were entered in this field. The game never calls it, because all fields use
    /// <see cref="OnFailCheat"/>.
    /// </summary>
    public Action? OnRequestError { get; init; }

    public required Button _acceptButton { get; init; }
    public InputField? _inputField { get; init; }

    /// <summary>
    /// Alternative to <see cref="_inputField"/>. At least one of the two has to be set. If both are set, they show the same text.
    /// </summary>
    public InputField? _inputFieldUI { get; init; }

    public string inputText
    {
        get => (_inputField ?? _inputFieldUI)?.Value.Trim() ?? ""; // pasted text often ends with a space
        set
        {
            _inputField?.Value = value;
            _inputFieldUI?.Value = value;
        }
    }

    /// <summary>Whether the field shows the answer to a code, not a code that the player has typed.</summary>
    private protected bool ShowsAnswer => (_inputField ?? _inputFieldUI) is { ShowsMessage: true };

    /// <summary>Whether a request with a code hasn't been answered yet.</summary>
    private protected static bool IsAwaiting => _pendingRequests > 0;

    private static string RewardsURL => ServiceAddresses.Of(Rewards) + "/api/claimV2/";

    public static void RedeemCheat(string code)
    {
        // The built-in list has codes with several words, such as "Mossy boots". They must not be split into a code and its parameters.
        var (word, rest) = !ServiceAddresses.IsSet(Rewards) && SecretWordTable.Find(code) is { } known
            ? (known.Text("word"), "") : Split(code);
        _ = CheatsManager.CleanParameters(rest, out var parameters);
        var form = new Dictionary<string, string>
        {
            ["uuid"] = App.DeviceId, ["reward"] = Uri.EscapeDataString(word.ToLowerInvariant()),
        };
        HttpRequestCore.Instance?.HTTPPOST(RewardsURL, form, TrackRequest(request =>
        {
            try
            {
                if (RewardResponseParser.ParseData(request.Text) is { bundles: not null } answer)
                {
                    Log.Info("Success");
                    answer.Code = word.ToLowerInvariant();
                    OnSuccessCheat.Raise(l => l(answer));
                    return;
                }
            }
            catch (JsonException)
            {
                Log.Info($"Cheats server response invalid ({request.Text.Length} letters)");
            }
            CallZeltCheat(word, parameters);
        }));
    }

    public static void CallZeltCheat(string cheat, string parameters = "")
    {
        cheat = cheat.Trim().Normalize().ToLowerInvariant(); // some keyboards write a letter and its accent as two characters
        var query = new Dictionary<string, string>();
        if (CheatsManager.IsSubscribed) query["dui"] = App.DeviceId;
        query["bundleName"] = App.Id;
        query["version"] = App.Version;
        query["lrc"] = CheatsManager.GetCheatUses(cheat).ToString(CultureInfo.InvariantCulture);
        if (parameters.Length > 0) query["params"] = parameters;
        var address = $"{CheatsManager.Domain}/game/redeem/{Uri.EscapeDataString(cheat)}";
        HttpRequestCore.Instance?.HTTPGET(address, query, TrackRequest(request =>
        {
            var why = $"Unknown code: {cheat}";
            try
            {
                if (!request.IsAnswered) why = "Error: " + request.Error;
                else if (CheatDefinition.CheatResponseParser.ParseData(request.Text) is { success: 1 } answer)
                {
                    Log.Info("Success");
                    CheatsManager.RedeemJSONCheats(answer.bundle?.json ?? "", cheat);
                    return;
                }
            }
            catch (JsonException)
            {
                why = $"ZeltCheats server response invalid ({request.Text.Length} letters)";
            }
            Log.Info(why);
            CheatsManager.TriggerResultNotification(why); // this shows the result to testers; the event below shows it in the input field
            OnFailCheat.Raise(static l => l(null));
        }));
    }

    public void OnButtonClick()
    {
        if (inputText.Length > 0 && HttpRequestCore.Instance != null) RedeemCheat(inputText);
    }

    /// <summary>Shows an answer in the field.</summary>
    private protected void ShowAnswer(string answer)
    {
        _inputField?.ShowMessage(answer);
        _inputFieldUI?.ShowMessage(answer);
    }

    /// <summary>
    /// Splits a text at its first space into a code and its parameters. If the code has special characters, the text isn't split.
    /// </summary>
    internal static (string Code, string Parameters) Split(string text) =>
        CodeAndRest().Match(text) is { Success: true } found ? (found.Groups[1].Value, found.Groups[2].Value) : (text, "");

    private static Action<FinishedRequest> TrackRequest(Action<FinishedRequest> answered)
    {
        _pendingRequests++;
        return request =>
        {
            _pendingRequests--;
            answered(request);
        };
    }

    [GeneratedRegex(@"^([a-zA-ZñÑ0-9\-_@]*)\s+(.*)")]
    private static partial Regex CodeAndRest();
}
