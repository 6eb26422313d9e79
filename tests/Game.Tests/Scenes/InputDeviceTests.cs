/*
 * Sends SDL events of mice, pens, fingers, wheels and keys to the game, and checks what they
 * cause. The village is played in the constructor of the fixture PlayedVillage: its scene "Hands"
 * starts a Player, which goes through Point, Zoom and Type and then quits. These coroutines assert
 * nothing, but add lines to the lists of the fixture for the effects they see. The tests run
 * afterwards and only compare these lists with the expected lines, so a missing line shows which
 * step had no effect.
 */
using SDL;
using static Fernhallow.Engine.SystemEvents;
using static SDL.SDL3;

namespace Fernhallow.Tests;

/// <summary>Plays in the real window with the events that a desktop sends for mice, pens, touchscreens, touchpads and keyboards.</summary>
public sealed class InputDeviceTests(InputDeviceTests.PlayedVillage village) : IClassFixture<InputDeviceTests.PlayedVillage>
{
    private const int Width = 1280;
    private const int Height = 720;

    /// <summary>
    /// Has to stay above _zoomGestures, whose initializer reads it through Scroll. Static fields
    /// are set in the order of the text, so further down it would still be zero at that time.
    /// </summary>
    private static readonly Vector2 _middle = new Vector2(Width, Height) / 2;

    /// <summary>Plays the village once for all tests of this class, and records what happened.</summary>
    public sealed class PlayedVillage
    {
        public PlayedVillage()
        {
            using var game = new HeadlessGame();
            GameSetup.Register();
            NewGame.SkipTutorial(withFeatureTutorials: false);
            VillageGame.DisableGifts();
            VillageGame.DisableGuidedPurchase();
            // The scene gets this fixture, so that the Player fills its lists. They exist already,
            // as property initializers run before the body of the constructor.
            Scenes.Register("Hands", () => new SceneObject("player") { Components = { new Player(this) } });
            Scenes.SetStartScene("Hands");
            try
            {
                // Returns only when the game has ended, normally through App.Quit in the Player.
                // The lists are complete from then on.
                Assert.Equal(0, Play(null, "--size", $"{Width}x{Height}", "--run-for", "600"));
            }
            finally
            {
                Scenes.Register("Hands"); // a registered scene can't be removed, so an empty scene replaces it
                foreach (var scene in (string[])[MainGame.Name, Splash.Second, Splash.First]) Scenes.SetStartScene(scene);
            }
        }

        internal Dictionary<string, List<string>> Pointed { get; } = [];
        internal List<string> Zoomed { get; } = [];
        internal List<string> Typed { get; } = [];
    }

    private sealed class Player(PlayedVillage village) : Component
    {
        protected override void OnStarted() => Run(Play());

        private IEnumerator<Wait> Play()
        {
            // The coroutine belongs to this object, which has to outlive its own scene when the
            // main scene is loaded below.
            Owner.KeepAcrossScenes();
            Scenes.Add(new SceneObject("session") { Components = { new SesionTracking(), new TimersManager() } });
            yield return Wait.Until(static () => SesionTracking.Instance.Initialized);
            Scenes.Load(MainGame.Name);
            yield return Wait.Until(static () => Scenes.The<FernhallowGameManager>() is { FinishedLoading: true });
            yield return Wait.Seconds(2); // waits for the end of the leaf transition
            foreach (var pointer in (string[])["mouse", "pen", "finger"])
            {
                // Each wait of the inner coroutine is handed on to the engine, as otherwise no
                // frame would pass between its steps. The assignment creates the list and passes
                // the same list to Point.
                foreach (var wait in Point(pointer, village.Pointed[pointer] = [])) yield return wait;
            }
            foreach (var wait in Zoom(village.Zoomed)) yield return wait;
            foreach (var wait in Type(village.Typed)) yield return wait;
            App.Quit();
        }
    }

    private sealed class TapListener(Action tapped) : Component, ITapped
    {
        public void OnTapped(Pointer pointer) => tapped();
    }

