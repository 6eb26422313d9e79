/*
 * Starts a FirebaseManager in a headless game whose event, message and database addresses lead to
 * a single local server. The handler in the constructor records requests in _requests and answers
 * GET requests with _answer, so a test controls what the game receives and sees what it sends.
 * Tests set up age, consent, saved values or scenes first, then call Begin or restart the game,
 * and wait with Await for a text to arrive or with AwaitAtMost for a limited time. Most results
 * are static members of FirebaseManager, preferences or log lines. Dispose ends the game before
 * the server and then registers the usual start scene, because some tests replace it.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>Checks what the game sends to its online services and how it handles their data.</summary>
public sealed class OnlineServicesTests : IDisposable
{
    /// <summary>
    /// Seconds of game time in a frame. With this value, game time runs about thirty times as fast as real time. The game sends its events
    /// only every ten seconds, and the tests would have to wait too long otherwise.
    /// </summary>
    private const float Frame = 0.33f;
    /// <summary>
    /// A limit in real time. Multiplied by thirty it is about 18 seconds in the game, so at least
    /// one sending of events falls into it.
    /// </summary>
    private const float TwoPosts = 0.6f;

    private readonly HeadlessGame _game = new();
    /// <summary>
    /// POST bodies are split at line breaks, so that each line is an entry of its own; other
    /// requests are kept as method and path, for example "PUT /".
    /// </summary>
    private readonly List<string> _requests = [];
    private readonly StandInServer _server;
    /// <summary>
    /// An empty JSON list, until a test assigns something else. The handler reads the field anew at
    /// each GET, so an assignment counts from the next request on.
    /// </summary>
    private string _answer = "[]";

    public OnlineServicesTests()
    {
        GameSetup.RegisterContent();
        _server = new StandInServer(request =>
        {
            // The lock is needed because the server can receive a request while a test is
            // searching or clearing the list.
            lock (_requests) _requests.AddRange(request.Method == "POST" ? request.Body.Split('\n') : [$"{request.Method} {request.Path}"]);
            return new StandInServer.Reply(request.Method == "GET" ? _answer : "");
        });
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { events = _server.Address, messages = _server.Address, database = _server.Address }));
        // Without an adult's age the services would not start, as the test with the age of 9
        // shows.
        Preferences.Set("PlayerAge", 30);
    }

    public void Dispose()
    {
        _game.Dispose();
        _server.Dispose();
        GameSetup.Register(); // restores the start scene
    }

    [Fact]
    public void Analytics_events_wait_for_the_start_of_their_service_and_keep_their_values()
    {
        SaveManager.SetPersistentVariable("System", "Level", 3);
        // The event is raised before there is a manager and waits in FIFOEvents. It has to keep
        // the level 3 of this moment, although the level is 4 when it is sent.
        FirebaseManager.SendEvents("A", [("far", 2.5), ("steps", 7L)]);
        FirebaseManager.SetUserProperty("mood", "merry");
        SaveManager.SetPersistentVariable("System", "Level", 4);
        Begin(new FirebaseManager());
        Await("mood");
        string[] sent = [
            .. _requests.Where(static a => a.Contains("event", StringComparison.Ordinal) || a.Contains("mood", StringComparison.Ordinal))];
        // Splitting at quotation marks puts the first value at index 3: {"k":"mood" gives {, k, :
        // and mood. The expected order has OnOpenApp first and then the waiting entries as they
        // were raised.
        Assert.Equal(["OnOpenApp", "A", "mood"], sent.Take(3).Select(static t => t.Split('"')[3]));
        // The level is a quoted text, but 2.5 and 7 must arrive as JSON numbers.
        Assert.Contains("\"Level\":\"3\",\"userID\":\"\",\"far\":2.5,\"steps\":7", sent[1]);
        Assert.Empty(FirebaseManager.FIFOEvents);
        // Offsets are formatted with a minus sign if negative and no sign otherwise, and half an
        // hour becomes 30 minutes.
        Assert.Equal(["-05:00:00", "05:30:00"],
            new[] { -5, 5.5 }.Select(static h => FirebaseAnalyticsManager.Offset(TimeSpan.FromHours(h))));
    }

    [Fact]
    public void The_last_finished_tutorial_step_is_reported_when_the_player_leaves()
    {
        var manager = new FirebaseManager();
        List<string> sent = [];
        Begin(manager);
        // The first three parameters are skipped; the values after them are joined, so that "true
        // 4" means a finished tutorial whose last step was 4.
        Analytics.EventSent += (name, with) =>
            sent.AddRange(name == "FTUE" ? [string.Join(' ', with.Skip(3).Select(static p => p.Value))] : []);
        LoseFocus();
        Assert.Equal([], sent); // no step is finished yet
        TutorialManager.UpdateLastFinishedBlock(new TutorialBlock(TutorialKeys.InitialCinematic, 4, TutorialKeys.None));
        LoseFocus();
        SaveManager.SetPersistentVariable(Guid.Parse(manager.FinishedTuto), true);
        LoseFocus();
        SaveManager.SetPersistentVariable(Guid.Parse(manager.FinishedTuto), true);
        // The step is followed by a loss of focus, the end of the tutorial, a second loss of focus
        // and a second end. That makes four occasions, of which one must stay silent.
        Assert.Equal(["false 4", "true 4", "true 4"], sent);
        Assert.Equal("true", Preferences.GetText("tutorialTracking"));
        _game.Clock.Advance(TimeSpan.FromSeconds(90));
        var appStarts = new List<(string, object)>();
        // Subscribed only now, so that the list contains nothing but the start event. The last
        // parameter is compared with the 90 seconds added to the clock.
        Analytics.EventSent += (name, with) => appStarts.Add((name, with[^1].Value));
        manager.AppStartEvent();
        Assert.Equal([("appStart", 90.0)], appStarts);

        static void LoseFocus()
        {
            Loop.SetFocus(false);
            // Regaining focus resets the state, otherwise the next call would change nothing.
            Loop.SetFocus(true);
        }
    }

    [Theory]
    [InlineData(30, 1)]
    [InlineData(9, 0)] // before the next start, the player enters the age of a child
    public void An_event_that_is_raised_on_quitting_is_sent_after_the_next_start(int age, int sent)
    {
        // A factory is registered because the game is restarted several times and needs a new
        // manager in each new scene.
        Scenes.Register("Hub", static () => new SceneObject("services") { Components = { new FirebaseManager() } });
        Scenes.SetStartScene("Hub");
        Start();
        Await("OnOpenApp");
        TutorialManager.UpdateLastFinishedBlock(new TutorialBlock(TutorialKeys.InitialCinematic, 4, TutorialKeys.None));
        // Without killed, the game ends properly and can raise the event. Nothing has reached the
        // server at this point, so the event must have been stored for the next start.
        _game.Restart();
        Assert.Equal(0, CountTutorialEvents());
        // The age is changed between quitting and starting, so a stored event of a player who now
        // counts as a child must be dropped.
        Preferences.Set("PlayerAge", age);
        Start();
        // When no event is expected, the condition can't end the wait, so the short limit is used;
        // otherwise up to 10 seconds are allowed.
        StandInServer.AwaitAtMost(_game, sent > 0 ? 10 : TwoPosts, () => CountTutorialEvents() > 0, Frame);
        Start(); // starts once more, to check that the event isn't sent again
        // Waits for a second event, which must not come; running out of time is the good result
        // here.
        StandInServer.AwaitAtMost(_game, TwoPosts, () => CountTutorialEvents() > 1, Frame);
        Assert.Equal(sent, CountTutorialEvents());

        void Start()
        {
            _game.Restart(killed: true);
            _game.Step();
            FirebaseManager.Instance.InitFirebase();
        }

        int CountTutorialEvents()
        {
            lock (_requests) return _requests.Count(static a => a.Contains("\"FTUE\"", StringComparison.Ordinal));
        }
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void A_device_without_a_messaging_token_requests_one_after_5_seconds(bool arrivesByItself, int requestCount)
    {
        // This manager is used only for the switch and is never spawned. The setting nevertheless
        // reaches the manager below, so it is shared between instances.
        if (!arrivesByItself) new FirebaseManager().ToggleTokenOnInit();
        Begin(new FirebaseManager { usesMessaging = true });
        // Just short of five seconds: a token that arrives by itself is already there, and
        // otherwise nothing has been requested yet.
        _game.Run(4.8f);
        Assert.Equal((arrivesByItself, 0), (FirebaseManager.tokenCM != null, CountTokenRequests()));
        _game.Run(6);
        // After 10.8 seconds in all, exactly one request may have been logged, so a repetition
        // after another five seconds would fail here.
        Assert.Equal((true, requestCount), (FirebaseManager.tokenCM != null, CountTokenRequests()));

        int CountTokenRequests() => _game.Lines.Count(static l => l.Text == "GetCMToken");
    }

    [Fact]
    public void The_messaging_token_stays_the_same_until_the_player_opts_out()
    {
        Scenes.Register("Hub", static () => new SceneObject("services") { Components = { new FirebaseManager { usesMessaging = true } } });
        Scenes.SetStartScene("Hub");
        var first = Start();
        Assert.Equal(first, Start());
        CCPA.GDPROptOut(true);
        // The token is checked after one step, so the opt-out has a frame in which to take effect.
        _game.Step();
        Assert.Null(FirebaseManager.tokenCM);
        CCPA.GDPROptOut(false);
        Assert.NotEqual(first, FirebaseManager.tokenCM);

        string Start()
        {
            _game.Restart();
            _game.Step();
            FirebaseManager.Instance.InitFirebase();
            return FirebaseManager.tokenCM!;
        }
    }

    [Fact]
    public void No_online_service_starts_while_the_save_folder_is_not_writable()
    {
        var folder = App.PersistentFolder;
        var manager = new FirebaseManager { usesMessaging = true, usesDatabase = true, usesRemoteConfig = true };
        // Spawned by hand instead of with Begin, since the folder has to be replaced between
        // spawning and InitFirebase.
        _game.Spawn(new SceneObject("services") { Components = { manager } });
        // The message is announced before InitFirebase causes it.
        _game.Expect("Could not resolve all Firebase dependencies: UnavailablePermission");
        App.PersistentFolder = Path.Combine(folder, "services.json"); // a file can't be used as a folder
        manager.InitFirebase();
        Assert.Equal((DependencyStatus.UnavailablePermission, false), (manager.dependencyStatus, CloudManager.IsAvailable));
        Assert.False(FirebaseManager.AnalyticsInitialized || FirebaseManager.MessagingInitialized || FirebaseManager.DatabaseInitialized
            || FirebaseManager.RemoteConfigInitialized || FirebaseManager.firebaseAuth != null);
        App.PersistentFolder = folder;
        // The folder works again and InitFirebase is not repeated, so availability has to be
        // determined afresh and not remembered from the failed start.
        Assert.Equal((true, DependencyStatus.Available), (CloudManager.IsAvailable, manager.dependencyStatus));
    }

    [Theory]
    [InlineData(9, 0)]
    [InlineData(30, 1)]
    public void No_online_service_starts_for_a_child_or_a_player_who_opted_out(int age, int hasOptedOut)
    {
        // Queued while nobody has been asked yet. When the start is refused, the queue has to be
        // emptied, so that consent given later doesn't send it.
        FirebaseManager.SendEvents("before the age was known");
        Preferences.Set("PlayerAge", age);
        Preferences.Set("GDPROut", hasOptedOut);
        var manager = new FirebaseManager { usesMessaging = true, usesDatabase = true, usesRemoteConfig = true };
        Begin(manager);
        // Signing in and changing a password are called directly, to check that they too send
        // nothing and create no firebaseAuth.
        manager.SignInAnonymously();
        manager.ChangePass("a@b", "");
        // Gives a forbidden request time to arrive; without the pause, the empty list below would
        // say little.
        StandInServer.AwaitAtMost(_game, 0.2f);
        Assert.False(FirebaseManager.AnalyticsInitialized || FirebaseManager.MessagingInitialized || FirebaseManager.DatabaseInitialized
            || FirebaseManager.RemoteConfigInitialized || manager.IsEnabled());
        Assert.Empty(_requests);
        Assert.Empty(FirebaseManager.FIFOEvents);
        Assert.Null(FirebaseManager.firebaseAuth);
    }

    [Fact]
    public void Each_change_of_the_privacy_settings_takes_effect_at_once()
    {
        CCPA.SetAge(12); // the player enters a wrong age
        Begin(new FirebaseManager { usesMessaging = true, usesDatabase = true });
        FirebaseManager.SendEvents("by a child");
        StandInServer.AwaitAtMost(_game, 0.2f);
        Assert.Empty(_requests);

        // Consent is given and withdrawn twice, because the second round shows that the services
        // can start again after an opt-out.
        for (var round = 1; round < 3; round++)
        {
            CCPA.SetAge(30);
            CCPA.GDPROptOut(false);
            FirebaseManager.SendEvents($"allowed {round}");
            // More than ten seconds, so that the waiting event is due for sending.
            _game.Run(11, frame: 0.1f);
            Await($"allowed {round}");
            Await("GET /Users");
            Await("PUT /");
            CCPA.GDPROptOut(true);
            FirebaseManager.SendEvents("forbidden");
            StandInServer.AwaitAtMost(_game, 0.1f); // requests that are under way arrive in this time
            // Removes the permitted requests. The next round depends on this as well, since its
            // waits for "GET /Users" and "PUT /" would otherwise be met by old entries.
            lock (_requests) _requests.Clear();
            // Long enough for several sendings of events and for the next database query, which is
            // due after about a minute.
            _game.Run(70);
            StandInServer.AwaitAtMost(_game, 0.2f);
            Assert.Empty(_requests);
        }
    }

    [Fact]
    public void Settings_from_the_service_can_only_change_permitted_values()
    {
        // Four values are offered and one may be taken: TestGroup in the "Firebase" section. The
        // age has to remain 30 and CollectionN must not become "mine".
        _answer = """{"Other":{"TestGroup":"x"},"Firebase":{"TestGroup":"b","PlayerAge":"40","CollectionN":"mine"}}""";
        Begin(new FirebaseManager { usesDatabase = true, usesRemoteConfig = true });
        StandInServer.Await(_game, static () => Preferences.Has("TestGroup"));
        Assert.Equal(("b", 30, false),
            (Preferences.GetText("TestGroup"), Preferences.GetInt("PlayerAge"), Preferences.GetText("CollectionN") == "mine"));
        Assert.Equal(1, FirebaseManager.Instance.RemoteDefaults["config_test_int"]);
        // Covers empty text, the wrong kind of JSON, a number where text is expected, and a
        // section that is missing or null. "b" has to survive them all.
        foreach (var invalid in (string[])["", "null", "[1]", "{\"Firebase\":{\"TestGroup\":5}}", "{}", "{\"Firebase\":null}"])
            DeviceSettings.HandleValueChanged(invalid);
        Assert.Equal("b", Preferences.GetText("TestGroup"));
        // an invalid value (null) doesn't end the subscription, so the next value still arrives
        foreach (var next in (string[])["null", "\"c\""])
        {
            // The list is cleared first, so that the wait at the end of the round is met by a new
            // query and not by an earlier one.
            lock (_requests) _requests.Clear();
            // Doubled braces stand for single ones here; the first round yields
            // {"Firebase":{"TestGroup":null}}.
            _answer = $"{{\"Firebase\":{{\"TestGroup\":{next}}}}}";
            _game.Run(61);
            Await("GET /Users");
        }
        StandInServer.Await(_game, static () => Preferences.GetText("TestGroup") == "c");
        Assert.Equal("c", Preferences.GetText("TestGroup"));
    }

    [Fact]
    public void Only_messages_with_a_valid_signature_can_change_the_save()
    {
        using var developerKey = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        const string data = """{"cheats":"{}","more":"words"}""";
        // Signs the UTF-8 bytes of the text exactly as it is inserted into the message below,
        // because a signature holds only for identical bytes.
        var signature = Convert.ToBase64String(developerKey.SignData(Encoding.UTF8.GetBytes(data), HashAlgorithmName.SHA256));
        var messages = new Messaging(Convert.ToBase64String(developerKey.ExportSubjectPublicKeyInfo()));
        var first = $"{{\"data\":{data},\"signature\":\"{signature}\",\"notification\":{{\"title\":\"Hello\"}}}}";
        // Three messages: one intact, one with a word changed under the old signature, and one
        // without a signature. All are returned, but only the first counts as signed.
        var read = messages.Read($"[{first},{first.Replace("words", "others", StringComparison.Ordinal)},{{\"from\":\"x\"}}]");
        Assert.Equal([true, false, false], read.Select(static m => m.IsSigned));
        Assert.Equal(("Hello", "words"), (read[0].Notification!.Title, read[0].Data["more"]));
        Assert.Empty(messages.Read("<html>"));
        // The null and the 5 are left out, while messages with null in place of data, notification
        // or signature are kept.
        Assert.Equal(["x", "y"], messages.Read("""[null,5,{"from":"x","data":null},{"from":"y","notification":null,"signature":null}]""")
            .Select(static m => m.From));
        // An empty key must lead to "not signed" and not to an exception or to acceptance.
        Assert.False(new Messaging("").Read($"[{first}]")[0].IsSigned);

        // A signed message can change the save of a tester. The game checks the signature with the public key in its key file, so the test
        // replaces that key.
        const string gift = """{"Variables":[{"idVariable":"COINS","value":"5","operation":2}],"Methods":[]}""";
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!;
        // The placeholder COINS is replaced by the real id of the variable. Serializing then
        // escapes the inner JSON, and it is this final text that has to be signed and sent.
        var cheats =
            JsonSerializer.Serialize(new { cheats = gift.Replace("COINS", coins.IdVariable.ToString(), StringComparison.Ordinal) });
        signature = Convert.ToBase64String(developerKey.SignData(Encoding.UTF8.GetBytes(cheats), HashAlgorithmName.SHA256));
        _answer = $"[{{\"from\":\"the makers\",\"data\":{cheats},\"signature\":\"{signature}\"}}]";
        Preferences.Set("dUIToServer", 1);
        var before = Firebase.KeysFile.MessagesKey;
        Firebase.KeysFile.MessagesKey = Convert.ToBase64String(developerKey.ExportSubjectPublicKeyInfo());
        Begin(new FirebaseManager { usesMessaging = true });
        // Restored right after Begin, so that the static key doesn't affect other tests. This
        // works only because the manager reads the key while it starts.
        Firebase.KeysFile.MessagesKey = before;
        var newBalance = 0;
        // A named local function, so that unsubscribing removes the very handler that was added.
        void SetNewBalance(int balance) => newBalance = balance;
        CurrencyManager.Data.OnCoinsUpdated += SetNewBalance;
        StandInServer.Await(_game, () => newBalance > 0);
        CurrencyManager.Data.OnCoinsUpdated -= SetNewBalance;
        // The stored variable and the balance announced to listeners have to agree, so the change
        // must not bypass the currency's event.
        Assert.Equal((5, 5), (coins.GetValue<int>(), newBalance));
        Assert.Contains(_game.Lines, static l => l.Text == "from: the makers");
        // The log may name the sender of a message, but must not reveal the token of the device.
        Assert.DoesNotContain(_game.Lines, static l => l.Text.Contains(FirebaseManager.tokenCM!, StringComparison.Ordinal));
    }

    private void Begin(FirebaseManager manager)
    {
        _game.Spawn(new SceneObject("services") { Components = { manager } });
        // One step comes between spawning and InitFirebase, so that the manager has had its first
        // frame.
        _game.Step();
        manager.InitFirebase();
    }

    /// <summary>
    /// Runs the game in long frames until an entry contains the text; the comparison is ordinal, so
    /// upper and lower case matter.
    /// </summary>
    private void Await(string text) => StandInServer.Await(_game, () =>
    {
        lock (_requests) return _requests.Exists(a => a.Contains(text, StringComparison.Ordinal));
    }, Frame);
}
