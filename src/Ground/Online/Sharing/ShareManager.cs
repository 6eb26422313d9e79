/*
 * Passes requests for a picture on to one of three optional takers, and hands a finished texture
 * with its text to SocialShareState.
 */
namespace Fernhallow;

/// <summary>Takes pictures of the game, and hands them with a text to whoever shall see them.</summary>
public sealed class ShareManager : Component
{
    public BFDTakeScreenshotAndShare? mainScreenshot { get; set; }
    public BFDTakeScreenshotAndShare? rectTransform { get; set; }
    public BFDTakeScreenshotAndShare? secondCameraBFD { get; set; }
    public Camera? secondCamera { get; set; }

    public void TakeFullScreenshoot() => mainScreenshot?.TakeScreenshot();

    public void TakeRectTransformScreenshoot() => rectTransform?.TakeRectScreenshot();

    public void TakeSecondCameraScreenshoot()
    {
        // Checked before the cameras are switched: without a taker the main view would go off for
        // no picture.
        if (secondCameraBFD == null) return;
        secondCamera?.Enabled = true;
        Camera.Main?.Enabled = false;
        secondCameraBFD.TakeSecondCameraScreenShot();
    }

    /// <summary>
    /// Only null leads to the default text; an empty toShare is shared as it is.
    /// </summary>
    public void ShareMediaDefaultMessage(Texture texture, int ID) =>
        ShareMediaCustomMessage(mainScreenshot?.toShare ?? RuziDudaredov.KeysFile.DefaultShareText, texture, ID);

    public void ShareMediaCustomMessage(string text, Texture texture, int ID)
    {
        Log.Info($"{this}-ShareMedia");
        SocialShareState.ShareMedia(text, texture);
        // The ID goes into the event alone and changes nothing about what is shared.
        FirebaseManager.SendEvents("ShareIntent", [("UIToShare", ID)]);
    }
}
