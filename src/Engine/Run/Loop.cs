using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Runs the frames of the game, each in the same order. The host passes the touches on and calls <see cref="Frame"/>. Then it calls
/// <see cref="Draw"/>, or <see cref="SkipDrawing"/> if the frame is not shown.
/// </summary>
public static class Loop
{
    private static float _fixedRemainder;

    /// <summary>Restarts the game before the next frame; null if no restart is due.</summary>
    private static Action? _restart;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _fixedRemainder = 0;
        _restart = null;
    });

    /// <summary>
    /// Lock that is held while the game's code runs, and free while its thread waits for the operating system. If the system never answers,
    /// another thread can take the lock, save a consistent state and end the game.
    /// </summary>
    internal static Lock FrameLock { get; } = new();

    /// <summary>Whether the game was restarted with <see cref="Restart"/>. Code for the start of the process must not run again
    /// then.</summary>
    public static bool IsRestart { get; private set; }

    /// <summary>Whether the game restarts before the next frame.</summary>
    public static bool IsRestartDue => _restart != null;

    public static bool IsPaused { get; private set; }

    public static bool HasFocus { get; private set; } = true;

    public static bool QuitRequested { get; private set; }

    /// <summary>
    /// Raised when the process starts: preferences can be read, but there is no scene yet. Subscribers stay for the whole process.
    /// </summary>
    public static event Action? Starting;

    /// <summary>
    /// Raised before preferences are written, and when the process may end soon: the window loses the focus or is hidden, or the game ends.
    /// Subscribers then put their unsaved values into <see cref="Preferences"/>. The subscriptions last for the whole process.
    /// </summary>
    public static event Action? SaveNow;

    /// <summary>
    /// Raised when frames stop or continue. For engine services that are not components. Subscribers stay for the whole process.
    /// </summary>
    internal static event Action<bool>? PauseChanged;

    /// <summary>Raised a few times per second while the game is minimised and no frames run.</summary>
    public static event Action? BackgroundTick;

    internal static event Action<bool>? FocusChanged;

    /// <summary>Keeps the window responsive until a task on another thread is finished. Null without a window.</summary>
    internal static Action<Task>? WaitInWindow { get; set; }

    /// <summary>Raised at the end of the game, after the last destroyed hook.</summary>
    internal static event Action? Ended;

    /// <summary>Raises <see cref="Starting"/> and loads the first registered scene.</summary>
    public static void Start()
    {
        Starting.Raise();
        Scenes.Load(0);
    }

    /// <summary>Requests a restart from the first scene, as if the process were new. The restart happens between two frames.</summary>
    public static void Restart()
    {
        _restart = RestartNow;
        Preferences.Locked = true;
    }

    /// <summary>
    /// Requests a new session: the game ends as with <see cref="Quit"/>, with everything saved, and starts again inside the process. This
    /// happens between two frames. It counts as a new start, unlike <see cref="Restart"/>.
    /// </summary>
    public static void StartNewSession() => _restart ??= StartNewSessionNow;

    /// <summary>Runs one frame.</summary>
    /// <param name="realSeconds">Measured length of the frame if <paramref name="seconds"/> was shortened.</param>
    /// <param name="seconds">Length of the frame. Hosts that measure it limit the value to <see cref="Time.MaxDelta"/>.</param>
    public static void Frame(float seconds, float realSeconds = 0)
    {
        using var scope = FrameLock.EnterScope();
        _restart?.Invoke();
        Time.Advance(seconds, realSeconds);
        Camera.BeginFrame();
        PlayerPresence.Update();
        Scenes.RunLoads();
        TemplateReference.RunInstantiations();
        MainThread.Run();
        LifeCycle.RunStarts();
        RunFixedSteps();
        LifeCycle.FrameHooks.Run();
        Routines.RunFrame();
        Tweens.Step();
        Animations.Step();
        LifeCycle.LateFrameHooks.Run();
        LifeCycle.RunDestruction();
        Layouts.Run();
        CameraRig.ApplyAll();
        Sounds.Step();
        Touches.EndFrame();
        Keys.EndFrame();
    }

    /// <summary>Draws the frame and resumes the routines that wait for its end.</summary>
    /// <param name="displayScale">Number of pixels in one point of the desktop.</param>
    public static void Draw(SKCanvas canvas, int pixelWidth, int pixelHeight, float displayScale = 1)
    {
        using var scope = FrameLock.EnterScope();
        FramePainter.Draw(canvas, pixelWidth, pixelHeight, displayScale);
        SkipDrawing();
        FramePainter.EndFrame();
    }

    public static void SkipDrawing() => Routines.Run(Wait.Kinds.EndOfFrame);

    public static void SetFocus(bool gained)
    {
        using var scope = FrameLock.EnterScope();
        if (HasFocus == gained) return;
        HasFocus = gained;
        if (gained)
        {
            TimeZoneInfo.ClearCachedData(); // the player may have changed the time zone in the system's settings
            PlayerPresence.Report();
        }
        else
        {
            Touches.Clear();
            Keys.Clear();
        }
        RunHook(component => component.CallFocus(gained));
        if (!gained) SaveNow.Raise();
        FocusChanged?.Invoke(gained);
    }

    /// <summary>Pauses the game while its window is minimised or hidden. No frames run until the pause ends.</summary>
    public static void SetPaused(bool paused)
    {
        using var scope = FrameLock.EnterScope();
        if (IsPaused == paused) return;
        IsPaused = paused;
        if (!paused) PlayerPresence.Report();
        RunHook(component => component.CallPause(paused));
        if (paused) SaveNow.Raise();
        PauseChanged?.Invoke(paused);
    }

    internal static void RaiseSaveNow() => SaveNow.Raise();

    internal static void RunBackgroundTick() => BackgroundTick?.Invoke();

    /// <summary>Asks the host to end the game after this frame.</summary>
    public static void RequestQuit() => QuitRequested = true;

    /// <summary>
    /// Ends the game: calls the pause hooks, the quit hooks and then the last hooks of every object. Every way to close the game leads
    /// here.
    /// </summary>
    public static void Quit()
    {
        using var scope = FrameLock.EnterScope();
        End();
        IsPaused = QuitRequested = false;
    }

    /// <summary>Restarts immediately. Call this method only between two frames.</summary>
    internal static void RestartNow()
    {
        Preferences.Locked = true;
        Scenes.DestroyEverything();
        ResetAtRestart.RunAll();
        IsRestart = true;
        Scenes.Load(0);
        Preferences.Locked = false;
    }

    private static void StartNewSessionNow()
    {
        if (PlayerPresence.IsAway) Preferences.YieldToOtherComputer();
        End();
        SetPaused(false); // no component is left, but the sound has to go on
        ResetAtRestart.RunAll();
        IsRestart = false;
        TimeZoneInfo.ClearCachedData(); // the player may have travelled with a suspended computer
        var reading = Task.Run(Preferences.Reopen);
        WaitInWindow?.Invoke(reading);
        reading.GetAwaiter().GetResult();
        Start();
    }

    private static void End()
    {
        SetPaused(true);
        RunHook(static component => component.CallQuit());
        Scenes.DestroyEverything();
        SaveNow.Raise();
        Ended?.Invoke();
    }

    /// <summary>Resets the engine without loading a scene, so that a test starts like a new process.</summary>
    internal static void Reset()
    {
        Preferences.Locked = true;
        Scenes.DestroyEverything();
        ResetAtRestart.RunAll();
        Preferences.Locked = false;
        IsRestart = IsPaused = QuitRequested = false;
        HasFocus = true;
    }

    private static void RunFixedSteps()
    {
        var delta = Time.Delta;
        _fixedRemainder += delta;
        Time.Delta = Time.FixedDelta;
        while (_fixedRemainder >= Time.FixedDelta - 1e-6f)
        {
            _fixedRemainder -= Time.FixedDelta;
            LifeCycle.FixedHooks.Run();
            Routines.Run(Wait.Kinds.FixedStep);
        }
        Time.Delta = delta;
    }

    private static void RunHook(Action<Component> hook)
    {
        foreach (var component in Scenes.FindAll<Component>())
        {
            if (component.WasCreated) LifeCycle.Guard(component, hook);
        }
    }
}
