/*
 * Checks that menu buttons switch windows and that a tutorial holds the back button. The
 * constructor fills one menu with five windows, each on its own inactive object, spawns the menu
 * after them and steps the game once. The test then presses buttons, lets the game run for half a
 * second after each press, and compares the visible windows through Open().
 */
namespace Fernhallow.Tests;

public sealed class WindowTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly MenuController _menu = new();
    private readonly Dictionary<string, MenuWindow> _windows = [];

    public WindowTests()
    {
        GameSetup.RegisterContent();
        foreach (var id in (string[])["A", "B", "C", "QuitGame", "CharCustomization"])
        {
            _windows[id] = new MenuWindow { ID = id };
            _menu.menuWindows.Add(_windows[id]);
            _game.Spawn(new SceneObject(id) { Active = false, Rect = RectLayout.Fill(), Components = { new Canvas(), _windows[id] } });
        }
        _game.Spawn(new SceneObject("menu") { Components = { _menu } });
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Joins the ids of the visible windows, so "B" proves both that B is open and that A has
    /// closed, and "" means that no window is open.
    /// </summary>
    private string Open() => string.Concat(_windows.Where(w => w.Value.IsCanvasActive).Select(w => w.Key));

    [Fact]
    public void Buttons_open_and_close_windows_but_the_back_button_waits_for_the_tutorial()
    {
        SaveManager.SetPersistentVariable("Tutorial", "hasFinishedFirstProfile", true);
        var (open, back, eventHandler) = (new MenuButton { windowID = "B" }, new BackButton(), new WindowEventHandler { windowID = "B" });
        _game.Spawn(new SceneObject("buttons") { Components = { open, back, eventHandler, new FernhallowTutorialController() } });
        var events = "";
        eventHandler.OnStartShowAnimation += () => events += "+";
        eventHandler.OnFinishHideAnimation += () => events += "-";
        _menu.ShowWindow("A", false);
        _game.Step();

        open.OnButtonClick();
        _game.Run(0.5f);
        Assert.Equal("B", Open());
        back.OnButtonClick();
        _game.Run(0.5f);
        Assert.Equal("B", Open());
        Assert.Contains(
            _game.Lines, static l => l.Text == "BackButton cant continue. MainTutorialHasFinished: False ClaimTreeAcorns: False");

        // With this tutorial finished, the same click that was refused above now closes B.
        TutorialManager.ForceFinish(TutorialKeys.ClaimTreeAcorns);
        back.OnButtonClick();
        _game.Run(0.5f);
        Assert.Equal("", Open());
        // One show and one hide in total: the refused click raised neither event.
        Assert.Equal("+-", events);
    }
}
