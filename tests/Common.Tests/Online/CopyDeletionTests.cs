/*
 * Drives the deletion through the visible buttons and then reads the built-in service's files to
 * see what is left of the player. The tests upload a copy, in some cases refuse the online
 * services with Refuse, open the privacy window and confirm the deletion. Awaiting the message
 * comes before AssertNothingIsUploaded, because the files are final only when the game reports the
 * result. The tests also check that a deletion neither restarts refused services nor leaves a
 * player signed in.
 */
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>Deletes the cloud copy in the complete game, and checks what remains in the player's folder.</summary>
public sealed class CopyDeletionTests : AccountGame
{
    private static string Folder => Path.Combine(App.PersistentFolder, "accounts");

    [Fact]
    public void After_a_deletion_the_record_contains_nothing_about_the_player_until_the_next_upload()
    {
        Register("Robin", Robin, "acorns");
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        Assert.Contains(Robin, Uploaded());
        Press("Delete copy");
        ConfirmDeletion();
        Await(static () => IsMessageShown("Cloud_Deleted"));
        AssertNothingIsUploaded();

        // Signing in again must not write the address back into the record. Only the next upload
        // may do that.
        Press("Sign out");
        Await(static () => !FirebaseManager.IsLoggedIn());
        SignIn(Robin, "acorns");
        Await(static () => IsMessageShown("Cloud_None"));
        AssertNothingIsUploaded();
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        Assert.Contains(Robin, Uploaded());
    }

    /// <summary>
    /// Combines kinds of account with ways to refuse the services. The refusals are explained by
    /// Refuse, and accounts without an e-mail address get their own message after the deletion.
    /// </summary>
    [Theory]
    [InlineData("e-mail", "tick")]
    [InlineData("e-mail", "sale")]
    [InlineData("e-mail", "age")]
    [InlineData("guest", "tick")]
    [InlineData("card", "tick")]
    [InlineData("card", "age")]
    public void Players_without_online_services_can_delete_their_copy_and_the_services_stay_stopped(string account, string refusal)
    {
        SignInWith(account);
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        Refuse(refusal);
        Restart();
        OpenPrivacy();
        Game.SaveScreenshot("privacy-with-copy-" + refusal);
        Press("Delete copy");
        // Declining the question must leave the copy untouched, so the files are checked before
        // the deletion is really confirmed.
        Press("Keep it");
        Assert.NotEmpty(Uploaded());
        Press("Delete copy");
        ConfirmDeletion();
        var result = account == "e-mail" ? "Cloud_Deleted" : "Cloud_DeletedNameless";
        Await(() => IsMessageShown(result));
        AssertNothingIsUploaded();
        // Each of the refusals makes isMinor true. The deletion has to reach the copy without
        // creating firebaseAuth or leaving a login behind.
        Assert.Equal((true, null, false), (CCPA.isMinor(), FirebaseManager.firebaseAuth, FirebaseManager.IsLoggedIn()));
        Assert.Equal("", GraphqlServices.AuthToken);
        Game.Tap(Scenes.Find("Dialog")!.GetBelow<Button>().Last().Owner.Transform.WorldPosition);
        Game.Run(0.5f);
        // With the copy gone, the privacy window must no longer offer to delete it.
        Assert.False(IsShown("Delete copy"));

        CCPA.SetAge(30); // the player allows the services again, and is still signed in
        CCPA.CCPAOptOut(false);
        CCPA.GDPROptOut(false);
        Restart();
        Open();
        Await(static () => IsMessageShown("Cloud_None"));
        AssertNothingIsUploaded();
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("es")]
    public void After_signing_out_the_copy_can_be_deleted_with_the_password(string language)
    {
        Register("Robin", Robin, "acorns");
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        Press("Sign out");
        Await(static () => !FirebaseManager.IsLoggedIn());
        Refuse("tick");
        // The button is looked up by its translated text afterwards, so the language has to be
        // selected before the window opens.
        Localization.Instance.SelectLanguage(language);
        OpenPrivacy();
        Press(Localization.Get("Cloud_Delete"));
        Game.Run(0.7f);
        Game.SaveScreenshot("delete-after-signing-out-" + language);
        // A wrong password must delete nothing. The same window then accepts the right one, so a
        // mistake doesn't end the attempt.
        Fill("wrong-acorns");
        Await(static () => IsMessageShown("on_login_failed"));
        Assert.Contains(Robin, Uploaded());
        Fill("acorns");
        Await(static () => IsMessageShown("Cloud_Deleted"));
        Game.SaveScreenshot("copy-deleted-after-signing-out-" + language);
        AssertNothingIsUploaded();
        // The password is used for this deletion only: no session may remain that would sign the
        // player in at the next start.
        Assert.False(File.Exists(Path.Combine(Folder, "session.json")));
        Assert.Null(FirebaseManager.firebaseAuth);
    }

