using System.Text.Json;

namespace Fernhallow.Tests;

public sealed class SecretWordsTests : VillageGame
{
    private const string Wrong = "WRONG CODE!";

    private readonly AddedLines _words = Words();
    private SafeboxControllerUI _box;

    public SecretWordsTests() => _box = Open();

    public override void Dispose()
    {
        base.Dispose();
        _words.Dispose();
    }

    /// <summary>With as many coins for each as they bring here.</summary>
    private static AddedLines Words()
    {
        var words = new AddedLines();
        foreach (var (word, coins) in new[]
            { ("acorn", 150), ("tuesday", 120), ("mossyboots", 300), ("hellooak", 200), ("goodmorning", 180), ("ribbit", 250) })
            words.Set("secret-words", word, "coins", coins);
        return words;
    }

    [Fact]
    public void A_word_opens_the_door_once_however_it_is_typed()
    {
        Say("acorn");
        Assert.Equal((150, Localization.Get("Codes_Acorn")), (Money.Coins, _box.inputText));
        foreach (var again in (string[])["acorn", "ACORN", "acorn please"])
        {
            Say(again);
            Assert.Equal((150, "u.u", Localization.Get("Codes_Used")), (Money.Coins, _box.inputText, Explained));
        }
        Localization.Instance.SelectLanguage("es");
        Say("bellota"); // the same word, and the same pocket
        Assert.Equal(150, Money.Coins);
        Say("sésamo");
        Assert.Equal((150, "¡Esa no es!"), (Money.Coins, _box.inputText));
        Localization.Instance.SelectLanguage("en");
        Say("sesame");
        Assert.Equal((150, Wrong), (Money.Coins, _box.inputText));
        TextEntry.Type(" Tuesday! "); // the caret is in the field, and the answer makes room
        TextEntry.Edit(Key.Enter);
        StandInServer.Await(Game, static () => Money.Coins == 270);
        Assert.Equal(270, Money.Coins);
        foreach (
            var (heard, coins) in ((string, int)[])[("Mossy boots", 570), ("mossyboots", 570), ("hello  oak!", 770), ("Buenos días", 950)])
        {
            Say(heard);
            Assert.Equal(coins, Money.Coins);
        }
        Restart(); // clicks of an earlier scene don't count
        var box = Open();
        box.inputText = "¡Croac!";
        box.SendReward();
        box.inputText = "sesame"; // what stands there later is another matter
        box.SendReward();
        StandInServer.Await(Game, static () => Money.Coins == 1200);
        Assert.Equal(1200, Money.Coins);
        Assert.EndsWith("ribbit,", Preferences.GetText("CodesUsed"));
    }

    [Fact]
    public void Whoever_knocks_twice_in_a_row_still_reads_the_answer()
    {
        Game.Run(0.6f);
        Knock(); // without a word
        Game.Run(0.05f);
        Assert.NotEqual(0, _box._inputField!.Owner.Transform.Angle);
        Assert.Equal(("Wrong", Localization.Get("Codes_Silence")), (_box.Door.CurrentState, Explained)); // two eyes look out
        Game.Run(1);
        TextEntry.Type("acorn");
        Knock();
        StandInServer.Await(Game, () => _box.inputText != "acorn");
        Knock();
        Game.Run(1);
        Assert.Equal((150, Localization.Get("Codes_Acorn")), (Money.Coins, _box.inputText));
        TextEntry.Type("sesame"); // the caret is still there
        Assert.Equal("sesame", _box.inputText);

        Knock();
        StandInServer.Await(Game, () => _box.inputText == Wrong);
        Assert.True(_box.Hint.ActiveInScene);
        Assert.EndsWith("what woke the great tree works on this one, too.", _box.Hint.Label().Text); // "acorn" is known by now
        Menu.GoBack();
        Game.Run(1);
        Show<MenuWindow>(WindowIDs.SAFECODES_WINDOW_ID);
        Assert.Equal(("", false), (_box.inputText, _box.Hint.Active));

        void Knock()
        {
            var button = _box._acceptButton.Owner.Transform;
            Game.Tap(button.ToScreen(button.Bounds.Center));
        }
    }

