/*
 * Runs a FirebaseManager in a headless game against one local server that stands in for the event,
 * message and database services. The constructor starts that server, writes its address to
 * services.json and sets an adult's age, so that a hub may begin its services. Tests prepare
 * preferences, _answer or scenes, call Begin, and then let game and server run until an expected
 * line turns up in _asked or a time limit is reached. The server's handler and the tests share
 * _asked, which is why it is locked. Tests that expect silence still wait a little, because an
 * empty list would prove nothing right after the start.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>What is told to services and heard from them.</summary>
public sealed class HubTests : IDisposable
{
    /// <summary>Events are posted every ten seconds of the game's clock, which goes thirty times as fast as the network's.</summary>
    private const float Frame = 0.33f;
    /// <summary>
    /// Real seconds: at thirty times the speed, 0.6 is about 18 seconds of game time, which is more
    /// than one posting interval of ten.
    /// </summary>
    private const float TwoPosts = 0.6f;

    private readonly HeadlessGame _game = new();
    /// <summary>
    /// Holds one entry for each line of a POST body, and "METHOD path" for other requests, such as
    /// "GET /Users".
    /// </summary>
    private readonly List<string> _asked = [];
    private readonly StandInServer _server;
    /// <summary>
    /// The body of the reply to GET requests. The handler reads the field at each request, so a
    /// test can change it while the game runs.
    /// </summary>
    private string _answer = "[]";

    public HubTests()
    {
        GameSetup.RegisterContent();
        _server = new StandInServer(question =>
        {
            lock (_asked) _asked.AddRange(question.Method == "POST" ? question.Body.Split('\n') : [$"{question.Method} {question.Path}"]);
            return new StandInServer.Reply(question.Method == "GET" ? _answer : "");
        });
        // The three services share one address, so what they are asked ends up mixed in _asked,
        // and a test tells them apart by their text.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { events = _server.Address, messages = _server.Address, database = _server.Address }));
        Preferences.Set("PlayerAge", 30);
    }

    public void Dispose()
    {
        _game.Dispose();
        _server.Dispose();
        GameSetup.Register(); // the first scene is the first one again
    }

    [Fact]
    public void Events_wait_for_their_service_and_keep_what_they_said()
    {
        SaveManager.SetPersistentVariable("System", "Level", 3);
        // No hub exists yet, so this event has to wait in a queue. Level is 3 now and 4 before the
        // hub begins, yet the line sent must say 3: values are taken when the event is raised.
        FirebaseManager.SendEvents("A", [("far", 2.5), ("steps", 7L)]);
        FirebaseManager.SetUserProperty("mood", "merry");
        SaveManager.SetPersistentVariable("System", "Level", 4);
        Begin(new FirebaseManager());
        Await("mood");
        string[] told = [
            .. _asked.Where(static a => a.Contains("event", StringComparison.Ordinal) || a.Contains("mood", StringComparison.Ordinal))];
        // The fourth piece between quotation marks is the first value of the line: {"k":"A" splits
        // into {, k, : and A. The hub's own OnOpenApp has to come before the events that waited.
        Assert.Equal(["OnOpenApp", "A", "mood"], told.Take(3).Select(static t => t.Split('"')[3]));
        // Level is sent as text in quotation marks, while the double and the long stay bare
        // numbers.
        Assert.Contains("\"Level\":\"3\",\"userID\":\"\",\"far\":2.5,\"steps\":7", told[1]);
        Assert.Empty(FirebaseManager.FIFOEvents);
        // A negative offset carries its sign and a positive one has no plus; 5.5 hours become
        // 05:30:00.
        Assert.Equal(["-05:00:00", "05:30:00"],
            new[] { -5, 5.5 }.Select(static h => FirebaseAnalyticsManager.Offset(TimeSpan.FromHours(h))));
    }

    [Fact]
    public void The_first_play_tells_after_which_step_somebody_left_and_that_it_is_over()
    {
        var hub = new FirebaseManager();
        List<string> told = [];
        Begin(hub);
        // Keeps only FTUE events and, of their parameters, the values from the fourth on, joined
        // by a space, as in "false 4".
        Analytics.EventSent += (name, with) =>
            told.AddRange(name == "FTUE" ? [string.Join(' ', with.Skip(3).Select(static p => p.Value))] : []);
        Leave();
        Assert.Equal([], told); // no step was finished
        TutorialManager.UpdateLastFinishedBlock(new TutorialBlock(TutorialKeys.InitialCinematic, 4, TutorialKeys.None));
        Leave();
        SaveManager.SetPersistentVariable(Guid.Parse(hub.FinishedTuto), true);
        Leave();
        SaveManager.SetPersistentVariable(Guid.Parse(hub.FinishedTuto), true);
        // After the finished step there are four occasions, leaving and finishing twice in turn,
        // but only three events may come of them: one from before the end and two from after it.
        Assert.Equal(["false 4", "true 4", "true 4"], told);
        Assert.Equal("true", Preferences.GetText("tutorialTracking"));
        _game.Clock.Advance(TimeSpan.FromSeconds(90));
        var away = new List<(string, object)>();
        // This second listener is added late, so that it hears only appStart. It keeps the last
        // parameter, which has to equal the 90 seconds the clock was moved.
        Analytics.EventSent += (name, with) => away.Add((name, with[^1].Value));
        hub.AppStartEvent();
        Assert.Equal([("appStart", 90.0)], away);

        static void Leave()
        {
            // Focus is given back at once, so that the next call is a loss of focus again.
            Loop.SetFocus(false);
            Loop.SetFocus(true);
        }
    }

    [Theory]
    [InlineData(30, 1)]
    [InlineData(9, 0)] // has said so since
    public void What_is_told_at_quitting_waits_for_the_next_start(int age, int told)
    {
        // The scene is registered as a factory, so each restart builds a new hub and nothing can
        // survive in the old object.
        Scenes.Register("Hub", static () => new SceneObject("services") { Components = { new FirebaseManager() } });
        Scenes.SetStartScene("Hub");
        Start();
        Await("OnOpenApp");
        TutorialManager.UpdateLastFinishedBlock(new TutorialBlock(TutorialKeys.InitialCinematic, 4, TutorialKeys.None));
        // This restart is an orderly one, without killed, so the game quits and raises the event.
        // The server must not have it yet, so it can only arrive later if it was stored.
        _game.Restart();
        Assert.Equal(0, Funnel());
        Preferences.Set("PlayerAge", age);
        Start();
        // An expected event ends the wait early and may take up to 10 seconds. If none is
        // expected, the condition stays false and the whole shorter limit passes.
        StandInServer.AwaitAtMost(_game, told > 0 ? 10 : TwoPosts, () => Funnel() > 0, Frame);
        Start(); // and never again
        StandInServer.AwaitAtMost(_game, TwoPosts, () => Funnel() > 1, Frame);
        Assert.Equal(told, Funnel());

        void Start()
        {
            // Killing the running game means that only what was stored before is there at the next
            // start.
            _game.Restart(killed: true);
            _game.Step();
            FirebaseManager.Instance.InitFirebase();
        }

        int Funnel()
        {
            lock (_asked) return _asked.Count(static a => a.Contains("\"FTUE\"", StringComparison.Ordinal));
        }
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void A_device_without_a_token_asks_for_one_after_five_seconds(bool comesByItself, int questions)
    {
        // The switch is flipped through a hub that is then dropped, and still applies to the one
        // that begins next, so it doesn't belong to a single instance.
        if (!comesByItself) new FirebaseManager().ToggleTokenOnInit();
        Begin(new FirebaseManager { usesMessaging = true });
        // 4.8 seconds end just before the question is due. The 6 that follow reach 10.8, so a
        // question repeated every five seconds would be counted as a second one.
        _game.Run(4.8f);
        Assert.Equal((comesByItself, 0), (FirebaseManager.tokenCM != null, Questions()));
        _game.Run(6);
        Assert.Equal((true, questions), (FirebaseManager.tokenCM != null, Questions()));

        int Questions() => _game.Lines.Count(static l => l.Text == "GetCMToken");
    }

    [Fact]
    public void Whoever_has_noted_a_device_finds_it_at_every_start_until_its_player_says_no()
    {
        Scenes.Register("Hub", static () => new SceneObject("services") { Components = { new FirebaseManager { usesMessaging = true } } });
        Scenes.SetStartScene("Hub");
        var first = Start();
        Assert.Equal(first, Start());
        CCPA.GDPROptOut(true);
        _game.Step();
        Assert.Null(FirebaseManager.tokenCM);
        // Consent alone has to bring a new token, without a step or another InitFirebase in
        // between.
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
    public void Without_a_folder_to_write_into_no_service_begins_until_there_is_one()
    {
        var folder = App.PersistentFolder;
        var hub = new FirebaseManager { usesMessaging = true, usesDatabase = true, usesRemoteConfig = true };
        // Begin isn't used here, because the folder has to become unusable after the hub is
        // spawned and before InitFirebase looks at it.
        _game.Spawn(new SceneObject("services") { Components = { hub } });
        _game.Expect("Could not resolve all Firebase dependencies: UnavailablePermission");
        App.PersistentFolder = Path.Combine(folder, "services.json"); // a file can't hold others
        hub.InitFirebase();
        Assert.Equal((DependencyStatus.UnavailablePermission, false), (hub.dependencyStatus, CloudManager.IsAvailable));
        Assert.False(FirebaseManager.AnalyticsInitialized || FirebaseManager.MessagingInitialized || FirebaseManager.DatabaseInitialized
            || FirebaseManager.RemoteConfigInitialized || FirebaseManager.firebaseAuth != null);
        App.PersistentFolder = folder;
        // InitFirebase isn't called again: once the folder is back, the earlier failure must no
        // longer count.
        Assert.Equal((true, DependencyStatus.Available), (CloudManager.IsAvailable, hub.dependencyStatus));
    }

    [Theory]
    [InlineData(9, 0)]
    [InlineData(30, 1)]
    public void Nothing_begins_for_a_child_or_for_somebody_who_said_no(int age, int isOut)
    {
        // This waits in the static queue before any hub exists. Beginning without permission has
        // to empty the queue, or the event could be sent after a later consent.
        FirebaseManager.SendEvents("before the age was known");
        Preferences.Set("PlayerAge", age);
        Preferences.Set("GDPROut", isOut);
        var hub = new FirebaseManager { usesMessaging = true, usesDatabase = true, usesRemoteConfig = true };
        Begin(hub);
        // Direct calls must not get around the refusal either: no request may go out and
        // firebaseAuth has to stay null.
        hub.SignInAnonymously();
        hub.ChangePass("a@b", "");
        StandInServer.AwaitAtMost(_game, 0.2f);
        Assert.False(FirebaseManager.AnalyticsInitialized || FirebaseManager.MessagingInitialized || FirebaseManager.DatabaseInitialized
            || FirebaseManager.RemoteConfigInitialized || hub.IsEnabled());
        Assert.Empty(_asked);
        Assert.Empty(FirebaseManager.FIFOEvents);
        Assert.Null(FirebaseManager.firebaseAuth);
    }

    [Fact]
    public void Each_answer_about_privacy_holds_at_once_and_in_both_directions()
    {
        CCPA.SetAge(12); // mistyped
        Begin(new FirebaseManager { usesMessaging = true, usesDatabase = true });
        FirebaseManager.SendEvents("by a child");
        StandInServer.AwaitAtMost(_game, 0.2f);
        Assert.Empty(_asked);

        // The second round shows that a refusal can be taken back and given again. The round's
        // number in the event keeps the two rounds apart.
        for (var round = 1; round < 3; round++)
        {
            CCPA.SetAge(30);
            CCPA.GDPROptOut(false);
            FirebaseManager.SendEvents($"allowed {round}");
            // Eleven seconds pass the posting interval of ten once.
            _game.Run(11, frame: 0.1f);
            Await($"allowed {round}");
            Await("GET /Users");
            Await("PUT /");
            CCPA.GDPROptOut(true);
            FirebaseManager.SendEvents("forbidden");
            StandInServer.AwaitAtMost(_game, 0.1f); // what was on its way is there
            // Without this, requests from the permitted time would fail the check below, and those
            // of round 1 would satisfy the waits of round 2.
            lock (_asked) _asked.Clear();
            // Seventy seconds cover several posting intervals and also the roughly one minute
            // after which the database is asked again.
            _game.Run(70);
            StandInServer.AwaitAtMost(_game, 0.2f);
            Assert.Empty(_asked);
        }
    }

    [Fact]
    public void Settings_from_outside_reach_only_what_they_may()
    {
        // Only TestGroup under "Firebase" may get through. The same name under "Other", the age
        // and CollectionN have to be ignored, so the age stays 30.
        _answer = """{"Other":{"TestGroup":"x"},"Firebase":{"TestGroup":"b","PlayerAge":"40","CollectionN":"mine"}}""";
        Begin(new FirebaseManager { usesDatabase = true, usesRemoteConfig = true });
        StandInServer.Await(_game, static () => Preferences.Has("TestGroup"));
        Assert.Equal(("b", 30, false),
            (Preferences.GetText("TestGroup"), Preferences.GetInt("PlayerAge"), Preferences.GetText("CollectionN") == "mine"));
        Assert.Equal(1, FirebaseManager.Instance.RemoteDefaults["config_test_int"]);
        // Empty text, null, a list, a number in place of text and a missing or null section must
        // neither throw nor change the "b".
        foreach (var nothing in (string[])["", "null", "[1]", "{\"Firebase\":{\"TestGroup\":5}}", "{}", "{\"Firebase\":null}"])
            DeviceSettings.HandleValueChanged(nothing);
        Assert.Equal("b", Preferences.GetText("TestGroup"));
        foreach (var next in (string[])["null", "\"c\""]) // it listens on
        {
            lock (_asked) _asked.Clear();
            _answer = $"{{\"Firebase\":{{\"TestGroup\":{next}}}}}";
            // The next question to the database comes within 61 seconds; the list was cleared, so
            // the wait below needs a new one.
            _game.Run(61);
            Await("GET /Users");
        }
        StandInServer.Await(_game, static () => Preferences.GetText("TestGroup") == "c");
        Assert.Equal("c", Preferences.GetText("TestGroup"));
    }

    [Fact]
    public void Only_signed_messages_carry_more_than_words()
    {
        using var makers = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        const string data = """{"cheats":"{}","more":"words"}""";
        // The signature covers the exact bytes of this JSON text. The same text is put into the
        // message unchanged, since other spacing or order would no longer match.
        var signature = Convert.ToBase64String(makers.SignData(Encoding.UTF8.GetBytes(data), HashAlgorithmName.SHA256));
        var messages = new Messaging(Convert.ToBase64String(makers.ExportSubjectPublicKeyInfo()));
        var first = $"{{\"data\":{data},\"signature\":\"{signature}\",\"notification\":{{\"title\":\"Hello\"}}}}";
        // The second message keeps the signature of the first but has one word changed, and the
        // third has none. Both are still read, but not as signed.
        var read = messages.Read($"[{first},{first.Replace("words", "others", StringComparison.Ordinal)},{{\"from\":\"x\"}}]");
        Assert.Equal([true, false, false], read.Select(static m => m.IsSigned));
        Assert.Equal(("Hello", "words"), (read[0].Notification!.Title, read[0].Data["more"]));
        Assert.Empty(messages.Read("<html>"));
        // Elements that are no objects are skipped, and null fields don't spoil the message around
        // them.
        Assert.Equal(["x", "y"], messages.Read("""[null,5,{"from":"x","data":null},{"from":"y","notification":null,"signature":null}]""")
            .Select(static m => m.From));
        // Without a key, even a correctly signed message counts as unsigned.
        Assert.False(new Messaging("").Read($"[{first}]")[0].IsSigned);

        // Their key stands where all others do, and what they have signed reaches a tester's save.
        const string gift = """{"Variables":[{"idVariable":"COINS","value":"5","operation":2}],"Methods":[]}""";
        var coins = SaveManager.GetPersistentVariableBase("Currency", "Coins")!;
        var cheats =
            JsonSerializer.Serialize(new { cheats = gift.Replace("COINS", coins.IdVariable.ToString(), StringComparison.Ordinal) });
        // The gift is JSON inside a JSON string, so it is signed after serializing, with its inner
        // quotation marks already escaped.
        signature = Convert.ToBase64String(makers.SignData(Encoding.UTF8.GetBytes(cheats), HashAlgorithmName.SHA256));
        _answer = $"[{{\"from\":\"the makers\",\"data\":{cheats},\"signature\":\"{signature}\"}}]";
        Preferences.Set("dUIToServer", 1);
        var before = Firebase.KeysFile.MessagesKey;
        Firebase.KeysFile.MessagesKey = Convert.ToBase64String(makers.ExportSubjectPublicKeyInfo());
        Begin(new FirebaseManager { usesMessaging = true });
        // The key is static, so it is put back at once for the tests that follow. The hub must
        // therefore have taken it over during Begin.
        Firebase.KeysFile.MessagesKey = before;
        var counted = 0;
        // A local function is used so that the same handler can be removed again below.
        void Count(int balance) => counted = balance;
        CurrencyManager.Data.OnCoinsUpdated += Count;
        StandInServer.Await(_game, () => counted > 0);
        CurrencyManager.Data.OnCoinsUpdated -= Count;
        Assert.Equal((5, 5), (coins.GetValue<int>(), counted));
        Assert.Contains(_game.Lines, static l => l.Text == "from: the makers");
        // The sender may appear in the log, but the device's token must not.
        Assert.DoesNotContain(_game.Lines, static l => l.Text.Contains(FirebaseManager.tokenCM!, StringComparison.Ordinal));
    }

    private void Begin(FirebaseManager hub)
    {
        _game.Spawn(new SceneObject("services") { Components = { hub } });
        // The step lets the spawned hub start before InitFirebase is called on it.
        _game.Step();
        hub.InitFirebase();
    }

    /// <summary>
    /// Looks for the word anywhere in an entry, under the lock because the server may add entries
    /// meanwhile.
    /// </summary>
    private void Await(string word) => StandInServer.Await(_game, () =>
    {
        lock (_asked) return _asked.Exists(a => a.Contains(word, StringComparison.Ordinal));
    }, Frame);
}
