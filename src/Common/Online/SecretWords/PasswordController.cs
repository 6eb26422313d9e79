using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Pays what a code promises, once on a device. A window says how it pays.</summary>
public partial class PasswordController : PasswordsControllerBase
{
    private const string Local =
        """^("([^"\r\\]|\\["\r\\])*"|(?!\.)(?!.*\.\.)[a-z0-9.!#$%&'*+\-/=?^_{|}~`]*[a-z0-9!#$%&'*+\-/=?^_{|}~`])""";
    private const string Domain = @"@[a-z0-9]([\w.\-]*[a-z0-9])?\.[a-z]([a-z.]*[a-z])?$";

    private const string PointerDots = "ñDrawTouchDot";
    private const string PointerCrosses = "ñDrawTouchXMarkers";
    private const string AdCode = "RunVid";
    private const string CodesUsed = "CodesUsed";
    private const double ClickCooldownSeconds = 0.5;
    private const float AnswerTimeoutSeconds = 2;

    /// <summary>More fits into no field.</summary>
    private const int MaxReplyLength = 160;

    /// <summary>The answer to a word that was used before, or is for another game.</summary>
    private protected const string AlreadyUsed = "u.u";

    /// <summary>The codes that every field may know.</summary>
    private protected static readonly IReadOnlyList<string> LocalCodes = [PointerDots, PointerCrosses, "ñ" + AdCode];

    private static readonly ResetAtRestart _reset = new(static () => waitToClick = -1);

    /// <summary>Counts clicks and answers, so that only the last click without one is still waited for.</summary>
    private int _attempt;

    /// <summary>When the last click came. All fields share it.</summary>
    public static double waitToClick { get; private set; } = -1;

    public bool isCheatBeingProcessed { get; private set; }

    public static bool IsValidEmail(string email) => Email().IsMatch(email);

    public void SendReward()
    {
        var now = Time.SinceSceneLoad;
        // a later time is of an earlier scene
        if (now >= waitToClick && now - waitToClick < ClickCooldownSeconds && waitToClick >= 0) return;
        waitToClick = now;
        if (isCheatBeingProcessed || ShowsAnswer) return;
        if (inputText.Length == 0)
        {
            OnEmptyInput();
            return;
        }
        isCheatBeingProcessed = true;
        Run(TimeoutCheat(++_attempt));
        var (code, parameters) = Split(inputText);
        if (IsCheat(code))
        {
            CheckLocalCheats(code, parameters);
            return;
        }
        OnPendingChanged(true);
        OnButtonClick();
    }

    public override void OnRewardSuccess(RewardResponse reward)
    {
        isCheatBeingProcessed = false;
        _attempt++;
        var code = reward.word.Length > 0 ? reward.word : reward.Code;
        if (reward.game != RuziDudaredov.KeysFile.ProjectName || IsUsed(code))
        {
            ShowAnswer(AlreadyUsed);
            return;
        }
        Preferences.Set(CodesUsed, Preferences.GetText(CodesUsed) + code + ",");
        ShowAnswer(reward.reply.Length > MaxReplyLength ? reward.reply[..MaxReplyLength] + "…" : reward.reply);
        CheckExistingRewardBundlesAndDo(reward);
    }

    public override void OnRewardFail(RewardResponse? reward) => OnRewardFailed("");

    public override void OnRewardFailed(string data)
    {
        ShowAnswer(Localization.Get("Codes_Wrong"));
        isCheatBeingProcessed = false;
        _attempt++;
    }

    private protected static bool IsUsed(string code) =>
        Preferences.GetText(CodesUsed).Contains(code + ",", StringComparison.Ordinal);

    public virtual void CheckExistingRewardBundlesAndDo(RewardResponse reward)
    {
        // Presents of one kind are given together: a long list of them would take its time.
        foreach (var bundles in (reward.bundles ?? []).GroupBy(static b => b.reward_type.ToUpperInvariant()))
        {
            var bundle = new RewardResponseData
            {
                reward_type = bundles.Key, reply = bundles.First().reply, reward_name = bundles.First().reward_name,
                quantity = (int)Math.Min(bundles.Sum(static b => (long)Math.Max(0, b.quantity)), int.MaxValue),
            };
            switch (bundle.reward_type)
            {
                case "GEMS":
                    GiveGems(bundle);
                    break;
                case "COINS":
                    GiveCoins(bundle);
                    break;
                case "AGEGATE":
                    CCPA.SetAge(Math.Clamp(bundles.Last().quantity, 1, 65)); // ages don't add up
                    break;
            }
        }
    }

    public virtual void CheckLocalCheats(string code, string parameter = "")
    {
        Log.Info("CheckLocalCheats");
        FirebaseManager.SendEvents("Cheater", [("Code", code)]);
        if (code is PointerDots or PointerCrosses) PointerInput.SetActive(!PointerInput.IsShown, OnlyPointers: code == PointerDots);
        if (code.Contains(AdCode, StringComparison.Ordinal)) Zelt.Ads?.ShowVideoAd(null, "");
    }

    /// <summary>What a developer gets who asks for everything.</summary>
    public virtual void GimmeAllCheat() { }

    public virtual void GiveGems(RewardResponseData bundle) { }

    public virtual void GiveCoins(RewardResponseData bundle) { }

    public virtual void DoSpecialReward(int quantity) { }

    protected override void OnCreated()
    {
        Listen(() => OnSuccessCheat += OnRewardSuccess, () => OnSuccessCheat -= OnRewardSuccess);
        Listen(() => OnFailCheat += OnRewardFail, () => OnFailCheat -= OnRewardFail);
        _acceptButton.Clicked += SendReward;
    }

    /// <summary>Somebody has sent an empty field.</summary>
    private protected virtual void OnEmptyInput() => _inputField?.Owner.ShakeHead();

    /// <summary>An answer is awaited, or nobody waits for it any longer: a code for testers has none.</summary>
    private protected virtual void OnPendingChanged(bool isPending) { }

    /// <summary>Soon another code can be tried, though the answer to a slow one may still come.</summary>
    private IEnumerator<Wait> TimeoutCheat(int attempt)
    {
        yield return Wait.Seconds(AnswerTimeoutSeconds);
        if (attempt != _attempt) yield break;
        isCheatBeingProcessed = false;
        while (IsAwaiting) yield return Wait.Frame;
        if (attempt == _attempt) OnPendingChanged(false);
    }

    [GeneratedRegex(Local + Domain, RegexOptions.IgnoreCase)]
    private static partial Regex Email();
}
