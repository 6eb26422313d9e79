namespace Fernhallow;

/// <summary>A popup with a close button.</summary>
public class ModalWithClosePopup : ModalPopup
{
    private const double PressGap = 0.3;

    private double waitToClose = -1;
    private Action? _onCloseButton;

    public Button? _closeButton { get; set; }

    public void SetonClose(Action? onClose) => _onCloseButton = onClose;

    /// <summary>
    /// Calls the callback of the close button. A second press right after the first one is ignored, because it is usually an accident.
    /// </summary>
    public virtual void OnCloseButton()
    {
        var now = Time.SinceSceneLoad;
        if (waitToClose >= 0 && now - waitToClose < PressGap) return;
        waitToClose = now;
        _onCloseButton?.Invoke();
    }

    protected override void OnStarted()
    {
        if (_closeButton != null) _closeButton.Clicked += OnCloseButton;
        base.OnStarted();
    }
}
