/*
 * Checks how an account's cloud copy and the villages of several devices affect each other. A test
 * usually names a village with PlayAs, connects an account with Register or SignIn, uploads with
 * Send and starts the game on a device with SwitchTo; naming the current device again is a
 * restart. It then compares the local village, the open question and the copies in the service,
 * which are listed with the newest first. Line shapes the service's answers and stays in force
 * until it is assigned again, so tests set it back to CloudService.OkReply before they expect
 * normal answers.
 */
using System.Text.Json.Nodes;

namespace Fernhallow.Tests;

public sealed class CloudSaveTests : TwoDevices
{
    private const string Robin = "robin@fernhallow.example";
    private const string Wren = "wren@fernhallow.example";

    [Fact]
    public void A_second_device_offers_the_village_of_the_cloud_and_asks_only_once()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.False(IsQuestionOpen);
        Assert.True(Send());

        SwitchTo("pond");
        PlayAs("Reed");
        SignIn(Robin);
        Assert.True(IsQuestionOpen);
        Assert.Equal("Reed", Village);
        KeepCloudVillage();
        Assert.Equal(("Oak", false, true), (Village, IsQuestionOpen, FirebaseManager.IsLoggedIn()));
        SwitchTo("pond");
        Assert.Equal(("Oak", false), (Village, IsQuestionOpen));
        // The village that was given up must still be in one of the saved files, so that accepting
        // the cloud village doesn't destroy it.
        Assert.Contains(SavedFiles.In(App.PersistentFolder),
            static f => ((string)SavedFiles.Read(f)["CollectionN"]).Contains("Reed", StringComparison.Ordinal));

