namespace Fernhallow;

public enum MemoryPopupType
{
    /// <summary>The popup is kept after it was closed, and used again.</summary>
    Cached,
    /// <summary>The popup is destroyed after it was closed.</summary>
    Disposable,
}

/// <summary>
/// A popup. If it has an <see cref="Animator"/>, its states "open" and "close" are played when the popup opens and closes.
/// </summary>
public class NavigationItem : Component
{
    private const string TimeSpentKey = "Total_Time_Spent_Looking_";

    private Action? _onOpenCallback;
    private Action? _onCloseCallback;
    private Animator? _animator;
    private DateTime startedTime;
    private bool itemSaved;
    private bool _closing;

    public MemoryPopupType memoryType { get; set; }

    public PopupNavigationController controller { get; set; } = null!;

    /// <summary>Whether the popup is opening or closing at the moment.</summary>
    public bool animating { get; private set; }

    public int timeSpent { get; private set; }

    public Group? CanvasGroup { get; private set; }

    /// <summary>The object's name without the suffix that is added to new instances.</summary>
    internal string PlainName => Owner.Name.Replace("(Clone)", "");

    /// <summary>Sets the callbacks for opening and closing. Each of them is called only once.</summary>
    public void SetOpenCloseCallbacks(Action? onOpen, Action? onClose) => (_onOpenCallback, _onCloseCallback) = (onOpen, onClose);

    public virtual void Open()
    {
        _closing = false;
        Owner.SiblingIndex = int.MaxValue;
        Show(visible: true, interactable: false);
        if (_animator != null) Play("open");
        else
        {
            Owner.Active = true;
            OnOpenAnimationEnds();
        }
    }

    public virtual void Close()
    {
        itemSaved = false;
        _closing = true;
        if (memoryType == MemoryPopupType.Cached) Owner.SiblingIndex = 0;
        if (CanvasGroup != null) CanvasGroup.Interactable = false;
        if (_animator is { Running: true }) Play("close");
        else
        {
            Owner.Active = false;
            OnCloseAnimationEnds();
        }
    }

    public virtual void CloseWithoutWaitingForAnimation()
    {
        Show(visible: false, interactable: false);
        Close();
    }

    public virtual void OnOpenAnimationEnds()
    {
        animating = false;
        var callback = _onOpenCallback;
        _onOpenCallback = null;
        callback?.Invoke();
        if (!_closing) Show(visible: true, interactable: true);
    }

    public virtual void OnCloseAnimationEnds()
    {
        // If the popup was opened again while it was closing, the end of the closing animation must not hide it.
        if (!_closing && !itemSaved) return;
        animating = false;
        if (memoryType == MemoryPopupType.Disposable)
        {
            OnClose();
            Owner.Active = false;
            if (!itemSaved) Owner.Destroy();
            return;
        }
        Show(visible: false, interactable: false);
        if (itemSaved) return;
        OnClose();
        Owner.Active = false;
    }

    /// <summary>Shows the popup again when the popup above it has closed.</summary>
    public virtual void ReOpen()
    {
        itemSaved = _closing = false;
        Owner.Active = true;
        if (_animator != null) Play("open");
        else Log.Warning("ON OPEN : No animator attached to Navigation Item");
        Owner.SiblingIndex = int.MaxValue;
        if (CanvasGroup != null) CanvasGroup.Opacity = 1;
    }

    /// <summary>Hides the popup while another one is above it.</summary>
    public void Save()
    {
        itemSaved = true;
        if (_animator != null) _animator.Play("close");
        else Log.Warning("ON CLOSE : No animator attached to Navigation Item");
    }

    public void OnClose()
    {
        var callback = _onCloseCallback;
        _onCloseCallback = null;
        callback?.Invoke();
    }

    public virtual void CountTimeStarts() => startedTime = NTimeManager.CurrentTime;

    /// <returns>Whole seconds since the popup was opened.</returns>
    public virtual int CountTimeEnds()
    {
        timeSpent = Math.Max(0, (int)(NTimeManager.CurrentTime - startedTime).TotalSeconds);
        Preferences.Set(TimeSpentKey + PlainName, GetTotalTimeOpened() + timeSpent);
        return timeSpent;
    }

    public int GetTotalTimeOpened() => Preferences.GetInt(TimeSpentKey + PlainName);

    protected override void OnCreated()
    {
        _animator = Owner.Get<Animator>();
        CanvasGroup = Owner.Get<Group>();
        itemSaved = false;
        Show(visible: false, interactable: false);
        if (_animator != null) _animator.StateLeft += OnStateLeft;
    }

    protected override void OnEnabled() => animating = false;

    private void OnStateLeft(string state)
    {
        if (state == "open") OnOpenAnimationEnds();
        else if (state == "close") OnCloseAnimationEnds();
    }

    private void Play(string state)
    {
        animating = true;
        _animator!.Play(state);
    }

    private void Show(bool visible, bool interactable)
    {
        if (CanvasGroup == null) return;
        CanvasGroup.Opacity = visible ? 1 : 0;
        CanvasGroup.Interactable = interactable;
    }
}
