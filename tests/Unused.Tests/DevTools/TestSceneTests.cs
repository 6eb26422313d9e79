/*
 * Checks the test scenes, from their list and pages to the example scenes that can be opened from
 * it. Each test that needs the list calls Open, which loads the scene and lets it settle, and then
 * shows a page by name or presses a button. Press sends the click straight to a button's object,
 * so its place on the screen doesn't matter. Results are read from the game's lines, from the
 * objects in the scene, from a local server or from the save after a restart.
 */
namespace Fernhallow.Tests;

public sealed class TestSceneTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public TestSceneTests()
    {
        GameSetup.Register();
        UnusedSetup.Register();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_button_on_every_test_page_works()
    {
        Open();
        foreach (var call in (string[])["methodName", "130, string: Hola prro", "214341, string: Tobug prro"]) _game.Expect(call);
        var list = Scenes.Find<TestScenes>()!;
        foreach (var (name, _, _) in TestScenes.Pages)
        {
            list.Show(name);
            _game.Run(0.2f);
            // Five clicks on this page delete the save and quit the game, so it is only shown here
            // and has a test of its own.
            if (name == nameof(DeleteSaveData)) continue;
            // The array fixes the buttons before the first press, as a press may change what the
            // page contains.
            foreach (var button in list.Page.GetBelow<Button>().Where(static b => b.IsInteractable).ToArray())
            {
                Press(button);
                // The particle page needs longer, because its completion line is expected below.
                _game.Run(name == nameof(ParticleManagerTest) ? 5 : 0.6f);
                // An open popup is closed before the next button is pressed, one at a time, since
                // several may lie on top of each other.
                while (Zelt.PopUp!.IsAnyPopupOpen())
                {
                    Zelt.PopUp.PopNavigationItem();
                    _game.Run(0.6f);
                }
            }
        }
        string[] said = [.. _game.Lines.Select(static l => l.Text)];
        foreach (var line in (string[])
        [
            "On Alert Opened", "On Alert Closed", "Password Error", "Quantity : 5", "Remaking File", "Nueva animación: ChopWood", "Buy",
            "OnStartParticleAnimation of key: TestParticle", "OnCompleteParticleAnimation of key: TestParticle",
        ])
        {
            Assert.Contains(line, said);
        }
        Assert.Equal(3, said.Count(static l => l == "ShareMedia"));
    }

    [Fact]
    public void The_login_event_is_sent_without_parameters()
    {
        var sent = new List<string>();
        using var server = new StandInServer(request =>
        {
            // The server's handler and the waiting test both use this list, hence the lock on each
            // side.
            lock (sent) sent.AddRange(request.Body.Split('\n'));
            return new StandInServer.Reply("");
        });
        // The address has to be in place before InitFirebase, so that the events go to the local
        // server.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), $"{{\"events\":\"{server.Address}\"}}");
        Preferences.Set("PlayerAge", 30);
        Open();
        Zelt.Firebase!.InitFirebase();
        Scenes.Find<TestScenes>()!.Show(nameof(ManagersTest));
        _game.Run(0.2f);
        Press(Scenes.FindAll<Button>().Single(static b => b.Owner.GetBelow<Label>() is [{ Text: "LogLoginEvent" }]));
        StandInServer.Await(_game, () =>
        {
            lock (sent) return sent.Contains("{\"event\":\"login\",\"parameters\":{}}");
        }, 0.33f);
    }

    [Fact]
    public void Each_scene_opens_from_the_list_and_leads_back_to_it()
    {
        Open();
        foreach (var name in TestScenes.OtherScenes)
        {
            Press(ButtonNamed(name));
            _game.Run(0.5f);
            Assert.Equal(name, Scenes.Active!.Name);
            // Counted before the controls are pressed, so that objects already in the scene don't
            // pass for new ones.
            var count = CountObjects();
            foreach (var button in Scenes.Find("Controls")?.GetBelow<Button>() ?? [])
            {
                if (name is "Placing" or "Tile map") Press(button);
            }
            _game.Run(0.2f);
            if (name is "Placing" or "Tile map") Assert.True(CountObjects() > count, $"Nothing new stands in {name}.");
            if (name == SisterGallery.Name) StandInServer.Await(_game, ShowsGame);
            Press(ButtonNamed("< Test scenes"));
            _game.Run(0.5f);
            Assert.Equal((TestScenes.Name, null), (Scenes.Active!.Name, Scenes.Find("Way back")));
        }

        bool ShowsGame()
        {
            // Await calls this repeatedly, so the banner is requested again until an item has
            // loaded.
            Press(Scenes.FindAll<Button>().First(static b => b.Owner.GetBelow<Label>().Any(static l => l.Text == "Banner")));
            return Scenes.Find<CrossPromoItem>() is { IsLoaded: true };
        }

        static int CountObjects() => Scenes.FindAll<ExamplePlaceableObject>().Count + Scenes.FindAll<Tilemap2D_ConcreteGameobject>().Count;

        Button ButtonNamed(string name) => Scenes.Find(name)!.Get<Button>()!;
    }

    /// <summary>
    /// Four presses must change nothing and keep both values at 7. The fifth deletes them and
    /// requests the end of the game.
    /// </summary>
    [Theory]
    [InlineData(4, 7)]
    [InlineData(5, 0)]
    public void Five_clicks_delete_the_whole_save_for_good(int presses, int coins)
    {
        NewGame.SkipTutorial();
        SaveManager.SetPersistentVariable("Currency", "Coins", 7);
        SaveManager.Serialize();
        _game.Restart();
        SaveManager.Initialize(); // loads the save; from now on there are copies of it, which have to be deleted as well
        Open();
        SaveManager.SetPersistentVariable("User", "Days", 7); // this value isn't on the disk yet
        Scenes.Find<TestScenes>()!.Show(nameof(DeleteSaveData));
        for (var i = 0; i < presses; i++) Scenes.Find<DeleteSaveData>()!.OnButtonClick();
        Assert.Equal(presses == 5, Loop.QuitRequested);
        // With four presses, the restart must keep the unsaved days too. With five, it must not
        // write them back from memory.
        _game.Restart();
        SaveManager.Initialize();
        Assert.Equal((coins, coins),
            (SaveManager.GetPersistentVariable("Currency", "Coins", 0), SaveManager.GetPersistentVariable("User", "Days", 0)));
    }

    [Fact]
    public void The_clock_shows_its_offset_and_ignores_invalid_hours()
    {
        Open();
        Scenes.Find<TestScenes>()!.Show(nameof(TimeDebug));
        _game.Run(0.1f);
        var clock = Scenes.Find<TimeDebug>()!;
        // The order matters: the last two inputs are invalid and must leave the offset of -3 hours
        // from the case before them.
        foreach (var (hours, shown) in (ReadOnlySpan<(string, string)>)[("24", "(1.00:00:00)"),
            ("26", "(+1.02:00:00)"), ("-3", "(-03:00:00)"), ("999999999", "(-03:00:00)"), ("", "(-03:00:00)")])
        {
            clock.OverwritenHours!.Value = hours;
            clock.OverwriteHours();
            // The text is only refreshed while the game runs.
            _game.Run(0.1f);
            Assert.EndsWith(shown, clock.DateTimeUI!.Text);
        }
    }

    [Fact]
    public void Flags_with_the_same_value_are_equal()
    {
        var two = MyFlags.Flag1 | MyFlags.Flag3;
        // The order in which flags are combined makes no difference.
        Assert.Equal(MyFlags.Flag3 | MyFlags.Flag1, two);
        Assert.True(two.HasFlag(MyFlags.Flag3) && two.HasFlag(MyFlags.None) && !two.HasFlag(MyFlags.Flag2) && two != null);
    }

    private void Open()
    {
        Scenes.Load(TestScenes.Name);
        _game.Run(0.5f);
    }

    private void Press(Button button)
    {
        EventSystem.Send<IClicked>(button.Owner, static (b, p) => b.OnClicked(p), new Pointer());
    }
}