    /// <summary>
    /// The sizes start from 4, which Zoom sets before each gesture. A notch takes away a tenth: 4 ×
    /// 0.9 = 3.6, and three notches give 4 × 0.9³ = 2.916. Twenty parts of 0.05 have to add up to
    /// one notch and its 3.6, whereas a factor of 0.995 for each part would end at 3.62. A pinch
    /// divides: 4 / 1.1² = 3.306, and 4 / 0.9 = 4.444.
    /// </summary>
    private static readonly (string Gesture, SDL_Event[] Events, float ExpectedSize)[] _zoomGestures =
    [
        ("a notch", [Scroll(1)], 3.6f),
        ("a notch back", [Scroll(-1)], 4.4f),
        ("a notch in small parts", [.. Enumerable.Repeat(Scroll(0.05f), 20)], 3.6f),
        ("small parts back", [.. Enumerable.Repeat(Scroll(-0.05f), 20)], 4.4f),
        ("three notches", [.. Enumerable.Repeat(Scroll(1), 3)], 2.916f),
        ("a notch of somebody who scrolls naturally", [Wheel(_middle.X, _middle.Y, 1, isFlipped: true)], 3.6f),
        ("fingers that part", [Pinch(1.1f), Pinch(1.1f)], 3.306f),
        ("fingers that meet", [Pinch(0.9f)], 4.444f),
    ];

    [Theory]
    [InlineData("mouse")]
    [InlineData("pen")]
    [InlineData("finger")]
    public void Mouse_and_pen_and_finger_have_the_same_effects(string pointer) =>
        Assert.Equal(["the menu opened", "the music changed", "a bell rang", "the map moved"], village.Pointed[pointer]);

    /// <summary>
    /// Expects two lines for each gesture, in the order in which the loops of Zoom add them. Sizes
    /// are rounded to two digits, so 2.916 becomes 2.92 on both sides.
    /// </summary>
    [Fact]
    public void Wheel_and_touchpad_zoom_in_proportion_to_their_movement() => Assert.Equal(
        _zoomGestures.SelectMany(static t =>
        (string[])[$"{t.Gesture} at once: {t.ExpectedSize:0.00}", $"{t.Gesture} by and by: {t.ExpectedSize:0.00}"]),
        village.Zoomed);

    [Fact]
    public void A_key_that_is_held_down_has_only_one_effect() =>
        Assert.Equal(["a name is asked for", "still", "the name is another", "Juniper, J", "knocked once", "knocked twice"], village.Typed);

    /// <summary>
    /// Tries a button, a switch, an object in the world and a drag with one kind of pointer, and
    /// adds a line for each that worked. It runs once for each pointer in the same game, so its
    /// steps must not rely on what an earlier run left behind.
    /// </summary>
    private static IEnumerable<Wait> Point(string pointer, List<string> results)
    {
        var (menu, camera) = (MenuController.Instance, CameraController.instance);
        foreach (var wait in Tap(pointer, PlaceOf(InGameUIController.Instance!.MenuButton!))) yield return wait;
        if (menu.IsWindowShowing(WindowIDs.MENU_WINDOW_ID)) results.Add("the menu opened");

        var settings = (SettingsUI)menu.ShowWindow(WindowIDs.SETTINGS_WINDOW_ID, hideOtherWindows: true)!;
        yield return Wait.Seconds(0.5f);
        // A new window ignores taps for a moment. On a slow machine this moment ends later, because the window appears later.
        yield return Wait.Until(() => !Touches.IsLockedAt(PlaceOf(settings.Music.Button)));
        // The state before the tap is remembered because each pointer switches the music again, so
        // it differs from run to run.
        var isOn = settings.IsMusicOn;
        foreach (var wait in Tap(pointer, PlaceOf(settings.Music.Button))) yield return wait;
        if (settings.IsMusicOn != isOn) results.Add("the music changed");

        menu.MenuSystem.CloseAll();
        camera.SetStaticPosition(Vector2.Zero);
        yield return Wait.Seconds(0.6f);
        var bell = Scenes.Add(new SceneObject("bell")
        {
            Position = camera.MainCamera.ToWorld(_middle),
            Components = { new TapArea { HasPriority = true }, new TapListener(() => results.Add("a bell rang")) },
        });
        yield return Wait.Frame;
        foreach (var wait in Tap(pointer, _middle)) yield return wait;
        // The drag below starts at the same place, where the bell would still be in the way.
        bell.Destroy();

        var before = camera.CameraPosition;
        Use(pointer, TouchPhase.Pressed, _middle);
        // Moves 100 pixels to the right in steps of 20, one in each frame. The map follows the
        // pointer, so the camera has to go to the left and its X gets smaller.
        for (var distance = 0; distance <= 100; distance += 20)
        {
            yield return Wait.Frame;
            Use(pointer, TouchPhase.Moved, _middle + new Vector2(distance, 0));
        }
        Use(pointer, TouchPhase.Released, _middle + new Vector2(100, 0));
        yield return Wait.Seconds(0.3f);
        if (camera.CameraPosition.X < before.X - 0.2f) results.Add("the map moved");
    }

