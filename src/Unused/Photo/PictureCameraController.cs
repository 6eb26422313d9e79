/*
 * Shows a camera view, takes a photo of the area inside pictureArea, and announces it with
 * PictureTaken. Key A shows the view, and the back key hides it. Hiding and taking photos run as
 * routines with short waits, so their effects come after the call returns. The camera status is
 * static and thus shared by all instances.
 */
namespace Fernhallow;

/// <summary>
/// Second camera for photos, with a frame that can be moved and resized. It belongs to a developers' scene, and is controlled with keys.
/// </summary>
public sealed class PictureCameraController : Component
{
    private static readonly ResetAtRestart _reset = new(static () => cachedCameraStatus = false);

    private static bool cachedCameraStatus;

    private bool _isHiding;

    public required SceneObject mainContainer { get; init; }
    public required SceneObject pictureArea { get; init; }

    /// <summary>
    /// Setting this changes only the flag. ShowCamera and HideCamera also switch the container.
    /// </summary>
    public bool cameraStatus
    {
        get => cachedCameraStatus;
        set
        {
            if (cachedCameraStatus == value) return;
            Log.Info($"Camera Status Changed to {value}");
            cachedCameraStatus = value;
        }
    }

    /// <summary>The last photo.</summary>
    public Texture? Picture { get; private set; }

    public event Action? PictureTaken;

    public void SetCameraStatus(bool value) => cameraStatus = value;

    public void ShowCamera()
    {
        Log.Info("ShowCamera");
        cameraStatus = true;
        mainContainer.Active = true;
    }

    public void HideCamera()
    {
        // Hiding takes 0.1 seconds, and further calls in that time must not start a second
        // routine.
        if (!_isHiding) Run(Hide());
    }

    public void TakePicture() => Run(Take());

    protected override void OnEnabled() => Keys.AddBackHandler(BackKeyHandler.Priority, OnBack);

    protected override void OnDisabled() => Keys.RemoveBackHandler(OnBack);

    protected override void OnFrame()
    {
        if (Keys.WentDown(Key.A)) ShowCamera();
    }

    protected override void OnDestroyed() => Picture?.Release();

    private bool OnBack()
    {
        // While the camera is off, the key press is reported as not handled.
        if (!cameraStatus) return false;
        HideCamera();
        return true;
    }

    private IEnumerator<Wait> Hide()
    {
        _isHiding = true;
        yield return Wait.Seconds(0.1f);
        mainContainer.Active = false;
        (cameraStatus, _isHiding) = (false, false);
    }

    private IEnumerator<Wait> Take()
    {
        yield return Wait.Seconds(0.15f);
        var frame = pictureArea.Transform;
        // The area is measured before the container is hidden, and the container is hidden before
        // the capture, to keep it out of the photo.
        var area = new RectF(frame.ToScreen(frame.Bounds.Min), frame.ToScreen(frame.Bounds.Max));
        mainContainer.Active = false;
        yield return Wait.For(FrameCapture.ReadWorld(area, taken =>
        {
            // The previous photo is released here, so listeners must not use it once a new one has
            // been taken.
            Picture?.Release();
            Picture = taken;
        }));
        cameraStatus = false;
        PictureTaken.Raise();
    }
}
