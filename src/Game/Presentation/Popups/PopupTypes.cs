/*
 * Connects the buttons of popups to callbacks that are set from outside. Each popup subscribes its
 * buttons when it starts, and a press looks up the callback only then, so it can be exchanged at
 * any time; without one, a press does nothing. ConfirmationPopup adds a second answer to
 * AlertPopup, and ModalWithClosePopup adds a close button to ModalPopup, which also plays sounds.
 */
namespace Fernhallow.Presentation;

/// <summary>A message with one button. The callback decides whether the popup closes.</summary>
public class AlertPopup : NavigationItem
{
    private Action? _onAcceptButton;

    public Button? _acceptButton { get; set; }
    public Label? title { get; set; }
    public Label? message { get; set; }
    public Label? acceptTitle { get; set; }

    public void SetOnAccept(Action? onAccept) => _onAcceptButton = onAccept;

    public void OnAcceptButton() => _onAcceptButton?.Invoke();

    protected override void OnStarted()
    {
        if (_acceptButton != null) _acceptButton.Clicked += OnAcceptButton;
        else Log.Warning("No Accept button attached to " + this);
    }
}

/// <summary>A question with two answers.</summary>
public sealed class ConfirmationPopup : AlertPopup
{
    private Action? _onCancelButton;

    public Button? _cancelButton { get; set; }
    public Label? cancelTitle { get; set; }

    public void SetOnCancel(Action? onCancel) => _onCancelButton = onCancel;

    public void OnCancelButton() => _onCancelButton?.Invoke();

    protected override void OnStarted()
    {
        // The base connects the accept button; without this call only cancel would work.
        base.OnStarted();
        if (_cancelButton != null) _cancelButton.Clicked += OnCancelButton;
    }
}

/// <summary>A sheet with its own sounds.</summary>
public class ModalPopup : NavigationItem
{
    private Action? _onAcceptButton;

    public Button? _acceptButton { get; set; }
    public Label? _title { get; set; }
    public Label? _message { get; set; }
    public string openSFX { get; set; } = "MENU_OPEN";
    public string closeSFX { get; set; } = "MENU_CLOSE";

    /// <summary>
    /// A missing label is logged at each access but still returned as null, so callers have to
    /// check.
    /// </summary>
    public Label? title => Given(_title, "Title");

    public Label? message => Given(_message, "Message");

    public void SetOnAccept(Action? onAccept) => _onAcceptButton = onAccept;

    public virtual void OnAcceptButton() => _onAcceptButton?.Invoke();

    public override void Close()
    {
        base.Close();
        // Played by Close alone; disabling the sheet in another way stays silent.
        Play(closeSFX);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Sounds each time the sheet is enabled, not just the first time.
        Play(openSFX);
    }

    protected override void OnStarted()
    {
        // A sheet may do without this button, so unlike in AlertPopup nothing is logged.
        if (_acceptButton != null) _acceptButton.Clicked += OnAcceptButton;
    }

    private static void Play(string sound)
    {
        // An empty name turns a sound off, and without an audio manager nothing plays.
        if (sound.Length > 0) Zelt.AudioManager?.PlaySoundOneShotByName(sound, true);
    }

    private static Label? Given(Label? label, string what)
    {
        if (label == null) Log.Warning(what + " text not set, but its trying to access it!");
        return label;
    }
}

/// <summary>A sheet with a button that closes it.</summary>
public class ModalWithClosePopup : ModalPopup
{
    private const double PressGap = 0.3;

    /// <summary>
    /// When the last accepted press came; negative until there is one.
    /// </summary>
    private double waitToClose = -1;
    private Action? _onCloseButton;

    public Button? _closeButton { get; set; }

    public void SetonClose(Action? onClose) => _onCloseButton = onClose;

    /// <summary>A second press right after the first one is an accident.</summary>
    public virtual void OnCloseButton()
    {
        var now = Time.SinceSceneLoad;
        // An ignored press doesn't move the mark: after one at 5.0, a press at 5.2 is dropped, but
        // one at 5.35 counts, as it is measured from 5.0.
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