    [Fact]
    public void On_the_disk_a_word_is_used_up_only_together_with_its_coins()
    {
        var folder = Directory.CreateTempSubdirectory("word-").FullName;
        Preferences.Open(folder);
        Say("acorn");
        Assert.Equal(150, Money.Coins);
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!.idVariable;
        var (used, save) = ("", "");
        for (var wait = 0; wait < 500 && used.Length == 0; wait++)
        {
            Game.Step(0.001f); // the save has seconds left before it would be written by itself
#pragma warning disable RS0030 // the disk has a time of its own
            Thread.Sleep(20);
#pragma warning restore RS0030
            (used, save) = (Read("CodesUsed"), Read("CollectionN"));
        }
        Assert.Equal("acorn,", used);
        Assert.Contains($"{{\"value\":\"150\",\"IdVariable\":\"{coins}\"}}", save);
        Preferences.Close();
        Directory.Delete(folder, recursive: true);

        string Read(string key) => SavedFiles.ReadLatest(folder).GetValueOrDefault(key) as string ?? "";
    }

    [Theory]
    [InlineData("{\"success\":1,\"game\":\"Fernhallow\",\"reply\":\"Hi!\",\"bundles\":[{\"reward_type\":\"coins\",\"quantity\":7}]}",
        200, 1, 0.2f, 7, "Hi!")]
    [InlineData("{\"success\":1,\"game\":\"Another\",\"reply\":\"Hi!\",\"bundles\":[]}", 200, 1, 0, 0, "u.u")]
    [InlineData("{\"success\":1,\"game\":\"Fernhallow\",\"reply\":\"Hi!\",\"bundles\":[{\"reward_type\":\"coins\",\"quantity\":7}]}",
        200, 0.5f, 0, 0, Wrong)]
    [InlineData("no such page", 404, 1, 0, 0, Wrong)]
    [InlineData("<html>Welcome to our hotel network</html>", 200, 1, 0, 0, Wrong)]
    [InlineData("", 200, 0, 0, 0, Wrong)]
    [InlineData("huge", 200, 1, 0, 0, Wrong)]
    public void Whatever_a_service_answers_the_game_plays_on(string body, int status, float part, float delay, int coins, string told)
    {
        using var server = new StandInServer(question => question.Path.StartsWith("/api/claimV2/", StringComparison.Ordinal)
            ? new StandInServer.Reply(body == "huge" ? new string('x', 6 << 20) : body, status, part, delay)
            : new StandInServer.Reply("{\"success\":0}"));
        Ask(server);
        Say("mossyboots", seconds: 6);
        Assert.Equal((coins, told), (Money.Coins, _box.inputText));
        Assert.False(_box.isCheatBeingProcessed);
    }

    [Theory]
    [InlineData(404, "no such page")]
    [InlineData(500, "")]
    [InlineData(200, "{}")]
    public void What_the_service_doesn_t_know_may_be_a_tester_s_code_however_it_says_so(int status, string body)
    {
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!.idVariable;
        var cheat = JsonSerializer.Serialize($"{{\"Variables\":[{{\"idVariable\":\"{coins}\",\"value\":\"9\",\"operation\":0}}]}}");
        var asked = new List<string>();
        using var server = new StandInServer(question =>
        {
            asked.Add(question.Method == "POST" ? question.Body.Split('&')[^1] : question.Path.Split('?')[0]);
            return question.Method == "POST" ? new StandInServer.Reply(body, status)
                : new StandInServer.Reply($"{{\"success\":1,\"bundle\":{{\"json\":{cheat}}}}}");
        });
        Ask(server);
        Say("Acorn2026"); // the door's own words don't come into it
        Assert.Equal(9, Money.Coins);
        Assert.Equal(["reward=acorn2026", "/game/redeem/acorn2026"], asked);
    }

