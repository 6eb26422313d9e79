namespace Fernhallow;

/// <summary>
/// Finds the windows of the scene by name. The back key closes the current window; if there is none, it asks whether to quit the game.
/// </summary>
public sealed class MenuController : Component
{
    /// <summary>Priority of windows for the back key. Popups have a higher priority.</summary>
    public const int BackKeyPriority = 100;

    private readonly Dictionary<string, MenuWindow> menuWindowsDictionary = [];

    public static MenuController Instance => Scenes.The<MenuController>()!;

    public event Action? OnStartShowWindow;
    public event Action? OnFinishShowWindow;
    public event Action? OnStartHideWindow;
    public event Action? OnFinishHideWindow;

    public List<MenuWindow> menuWindows { get; } = [];

    public MenuSystemController MenuSystem => field ??= Owner.Get<MenuSystemController>() ?? Owner.Add<MenuSystemController>();

    public MenuWindow? ShowWindow(
        MenuWindow? screenToShow, bool hideOtherWindows, UITransitionType transitionType = UITransitionType.Default) =>
        MenuSystem.ShowWindow(screenToShow, transitionType, hideOtherWindows);

    public MenuWindow? ShowWindow(string windowID, bool hideOtherWindows, UITransitionType transitionType = UITransitionType.Default) =>
        GetWindowByID(windowID) is { } window ? ShowWindow(window, hideOtherWindows, transitionType) : null;

    /// <summary>Returns the window with this id. If the scene has none, logs an error and returns null.</summary>
    public MenuWindow? GetWindowByID(string windowID)
    {
        if (menuWindowsDictionary.TryGetValue(windowID, out var window)) return window;
        Log.Error($"There is no window \"{windowID}\".");
        return null;
    }

    public MenuWindow? AddWindowToQueue(MenuWindow? windowToQueue, UITransitionType transitionType = UITransitionType.Default) =>
        MenuSystem.AddWindowToQueue(windowToQueue, transitionType);

    public MenuWindow? AddWindowToQueue(string windowID, UITransitionType transitionType = UITransitionType.Default) =>
        MenuSystem.AddWindowToQueue(GetWindowByID(windowID), transitionType);

    public MenuWindow? AddWindowAtQueueStart(MenuWindow? windowToQueue, UITransitionType transitionType = UITransitionType.Default) =>
        MenuSystem.AddWindowAtQueueStart(windowToQueue, transitionType);

    public MenuWindow? AddWindowAtQueueStart(string windowID, UITransitionType transitionType = UITransitionType.Default) =>
        MenuSystem.AddWindowAtQueueStart(GetWindowByID(windowID), transitionType);

    public void HideWindow(MenuWindow? screenToHide) => MenuSystem.HideWindow(screenToHide);

    public void HideWindow(string windowID) => MenuSystem.HideWindow(GetWindowByID(windowID));

    public bool IsWindowShowing(string windowID) =>
        menuWindowsDictionary.TryGetValue(windowID, out var window) && MenuSystem.IsShowingWindow(window);

    public bool IsShowingAnyWindow() => menuWindows.Exists(MenuSystem.IsShowingWindow);

    public void GoBack() => MenuSystem.GoBack();

    /// <summary>Adds a window that was not there when the scene began.</summary>
    public void Register(MenuWindow window)
    {
        if (!menuWindowsDictionary.TryAdd(window.ID, window))
        {
            Log.Error($"There are two windows \"{window.ID}\".");
            return;
        }
        if (!menuWindows.Contains(window)) menuWindows.Add(window);
        window.OnStartShowAnimation += OnStartShow;
        window.OnFinishShowAnimation += OnFinishShow;
        window.OnStartHideAnimation += OnStartHide;
        window.OnFinishHideAnimation += OnFinishHide;
        // Windows are authored in their open state. Here the window becomes active for the first time, and hides itself.
        window.Owner.Active = true;
        if (window.Owner.Parent is { } parent) parent.Active = true;
    }

    protected override void OnCreated()
    {
        foreach (var window in menuWindows.ToArray()) Register(window);
        GameStates.EnterWhile(GameState.Modal, this, () => MenuSystem.CurrentWindow != null);
    }

    protected override void OnEnabled() => Keys.AddBackHandler(BackKeyPriority, OnBack);

    protected override void OnDisabled() => Keys.RemoveBackHandler(OnBack);

    private bool OnBack()
    {
        if (MenuSystem.CurrentWindow != null) GoBack();
        else if (GameStates.Allows(PlayerAction.LeaveGame)) ShowWindow(WindowIDs.QUIT_GAME_WINDOW_ID, hideOtherWindows: true);
        return true;
    }

    private void OnStartShow() => OnStartShowWindow.Raise();

    private void OnFinishShow() => OnFinishShowWindow.Raise();

    private void OnStartHide() => OnStartHideWindow.Raise();

    private void OnFinishHide() => OnFinishHideWindow.Raise();
}
