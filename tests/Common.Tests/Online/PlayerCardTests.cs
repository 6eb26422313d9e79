namespace Fernhallow.Tests;

/// <summary>The second way to sign in, with its saved game.</summary>
public sealed class PlayerCardTests : TwoDevices
{
    [Fact]
    public void A_player_with_a_card_is_one_account_and_finds_the_village_after_a_restart()
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => false;
        SignInWithCard();
        Assert.False(FirebaseManager.IsLoggedIn());
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Wait(static () => FirebaseManager.firebaseUser?.ProviderData.Count == 2);
        Assert.Equal(["google.com", "playgames.google.com"],
            FirebaseManager.firebaseUser!.ProviderData.Select(static p => p.ProviderId).Order());
        Assert.True(FirebaseManager.Instance.AuthProvidersManager.CheckIfProviderIsLogged(ProvidersID.Google));
        Assert.False(FirebaseManager.Instance.AuthProvidersManager.CheckIfProviderIsLogged(ProvidersID.Email));
        Assert.True(Send());
        Assert.Matches("^Saved game at [0-9/]{10} [0-9:]+ [AP]M$", Description);

        var id = FirebaseManager.firebaseUser.UserId;
        SwitchTo("mill");
        Assert.Equal((id, false, true), (FirebaseManager.firebaseUser!.UserId, IsQuestionOpen, CloudManager.Instance.CanUpload));
        PlayAs("Beech");
        Assert.True(Send());
        SignOut();
        SwitchTo("mill");
        Assert.False(FirebaseManager.IsLoggedIn() || PlayGames.IsAuthenticated);
    }

    [Fact]
    public void Whoever_lost_the_card_is_told_so_and_can_come_in_with_a_new_one()
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(Card)!, "player.json*")) File.Delete(file);
        Game.Restart();
        Game.Run(0.1f);
        FirebaseManager.Instance.InitFirebase();
        var view = Scenes.Find<CloudDataView>()!;
        Wait(() => view.Status.key == "Cloud_NoCard");
        Assert.Equal((true, false, "Cloud_NoCard"), (FirebaseManager.IsLoggedIn(), view.deleteAccount.Interactable, view.Status.key));
        SignOut();
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
    }

    /// <summary>Each is done to the card's own file between two starts.</summary>
    public static TheoryData<Action<string>> Harms => new()
    {
        static card => File.WriteAllText(card, ""),
        static card => File.WriteAllText(card, File.ReadAllText(card)[..30]),
        static card => File.WriteAllText(card, "{\"Token\":\"short\",\"HasAgreed\":true}"),
        static card => File.WriteAllBytes(card, [0, 255, 7]),
        File.Delete,
        static card => File.WriteAllText(card + ".new", "{\"Tok"), // a crash in the middle of a writing
        static card => File.WriteAllText(card, File.ReadAllText(card).Replace("}", ",\"Seal\":{\"wax\":\"red\"}}")), // of a newer version
    };

    [Theory]
    [MemberData(nameof(Harms), DisableDiscoveryEnumeration = true)]
    public void A_damaged_card_leads_to_the_same_village(Action<string> harm)
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
        var player = PlayGames.LocalUser;
        Game.Restart();
        harm(Card);
        var isSealed = File.Exists(Card) && File.ReadAllText(Card).Contains("wax", StringComparison.Ordinal);
        Game.Clock.Advance(TimeSpan.FromDays(-400));
        for (var start = 0; start < 2; start++)
        {
            SwitchTo("mill", killed: start == 1);
            Assert.Equal((player, false, true), (PlayGames.LocalUser, IsQuestionOpen, Send()));
        }
        SignOut();
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.Equal((player, isSealed), (PlayGames.LocalUser, File.ReadAllText(Card).Contains("wax", StringComparison.Ordinal)));
    }

    [Fact]
    public void Another_players_card_and_token_replace_no_village_without_a_question()
    {
        foreach (var (device, village) in (ReadOnlySpan<(string, string)>)[("mill", "Oak"), ("pond", "Beech")])
        {
            SwitchTo(device);
            PlayAs(village);
            PlayGames.Confirm = static () => true;
            SignInWithCard();
            Assert.True(Send());
        }
        // without the next state of a file that is being written
        var (theirs, player) = (Directory.GetFiles(Path.GetDirectoryName(Card)!, "*.json"), PlayGames.LocalUser);
        SwitchTo("mill");
        Game.Restart();
        var folder = Path.GetDirectoryName(Card)!;
        foreach (var file in theirs) File.Copy(file, Path.Combine(folder, Path.GetFileName(file)), overwrite: true);
        for (var start = 0; start < 2; start++)
        {
            SwitchTo("mill");
            Assert.Equal((player, "Oak", true), (PlayGames.LocalUser, Village, IsQuestionOpen));
        }
        KeepCloudVillage();
        Assert.Equal("Beech", Village);
    }

    [Fact]
    public void A_card_that_another_program_holds_is_waited_for_and_never_replaced()
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
        var player = PlayGames.LocalUser;
        Game.Restart();
        using (new LockedFile(Card))
        {
            Game.Run(0.1f);
            FirebaseManager.Instance.InitFirebase();
            Wait(static () => Scenes.Find<CloudDataView>()!.Status.key == "Cloud_Unreachable");
            SignOut();
            PlayGames.Confirm = static () => true;
            SignInWithCard();
            Assert.Equal((false, Localization.Get("on_unreachable")), (FirebaseManager.IsLoggedIn(), FirebaseErrorHandler.errorMessage));
        }
        SignInWithCard();
        Assert.Equal((player, false, true), (PlayGames.LocalUser, IsQuestionOpen, Send()));
    }

    [Fact]
    public void Without_room_for_a_card_nobody_is_signed_in_with_one()
    {
        PlayGames.Confirm = static () => true;
        using (new BlockingFolder(Card + ".new"))
        {
            SignInWithCard();
            Assert.Equal((false, false, Localization.Get("on_unreachable")),
                (FirebaseManager.IsLoggedIn(), PlayGames.IsAuthenticated, FirebaseErrorHandler.errorMessage));
        }
        SignInWithCard();
        Assert.True(Send());
    }

    [Fact]
    public void A_guest_finds_the_way_back_though_the_disk_refuses_for_a_while()
    {
        AwaitCopyCheck(static () => FirebaseManager.Instance.SignInAnonymously());
        var guest = FirebaseManager.firebaseUser!.UserId;
        Game.Restart();
        using (new LockedFile(Token))
        {
            Game.Run(0.1f);
            FirebaseManager.Instance.InitFirebase();
            Assert.False(FirebaseManager.IsLoggedIn());
            SignIn("nobody@fernhallow.example"); // in vain
        }
        Game.Run(6);
        Assert.Equal(guest, FirebaseManager.firebaseUser?.UserId);
        FirebaseManager.Instance.SignOut();
        using (new BlockingFolder(Token + ".new"))
        {
            AwaitCopyCheck(static () => FirebaseManager.Instance.SignInAnonymously());
            guest = FirebaseManager.firebaseUser!.UserId;
        }
        Game.Run(6);
        SwitchTo("mill", killed: true);
        Assert.Equal(guest, FirebaseManager.firebaseUser?.UserId);
    }

    [Fact]
    public void Whoever_has_left_stays_away_though_the_next_token_found_no_room()
    {
        Register("robin@fernhallow.example");
        Register("wren@fernhallow.example");
        using (new BlockingFolder(Token + ".new"))
        {
            SignIn("robin@fernhallow.example");
            SwitchTo("mill");
            Assert.False(FirebaseManager.IsLoggedIn());
        }
        SignIn("robin@fernhallow.example");
        SwitchTo("mill");
        Assert.Equal("robin@fernhallow.example", FirebaseManager.firebaseUser?.Email);
    }

    private static string Card => Path.Combine(App.PersistentFolder, "accounts", "player.json");

    private static string Token => Path.Combine(App.PersistentFolder, "accounts", "session.json");

    private void SignInWithCard()
    {
        var isRefused = false;
        ZeltAuthenticationManager.Instance.GoogleAuthenticationManager.SignInWithGoogle("", () => isRefused = true);
        Wait(() => isRefused || CloudManager.Instance.CanUpload);
    }
}
