/*
 * Checks what FirebaseManager and Messaging send to services and accept from them, against a local
 * StandInServer. The constructor writes services.json so that events, messages and database lead
 * to that one server, which notes each question in _asked and answers with _answer. A test sets
 * preferences and _answer first, then calls Begin to start a manager, and waits in game time for
 * the result. Requests can arrive while a test is waiting, so the handler and Await take the same
 * lock on _asked.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Fernhallow.Core;
using Fernhallow.Online;

namespace Fernhallow.Game.Tests;

/// <summary>What is told to services and heard from them.</summary>
public sealed class HubTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly List<string> _asked = [];
    private readonly StandInServer _server;
    private string _answer = "[]";

    public HubTests()
    {
        GameContent.Register();
        _server = new StandInServer(question =>
        {
            // A posted body is noted line by line, so several events sent together become separate
            // entries; any other request is noted as its method and path.
            lock (_asked) _asked.AddRange(question.Method == "POST" ? question.Body.Split('\n') : [$"{question.Method} {question.Path}"]);
            // Read anew at each GET, so a test can choose the answer after the server has started,
            // as long as it does so before Begin.
            return new StandInServer.Reply(question.Method == "GET" ? _answer : "");
        });
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"),
            JsonSerializer.Serialize(new { events = _server.Address, messages = _server.Address, database = _server.Address }));
        Preferences.Set("PlayerAge", 30);
    }

    public void Dispose()
    {
        // The game ends first, while the server that its services call is still there.
        _game.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void Events_wait_for_their_service_and_keep_what_they_said()
    {
        SaveManager.SetPersistentVariable("System", "Level", 3);
        FirebaseManager.SendEvents("A", [("far", 2.5), ("steps", 7L)]);
        FirebaseManager.SetUserProperty("mood", "merry");
        // Changed after the event but before the service starts. The event must still tell level
        // 3, as it was when it was sent.
        SaveManager.SetPersistentVariable("System", "Level", 4);
        Begin(new FirebaseManager());
        _game.Run(11);
        Await("mood");
        string[] told = [.. _asked.Where(static a => a.Contains("event", StringComparison.Ordinal) || a.Contains("mood", StringComparison.Ordinal))];
        // The fourth piece between quotation marks is the value of the first pair: {"event":"A"
        // splits into {, event, : and A. OnOpenApp comes first although A was sent before the
        // service began.
        Assert.Equal(["OnOpenApp", "A", "mood"], told.Take(3).Select(static t => t.Split('"')[3]));
        Assert.Contains("\"Level\":\"3\",\"userID\":\"\",\"far\":2.5,\"steps\":7", told[1]);
        Assert.Empty(FirebaseManager.FIFOEvents);
        // Hours before UTC get a minus sign, hours after it no sign: 5.5 becomes 05:30:00.
        Assert.Equal(["-05:00:00", "05:30:00"], new[] { -5, 5.5 }.Select(static h => FirebaseAnalyticsManager.Offset(TimeSpan.FromHours(h))));
    }

    /// <summary>
    /// Either reason is enough alone: the child has not opted out, and the adult has.
    /// </summary>
    [Theory]
    [InlineData(9, 0)]
    [InlineData(30, 1)]
    public void Nothing_begins_for_a_child_or_for_somebody_who_said_no(int age, int isOut)
    {
        // Sent before anything has begun, so it waits in the queue. It must be thrown away there,
        // not kept or sent later.
        FirebaseManager.SendEvents("before the age was known");
        Preferences.Set("PlayerAge", age);
        Preferences.Set("GDPROut", isOut);
        var hub = new FirebaseManager { usesMessaging = true, usesDatabase = true, usesRemoteConfig = true };
        Begin(hub);
        hub.SignInAnonymously();
        hub.ChangePass("a@b", "");
        // The condition is never true, so this waits the whole 0.2 seconds and gives an unwanted
        // request time to show up.
        StandInServer.Await(_game, static () => false, seconds: 0.2f);
        Assert.False(FirebaseManager.AnalyticsInitialized || FirebaseManager.MessagingInitialized || FirebaseManager.DatabaseInitialized
            || FirebaseManager.RemoteConfigInitialized || hub.IsEnabled());
        Assert.Empty(_asked);
        Assert.Empty(FirebaseManager.FIFOEvents);
        Assert.Null(FirebaseManager.firebaseAuth);
    }

    [Fact]
    public void Settings_from_outside_reach_only_what_they_may()
    {
        // Only the TestGroup under Firebase may get through. The one under Other is ignored, the
        // age stays 30 and CollectionN is not taken over.
        _answer = """{"Other":{"TestGroup":"x"},"Firebase":{"TestGroup":"b","PlayerAge":"40","CollectionN":"mine"}}""";
        Begin(new FirebaseManager { usesDatabase = true, usesRemoteConfig = true });
        StandInServer.Await(_game, static () => Preferences.Has("TestGroup"));
        Assert.Equal(("b", 30, false), (Preferences.GetText("TestGroup"), Preferences.GetInt("PlayerAge"), Preferences.GetText("CollectionN") == "mine"));
        Assert.Equal(1, FirebaseManager.Instance.RemoteDefaults["config_test_int"]);
        // Empty text, null, a list, a value of the wrong type and an empty object must all leave
        // the earlier "b" in place without throwing.
        foreach (var nothing in (string[])["", "null", "[1]", "{\"Firebase\":{\"TestGroup\":5}}", "{}"]) FirebaseManager.Instance.HandleValueChanged(nothing);
        Assert.Equal("b", Preferences.GetText("TestGroup"));
    }

    [Fact]
    public void Only_signed_messages_carry_more_than_words()
    {
        using var makers = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        const string data = """{"cheats":"{}","more":"words"}""";
        var signature = Convert.ToBase64String(makers.SignData(Encoding.UTF8.GetBytes(data), HashAlgorithmName.SHA256));
        var messages = new Messaging(Convert.ToBase64String(makers.ExportSubjectPublicKeyInfo()));
        // The signature covers the exact bytes of data, so the same text is put into the message
        // unchanged. The copy with "others" keeps the old signature and no longer fits it, and the
        // third message has none; both are still read, but as unsigned.
        var first = $"{{\"data\":{data},\"signature\":\"{signature}\",\"notification\":{{\"title\":\"Hello\"}}}}";
        var read = messages.Read($"[{first},{first.Replace("words", "others", StringComparison.Ordinal)},{{\"from\":\"x\"}}]");
        Assert.Equal([true, false, false], read.Select(static m => m.IsSigned));
        Assert.Equal(("Hello", "words"), (read[0].Notification!.Title, read[0].Data["more"]));
        Assert.Empty(messages.Read("<html>"));
        Assert.False(new Messaging("").Read($"[{first}]")[0].IsSigned);

        _answer = """[{"from":"the makers","data":{"cheats":"[]"}}]""";
        Begin(new FirebaseManager { usesMessaging = true });
        StandInServer.Await(_game, () => _game.Lines.Any(static l => l.Text == "from: the makers"));
        Assert.Contains(_game.Lines, static l => l.Text == "from: the makers");
        // The token for messages must not appear in the log.
        Assert.DoesNotContain(_game.Lines, static l => l.Text.Contains(FirebaseManager.tokenCM!, StringComparison.Ordinal));
    }

    private void Begin(FirebaseManager hub)
    {
        _game.Spawn(new SceneObject("services") { Components = { hub } });
        // One frame passes with the manager in the scene before it is initialised.
        _game.Step();
        hub.InitFirebase();
    }

    private void Await(string word) => StandInServer.Await(_game, () =>
    {
        lock (_asked) return _asked.Exists(a => a.Contains(word, StringComparison.Ordinal));
    });
}