    [Fact]
    public void The_deletion_sends_nothing_to_other_services()
    {
        var requests = 0;
        using var server = new StandInServer(_ =>
        {
            // The server may answer on several threads at once, so the counter is raised
            // atomically.
            Interlocked.Increment(ref requests);
            return new StandInServer.Reply("{}");
        });
        // Points the three services to the counting server. The file is written before the
        // restart, so that the new start can read the addresses.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { events = server.Address, database = server.Address, savedgames = server.Address }));
        Restart();
        Open();
        Register("Robin", Robin, "acorns");
        Press("Send a copy up");
        Await(static () => IsMessageShown("Cloud_SentHere"));
        // Proves that the addresses are in use. Otherwise the equal counts at the end would say
        // nothing, because the server might never be asked.
        Await(() => requests > 0);
        Refuse("tick");
        Restart();
        var before = requests;
        OpenPrivacy();
        Press("Delete copy");
        ConfirmDeletion();
        Await(static () => IsMessageShown("Cloud_Deleted"));
        // Gives delayed or repeated requests 30 seconds to appear before the counts are compared.
        Game.Run(30);
        AssertNothingIsUploaded();
        Assert.Equal(before, requests);
    }

    [Fact]
    public void Without_a_copy_there_is_nothing_to_delete()
    {
        Refuse("tick");
        OpenPrivacy();
        Assert.False(IsShown("Delete copy"));
        Game.SaveScreenshot("privacy-refused");
    }

    private void SignInWith(string account)
    {
        if (account == "e-mail")
        {
            Register("Robin", Robin, "acorns");
            return;
        }
        PlayGames.Confirm = static () => true;
        SignIn("", "");
        Press(account == "guest" ? "As a guest" : "Player card");
        // Uploading is allowed only after the check for a cloud copy, so the callers can press the
        // upload button right after this.
        Await(static () => CloudManager.Instance.CanUpload);
    }

    private void Refuse(string refusal)
    {
        // "sale" forbids tracking, "age" enters 9 years, and any other word, such as "tick", opts
        // out of data processing under the GDPR.
        if (refusal == "sale") ShowCCPAOrUMP.SetCCPATracking(false);
        else if (refusal == "age") CCPA.SetAge(9);
        else CCPA.GDPROptOut(true);
        Game.Run(0.5f);
    }

    private void OpenPrivacy()
    {
        Game.Run(1.5f);
        Menu.ShowWindow("Privacy", hideOtherWindows: true);
        Game.Run(0.7f);
    }

    private void Fill(string password)
    {
        // The first field takes the address and the second one the password. The button is then
        // found by its translated label, since the test runs in two languages.
        var fields = Menu.GetWindowByID(CopyDeletionWindow.Id)!.Owner.GetBelow<InputField>().ToArray();
        (fields[0].Value, fields[1].Value) = (Robin, password);
        var delete = Menu.GetWindowByID(CopyDeletionWindow.Id)!.Owner.GetBelow<Button>()
            .Single(static b => b.Owner.GetBelow<Label>().Any(static l => l.Text == Localization.Get("Cloud_Delete")));
        Game.Tap(delete.Owner.Transform.WorldPosition);
    }

    /// <summary>Presses the button in the question. It has the same text as the button that has opened the question.</summary>
    private void ConfirmDeletion()
    {
        Game.Run(0.5f);
        var button = Scenes.Find("Dialog")!.GetBelow<Button>()
            .Single(static b => b.Owner.GetBelow<Label>().Any(static l => l.Text == "Delete copy"));
        Game.Tap(button.Owner.Transform.WorldPosition);
    }

    /// <summary>
    /// A label counts only if its object is active and its canvas is enabled, because a closed
    /// window can keep its labels in the scene.
    /// </summary>
    private static bool IsShown(string text) => Scenes.FindAll<Label>().Any(l =>
        l.Owner.ActiveInScene && l.Owner.GetAbove<Canvas>()!.Enabled && l.Text == text);

    /// <summary>Returns all that the built-in service has stored for the players, except their accounts.</summary>
    private static string Uploaded() => string.Concat(((string[])["players", "villages", "games"])
        .Select(static f => Path.Combine(Folder, f)).Where(Directory.Exists)
        .SelectMany(static f => Directory.GetFiles(f, "*", SearchOption.AllDirectories)).Select(File.ReadAllText));

    private static void AssertNothingIsUploaded()
    {
        var rest = Uploaded();
        // "obin" finds the name and the address regardless of the capital letter. The other texts
        // reveal remains of the village, the save or the device. Accounts aren't searched, since
        // deleting the copy keeps the account.
        foreach (var data in (string[])["obin", "SkinColor", "saveManagerData", GraphqlServices.GetCloudDeviceId()])
            Assert.DoesNotContain(data, rest, StringComparison.Ordinal);
    }
}
