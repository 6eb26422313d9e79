using SDL;
using static Fernhallow.Engine.SystemEvents;
using static SDL.SDL3;

namespace Fernhallow.Engine.Tests;

/// <summary>The real host on SDL's own display without a screen, with events as a desktop sends them.</summary>
public sealed unsafe class WindowTests
{
    /// <summary>Acts at the start of each frame, until it has nothing more to do.</summary>
    private sealed class Desktop(List<string> seen, params Action[] acts) : Component
    {
        private int _next;

        protected override void OnFrame()
        {
            if (_next < acts.Length) acts[_next++]();
            else App.Quit();
        }

        protected override void OnFocus(bool gained) => seen.Add($"focus {gained}");

        protected override void OnPause(bool paused)
        {
            seen.Add($"pause {paused}");
            if (!paused || Loop.QuitRequested) return;
            SDL_Delay(1000); // a while passes before it is shown again
            SDL_ShowWindow(Window);
        }
    }

    /// <summary>Notes on which device a sound is played, until it was on the third one.</summary>
    private sealed class DeviceRecorder(List<int> heard, Func<int> device) : Component
    {
        protected override void OnStarted() => Owner.Get<SoundSource>()!.Play();

        protected override void OnFrame()
        {
            if (Sounds.Device is Mixer { Count: > 0 } && !heard.Contains(device())) heard.Add(device());
            if (heard.Contains(3) || Time.RealSeconds > 30) App.Quit();
        }
    }

    private static SDL_Window* Window
    {
        get
        {
            using var windows = SDL_GetWindows();
            return windows![0];
        }
    }

    private static void Play(List<string> seen, params Action[] acts) => Play(seen, null, acts);

    private static void Play(List<string> seen, Action? prepare, Action[] acts)
    {
        using var scene = new TemporaryFirstScene(() => new SceneObject("desktop") { Components = { new Desktop(seen, acts) } });
        Assert.Equal(0, SystemEvents.Play(prepare, "--size", "800x600"));
    }

    private static string Down() => string.Join(' ', Fingers.Down.Select(f => $"{f.Id}:{f.Position.X},{f.Position.Y}"));

