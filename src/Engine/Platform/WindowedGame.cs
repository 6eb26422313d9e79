using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>Runs the game in its window: handles events, runs frames at the refresh rate of the display, and sleeps between them.</summary>
internal sealed unsafe class WindowedGame : IDisposable
{
    private const float UnfocusedRate = 20;
    private const string FullScreenKey = "Window/FillsScreen";

    /// <summary>Longest time per frame for creating the objects of the next scene, so that the current scene keeps moving.</summary>
    private static readonly TimeSpan _composeBudget = TimeSpan.FromMilliseconds(6);

    private static readonly TimeSpan _tidyAfter = TimeSpan.FromSeconds(10);

    private static WindowedGame? _current;

    private readonly TimedRun _run;
    private readonly SdlWindow _window;
    private readonly SoundDevice _sound;
    private readonly SdlInput _input;
    private bool _isFullScreen;
    private bool _shown;
    private long _last;
    private long _tidied;

    /// <exception cref="StartupException">There is no display, or no window can be opened.</exception>
    internal WindowedGame(HostOptions options, TimedRun run)
    {
        _run = run;
        _window = new SdlWindow(App.ProductName, options.Size, options.Scale, options.Card);
        App.Services = new SdlServices();
        _sound = new SoundDevice();
        _input = new SdlInput(_window);
        _current = this;
        AtlasPage.EvictionEnabled = true;
        Loop.WaitInWindow = WaitFor;
    }

    /// <summary>
    /// Waits for a task. If the task itself waits for another program or the disk, the window tells the player and can be closed.
    /// </summary>
    internal void WaitFor(Task prepared)
    {
        while (Task.WaitAny([prepared], 100) < 0)
        {
            App.HandleBringToFront();
            var lockedFile = ContentFile.LockedFile;
            var message = lockedFile == null
                ? SavedStates.WaitReason : string.Format(CultureInfo.InvariantCulture, StartupMessages.Current.GameFileLocked, lockedFile);
            if (message == null) continue;
            _window.ShowText(message);
            _sound.PollSafely(HandleEvents);
        }
        prepared.GetAwaiter().GetResult();
    }

    internal void Run()
    {
        _last = Stopwatch.GetTimestamp();
        Loop.Start();
        SDL_AddEventWatch(&DrawWhileResizing, 0);
        _window.WatchSessionEnd();
        // restores full screen if the game was in full screen when it last ended
        if (Preferences.GetInt(FullScreenKey) == 1) _window.IsFullScreen = _isFullScreen = true;
        while (!Loop.QuitRequested && !_run.IsOver)
        {
            InstallCheck.VerifyRemaining();
            var began = Stopwatch.GetTimestamp(); // events that arrive from now on belong to the next frame
            _sound.PollSafely(HandleEvents);
            App.HandleBringToFront();
            Loop.SetPaused(_shown && _window.IsMinimised);
            if (Loop.IsPaused)
            {
                _sound.PollSafely(static () => SDL_WaitEventTimeout(null, 250));
                Loop.RunBackgroundTick();
                FramePainter.PurgeUnusedResources();
                _last = Stopwatch.GetTimestamp(); // the pause doesn't count as a part of the next frame
                continue;
            }
            Frame(Math.Max(began, _last)); // _last is later if frames have run while the player was resizing the window
            UseRemainingTime(began, Loop.HasFocus ? _window.RefreshRate : UnfocusedRate);
        }
        SDL_RemoveEventWatch(&DrawWhileResizing, 0);
        _run.End(shot => _window.Draw(shot));
        Loop.Quit();
    }

    public void Dispose()
    {
        _current = null;
        Loop.WaitInWindow = null;
        AtlasPage.EvictionEnabled = false;
        App.Services = new DesktopServices();
        _sound.Dispose();
        _window.Dispose();
        if (_sound.IsHanging) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        else SDL_Quit();
    }

    private void HandleEvents()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            using var scope = Loop.FrameLock.EnterScope();
            if (e.Type is SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_MOUSE_MOTION
                or SDL_EventType.SDL_EVENT_KEY_DOWN) WaylandView.MarkVisible();
            switch (e.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    Loop.RequestQuit();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    App.Close();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                    _window.Measure();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                    // saved here, because the player can also turn full screen on and off with the desktop's own keys and buttons
                    SaveFullScreen(_window.IsFullScreen);
                    if (!_window.IsFullScreen) _window.RestoreSize();
                    _input.LoseMouse();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    Loop.SetFocus(true);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    Loop.SetFocus(false);
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when e.key.key == SDL_Keycode.SDLK_F11 && !e.key.repeat:
                    _window.IsFullScreen = !_isFullScreen;
                    SaveFullScreen(!_isFullScreen);
                    break;
                default:
                    var waited = (SDL_GetTicksNS() - (double)e.common.timestamp) / SDL_NS_PER_SECOND;
                    Touches.EventTime = Time.RealSeconds + Stopwatch.GetElapsedTime(_last).TotalSeconds - waited;
                    _input.Handle(e);
                    break;
            }
        }
    }

    /// <summary>
    /// Stores the wanted state immediately. The desktop needs some time for the change, and the player may press F11 again or quit before
    /// it is complete.
    /// </summary>
    private void SaveFullScreen(bool fillsScreen)
    {
        _isFullScreen = fillsScreen;
        Preferences.Set(FullScreenKey, fillsScreen ? 1 : 0);
    }

    private void Frame(long now)
    {
        var measured = (float)Stopwatch.GetElapsedTime(_last, now).TotalSeconds;
        _last = now;
        lock (Loop.FrameLock) _run.Step();
        // The first scene is created without a time limit per frame, because the window waits for it.
        if (Scenes.Active != null) Scenes.ComposeBudget = _composeBudget;
        Loop.Frame(MathF.Min(measured, Time.MaxDelta), measured);
        _window.Draw(_run.TakeShot());
        _window.FollowTextEntry();
        if (_shown) return;
        InstallCheck.VerifyRemaining(); // ends the game if a missing or damaged file was found during the first frame
        _shown = true;
        _window.Show();
        _run.OnFirstFrameShown();
        InstallCheck.StartRemaining();
    }

    /// <summary>Uses the rest of a frame for work that can wait, and then sleeps.</summary>
    private void UseRemainingTime(long began, float rate)
    {
        var frame = TimeSpan.FromSeconds(0.97 / rate); // a little shorter, because vertical sync waits for the rest
        if (Stopwatch.GetElapsedTime(_tidied, began) > _tidyAfter)
        {
            _tidied = began;
            NativeHeap.ReturnHoles();
            FramePainter.PurgeUnusedResources();
        }
        AtlasPage.UploadPending(Left() / 2); // each of these two calls does at least one step, because a slow computer never has time left
        LabelLayoutQueue.PrepareIdle(Left() / 2);
        if (Left() is var left && left > TimeSpan.Zero) SDL_DelayNS((ulong)left.TotalNanoseconds);

        TimeSpan Left() => frame - Stopwatch.GetElapsedTime(began);
    }

    /// <summary>
    /// Runs frames while the player resizes the window. Some systems don't return to the event loop until the player has finished.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool DrawWhileResizing(nint data, SDL_Event* e)
    {
        const int dragged = 1;
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == dragged && _current is { _shown: true } game)
        {
            game._window.Measure();
            game.Frame(Stopwatch.GetTimestamp());
        }
        return true;
    }
}
