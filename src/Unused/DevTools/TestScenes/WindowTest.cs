/*
 * Shows two windows and a row of buttons, one for each window. Compose registers the button
 * template first, then creates the windows, and Initialize instantiates the template once per
 * window and ties the new button to it by ID.
 */
namespace Fernhallow;

/// <summary>Test page that creates a button for each of its windows.</summary>
public sealed class WindowTest : Component
{
    private const string INGAME_UI_BUTTON = "MenuButtonExample";

    internal static SceneObject Compose()
    {
        Resources.Register(new Template(INGAME_UI_BUTTON,
            static () => DevUi.Button("", null, RectLayout.Center(292, 42)).With(new MenuButton())));
        MenuWindow[] windows = [Window("First", 0), Window("Second", 60)];
        var (menu, test) = (new MenuController { menuWindows = { windows[0], windows[1] } }, new WindowTest());
        var row = Ui.Row(RectLayout.Row(1, 50), 10).With(test);
        // The row must exist by now, because the new buttons become children of this component's
        // owner.
        test.Initialize(windows);
        return Ui.Container(nameof(WindowTest), RectLayout.Fill(), [row, .. windows.Select(static w => w.Owner)]).With(menu);
    }

    public void Initialize(IEnumerable<MenuWindow> menuWindows)
    {
        foreach (var window in menuWindows)
        {
            var button = Resources.Load<Template>(INGAME_UI_BUTTON)!.Instantiate(Owner);
            button.Name = INGAME_UI_BUTTON + window.ID;
            button.Get<MenuButton>()!.windowID = window.ID;
            button.Label().Text = window.ID;
        }
    }

    private static MenuWindow Window(string id, float shift)
    {
        var window = new MenuWindow { ID = id };
        // Compose later reads the window's Owner, so the window must be attached to an object
        // here.
        _ = Ui.WindowCanvas(window, id, Ui.Window(id, 600, 300, Ui.GoBack).At(RectLayout.Fill(left: shift, top: shift)))
            .At(RectLayout.Fill());
        return window;
    }
}
