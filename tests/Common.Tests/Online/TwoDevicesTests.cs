/*
 * Drives signing in, sending and choosing between villages on two installations that use one
 * service. The main test is a random walk: PlayAction performs a step and notes in a model which
 * village the device must have, changing the model only when the player plays or accepts the cloud
 * copy, and the test then compares the stored name with it. The other tests are fixed sequences
 * about rejected tokens, a forgotten password and the question which village to keep. All start on
 * the device "mill", which the base class has already opened, and wait by running frames until an
 * answer has arrived.
 */
namespace Fernhallow.Tests;

/// <summary>Plays random actions on two devices that share two accounts.</summary>
public sealed class TwoDevicesTests : TwoDevices
{
    private const int Steps = 250;

    /// <summary>
    /// The fixed seed makes a failing step repeatable. One more or one fewer draw shifts all later
    /// steps, and UnreliableReplies receives this generator too.
    /// </summary>
    private readonly Random _random = new(12);
    /// <summary>
    /// The expected village of each device. The assertion reads it with the indexer, which throws
    /// for a missing key, so both devices need an entry from the start.
    /// </summary>
    private readonly Dictionary<string, string> _villages = new() { ["mill"] = "", ["pond"] = "" };
    private readonly Dictionary<string, int> _actionCounts = [];
    private int _villageNumber;

    [Fact]
    public void No_device_loses_its_village_unless_the_player_chooses_another_village()
    {
        Register("robin@fernhallow.example");
        SignOut();
        // The walk only signs in and never registers, so both accounts have to exist before the
        // first step.
        Register("wren@fernhallow.example");
        for (var step = 0; step < Steps; step++)
        {
            var action = PlayAction(_random.Next(100));
            _actionCounts[action] = _actionCounts.GetValueOrDefault(action) + 1;
            Assert.True(_villages[Device] == Village, $"Step {step}, {action}: {Device} has {Village} instead of {_villages[Device]}");
        }
        // Guards against a walk that passes because it hardly did anything: each of these actions
        // must have happened at least twice.
        Assert.All((string[])["play", "send", "keep the one there", "keep the one here", "sign in", "sign out", "kill"],
            action =>
            Assert.True(_actionCounts.GetValueOrDefault(action) > 1, $"{action}: {_actionCounts.GetValueOrDefault(action)} times"));
    }

    [Fact]
    public void A_token_that_the_service_rejects_is_renewed_before_it_expires()
    {
        PlayAs("Oak");
        Register("robin@fernhallow.example");
        // The tokens are revoked again before each request, because the request before has renewed
        // them and the next one would meet no rejection.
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
    public void An_online_service_sends_the_new_password_by_mail_and_the_game_opens_no_folder()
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
    public void Opening_the_account_window_offers_a_newer_copy_of_another_computer()
    {
        Register("robin@fernhallow.example");
        var player = FirebaseManager.firebaseUser!.UserId;
        PlayAs("brook");
        Assert.True(Send());
        // The newest copy comes first, so this is "brook". Putting it back after "mill" was sent
        // looks like an upload from elsewhere.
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
    public void The_question_about_a_village_closes_when_another_player_signs_in()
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
        // The local village is still "mill" and differs from the copy "brook", so the first
        // account raises the question again.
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

    /// <summary>
    /// Maps a number from 0 to 99 to an action and returns its name for the count. An open question
    /// takes the numbers below 70; the others reach the switch, so that 72 signs out and 90 changes
    /// the device while the question is still unanswered.
    /// </summary>
    private string PlayAction(int number)
    {
        Line = number % 5 == 0 ? CloudService.UnreliableReplies(_random) : CloudService.OkReply;
        if (IsQuestionOpen && number < 70)
        {
            if (number < 35)
            {
                CloudDifference.KeepLocalSave();
                StandInServer.AwaitAtMost(Game, 0.05f);
                return "keep the one here";
            }
            // Has to be read first, because KeepCloudVillage restarts the game.
            _villages[Device] = VillageIn(CloudManager.Instance.currentUser!.raw);
            KeepCloudVillage();
            return "keep the one there";
        }
        switch (number)
        {
            case < 30:
                // Both devices share the counter, as in "mill 1" and "pond 2", so no older or
                // foreign village can pass for the expected one.
                PlayAs(_villages[Device] = $"{Device} {++_villageNumber}");
                return "play";
            case < 55:
                return SendSafely();
            case < 68:
                if (FirebaseManager.IsLoggedIn()) SignOut();
                SignIn(_random.Next(2) == 0 ? "robin@fernhallow.example" : "wren@fernhallow.example");
                return "sign in";
            case < 74:
                SignOut();
                return "sign out";
            case < 88:
                if (number < 81) CloudManager.Instance.UploadLocalSave(); // the kill interrupts this upload
                SwitchTo(Device, killed: true);
                return "kill";
            default:
                SwitchTo(Device == "mill" ? "pond" : "mill");
                return "change";
        }
    }

    /// <summary>
    /// Checks at the service that a sent village arrived. After a reported failure nothing is
    /// compared, because a lost answer doesn't tell whether the copy was stored.
    /// </summary>
    private string SendSafely()
    {
        var user = FirebaseManager.firebaseUser?.UserId ?? "";
        var before = Service.Versions(user);
        if (!Send()) return "send in vain";
        var after = Service.Versions(user);
        Assert.Equal(_villages[Device], VillageIn(after[0]));
        if (before.Count > 0) Assert.Contains(before[0], after); // the copy that was replaced has to stay available as an earlier version
        return "send";
    }
}