    private static IEnumerable<Wait> Zoom(List<string> results)
    {
        var camera = CameraController.instance;
        foreach (var (gesture, events, _) in _zoomGestures)
        {
            // The quick way sends all parts within one frame, the other waits a frame after each
            // part. Both have to end at the same size.
            foreach (var isQuick in (bool[])[true, false])
            {
                camera.SetStaticZoom(4);
                foreach (var part in events)
                {
                    Send(part);
                    if (!isQuick) yield return Wait.Frame;
                }
                yield return Wait.Seconds(0.4f); // the view follows the wheel over several frames
                // Starts at 0, so that at least one frame passes, and ends once the size has
                // stayed the same from one frame to the next.
                for (var size = 0f; size != camera.VirtualCamera.OrthographicSize;) // a slow machine draws only one frame in this time
                {
                    size = camera.VirtualCamera.OrthographicSize;
                    yield return Wait.Frame;
                }
                results.Add($"{gesture} {(isQuick ? "at once" : "by and by")}: {camera.VirtualCamera.OrthographicSize:0.00}");
            }
        }
    }

    private static IEnumerable<Wait> Type(List<string> results)
    {
        var menu = MenuController.Instance;
        foreach (var wait in FocusRenameButton(menu)) yield return wait;
        // Only the press is sent, so the key counts as held while the window opens. The repeat and
        // the release that follow must not confirm the name in the new window, or "still" would be
        // missing.
        Send(KeyStroke(SDL_Keycode.SDLK_RETURN));
        yield return Wait.Seconds(0.5f);
        if (menu.IsWindowShowing(WindowIDs.CHANGE_NAME_WINDOW_ID)) results.Add("a name is asked for");
        Send(KeyStroke(SDL_Keycode.SDLK_RETURN, repeats: true));
        Send(KeyStroke(SDL_Keycode.SDLK_RETURN, isDown: false));
        yield return Wait.Seconds(0.3f);
        if (menu.IsWindowShowing(WindowIDs.CHANGE_NAME_WINDOW_ID)) results.Add("still");
        TextEntry.Type("Juniper");
        foreach (var wait in Press(SDL_Keycode.SDLK_RETURN)) yield return wait;
        if (AvatarManager.Instance.SavedData.Name == "Juniper") results.Add("the name is another");

        foreach (var wait in FocusRenameButton(menu)) yield return wait;
        Send(KeyStroke(SDL_Keycode.SDLK_SPACE));
        yield return Wait.Seconds(0.5f);
        var field = Scenes.FindAll<InputField>().First(static f => f.HasFocus);
        // A held space key sends repeats and also text. Neither may reach the name field that the
        // same key has just opened.
        Send(KeyStroke(SDL_Keycode.SDLK_SPACE, repeats: true));
        Send(TextInput(" "));
        yield return Wait.Frame;
        var before = field.Value;
        Send(KeyStroke(SDL_Keycode.SDLK_J)); // typed before the space key is released
        Send(TextInput("J"));
        Send(KeyStroke(SDL_Keycode.SDLK_SPACE, isDown: false));
        Send(KeyStroke(SDL_Keycode.SDLK_J, isDown: false));
        yield return Wait.Frame;
        // The expected "Juniper, J" says that the held space left the name alone, and that the
        // typed J then replaced all of it.
        results.Add($"{before}, {field.Value}");

        menu.ShowWindow(WindowIDs.SAFECODES_WINDOW_ID, hideOtherWindows: true);
        yield return Wait.Seconds(0.6f);
        var (door, knocks) = (Scenes.Find<SafeboxControllerUI>()!, 0);
        // Both ways to knock raise the same counter. If one press of Return caused a click and a
        // submission together, it would be 2 at the first check, and "knocked once" would be
        // missing.
        door._inputField!.Submitted += _ => knocks++;
        door._acceptButton.Clicked += () => knocks++;
        TextEntry.Type("pebble");
        foreach (var wait in Focus(door._acceptButton)) yield return wait;
        foreach (var wait in Press(SDL_Keycode.SDLK_RETURN)) yield return wait;
        if (knocks == 1) results.Add("knocked once");
        foreach (var wait in Press(SDL_Keycode.SDLK_RETURN)) yield return wait; // the text field has the focus now
        if (knocks == 2) results.Add("knocked twice");
    }

