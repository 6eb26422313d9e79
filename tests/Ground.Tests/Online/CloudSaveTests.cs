/*
 * Follows the cloud copy of a village between devices, against a service that runs within the
 * test. PlayAs gives the village a name, Send uploads it, and Be starts the game on a device; the
 * same device again means a restart. The checks then ask which village is open and whether the
 * player has to choose between it and the copy. Line turns each usual answer of the service into
 * the reply that is sent, so it can fail, come late or break off, and it holds until it is set
 * again. A test begins on the device "mill".
 */
using System.Text.Json.Nodes;

namespace Fernhallow.Tests;

public sealed class CloudSaveTests : TwoDevices
{
    private const string Robin = "robin@fernhallow.example";
    private const string Wren = "wren@fernhallow.example";

    [Fact]
    public void A_village_waits_on_the_next_device_and_nobody_is_asked_twice()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.False(IsAsked);
        Assert.True(Send());

        Be("pond");
        PlayAs("Reed");
        SignIn(Robin);
        Assert.True(IsAsked);
        Assert.Equal("Reed", Village);
        KeepCloud();
        Assert.Equal(("Oak", false, true), (Village, IsAsked, FirebaseManager.IsLoggedIn()));
        Be("pond");
        // The choice must outlast a restart, and the village that gave way must still be found in
        // one of the saved files of this device.
        Assert.Equal(("Oak", false), (Village, IsAsked));
        Assert.Contains(SavedFiles.In(App.PersistentFolder),
            static f => ((string)SavedFiles.Read(f)["CollectionN"]).Contains("Reed", StringComparison.Ordinal));

