namespace Fernhallow;

/// <summary>The camera. While it is out, everything hides that doesn't belong into a picture.</summary>
public sealed class ScreenshotUI : MenuWindow
{
    private static readonly ResetAtRestart _reset = new(static () => _photoState = null);

    private static Subscription? _photoState;

    /// <summary>True when the mode begins, false when it ends.</summary>
    public static event Action<bool>? OnScreenshotEvent;

    public static event Action? OnScreenshotTaken;

    public required SceneObject _ButtonsContainer { get; init; }

    /// <summary>What will be on the picture. Its middle is that of the screen.</summary>
    public required SceneObject _PictureArea { get; init; }

    /// <summary>Measures how many pixels a unit of the window takes.</summary>
    public required SceneObject myCanvasRect { get; init; }

    public bool _IsFullPicture { get; private set; }

    private static ScreenControls Hud => Scenes.The<ScreenControls>()!;

    /// <summary>In whole pixels.</summary>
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
        if (!_ButtonsContainer.Active) return; // one picture at a time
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
