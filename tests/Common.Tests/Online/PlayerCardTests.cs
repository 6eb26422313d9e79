/*
 * Tests signing in with the player card and as a guest, using the card and session files in the
 * `accounts` folder. A typical test starts a village with `PlayAs`, sets `PlayGames.Confirm`,
 * calls `SignInWithCard`, then restarts or switches device and compares the user, the village and
 * whether a question is open. Between two starts, some tests delete, damage, lock or block the
 * files. `Card` and `Token` are worked out from `App.PersistentFolder` at each use, so a path kept
 * in a variable doesn't follow a later change of that folder.
 */
namespace Fernhallow.Tests;

/// <summary>Signs in with a player card, the alternative to an email address. A player card also has a saved game in the cloud.</summary>
public sealed class PlayerCardTests : TwoDevices
{
    [Fact]
    public void A_player_card_always_signs_in_to_the_same_account_even_after_a_restart()
    {
        PlayAs("Oak");
        // The player first refuses, so `SignInWithCard` ends through its callback and nobody may
        // be signed in.
        PlayGames.Confirm = static () => false;
        SignInWithCard();
        Assert.False(FirebaseManager.IsLoggedIn());
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        // `SignInWithCard` returns as soon as uploads are possible, so the second provider entry
        // is awaited here before the list is compared.
        Wait(static () => FirebaseManager.firebaseUser?.ProviderData.Count == 2);
        Assert.Equal(["google.com", "playgames.google.com"],
            FirebaseManager.firebaseUser!.ProviderData.Select(static p => p.ProviderId).Order());
        Assert.True(FirebaseManager.Instance.AuthProvidersManager.CheckIfProviderIsLogged(ProvidersID.Google));
        Assert.False(FirebaseManager.Instance.AuthProvidersManager.CheckIfProviderIsLogged(ProvidersID.Email));
        Assert.True(Send());
        // Only the form is checked: ten digits or slashes for the date, then a time of any length
        // with AM or PM.
        Assert.Matches("^Saved game at [0-9/]{10} [0-9:]+ [AP]M$", Description);

        // The id is kept now because `firebaseUser` is static and is read again after the switch.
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
    public void A_missing_player_card_is_reported_and_can_be_replaced()
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
        // The pattern also matches "player.json.new", so no half-written card is left from which
        // the player could be restored.
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(Card)!, "player.json*")) File.Delete(file);
        Game.Restart();
        Game.Run(0.1f);
        FirebaseManager.Instance.InitFirebase();
        var view = Scenes.Find<CloudDataView>()!;
        // The session itself survives without the card: the player stays logged in, but the
        // account can't be deleted until a new card exists.
        Wait(() => view.Status.key == "Cloud_NoCard");
        Assert.Equal((true, false, "Cloud_NoCard"), (FirebaseManager.IsLoggedIn(), view.deleteAccount.Interactable, view.Status.key));
        SignOut();
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
    }

    /// <summary>Ways to damage the file of the player card between two starts of the game.</summary>
    public static TheoryData<Action<string>> CardDamages => new()
    {
        static card => File.WriteAllText(card, ""),
        static card => File.WriteAllText(card, File.ReadAllText(card)[..30]),
        static card => File.WriteAllText(card, "{\"Token\":\"short\",\"HasAgreed\":true}"),
        static card => File.WriteAllBytes(card, [0, 255, 7]),
        File.Delete,
        static card => File.WriteAllText(card + ".new", "{\"Tok"), // a crash while the file was being written
        // a player card from a newer version of the game
        static card => File.WriteAllText(card, File.ReadAllText(card).Replace("}", ",\"Seal\":{\"wax\":\"red\"}}")),
    };

    /// <summary>
    /// The cases are delegates, which the test runner can't serialize, so they are not listed one
    /// by one during discovery.
    /// </summary>
    [Theory]
    [MemberData(nameof(CardDamages), DisableDiscoveryEnumeration = true)]
    public void A_damaged_player_card_still_leads_to_the_same_village(Action<string> damage)
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
        var player = PlayGames.LocalUser;
        Game.Restart();
        damage(Card);
        // True only for the card with the extra "Seal" field. It is read before the next start,
        // which may write the file again, and `File.Exists` covers the case in which the card was
        // deleted.
        var hasUnknownField = File.Exists(Card) && File.ReadAllText(Card).Contains("wax", StringComparison.Ordinal);
        // The clock now shows a time long before the card was made, and the sign-in must still
        // work.
        Game.Clock.Advance(TimeSpan.FromDays(-400));
        // The second start is a killed one and shows that the result of the first start has
        // lasted.
        for (var start = 0; start < 2; start++)
        {
            SwitchTo("mill", killed: start == 1);
            Assert.Equal((player, false, true), (PlayGames.LocalUser, IsQuestionOpen, Send()));
        }
        SignOut();
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        // The file is read without a check, so it must exist again even if it was deleted. A field
        // that this version doesn't know must still be in it.
        Assert.Equal((player, hasUnknownField), (PlayGames.LocalUser, File.ReadAllText(Card).Contains("wax", StringComparison.Ordinal)));
    }

    [Fact]
    public void The_account_files_of_another_player_never_replace_a_village_without_asking()
    {
        // The order matters: "pond" comes last, so the files and the player picked up after the
        // loop are those of the village "Beech".
        foreach (var (device, village) in (ReadOnlySpan<(string, string)>)[("mill", "Oak"), ("pond", "Beech")])
        {
            SwitchTo(device);
            PlayAs(village);
            PlayGames.Confirm = static () => true;
            SignInWithCard();
            Assert.True(Send());
        }
        // Only finished files are copied, not the temporary ones of a file that is being written.
        var (otherFiles, player) = (Directory.GetFiles(Path.GetDirectoryName(Card)!, "*.json"), PlayGames.LocalUser);
        SwitchTo("mill");
        Game.Restart();
        var folder = Path.GetDirectoryName(Card)!;
        // The copies replace the files of the same name on "mill" before its next start, which
        // therefore finds the player of "pond" beside the village "Oak".
        foreach (var file in otherFiles) File.Copy(file, Path.Combine(folder, Path.GetFileName(file)), overwrite: true);
        // The question was not answered at the first start, so it must be open again at the
        // second, with "Oak" still in place.
        for (var start = 0; start < 2; start++)
        {
            SwitchTo("mill");
            Assert.Equal((player, "Oak", true), (PlayGames.LocalUser, Village, IsQuestionOpen));
        }
        KeepCloudVillage();
        Assert.Equal("Beech", Village);
    }

    [Fact]
    public void A_player_card_that_another_program_has_locked_is_never_replaced()
    {
        PlayAs("Oak");
        PlayGames.Confirm = static () => true;
        SignInWithCard();
        Assert.True(Send());
        var player = PlayGames.LocalUser;
        Game.Restart();
        // A locked card is reported as "Cloud_Unreachable", unlike a missing one, which gives
        // "Cloud_NoCard". Signing in must fail here instead of making a new card.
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
        // With the lock gone, the same player returns, which would not happen if a new card had
        // been written in the meantime.
        SignInWithCard();
        Assert.Equal((player, false, true), (PlayGames.LocalUser, IsQuestionOpen, Send()));
    }

    [Fact]
    public void The_player_is_not_signed_in_if_the_player_card_cannot_be_saved()
    {
        PlayGames.Confirm = static () => true;
        // A folder that has the name of the temporary file keeps the card from being written.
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
    public void A_guest_is_signed_in_again_as_soon_as_the_locked_session_file_can_be_read()
    {
        AwaitCopyCheck(static () => FirebaseManager.Instance.SignInAnonymously());
        var guest = FirebaseManager.firebaseUser!.UserId;
        Game.Restart();
        using (new LockedFile(Token))
        {
            Game.Run(0.1f);
            FirebaseManager.Instance.InitFirebase();
            Assert.False(FirebaseManager.IsLoggedIn());
            // A failed attempt with another account must not make the game forget the guest whose
            // session is still locked.
            SignIn("nobody@fernhallow.example"); // this sign-in fails
        }
        // Nothing is called here, so the game has to read the session again by itself within 6
        // seconds.
        Game.Run(6);
        Assert.Equal(guest, FirebaseManager.firebaseUser?.UserId);
        FirebaseManager.Instance.SignOut();
        // This time saving fails instead of reading. The new guest is signed in anyway, and the
        // session must reach the disk within the 6 seconds after the folder is gone, because the
        // following start is a killed one.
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
    public void No_earlier_player_is_signed_in_if_the_new_session_could_not_be_saved()
    {
        Register("robin@fernhallow.example");
        Register("wren@fernhallow.example");
        // If the session can't be saved, the next start must sign in nobody rather than an account
        // from an older file.
        using (new BlockingFolder(Token + ".new"))
        {
            SignIn("robin@fernhallow.example");
            SwitchTo("mill");
            Assert.False(FirebaseManager.IsLoggedIn());
        }
        // The same steps without the folder succeed, so the empty result above came from the
        // failed save.
        SignIn("robin@fernhallow.example");
        SwitchTo("mill");
        Assert.Equal("robin@fernhallow.example", FirebaseManager.firebaseUser?.Email);
    }

    private static string Card => Path.Combine(App.PersistentFolder, "accounts", "player.json");

    private static string Token => Path.Combine(App.PersistentFolder, "accounts", "session.json");

    /// <summary>
    /// Returns after a refusal as well as after a success, so the caller has to check which one it
    /// was. `PlayGames.Confirm` must be set beforehand. Errors such as a locked card also have to
    /// reach the callback, or the wait would not end in time.
    /// </summary>
    private void SignInWithCard()
    {
        var isRefused = false;
        ZeltAuthenticationManager.Instance.GoogleAuthenticationManager.SignInWithGoogle("", () => isRefused = true);
        Wait(() => isRefused || CloudManager.Instance.CanUpload);
    }
}