        // The mill still has plain "Oak", so this upload from the pond is a foreign copy there and
        // must raise the question again.
        PlayAs("Oak and more");
        Assert.True(Send());
        SwitchTo("mill");
        Assert.True(IsQuestionOpen);
        CloudDifference.KeepLocalSave();
        Wait(() => Copies()[0] == "Oak");
        // Keeping the local village uploads it as a new copy on top. The rejected "Oak and more"
        // stays in the history.
        Assert.Equal(["Oak", "Oak and more", "Oak"], Copies());
        Assert.Equal(("Oak", false), (Village, IsQuestionOpen));
    }

    /// <summary>
    /// With true, each upload is rewritten to the shorter form before another start reads it, so
    /// the game must recognise its own copy without the missing value. With false, the same steps
    /// run on unchanged copies.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_game_asks_about_every_village_from_another_device_but_never_about_its_own(bool isOlderVersion)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        ConvertToOlderVersion();
        PlayAs("Koa"); // a new village with the same number of coins as the old one
        SwitchTo("mill");
        Assert.Equal(("Koa", false), (Village, IsQuestionOpen));

        SwitchTo("pond");
        PlayAs("Kao");
        SignIn(Robin);
        KeepCloudVillage();
        Assert.Equal("Oak", Village);
        SwitchTo("pond");
        Assert.False(IsQuestionOpen);
        PlayAs("Aok");
        Assert.True(Send());
        ConvertToOlderVersion();

        // The newest copy now comes from the pond, so the mill must ask, although it kept silent
        // about its own copy before.
        SwitchTo("mill");
        Assert.Equal(("Koa", true), (Village, IsQuestionOpen));
        KeepCloudVillage();
        Assert.Equal("Aok", Village);

        void ConvertToOlderVersion() // copies of older versions have only four values
        {
            if (!isOlderVersion) return;
            // The copy is JSON within JSON: the value of CloudData is itself a serialized object.
            // It has to be parsed separately and written back as a string, or the game couldn't
            // read the entry.
            var entries = CloudDictionary.FromJson(Service.Versions(FirebaseManager.firebaseUser!.UserId)[0])!.ToDictionary();
            var copy = JsonNode.Parse(entries["CloudData"])!;
            // Index 4 is the fifth value, so the first four stay as they are.
            copy["cloudDatas"]!.AsArray().RemoveAt(4);
            entries["CloudData"] = copy.ToJsonString();
            Service.Replace(FirebaseManager.firebaseUser.UserId,
                RecordJson.Write(new CloudDictionary(entries.Select(static e => (e.Key, e.Value)))));
        }
    }

    [Fact]
    public void A_failed_request_is_not_mistaken_for_an_empty_cloud()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(CloudManager.Instance.HasServiceAnswered);
        // The body is still the usual one, and only the status 503 marks the failure. The check
        // must therefore look at the status and not just at the text.
        Line = static answer => new StandInServer.Reply(answer, 503);
        AwaitCopyCheck(CloudManager.Instance.DownloadDataFromCloud);
        Assert.False(CloudManager.Instance.HasServiceAnswered);
        // A null in place of the text is a valid answer that says there is no copy. It counts as
        // answered, and uploading is possible afterwards.
        Line = static answer => new StandInServer.Reply(answer.Replace("\"raw\":\"\"", "\"raw\":null", StringComparison.Ordinal));
        AwaitCopyCheck(CloudManager.Instance.DownloadDataFromCloud);
        Assert.True(CloudManager.Instance.HasServiceAnswered);
        Assert.True(Send());
    }

    [Fact]
    public void The_cloud_village_gets_no_values_of_the_village_that_it_replaces()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());

        SwitchTo("pond");
        PlayAs("Reed");
        // a value that the village in the cloud doesn't have, and which must not be mixed into that village
        SaveManager.SetPersistentVariable("Currency", "Gems", 77);
        SaveManager.Serialize();
        SwitchTo("pond"); // a successful start marks the save as valid
        SignIn(Robin);
        KeepCloudVillage();
        // Gems falls back to the default 0, because "Oak" never had that value. A result of 77
        // would mean that the values of "Reed" had been left in place under the new village.
        Assert.Equal(("Oak", 0), (Village, SaveManager.GetPersistentVariable("Currency", "Gems", 0)));
    }

    [Fact]
    public void A_deleted_village_does_not_return_after_a_restart()
    {
        PlayAs("Oak");
        // The order matters: without this start between the creation and the deletion, there would
        // be no earlier state to fall back on, and the test would prove little.
        SwitchTo("mill"); // the save now has an earlier state with the village, from which the village must not return after its deletion
        Assert.Equal("Oak", Village);
        CloudManager.Instance.CloudData.ResetData();
        Assert.Equal("", Village);
        SwitchTo("mill");
        Assert.Equal("", Village);
    }

    /// <summary>
    /// The cases break the copy at different depths, among them a list without entries, an entry
    /// whose nested JSON stops halfway and a text that isn't JSON at all.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{\"keyValueList\":[]}")]
    [InlineData("{\"keyValueList\":[{\"Key\":\"CloudData\",\"Value\":\"{\\\"saveManagerData\\\":\\\"\\\",\\\"date\\\":\\\"5\\\"}\"}]}")]
    [InlineData("{\"keyValueList\":[{\"Key\":\"CloudData\",\"Value\":\"{\\\"saveManagerData\\\":\\\"[{\\\\\\\"value\\\"}]}")]
    [InlineData("<html>")]
    public void An_invalid_cloud_copy_is_never_offered(string copy)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        Service.Replace(FirebaseManager.firebaseUser!.UserId, copy);
        SwitchTo("mill");
        Assert.Equal(("Oak", false), (Village, IsQuestionOpen));
        // Calls the method behind the answer directly, although no question is open. It must
        // refuse by itself and leave the village alone.
        Assert.False(CloudManager.Instance.KeepCloudData());
        Assert.Equal("Oak", Village);
        // An invalid copy must not block the account: the next upload puts a valid one in its
        // place.
        Assert.True(Send());
        Assert.Equal("Oak", VillageIn(Service.Versions(FirebaseManager.firebaseUser.UserId)[0]));
    }

    /// <summary>
    /// The values fail in different ways: "abc" is no number, 99999999999 is above the largest int
    /// of 2,147,483,647, and -5000 is a negative amount.
    /// </summary>
    [Theory]
    [InlineData("abc")]
    [InlineData("99999999999")]
    [InlineData("-5000")]
    public void A_cloud_copy_with_damaged_coins_never_replaces_a_village(string coins)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        // The number is stored twice, in the save and in the summary, and both must be damaged
        // here. If the summary were intact, the game could restore the coins from it. Both calls
        // must come before the local coins change, because Damage searches for the current local
        // number.
        Damage(@"\\\""", coins);
        Damage(@"\""", coins);

        SwitchTo("pond");
        PlayAs("Reed");
        var own = Coins;
        SignIn(Robin);
        Assert.Equal((false, "Cloud_Damaged"), (IsQuestionOpen, Scenes.Find<CloudDataView>()!.Status.key));
        // Passes the damaged save straight to RestoreBackup, so the restoration has to reject it
        // too, even without the earlier check that kept the question closed.
        Game.Expect("The backup isn't a valid save");
        Assert.False(SaveManager.RestoreBackup(CloudManager.Instance.CloudData.saveManagerData));
        SwitchTo("pond");
        Assert.Equal(("Reed", own), (Village, Coins));
        // The upload from the pond replaces the damaged copy. The mill still has "Oak", so it is
        // now asked about a valid "Reed" and can take it over with the right coins.
        Assert.True(Send());
        SwitchTo("mill");
        Assert.True(IsQuestionOpen);
        KeepCloudVillage();
        Assert.Equal(("Reed", own), (Village, Coins));
    }

    /// <summary>
    /// Only the number in the save is damaged, and the summary keeps the right one. The copy is
    /// therefore still offered, and the coins must equal the number that was sent.
    /// </summary>
    [Theory]
    [InlineData("abc")]
    [InlineData("-5000")]
    public void Damaged_coins_in_a_cloud_copy_are_restored_from_the_summary_of_the_copy(string coins)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        var sent = Coins;
        Damage(@"\\\""", coins);

        SwitchTo("pond");
        SignIn(Robin);
        Assert.True(IsQuestionOpen);
        KeepCloudVillage();
        Assert.Equal(("Oak", sent), (Village, Coins));
        SwitchTo("pond");
        Assert.Equal(("Oak", sent, false), (Village, Coins, IsQuestionOpen));
    }

    /// <summary>
    /// "47i1" can't be read as a number and gives the default 0, while "47.1" loses its fraction
    /// and gives 47. The village and the coins must come through unchanged in both cases.
    /// </summary>
    [Theory]
    [InlineData("47i1", 0)]
    [InlineData("47.1", 47)] // older versions saved decimal numbers in this variable
    public void A_damaged_number_in_a_cloud_copy_does_not_affect_other_values(string damaged, int days)
    {
        // The number serves as a search mark in the uploaded text. Replace changes every
        // occurrence, so the digits should be ones that are unlikely to appear elsewhere in the
        // copy.
        SaveManager.SetPersistentVariable("User", "Days", 4711);
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        var sent = Coins;
        Replace("4711", damaged);

        SwitchTo("pond");
        SignIn(Robin);
        Assert.True(IsQuestionOpen);
        KeepCloudVillage();
        Assert.Equal(("Oak", sent, days), (Village, Coins, SaveManager.GetPersistentVariable("User", "Days", 0)));
    }

    [Fact]
    public void The_question_about_a_cloud_village_closes_when_its_player_signs_out()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        SignOut();
        Assert.False(Send()); // nothing is sent while no player is signed in
        PlayAs("Wren's");
        Register(Wren);
        Assert.False(IsQuestionOpen);
        Send();
        PlayAs("Beech");
        // Robin signs in while Wren is still signed in.
        ZeltAuthenticationManager.Instance.EmailAuthenticationManager.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        Wait(static () => IsQuestionOpen);
        // The local village was last connected with Wren's account and the copy belongs to Robin,
        // which areDifferentAccounts has to report while the question is open.
        Assert.Equal((true, true), (IsQuestionOpen, CloudManager.Instance.areDifferentAccounts));
        SignOut();
        // The question belongs to the signed-in player. If it stayed open, the next answer could
        // load a village of someone who has already left.
        Assert.False(IsQuestionOpen);
        Assert.Equal("Beech", Village);
    }

    [Fact]
    public void A_late_answer_for_one_player_does_not_affect_the_next_player()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        SignOut();
        Register(Wren);
        Send();
        SignOut();
        // Holds back only the answers about "me" by half a second. Robin's token thus arrives at
        // once, while the answer about his data is still on its way when Wren signs in.
        Line = static answer => new StandInServer.Reply(answer, Delay: answer.Contains("\"me\"", StringComparison.Ordinal) ? 0.5f : 0);
        var authentication = ZeltAuthenticationManager.Instance.EmailAuthenticationManager;
        authentication.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        Wait(static () => GraphqlServices.AuthToken.Length > 0);
        authentication.SignInWithEmailAndPasswordAsync(Wren, "acorns", "");
        var canUploadUnchecked = false;
        // The condition runs repeatedly while the game waits, so it also catches a short moment in
        // which uploading is allowed before the check is done. A look at the final state alone
        // would miss it.
        Wait(() =>
        {
            canUploadUnchecked |= CloudManager.Instance is { CanUpload: true, SaveChecked: false };
            return CloudManager.Instance.SaveChecked;
        });
        Assert.Equal((Wren, true, false), (FirebaseManager.firebaseUser!.Email, CloudManager.Instance.SaveChecked, canUploadUnchecked));
    }

    [Fact]
    public void The_player_is_offered_an_earlier_cloud_copy_that_the_service_has_restored()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        PlayAs("Beech");
        Send();
        // The copies are "Beech" and "Oak" at this point, so "Oak" becomes the newest again. It
        // was made on this device, but "Beech" has been played since, and the game must ask all
        // the same.
        RestorePreviousCopy();
        SwitchTo("mill");
        Assert.True(IsQuestionOpen);

        CloudDifference.KeepLocalSave();
        Wait(() => Copies()[0] == "Beech");
        SwitchTo("pond");
        PlayAs("Reed");
        SignIn(Robin);
        KeepCloudVillage();
        // The pond has just accepted "Beech" from the cloud. Behind it comes "Oak", which now
        // returns as the newest copy and must not pass for the accepted one.
        RestorePreviousCopy();
        SwitchTo("pond");
        Assert.Equal(("Beech", true), (Village, IsQuestionOpen));

        // Takes the second newest copy, at index 1, and makes it the newest. It needs at least two
        // stored copies.
        void RestorePreviousCopy() =>
        Service.Replace(FirebaseManager.firebaseUser!.UserId, Service.Versions(FirebaseManager.firebaseUser.UserId)[1]);
    }

    [Fact]
    public void A_late_upload_error_of_one_player_does_not_affect_the_next_player()
    {
        PlayAs("Oak");
        Register(Robin);
        Line = static answer => new StandInServer.Reply(answer, Delay: 1);
        CloudManager.Instance.UploadLocalSave();
        // Long enough to send the request, but far shorter than the delay of one second, so Robin
        // signs out while his upload is still unanswered.
        Game.Run(0.1f);
        SignOut();
        Line = CloudService.OkReply;
        Register(Wren);
        Send();
        var sent = CloudManager.SaveDate!.Value;
        // The message shows that Robin's upload has ended. Comparing the dates earlier would
        // succeed before the late error had any chance to change Wren's date.
        Wait(() => Game.Lines.Any(static l => l.Text == "Error Saving"));
        Assert.Equal(sent, CloudManager.SaveDate.Value);
        PlayAs("Beech");
        SwitchTo("mill");
        Assert.Equal(("Beech", false), (Village, IsQuestionOpen));
    }

    [Fact]
    public void A_failed_upload_does_not_change_the_local_village()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        var sent = CloudManager.SaveDate!.Value;
        PlayAs("Beech");
        // No part of an answer reaches the game, which has to treat this as a failure and keep the
        // date of the last successful upload.
        Line = static _ => new StandInServer.Reply("", SentPart: 0);
        Assert.False(Send());
        Assert.Equal((sent, "Beech"), (CloudManager.SaveDate.Value, Village));
        Line = CloudService.OkReply;
        SwitchTo("mill");
        Assert.Equal(("Beech", false), (Village, IsQuestionOpen)); // the copy never arrived in the cloud
    }

    /// <summary>
    /// An explicit false and a list of errors both mean failure, even if the answer also has a data
    /// object. An answer with neither counts as success, so the lack of a confirmation alone is no
    /// error.
    /// </summary>
    [Theory]
    [InlineData("{\"data\":{\"updateUser\":false}}", false)]
    [InlineData("{\"data\":{},\"errors\":[{\"message\":\"full\"}]}", false)]
    [InlineData("{\"data\":{}}", true)]
    public void An_upload_counts_as_successful_unless_the_service_reports_an_error(string answer, bool hasArrived)
    {
        PlayAs("Oak");
        Register(Robin);
        Line = usual => new StandInServer.Reply(usual.Contains("updateUser", StringComparison.Ordinal) ? answer : usual);
        Assert.Equal((hasArrived, hasArrived ? "Cloud_Sent" : "Cloud_NotSent"), (Send(), StatusKey()));
        Line = CloudService.OkReply;
        Assert.Equal((true, "Cloud_Sent"), (Send(), StatusKey()));

        static string StatusKey() => Scenes.Find<CloudDataView>()!.Status.key;
    }

    /// <summary>
    /// A deletion is judged more strictly than an upload, because the player relies on it. It needs
    /// usable answers to both of its requests, the question about "me" and the update, and each
    /// case spoils one of them.
    /// </summary>
    [Theory]
    [InlineData("\"me\"", "{}")]
    [InlineData("\"me\"", "{\"data\":null}")]
    [InlineData("updateUser", "{}")]
    [InlineData("updateUser", "{\"data\":{\"updateUser\":false}}")]
    public void A_deletion_fails_if_the_service_does_not_confirm_it(string question, string answer)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        Line = usual => new StandInServer.Reply(usual.Contains(question, StringComparison.Ordinal) ? answer : usual);
        Assert.False(Delete());
        Line = CloudService.OkReply;
        Assert.True(Delete());
    }

    [Fact]
    public void Deleting_the_cloud_copy_also_deletes_all_earlier_copies()
    {
        Register(Robin);
        foreach (var village in (string[])["Oak", "Beech", "Fir"])
        {
            PlayAs(village);
            Assert.True(Send());
        }
        Assert.Equal(3, Copies().Length);
        Assert.True(Delete());
        Assert.Empty(Copies());
        // Without its first letter, the search text matches the name "Robin" as well as the
        // address, which is in lower case.
        Assert.DoesNotContain("obin", PlayerRecords());
        Assert.True(Send());
        // If the deletion had only hidden the earlier copies, they would show up again behind the
        // new one.
        Assert.Equal(["Fir"], Copies());
    }

    [Fact]
    public void The_next_sign_in_cleans_a_record_from_which_an_older_version_deleted_only_the_village()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        SwitchTo("mill");
        Assert.Contains(Robin, PlayerRecords());
        // Removes the village but leaves the player's record, which still holds the address, as
        // the check before has shown. The following start has to notice this and clean the record.
        Service.Replace(FirebaseManager.firebaseUser!.UserId, "");
        SwitchTo("mill");
        Assert.DoesNotContain("obin", PlayerRecords());
        // Cleaning the record must not close the account for uploads: the next one writes the
        // address again.
        Assert.True(Send());
        Assert.Contains(Robin, PlayerRecords());
    }

    [Fact]
    public void An_interrupted_deletion_is_completed_by_the_next_deletion()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        // Single requires exactly one folder of copies, so no second account may be registered in
        // this test.
        var copies = Directory.GetDirectories(Path.Combine(App.PersistentFolder, "..", "service", "villages")).Single();
        // the interrupted deletion has emptied the newest copy and left the previous one
        File.WriteAllText(Path.Combine(copies, "000000002.village"), "");
        // a crash during an upload has left this file
        File.Copy(Path.Combine(copies, "000000001.village"), Path.Combine(copies, "000000003.village.new"));
        Assert.True(Delete());
        // The files themselves are counted, because a list of copies might leave out the
        // unfinished one with the ending ".new".
        Assert.Empty(Directory.GetFiles(copies));
        Assert.True(Send());
        Assert.Equal(["Oak"], Copies());
    }

    [Fact]
    public void An_incomplete_answer_to_a_token_renewal_does_not_sign_the_player_out()
    {
        PlayAs("Oak");
        Register(Robin);
        // Renames the field in the answers, so that a renewal brings a new token but no new
        // refresh token. The game must then go on using the one it has.
        Line = static answer => new StandInServer.Reply(
            answer.Replace("\"refresh_token\"", "\"kept\"", StringComparison.Ordinal));
        // The second round matters most: it can succeed only if the first renewal has not
        // overwritten the stored refresh token with nothing.
        for (var renewals = 0; renewals < 2; renewals++)
        {
            Game.Clock.Advance(TimeSpan.FromHours(2));
            Assert.True(Send());
        }
        SwitchTo("mill");
        Assert.True(FirebaseManager.IsLoggedIn());
        // Now the token itself is missing, so the upload can't succeed. The session must survive,
        // which the next upload with normal answers shows.
        Line = static answer => new StandInServer.Reply(answer.Replace("\"id_token\"", "\"lost\"", StringComparison.Ordinal));
        Game.Clock.Advance(TimeSpan.FromHours(2));
        Assert.False(Send());
        Line = CloudService.OkReply;
        Assert.True(Send());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_kill_during_an_upload_the_game_recognises_its_own_village(bool hasArrived)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        PlayAs("Beech");
        var user = FirebaseManager.firebaseUser!.UserId;
        CloudManager.Instance.UploadLocalSave();
        // Separates the two cases: either the service has stored "Beech" before the kill, or the
        // game is killed right after the upload has started. The game never sees a success in
        // either case.
        if (hasArrived) Wait(() => VillageIn(Service.Versions(user)[0]) == "Beech");
        SwitchTo(Device, killed: true);
        Assert.Equal(("Beech", false), (Village, IsQuestionOpen));
        Assert.Equal(hasArrived ? "Beech" : "Oak", VillageIn(Service.Versions(user)[0]));
        // The local village now differs from both possible cloud copies. The game must still know
        // the copy as its own and not take it for one from another device.
        PlayAs("Fir");
        SwitchTo(Device);
        Assert.Equal(("Fir", false), (Village, IsQuestionOpen));
    }

    [Fact]
    public void After_several_failed_uploads_the_game_recognises_its_own_village()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        PlayAs("Beech");
        Line = static answer => new StandInServer.Reply(answer, SentPart: answer.Contains("updateUser", StringComparison.Ordinal) ? 0 : 1);
        Assert.False(Send()); // the copy has arrived, but the answer was lost
        Line = static _ => new StandInServer.Reply("", SentPart: 0);
        Assert.False(Send());
        Line = CloudService.OkReply;
        PlayAs("Fir");
        SwitchTo(Device, killed: true);
        // The last confirmed upload was "Oak", the newest copy is "Beech" and the local village is
        // "Fir". The game has to remember the unconfirmed "Beech" through a second failure and a
        // kill, or it would ask.
        Assert.Equal(("Fir", false, "Beech"), (Village, IsQuestionOpen, Copies()[0]));
    }

    [Fact]
    public void The_check_for_a_cloud_copy_is_repeated_when_the_network_returns()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        Line = static _ => new StandInServer.Reply("", SentPart: 0);
        SwitchTo("mill");
        Assert.Equal(("Oak", true), (Village, FirebaseManager.IsLoggedIn()));
        // The start without a connection keeps the player signed in but blocks uploads. Otherwise
        // the game could cover a newer copy that it hasn't seen yet.
        Assert.False(CloudManager.Instance.CanUpload);
        Line = CloudService.OkReply;
        Assert.False(Send()); // fails, because the game first has to check for a cloud copy
        Wait(static () => CloudManager.Instance.CanUpload);
        Assert.True(Send());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_late_answer_to_a_sign_in_is_ignored_after_the_player_signed_out(bool withGoogle)
    {
        Register(Robin);
        Game.Clock.Advance(TimeSpan.FromHours(2)); // the token has expired and is renewed
        Assert.True(Send());
        SignOut();
        PlayGames.Confirm = static () => true;
        // With an e-mail address, the only step is late from the start. With Google, isLate begins
        // as false and the event after the first step sets it, and Line reads the current value
        // for each answer.
        var (authentication, isLate) = (ZeltAuthenticationManager.Instance, !withGoogle);
        // this sign-in has two steps, and only the answer to the second one is delayed
        GoogleAuthenticationManager.GoogleAuthenticationEvent += () => isLate = true;
        Line = answer => new StandInServer.Reply(answer, Delay: isLate ? 0.1f : 0);
        if (withGoogle) authentication.GoogleAuthenticationManager.SignInWithGoogle("", null);
        else authentication.EmailAuthenticationManager.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        Wait(() => isLate);
        SignOut();
        // Waits until the game has dealt with the late answer. Without this, the next check would
        // pass simply because the answer hadn't come yet.
        Wait(() => Game.Lines.Any(static l => l.Text.Contains("was canceled", StringComparison.Ordinal)));
        Assert.False(FirebaseManager.IsLoggedIn());
        Line = CloudService.OkReply;
        // A restart shows whether the canceled sign-in was nevertheless written to the saved
        // session.
        SwitchTo(Device);
        Assert.False(FirebaseManager.IsLoggedIn());
        SignIn(Robin);
        Assert.True(FirebaseManager.IsLoggedIn());
    }

    [Fact]
    public void A_damaged_session_file_does_not_sign_in_another_player()
    {
        Register(Wren);
        SignOut();
        Register(Robin);
        SignOut();
        // The order of registration and of the last sign-ins makes Robin the latest player, while
        // Wren's account is also known on the device. Without a readable session file, the game
        // must come back with Robin.
        SignIn(Wren);
        SignIn(Robin); // Robin signs in while Wren is still signed in
        Game.Restart();
        File.WriteAllText(Path.Combine(App.PersistentFolder, "accounts", "session.json"), "");
        SwitchTo(Device);
        Assert.Equal(Robin, FirebaseManager.firebaseUser?.Email);
    }

    private static int Coins => SaveManager.GetPersistentVariable("Currency", "Coins", 0);

    /// <summary>Replaces the number of coins in the cloud copy.</summary>
    /// <param name="quote">The escaped quotation mark around the number. It differs between the save in the copy and the summary of the
    /// copy.</param>
    private void Damage(string quote, string coins) => Replace(quote + Coins + quote, quote + coins + quote);

    private void Replace(string original, string replacement)
    {
        var player = FirebaseManager.firebaseUser!.UserId;
        var copy = Service.Versions(player)[0];
        var damaged = copy.Replace(original, replacement, StringComparison.Ordinal);
        // Guards against a search text that isn't in the copy. The copy would then stay intact,
        // and a test could pass without having damaged anything.
        Assert.NotEqual(copy, damaged);
        Service.Replace(player, damaged);
    }

    /// <summary>Returns all that the service has stored about the players besides their villages and accounts.</summary>
    private static string PlayerRecords() => string.Concat(Directory.GetFiles(
        Path.Combine(App.PersistentFolder, "..", "service", "players"), "*", SearchOption.AllDirectories).Select(File.ReadAllText));

    /// <summary>Deletes the cloud copy.</summary>
    /// <returns>Whether the game reported success.</returns>
    private bool Delete()
    {
        // Stays null until one of the two callbacks runs, so Wait can tell a failed deletion from
        // one that is still going on.
        bool? isDeleted = null;
        CloudManager.Instance.DeleteUser(() => isDeleted = true, () => isDeleted = false);
        Wait(() => isDeleted != null);
        return isDeleted == true;
    }

    private string[] Copies() => [.. Service.Versions(FirebaseManager.firebaseUser!.UserId).Select(VillageIn)];
}
