/*
 * Composes the scene objects of the photo mode and connects them to a ScreenshotUI. The frame is
 * built first, because the sticker tray adds its stickers to it and the spotlight targets it.
 * Frame and buttons are siblings, so ScreenshotUI can switch both off during a capture without
 * touching the shade.
 */
namespace Fernhallow;

/// <summary>
/// Builds the window of the photo mode: a frame in the middle of the screen, and the shutter button beside it. The player can still move
/// the village behind the frame.
/// </summary>
internal static class ScreenshotWindow
{
    /// <summary>
    /// Opposite margins have to be equal, because ScreenshotUI takes only the size of the frame and
    /// centres the photo on the screen. With 330 on the left and 300 on the right, the photo would
    /// be 15 units beside the frame.
    /// </summary>
    private static readonly Margins _frameMargins = new(330, 140, 330, 140);

    internal static SceneObject Compose()
    {
        var frame = Ui.Container("Frame", FrameRect(), [.. Corners()]);
        var shutter = new SceneObject("Shutter")
        {
            Rect = RectLayout.At(1, 0.5f, 168, 176, -80, 0),
            Components =
            {
                new Image { Sprite = Sprites.Get("photo-shutter"), IsRound = true },
                new Button { PressedSprite = Sprites.Get("photo-shutter-pressed"), IsQuiet = true },
            },
        };
        var everything = Ui.RoundButton("icon-photo", Ui.Key("Photo_Everything"), null, RectLayout.At(1, 0, 128, 136, -100, 120));
        var close = Ui.CloseButton(Ui.GoBack).At(RectLayout.At(1, 1, 80, 87, -124, -60));
        var buttons = Ui.Container("Buttons", RectLayout.Fill(),
            Ui.Heading(Ui.Key("Photo_Title"), RectLayout.At(0.5f, 1, 900, 70, 0, -46), 46), shutter, everything, close,
            StickerTray.Compose(frame));
        var dusk = new Group();
        var shade = new SceneObject("Shade")
        {
            Rect = RectLayout.Fill(),
            Components = { new Spotlight { Target = frame, Margin = 0, TakesTouches = false }, dusk },
        };
        var panel = Ui.Container("Panel", RectLayout.Fill(), frame, buttons);
        var composed = Ui.Container("Camera", RectLayout.Fill(), shade, panel).With(new Group());
        var window = new ScreenshotUI { _ButtonsContainer = buttons, _PictureArea = frame, myCanvasRect = composed };
        shutter.Button().Clicked += window.TakeFrameScreenshot;
        everything.Button().Clicked += window.TakeFullScreenshot;
        return Ui.WindowCanvas(window, WindowIDs.SCREENSHOT_WINDOW_ID, composed);
    }

    private static RectLayout FrameRect() =>
    RectLayout.Fill(_frameMargins.Left, _frameMargins.Top, _frameMargins.Right, _frameMargins.Bottom);

    private static IEnumerable<SceneObject> Corners()
    {
        for (var turn = 0; turn < 4; turn++)
        {
            // Turns 0 to 3 give the anchors (0, 1), (1, 1), (1, 0) and (0, 0), and the offset of
            // 34 points inwards from each. Turn 2, for example, sits at (1, 0) with the offset
            // (-34, 34), turned by -180.
            var (x, y) = (turn is 1 or 2 ? 1 : 0, turn is 2 or 3 ? 0 : 1);
            var corner = new RectLayout(new Vector2(x, y), new Vector2(x, y), RectLayout.Middle,
                new Vector2(x == 0 ? 34 : -34, y == 0 ? 34 : -34), new Vector2(96));
            yield return Ui.Image("photo-corner", corner).Turned(-90 * turn);
        }
    }
}
