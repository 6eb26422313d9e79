/*
 * Keeps the photo that was just taken on show and lets the player save, open or share it. Compose
 * builds the window and connects its buttons. ScreenshotUI then shows the window and passes the
 * photo to SetPreviewImage; until that has happened, saving and sharing do nothing. From then on
 * the window owns the texture, and _savedFile decides whether the save button or the folder button
 * is visible.
 */
namespace Fernhallow;

/// <summary>The window with the photo that was just taken. The player can save or share it.</summary>
public sealed class ScreenshotPreviewUI : MenuWindow
{
    /// <summary>The text that is shared with every photo.</summary>
    internal static string ShareText => Localization.Get("Share_Words");

    private string? _savedFile;

    /// <summary>Raised when the player has closed the window or shared the photo.</summary>
    public static event Action? OnScreenshotPreviewClosed;

    public required PhotoPrint _PreviewImage { get; init; }
    public required SceneObject SaveButton { get; init; }

    /// <summary>Replaces <see cref="SaveButton"/> when the photo has been saved.</summary>
    public required SceneObject FolderButton { get; init; }

    public Texture? _ScreenshotSprite { get; private set; }

    public void SetPreviewImage(Texture picture)
    {
        // Frees the previous photo before its reference is lost; OnDestroyed frees the last one.
        // The caller must pass a new texture, because the one already held would be released and
        // then shown.
        _ScreenshotSprite?.Release();
        _ScreenshotSprite = picture;
        _PreviewImage.Show(picture);
        _PreviewImage.Caption.Text = Localization.Get("Photo_Album");
        // A new photo has no file yet, so the save button comes back even if the previous photo
        // was saved.
        ShowSaved(null);
    }

    public void ShareScreenshot()
    {
        if (_ScreenshotSprite == null) return;
        // Without a share service nothing is sent, but the window still goes back and the event is
        // raised.
        Zelt.Share?.ShareMediaCustomMessage(ShareText, _ScreenshotSprite, -1);
        MenuController.Instance.GoBack();
        Close();
    }

    public void SaveScreenshot()
    {
        if (_ScreenshotSprite == null) return;
        var file = PhotoAlbum.Save(_ScreenshotSprite);
        // A null file means that nothing was saved: no sound is played, the caption describes that
        // result, and the save button stays so that the player can try again.
        if (file != null) Zelt.AudioManager?.PlaySoundOneShotByName("Picture_SFX_One Shoot");
        _PreviewImage.Caption.Text = PhotoAlbum.DescribeResult(file);
        ShowSaved(file);
    }

    public void OpenFolder()
    {
        if (_savedFile != null) PhotoAlbum.Open(_savedFile);
    }

    public override void Hide(float animationTime, UITransitionType animationType, Action? OnComplete = null)
    {
        base.Hide(animationTime, animationType, OnComplete);
        Close();
    }

    internal static void Close() => OnScreenshotPreviewClosed.Raise();

    internal static SceneObject Compose()
    {
        var print = PhotoPrint.Compose(new Vector2(980, 640), RectLayout.Center(980, 640, 0, 70));
        var keep = Ui.PriceButton("icon-heart", Ui.Key("Photo_Keep"), null, RectLayout.Center(330, 92), ButtonStyle.Secondary);
        var folder = Ui.TextButton(Ui.Key("Share_Folder"), null, RectLayout.Center(330, 92), ButtonStyle.Secondary);
        var share = Ui.PriceButton("icon-share", Ui.Key("Photo_Share"), null, RectLayout.Center(330, 92));
        var close = Ui.IconButton("icon-close", Ui.GoBack, RectLayout.Center(80, 87));
        var window = new ScreenshotPreviewUI
        {
            HoldsUnsavedWork = true,
            _PreviewImage = print.Get<PhotoPrint>()!, SaveButton = keep,
            FolderButton = folder.Hidden()
        };
        keep.Button().Clicked += window.SaveScreenshot;
        folder.Button().Clicked += window.OpenFolder;
        share.Button().Clicked += window.ShareScreenshot;
        return Ui.WindowCanvas(window, WindowIDs.SHARE_PREVIEW_WINDOW_ID, Ui.Container("Window", RectLayout.Fill(), Ui.Backdrop(),
            Ui.Container("Panel", RectLayout.Fill(), print,
                Ui.Row(RectLayout.At(0.5f, 0, 1000, 100, 0, 64), 34, keep, folder, share, close))).With(new Group()))
            .With(new CanvasResolution());
    }

    protected override void OnDestroyed()
    {
        _ScreenshotSprite?.Release();
        base.OnDestroyed();
    }

    private void ShowSaved(string? file)
    {
        _savedFile = file;
        (SaveButton.Active, FolderButton.Active) = (file == null, file != null);
    }
}
