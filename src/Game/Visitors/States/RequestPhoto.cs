/*
 * Waits for a picture: a click opens the screenshot window, and closing the preview brings the
 * reward and a new request.
 */
namespace Fernhallow.Visitors;

/// <summary>It would like to be in a picture.</summary>
public sealed class RequestPhoto : SnuvelRequest
{
    private Listening? _preview;

    public override void ClickCharacter() => MenuController.Instance.ShowWindow(WindowIDs.SCREENSHOT_WINDOW_ID, hideOtherWindows: true);

    public override void FinishRequest() => _preview?.Dispose();

    public void OnScreenshot()
    {
        ExtraTasksController.Instance!.StartExtraTask(ExtraTaskType.Photo);
        CharacterRequest.AnimatorController?.PlayGreetingAnimation(true);
        CharacterRequest.GiveCoinsRewards(ExtraTasksController.Instance.GetCoinsForExtraTask());
        // Stops listening before the next request begins, so that closing a later preview doesn't
        // pay for this one again.
        _preview?.Dispose();
        CharacterRequest.EnableCollider(false);
        CharacterRequest.GetNewRequest();
    }

    private protected override void Enter()
    {
        CharacterRequest.EnableCollider(true);
        CharacterRequest.TellUpdate();
        // The subscription is kept so that FinishRequest can end it too, when the state is left
        // without a picture.
        _preview = CharacterRequest.Listen(() => ScreenshotPreviewUI.OnScreenshotPreviewClosed += OnScreenshot,
            () => ScreenshotPreviewUI.OnScreenshotPreviewClosed -= OnScreenshot, whileEnabled: true);
    }
}
