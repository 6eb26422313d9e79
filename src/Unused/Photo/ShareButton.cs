/*
 * Opens the screenshot window and hides the other windows when the button on the same object is
 * clicked.
 */
namespace Fernhallow;

/// <summary>Button that opens the window for photos.</summary>
public sealed class ShareButton : Component
{
    public void OpenPictureMode() => MenuController.Instance.ShowWindow(WindowIDs.SCREENSHOT_WINDOW_ID, hideOtherWindows: true);

    protected override void OnStarted()
    {
        // Without a button on the object, nothing is connected.
        if (Owner.Get<Button>() is { } button) button.Clicked += OpenPictureMode;
    }
}
