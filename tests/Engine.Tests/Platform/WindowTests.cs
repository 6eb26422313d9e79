/*
 * Plays short games in an SDL window and checks input, focus, full screen, sound devices, closing
 * and colours. Play puts a Desktop component with a list of actions into a temporary first scene,
 * starts the game and expects exit code 0. Desktop runs one action per frame, so an event sent by
 * one action shows its effect in the next, and the game quits after the last. The actions and
 * hooks write to a log, which the test filters and compares once the game has ended. Settings that
 * are static or belong to the process have to be put back by the test.
 */
using SDL;
using static Fernhallow.Engine.SystemEvents;
using static SDL.SDL3;

namespace Fernhallow.Engine.Tests;

/// <summary>
/// Opens the real window on the display driver that SDL has for computers without a screen. The tests send the events of a desktop.
/// </summary>
public sealed unsafe class WindowTests
{
    /// <summary>Runs one action at the start of each frame, then quits the game.</summary>
    private sealed class Desktop(List<string> log, params Action[] actions) : Component
    {
        /// <summary>
        /// Index of the next action. It is raised before the action runs, so an action that throws
        /// is not repeated.
        /// </summary>
        private int _next;

        protected override void OnFrame()
        {
            if (_next < actions.Length) actions[_next++]();
            else App.Quit();
        }

        protected override void OnFocus(bool gained) => log.Add($"focus {gained}");

        protected override void OnPause(bool paused)
        {
            log.Add($"pause {paused}");
            // Quitting also pauses the game. Without the second condition, each test would wait a
            // second at its end and show the window again.
            if (!paused || Loop.QuitRequested) return;
            SDL_Delay(1000); // the window stays hidden for a second
            SDL_ShowWindow(Window);
        }
    }

    /// <summary>Records the number of each sound device that plays a sound. Quits the game after the third device.</summary>
    private sealed class DeviceRecorder(List<int> devices, Func<int> device) : Component
    {
        protected override void OnStarted() => Owner.Get<SoundSource>()!.Play();

        protected override void OnFrame()
        {
            // The number is taken only while something plays, so a device that fails to open is
            // never listed.
            if (Sounds.Device is Mixer { Count: > 0 } && !devices.Contains(device())) devices.Add(device());
            // The limit of 30 seconds ends the game if the third device never comes. The test then
            // fails on the list instead of hanging.
            if (devices.Contains(3) || Time.RealSeconds > 30) App.Quit();
        }
    }

    private static SDL_Window* Window
    {
        get
        {
            // The array has to be freed, but the window belongs to the game. The pointer is read
            // before the array goes, and it is valid only while a game is running.
            using var windows = SDL_GetWindows();
            return windows![0];
        }
    }

    private static void Play(List<string> log, params Action[] actions) => Play(log, null, actions);

    /// <summary>
    /// The optional preparation runs while the game loads, before the first frame and the first
    /// action.
    /// </summary>
    private static void Play(List<string> log, Action? prepare, Action[] actions)
    {
        using var scene = new TemporaryFirstScene(() => new SceneObject("desktop") { Components = { new Desktop(log, actions) } });
        Assert.Equal(0, SystemEvents.Play(prepare, "--size", "800x600"));
    }

    /// <summary>
    /// Writes fingers as "id:x,y" with y counted from the bottom. In a window 600 high, a mouse at
    /// y = 50 gives 550.
    /// </summary>
    private static string DownFingers() => string.Join(' ', Fingers.Down.Select(f => $"{f.Id}:{f.Position.X},{f.Position.Y}"));

