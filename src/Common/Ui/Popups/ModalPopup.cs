/*
 * Plays one sound when the popup's object is enabled and another when Close runs, and passes
 * presses of the accept button to a replaceable callback. That callback has to close the popup,
 * because the button does nothing else.
 */
namespace Fernhallow;

/// <summary>A popup with sounds for opening and closing.</summary>
public class ModalPopup : NavigationItem
{
    private Action? _onAcceptButton;

    public Button? _acceptButton { get; set; }
    public Label? _title { get; set; }
    public Label? _message { get; set; }
    public string openSFX { get; set; } = "MENU_OPEN";
    public string closeSFX { get; set; } = "MENU_CLOSE";

    public Label? title => WarnIfMissing(_title, "Title");

    public Label? message => WarnIfMissing(_message, "Message");

    public void SetOnAccept(Action? onAccept) => _onAcceptButton = onAccept;

    public virtual void OnAcceptButton() => _onAcceptButton?.Invoke();

    public override void Close()
    {
        // CloseWithoutWaitingForAnimation also comes through here and is heard, while Save hides
        // the popup without this sound.
        base.Close();
        Play(closeSFX);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Play(openSFX);
    }

    protected override void OnStarted()
    {
        if (_acceptButton != null) _acceptButton.Clicked += OnAcceptButton;
    }

    private static void Play(string sound)
    {
        // An empty name switches the sound off.
        if (sound.Length > 0) Zelt.AudioManager?.PlaySoundOneShotByName(sound, true);
    }

    private static Label? WarnIfMissing(Label? label, string what)
    {
        if (label == null) Log.Warning(what + " text not set, but its trying to access it!");
        return label;
    }
}
