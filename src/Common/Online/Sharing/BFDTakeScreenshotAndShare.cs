/*
 * Runs each capture as a coroutine and hands the picture to SocialShareState with a randomly
 * picked message. Screen and rectangle pictures go through ScreenTaker, which calls back at the
 * end of a frame; after the flash, the hidden UI returns and the sheet opens. The second camera
 * instead draws into a render texture, and the main camera is enabled again afterwards. Pictures
 * are released right after sharing, which works because ShareMedia uses copies.
 */
namespace Fernhallow;

/// <summary>
/// Takes one kind of picture, and opens the window for sharing it. Objects that don't belong in the picture are hidden meanwhile.
/// </summary>
public sealed class BFDTakeScreenshotAndShare : Component
{
    private static readonly string[] _messages =
        ["Share_Screen_1", "Share_Screen_2", "Share_Screen_3", "Share_Screen_4", "Share_Screen_5"];

    private Camera? mainCamera;
    private RenderTexture? renderTexture;

    public IReadOnlyList<SceneObject?> goToHide { get; init; } = [];
    public IReadOnlyList<SceneObject?> goToShow { get; init; } = [];
    public IReadOnlyList<Group?> canvasToHide { get; init; } = [];
    public SceneObject? screeenShotArea { get; init; }
    public string toShare { get; init; } = RuziDudaredov.KeysFile.DefaultShareText;
    public Group? toDisableAtEnd { get; init; }
    public Camera? screenshotCamera { get; init; }

    /// <summary>Texts for shared pictures, in the current language.</summary>
    public static IReadOnlyList<string> messagesScreen => [.. _messages.Select(static key => Localization.Get(key))];

    public void TakeScreenshot()
    {
        Prepare(isTaking: true);
        ScreenTaker.instance?.CaptureScreen(ImageTaken);
    }

    public void TakeRectScreenshot()
    {
        if (screeenShotArea == null) return;
        Prepare(isTaking: true);
        ScreenTaker.instance?.CaptureRect(screeenShotArea, ImageTaken);
    }

    public void TakeSecondCameraScreenShot()
    {
        if (screenshotCamera is not { } camera) return;
        Log.Info($"{this}-TakeSecondCameraScreenShot");
        camera.Owner.Active = true;
        renderTexture = new RenderTexture(Screen.Width, Screen.Height);
        camera.Target = renderTexture;
        // Stored before ShareManager disables the main camera, so that TakeThrough can enable the
        // same one again.
        mainCamera = Camera.Main;
        Run(TakeThrough(camera));
    }

    private void ImageTaken(Texture picture)
    {
        Log.Info($"{this}-ImageTaken");
        Run(Share(picture));
    }

    private IEnumerator<Wait> Share(Texture picture)
    {
        yield return Flash();
        // Comes before sharing: if the picture can't be copied, the sheet answers at once and
        // toDisableAtEnd is hidden, which a later Prepare could undo.
        Prepare(isTaking: false);
        SocialShareState.ShareMedia(Message(), picture, toDisableAtEnd);
        picture.Release();
    }

    private IEnumerator<Wait> TakeThrough(Camera camera)
    {
        yield return Flash();
        // The camera needs a finished frame to draw into the texture before it is shared.
        yield return Wait.EndOfFrame;
        if (renderTexture is { } target)
        {
            SocialShareState.ShareMedia(Message(), target);
            // Detached first, so that the camera doesn't keep a released texture as its target.
            camera.Target = null;
            target.Release();
            renderTexture = null;
        }
        camera.Enabled = false;
        mainCamera?.Enabled = true;
    }

    private Wait Flash() => FlashEffect.instance is { } flash ? Wait.For(flash.Run(flash.MakeFlashCo())) : Wait.Frame;

    private string Message() => $"{Dice.Pick(messagesScreen)} {toShare}";

    /// <summary>
    /// Sets fixed states and doesn't remember earlier ones: after a picture, objects in goToHide
    /// are active, those in goToShow are inactive and groups have opacity 1, whatever they were
    /// before. Null entries are skipped.
    /// </summary>
    private void Prepare(bool isTaking)
    {
        foreach (var sceneObject in goToHide) sceneObject?.Active = !isTaking;
        foreach (var sceneObject in goToShow) sceneObject?.Active = isTaking;
        foreach (var group in canvasToHide)
        {
            group?.Opacity = isTaking ? 0 : 1;
            group?.Interactable = !isTaking;
        }
    }
}
