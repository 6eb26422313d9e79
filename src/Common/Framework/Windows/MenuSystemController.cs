namespace Fernhallow;

/// <summary>A window that waits until no other window is open.</summary>
public readonly record struct WindowQueuedStruct(MenuWindow window, UITransitionType showTransitionType);

/// <summary>Manages the open windows, their order, and the windows that wait to be shown.</summary>
public sealed class MenuSystemController : Component
{
    private readonly List<MenuWindow> windowsHistory = [];
    private readonly List<WindowQueuedStruct> windowsQueue = [];
    private double lastInputTime = double.NegativeInfinity;

    public float showAnimationTime { get; set; } = 0.3f;
    public float hideAnimationTime { get; set; } = 0.1f;
    public UITransitionType showTransitionType { get; set; } = UITransitionType.ScaleChange;
    public float inputDelay { get; set; } = 0.3f;
    public float showWindowDelay { get; set; }

    public MenuWindow? CurrentWindow => windowsHistory.Count > 0 ? windowsHistory[^1] : null;

    public bool CanHandleInput => Time.PresentedSeconds > lastInputTime + inputDelay;

    public MenuWindow? ShowWindow(MenuWindow? window, UITransitionType transitionType, bool hideOtherWindows)
    {
        if (!window.Alive()) return Refuse("Cant show a null window");
        if (IsShowingWindow(window)) return Refuse("Cant show a window that is already showing");
        var delay = showWindowDelay;
        if (hideOtherWindows)
        {
            CloseAll();
            delay += hideAnimationTime;
        }
        window.Show(showAnimationTime, transitionType == UITransitionType.Default ? showTransitionType : transitionType, delay);
        windowsHistory.Add(window);
        GameStates.GuardTaps();
        Dequeue(window); // otherwise the window would be shown a second time
        lastInputTime = Time.PresentedSeconds;
        return window;
    }

    public void HideWindow(MenuWindow? window)
    {
        if (window == null) Refuse("Cant hide a null window");
        else if (!windowsHistory.Remove(window)) Refuse("Cant hide a window that is not showing");
        else
        {
            Hide(window);
            GameStates.GuardTaps(); // the player's next taps must not hit an object that was behind the window
        }
    }

    /// <summary>
    /// Hides the current window. The window below it becomes the current one. It is still visible, because it was never hidden.
    /// </summary>
    public void GoBack()
    {
        if (CurrentWindow is not { } window) return;
        windowsHistory.RemoveAt(windowsHistory.Count - 1);
        Hide(window);
    }

    public void CloseAll()
    {
        while (windowsHistory.Count > 0) GoBack();
    }

    public MenuWindow? AddWindowToQueue(MenuWindow? window, UITransitionType transitionType) =>
        Queue(window, transitionType, windowsQueue.Count);

    /// <summary>Adds a window to the queue as the next one to be shown.</summary>
    public MenuWindow? AddWindowAtQueueStart(MenuWindow? window, UITransitionType transitionType) => Queue(window, transitionType, 0);

    public bool IsShowingWindow(MenuWindow window) => windowsHistory.Contains(window);

    public bool IsQueuedWindow(MenuWindow window) => windowsQueue.Exists(q => q.window == window);

    /// <summary>Removes a window from the queue.</summary>
    public void Dequeue(MenuWindow window) => windowsQueue.RemoveAll(q => q.window == window);

    public void OnWindowClosed(MenuWindow window) => CheckWindowQueue();

    /// <summary>Shows the next window of the queue if no window is open.</summary>
    public void CheckWindowQueue()
    {
        if (windowsHistory.Count > 0 || windowsQueue.Count == 0) return;
        var next = windowsQueue[0];
        windowsQueue.RemoveAt(0);
        ShowWindow(next.window, next.showTransitionType, hideOtherWindows: false);
    }

    /// <summary>Initialises the pools, because windows take their rows and cards from them.</summary>
    protected override void OnCreated()
    {
        if (PoolManager.Instance is { initialized: false } pools) pools.Initialize();
    }

    private void Hide(MenuWindow window)
    {
        lastInputTime = Time.PresentedSeconds;
        window.Hide(hideAnimationTime, window.myEntryAnimation, () => OnWindowClosed(window));
    }

    private MenuWindow? Queue(MenuWindow? window, UITransitionType transitionType, int at)
    {
        if (!window.Alive()) return Refuse("Cant add a null window to queue");
        if (IsQueuedWindow(window)) return Refuse("Cant add a window that is already queued");
        windowsQueue.Insert(at, new WindowQueuedStruct(window, transitionType));
        CheckWindowQueue();
        return window;
    }

    private static MenuWindow? Refuse(string reason)
    {
        Log.Error(reason);
        return null;
    }
}