    [Fact]
    public void A_service_can_set_the_player_s_age()
    {
        using var server = new StandInServer(static _ => new StandInServer.Reply(
            "{\"game\":\"Fernhallow\",\"reply\":\"Happy birthday!\",\"bundles\":[{\"reward_type\":\"AgeGate\",\"quantity\":99}]}"));
        Ask(server);
        Say("candles");
        Assert.Equal(("Happy birthday!", 65), (_box.inputText, Preferences.GetInt("PlayerAge")));
    }

    [Fact]
    public void A_very_long_answer_is_cut_and_its_presents_come_together()
    {
        var present = "{\"reward_type\":\"coins\",\"quantity\":2}";
        var body = $"{{\"game\":\"Fernhallow\",\"reply\":\"{new string('m', 200_000)}\",\"bundles\":[{string.Join(',', Enumerable.Repeat(present, 50_000))}]}}";
        using var server = new StandInServer(_ => new StandInServer.Reply(body));
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(new { rewards = server.Address }));
        ServiceAddresses.Reload();
        var gifts = 0;
        Money.OnCoinsUpdated += _ => gifts++;
        Say("mossyboots", seconds: 30);
        Assert.Equal((100_000, 1), (Money.Coins, gifts)); // each by itself took a minute
        Assert.InRange(_box.inputText.Length, 100, 200);
    }

    [Fact]
    public void A_bad_answer_to_a_tester_s_code_is_told_too_and_does_nothing()
    {
        var reply = new StandInServer.Reply("");
        using var server = new StandInServer(_ => reply);
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(new { cheats = server.Address }));
        ServiceAddresses.Reload();
        foreach (var (body, part) in ((string, float)[])[("<html>", 1), ("null", 1), ("[]", 1), ("{\"success\":1}", 0.5f), ("", 0)])
        {
            reply = new StandInServer.Reply(body, SentPart: part);
            Say("sesame");
            Assert.Equal((body, Wrong), (body, _box.inputText));
        }
        Assert.Equal(0, Money.Coins);
    }

    [Fact]
    public void A_service_that_never_answers_is_given_up_after_twenty_seconds_of_play()
    {
        using var isAsked = new ManualResetEventSlim();
        using var server = new StandInServer(question =>
        {
            if (question.Method != "POST") return new StandInServer.Reply("{}"); // a tester's code it is not
            isAsked.Set();
            return new StandInServer.Reply("", WaitFor: new TaskCompletionSource().Task);
        });
        Ask(server);
        Game.BackgroundWorkTimeout = TimeSpan.Zero;
        _box.inputText = "mossyboots";
        _box.SendReward();
        Assert.True(isAsked.Wait(TimeSpan.FromSeconds(30)));
        Game.Run(19, frame: 0.1f);
        Assert.Equal("mossyboots", _box.inputText);
        Game.Run(2, frame: 0.1f);
        StandInServer.Await(Game, () => _box.inputText == Wrong, frame: 0);
    }

    [Fact]
    public void A_late_answer_pays_for_its_own_word()
    {
        var late = new TaskCompletionSource();
        Game.BackgroundWorkTimeout = TimeSpan.Zero;
        using var server = new StandInServer(question => new StandInServer.Reply(
            "{\"game\":\"Fernhallow\",\"reply\":\"More than fits\\ninto the field in which it is told.\",\"bundles\":[null,{\"reward_type\":null},{\"reward_type\":\"coins\",\"quantity\":7}]}",
            WaitFor: question.Body.Contains("reward=late") ? late.Task : null));
        var services = JsonSerializer.Serialize(new { rewards = server.Address });
        Restart(before: () => File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), services));
        _box = Open();
        List<string> door = [];
        _box.Door.StateEntered += door.Add;
        Game.Run(0.6f);
        _box.inputText = "late";
        _box.SendReward();
        Game.Run(2.2f); // so long nobody else can knock
        Assert.Equal(("Asked", false), (_box.Door.CurrentState, _box.isCheatBeingProcessed));
        Game.BackgroundWorkTimeout = TimeSpan.FromSeconds(30); // or the late one gives up while a busy machine still answers the quick one
        Say("quick");
        late.SetResult();
        StandInServer.Await(Game, static () => Money.Coins == 14);
        Assert.Equal((14, "More than fits into the field in which it is told."), (Money.Coins, _box.inputText));
        Assert.False(_box._inputField!.Owner.Part("View/Label").Label().IsCutOff);
        Assert.Equal((2, false), (door.Count(static s => s == "Right"), door.Contains("Wrong")));
        Assert.Equal(["late", "quick"], Preferences.GetText("CodesUsed").Split(',', StringSplitOptions.RemoveEmptyEntries).Order());
    }

    [Fact]
    public void Addresses_codes_and_letters_are_read_carefully()
    {
        Assert.Equal("", HttpRequestCore.ProcessParameters(null));
        Assert.Equal("?a%20b=c%26d%3D", HttpRequestCore.ProcessParameters(new Dictionary<string, string> { ["a b"] = "c&d=" }));
        Assert.Equal(("abc", "x, y"), HttpPasswordRequest.Split("abc  x, y"));
        Assert.Equal(("a.b c", ""), HttpPasswordRequest.Split("a.b c"));
        Assert.All((string[])["https://a.example", "http://127.0.0.1:80", "http://localhost"],
            static a => Assert.True(ServiceAddresses.IsSafe(a)));
        Assert.All((string[])["http://a.example", "file:///etc", "a.example"], static a => Assert.False(ServiceAddresses.IsSafe(a)));
        Assert.True(ServiceAddresses.IsSafe("https://a.example", source: "crosspromo"));
        Assert.All((string[])["http://127.0.0.1:80", "https://localhost/seen", "http://[::1]/"], // programs on this machine
            static a => Assert.False(ServiceAddresses.IsSafe(a, source: "crosspromo")));
        Assert.All((string[])["a@b.co", "a.b+c@d-e.f.org", "\"a b\"@c.de"], static a => Assert.True(PasswordController.IsValidEmail(a)));
        Assert.All((string[])["a@b", ".a@b.co", "a..b@c.de", "a@-b.co", "a b@c.de"],
            static a => Assert.False(PasswordController.IsValidEmail(a)));
    }

    [Theory]
    [InlineData(false, 1_000_000)]
    [InlineData(true, 0)]
    public void Only_developers_get_everything_by_asking_for_it(bool isForPlayers, int coins)
    {
        AppContext.SetSwitch("Fernhallow.ForPlayers", isForPlayers);
        try
        {
            Restart();
            _box = Open();
            Say("ñGimmeAll");
            Assert.Equal((coins, isForPlayers ? Wrong : ""), (Money.Coins, _box.inputText));
        }
        finally
        {
            AppContext.SetSwitch("Fernhallow.ForPlayers", false);
        }
    }

    private string Explained => _box.Hint.ActiveInScene ? _box.Hint.Label().Text : "";

    private static void Ask(StandInServer server)
    {
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { rewards = server.Address, cheats = server.Address }));
        ServiceAddresses.Reload();
    }

    private SafeboxControllerUI Open()
    {
        Game.Spawn(new SceneObject("services") { Components = { new HttpRequestCore() } });
        Show<MenuWindow>(WindowIDs.SAFECODES_WINDOW_ID);
        return Scenes.Find<SafeboxControllerUI>()!;
    }

    private void Say(string word, float seconds = 1)
    {
        Game.Run(0.6f);
        _box.inputText = word;
        _box.SendReward();
        StandInServer.AwaitAtMost(Game, seconds, () => _box.inputText != word);
        Game.SaveScreenshot($"word-{word}");
        Game.Run(2.2f);
    }
}