    /// <summary>
    /// The second finger mirrors the first through the centre of the 800 × 600 window: (200, 550)
    /// gives (800 - 200, 600 - 550) = (600, 50). For players, Alt changes nothing.
    /// </summary>
    [Theory]
    [InlineData(true, "0:200,550 1:600,50")]
    [InlineData(false, "0:200,550")]
    public void The_left_mouse_button_is_a_finger_and_Alt_adds_a_second_finger_for_developers(bool isForDevelopers, string withAlt)
    {
        var log = new List<string>();
        Play(log,
            () => Touches.MirrorsWithAlt = isForDevelopers,
            () => Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 50)),
            () => log.Add(DownFingers()),
            () => Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 100, 50)),
            () => log.Add(DownFingers()),
            () =>
            {
                // Alt has to be down before the button, and the motion shows that both fingers
                // follow the mouse.
                Send(KeyStroke(SDL_Keycode.SDLK_LALT));
                Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 50));
                Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, 200, 50, SDL_MouseButtonFlags.SDL_BUTTON_LMASK));
            },
            () => log.Add(DownFingers()));
        Touches.MirrorsWithAlt = false;
        // The window adds focus and pause lines of its own, which say nothing about fingers.
        Assert.Equal(["0:100,550", "", withAlt], log.Where(
            static s => !s.StartsWith("focus", StringComparison.Ordinal) && !s.StartsWith("pause", StringComparison.Ordinal)));
    }

    [Fact]
    public void The_operating_system_decides_which_clicks_are_double_clicks()
    {
        var log = new List<string>();
        SceneObject Button(string name)
        {
            var button = new Button();
            button.Clicked += () =>
            {
                log.Add(name);
                // The clicked button disappears, so the next click at the same place meets the
                // button behind it.
                button.Owner.Active = false;
            };
            return new SceneObject(name) { Rect = RectLayout.Fill(), Components = { new Image(), button } };
        }
        // Ten frames of 70 ms keep the clicks 0.7 seconds apart. The number of clicks in the
        // event, not this gap, must decide whether it is a double click.
        Action[] Click(byte clicks) => [.. Enumerable.Repeat(static () => SDL_Delay(70), 10), () =>
        {
            Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 50, clicks: clicks));
            Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 100, 50, clicks: clicks));
        }];
        Play(log,
            () => Scenes.Add(new SceneObject("canvas") { Components = { new Canvas() }, Children = { Button("back"), Button("front") } }),
            [.. Click(1), .. Click(2), () => log.Add("then"), .. Click(1), static () => { }]);
        // The click marked as the second of a double click hits "back" but is ignored, so "back"
        // comes only after "then". Lines with a space are those for focus and pause.
        Assert.Equal(["front", "then", "back"], log.Where(static s => !s.Contains(' ')));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the desktop changes the window, for example after a click on the green button of a Mac
    public void A_game_that_was_closed_in_full_screen_starts_in_full_screen(bool isFromDesktop)
    {
        var log = new List<string>();
        var folder = Directory.CreateTempSubdirectory("window");
        // The three games share one folder of preferences. The first goes from window to full
        // screen, the second starts there and goes back, and the third starts in a window again.
        foreach (var _ in (int[])[1, 2, 3])
        {
            Play(log, () => Preferences.Open(folder.FullName), [RecordState, Change, RecordState]);
            // Closing the preferences makes the next game read the state from the folder, not from
            // memory.
            Preferences.Close();
        }
        folder.Delete(recursive: true);
        Assert.Equal(["window", "whole", "whole", "window", "window", "whole"], log.Where(static s => s.StartsWith('w')));

        void Change()
        {
            // This change bypasses the game's own key, so the game has to notice it from the
            // window.
            if (isFromDesktop) SDL_SetWindowFullscreen(Window, !IsFullScreen());
            else Send(KeyStroke(SDL_Keycode.SDLK_F11));
        }
        void RecordState() => log.Add(IsFullScreen() ? "whole" : "window");
        static bool IsFullScreen() => (SDL_GetWindowFlags(Window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
    }

    [Fact]
    public void Losing_the_focus_releases_all_fingers_and_keys()
    {
        var log = new List<string>();
        Play(log,
            () => Send(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED } }),
            () =>
            {
                Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 50));
                Send(KeyStroke(SDL_Keycode.SDLK_A));
            },
            () => log.Add($"{Fingers.Count} {Keys.IsHeld(Key.A)}"),
            () => Send(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } }),
            () => log.Add($"{Fingers.Count} {Keys.IsHeld(Key.A)}"));
        // The finger and the key are down before the loss and gone in the next frame, although no
        // release was ever sent. The last line comes from quitting.
        Assert.Equal(["1 True", "focus False", "0 False", "pause True"], log);
    }

    [Fact]
    public void A_hidden_window_pauses_the_game_and_its_clock()
    {
        var log = new List<string>();
        var before = 0.0;
        Play(log,
            () => { },
            () =>
            {
                // The clock is read just before the window hides. Desktop then keeps it hidden for
                // a full second, so a difference below 0.9 shows that this second was not counted.
                before = Time.RealSeconds;
                SDL_HideWindow(Window);
            },
            () => Assert.InRange(Time.RealSeconds - before, 0, 0.9));
        // The window pauses the game, showing it resumes it, and the end of the game pauses it
        // once more.
        Assert.Equal(["pause True", "pause False", "pause True"], log.Where(static s => s.StartsWith("pause", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_game_that_quits_while_it_loads_shows_no_frame()
    {
        var log = new List<string>();
        Play(log, App.Quit, [() => log.Add("a frame")]);
        // Not even the hooks for focus and pause may run, so the log is compared without a filter.
        Assert.Empty(log);
        Assert.False(Loop.QuitRequested); // the request to quit must not also end the next game in this process
    }

    [Fact]
    public void A_sound_device_that_does_not_open_delays_neither_start_nor_end_of_the_game()
    {
        // Stays unset for the whole game, so the opening of the device blocks until the game is
        // over.
        using var answers = new ManualResetEventSlim();
        var log = new List<string>();
        SoundDevice.Opening = () =>
        {
            // Wait returns false only after 20 seconds. A start or an end that waited for the
            // device would last that long and leave this line.
            if (!answers.Wait(TimeSpan.FromSeconds(20))) log.Add("somebody has waited for it");
        };
        try
        {
            Play(log, () => { }, () => log.Add("a frame"));
        }
        finally
        {
            SoundDevice.Opening = null;
            // Lets the blocked opening go on. This must come after Play, or the test would no
            // longer show that the game ends without it.
            answers.Set();
        }
        Assert.Equal(["a frame"], log.Where(static s => s is "a frame" or "somebody has waited for it"));
    }

    /// <summary>The first attempt to open a device fails. The second device stops playing without an error.</summary>
    [Fact]
    public void Sounds_continue_on_a_new_device_after_the_old_one_has_failed()
    {
        // Counts the attempts to open a device. The recorder uses it as the number of the device.
        var tries = 0;
        SoundDevice.Opening = () =>
        {
            SDL_SetHint("SDL_AUDIO_DRIVER", ++tries == 1 ? "missing" : "dummy");
            // The larger scale stretches the delays of SDL's dummy driver, so the second device
            // seems to stand still. The third runs at normal speed.
            SDL_SetHint("SDL_AUDIO_DUMMY_TIMESCALE", tries == 2 ? "100" : "1");
        };
        var devices = new List<int>();
        // The clip loops, so there is still a sound to continue when the third device opens.
        var source = new SoundSource { Clip = new SoundClip("Brook", 1000, 1, static () => new short[1000]), Loop = true };
        try
        {
            using var scene =
                new TemporaryFirstScene(() => new SceneObject("brook")
                { Components = { source, new DeviceRecorder(devices, () => tries) } });
            Assert.Equal(0, SystemEvents.Play(null, "--size", "800x600"));
        }
        finally
        {
            SoundDevice.Opening = null;
            // Hints hold for the whole process and would slow down the sound of later tests.
            SDL_ResetHint("SDL_AUDIO_DUMMY_TIMESCALE");
        }
        // The first attempt never played anything, so the list starts with 2.
        Assert.Equal([2, 3], devices);
    }

    [Theory]
    [InlineData(SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED, "asked stays")]
    [InlineData(SDL_EventType.SDL_EVENT_QUIT, "")]
    public void The_close_button_can_open_a_question_but_a_signal_quits_at_once(SDL_EventType type, string expected)
    {
        var log = new List<string>();
        App.AskBeforeClosing = () =>
        {
            log.Add("asked");
            // True keeps the game open, so the later action can still log "stays".
            return true;
        };
        try
        {
            // The empty action gives the game a frame to handle the event. A quit event ends it
            // before "stays", and without asking.
            Play(log, () => Send(new SDL_Event { window = new SDL_WindowEvent { type = type } }), () => { }, () => log.Add("stays"));
        }
        finally
        {
            App.AskBeforeClosing = null;
        }
        Assert.Equal(expected, string.Join(' ', log.Where(static s => s is "asked" or "stays")));
    }

    [Fact]
    public void A_window_is_shown_and_can_be_closed_while_the_game_waits_for_a_locked_save()
    {
        var log = new List<string>();
        var folder = Directory.CreateTempSubdirectory("held").FullName;
        var file = Path.Combine(Directory.CreateDirectory(SavedStates.FolderIn(folder)).FullName, "2026-05-01 12.00.00 abc 000001.save");
        File.WriteAllText(file, "The only save there is.");
        using (new LockedFile(file))
        {
            var files = Directory.GetFileSystemEntries(folder, "*", SearchOption.AllDirectories);
            Play(log, () =>
            {
                // Has to start before Open, which blocks this thread for as long as the save is
                // locked.
                _ = Task.Run(CloseWhenShown);
                Preferences.Open(folder);
            }, [() => log.Add("a frame")]);
            // Giving up the wait must not create, rename or delete anything in the folder.
            Assert.Equal(files, Directory.GetFileSystemEntries(folder, "*", SearchOption.AllDirectories));
        }
        // The missing "a frame" shows that the game ended while it was still waiting.
        Assert.Equal(["shown"], log);
        // Comes after the lock is released, because a locked file may refuse to be deleted.
        Directory.Delete(folder, recursive: true);

        void CloseWhenShown()
        {
            while (SavedStates.WaitReason == null) SDL_Delay(20);
            // The window gets half a second to appear after the waiting has begun.
            SDL_Delay(500);
            if ((SDL_GetWindowFlags(Window) & SDL_WindowFlags.SDL_WINDOW_HIDDEN) == 0) log.Add("shown");
            // Sent from a second thread, because the thread of the game is busy waiting.
            Send(new SDL_Event { quit = new SDL_QuitEvent { type = SDL_EventType.SDL_EVENT_QUIT } });
        }
    }

    [Fact]
    public void The_size_of_the_frame_follows_the_size_of_the_window()
    {
        var log = new List<string>();
        Play(log,
            () => log.Add($"{Screen.Width}x{Screen.Height}"),
            () => SDL_SetWindowSize(Window, 900, 500),
            () => log.Add($"{Screen.Width}x{Screen.Height}"));
        // The new size is seen one frame after the change, without a restart.
        Assert.Equal(["800x600", "900x500", "pause True"], log);
    }

    /// <summary>Remote desktops often use 16 bits for a pixel, and some displays use 30.</summary>
    [Theory]
    [InlineData(SDL_PixelFormat.SDL_PIXELFORMAT_RGB565)]
    [InlineData(SDL_PixelFormat.SDL_PIXELFORMAT_XRGB2101010)]
    [InlineData(SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888)]
    public void The_frame_has_the_right_colours_at_every_colour_depth(SDL_PixelFormat format)
    {
        var log = new List<string>();
        var sky = new Image { Tint = new Color(0, 0.5f, 1) };
        Play(log,
            () => Scenes.Add(new SceneObject("canvas")
            {
                Components = { new Canvas() }, Children = { new SceneObject("sky") { Rect = RectLayout.Fill(), Components = { sky } } },
            }),
            () => SDL_GetWindowSurface(Window)->format = format,
            () =>
            {
                var screen = SDL_GetWindowSurface(Window);
                // Finds the last pixel of the last row, which is right only if the whole frame was
                // drawn. Rows are counted by pitch, because they can be longer than width times
                // bytes per pixel.
                var last = (byte*)screen->pixels + screen->pitch * (screen->h - 1) + SDL_BYTESPERPIXEL(format) * (screen->w - 1);
                byte r, g, b;
                SDL_GetRGB(*(uint*)last, SDL_GetPixelFormatDetails(format), null, &r, &g, &b);
                // Formats with few bits round the colours, so only steps of 16 are compared: 0,
                // about 128 and 255 become 0, 8 and 15.
                log.Add($"sky {r / 16} {g / 16} {b / 16}");
            });
        Assert.Contains("sky 0 8 15", log);
    }
}
