using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// One frame after another, in the promised order. A host feeds touches, calls <see cref="Frame"/> with its length,
/// then <see cref="Draw"/> or, when nothing is to be seen, <see cref="SkipDrawing"/>.
/// </summary>
public static class Loop
{
    private static float _fixedRemainder;
    private static bool _restartAsked;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _fixedRemainder = 0;
        _restartAsked = false;
    });

    /// <summary>Held while the game's own code runs, and free while its thread waits for the system. When that never ends, another thread
    /// can save, and end, a game in which everything fits together.</summary>
    internal static Lock FrameLock { get; } = new();

    /// <summary>True from a restart on: what belongs to the start of the process is not repeated then.</summary>
    public static bool IsRestart { get; private set; }

    public static bool IsPaused { get; private set; }

    public static bool HasFocus { get; private set; } = true;

    public static bool QuitRequested { get; private set; }

    /// <summary>The process begins: what it has saved can be read, and there is no scene yet. Listeners stay for the whole
    /// process.</summary>
    public static event Action? Starting;

    /// <summary>Whoever keeps something back puts it into the preferences now: they are about to be written, or the process may end soon,
    /// as the focus is lost, the window hidden, or the game over. Listeners stay for the whole process.</summary>
    public static event Action? SaveNow;

    /// <summary>For engine services without a component. They stay subscribed for the whole process.</summary>
    internal static event Action<bool>? PauseChanged;

    /// <summary>A few times a second while the game is minimised and no frames run.</summary>
    public static event Action? BackgroundTick;

    internal static event Action<bool>? FocusChanged;

    /// <summary>After the last destroyed hook.</summary>
    internal static event Action? Ended;

    /// <summary>Begins with the first registered scene.</summary>
    public static void Start()
    {
        Starting.Raise();
        Scenes.Load(0);
    }

    /// <summary>Asks for a restart from the first scene, as if the process were new; it happens between two frames.</summary>
    public static void Restart()
    {
        _restartAsked = true;
        Preferences.Locked = true;
    }

    /// <summary>One frame of exactly this length. Whoever measures it cuts it at <see cref="Time.MaxDelta"/>.</summary>
    /// <param name="realSeconds">The measured length.</param>
    public static void Frame(float seconds, float realSeconds = 0)
    {
        using var turn = FrameLock.EnterScope();
        if (_restartAsked) RestartNow();
        Time.Advance(seconds, realSeconds);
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

    /// <summary>Draws the frame and lets go on who waited for its end.</summary>
    /// <param name="displayScale">Pixels of the surface for one point of the desktop.</param>
    public static void Draw(SKCanvas canvas, int pixelWidth, int pixelHeight, float displayScale = 1)
    {
        using var turn = FrameLock.EnterScope();
        FramePainter.Draw(canvas, pixelWidth, pixelHeight, displayScale);
        SkipDrawing();
        FramePainter.EndFrame();
    }

    public static void SkipDrawing() => Routines.Run(Wait.Kinds.EndOfFrame);

    public static void SetFocus(bool gained)
    {
        using var turn = FrameLock.EnterScope();
        if (HasFocus == gained) return;
        HasFocus = gained;
        if (!gained)
        {
            Touches.Clear();
            Keys.Clear();
        }
        RunHook(component => component.CallFocus(gained));
        if (!gained) SaveNow.Raise();
        FocusChanged?.Invoke(gained);
    }

    /// <summary>Minimised or hidden: no frame runs until it ends.</summary>
    public static void SetPaused(bool paused)
    {
        using var turn = FrameLock.EnterScope();
        if (IsPaused == paused) return;
        IsPaused = paused;
        RunHook(component => component.CallPause(paused));
        if (paused) SaveNow.Raise();
        PauseChanged?.Invoke(paused);
    }

    internal static void RaiseSaveNow() => SaveNow.Raise();

    internal static void RunBackgroundTick() => BackgroundTick?.Invoke();

    /// <summary>Asks the host to end the game after this frame.</summary>
    public static void RequestQuit() => QuitRequested = true;

    /// <summary>The one way out: pause, quit, then the last hooks of every object.</summary>
    public static void Quit()
    {
        using var turn = FrameLock.EnterScope();
        SetPaused(true);
        RunHook(static component => component.CallQuit());
        Scenes.DestroyEverything();
        SaveNow.Raise();
        Ended?.Invoke();
        IsPaused = QuitRequested = false;
    }

    /// <summary>Restarts at once; only between two frames.</summary>
    internal static void RestartNow()
    {
        Preferences.Locked = true;
        Scenes.DestroyEverything();
        ResetAtRestart.RunAll();
        IsRestart = true;
        Scenes.Load(0);
        Preferences.Locked = false;
    }

    /// <summary>Forgets everything without loading a scene: a test begins as a new process does.</summary>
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
