/*
 * Uses the account window to register, sign in, recover a password and handle the cloud copy, and
 * checks both what the player sees and what is stored on the disk. The base class has opened the
 * window before a test begins, and after a restart the test opens the window it needs. Answers
 * arrive while the game runs, so a step is usually followed by an Await for its visible result. If
 * services.json names no service, the built-in one answers and keeps its data in Folder. Several
 * tests damage, lock or read the files there to cause or examine a failure.
 */
using System.Net;
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>Registers, signs in and signs out in the account window, as players do.</summary>
public sealed class AccountTests : AccountGame
{
    private static string Folder => Path.Combine(App.PersistentFolder, "accounts");

    [Fact]
    public void A_player_stays_signed_in_over_a_restart_until_signing_out()
    {
        Register("Robin", Robin, "acorns");
        Assert.Equal(("Robin", Robin), (FirebaseManager.firebaseUser!.DisplayName, FirebaseManager.firebaseUser.Email));
        Assert.Contains(Scenes.FindAll<Label>(), static l => l.Text == Robin);
        // The password must not be readable in the files directly in this folder. GetFiles doesn't
        // look into subfolders.
        Assert.DoesNotContain("acorns", string.Concat(Directory.GetFiles(Folder).Select(File.ReadAllText)));

        Restart();
        Open();
        // No password is entered after the restart, so the player can only be signed in through
        // the stored session. After signing out, the next restart must not bring the session back.
        Await(FirebaseManager.IsLoggedIn);
        Press("Sign out");
        Await(static () => !FirebaseManager.IsLoggedIn());
        Assert.True(Panel<RegisterView>().Running);
        Restart();
        Open();
        Assert.False(FirebaseManager.IsLoggedIn());
        SignIn(Robin, "acorns");
        Await(FirebaseManager.IsLoggedIn);
        // Neither the password nor the address may appear in the game's log.
        Assert.DoesNotContain(Game.Lines, static l => l.Text.Contains("acorns", StringComparison.Ordinal)
            || l.Text.Contains(Robin, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.15f)]
    public void A_double_click_on_Create_account_does_not_hit_the_button_Sign_out(float delay)
    {
        var panel = Panel<RegisterView>();
        (panel.displayNameField.Value, panel.emailField.Value, panel.passwordField.Value) = ("Robin", Robin, "acorns");
        var create = panel.createAccountButton.Owner.Transform;
        // A point 15 percent inside the corner of the button. After the registration, the button
        // "Sign out" lies at the same point, which makes an accidental second tap possible.
        var corner = create.ToScreen(create.Bounds.Min + 0.15f * create.Bounds.Size);
        Game.Tap(corner);
        // Waits for the moment when "Sign out" is the topmost button at this point. The second tap
        // comes at once or 0.15 seconds later and has to be ignored.
        Await(() => EventSystem.HitsAt(corner)[0].GetAbove<Button>()?.Owner.GetBelow<Label>()[0].Text == "Sign out");
        Game.Run(delay);
        Game.Tap(corner);
        // Gives an unwanted sign-out enough time to take effect before the check.
        Game.Run(2);
        Assert.True(FirebaseManager.IsLoggedIn());
    }

    [Fact]
    public void Each_wrong_input_shows_its_own_message()
    {
        // Each case fills in the form a little further, so the first wrong field decides the
        // message: the name, then the address, then the password. An address in angle brackets
        // after a name is refused as invalid.
        foreach (var (name, email, password, errorKey) in (ReadOnlySpan<(string, string, string, string)>)
        [
            ("", "", "", "on_create_account_empty_name"), ("Robin", "", "", "on_create_account_mail_empty"),
            ("Robin", "Robin <robin@a.example>", "acorns", "on_create_account_invalid_mail"),
            ("Robin", Robin, "", "on_create_account_empty_pass"),
            ("Robin", Robin, "oak", "on_weak_password"),
        ])
        {
            Register(name, email, password, errorKey);
        }
        Register("Robin", Robin, "acorns");
        Press("Sign out");
        Await(static () => !FirebaseManager.IsLoggedIn());
        // Capital letters don't make a different address, so this one is already in use.
        Register("Other", Robin.ToUpperInvariant(), "other-acorns", "on_email_in_use");
        foreach (var (email, password, errorKey) in (ReadOnlySpan<(string, string, string)>)
        [
            ("", "", "on_create_account_mail_empty"), ("robin", "x", "on_create_account_invalid_mail"),
            (Robin, "", "on_create_account_empty_pass"),
            (Robin, "wrong-acorns", "on_wrong_password"), ("nobody@fernhallow.example", "acorns", "on_account_dont_exist"),
        ])
        {
            SignIn(email, password);
            // SignIn doesn't wait for the answer. The message has to change with each case, so
            // waiting for the expected text also shows that the previous message is gone.
            Await(() => ShownMessage<LoginView>() == Localization.Get(errorKey));
            Assert.Equal(Localization.Get(errorKey), ShownMessage<LoginView>());
            // After each error the button has to be usable again, or the player couldn't correct
            // the input.
            Assert.True(Panel<LoginView>().loginButton.Interactable);
        }
        Assert.False(FirebaseManager.IsLoggedIn());
    }

    [Fact]
    public void Only_the_password_from_the_recovery_mail_replaces_a_forgotten_password()
    {
        Register("Robin", Robin, "acorns");
        Press("Sign out");
        Game.Run(0.3f);
        // Only changes to the form for signing in. The empty fields are refused there.
        SignIn("", "");
        var panel = Panel<LoginView>();
        panel.emailField.Value = Robin;
        Press("Forgot your password?");
        Await(() => panel.passMsg.Active);
        // The game opens the folder with the letters for the player, exactly once.
        Assert.Equal(Path.Combine(Folder, "letters"), Assert.Single(Game.Opened));
        // Read before the folder is deleted below, because the password is needed afterwards.
        var letter = File.ReadAllLines(Path.Combine(Folder, "letters", "new-password.txt"));
        // Asking for the mail doesn't let anyone in: a password that isn't in the mail is still
        // refused.
        SignIn(Robin, "guessed-acorns");
        Await(() => ShownMessage<LoginView>() == Localization.Get("on_wrong_password"));
        Assert.False(panel.passMsg.Active); // the message about the mail is hidden, because the error appears at the same place
        Directory.Delete(Path.Combine(Folder, "letters"), recursive: true); // the player deletes the mail after reading it
        Assert.False(FirebaseManager.IsLoggedIn());
        // The new password is the line with 12 characters and no space. Single throws if no line
        // or more than one line fits, so a change in the wording of the mail shows up here.
        SignIn(Robin, letter.Single(static l => l.Length == 12 && !l.Contains(' ', StringComparison.Ordinal)));
        Await(FirebaseManager.IsLoggedIn);
        Press("Sign out");
        Game.Run(0.3f);
        SignIn(Robin, "acorns"); // fails, because the password in the mail has replaced the password "acorns"
        Await(() => ShownMessage<LoginView>() == Localization.Get("on_wrong_password"));
        Assert.False(FirebaseManager.IsLoggedIn());
    }

    [Fact]
    public void A_recovery_mail_is_deleted_after_its_use_or_after_a_day_and_is_private()
    {
        Register("Robin", Robin, "acorns");
        FirebaseManager.Instance.ChangePass(Robin, "");
        var letters = Path.Combine(Folder, "letters");
        Await(() => Directory.Exists(letters) && Directory.GetFiles(letters).Length > 0);
        // Only the owner may read, write or enter the folder. Windows has no such file modes, so
        // the check is left out there.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(Folder));
        Restart();
        Open();
        // A mail that hasn't been used survives a restart within the day.
        Assert.Single(Directory.GetFiles(letters));
        Press("Sign out");
        Await(static () => !FirebaseManager.IsLoggedIn());
        SignIn(Robin, File.ReadAllLines(Directory.GetFiles(letters)[0])
            .Single(static l => l.Length == 12 && !l.Contains(' ', StringComparison.Ordinal)));
        Await(FirebaseManager.IsLoggedIn);
        Assert.Empty(Directory.GetFiles(letters)); // a mail is deleted after its password was used
        // Requests a second mail that is never used, so that only its age can be the reason for
        // deleting it.
        FirebaseManager.Instance.ChangePass(Robin, "");
        Await(() => Directory.GetFiles(letters).Length > 0);
        // 25 hours are more than the day for which a mail is kept. The test looks for the deletion
        // after the next start.
        Game.Clock.Advance(TimeSpan.FromHours(25));
        Restart();
        Open();
        Assert.Empty(Directory.GetFiles(letters));
    }

    /// <summary>
    /// Each text is valid JSON, so reading it as JSON succeeds and the trouble lies in the
    /// contents, such as missing entries or null in place of a list or an account.
    /// </summary>
    [Theory]
    [InlineData("session.json", "{}")]
    [InlineData("session.json", "{\"User\":{\"UserId\":\"a\"},\"RefreshToken\":\"b\"}")]
    [InlineData("accounts.json", "{\"Secret\":null,\"Accounts\":null}")]
    [InlineData("accounts.json", "{\"Secret\":\"bm8gc2VjcmV0?\"}")]
    [InlineData("accounts.json", "{\"Accounts\":[null,{\"Id\":null,\"Email\":null,\"Sessions\":null,\"Providers\":null,\"Password\":{}}]}")]
    public void Players_can_register_although_an_account_file_is_damaged(string file, string text)
    {
        // No account has been registered yet, so the folder may be missing. The call does nothing
        // if it exists.
        Directory.CreateDirectory(Folder);
        Restart(before: () => File.WriteAllText(Path.Combine(Folder, file), text));
        Open();
        Assert.False(FirebaseManager.IsLoggedIn());
        Register("Robin", Robin, "acorns");
        // The second restart shows that the registration has left files that can be read again.
        // Without it, an account held only in memory would pass.
        Restart();
        Open();
        Assert.True(FirebaseManager.IsLoggedIn());
    }

    [Theory]
    [InlineData("", true)] // another program has locked the file, and an empty list of accounts must not replace it
    [InlineData(".new", false)] // a folder of this name keeps the game from writing the new file
    public void No_account_is_lost_when_the_account_file_is_locked_or_not_writable(string file, bool isLocked)
    {
        Register("Robin", Robin, "acorns");
        Press("Sign out");
        Await(static () => !FirebaseManager.IsLoggedIn());
        const string wren = "wren@fernhallow.example";
        var accounts = Path.Combine(Folder, "accounts.json");
        Restart();
        Open();
        // The obstacle is at accounts.json itself or at accounts.json.new and exists only during
        // this one registration. The cast gives both kinds of obstacle a common type.
        using (isLocked ? new LockedFile(accounts + file) : (IDisposable)new BlockingFolder(accounts + file))
            Register("Wren", wren, "acorns", "on_unreachable");
        Register("Wren", wren, "acorns"); // the failed registration hasn't reserved the address
        Press("Sign out");
        Await(static () => !FirebaseManager.IsLoggedIn());
        // Signing in with the first account shows that the failed and the repeated registration
        // have both kept it.
        SignIn(Robin, "acorns");
        Await(FirebaseManager.IsLoggedIn);
    }

    [Fact]
    public void A_recovery_mail_replaces_a_password_whose_record_is_damaged()
    {
        Register("Robin", Robin, "acorns");
        Press("Sign out");
        Await(static () => !FirebaseManager.IsLoggedIn());
        var accounts = Path.Combine(Folder, "accounts.json");
        // Changes the number 210000 in the stored file to 2100000000. After that, even the right
        // password is refused, with the same message as a wrong one.
        Restart(before: () =>
            File.WriteAllText(accounts, File.ReadAllText(accounts).Replace("210000", "2100000000", StringComparison.Ordinal)));
        Open();
        SignIn(Robin, "acorns");
        Await(() => ShownMessage<LoginView>() == Localization.Get("on_wrong_password"));
        // The address is still in the field from the attempt before, so it doesn't have to be
        // entered again.
        Press("Forgot your password?");
        Await(() => Panel<LoginView>().passMsg.Active);
        SignIn(Robin, File.ReadAllLines(Directory.GetFiles(Path.Combine(Folder, "letters"))[0])
            .Single(static l => l.Length == 12 && !l.Contains(' ', StringComparison.Ordinal)));
        Await(FirebaseManager.IsLoggedIn);
    }

    [Fact]
    public void No_damaged_file_contains_the_address_of_a_deleted_account()
    {
        Register("Robin", Robin, "acorns");
        var accounts = Path.Combine(Folder, "accounts.json");
        // Cuts off the last three characters, so the file is no longer complete JSON when the game
        // starts.
        Restart(before: () => File.WriteAllText(accounts, File.ReadAllText(accounts)[..^3]));
        Open();
        // The player is still signed in although the account file is damaged, which makes it
        // possible to delete the account.
        Await(FirebaseManager.IsLoggedIn);
        FirebaseManager.Instance.DeleteAccount();
        Await(static () => !FirebaseManager.IsLoggedIn());
        // Looks through all files directly in the folder, so the address would also be found in a
        // damaged file that was put aside under another name.
        Assert.DoesNotContain(Robin, string.Concat(Directory.GetFiles(Folder).Select(File.ReadAllText)));
    }

    [Fact]
    public void The_cloud_village_replaces_the_local_one_if_the_player_chooses_it()
    {
        Money.AddCoins(500);
        Register("Robin", Robin, "acorns");
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        // The copy has 500 coins and the village now has 577, so the two differ and the result
        // shows which one was kept.
        Money.AddCoins(77);
        CloudManager.SaveDate!.SetValue(new DateTime(2026, 4, 1)); // makes the copy look as if it came from another device
        // The check has already been done in this session. It is reset so that the download
        // compares the village and the copy again, and this has to happen after the date was
        // changed.
        CloudManager.Instance.SaveChecked = false;
        CloudManager.Instance.DownloadDataFromCloud();
        Await(static () => Scenes.Find<CloudDifferenceManager>() != null);
        Game.Run(0.3f);
        Game.SaveScreenshot("two-villages");
        Assert.Contains(Scenes.FindAll<Label>(), static l => l.Text == "x577 coins");
        Press("Keep the one up there");
        // Taking the copy loads the village again, so its coins can be compared only when loading
        // has finished.
        Game.RunUntil(static () => Scenes.Active?.Name == MainGame.Name && FernhallowGameManager.Instance.FinishedLoading);
        Assert.Equal(500, Money.Coins);
        Await(static () => CloudManager.Instance.SaveChecked);
        // the game has stored that this device already has the copy, so there is no question
        Assert.Null(Scenes.Find<CloudDifferenceManager>());
    }

    [Fact]
    public void Only_an_existing_cloud_copy_can_be_deleted_and_its_date_is_shown()
    {
        Register("Robin", Robin, "acorns");
        Await(static () => IsMessageShown("Cloud_None"));
        var delete = Scenes.Find<CloudDataView>()!.deleteAccount;
        // Without a copy the button for deleting it is disabled. The state of the button and the
        // text are compared together at each stage.
        Assert.Equal((false, "Not sent"), (delete.IsInteractable, Sent()));
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        Assert.Equal((true, "Sent: 01/05, 12:00"), (delete.IsInteractable, Sent()));
        Press("Delete copy");
        delete.Interactable = false; // disables this button, because the button that confirms the deletion has the same text
        Press("Delete copy");
        Await(static () => IsMessageShown("Cloud_Deleted"));
        Assert.Equal((false, "Not sent"), (delete.IsInteractable, Sent()));
        Game.SaveScreenshot("copy-deleted");
        // The deletion has to last: after a restart the game looks for a copy again and must not
        // find one.
        Restart();
        Open();
        Await(static () => IsMessageShown("Cloud_None"));
        Assert.Equal("Not sent", Sent());

        // The text about the last copy is in the last label of the panel.
        static string Sent() => Scenes.Find<CloudDataView>()!.content.GetBelow<Label>()[^1].Text;
    }

    [Fact]
    public void A_cloud_copy_that_cannot_be_written_is_reported_as_not_sent()
    {
        // Answers the question of the player card with yes, so that signing in with it needs no
        // further input.
        PlayGames.Confirm = static () => true;
        SignIn("", "");
        Press("Player card");
        Await(static () => CloudManager.Instance.CanUpload);
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        // The first copy has created the folder of this player. Single also makes sure that there
        // is just one.
        var games = Directory.GetDirectories(Path.Combine(Folder, "games")).Single();
        // a folder at the path of the next copy, so that the copy can't be written
        Directory.CreateDirectory(Path.Combine(games, "000000002.village.new"));
        Money.AddCoins(77);
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_NotSent"));
    }

    [Fact]
    public void A_failed_upload_is_also_reported_while_the_account_window_is_closed()
    {
        Register("Robin", Robin, "acorns");
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        // The account window has to be closed first, because it lies above the settings.
        MenuController.Instance.HideWindow(AccountWindow.Id);
        Game.Run(0.5f);
        MenuController.Instance.GoBack(); // closes the settings, which lie below the account window
        Money.AddCoins(77);
        CloudManager.SaveDate!.SetValue(new DateTime(2026, 4, 1));
        CloudManager.Instance.SaveChecked = false;
        CloudManager.Instance.DownloadDataFromCloud();
        // The question has to be on the screen before the service is replaced, because the
        // download that leads to it needs a working service.
        Await(static () => Scenes.Find<CloudDifferenceManager>() != null);
        // From here on the service answers with status 502, so the upload fails. The returned
        // action brings the working service back and has to be called before "Try again".
        var repair =
            ServiceClient.ReplaceBuiltInHandler(GraphClient.Service, static _ => new HttpResponseMessage(HttpStatusCode.BadGateway));
        Game.Run(0.6f); // the question ignores taps in its first moment, because the player may have tapped the village
        Press("Keep the one here");
        Await(static () => IsMessageShown("Cloud_FlyAgain"));
        Game.Run(0.5f);
        Game.SaveScreenshot("not-sent");
        repair();
        var hasArrived = false;
        // Registered before the tap, so that a quick success isn't missed.
        CloudManager.OnUploadSuccess += () => hasArrived = true;
        Press("Try again");
        Await(() => hasArrived);
        // After the successful attempt the message about the failure has to be gone as well.
        Assert.Equal((true, false), (hasArrived, IsMessageShown("Cloud_FlyAgain")));
    }

    [Fact]
    public void A_guest_can_send_a_cloud_copy_and_is_warned_before_signing_out()
    {
        SignIn("", "");
        Press("As a guest");
        Await(FirebaseManager.IsLoggedIn);
        Await(static () => CloudManager.Instance.CanUpload);
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        // A guest doesn't leave at once: the first tap only shows the warning, and "Stay" closes
        // it without signing out.
        Press("Sign out");
        Press("Stay");
        Assert.True(FirebaseManager.IsLoggedIn());
        Assert.Contains(Scenes.FindAll<Label>(), static l => l.Text == "Guest");
    }

    [Fact]
    public void An_error_message_disappears_as_soon_as_the_player_edits_the_field()
    {
        Register("Robin", "robin", "acorns", "on_create_account_invalid_mail");
        Panel<RegisterView>().emailField.Focus();
        // A single typed character is enough to remove the message. The form doesn't have to be
        // sent again.
        TextEntry.Type("@");
        Assert.Equal("", ShownMessage<RegisterView>());
    }

    [Fact]
    public void No_message_is_cut_off_in_any_language()
    {
        var keys = CsvFile.Read(Path.Combine(GameContent.Folder, "texts", "accounts.csv")).Rows.Select(static r => r.Text("Key")).ToArray();
        var (window, cutOffTexts) = (Scenes.Find<AuthViewController>()!, new List<string>());
        foreach (var language in Localization.Instance.LanguageCodes)
        {
            Localization.Instance.SelectLanguage(language);
            window.SwitchToSignInScreen();
            // The two panels have lines of different sizes, so each message is tried only where it
            // can appear: errors of signing in here, and reports about the copy below.
            CheckMessages(Panel<LoginView>().errorMessageTxt, static k => k.StartsWith("on_", StringComparison.Ordinal)
                || k.StartsWith("internet", StringComparison.Ordinal));
            window.SwitchToCloudDataView();
            CheckMessages(Scenes.Find<CloudDataView>()!.Status, static k =>
                k is "Cloud_Ready" or "Cloud_None" or "Cloud_Looking" or "Cloud_Unreachable" or "Cloud_Damaged"
                    or "Cloud_SentHere" or "Cloud_Sent" or "Cloud_NotSent" or "Cloud_NotDeleted" or "Cloud_Deleted" or "Cloud_DeletedNameless"
                    or "Cloud_NoCard" or "Cloud_Denied");
        }
        // The texts are collected instead of stopping at the first one, so a failure lists all
        // texts that are too long in all languages.
        Assert.Equal([], cutOffTexts);

        // Shows each chosen message in the given line and lets the game run briefly, so that the
        // label is laid out before IsCutOff is read. All labels below the window are examined,
        // because a long message may also affect its neighbours.
        void CheckMessages(LocalizeZeltTextUI line, Func<string, bool> isShown)
        {
            foreach (var key in keys.Where(isShown))
            {
                line.Show(key);
                line.Owner.Label().Text = Localization.Get(key);
                Game.Run(0.05f);
                cutOffTexts.AddRange(window.Owner.GetBelow<Label>().Where(static l => l.IsCutOff).Select(static l => l.Text));
            }
        }
    }

    [Fact]
    public void Without_a_network_a_message_replaces_the_buttons_for_signing_in()
    {
        CloudUtils.Reachable = static () => false;
        SignIn("", "");
        // Losing and regaining the focus makes the game look at the network again. Changing
        // Reachable alone wouldn't be noticed at this point.
        Loop.SetFocus(false);
        Loop.SetFocus(true);
        Game.Run(0.2f);
        Assert.Equal((Localization.Get("internet_connection_error"), false),
            (ShownMessage<LoginView>(), Panel<LoginView>().rrssButtons.Active));
        Game.SaveScreenshot("no-network");
        CloudUtils.Reachable = static () => true;
        Loop.SetFocus(false);
        Loop.SetFocus(true);
        Game.Run(0.2f);
        // When the network is back, the message has to go and the buttons have to return without a
        // restart.
        Assert.Equal(("", true), (ShownMessage<LoginView>(), Panel<LoginView>().rrssButtons.Active));
    }

    /// <summary>
    /// The status decides between the two messages: 500 and 503 mean that the service can't be
    /// reached, whatever the body contains. An answer with status 200 or 400 that can't be used,
    /// such as half a JSON text, an object without the expected entries or a web page, counts as a
    /// failed login.
    /// </summary>
    [Theory]
    [InlineData("{\"error\":{\"message\":\"TOO_MANY_ATTEMPTS_TRY_LATER : Slowly!\"}}", 400, 1, "on_login_failed")]
    [InlineData("{\"idToken\":\"half", 200, 1, "on_login_failed")]
    [InlineData("{}", 200, 1, "on_login_failed")]
    [InlineData("<html>Welcome to our hotel network</html>", 200, 1, "on_login_failed")]
    [InlineData("", 500, 0, "on_unreachable")]
    [InlineData("<html>Back in a minute</html>", 503, 1, "on_unreachable")]
    public void After_an_invalid_answer_of_the_service_the_player_can_try_again(string body, int status, float part, string errorKey)
    {
        using var server = new StandInServer(_ => new StandInServer.Reply(body, status, part));
        // Directs the account requests to the server of this test. The restart below is needed for
        // the game to use the new address.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { identity = server.Address + "?key=1" }));
        Restart();
        Open();
        SignIn(Robin, "acorns");
        Await(() => ShownMessage<LoginView>().Length > 0);
        // The player can try again only if the button is enabled, so this is checked together with
        // the message.
        Assert.Equal((Localization.Get(errorKey), true, false),
            (ShownMessage<LoginView>(), Panel<LoginView>().loginButton.Interactable, FirebaseManager.IsLoggedIn()));
    }

    [Fact]
    public void Without_the_address_of_a_service_the_game_uses_its_built_in_account_service()
    {
        // Null and an empty text both count as no address. The registration below succeeds only if
        // the built-in service answers.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), "{\"identity\":null,\"players\":\"\"}");
        Restart();
        Open();
        Register("Robin", Robin, "acorns");
    }

    [Fact]
    public void A_minor_has_no_account_button_and_no_online_service_starts()
    {
        Preferences.Set("PlayerAge", 9);
        // The age is set before the restart, so the game starts as that of a child and the
        // services must not start even for a moment.
        Restart();
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Assert.False(Scenes.Find<SettingsUI>()!.accountButton.Owner.Active);
        Assert.Null(FirebaseManager.firebaseAuth);
        Assert.False(FirebaseManager.AnalyticsInitialized || CloudUtils.IsUserAlreadyLogged());
        Assert.Empty(FirebaseManager.FIFOEvents);
        // The object of the cloud manager exists in the scene but doesn't run, so it is searched
        // for with inactive objects included.
        Assert.False(Assert.Single(Scenes.FindAll<CloudManager>(includeInactive: true)).Running);
    }

    [Fact]
    public void The_account_button_disappears_when_the_player_enters_the_age_of_a_child()
    {
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        var button = Scenes.Find<SettingsUI>()!.accountButton.Owner;
        Assert.True(button.Active);
        // The settings stay open below the privacy window. The button therefore has to disappear
        // without the settings being opened anew.
        MenuController.Instance.ShowWindow("Privacy", hideOtherWindows: false);
        CCPA.SetAge(9);
        MenuController.Instance.HideWindow("Privacy");
        Game.Run(1);
        Assert.False(button.Active);
        // The account service has to be given up at once, not only at the next start.
        Assert.Null(FirebaseManager.Instance.Auth);
    }

    [Fact]
    public void The_account_button_appears_when_the_player_is_no_longer_a_minor()
    {
        Preferences.Set("PlayerAge", 9);
        Restart();
        Game.Run(1.5f);
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Assert.False(Scenes.Find<SettingsUI>()!.accountButton.Owner.Active);
        MenuController.Instance.ShowWindow("Privacy", hideOtherWindows: false);
        CCPA.SetAge(30);
        MenuController.Instance.HideWindow("Privacy");
        Game.Run(1);
        Press("Account");
        Game.Run(0.7f);
        // The game was started with the age of a child. Registering and sending a copy show that
        // the services start when the age changes, without another restart.
        Register("Robin", Robin, "acorns");
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        Assert.Equal(FirebaseManager.firebaseUser!.UserId, FirebaseManager.UserID);
    }

    /// <summary>
    /// The player withdraws the permission and answers the question about the account. After "Let
    /// it rest" the account comes back with the permission, even over a restart. After "Sign out"
    /// the player has to sign in again.
    /// </summary>
    [Theory]
    [InlineData("Let it rest", true)]
    [InlineData("Sign out", false)]
    public void Switching_analytics_on_again_signs_the_player_in_unless_the_player_has_signed_out(string answer, bool comesBack)
    {
        const string allowsAccounts = "Allow accounts and the balloon post";
        Register("Robin", Robin, "acorns");
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        Menu.GoBack();
        Game.Run(0.7f);
        Press("Privacy");
        Game.Run(0.7f);
        ToggleAnalytics();
        // Both services stop as soon as the setting is switched off, even before the question is
        // answered.
        Assert.Equal((false, false), (FirebaseManager.IsLoggedIn(), CloudManager.IsAvailable));
        Press(answer);
        if (comesBack) // the player stays signed in over a restart
        {
            Restart();
            Game.Run(1.5f);
            Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
            Press("Privacy");
            Game.Run(0.7f);
        }
        Assert.False(Scenes.Find<SettingsUI>()!.accountButton.Owner.Active);
        ToggleAnalytics();
        Menu.GoBack();
        Game.Run(0.7f);
        Press("Account");
        Game.Run(0.7f);
        // The window and the service have to agree on whether the player is back. The label must
        // also be visible, since other objects in the scene may be inactive.
        Assert.Equal(comesBack, Scenes.FindAll<Label>().Any(static l => l.Owner.ActiveInScene && l.Text == Robin));
        Assert.Equal(comesBack, FirebaseManager.IsLoggedIn());
        if (comesBack) Await(static () => CloudManager.Instance.SaveChecked);

        // Finds the checkbox by the text of its label and reverses it. It doesn't look at the
        // state before, so the calls have to alternate between off and on.
        void ToggleAnalytics()
        {
            var checkbox = Scenes.FindAll<Toggle>()
                .Single(static t => t.Owner.GetBelow<Label>().Any(static l => l.Text == allowsAccounts));
            Game.Tap(checkbox.Owner.Transform.WorldPosition);
            Game.Run(0.3f);
        }
    }

    [Fact]
    public void Email_addresses_are_validated_and_nonces_have_the_expected_format()
    {
        // Short domains and letters outside ASCII are accepted. A space at either end or a name
        // before the address is refused.
        Assert.All((string[])["a@b", "robin@fernhallow.example", "jürgen@müller.de"], static a => Assert.True(CloudUtils.IsValidEmail(a)));
        Assert.All((string[])["", "robin", " a@b", "a@b ", "Robin <a@b>"], static a => Assert.False(CloudUtils.IsValidEmail(a)));
        // The pattern allows digits, letters and three other characters, but no capital W. The
        // length has to be exactly as requested, and zero is refused with an exception.
        Assert.Matches("^[0-9A-VX-Za-z._-]{32}$", CloudUtils.GenerateRandomString(32));
        Assert.Equal("Expected nonce to have positive length",
            Assert.Throws<ArgumentException>(static () => CloudUtils.GenerateRandomString(0)).Message);
        // This is the well-known SHA-256 value of "abc", written as lower-case hexadecimal digits.
        Assert.Equal("ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad", CloudUtils.GenerateSHA256NonceFromRawNonce("abc"));
        var id = GraphqlServices.GetCloudDeviceId();
        // The id has to be the same with each call, and it must not contain "=" or "+", which
        // occur in ordinary Base64.
        Assert.Equal((id, false),
            (GraphqlServices.GetCloudDeviceId(), id.Contains('=', StringComparison.Ordinal)
                || id.Contains('+', StringComparison.Ordinal)));
    }
}
