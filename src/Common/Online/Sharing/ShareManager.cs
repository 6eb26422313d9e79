/*
 * Forwards each kind of picture to its own BFDTakeScreenshotAndShare, and can also share a
 * finished texture directly. OnCreated builds the parts that are still null and keeps those
 * assigned earlier. For the village picture, control passes from the main camera to the second one
 * here, and the screenshot component switches back when the picture is done.
 */
namespace Fernhallow;

/// <summary>
/// Takes pictures of the game and shares them with a text. There are three kinds of pictures: the whole screen, the middle of the screen,
/// and the village without the UI. Each can be replaced by setting its property.
/// </summary>
public sealed class ShareManager : Component
{
    private bool _usesPlayerView;

    public BFDTakeScreenshotAndShare? mainScreenshot { get; set; }
    public BFDTakeScreenshotAndShare? rectTransform { get; set; }
    public BFDTakeScreenshotAndShare? secondCameraBFD { get; set; }
    public Camera? secondCamera { get; set; }

    public void TakeFullScreenshoot() => mainScreenshot?.TakeScreenshot();

    public void TakeRectTransformScreenshoot() => rectTransform?.TakeRectScreenshot();

    public void TakeSecondCameraScreenshoot()
    {
        if (secondCameraBFD == null || secondCamera == null || Camera.Main is not { } main) return;
        // The second camera made in OnCreated has no view of its own, so position, zoom and
        // background are copied from the main camera for each picture.
        if (_usesPlayerView)
        {
            secondCamera.Owner.Transform.WorldPosition = main.Owner.Transform.WorldPosition;
            (secondCamera.OrthographicSize, secondCamera.Background) = (main.OrthographicSize, main.Background);
        }
        secondCamera.Enabled = true;
        secondCameraBFD.TakeSecondCameraScreenShot();
        // Comes last, because TakeSecondCameraScreenShot has to store Camera.Main while it is
        // still enabled.
        main.Enabled = false;
    }

    public void ShareMediaDefaultMessage(Texture texture, int ID) =>
        ShareMediaCustomMessage(mainScreenshot?.toShare ?? RuziDudaredov.KeysFile.DefaultShareText, texture, ID);

    /// <summary>
    /// The event is sent without waiting for the player's answer, so it also counts pictures that
    /// are then cancelled.
    /// </summary>
    public void ShareMediaCustomMessage(string text, Texture texture, int ID)
    {
        Log.Info($"{this}-ShareMedia");
        SocialShareState.ShareMedia(text, texture);
        FirebaseManager.SendEvents("ShareIntent", [("UIToShare", ID)]);
    }

    protected override void OnCreated()
    {
        // Read before the next line fills secondCamera; after that, the test would give false even
        // for a camera made here.
        _usesPlayerView = secondCamera == null;
        if (_usesPlayerView) Hold("Second camera", secondCamera = new Camera { Enabled = false });
        var middle = Ui.Container("Middle", RectLayout.Center(1000, 1000));
        if (rectTransform == null) Owner.Children.Add(Ui.Canvas("Picture", 0, middle));
        if (mainScreenshot == null) Hold("Whole screen", mainScreenshot = new());
        if (rectTransform == null) Hold("Rectangle", rectTransform = new() { screeenShotArea = middle });
        if (secondCameraBFD == null) Hold("Village alone", secondCameraBFD = new() { screenshotCamera = secondCamera });

        void Hold(string name, Component part) => Owner.Children.Add(new SceneObject(name) { Components = { part } });
    }
}
