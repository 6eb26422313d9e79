/*
 * Keeps the open popups on a stack and the unused ones in a cache. A caller gets a popup with
 * GetPopup, sets its callbacks and pushes it; pushing hides the popup below, and popping shows
 * that one again. PresentNavigationItem leaves the popup below visible, so it is paired with
 * PopPresentedNavigationItem, which reopens nothing. Cached popups return to the list when they
 * are popped, while those made from templates are destroyed. The back key pops the top popup or,
 * on an empty stack, may ask whether to quit.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>The stack of popups. The player sees and uses only the top one. When it is closed, the popup below it appears again.</summary>
public sealed class PopupNavigationController : ZeltToolManager
{
    /// <summary>Popups get the back key before windows do.</summary>
    public const int BackKeyPriority = 200;

    private const string PopupPath = "Popups/";
    private const string Current = "Current_Visited_Screen";
    private const string Last = "Last_Visited_Screen";

    /// <summary>
    /// These values are static and belong to no single controller, so they are set back to their
    /// defaults here.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(() =>
    {
        AllowBackButton = true;
        iOSpromptText = 0;
    });

    private readonly Stack<NavigationItem> _navigationStack = new();

    /// <summary>
    /// Raised when the last popup is popped, and by CloseAll even if nothing was open.
    /// </summary>
    public static event Action? OnAllPopupsClosed;

    /// <summary>
    /// Raised for each pushed popup, even above others, but not for presented ones.
    /// </summary>
    public static event Action? OnAnyPopupOpened;

    public static bool AllowBackButton { get; set; } = true;

    public static int iOSpromptText { get; set; }

    /// <summary>Popups of the scene that are not open.</summary>
    public List<NavigationItem> _cachedPopups { get; } = [];

    public int NavigationStackCount => _navigationStack.Count;

    /// <summary>
    /// The scene's popups have to be in the list before this runs, or they get no controller.
    /// </summary>
    public override void Init()
    {
        foreach (var popup in _cachedPopups)
        {
            popup.memoryType = MemoryPopupType.Cached;
            popup.controller = this;
        }
    }

    /// <summary>
    /// Returns a popup by its name: a cached one, or a new instance of the template "Popups/" + name. Null if there is neither.
    /// </summary>
    public T? GetPopup<T>(string gameObjectName) where T : NavigationItem
    {
        if (TakeFromCache<T>(p => p.Owner.Name == gameObjectName) is { } cached) return cached;
        if (Resources.Load<Template>(PopupPath + gameObjectName) is { } template) return CreatePopup<T>(template);
        Log.Error("There's no popup called " + gameObjectName + " on resources");
        return null;
    }

    /// <summary>
    /// Here the type's name is also the template's name: ConfirmationPopup is loaded from
    /// "Popups/ConfirmationPopup". A missing template gives null without a log entry.
    /// </summary>
    public T? GetPopup<T>() where T : NavigationItem =>
        TakeFromCache<T>(static _ => true)
        ?? (Resources.Load<Template>(PopupPath + typeof(T).Name) is { } template ? CreatePopup<T>(template) : null);

    /// <summary>Returns a cached popup without removing it from the cache.</summary>
    public T? GetPopupReference<T>(string gameObjectName) where T : NavigationItem =>
        (T?)_cachedPopups.Find(p => p.GetType() == typeof(T) && p.Owner.Name == gameObjectName);

    public void PushNavigationItem(NavigationItem item)
    {
        // Save has to come before Open, while the covered popup is still on top. It hides that
        // popup but keeps its close callback for later.
        if (_navigationStack.TryPeek(out var covered)) covered.Save();
        Open(item);
        OnAnyPopupOpened.Raise();
        Preferences.Set(Current, item.PlainName);
    }

    public void PopNavigationItem()
    {
        if (!CanPop(out var popup)) return;
        Preferences.Set(Last, popup.PlainName);
        // This comes before Close, which calls the close callback at once if no animator is
        // running. The callback can then already get the popup from the cache again.
        ReturnToCache(popup);
        popup.CountTimeEnds();
        popup.Close();
        ReopenPrevious();
    }

    /// <summary>Opens a popup above the top one, which stays visible.</summary>
    public void PresentNavigationItem(NavigationItem item) => Open(item);

    /// <summary>
    /// Doesn't reopen the popup below, because PresentNavigationItem never hid it.
    /// </summary>
    public void PopPresentedNavigationItem()
    {
        if (!CanPop(out var popup)) return;
        ReturnToCache(popup);
        popup.CountTimeEnds();
        popup.Close();
        if (_navigationStack.Count == 0) RaiseAllClosed();
    }

    /// <summary>
    /// Is also refused while the popup is animating. It records neither the time spent nor the last
    /// visited screen.
    /// </summary>
    public void PopNavigationItemWithOutWaitingForAnimation()
    {
        if (!CanPop(out var popup)) return;
        ReturnToCache(popup);
        popup.CloseWithoutWaitingForAnimation();
        ReopenPrevious();
    }

    public void CloseAll()
    {
        Clear(remember: false);
        RaiseAllClosed();
    }

    public void CloseAllWithoutTriggeringAllClosedEvent() => Clear(remember: true);

    public bool IsPopupEnabled(string popupName) => GetPopupIfIsOnTop(popupName) != null;

    public NavigationItem? GetPopupIfIsOnTop(string popupName) =>
        _navigationStack.TryPeek(out var top) && top.Owner.Name == popupName ? top : null;

    public bool IsAnyPopupOpen() => _navigationStack.Count > 0;

    public void GetGDPRPopup() => Ask("GDPR_OptOut", PopNavigationItem, PopNavigationItem);

    public void GetCCPAPopup() => Ask("CCPA_OptOut", PopNavigationItem, PopNavigationItem);

    public void GetIOS14Popup() => Ask("IOS14PopUp", AcceptIOS14Prompt, DenyIOS14Prompt);

    public void AcceptIOS14Prompt()
    {
        PopNavigationItem();
        Preferences.Set("HasiOS14PopupSent", 1);
        ZVAnalyticsAdapter.SendEvent("iOS14_PopUp_" + iOSpromptText + "_AUTHORIZED");
    }

    public void DenyIOS14Prompt()
    {
        PopNavigationItem();
        ZVAnalyticsAdapter.SendEvent("iOS14_PopUp–" + iOSpromptText + "_Denied");
        // The invariant culture keeps the text independent of the device's language, so it can be
        // parsed later under another one.
        Preferences.Set("AppTrackingAskAgain", Time.Device.GetLocalNow().DateTime.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// The state follows the stack, so the methods that push and pop needn't enter or leave it.
    /// </summary>
    protected override void OnCreated() => GameStates.EnterWhile(GameState.Modal, this, IsAnyPopupOpen);

    protected override void OnEnabled() => Keys.AddBackHandler(BackKeyPriority, OnBack);

    protected override void OnDisabled() => Keys.RemoveBackHandler(OnBack);

    private bool OnBack()
    {
        if (!AllowBackButton) return false;
        if (_navigationStack.Count > 0)
        {
            // During an animation the pop is refused, but the key still counts as handled, so that
            // nothing behind the popup reacts to it.
            PopNavigationItem();
            return true;
        }
        // If the scene has a MenuController, that component asks the player whether to quit.
        return Scenes.Find<MenuController>() == null && AskToLeave();
    }

    /// <summary>Asks the player whether to quit the game.</summary>
    /// <returns>False if the question is already open, or can't be shown.</returns>
    public bool AskToLeave()
    {
        const string question = "AppExitPopup";
        // PlainName also matches an instance called "AppExitPopup(Clone)".
        if (_navigationStack.Any(static p => p.PlainName == question)) return false;
        if (GetPopup<ConfirmationPopup>(question) is not { } exit) return false;
        exit.SetOnAccept(Loop.RequestQuit);
        exit.SetOnCancel(PopNavigationItem);
        PushNavigationItem(exit);
        return true;
    }

    private void Open(NavigationItem item)
    {
        // Pushed before it opens, because without an animator Open calls the open callback at
        // once, and that may already use the stack.
        _navigationStack.Push(item);
        _cachedPopups.Remove(item); // an open popup must not be in the cache, but GetPopupReference leaves it there
        item.Owner.Active = true;
        item.Open();
        item.CountTimeStarts();
    }

    private bool CanPop(out NavigationItem popup)
    {
        // Refusing during an animation keeps a quick second press from closing two popups: after
        // the first pop, the popup below plays "open" and can't be popped until that ends.
        if (!_navigationStack.TryPeek(out popup!) || popup.animating) return false;
        _navigationStack.Pop();
        return true;
    }

    private void ReopenPrevious()
    {
        if (_navigationStack.TryPeek(out var below)) below.ReOpen();
        else RaiseAllClosed();
    }

    private void ReturnToCache(NavigationItem popup)
    {
        // Disposable popups stay out, because they are destroyed once closed. The second check
        // prevents duplicates.
        if (popup.memoryType == MemoryPopupType.Cached && !_cachedPopups.Contains(popup)) _cachedPopups.Add(popup);
    }

    private void Clear(bool remember)
    {
        var top = true;
        // Unlike CanPop, this ignores running animations, so the stack is empty afterwards in any
        // case.
        while (_navigationStack.TryPop(out var popup))
        {
            if (remember) Preferences.Set(Last, popup.PlainName);
            // Only the top popup gets Close, with its callback. Popups that were covered by a push
            // have already been hidden by Save.
            if (top) popup.Close();
            top = false;
            if (popup.memoryType == MemoryPopupType.Disposable || _cachedPopups.Contains(popup)) popup.Owner.Destroy();
            else _cachedPopups.Add(popup);
        }
    }

    private static void RaiseAllClosed()
    {
        OnAllPopupsClosed.Raise();
        Preferences.Set(Current, "Main");
    }

    private T? TakeFromCache<T>(Predicate<NavigationItem> wanted) where T : NavigationItem
    {
        // The type has to match exactly: a search for AlertPopup doesn't return a
        // ConfirmationPopup, although that derives from it. Destroyed popups still in the list are
        // skipped.
        var found = _cachedPopups.Find(p => p.Alive() && p.GetType() == typeof(T) && wanted(p));
        if (found == null) return null;
        _cachedPopups.Remove(found);
        found.Owner.Active = true;
        return (T)found;
    }

    private T? CreatePopup<T>(Template template) where T : NavigationItem
    {
        var popup = template.Instantiate(Owner).Get<T>();
        if (popup == null)
        {
            Log.Error($"{template.Path} has no {typeof(T).Name}.");
            return null;
        }
        // Replaces the template's own setting, so each instance is destroyed after closing and the
        // next request creates a new one.
        popup.memoryType = MemoryPopupType.Disposable;
        popup.controller = this;
        return popup;
    }

    private void Ask(string name, Action accept, Action cancel)
    {
        // Empties the stack first, so that the question stands alone and popping it raises
        // OnAllPopupsClosed. The event is also raised here, before the question opens.
        CloseAll();
        if (GetPopup<ConfirmationPopup>(name) is not { } popup) return;
        popup.SetOnAccept(accept);
        popup.SetOnCancel(cancel);
        PushNavigationItem(popup);
    }
}
