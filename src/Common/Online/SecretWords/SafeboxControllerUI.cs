namespace Fernhallow;

/// <summary>The window for redeeming codes. The player knocks at a door in the great tree, and gets coins for the right word.</summary>
public sealed class SafeboxControllerUI : PasswordController
{
    private const string Everything = "ñGimmeAll";
    private const int FewCoins = 30;

    public required Animator Door { get; init; }

    private int _mistakes;

    /// <summary>Label that explains why a code was refused, or gives a hint at another code.</summary>
    public required SceneObject Hint { get; init; }

    internal static SceneObject Compose()
    {
        var door = OakDoor.Compose(RectLayout.Center(460, 498, -290, -16));
        var field = Ui.Field(Ui.Key("Codes_Hint"), static _ => { }, RectLayout.Center(560, 108, 260, 6), limit: 40);
        // the field also shows the door's answers, which have two lines and need space around them
        field.Part("View").Rect = RectLayout.Fill(56, 12, 56, 12);
        foreach (var label in field.Part("View").Children) label.Label().Align = TextAlign.Center;
        var knock = Ui.TextButton(Ui.Key("Codes_Knock"), null, RectLayout.Center(310, 96, 260, -128));
        var excuse = Ui.Text("", RectLayout.Center(580, 104, 260, -240), 26).Hidden();
        var box = new SafeboxControllerUI
        {
            cheats = CheatsManager.IsAllowed ? [.. LocalCodes, Everything] : [],
            _acceptButton = knock.Button(),
            _inputField = field.Get<InputField>(),
            Door = door.Get<Animator>()!,
            Hint = excuse,
        };
        var window = new MenuWindow { HoldsUnsavedWork = true };
        return Ui.WindowCanvas(window, WindowIDs.SAFECODES_WINDOW_ID, Ui.Window(Ui.Key("Codes_Title"), 1180, 680, Ui.GoBack,
            door, Ui.Text(Ui.Key("Codes_Text"), RectLayout.Center(560, 150, 260, 150), 30), field, knock, excuse)).With(box);
    }

    public override void GiveCoins(RewardResponseData bundle) => AddCoinsParticles(bundle.quantity);

    public override void OnRewardSuccess(RewardResponse reward)
    {
        base.OnRewardSuccess(reward);
        var isRefused = inputText == AlreadyUsed;
        Door.Play(isRefused ? "Wrong" : "Right");
        if (isRefused) ShowHint(reward.game == RuziDudaredov.KeysFile.ProjectName ? "Codes_Used" : "Codes_Elsewhere");
    }

    public override void OnRewardFailed(string data)
    {
        base.OnRewardFailed(data);
        Door.Play("Wrong");
        var unknown = SecretWordTable.Words.Where(static w => !IsUsed(w.Text("word"))).ToArray();
        ShowHint(unknown.Length > 0 ? unknown[_mistakes++ % unknown.Length].Text("ask") : "Codes_Excuse");
    }

    public override void CheckLocalCheats(string code, string parameter = "")
    {
        base.CheckLocalCheats(code, parameter);
        if (code == Everything) GimmeAllCheat();
        inputText = "";
    }

    /// <summary>Gives the player enough coins and gems to buy everything.</summary>
    public override void GimmeAllCheat()
    {
        AddCoinsParticles(1_000_000);
        Rewards.Give(Reward.Gems(10_000), from: Door.Owner);
    }

    public void AddCoinsParticles(int amount)
    {
        if (amount > 0) Rewards.Give(Reward.Coins(amount) with { Pieces = amount < FewCoins ? amount : 10 }, from: Door.Owner);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var field = _inputField!;
        field.Submitted += _ => SendReward();
        // The field keeps the focus, so that the player can type another code.
        field.Submitted += _ => field.Focus();
        _acceptButton.Clicked += field.Focus;
        var window = Require<MenuWindow>();
        window.OnStartShowAnimation += () =>
        {
            if (ShowsAnswer) inputText = "";
            field.Focus();
        };
        window.OnStartShowAnimation += () => Hint.Active = false;
        window.OnStartHideAnimation += () => Door.Play("Closed"); // stops the animation of knocking and its sound while the window closes
    }

    /// <summary>Plays the clip "Wrong" and shows a hint, because the field was empty.</summary>
    private protected override void OnEmptyInput()
    {
        base.OnEmptyInput();
        Door.Play("Wrong");
        ShowHint("Codes_Silence");
    }

    private protected override void OnPendingChanged(bool isPending)
    {
        Door.Play(isPending ? "Asked" : "Closed");
        Hint.Active = false;
    }

    private void ShowHint(string key)
    {
        Hint.Label().Text = Localization.Get(key);
        Hint.Active = true;
    }
}
