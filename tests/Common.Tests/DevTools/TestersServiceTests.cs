/*
 * Checks how a device is unlocked and subscribed and how it exchanges snapshots and macros with
 * the testers' service. A test starts an operation, records its outcome through CheatsManager's
 * events or callbacks, and has StandInServer.Await run the game until the outcome is there,
 * because answers arrive in later frames. A services.json with a "cheats" address sends the
 * requests to a StandInServer; without it the game answers them itself. Choose presses the buttons
 * of the dialogs that come up on the way.
 */
namespace Fernhallow.Tests;

/// <summary>Testers share snapshots and macros, over HTTP or with the service inside the game.</summary>
public sealed class TestersServiceTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly CheatsManager _tools = new();
    private readonly List<string> _messages = [];

    public TestersServiceTests()
    {
        GameSetup.Register();
        _game.Spawn(new SceneObject("services") { Components = { new Zelt { cheatsManager = _tools }, _tools, new HttpRequestCore() } });
        _game.Step();
        CheatsManager.OnResultNotifyCheatSystem += _messages.Add;
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The body decides, not the HTTP status: the rows with 400 and 500 end like the same bodies
    /// with 200. A message "Updated" or a what "Update" marks an update, even beside an insertId.
    /// An insertId alone means a new snapshot with that number.
    /// </summary>
    [Theory]
    [InlineData("{\"success\":1,\"message\":\"Updated\"}", "updated")]
    [InlineData("{\"success\":1,\"insertId\":4,\"what\":\"Update\"}", "updated")]
    [InlineData("{\"success\":0,\"what\":\"Update\"}", "not updated")]
    [InlineData("{\"success\":1,\"insertId\":4}", "sent as 4")]
    [InlineData("{\"success\":0,\"what\":\"Update\"}", "not updated", 400)]
    [InlineData("{\"success\":1,\"insertId\":4}", "sent as 4", 500)]
    public void The_answer_to_a_snapshot_update_is_understood_in_every_format(string answer, string expected, int status = 200)
    {
        using var server = new StandInServer(_ => new StandInServer.Reply(answer, status));
        // The address is known only once the server exists, so the file is written after that, and
        // Reload then makes the game use it.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), $"{{\"cheats\":\"{server.Address}\"}}");
        ServiceAddresses.Reload();
        _tools.AddCheatUses("ñmaketester");
        // Stays empty until one of the three events fires, which is what Await waits for. The text
        // tells which one it was.
        var result = "";
        CheatsManager.OnUpdateSetSuccess += () => result = "updated";
        CheatsManager.OnUpdateSetFail += () => result = "not updated";
        CheatsManager.OnUploadSetSuccess += id => result = $"sent as {id}";
        _tools.UploadSnapshot(CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand));
        StandInServer.Await(_game, () => result.Length > 0);
        Assert.Equal(expected, result);
    }

    /// <summary>
    /// The same steps run with the service inside the game and over HTTP, so both ways have to give
    /// the same results.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_device_is_unlocked_and_shares_a_snapshot_and_a_macro(bool overNetwork)
    {
        // The server's service works in a folder of its own, which keeps its data apart from the
        // files the game writes for itself.
        var service = new TestersService(Path.Combine(App.PersistentFolder, "elsewhere"));
        using var server = new StandInServer(request =>
        {
            // "/path?a=1" becomes the path and "a=1". A POST carries its values in the body, other
            // methods in the query, and a path without a query gives an empty form. A null answer
            // of the service becomes a 404.
            var parts = request.Path.Split('?', 2);
            var values = TestersService.ReadForm(request.Method == "POST" ? request.Body : parts.ElementAtOrDefault(1) ?? "");
            return service.Answer(request.Method, parts[0], values) is { } answer
                ? new StandInServer.Reply(answer) : new StandInServer.Reply("", 404);
        });
        if (overNetwork) File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), $"{{\"cheats\":\"{server.Address}\"}}");

        // The code is typed in mixed case but counted under its lower-case name.
        HttpPasswordRequest.RedeemCheat("ñMakeTester");
        StandInServer.Await(_game, static () => CheatsManager.SHDB != null);
        Assert.Equal(1, CheatsManager.GetCheatUses("ñmaketester"));
        _tools.SubscribeMe("somebody@fernhallow.example");
        StandInServer.Await(_game, static () => CheatsManager.CheckSubscribeMe(out _));
        Assert.True(CheatsManager.CheckSubscribeMe(out _));

        SaveManager.SetPersistentVariable("Currency", "Coins", 3);
        var made = CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand)!;
        // Taken before the upload, to compare it with the downloaded copy later.
        var text = made.GetJSON();
        var number = 0;
        CheatsManager.OnUploadSetSuccess += id => number = id;
        _tools.UploadSnapshot(made);
        StandInServer.Await(_game, () => number > 0);
        // A snapshot that is still on the device would be reported as already existing, so the
        // local one has to go before the download can bring it back.
        CheatsManager.RemoveSnapshot(made);
        _tools.DownloadSnapshot($"{number}");
        StandInServer.Await(_game, static () => CheatsManager.GetAllSnapShots().Count == 1);
        var downloaded = Assert.Single(CheatsManager.GetAllSnapShots());
        // The copy keeps content and name, gains the server's number and is marked as important.
        Assert.Equal((number, true, text, made.Name), (downloaded.IDServer, downloaded.Important, downloaded.GetJSON(), downloaded.Name));
        Assert.Equal((App.DeviceModel, "Android"), (downloaded.Author, downloaded.OS));
        // The finished download shows a dialog, which is closed before the next download starts.
        Choose("Ok");
        var failed = false;
        CheatsManager.OnDownloadSetFail += () => failed = true;
        _tools.DownloadSnapshot("999999");
        StandInServer.Await(_game, () => failed);
        Assert.True(failed);

        // The apostrophe must survive the way to the service and back, and the answer shows the
        // code in lower case.
        RuzidudaredovCheats.RunCheat("Nobody's");
        StandInServer.Await(_game, () => _messages.Contains("Unknown code: nobody's"));
        Assert.Contains("Unknown code: nobody's", _messages);

        var macro = "";
        // The download needs the number that the upload returns, so it starts in the upload's
        // callback. A missing macro leaves the text empty, and Await goes on waiting.
        _tools.UploadMacro("Walk", "", "Tap 1 2", DateTime.UnixEpoch, id => _tools.DownloadMacro(id, m => macro = m.macro ?? ""));
        StandInServer.Await(_game, () => macro.Length > 0);
        Assert.Equal("Tap 1 2", macro);
    }

    [Theory]
    [InlineData("Continue", true)]
    [InlineData("Cancel", false)]
    public void Subscribing_without_a_messaging_token_asks_for_confirmation(string answer, bool subscribed)
    {
        // Messaging is switched on here but no token has arrived, which is the case in which
        // SubscribeMe asks first.
        _game.Spawn(new SceneObject("messages") { Components = { new FirebaseManager { usesMessaging = true } } });
        _game.Step();
        _tools.SubscribeMe("somebody@fernhallow.example");
        _game.Step();
        Assert.False(CheatsManager.IsSubscribed);
        Choose(answer);
        // After "Cancel" there is nothing to wait for, so the game runs for half a second in which
        // an unwanted subscription could show up.
        if (subscribed) StandInServer.Await(_game, static () => CheatsManager.IsSubscribed);
        else _game.Run(0.5f);
        Assert.Equal((subscribed, null), (CheatsManager.IsSubscribed, Scenes.Find("Dialog")));
    }

    [Fact]
    public void Applying_a_shared_snapshot_keeps_a_copy_of_the_testers_own_save()
    {
        _tools.AddCheatUses("ñmaketester");
        SaveManager.SetPersistentVariable("Currency", "Coins", 3);
        var number = 0;
        CheatsManager.OnUploadSetSuccess += id => number = id;
        _tools.UploadSnapshot(CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand));
        StandInServer.Await(_game, () => number > 0);
        // The shared snapshot holds 3 coins and the tester now has 8, so the balance reveals which
        // save is active after applying.
        SaveManager.SetPersistentVariable("Currency", "Coins", 8);
        _tools.DownloadSnapshot($"{number}");
        StandInServer.Await(_game, static () => Scenes.Find("Dialog") != null);
        Choose("Apply snapshot");
        Assert.Equal(3, SaveManager.GetPersistentVariable("Currency", "Coins", 0));
        // The type tells the copies apart: the shared snapshot was made as demand, the backup made
        // while applying is a trigger.
        Assert.Contains(CheatsManager.GetAllSnapShots(), static s => s.Important && s.Type == CheatsManager.SnapShotDB.TypeSH.trigger);
    }

    /// <summary>
    /// Compares the whole label, including case, and throws when no dialog is open or no button
    /// matches.
    /// </summary>
    private void Choose(string answer)
    {
        Scenes.Find("Dialog")!.GetBelow<Button>().First(b => b.Owner.GetBelow<Label>()[0].Text == answer).Click();
        _game.Step();
    }
}
