/*
 * Tests the menu windows: stacking, queueing, the back key, the tutorial's control over them and
 * the entries of the main menu. The constructor spawns five inactive windows and registers them
 * with one MenuController. Tests then show or hide windows by id and let time run, so that the
 * animations end before Open reports which windows are visible. Tests that need a popup, the
 * tutorial or a full menu spawn it themselves on top of this.
 */
namespace Fernhallow.Tests;

public sealed class WindowTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    /// <summary>
    /// Filled with windows by the constructor before it is spawned, so that it knows them when it
    /// starts.
    /// </summary>
    private readonly MenuController _menu = new();
    private readonly Dictionary<string, MenuWindow> _windows = [];

    public WindowTests()
    {
        GameSetup.RegisterContent();
        foreach (var id in (string[])["A", "B", "C", "QuitGame", "CharCustomization"])
        {
            _windows[id] = new MenuWindow { ID = id };
            _menu.menuWindows.Add(_windows[id]);
            // The objects start inactive, so no window is visible until a test shows one.
            _game.Spawn(new SceneObject(id) { Active = false, Rect = RectLayout.Fill(), Components = { new Canvas(), _windows[id] } });
        }
        _game.Spawn(new SceneObject("menu") { Components = { _menu } });
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Joins the ids of the visible windows in the order in which they were added, not in the order
    /// of opening. "AB" therefore doesn't tell which of the two is on top.
    /// </summary>
    private string Open() => string.Concat(_windows.Where(w => w.Value.IsCanvasActive).Select(w => w.Key));

    [Fact]
    public void Open_windows_are_stacked_and_close_one_by_one()
    {
        Assert.Equal("", Open());
        _menu.ShowWindow("A", false);
        _menu.ShowWindow("B", false);
        _game.Run(0.5f);
        Assert.Equal("AB", Open());
        // The window has grown to its full size, so the opening animation is over.
        Assert.Equal(1, _windows["B"].TargetRectTransform.Scale.X);
        _menu.GoBack();
        _game.Run(0.5f);
        Assert.Equal("A", Open());
        // With true as second argument the window replaces what is open: A disappears. With false,
        // B was stacked on top of A above.
        _menu.ShowWindow("C", true);
        _game.Run(0.5f);
        Assert.Equal("C", Open());
        // Both refused requests, for a window that is already open and for an unknown id, are
        // logged and return null.
        _game.Expect("already showing");
        Assert.Null(_menu.ShowWindow("C", false));
        _game.Expect("no window \"D\"");
        Assert.Null(_menu.ShowWindow("D", false));
    }

    [Fact]
    public void A_window_that_is_opened_again_during_its_closing_animation_stays_open()
    {
        _menu.ShowWindow("A", false);
        _game.Run(0.5f);
        _menu.HideWindow("A");
        // Much shorter than the half second that other tests allow for an animation, so that A is
        // shown again while it is still closing.
        _game.Run(0.05f);
        _menu.ShowWindow("A", false);
        // Leaves enough time for a leftover of the closing animation to hide or shrink the window,
        // which must not happen.
        _game.Run(1);
        Assert.Equal("A", Open());
        Assert.Equal(1, _windows["A"].TargetRectTransform.Scale.X);
    }

    [Fact]
    public void Queued_windows_wait_until_no_window_is_open()
    {
        _menu.ShowWindow("A", false);
        _menu.AddWindowToQueue("B");
        // C was queued after B but goes to the front, so it opens first when A closes.
        _menu.AddWindowAtQueueStart("C");
        _game.Run(0.5f);
        Assert.Equal("A", Open());
        _menu.GoBack();
        _game.Run(0.5f);
        Assert.Equal("C", Open());
        _menu.GoBack();
        _game.Run(0.5f);
        Assert.Equal("B", Open());

        _menu.AddWindowToQueue("C");
        _menu.ShowWindow("C", true); // a window that is opened directly leaves the queue
        _game.Run(0.5f);
        _menu.GoBack();
        _game.Run(0.5f);
        Assert.Equal("", Open());
    }

    [Fact]
    public void Each_press_of_the_back_key_opens_or_closes_one_window()
    {
        // Registers the popup under the path that GetPopup("Test") finds, with only the accept
        // button that this test needs.
        Resources.Register(
            new Template("Popups/Test", () => new SceneObject("Test")
            { Components = { new Group(), new ConfirmationPopup { _acceptButton = new Button() } } }));
        var popups = _game.Spawn(new SceneObject("popups") { Components = { new PopupNavigationController() } })
            .Get<PopupNavigationController>()!;
        _menu.ShowWindow("A", false);
        popups.PushNavigationItem(popups.GetPopup<ConfirmationPopup>("Test")!);
        _game.Run(0.5f);
        var log = new List<string>();
        for (var i = 0; i < 10; i++)
        {
            _game.Press(Key.Escape);
            _game.Run(0.5f);
            // Notes the open windows and the number of popups, so "A0" means that A is open and no
            // popup is left.
            log.Add(Open() + popups.NavigationStackCount);
        }
        // The first press closes the popup, the second closes A. With nothing left to close, each
        // further press opens the quit window or closes it again, in turn.
        Assert.Equal("A0 0 QuitGame0 0 QuitGame0 0 QuitGame0 0 QuitGame0 0", string.Join(' ', log));
    }

    [Fact]
    public void The_back_key_is_disabled_during_the_main_tutorial()
    {
        // With this variable set, the tutorial starts directly with its cinematic. Otherwise the
        // character editor would come first.
        SaveManager.SetPersistentVariable("Tutorial", "hasFinishedFirstProfile", true);
        _game.Spawn(new SceneObject("tutorial") { Components = { new FernhallowTutorialController() } });
        _game.Run(0.1f);
        Assert.True(TutorialManager.Triggered(TutorialKeys.InitialCinematic));
        _menu.ShowWindow("A", false);
        // This press is ignored because the tutorial is running. The same press closes A after
        // OnTutorialFinished.
        _game.Press(Key.Escape);
        _game.Run(0.5f);
        Assert.Equal("A", Open());
        FernhallowTutorialController.Instance.OnTutorialFinished();
        _game.Press(Key.Escape);
        _game.Run(0.5f);
        Assert.Equal("", Open());
    }

    [Fact]
    public void A_new_game_starts_with_the_character_editor_followed_by_the_tutorial()
    {
        _game.Spawn(new SceneObject("tutorial") { Components = { new FernhallowTutorialController() } });
        _game.Run(0.5f);
        Assert.Equal("CharCustomization", Open());
        // The tutorial doesn't begin while the player is still editing the character; finishing
        // the profile triggers its first block.
        Assert.False(TutorialManager.AnyTriggered());
        FernhallowTutorialController.Instance.OnFinishFirstPlayerProfile();
        Assert.True(TutorialManager.Triggered(TutorialKeys.InitialCinematic));
        TutorialManager.Finish(TutorialKeys.InitialCinematic);
        // Finishing the cinematic moves on to the next block. The list holds only that one, so the
        // finished block no longer counts as triggered.
        Assert.Equal([TutorialKeys.CleanVado], TutorialManager.Blocks.Where(static b => b.Value.Triggered).Select(static b => b.Key));
    }

    [Fact]
    public void Only_the_window_of_the_current_tutorial_has_no_close_button()
    {
        SaveManager.SetPersistentVariable("Tutorial", "hasFinishedFirstProfile", true);
        _game.Spawn(new SceneObject("tutorial") { Components = { new FernhallowTutorialController() } });
        var (store, settings) = (Window("Store"), Window("Settings"));
        // Ties the close button of the store to the cinematic, which is running now. The settings
        // window gets no lock and serves as the comparison.
        store.With(new CloseButtonLock(TutorialKeys.InitialCinematic));
        _menu.ShowWindow("Store", false);
        _game.Run(0.5f);
        // Searches for an active button only, so it makes no difference whether a locked button is
        // hidden or absent.
        Assert.Null(store.Part("Window/Panel").Children.FirstOrDefault(static c => c.Name == "Close" && c.Active));

        _menu.ShowWindow("Settings", false);
        _game.Run(0.5f);
        settings.Part("Window/Panel/Close").Button().Click();
        Assert.False(_menu.IsWindowShowing("Settings"));

        TutorialManager.Finish(TutorialKeys.InitialCinematic);
        // The lock reacts to the end of the tutorial block with the next step, so the button can't
        // be clicked before it.
        _game.Step();
        store.Part("Window/Panel/Close").Button().Click();
        Assert.False(_menu.IsWindowShowing("Store"));

        // Builds a complete window with a panel and a close button, unlike the bare ones of the
        // constructor, and registers it under its id.
        SceneObject Window(string id)
        {
            var window = new MenuWindow();
            var made = _game.Spawn(Ui.WindowCanvas(window, id, Ui.Window("", 400, 300, Ui.GoBack)));
            _menu.Register(window);
            return made;
        }
    }

    /// <summary>
    /// With two windows, both get an entry. With seven, six entries are expected and Credits is
    /// left out, so an entry can depend on how many others there are.
    /// </summary>
    [Theory]
    [InlineData("Settings Credits", "Settings Credits")]
    [InlineData("CharCustomization ScreenshotUI Constellations ConstellationsQuiz SafeCodes Settings Credits",
        "CharCustomization ScreenshotUI Constellations ConstellationsQuiz SafeCodes Settings")]
    public void The_main_menu_has_an_entry_for_each_registered_window(string windows, string expected)
    {
        GameSetup.Register();
        // Skips ids that the constructor has already registered, here CharCustomization, so that
        // no window exists twice.
        foreach (var id in windows.Split(' ').Except(_windows.Keys))
        {
            var other = new MenuWindow { ID = id };
            _game.Spawn(new SceneObject(id) { Components = { new Canvas(), other } });
            _menu.Register(other);
        }
        // The constructor registers this window for all tests. It has to go when the case doesn't
        // name it, or the menu would show an entry that isn't expected.
        if (!windows.Contains("CharCustomization")) _menu.menuWindows.Remove(_windows["CharCustomization"]);
        var made = _game.Spawn(MainMenu.Compose());
        var menu = made.Get<MenuUI>()!;
        _menu.Register(menu);
        _menu.ShowWindow("Menu", true);
        _game.Run(1);
        Assert.Equal(expected, string.Join(' ', menu.Entries.Where(static e => e.Cell.Active).Select(static e => e.Window)));
        var panel = made.Part("Window/Panel").Transform.Bounds;
        // Measures sideways from the middle of the panel: the centre of an entry may lie at most
        // half the panel's width away.
        Assert.All(menu.Entries.Where(static e => e.Cell.Active), e => Assert.InRange(Math.Abs(e.Cell.Position.X), 0, panel.Width / 2));
        // The length of the list differs between the cases, so each one saves a picture under its
        // own name.
        _game.SaveScreenshot($"Menu{windows.Length}");
        menu.Entries.First(static e => e.Window == "Settings").Cell.Button().Click();
        Assert.Equal("Settings", _menu.MenuSystem.CurrentWindow!.ID);
    }
}
