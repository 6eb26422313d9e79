/*
 * Registers a scene in which several ways of taking pictures can be tried on a small glade. Glade
 * supplies the scenery and the stickers, Services the components that take and share pictures, and
 * Controls the buttons and their connections. ShareManager holds three screenshot components that
 * share one area, one second camera and one group of buttons. The frame works apart from them: the
 * picture taken with it goes to SocialShareState.
 */
namespace Fernhallow;

/// <summary>
/// Developers' scene for photos, with stickers and all kinds of screenshots. The keys A, W and S move a frame. The keys Space and P take a
/// screenshot, and show it on a wall.
/// </summary>
public static class PhotoGallery
{
    public const string Name = "Photos";

    public static void Register() => Scenes.Register(Name, Glade, Services, Controls, FlashEffect.Compose, ShareSheet.Compose);

    private static SceneObject Glade()
    {
        var glade = new SceneObject("Glade")
        {
            Children =
            {
                At(0, 1, new Camera { OrthographicSize = 3, Background = Ground.Green }),
                At(0, -0.5f, new SpriteRenderer { Sprite = Sprites.Get("great-tree") }),
                At(-2.6f, -0.4f, new SpriteRenderer { Sprite = Sprites.Get("building-tea") }),
                At(2.6f, -0.4f, new SpriteRenderer { Sprite = Sprites.Get("building-mill") }),
            },
        };
        foreach (var (i, data) in StickerTray.All.Index())
        {
            var shown = new SpriteRenderer { Order = 5 };
            // Places the stickers in a row, 1.35 apart: the first at x = -3.4, the second at
            // -2.05, the third at -0.7.
            var sticker = At(-3.4f + i * 1.35f, 3.1f, shown);
            // Added afterwards, because the controller refers to the sticker object itself.
            sticker.Components.Add(new StickerPropertyController
            {
                spriteRenderers = [shown],
                materialObject = sticker,
                stickerData = data,
            });
            glade.Children.Add(sticker);
        }
        return glade;
    }

    private static SceneObject Services() => new("Services")
    {
        Components = { new ScreenTaker(), new SocialShareActions(), new FirebaseManager() },
    };

    private static SceneObject Controls()
    {
        // The same image is given to ScreenTakerExample and hung on the wall, so a picture written
        // to it shows up there.
        var last = new RenderTextureImage { TakesTouches = false };
        var area = Ui.Container("Area", RectLayout.Center(900, 620, 0, 60)).With(new ScreenTakerExample { Material = last });
        var wall = new SceneObject("Wall") { Rect = RectLayout.At(0, 0, 320, 220, 30, 170), Components = { last } };
        var buttons = new Group();
        var second = new Camera { OrthographicSize = 1.2f, Background = Color.Hex("#BFE3D0"), Enabled = false };
        // Makes a new component at each call, because the three that ShareManager refers to are
        // attached to the canvas separately.
        BFDTakeScreenshotAndShare Kind() => new() { canvasToHide = [buttons], screeenShotArea = area, screenshotCamera = second };
        var share = new ShareManager { mainScreenshot = Kind(), rectTransform = Kind(), secondCameraBFD = Kind(), secondCamera = second };
        var frame = Ui.Inset(RectLayout.Center(420, 420)).Named("Frame");
        frame.Get<Image>()!.Tint = Color.White.Fade(0.35f);
        frame.Components.Add(new MovePictureCamera { extraPadding = new Vector2(20) });
        var overlay = Ui.Container("Second camera", RectLayout.Fill(), frame).Hidden();
        var camera = new PictureCameraController { mainContainer = overlay, pictureArea = frame };
        // Picture is read only inside the handler, because there is nothing to share until the
        // event reports a picture.
        camera.PictureTaken += () => SocialShareState.ShareMedia("", camera.Picture!);
        var row = Ui.Row(RectLayout.Row(0, 100, 40, 40, 40), 24,
            Ui.TextButton("Whole screen", share.TakeFullScreenshoot), Ui.TextButton("Rectangle", share.TakeRectTransformScreenshoot),
            Ui.TextButton("Second camera", share.TakeSecondCameraScreenshoot),
            Ui.TextButton("Frame", camera.ShowCamera, null, ButtonStyle.Secondary),
            Ui.TextButton("Take it", camera.TakePicture, null, ButtonStyle.Secondary)).With(buttons);
        var canvas = Ui.Canvas("Buttons", 0, area, wall, overlay, row)
            .With(share, share.mainScreenshot, share.rectTransform, share.secondCameraBFD, camera);
        // The second camera stands in front of the mill, which is also at x = 2.6. Its size of
        // 1.2, against 3 for the main camera, gives a closer view.
        return new SceneObject("Controls") { Children = { canvas, At(2.6f, 0.2f, second) } };
    }

    private static SceneObject At(float x, float y, Component part) => new(part.GetType().Name)
    {
        Position = new Vector2(x, y),
        Components = { part },
    };
}
