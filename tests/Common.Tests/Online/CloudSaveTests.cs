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
        Assert.Contains(SavedFiles.In(App.PersistentFolder),
            static f => ((string)SavedFiles.Read(f)["CollectionN"]).Contains("Reed", StringComparison.Ordinal));

        PlayAs("Oak and more");
        Assert.True(Send());
        SwitchTo("mill");
        Assert.True(IsQuestionOpen);
        CloudDifference.KeepLocalSave();
        Wait(() => Copies()[0] == "Oak");
        Assert.Equal(["Oak", "Oak and more", "Oak"], Copies());
        Assert.Equal(("Oak", false), (Village, IsQuestionOpen));
    }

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
        Age();

        SwitchTo("mill");
        Assert.Equal(("Koa", true), (Village, IsQuestionOpen));
        KeepCloudVillage();
        Assert.Equal("Aok", Village);

        void Age() // copies used to have nothing but the four numbers
        {
            if (!isOlderVersion) return;
            var entries = CloudDictionary.FromJson(Service.Versions(FirebaseManager.firebaseUser!.UserId)[0])!.ToDictionary();
            var copy = JsonNode.Parse(entries["CloudData"])!;
            copy["cloudDatas"]!.AsArray().RemoveAt(4);
            entries["CloudData"] = copy.ToJsonString();
            Service.Replace(FirebaseManager.firebaseUser.UserId,
                RecordJson.Write(new CloudDictionary(entries.Select(static e => (e.Key, e.Value)))));
        }
    }

    [Fact]
    public void A_service_without_an_answer_is_no_empty_cloud()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(CloudManager.Instance.HasServiceAnswered);
        Line = static answer => new StandInServer.Reply(answer, 503);
        AwaitCopyCheck(CloudManager.Instance.DownloadDataFromCloud);
        Assert.False(CloudManager.Instance.HasServiceAnswered);
        Line = static answer => new StandInServer.Reply(answer.Replace("\"raw\":\"\"", "\"raw\":null", StringComparison.Ordinal));
        AwaitCopyCheck(CloudManager.Instance.DownloadDataFromCloud);
        Assert.True(CloudManager.Instance.HasServiceAnswered);
        Assert.True(Send());
    }

    [Fact]
    public void Nothing_of_the_replaced_village_comes_into_the_one_of_the_cloud()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());

        SwitchTo("pond");
        PlayAs("Reed");
        SaveManager.SetPersistentVariable("Currency", "Gems", 77); // the village in the cloud has never had any
        SaveManager.Serialize();
        SwitchTo("pond"); // its save has proved good
        SignIn(Robin);
        KeepCloudVillage();
        Assert.Equal(("Oak", 0), (Village, SaveManager.GetPersistentVariable("Currency", "Gems", 0)));
    }

    [Fact]
    public void A_village_that_was_given_up_does_not_come_back_with_the_next_start()
    {
        PlayAs("Oak");
        SwitchTo("mill"); // from now on there are copies of it
        Assert.Equal("Oak", Village);
        CloudManager.Instance.CloudData.ResetData();
        Assert.Equal("", Village);
        SwitchTo("mill");
        Assert.Equal("", Village);
    }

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
        SwitchTo("mill");
        Assert.Equal(("Oak", false), (Village, IsQuestionOpen));
        Assert.False(CloudManager.Instance.KeepCloudData());
        Assert.Equal("Oak", Village);
        Assert.True(Send());
        Assert.Equal("Oak", VillageIn(Service.Versions(FirebaseManager.firebaseUser.UserId)[0]));
    }

    [Theory]
    [InlineData("abc")]
    [InlineData("99999999999")]
    [InlineData("-5000")]
    public void A_copy_with_damaged_money_takes_no_village_s_place(string coins)
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        Damage(@"\\\""", coins);
        Damage(@"\""", coins);

        SwitchTo("pond");
        PlayAs("Reed");
        var own = Coins;
        SignIn(Robin);
        Assert.Equal((false, "Cloud_Damaged"), (IsQuestionOpen, Scenes.Find<CloudDataView>()!.Status.key));
        Game.Expect("The backup is no save");
        Assert.False(SaveManager.RestoreBackup(CloudManager.Instance.CloudData.saveManagerData));
        SwitchTo("pond");
        Assert.Equal(("Reed", own), (Village, Coins));
        Assert.True(Send());
        SwitchTo("mill");
        Assert.True(IsQuestionOpen);
        KeepCloudVillage();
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
        Damage(@"\\\""", coins);

        SwitchTo("pond");
        SignIn(Robin);
        Assert.True(IsQuestionOpen);
        KeepCloudVillage();
        Assert.Equal(("Oak", sent), (Village, Coins));
        SwitchTo("pond");
        Assert.Equal(("Oak", sent, false), (Village, Coins, IsQuestionOpen));
    }

    [Theory]
    [InlineData("47i1", 0)]
    [InlineData("47.1", 47)] // older versions saved such numbers
    public void A_damaged_count_in_a_copy_costs_itself_and_no_village(string damaged, int days)
    {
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
    public void Another_player_is_asked_about_his_own_village_and_a_question_goes_with_its_player()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        SignOut();
        Assert.False(Send()); // nobody is there to keep it for
        PlayAs("Wren's");
        Register(Wren);
        Assert.False(IsQuestionOpen);
        Send();
        PlayAs("Beech");
        // straight from one to the other
        ZeltAuthenticationManager.Instance.EmailAuthenticationManager.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        Wait(static () => IsQuestionOpen);
        Assert.Equal((true, true), (IsQuestionOpen, CloudManager.Instance.areDifferentAccounts));
        SignOut();
        Assert.False(IsQuestionOpen);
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
        Line = static answer => new StandInServer.Reply(answer, Delay: answer.Contains("\"me\"", StringComparison.Ordinal) ? 0.5f : 0);
        var ways = ZeltAuthenticationManager.Instance.EmailAuthenticationManager;
        ways.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        Wait(static () => GraphqlServices.AuthToken.Length > 0);
        ways.SignInWithEmailAndPasswordAsync(Wren, "acorns", "");
        var isAllowedUnseen = false;
        Wait(() =>
        {
            isAllowedUnseen |= CloudManager.Instance is { CanUpload: true, SaveChecked: false };
            return CloudManager.Instance.SaveChecked;
        });
        Assert.Equal((Wren, true, false), (FirebaseManager.firebaseUser!.Email, CloudManager.Instance.SaveChecked, isAllowedUnseen));
    }

    [Fact]
    public void A_copy_that_its_service_has_brought_back_is_offered()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        PlayAs("Beech");
        Send();
        BringBack();
        SwitchTo("mill");
        Assert.True(IsQuestionOpen);

        CloudDifference.KeepLocalSave();
        Wait(() => Copies()[0] == "Beech");
        SwitchTo("pond");
        PlayAs("Reed");
        SignIn(Robin);
        KeepCloudVillage();
        BringBack();
        SwitchTo("pond");
        Assert.Equal(("Beech", true), (Village, IsQuestionOpen));

        void BringBack() => Service.Replace(FirebaseManager.firebaseUser!.UserId, Service.Versions(FirebaseManager.firebaseUser.UserId)[1]);
    }

    [Fact]
    public void A_copy_of_the_last_player_that_fails_late_changes_nothing_for_the_next()
    {
        PlayAs("Oak");
        Register(Robin);
        Line = static answer => new StandInServer.Reply(answer, Delay: 1);
        CloudManager.Instance.UploadLocalSave();
        Game.Run(0.1f);
        SignOut();
        Line = CloudService.OkReply;
        Register(Wren);
        Send();
        var sent = CloudManager.SaveDate!.Value;
        Wait(() => Game.Lines.Any(static l => l.Text == "Error Saving"));
        Assert.Equal(sent, CloudManager.SaveDate.Value);
        PlayAs("Beech");
        SwitchTo("mill");
        Assert.Equal(("Beech", false), (Village, IsQuestionOpen));
    }

    [Fact]
    public void A_copy_that_gets_lost_on_its_way_changes_nothing_here()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        var sent = CloudManager.SaveDate!.Value;
        PlayAs("Beech");
        Line = static _ => new StandInServer.Reply("", SentPart: 0);
        Assert.False(Send());
        Assert.Equal((sent, "Beech"), (CloudManager.SaveDate.Value, Village));
        Line = CloudService.OkReply;
        SwitchTo("mill");
        Assert.Equal(("Beech", false), (Village, IsQuestionOpen)); // it was lost before it arrived
    }

    [Theory]
    [InlineData("{\"data\":{\"updateUser\":false}}", false)]
    [InlineData("{\"data\":{},\"errors\":[{\"message\":\"full\"}]}", false)]
    [InlineData("{\"data\":{}}", true)]
    public void A_copy_has_arrived_unless_the_service_says_no(string answer, bool hasArrived)
    {
        PlayAs("Oak");
        Register(Robin);
        Line = usual => new StandInServer.Reply(usual.Contains("updateUser", StringComparison.Ordinal) ? answer : usual);
        Assert.Equal((hasArrived, hasArrived ? "Cloud_Sent" : "Cloud_NotSent"), (Send(), Told()));
        Line = CloudService.OkReply;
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
        Assert.True(Send());
        Assert.Equal(["Fir"], Copies());
    }

    [Fact]
    public void A_deletion_that_has_broken_off_is_finished_by_the_next_one()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        var copies = Directory.GetDirectories(Path.Combine(App.PersistentFolder, "..", "service", "villages")).Single();
        File.WriteAllText(Path.Combine(copies, "000000002.village"), ""); // it was deleted, and the disk has kept the one before
        File.Copy(Path.Combine(copies, "000000001.village"), Path.Combine(copies, "000000003.village.new")); // a crash at sending it
        bool? isDeleted = null;
        CloudManager.Instance.DeleteUser(() => isDeleted = true, () => isDeleted = false);
        Wait(() => isDeleted != null);
        Assert.Empty(Directory.GetFiles(copies));
        Assert.True(isDeleted);
        Assert.True(Send());
        Assert.Equal(["Oak"], Copies());
    }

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
        SwitchTo("mill");
        Assert.True(FirebaseManager.IsLoggedIn());
        Line = static answer => new StandInServer.Reply(answer.Replace("\"id_token\"", "\"lost\"", StringComparison.Ordinal));
        Game.Clock.Advance(TimeSpan.FromHours(2));
        Assert.False(Send());
        Line = CloudService.OkReply;
        Assert.True(Send());
    }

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
        SwitchTo(Device, killed: true);
        Assert.Equal(("Beech", false), (Village, IsQuestionOpen));
        Assert.Equal(hasArrived ? "Beech" : "Oak", VillageIn(Service.Versions(user)[0]));
        PlayAs("Fir");
        SwitchTo(Device);
        Assert.Equal(("Fir", false), (Village, IsQuestionOpen));
    }

    [Fact]
    public void Whoever_tries_again_and_again_on_a_bad_line_is_not_asked_about_his_own_village()
    {
        PlayAs("Oak");
        Register(Robin);
        Assert.True(Send());
        PlayAs("Beech");
        Line = static answer => new StandInServer.Reply(answer, SentPart: answer.Contains("updateUser", StringComparison.Ordinal) ? 0 : 1);
        Assert.False(Send()); // it has arrived all the same
        Line = static _ => new StandInServer.Reply("", SentPart: 0);
        Assert.False(Send());
        Line = CloudService.OkReply;
        PlayAs("Fir");
        SwitchTo(Device, killed: true);
        Assert.Equal(("Fir", false, "Beech"), (Village, IsQuestionOpen, Copies()[0]));
    }

    [Fact]
    public void A_start_without_a_network_is_made_up_for_later()
    {
        PlayAs("Oak");
        Register(Robin);
        Send();
        Line = static _ => new StandInServer.Reply("", SentPart: 0);
        SwitchTo("mill");
        Assert.Equal(("Oak", true), (Village, FirebaseManager.IsLoggedIn()));
        Assert.False(CloudManager.Instance.CanUpload);
        Line = CloudService.OkReply;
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
        Line = answer => new StandInServer.Reply(answer, Delay: isLate ? 0.1f : 0);
        if (withGoogle) ways.GoogleAuthenticationManager.SignInWithGoogle("", null);
        else ways.EmailAuthenticationManager.SignInWithEmailAndPasswordAsync(Robin, "acorns", "");
        Wait(() => isLate);
        SignOut();
        Wait(() => Game.Lines.Any(static l => l.Text.Contains("was canceled", StringComparison.Ordinal)));
        Assert.False(FirebaseManager.IsLoggedIn());
        Line = CloudService.OkReply;
        SwitchTo(Device);
        Assert.False(FirebaseManager.IsLoggedIn());
        SignIn(Robin);
        Assert.True(FirebaseManager.IsLoggedIn());
    }

    [Fact]
    public void A_damaged_record_of_who_is_signed_in_brings_no_other_player_back()
    {
        Register(Wren);
        SignOut();
        Register(Robin);
        SignOut();
        SignIn(Wren);
        SignIn(Robin); // straight from one to the other
        Game.Restart();
        File.WriteAllText(Path.Combine(App.PersistentFolder, "accounts", "session.json"), "");
        SwitchTo(Device);
        Assert.Equal(Robin, FirebaseManager.firebaseUser?.Email);
    }

    private static int Coins => SaveManager.GetPersistentVariable("Currency", "Coins", 0);

    /// <summary>Replaces the coins in the copy.</summary>
    /// <param name="quote">Stands around them: another one in the save than in the list of what is shown.</param>
    private void Damage(string quote, string coins) => Replace(quote + Coins + quote, quote + coins + quote);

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