    /// <summary>Moves the focus to the button beside the player's name.</summary>
    private static IEnumerable<Wait> FocusRenameButton(MenuController menu)
    {
        if (!menu.IsWindowShowing(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID))
            menu.ShowWindow(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, hideOtherWindows: true);
        yield return Wait.Seconds(0.6f);
        foreach (var wait in Focus(Scenes.FindAll<Button>()
            .First(static b => b.Owner.Parent?.Name == "Name" && b.IsReachable))) yield return wait;
    }

    private static Vector2 PlaceOf(Component part) => part.Owner.Transform.ToScreen(part.Owner.Transform.Bounds.Center);

    private static SDL_Event Scroll(float notches) => Wheel(_middle.X, _middle.Y, notches);

    /// <summary>
    /// Keeps the pointer down for a moment, as a hand does, and then leaves the game 0.3 seconds to
    /// react before the caller looks at the result.
    /// </summary>
    private static IEnumerable<Wait> Tap(string pointer, Vector2 at)
    {
        Use(pointer, TouchPhase.Pressed, at);
        yield return Wait.Seconds(0.05f);
        Use(pointer, TouchPhase.Released, at);
        yield return Wait.Seconds(0.3f);
    }

    /// <summary>Sends the events of a press, a move or a release. The system reports a pen both as a mouse and as a finger.</summary>
    private static void Use(string pointer, TouchPhase phase, Vector2 at)
    {
        // The game counts Y from the bottom and SDL from the top, so a place 100 pixels above the
        // lower edge becomes 620.
        var (x, y) = (at.X, Height - at.Y);
        if (pointer != "finger")
        {
            var which = pointer == "pen" ? SDL_PEN_MOUSEID : default;
            // The motion comes before the button event, so that the pointer is already at the
            // place of the press. Until then no button is held; for moves and releases it is the
            // left one.
            Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, x, y,
                phase == TouchPhase.Pressed ? 0 : SDL_MouseButtonFlags.SDL_BUTTON_LMASK, which));
            if (phase == TouchPhase.Pressed) Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, x, y, which: which));
            if (phase == TouchPhase.Released) Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, x, y, which: which));
        }
        // A pen goes on and sends finger events as well. If the game counted both, a tap would
        // switch the music twice and it would seem unchanged.
        if (pointer == "mouse") return;
        // SDL gives the place of a finger as a fraction of the window, so the middle is 0.5 and
        // 0.5.
        Send(Finger(phase switch
        {
            TouchPhase.Pressed => SDL_EventType.SDL_EVENT_FINGER_DOWN,
            TouchPhase.Released => SDL_EventType.SDL_EVENT_FINGER_UP,
            _ => SDL_EventType.SDL_EVENT_FINGER_MOTION,
        }, pointer == "pen" ? SDL_PEN_TOUCHID : (SDL_TouchID)5, x / Width, y / Height));
    }

    /// <summary>Moves the focus to a button with the Tab key.</summary>
    private static IEnumerable<Wait> Focus(Button wanted)
    {
        // Gives up after 60 presses, so that a button out of reach can't keep the game in this
        // loop. The lines that depend on the focus are then missing from the results.
        for (var tabs = 0; tabs < 60 && EventSystem.Selected != wanted.Owner; tabs++)
        {
            foreach (var wait in Press(SDL_Keycode.SDLK_TAB)) yield return wait;
        }
        // A new window ignores keys for a moment, too.
        yield return Wait.Until(() => !Touches.IsLockedAt(PlaceOf(wanted)));
    }

    /// <summary>
    /// Press and release are sent in different frames, and two more frames pass before the caller
    /// goes on.
    /// </summary>
    private static IEnumerable<Wait> Press(SDL_Keycode key)
    {
        Send(KeyStroke(key));
        yield return Wait.Frame;
        Send(KeyStroke(key, isDown: false));
        yield return Wait.Frame;
        yield return Wait.Frame;
    }
}