    [Theory]
    [InlineData(true, "0:200,550 1:600,50")]
    [InlineData(false, "0:200,550")]
    public void The_left_button_is_a_finger_and_for_developers_there_are_two_with_Alt(bool isForDevelopers, string withAlt)
    {
        var seen = new List<string>();
        Play(seen,
            () => Touches.MirrorsWithAlt = isForDevelopers,
            () => Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 50)),
            () => seen.Add(Down()),
            () => Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 100, 50)),
            () => seen.Add(Down()),
            () =>
            {
                Send(KeyStroke(SDL_Keycode.SDLK_LALT));
                Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 50));
                Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, 200, 50, SDL_MouseButtonFlags.SDL_BUTTON_LMASK));
            },
            () => seen.Add(Down()));
        Touches.MirrorsWithAlt = false;
        Assert.Equal(["0:100,550", "", withAlt], seen.Where(
            static s => !s.StartsWith("focus", StringComparison.Ordinal) && !s.StartsWith("pause", StringComparison.Ordinal)));
    }

    [Fact]
    public void The_system_says_what_a_double_click_is_however_slow_the_hand()
    {
        var seen = new List<string>();
        SceneObject Button(string name)
        {
            var button = new Button();
            button.Clicked += () =>
            {
                seen.Add(name);
                button.Owner.Active = false;
            };
            return new SceneObject(name) { Rect = RectLayout.Fill(), Components = { new Image(), button } };
        }
        Action[] Click(byte clicks) => [.. Enumerable.Repeat(static () => SDL_Delay(70), 10), () =>
        {
            Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 50, clicks: clicks));
            Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 100, 50, clicks: clicks));
        }];
        Play(seen,
            () => Scenes.Add(new SceneObject("canvas") { Components = { new Canvas() }, Children = { Button("back"), Button("front") } }),
            [.. Click(1), .. Click(2), () => seen.Add("then"), .. Click(1), static () => { }]);
        Assert.Equal(["front", "then", "back"], seen.Where(static s => !s.Contains(' ')));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // as with the green button of a Mac
    public void Whoever_left_the_game_on_the_whole_screen_finds_it_there(bool isDesktops)
    {
        var seen = new List<string>();
        var folder = Directory.CreateTempSubdirectory("window");
        foreach (var _ in (int[])[1, 2, 3])
        {
            Play(seen, () => Preferences.Open(folder.FullName), [Look, Change, Look]);
            Preferences.Close();
        }
        folder.Delete(recursive: true);
        Assert.Equal(["window", "whole", "whole", "window", "window", "whole"], seen.Where(static s => s.StartsWith('w')));

        void Change()
        {
            if (isDesktops) SDL_SetWindowFullscreen(Window, !IsWhole());
            else Send(KeyStroke(SDL_Keycode.SDLK_F11));
        }
        void Look() => seen.Add(IsWhole() ? "whole" : "window");
        static bool IsWhole() => (SDL_GetWindowFlags(Window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
    }

    [Fact]
    public void Losing_the_focus_lets_go_of_fingers_and_keys()
    {
        var seen = new List<string>();
        Play(seen,
            () => Send(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED } }),
            () =>
            {
                Send(Mouse(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 50));
                Send(KeyStroke(SDL_Keycode.SDLK_A));
            },
            () => seen.Add($"{Fingers.Count} {Keys.IsHeld(Key.A)}"),
            () => Send(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } }),
            () => seen.Add($"{Fingers.Count} {Keys.IsHeld(Key.A)}"));
        Assert.Equal(["1 True", "focus False", "0 False", "pause True"], seen);
    }

    [Fact]
    public void A_hidden_window_pauses_the_game_and_costs_it_no_time()
    {
        var seen = new List<string>();
        var before = 0.0;
        Play(seen,
            () => { },
            () =>
            {
                before = Time.RealSeconds;
                SDL_HideWindow(Window);
            },
            () => Assert.InRange(Time.RealSeconds - before, 0, 0.9));
        Assert.Equal(["pause True", "pause False", "pause True"], seen.Where(static s => s.StartsWith("pause", StringComparison.Ordinal)));
    }

    [Fact]
    public void Whoever_ends_the_game_while_it_loads_never_sees_it()
    {
        var seen = new List<string>();
        Play(seen, App.Quit, [() => seen.Add("a frame")]);
        Assert.Empty(seen);
        Assert.False(Loop.QuitRequested); // the next game of this process plays
    }

    [Fact]
    public void A_sound_service_that_hangs_keeps_nobody_from_playing_and_from_leaving()
    {
        using var answers = new ManualResetEventSlim();
        var seen = new List<string>();
        SoundDevice.Opening = () =>
        {
            if (!answers.Wait(TimeSpan.FromSeconds(20))) seen.Add("somebody has waited for it");
        };
        try
        {
            Play(seen, () => { }, () => seen.Add("a frame"));
        }
        finally
        {
            SoundDevice.Opening = null;
            answers.Set();
        }
        Assert.Equal(["a frame"], seen.Where(static s => s is "a frame" or "somebody has waited for it"));
    }

    /// <summary>The first time there is none, the second one falls silent without a word.</summary>
    [Fact]
    public void Sounds_wait_for_their_service_and_come_back_with_it()
    {
        var tries = 0;
        SoundDevice.Opening = () =>
        {
            SDL_SetHint("SDL_AUDIO_DRIVER", ++tries == 1 ? "missing" : "dummy");
            SDL_SetHint("SDL_AUDIO_DUMMY_TIMESCALE", tries == 2 ? "100" : "1");
        };
        var heard = new List<int>();
        var source = new SoundSource { Clip = new SoundClip("Brook", 1000, 1, static () => new short[1000]), Loop = true };
        try
        {
            using var scene =
                new TemporaryFirstScene(() => new SceneObject("brook") { Components = { source, new DeviceRecorder(heard, () => tries) } });
            Assert.Equal(0, SystemEvents.Play(null, "--size", "800x600"));
        }
        finally
        {
            SoundDevice.Opening = null;
            SDL_ResetHint("SDL_AUDIO_DUMMY_TIMESCALE");
        }
        Assert.Equal([2, 3], heard);
    }

    [Theory]
    [InlineData(SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED, "asked stays")]
    [InlineData(SDL_EventType.SDL_EVENT_QUIT, "")]
    public void The_cross_of_the_window_can_lead_to_a_question_and_a_signal_never_waits(SDL_EventType type, string happens)
    {
        var seen = new List<string>();
        App.AskBeforeClosing = () =>
        {
            seen.Add("asked");
            return true;
        };
        try
        {
            Play(seen, () => Send(new SDL_Event { window = new SDL_WindowEvent { type = type } }), () => { }, () => seen.Add("stays"));
        }
        finally
        {
            App.AskBeforeClosing = null;
        }
        Assert.Equal(happens, string.Join(' ', seen.Where(static s => s is "asked" or "stays")));
    }

    [Fact]
    public void Whoever_waits_for_a_held_save_sees_a_window_and_may_close_it()
    {
        var seen = new List<string>();
        var folder = Directory.CreateTempSubdirectory("held").FullName;
        var file = Path.Combine(Directory.CreateDirectory(SavedStates.FolderIn(folder)).FullName, "2026-05-01 12.00.00 abc 000001.save");
        File.WriteAllText(file, "The only save there is.");
        using (new LockedFile(file))
        {
            var files = Directory.GetFileSystemEntries(folder, "*", SearchOption.AllDirectories);
            Play(seen, () =>
            {
                _ = Task.Run(CloseWhenShown);
                Preferences.Open(folder);
            }, [() => seen.Add("a frame")]);
            Assert.Equal(files, Directory.GetFileSystemEntries(folder, "*", SearchOption.AllDirectories));
        }
        Assert.Equal(["shown"], seen);
        Directory.Delete(folder, recursive: true);

        void CloseWhenShown()
        {
            while (SavedStates.WaitReason == null) SDL_Delay(20);
            SDL_Delay(500);
            if ((SDL_GetWindowFlags(Window) & SDL_WindowFlags.SDL_WINDOW_HIDDEN) == 0) seen.Add("shown");
            Send(new SDL_Event { quit = new SDL_QuitEvent { type = SDL_EventType.SDL_EVENT_QUIT } });
        }
    }

    [Fact]
    public void The_surface_follows_the_size_of_the_window()
    {
        var seen = new List<string>();
        Play(seen,
            () => seen.Add($"{Screen.Width}x{Screen.Height}"),
            () => SDL_SetWindowSize(Window, 900, 500),
            () => seen.Add($"{Screen.Width}x{Screen.Height}"));
        Assert.Equal(["800x600", "900x500", "pause True"], seen);
    }

    /// <summary>Remote desktops often have 16 bits, and good displays 30.</summary>
    [Theory]
    [InlineData(SDL_PixelFormat.SDL_PIXELFORMAT_RGB565)]
    [InlineData(SDL_PixelFormat.SDL_PIXELFORMAT_XRGB2101010)]
    [InlineData(SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888)]
    public void A_screen_of_any_depth_shows_the_whole_picture_in_its_colours(SDL_PixelFormat format)
    {
        var seen = new List<string>();
        var sky = new Image { Tint = new Color(0, 0.5f, 1) };
        Play(seen,
            () => Scenes.Add(new SceneObject("canvas")
            {
                Components = { new Canvas() }, Children = { new SceneObject("sky") { Rect = RectLayout.Fill(), Components = { sky } } },
            }),
            () => SDL_GetWindowSurface(Window)->format = format,
            () =>
            {
                var screen = SDL_GetWindowSurface(Window);
                var last = (byte*)screen->pixels + screen->pitch * (screen->h - 1) + SDL_BYTESPERPIXEL(format) * (screen->w - 1);
                byte r, g, b;
                SDL_GetRGB(*(uint*)last, SDL_GetPixelFormatDetails(format), null, &r, &g, &b);
                seen.Add($"sky {r / 16} {g / 16} {b / 16}");
            });
        Assert.Contains("sky 0 8 15", seen);
    }
}
