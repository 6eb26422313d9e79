/*
 * Subscribes to the four animation events of one window when it starts, and answers each by
 * raising its own event of the same name.
 */
namespace Fernhallow;

/// <summary>Passes on the events of a window while this component is enabled.</summary>
public sealed class WindowEventHandler : Component
{
    public MenuReferenceType referenceType { get; set; }
    public string windowID { get; set; } = "";
    public MenuWindow? windowReference { get; set; }

    public event Action? OnStartShowAnimation;
    public event Action? OnFinishShowAnimation;
    public event Action? OnStartHideAnimation;
    public event Action? OnFinishHideAnimation;

    protected override void OnStarted()
    {
        if (referenceType == MenuReferenceType.Id) windowReference = MenuController.Instance.GetWindowByID(windowID);
        // Without a window nothing is subscribed, and a windowReference set after this point isn't
        // picked up.
        if (windowReference == null) return;
        windowReference.OnStartShowAnimation += StartShow;
        windowReference.OnFinishShowAnimation += FinishShow;
        windowReference.OnStartHideAnimation += StartHide;
        windowReference.OnFinishHideAnimation += FinishHide;
    }

    private void StartShow() => Raise(OnStartShowAnimation);

    private void FinishShow() => Raise(OnFinishShowAnimation);

    private void StartHide() => Raise(OnStartHideAnimation);

    private void FinishHide() => Raise(OnFinishHideAnimation);

    private void Raise(Action? callback)
    {
        // The subscriptions don't depend on Enabled, so this check holds events back. An event
        // that arrives while the component is disabled is dropped, not raised later.
        if (Enabled) callback.Raise();
    }
}