        PlayAs("Oak and more");
        Assert.True(Send());
        Be("mill");
        Assert.True(IsAsked);
        // Keeping the local village sends it again. The newest copy comes first, so the service
        // then has Oak, Oak and more, Oak: the refused one is still there.
        Question.KeepLocalSave();
        Wait(() => Copies()[0] == "Oak");
        Assert.Equal(["Oak", "Oak and more", "Oak"], Copies());
        Assert.Equal(("Oak", false), (Village, IsAsked));
    }

    /// <summary>
    /// The names have three letters each and the coins are the same, so villages can't be told
    /// apart by such numbers. What counts is where the copy came from: mill isn't asked about the
    /// copy it sent itself, but is asked about Aok, which pond sent. Both must hold for copies in
    /// the older form too.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_a_village_from_elsewhere_is_asked_about_and_always_that(bool isOlderVersion)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        Age();
        PlayAs("Koa"); // with as many coins
        Be("mill");
        Assert.Equal(("Koa", false), (Village, IsAsked));

        Be("pond");
        PlayAs("Kao");
        SignIn(Robin);
        KeepCloud();
        Assert.Equal("Oak", Village);
        Be("pond");
        Assert.False(IsAsked);
        PlayAs("Aok");
        Assert.True(Send());
        Age();

        Be("mill");
        Assert.Equal(("Koa", true), (Village, IsAsked));
        KeepCloud();
        Assert.Equal("Aok", Village);

        void Age() // copies used to have nothing but the four numbers
        {
            if (!isOlderVersion) return;
            var entries = CloudDictionary.FromJson(Service.Versions(FirebaseManager.firebaseUser!.UserId)[0])!.ToDictionary();
            var copy = JsonNode.Parse(entries["CloudData"])!;
            // Index 4 is the fifth entry, so four are left. The entries are nested JSON text,
            // which is why the copy is parsed, changed and written back into its key.
            copy["cloudDatas"]!.AsArray().RemoveAt(4);
            entries["CloudData"] = copy.ToJsonString();
            Service.Replace(FirebaseManager.firebaseUser.UserId, RecordJson.Write(new CloudDictionary(entries.Select(static e => (e.Key, e.Value)))));
        }
    }

    [Fact]
    public void A_service_without_an_answer_is_no_empty_cloud()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(CloudManager.Instance.HasAnswer);
        // The body is the usual one and only the status is 503, so the status alone must keep
        // HasAnswer false. Otherwise a failing service would pass for a cloud with nothing in it.
        Line = static answer => new StandInServer.Reply(answer, 503);
        AwaitLook(CloudManager.Instance.DownloadDataFromCloud);
        Assert.False(CloudManager.Instance.HasAnswer);
        // Here null stands where an empty text would, with no error status: that is an answer, and
        // sending is allowed after it.
        Line = static answer => new StandInServer.Reply(answer.Replace("\"raw\":\"\"", "\"raw\":null", StringComparison.Ordinal));
        AwaitLook(CloudManager.Instance.DownloadDataFromCloud);
        Assert.True(CloudManager.Instance.HasAnswer);
        Assert.True(Send());
    }

    /// <summary>
    /// Taking the cloud's village must replace the local save as a whole. Were the two merged, the
    /// 77 gems of Reed would turn up in Oak, which has no such entry and so gives the default 0.
    /// </summary>
    [Fact]
    public void Nothing_of_the_replaced_village_comes_into_the_one_of_the_cloud()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());

        Be("pond");
        PlayAs("Reed");
        SaveManager.SetPersistentVariable("Currency", "Gems", 77); // the village in the cloud has never had any
        SaveManager.Serialize();
        Be("pond"); // its save has proved good
        SignIn(Robin);
        KeepCloud();
        Assert.Equal(("Oak", 0), (Village, SaveManager.GetPersistentVariable("Currency", "Gems", 0)));
    }

    [Fact]
    public void A_village_that_was_given_up_does_not_come_back_with_the_next_start()
    {
        PlayAs("Oak");
        Be("mill"); // from now on there are copies of it
        Assert.Equal("Oak", Village);
        CloudManager.Instance.CloudData.ResetData();
        Assert.Equal("", Village);
        // The save is empty now, but copies of Oak exist since the earlier restart. This start
        // must not take the empty village for a damaged one and fetch Oak from them.
        Be("mill");
        Assert.Equal("", Village);
    }

    /// <summary>
    /// The cases are an empty text, a list without entries, an entry whose save is empty, JSON
    /// whose outer string is never closed, and a web page. None may raise a question or replace
    /// Oak, and none may stop the next upload from taking its place.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{\"keyValueList\":[]}")]
    [InlineData("{\"keyValueList\":[{\"Key\":\"CloudData\",\"Value\":\"{\\\"saveManagerData\\\":\\\"\\\",\\\"date\\\":\\\"5\\\"}\"}]}")]
    [InlineData("{\"keyValueList\":[{\"Key\":\"CloudData\",\"Value\":\"{\\\"saveManagerData\\\":\\\"[{\\\\\\\"value\\\"}]}")]
    [InlineData("<html>")]
    public void A_copy_that_is_no_village_is_never_offered(string copy)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        Service.Replace(FirebaseManager.firebaseUser!.UserId, copy);
        Be("mill");
        Assert.Equal(("Oak", false), (Village, IsAsked));
        // Called without a question on the screen, so the refusal has to come from KeepCloudData
        // itself.
        Assert.False(CloudManager.Instance.KeepCloudData());
        Assert.Equal("Oak", Village);
        Assert.True(Send());
        Assert.Equal("Oak", VillageIn(Service.Versions(FirebaseManager.firebaseUser.UserId)[0]));
    }

    /// <summary>
    /// The amounts are no number, one beyond the int range (its highest is 2147483647) and one
    /// below zero. They are put in both places where the copy tells its coins, so there is no good
    /// amount to fall back on.
    /// </summary>
    [Theory]
    [InlineData("abc")]
    [InlineData("99999999999")]
    [InlineData("-5000")]
    public void A_copy_with_damaged_money_takes_no_village_s_place(string coins)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        // Damage looks for the current Coins, so it must run while the village that was sent is
        // still the open one. Three backslashes before the quote reach the save, which is nested
        // one level deeper; a single one reaches the list.
        Damage(@"\\\""", coins);
        Damage(@"\""", coins);

        Be("pond");
        PlayAs("Reed");
        var own = Coins;
        SignIn(Robin);
        Assert.Equal((false, "Cloud_Damaged"), (IsAsked, Scenes.Find<CloudDataView>()!.Status.key));
        Game.Expect("The backup is no save");
        Assert.False(SaveManager.RestoreBackup(CloudManager.Instance.CloudData.saveManagerData));
        Be("pond");
        Assert.Equal(("Reed", own), (Village, Coins));
        // The damaged copy doesn't block the account: Reed is sent over it, and mill, which still
        // has Oak, is then asked about a sound copy.
        Assert.True(Send());
        Be("mill");
        Assert.True(IsAsked);
        KeepCloud();
        Assert.Equal(("Reed", own), (Village, Coins));
    }

    [Theory]
    [InlineData("abc")]
    [InlineData("-5000")]
    public void A_copy_that_tells_its_money_twice_has_lost_none_of_it(string coins)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        var sent = Coins;
        // Only the amount within the save is broken. The one in the list is still right, so the
        // copy is offered and the coins come from there, both now and after the restart.
        Damage(@"\\\""", coins);

        Be("pond");
        SignIn(Robin);
        Assert.True(IsAsked);
        KeepCloud();
        Assert.Equal(("Oak", sent), (Village, Coins));
        Be("pond");
        Assert.Equal(("Oak", sent, false), (Village, Coins, IsAsked));
    }

    [Theory]
    [InlineData("47i1", 0)]
    [InlineData("47.1", 47)] // older versions saved such numbers
    public void A_damaged_count_in_a_copy_costs_itself_and_no_village(string damaged, int days)
    {
        // Must be set before Send so that the copy has it. Its digits are then found as plain
        // text: "47i1" can't be read and gives the default 0, while "47.1" loses its fraction and
        // gives 47.
        SaveManager.SetPersistentVariable("User", "Days", 4711);
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        var sent = Coins;
        Replace("4711", damaged);

        Be("pond");
        SignIn(Robin);
        Assert.True(IsAsked);
        KeepCloud();
        Assert.Equal(("Oak", sent, days), (Village, Coins, SaveManager.GetPersistentVariable("User", "Days", 0)));
    }

    [Fact]
    public void Another_player_is_asked_about_his_own_village_and_a_question_goes_with_its_player()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        SignOut();
        Assert.False(Send()); // nobody is there to keep it for
        PlayAs("Wren's");
        Register(Wren);
        Assert.False(IsAsked);
        Send();
        PlayAs("Beech");
        // straight from one to the other
        ZeltAuthenticationManager.Instance.EmailAuthenticationManager.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        Wait(static () => IsAsked);
        Assert.Equal((true, true), (IsAsked, CloudManager.Instance.areDifferentAccounts));
        // Signing out withdraws the question but leaves the village on the device as it was.
        SignOut();
        Assert.False(IsAsked);
        Assert.Equal("Beech", Village);
    }

    [Fact]
    public void A_late_answer_about_one_player_says_nothing_about_the_next()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        SignOut();
        Register(Wren);
        Send();
        SignOut();
        // Answers with "me" in them take half a second and the others come at once, so the look at
        // Robin's copy is still under way when Wren signs in.
        Line = static answer => new StandInServer.Reply(answer, Delay: answer.Contains("\"me\"", StringComparison.Ordinal) ? 0.5f : 0);
        var ways = ZeltAuthenticationManager.Instance.EmailAuthenticationManager;
        ways.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        // A token shows that Robin's sign-in has got through; signing in Wren any sooner would
        // leave no late answer to test.
        Wait(static () => GraphqlServices.AuthToken.Length > 0);
        ways.SignInWithEmailAndPasswordAsync(Wren, "acorns", "");
        var isAllowedUnseen = false;
        Wait(() =>
        {
            // Looked at on each pass of the wait, since the end alone can't show it: uploading
            // must not be allowed for even a moment before Wren's own copy has been checked.
            isAllowedUnseen |= CloudManager.Instance is { CanUpload: true, SaveChecked: false };
            return CloudManager.Instance.SaveChecked;
        });
        Assert.Equal((Wren, true, false), (FirebaseManager.firebaseUser!.Email, CloudManager.Instance.SaveChecked, isAllowedUnseen));
    }

    /// <summary>
    /// Oak was once sent from this very device, yet it has to be offered when it comes back,
    /// because Beech was sent after it. That the device knows a copy isn't enough to pass over it.
    /// </summary>
    [Fact]
    public void A_copy_that_its_service_has_brought_back_is_offered()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        PlayAs("Beech");
        Send();
        BringBack();
        Be("mill");
        Assert.True(IsAsked);

        Question.KeepLocalSave();
        Wait(() => Copies()[0] == "Beech");
        Be("pond");
        PlayAs("Reed");
        SignIn(Robin);
        KeepCloud();
        BringBack();
        Be("pond");
        Assert.Equal(("Beech", true), (Village, IsAsked));

        // Puts the text of the copy before the newest in first place: with Beech, Oak at the
        // service, Oak becomes the newest.
        void BringBack() => Service.Replace(FirebaseManager.firebaseUser!.UserId, Service.Versions(FirebaseManager.firebaseUser.UserId)[1]);
    }

    [Fact]
    public void A_copy_of_the_last_player_that_fails_late_changes_nothing_for_the_next()
    {
        PlayAs("Oak");
        Register(Robin);
        Line = static answer => new StandInServer.Reply(answer, Delay: 1);
        CloudManager.Instance.UploadLocalSave();
        // A tenth of a second gets the upload going while its answer needs a whole one, so Robin's
        // sign-out and Wren's own copy fit in between.
        Game.Run(0.1f);
        SignOut();
        Line = CloudService.Good;
        Register(Wren);
        Send();
        var sent = CloudManager.SaveDate!.Value;
        // The failure has to be logged first; only then does an unchanged SaveDate show that it
        // left Wren's record alone.
        Wait(() => Game.Lines.Any(static l => l.Text == "Error Saving"));
        Assert.Equal(sent, CloudManager.SaveDate.Value);
        PlayAs("Beech");
        Be("mill");
        Assert.Equal(("Beech", false), (Village, IsAsked));
    }

    [Fact]
    public void A_copy_that_gets_lost_on_its_way_changes_nothing_here()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        var sent = CloudManager.SaveDate!.Value;
        PlayAs("Beech");
        Line = static _ => new StandInServer.Reply("", Part: 0);
        Assert.False(Send());
        Assert.Equal((sent, "Beech"), (CloudManager.SaveDate.Value, Village));
        Line = CloudService.Good;
        Be("mill");
        Assert.Equal(("Beech", false), (Village, IsAsked)); // it was lost before it arrived
    }

    /// <summary>
    /// Either an explicit false or a list of errors means that the copy was not kept. Data without
    /// a word about updateUser counts as success.
    /// </summary>
    [Theory]
    [InlineData("{\"data\":{\"updateUser\":false}}", false)]
    [InlineData("{\"data\":{},\"errors\":[{\"message\":\"full\"}]}", false)]
    [InlineData("{\"data\":{}}", true)]
    public void A_copy_has_arrived_unless_the_service_says_no(string answer, bool hasArrived)
    {
        PlayAs("Oak");
        Register(Robin);
        Line = usual => new StandInServer.Reply(usual.Contains("updateUser", StringComparison.Ordinal) ? answer : usual);
        // Tuple parts are evaluated from left to right, so Told reads the status after Send has
        // set it. Only the answer about updateUser is exchanged; the others stay usable.
        Assert.Equal((hasArrived, hasArrived ? "Cloud_Sent" : "Cloud_NotSent"), (Send(), Told()));
        Line = CloudService.Good;
        Assert.Equal((true, "Cloud_Sent"), (Send(), Told()));

        static string Told() => Scenes.Find<CloudDataView>()!.Status.key;
    }

    [Fact]
    public void Whoever_deletes_the_copy_deletes_those_before_it_too()
    {
        Register(Robin);
        foreach (var village in (string[])["Oak", "Beech", "Fir"])
        {
            PlayAs(village);
            Assert.True(Send());
        }
        Assert.Equal(3, Copies().Length);
        bool? isDeleted = null;
        CloudManager.Instance.DeleteUser(() => isDeleted = true, () => isDeleted = false);
        Wait(() => isDeleted != null);
        Assert.Equal((true, 0), (isDeleted, Copies().Length));
        // Deleting leaves the player signed in, and the next upload begins a new row of copies
        // with Fir alone.
        Assert.True(Send());
        Assert.Equal(["Fir"], Copies());
    }

    [Fact]
    public void A_deletion_that_has_broken_off_is_finished_by_the_next_one()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        // Single holds because one player has sent copies to this service. Its folder lies beside
        // the persistent one, hence the step up.
        var copies = Directory.GetDirectories(Path.Combine(App.PersistentFolder, "..", "service", "villages")).Single();
        File.WriteAllText(Path.Combine(copies, "000000002.village"), ""); // it was deleted, and the disk has kept the one before
        File.Copy(Path.Combine(copies, "000000001.village"), Path.Combine(copies, "000000003.village.new")); // a crash at sending it
        bool? isDeleted = null;
        CloudManager.Instance.DeleteUser(() => isDeleted = true, () => isDeleted = false);
        Wait(() => isDeleted != null);
        // Nothing may remain, neither the emptied file nor the unfinished one ending in .new, or
        // an older copy could come to light again.
        Assert.Empty(Directory.GetFiles(copies));
        Assert.True(isDeleted);
        Assert.True(Send());
        Assert.Equal(["Oak"], Copies());
    }

    /// <summary>
    /// Without a new refresh token the one in hand must be kept. Two renewals are needed to show
    /// it: the first still has the token from signing in, the second works only if the first didn't
    /// overwrite it with nothing.
    /// </summary>
    [Fact]
    public void A_renewal_that_leaves_something_out_signs_nobody_out()
    {
        PlayAs("Oak");
        Register(Robin);
        Line = static answer => new StandInServer.Reply(
            answer.Replace("\"refresh_token\"", "\"kept\"", StringComparison.Ordinal));
        for (var renewals = 0; renewals < 2; renewals++)
        {
            Game.Clock.Advance(TimeSpan.FromHours(2));
            Assert.True(Send());
        }
        Be("mill");
        Assert.True(FirebaseManager.IsLoggedIn());
        // Now the identity token itself is missing. That upload fails, but the player stays signed
        // in and the next one succeeds without a new sign-in.
        Line = static answer => new StandInServer.Reply(answer.Replace("\"id_token\"", "\"lost\"", StringComparison.Ordinal));
        Game.Clock.Advance(TimeSpan.FromHours(2));
        Assert.False(Send());
        Line = CloudService.Good;
        Assert.True(Send());
    }

    /// <summary>
    /// UploadLocalSave returns without waiting, so the kill comes either straight after the start
    /// of the upload or once the service has Beech. In both cases the newest copy must be known as
    /// the device's own, even after the village has gone on to Fir.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_game_that_is_killed_while_it_sends_a_copy_still_knows_its_village(bool hasArrived)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        PlayAs("Beech");
        var user = FirebaseManager.firebaseUser!.UserId;
        CloudManager.Instance.UploadLocalSave();
        if (hasArrived) Wait(() => VillageIn(Service.Versions(user)[0]) == "Beech");
        Be(Device, killed: true);
        Assert.Equal(("Beech", false), (Village, IsAsked));
        Assert.Equal(hasArrived ? "Beech" : "Oak", VillageIn(Service.Versions(user)[0]));
        PlayAs("Fir");
        Be(Device);
        Assert.Equal(("Fir", false), (Village, IsAsked));
    }

    [Fact]
    public void Whoever_tries_again_and_again_on_a_bad_line_is_not_asked_about_his_own_village()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        PlayAs("Beech");
        // Only the reply about updateUser is cut to nothing: the service has Beech, yet the game
        // sees a failure.
        Line = static answer => new StandInServer.Reply(answer, Part: answer.Contains("updateUser", StringComparison.Ordinal) ? 0 : 1);
        Assert.False(Send()); // it has arrived all the same
        Line = static _ => new StandInServer.Reply("", Part: 0);
        Assert.False(Send());
        Line = CloudService.Good;
        PlayAs("Fir");
        Be(Device, killed: true);
        // The newest copy, Beech, is neither the last one confirmed, Oak, nor the open village,
        // Fir. It must still be known as sent from here after a second failed attempt and a kill.
        Assert.Equal(("Fir", false, "Beech"), (Village, IsAsked, Copies()[0]));
    }

    [Fact]
    public void A_start_without_a_network_is_made_up_for_later()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        Line = static _ => new StandInServer.Reply("", Part: 0);
        Be("mill");
        Assert.Equal(("Oak", true), (Village, FirebaseManager.IsLoggedIn()));
        Assert.False(CloudManager.Instance.CanUpload);
        Line = CloudService.Good;
        // Sending is refused as long as the cloud hasn't been looked at, but the attempt sets off
        // that look. Once it is done CanUpload turns true and the same call succeeds.
        Assert.False(Send()); // but now it is looked for
        Wait(static () => CloudManager.Instance.CanUpload);
        Assert.True(Send());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_answer_that_comes_after_its_player_has_left_brings_nobody_back(bool withGoogle)
    {
        Register(Robin);
        Game.Clock.Advance(TimeSpan.FromHours(2)); // the token is renewed
        Assert.True(Send());
        SignOut();
        PlayGames.Confirm = static () => true;
        var (ways, isLate) = (ZeltAuthenticationManager.Instance, !withGoogle);
        GoogleAuthenticationManager.GoogleAuthenticationEvent += () => isLate = true; // there a second sign-in follows the first
        // The delay is read anew for each answer. With e-mail it applies from the first one; with
        // Google only after the event, so that the sign-out falls into the second sign-in.
        Line = answer => new StandInServer.Reply(answer, Delay: isLate ? 0.1f : 0);
        if (withGoogle) ways.GoogleAuthenticationManager.SignInWithGoogle("", null);
        else ways.EmailAuthenticationManager.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        Wait(() => isLate);
        SignOut();
        // The late answer must have been turned down before the checks, or they would pass merely
        // because it hadn't come yet.
        Wait(() => Game.Lines.Any(static l => l.Text.Contains("was canceled", StringComparison.Ordinal)));
        Assert.False(FirebaseManager.IsLoggedIn());
        Line = CloudService.Good;
        Be(Device);
        Assert.False(FirebaseManager.IsLoggedIn());
        SignIn(Robin);
        Assert.True(FirebaseManager.IsLoggedIn());
    }

    /// <summary>
    /// Wren was signed in before Robin, so an older record could still name her. With session.json
    /// emptied the start has to find Robin, the last one.
    /// </summary>
    [Fact]
    public void A_damaged_record_of_who_is_signed_in_brings_no_other_player_back()
    {
        Register(Wren);
        SignOut();
        Register(Robin);
        SignOut();
        SignIn(Wren);
        SignIn(Robin); // straight from one to the other
        Game.StartAnew();
        File.WriteAllText(Path.Combine(App.PersistentFolder, "accounts", "session.json"), "");
        Be(Device);
        Assert.Equal(Robin, FirebaseManager.firebaseUser?.Email);
    }

    private static int Coins => SaveManager.GetPersistentVariable("Currency", "Coins", 0);

    /// <summary>Replaces the coins in the copy.</summary>
    /// <param name="quote">Stands around them: another one in the save than in the list of what is shown.</param>
    private void Damage(string quote, string coins) => Replace(quote + Coins + quote, quote + coins + quote);

    /// <summary>
    /// Needs a signed-in player. It changes each place where the text occurs in the newest copy and
    /// fails if there is none, so no test can pass on a copy that was never damaged.
    /// </summary>
    private void Replace(string whole, string broken)
    {
        var player = FirebaseManager.firebaseUser!.UserId;
        var copy = Service.Versions(player)[0];
        var damaged = copy.Replace(whole, broken, StringComparison.Ordinal);
        Assert.NotEqual(copy, damaged);
        Service.Replace(player, damaged);
    }

    private string[] Copies() => [.. Service.Versions(FirebaseManager.firebaseUser!.UserId).Select(VillageIn)];
}
