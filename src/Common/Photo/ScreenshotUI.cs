namespace Fernhallow;

/// <summary>The window of the photo mode. While it is open, everything that doesn't belong in a photo is hidden.</summary>
public sealed class ScreenshotUI : MenuWindow
{
    private static readonly ResetAtRestart _reset = new(static () => _photoState = null);

    private static Subscription? _photoState;

    /// <summary>Raised with true when the photo mode begins, and with false when it ends.</summary>
    public static event Action<bool>? OnScreenshotEvent;

    public static event Action? OnScreenshotTaken;

    public required SceneObject _ButtonsContainer { get; init; }

    /// <summary>The frame around the part of the screen that will be in the photo. Its centre is that of the screen.</summary>
    public required SceneObject _PictureArea { get; init; }

    /// <summary>An object as large as the window. It is used to convert units of the window into pixels.</summary>
    public required SceneObject myCanvasRect { get; init; }

    public bool _IsFullPicture { get; private set; }

    private static ScreenControls Hud => Scenes.The<ScreenControls>()!;

    /// <summary>The frame on the screen, in whole pixels.</summary>
    private RectF FrameInPixels
    {
        get
        {
            var scale = Screen.Width / myCanvasRect.Transform.Bounds.Width;
            var frame = _PictureArea.Transform.Bounds.Size * scale;
            var size = new Vector2(MathF.Truncate(frame.X), MathF.Truncate(frame.Y));
            var corner = (Screen.Size - size) / 2;
            return new RectF(corner, corner + size);
        }
    }

    public override void Show(float animationTime, UITransitionType animationType, float showDelay, Action? OnComplete = null)
    {
        base.Show(animationTime, animationType, showDelay, OnComplete);
        Hud.EnableInGameUI(false, 0, 0);
        SetPhotoMode(true);
        ShowFrame(true);
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        base.Hide(animationTime, animationType, OnComplete);
        SetPhotoMode(false);
        Hud.EnableInGameUI(true, 1, 0);
    }

    public void TakeFrameScreenshot() => TakePhoto(isFull: false);

    public void TakeFullScreenshot() => TakePhoto(isFull: true);

    internal static void SetPhotoMode(bool isActive)
    {
        _photoState?.Dispose();
        _photoState = isActive ? GameStates.Enter(GameState.Photo, MenuController.Instance) : null;
        OnScreenshotEvent.Raise(isActive);
    }

    private void ShowFrame(bool show) => (_ButtonsContainer.Active, _PictureArea.Active) = (show, show);

    private void TakePhoto(bool isFull)
    {
        if (!_ButtonsContainer.Active) return; // prevents a second photo while one is being taken
        _IsFullPicture = isFull;
        Run(Capture());
    }

    private IEnumerator<Wait> Capture()
    {
        var area = _IsFullPicture ? new RectF(Vector2.Zero, Screen.Size) : FrameInPixels;
        Hud.EnableInGameUI(false, 0, 0);
        ShowFrame(false);
        Texture? picture = null;
        yield return Wait.For(FrameCapture.ReadWorld(area, taken => picture = taken));
        FlashEffect.instance?.MakeFlash();
        yield return Wait.EndOfFrame;
        Hud.EnableInGameUI(true, 1, 0);
        var preview = MenuController.Instance.ShowWindow(WindowIDs.SHARE_PREVIEW_WINDOW_ID, hideOtherWindows: true) as ScreenshotPreviewUI;
        OnScreenshotTaken.Raise();
        preview?.SetPreviewImage(picture!);
    }
}
