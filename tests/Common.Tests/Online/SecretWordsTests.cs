/*
 * Tests the window in which players enter secret words: coins, answers, hint and door, and the
 * requests to the reward service and the service for tester codes. The constructor opens the
 * window, and `SendWord` fills in the text, sends it and waits for the field to change. Tests that
 * need a service start a `StandInServer` and pass its address on through "services.json", mostly
 * with `Connect`. After a `Restart`, `Open` must be called again, and `_box` must be replaced
 * before `SendWord` or `HintText` is used.
 */
using System.Text.Json;

namespace Fernhallow.Tests;

public sealed class SecretWordsTests : VillageGame
{
    private const string Wrong = "WRONG CODE!";

    /// <summary>
    /// Field initializers run before the constructor of the base class, so the coins are already
    /// set when `VillageGame` starts. Moving this into the constructor would set them later.
    /// </summary>
    private readonly AddedLines _words = SetCoins();
    /// <summary>
    /// Belongs to the scene in which it was opened, so it is out of date after a restart.
    /// </summary>
    private SafeboxControllerUI _box;

    public SecretWordsTests() => _box = Open();

    /// <summary>
    /// The words are disposed last, so they still apply while the base class shuts down.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        _words.Dispose();
    }

    /// <summary>Gives each secret word a fixed number of coins, so that the tests don't depend on the data of the game.</summary>
    private static AddedLines SetCoins()
    {
        var words = new AddedLines();
        // The words are in lower case without spaces or punctuation. The tests send other
        // spellings, such as "hello  oak!" for "hellooak".
        foreach (var (word, coins) in new[]
            { ("acorn", 150), ("tuesday", 120), ("mossyboots", 300), ("hellooak", 200), ("goodmorning", 180), ("ribbit", 250) })
            words.Set("secret-words", word, "coins", coins);
        return words;
    }

    [Fact]
    public void Every_spelling_of_a_secret_word_is_accepted_but_the_reward_is_given_once()
    {
        SendWord("acorn");
        Assert.Equal((150, Localization.Get("Codes_Acorn")), (Money.Coins, _box.inputText));
        // A further word after a space doesn't make a new code, so "acorn please" is also
        // recognised as used.
        foreach (var again in (string[])["acorn", "ACORN", "acorn please"])
        {
            SendWord(again);
            Assert.Equal((150, "u.u", Localization.Get("Codes_Used")), (Money.Coins, _box.inputText, HintText));
        }
        Localization.Instance.SelectLanguage("es");
        SendWord("bellota"); // the Spanish form of "acorn" counts as the same word
        Assert.Equal(150, Money.Coins);
        SendWord("sésamo");
        Assert.Equal((150, "¡Esa no es!"), (Money.Coins, _box.inputText));
        Localization.Instance.SelectLanguage("en");
        SendWord("sesame");
        Assert.Equal((150, Wrong), (Money.Coins, _box.inputText));
        TextEntry.Type(" Tuesday! "); // replaces the game's answer in the text field, because the field has the focus
        TextEntry.Edit(Key.Enter);
        StandInServer.Await(Game, static () => Money.Coins == 270);
        Assert.Equal(270, Money.Coins);
        // The coins are running totals: 270 + 300 = 570, nothing for the repeated word, then + 200
        // = 770 and + 180 = 950. The last word is Spanish and counts although the game is in
        // English again.
        foreach (
            var (heard, coins) in ((string, int)[])[("Mossy boots", 570), ("mossyboots", 570), ("hello  oak!", 770), ("Buenos días", 950)])
        {
            SendWord(heard);
            Assert.Equal(coins, Money.Coins);
        }
        Restart(); // the window of the earlier scene must no longer react to clicks
        var box = Open();
        // The frog's word is worth 250 coins, which makes 950 + 250 = 1200. If the second text
        // were read for both requests, nothing would be added.
        box.inputText = "¡Croac!";
        box.SendReward();
        box.inputText = "sesame"; // a later change of the field must not affect the first request
        box.SendReward();
        StandInServer.Await(Game, static () => Money.Coins == 1200);
        Assert.Equal(1200, Money.Coins);
        // The list keeps the word from the data, not the spelling or language in which it was
        // typed, and puts a comma after each entry.
        Assert.EndsWith("ribbit,", Preferences.GetText("CodesUsed"));
    }

    [Fact]
    public void A_second_click_does_not_hide_the_answer_to_a_secret_word()
    {
        Game.Run(0.6f);
        ClickDoor(); // presses the door while the text field is empty
        // Short enough that the text field is still tilted by its animation when the angle is
        // checked.
        Game.Run(0.05f);
        Assert.NotEqual(0, _box._inputField!.Owner.Transform.Angle);
        // for a wrong word, the door plays the animation with two eyes
        Assert.Equal(("Wrong", Localization.Get("Codes_Silence")), (_box.Door.CurrentState, HintText));
        Game.Run(1);
        TextEntry.Type("acorn");
        ClickDoor();
        StandInServer.Await(Game, () => _box.inputText != "acorn");
        // The field now holds the game's answer. This click must not send that answer as a word,
        // or the player would be told that it is wrong.
        ClickDoor();
        Game.Run(1);
        Assert.Equal((150, Localization.Get("Codes_Acorn")), (Money.Coins, _box.inputText));
        TextEntry.Type("sesame"); // replaces the game's answer in the text field, because the field still has the focus
        Assert.Equal("sesame", _box.inputText);

        ClickDoor();
        StandInServer.Await(Game, () => _box.inputText == Wrong);
        Assert.True(_box.Hint.ActiveInScene);
        // the hint no longer mentions "acorn", because that word was used
        Assert.EndsWith("what woke the great tree works on this one, too.", _box.Hint.Label().Text);
        // Opening the window again must clear the text and hide the hint of the last visit.
        Menu.GoBack();
        Game.Run(1);
        Show<MenuWindow>(WindowIDs.SAFECODES_WINDOW_ID);
        Assert.Equal(("", false), (_box.inputText, _box.Hint.Active));

        // Taps the middle of the button on the screen, so the click takes the way of a real one
        // instead of calling `SendReward`.
        void ClickDoor()
        {
            var button = _box._acceptButton.Owner.Transform;
            Game.Tap(button.ToScreen(button.Bounds.Center));
        }
    }

    [Fact]
    public void A_used_word_and_its_coins_are_written_to_the_disk_together()
    {
        // A folder of its own, so that only what this test saves is read back.
        var folder = Directory.CreateTempSubdirectory("word-").FullName;
        Preferences.Open(folder);
        SendWord("acorn");
        Assert.Equal(150, Money.Coins);
        // The save refers to the coins by this id, so it is needed to find their entry in the
        // text.
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!.idVariable;
        var (used, save) = ("", "");
        // Waits up to about 10 seconds of real time (500 times 20 ms) for the file, while only
        // half a second passes in the game.
        for (var wait = 0; wait < 500 && used.Length == 0; wait++)
        {
            Game.Step(0.001f); // much shorter than the delay of the autosave, so the used word must have been saved at once
#pragma warning disable RS0030 // the file is written in the background, in real time
            Thread.Sleep(20);
#pragma warning restore RS0030
            (used, save) = (Read("CodesUsed"), Read("CollectionN"));
        }
        Assert.Equal("acorn,", used);
        Assert.Contains($"{{\"value\":\"150\",\"IdVariable\":\"{coins}\"}}", save);
        // Closed first, so that the folder is no longer in use when it is deleted.
        Preferences.Close();
        Directory.Delete(folder, recursive: true);

        // A missing entry gives an empty text, which keeps the loop above waiting.
        string Read(string key) => SavedFiles.ReadLatest(folder).GetValueOrDefault(key) as string ?? "";
    }

    /// <summary>
    /// Only a complete answer that names this game gives coins. The first body pays 7 even when it
    /// comes with a delay, but the same body cut off in the middle pays nothing. An answer for
    /// another game is not a wrong code and gives "u.u".
    /// </summary>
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
    public void The_game_continues_after_any_answer_of_the_reward_service(string body, int status, float part, float delay, int coins,
        string expected)
    {
        // The word "huge" stands for a body of 6,291,456 characters (6 << 20), too long to write
        // into the test data. Requests with other paths, such as those for tester codes, are
        // turned down, so a failed claim ends as a wrong code.
        using var server = new StandInServer(request => request.Path.StartsWith("/api/claimV2/", StringComparison.Ordinal)
            ? new StandInServer.Reply(body == "huge" ? new string('x', 6 << 20) : body, status, part, delay)
            : new StandInServer.Reply("{\"success\":0}"));
        Connect(server);
        SendWord("mossyboots", seconds: 6);
        Assert.Equal((coins, expected), (Money.Coins, _box.inputText));
        // If this stayed true after a failure, the window would still count as busy.
        Assert.False(_box.isCheatBeingProcessed);
    }

    [Theory]
    [InlineData(404, "no such page")]
    [InlineData(500, "")]
    [InlineData(200, "{}")]
    public void A_word_that_the_reward_service_rejects_is_tried_as_a_tester_code(int status, string body)
    {
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!.idVariable;
        // Serializing a string gives a quoted JSON text with its inner quotes escaped, because the
        // service sends the cheat as JSON inside a JSON string.
        var cheat = JsonSerializer.Serialize($"{{\"Variables\":[{{\"idVariable\":\"{coins}\",\"value\":\"9\",\"operation\":0}}]}}");
        var requests = new List<string>();
        using var server = new StandInServer(request =>
        {
            // Keeps the last form field of a POST and the path of any other request without its
            // query, so that one list shows which service was asked and for what.
            requests.Add(request.Method == "POST" ? request.Body.Split('&')[^1] : request.Path.Split('?')[0]);
            return request.Method == "POST" ? new StandInServer.Reply(body, status)
                : new StandInServer.Reply($"{{\"success\":1,\"bundle\":{{\"json\":{cheat}}}}}");
        });
        Connect(server);
        SendWord("Acorn2026"); // a code that begins with a secret word doesn't count as that word
        Assert.Equal(9, Money.Coins);
        // The reward service is asked first and the tester service second, both with the word in
        // lower case.
        Assert.Equal(["reward=acorn2026", "/game/redeem/acorn2026"], requests);
    }

    [Fact]
    public void The_reward_service_can_set_the_age_of_the_player()
    {
        using var server = new StandInServer(static _ => new StandInServer.Reply(
            "{\"game\":\"Fernhallow\",\"reply\":\"Happy birthday!\",\"bundles\":[{\"reward_type\":\"AgeGate\",\"quantity\":99}]}"));
        Connect(server);
        SendWord("candles");
        // The service sends 99, but the stored age is limited to 65.
        Assert.Equal(("Happy birthday!", 65), (_box.inputText, Preferences.GetInt("PlayerAge")));
    }

    [Fact]
    public void A_very_long_answer_is_shortened_and_its_rewards_are_added_up()
    {
        var reward = "{\"reward_type\":\"coins\",\"quantity\":2}";
        // 50,000 rewards of 2 coins make 100,000, and the coins may be updated only once for all
        // of them. The 200,000 letters of the reply must shrink to between 100 and 200.
        var body = $"{{\"game\":\"Fernhallow\",\"reply\":\"{new string('m', 200_000)}\",\"bundles\":[{string.Join(',', Enumerable.Repeat(reward, 50_000))}]}}";
        using var server = new StandInServer(_ => new StandInServer.Reply(body));
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(new { rewards = server.Address }));
        ServiceAddresses.Reload();
        var updates = 0;
        Money.OnCoinsUpdated += _ => updates++;
        SendWord("mossyboots", seconds: 30);
        Assert.Equal((100_000, 1), (Money.Coins, updates)); // if the rewards were added one by one, this would take a minute
        Assert.InRange(_box.inputText.Length, 100, 200);
    }

    [Fact]
    public void An_invalid_answer_to_a_tester_code_is_reported_and_changes_nothing()
    {
        var reply = new StandInServer.Reply("");
        // The lambda reads the variable `reply` at each request, so the loop below changes the
        // answer without a new server.
        using var server = new StandInServer(_ => reply);
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(new { cheats = server.Address }));
        ServiceAddresses.Reload();
        foreach (var (body, part) in ((string, float)[])[("<html>", 1), ("null", 1), ("[]", 1), ("{\"success\":1}", 0.5f), ("", 0)])
        {
            reply = new StandInServer.Reply(body, SentPart: part);
            SendWord("sesame");
            // The body is on both sides only so that a failure shows which case it was.
            Assert.Equal((body, Wrong), (body, _box.inputText));
        }
        Assert.Equal(0, Money.Coins);
    }

    [Fact]
    public void A_request_without_an_answer_times_out_after_20_seconds_of_play()
    {
        using var isAsked = new ManualResetEventSlim();
        using var server = new StandInServer(request =>
        {
            if (request.Method != "POST") return new StandInServer.Reply("{}"); // the service for testers doesn't know the word either
            isAsked.Set();
            // The task is never completed, so this request never gets an answer.
            return new StandInServer.Reply("", WaitFor: new TaskCompletionSource().Task);
        });
        Connect(server);
        // Frames no longer wait for background work, so play time can go on while the request is
        // open.
        Game.BackgroundWorkTimeout = TimeSpan.Zero;
        _box.inputText = "mossyboots";
        _box.SendReward();
        // The 20 seconds are counted only after the request has arrived. `SendWord` is not used
        // because it would let play time pass itself.
        Assert.True(isAsked.Wait(TimeSpan.FromSeconds(30)));
        // 19 seconds are too few and 19 + 2 = 21 are enough. The final wait uses frames of length
        // 0, so no more play time passes while the tester service answers.
        Game.Run(19, frame: 0.1f);
        Assert.Equal("mossyboots", _box.inputText);
        Game.Run(2, frame: 0.1f);
        StandInServer.Await(Game, () => _box.inputText == Wrong, frame: 0);
    }

    [Fact]
    public void A_late_answer_gives_the_reward_of_its_own_word()
    {
        var late = new TaskCompletionSource();
        Game.BackgroundWorkTimeout = TimeSpan.Zero;
        // Only the request for "late" is held back. Both words get the same answer, in which the
        // empty bundle and the one without a type must be skipped.
        using var server = new StandInServer(request => new StandInServer.Reply(
            "{\"game\":\"Fernhallow\",\"reply\":\"More than fits\\ninto the field in which it is told.\",\"bundles\":[null,{\"reward_type\":null},{\"reward_type\":\"coins\",\"quantity\":7}]}",
            WaitFor: request.Body.Contains("reward=late") ? late.Task : null));
        var services = JsonSerializer.Serialize(new { rewards = server.Address });
        // The file is written before the game starts again, so no `Reload` is needed.
        Restart(before: () => File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), services));
        _box = Open();
        List<string> doorStates = [];
        _box.Door.StateEntered += doorStates.Add;
        Game.Run(0.6f);
        _box.inputText = "late";
        _box.SendReward();
        Game.Run(2.2f); // no other word can be sent during this time
        Assert.Equal(("Asked", false), (_box.Door.CurrentState, _box.isCheatBeingProcessed));
        // The late request times out after 20 seconds of play. On a busy computer, this time could pass before the quick request is
        // answered. So each frame now waits longer for other threads.
        Game.BackgroundWorkTimeout = TimeSpan.FromSeconds(30);
        SendWord("quick");
        // Released only after "quick" has been sent, so the answers arrive in the opposite order
        // to the requests. Each gives its 7 coins, 14 in all.
        late.SetResult();
        StandInServer.Await(Game, static () => Money.Coins == 14);
        // The line break in the reply is shown as a space.
        Assert.Equal((14, "More than fits into the field in which it is told."), (Money.Coins, _box.inputText));
        Assert.False(_box._inputField!.Owner.Part("View/Label").Label().IsCutOff);
        Assert.Equal((2, false), (doorStates.Count(static s => s == "Right"), doorStates.Contains("Wrong")));
        // Sorted because "quick" may be stored before "late". The list ends with a comma, whose
        // empty last part is dropped.
        Assert.Equal(["late", "quick"], Preferences.GetText("CodesUsed").Split(',', StringSplitOptions.RemoveEmptyEntries).Order());
    }

    [Fact]
    public void Addresses_of_services_and_players_are_validated()
    {
        Assert.Equal("", HttpRequestCore.ProcessParameters(null));
        Assert.Equal("?a%20b=c%26d%3D", HttpRequestCore.ProcessParameters(new Dictionary<string, string> { ["a b"] = "c&d=" }));
        // The first space ends the name, further spaces before the password are skipped, and those
        // inside it are kept.
        Assert.Equal(("abc", "x, y"), HttpPasswordRequest.Split("abc  x, y"));
        Assert.Equal(("a.b c", ""), HttpPasswordRequest.Split("a.b c"));
        // Without encryption, only addresses of this computer are accepted. For the source
        // "crosspromo" it is the other way round: this computer is refused even with https.
        Assert.All((string[])["https://a.example", "http://127.0.0.1:80", "http://localhost"],
            static a => Assert.True(ServiceAddresses.IsSafe(a)));
        Assert.All((string[])["http://a.example", "file:///etc", "a.example"], static a => Assert.False(ServiceAddresses.IsSafe(a)));
        Assert.True(ServiceAddresses.IsSafe("https://a.example", source: "crosspromo"));
        Assert.All((string[])["http://127.0.0.1:80", "https://localhost/seen", "http://[::1]/"], // addresses of this computer
            static a => Assert.False(ServiceAddresses.IsSafe(a, source: "crosspromo")));
        // A space before the @ is valid only inside quotes, as the last address of each list
        // shows.
        Assert.All((string[])["a@b.co", "a.b+c@d-e.f.org", "\"a b\"@c.de"], static a => Assert.True(PasswordController.IsValidEmail(a)));
        Assert.All((string[])["a@b", ".a@b.co", "a..b@c.de", "a@-b.co", "a b@c.de"],
            static a => Assert.False(PasswordController.IsValidEmail(a)));
    }

    [Theory]
    [InlineData(false, 1_000_000)]
    [InlineData(true, 0)]
    public void The_code_for_all_rewards_does_not_work_in_the_published_game(bool isForPlayers, int coins)
    {
        // The switch applies to the whole process, so it is set back in `finally`, or later tests
        // would run as the published game.
        AppContext.SetSwitch("Fernhallow.ForPlayers", isForPlayers);
        try
        {
            Restart();
            _box = Open();
            SendWord("ñGimmeAll");
            // An accepted code leaves the field empty, which also ends the wait in `SendWord`.
            Assert.Equal((coins, isForPlayers ? Wrong : ""), (Money.Coins, _box.inputText));
        }
        finally
        {
            AppContext.SetSwitch("Fernhallow.ForPlayers", false);
        }
    }

    /// <summary>
    /// Empty while the hint is hidden, so one comparison checks both its visibility and its text.
    /// </summary>
    private string HintText => _box.Hint.ActiveInScene ? _box.Hint.Label().Text : "";

    /// <summary>
    /// Both services get the same address, so a server that must tell them apart has to look at the
    /// method or the path. `Reload` makes the running game use the new file.
    /// </summary>
    private static void Connect(StandInServer server)
    {
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { rewards = server.Address, cheats = server.Address }));
        ServiceAddresses.Reload();
    }

    /// <summary>
    /// Adds the object that sends the requests, too, which is why a restart needs this call again.
    /// </summary>
    private SafeboxControllerUI Open()
    {
        Game.Spawn(new SceneObject("services") { Components = { new HttpRequestCore() } });
        Show<MenuWindow>(WindowIDs.SAFECODES_WINDOW_ID);
        return Scenes.Find<SafeboxControllerUI>()!;
    }

    /// <summary>
    /// Waits until the field no longer shows `word`, for at most `seconds`, and doesn't fail if
    /// that never happens, so the caller must check the result. The last 2.2 seconds cover the time
    /// in which the window accepts no other word, so calls can follow each other directly.
    /// </summary>
    private void SendWord(string word, float seconds = 1)
    {
        Game.Run(0.6f);
        _box.inputText = word;
        _box.SendReward();
        StandInServer.AwaitAtMost(Game, seconds, () => _box.inputText != word);
        Game.SaveScreenshot($"word-{word}");
        Game.Run(2.2f);
    }
}
