using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Gives the rewards for codes. Each code works only once on a device. Derived classes decide how a reward is shown.</summary>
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

    /// <summary>Length of the longest answer that fits into a field, in characters.</summary>
    private const int MaxReplyLength = 160;

    /// <summary>The answer to a code that was used before, or that belongs to another game.</summary>
    private protected const string AlreadyUsed = "u.u";

    /// <summary>The codes for developers that <see cref="CheckLocalCheats"/> handles.</summary>
    private protected static readonly IReadOnlyList<string> LocalCodes = [PointerDots, PointerCrosses, "ñ" + AdCode];

    private static readonly ResetAtRestart _reset = new(static () => waitToClick = -1);

    /// <summary>Number of the last click or answer. A timeout is ignored if the number has changed since it began.</summary>
    private int _attempt;

    /// <summary>Time of the last click, in seconds since the scene was loaded. All fields share it. −1 before the first click.</summary>
    public static double waitToClick { get; private set; } = -1;

    public bool isCheatBeingProcessed { get; private set; }

    public static bool IsValidEmail(string email) => Email().IsMatch(email);

    public void SendReward()
    {
        var now = Time.SinceSceneLoad;
        // if the saved time is later than now, it belongs to an earlier scene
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
        // Rewards of one type are added up, because giving a long list one by one would take too long.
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
                    CCPA.SetAge(Math.Clamp(bundles.Last().quantity, 1, 65)); // the last age is used, because ages can't be added up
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

    /// <summary>Called for the developers' code that gives large amounts of coins and gems.</summary>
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

    /// <summary>Called when the player sends an empty field.</summary>
    private protected virtual void OnEmptyInput() => _inputField?.Owner.ShakeHead();

    /// <summary>
    /// Called with true when a code was sent. Called with false when the request is over, but no answer has reached the field. This is so
    /// after an accepted code for testers.
    /// </summary>
    private protected virtual void OnPendingChanged(bool isPending) { }

    /// <summary>Lets the player try another code after two seconds, even if the last code hasn't been answered yet.</summary>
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
