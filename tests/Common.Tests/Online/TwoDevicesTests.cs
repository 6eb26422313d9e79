namespace Fernhallow.Tests;

/// <summary>Two devices share two accounts, and anything can happen at any time.</summary>
public sealed class TwoDevicesTests : TwoDevices
{
    private const int Steps = 250;

    private readonly Random _dice = new(12);
    private readonly Dictionary<string, string> _villages = new() { ["mill"] = "", ["pond"] = "" };
    private readonly Dictionary<string, int> _done = [];
    private int _played;

    [Fact]
    public void No_device_ever_loses_its_village_unless_its_player_said_so()
    {
        Register("robin@fernhallow.example");
        SignOut();
        Register("wren@fernhallow.example");
        for (var step = 0; step < Steps; step++)
        {
            var what = Do(_dice.Next(100));
            _done[what] = _done.GetValueOrDefault(what) + 1;
            Assert.True(_villages[Device] == Village, $"Step {step}, {what}: {Device} has {Village} instead of {_villages[Device]}");
        }
        Assert.All((string[])["play", "send", "keep the one there", "keep the one here", "sign in", "sign out", "kill"],
            what => Assert.True(_done.GetValueOrDefault(what) > 1, $"{what}: {_done.GetValueOrDefault(what)} times"));
    }

    [Fact]
    public void A_token_that_a_service_takes_no_longer_is_renewed_though_by_the_clock_here_it_is_good()
    {
        PlayAs("Oak");
        Register("robin@fernhallow.example");
        RevokeTokens();
        Assert.True(Send());
        RevokeTokens();
        _ = FirebaseManager.firebaseAuth!.SetDisplayName("Wren");
        Wait(static () => FirebaseManager.firebaseAuth!.CurrentUser!.DisplayName == "Wren");
        RevokeTokens();
        FirebaseManager.Instance.DeleteAccount();
        Wait(static () => !FirebaseManager.IsLoggedIn());
    }

    [Fact]
    public void A_service_sends_its_letter_by_mail_and_no_folder_opens()
    {
        Register("robin@fernhallow.example");
        SignOut();
        OpenAccount().SwitchToSignInScreen();
        var panel = Scenes.Find<LoginView>(includeInactive: true)!;
        panel.emailField.Value = "robin@fernhallow.example";
        panel.recoverPassButton.Click();
        Wait(() => panel.passMsg.ActiveInScene);
        Assert.Equal(Localization.Get("Account_LetterMailed"), panel.passMsg.Label().Text);
        Assert.Empty(Game.Opened);
    }

    [Fact]
    public void Who_opens_the_account_is_asked_about_a_copy_that_another_computer_has_sent_since()
    {
        Register("robin@fernhallow.example");
        var player = FirebaseManager.firebaseUser!.UserId;
        PlayAs("brook");
        Assert.True(Send());
        var sentElsewhere = Service.Versions(player)[0];
        PlayAs("mill");
        Assert.True(Send());
        Service.Replace(player, sentElsewhere);
        OpenAccount();
        Assert.False(Scenes.Find<CloudDataView>()!.uploadSave.Interactable);
        Wait(static () => IsQuestionOpen);
        Assert.True(IsQuestionOpen);
        KeepCloudVillage();
        Assert.Equal("brook", Village);
    }

    [Fact]
    public void No_question_about_a_village_outlasts_its_players_sign_in()
    {
        Register("robin@fernhallow.example");
        PlayAs("brook");
        Assert.True(Send());
        SwitchTo("pond");
        PlayAs("mill");
        SignIn("robin@fernhallow.example");
        Assert.True(IsQuestionOpen);
        Register("wren@fernhallow.example");
        Assert.False(IsQuestionOpen);
        SignIn("robin@fernhallow.example");
        Assert.True(IsQuestionOpen);
        KeepCloudVillage();
        Assert.Equal("brook", Village);
    }

    private static AuthViewController OpenAccount()
    {
        var window = Scenes.Find<AuthViewController>()!;
        window.Owner.Get<MenuWindow>()!.Show(0, default, 0);
        return window;
    }

    private string Do(int dice)
    {
        Line = dice % 5 == 0 ? CloudService.UnreliableReplies(_dice) : CloudService.OkReply;
        if (IsQuestionOpen && dice < 70)
        {
            if (dice < 35)
            {
                CloudDifference.KeepLocalSave();
                StandInServer.AwaitAtMost(Game, 0.05f);
                return "keep the one here";
            }
            _villages[Device] = VillageIn(CloudManager.Instance.currentUser!.raw);
            KeepCloudVillage();
            return "keep the one there";
        }
        switch (dice)
        {
            case < 30:
                PlayAs(_villages[Device] = $"{Device} {++_played}");
                return "play";
            case < 55:
                return SendSafely();
            case < 68:
                if (FirebaseManager.IsLoggedIn()) SignOut();
                SignIn(_dice.Next(2) == 0 ? "robin@fernhallow.example" : "wren@fernhallow.example");
                return "sign in";
            case < 74:
                SignOut();
                return "sign out";
            case < 88:
                if (dice < 81) CloudManager.Instance.UploadLocalSave(); // in the middle of it
                SwitchTo(Device, killed: true);
                return "kill";
            default:
                SwitchTo(Device == "mill" ? "pond" : "mill");
                return "change";
        }
    }

    private string SendSafely()
    {
        var user = FirebaseManager.firebaseUser?.UserId ?? "";
        var before = Service.Versions(user);
        if (!Send()) return "send in vain";
        var after = Service.Versions(user);
        Assert.Equal(_villages[Device], VillageIn(after[0]));
        if (before.Count > 0) Assert.Contains(before[0], after); // what it has replaced can still be read
        return "send";
    }
}
