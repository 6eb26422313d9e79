/*
 * Fills a popup with the text and icon it is given, then starts a timer that depends on the open
 * mode. One timer reveals the accept button after the wait. The other keeps the button hidden and
 * then tells the caller's handler, which has to close the popup. The remaining modes start no
 * timer and leave the button as it is.
 */
namespace Fernhallow;

public enum StoryAlertOpenMode
{
    wait = 0,
    waitToAutoClose = 10,
    waitToCloseByUserInput = 20,
    close = 30,
}

public interface IPopupHandler
{
    void OnPopupFinish();
}

/// <summary>A popup that closes by itself, or shows its button only after some time.</summary>
public sealed class NotificationPopup : AlertPopup
{
    private IPopupHandler? callerCommand;

    public Image? iconRenderer { get; set; }

    /// <summary>Position of the message when there is an icon beside it.</summary>
    public RectLayout? BesideIcon { get; set; }

    public void Configure(NotificationData data)
    {
        if (message != null) message.Text = data.localizedText;
        if (iconRenderer != null)
        {
            iconRenderer.Sprite = data.icon;
            iconRenderer.Owner.Active = data.icon != null;
            if (data.icon != null && BesideIcon is { } beside) message?.Owner.Rect = beside;
        }
        callerCommand = data.command;
        if (data.openMode == StoryAlertOpenMode.waitToCloseByUserInput) Run(ShowButton(data.waitTime));
        else if (data.openMode == StoryAlertOpenMode.waitToAutoClose) Run(Finish(data.waitTime));
    }

    /// <summary>
    /// With a waitTime of 3, the player can't press the button during the first 3 seconds.
    /// </summary>
    private IEnumerator<Wait> ShowButton(float seconds)
    {
        SetButton(false);
        yield return Wait.Seconds(seconds);
        SetButton(true);
    }

    private IEnumerator<Wait> Finish(float seconds)
    {
        SetButton(false);
        yield return Wait.Seconds(seconds);
        callerCommand?.OnPopupFinish();
    }

    /// <summary>
    /// Switches the button's whole object, so it disappears instead of being greyed out.
    /// </summary>
    private void SetButton(bool active)
    {
        if (_acceptButton != null) _acceptButton.Owner.Active = active;
    }

    public readonly record struct NotificationData(
        string localizedText, Sprite? icon, float waitTime, IPopupHandler? command, StoryAlertOpenMode openMode);
}
