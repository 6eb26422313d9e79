/*
 * Sets up a small glade with six stickers and a row of buttons that try out the ways of taking a
 * picture. Three buttons go through ShareManager, for the whole screen, a rectangle and a second
 * camera; two drive PictureCameraController, which first shows a movable frame and then takes what
 * is in it. Controls builds the parts these components share and puts them on one canvas.
 */
using Fernhallow.Online;

namespace Fernhallow;

/// <summary>The developers' scene with stickers, the movable frame (keys A, W and S), and all kinds of shots.</summary>
public static class PhotoGallery
{
    public const string Name = "Photos";

    private static readonly string[] _stickers = ["camera", "heart", "leaf", "mushroom", "star", "sun"];

    public static void Register() => Scenes.Register(Name, Glade, Services, Controls, FlashEffect.Compose, ShareSheet.Compose);

    private static SceneObject Glade()
    {
        var glade = new SceneObject("Glade")
        {
            Children =
            {
                At(0, 1, new Camera { LensSize = 3, Background = Color.Hex("#9CC963") }),
                At(0, -0.5f, new SpriteRenderer { Picture = Pictures.Get("great-tree") }),
                At(-2.6f, -0.4f, new SpriteRenderer { Picture = Pictures.Get("building-tea") }),
                At(2.6f, -0.4f, new SpriteRenderer { Picture = Pictures.Get("building-mill") }),
            },
        };
        for (var i = 0; i < _stickers.Length; i++)
        {
            // The renderer is kept in a variable because the controller needs it as well as the
            // sticker's object, which At creates around it. Odd places are holographic: heart,
            // mushroom and sun.
            var shown = new SpriteRenderer { Order = 5 };
            var sticker = At(-3.4f + i * 1.35f, 3.1f, shown);
            sticker.Components.Add(new StickerPropertyController
            {
                spriteRenderers = [shown],
                materialObject = sticker,
                stickerData = new StickerData
                {
                    stickerID = _stickers[i], stickerSprite = Pictures.Get("photo-sticker-" + _stickers[i]), isHolographic = i % 2 == 1,
                },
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
        var area = Ui.Area("Area", RectLayout.Center(900, 620, 0, 60));
        // Marks the row of buttons, and is handed to the screenshot components as what to hide, so
        // the buttons don't get into the picture.
        var buttons = new Group();
        // Starts switched off so that it doesn't draw over the main camera; the screenshot
        // components and ShareManager hold it by reference.
        var second = new Camera { LensSize = 1.2f, Background = Color.Hex("#BFE3D0"), Enabled = false };
        // Makes a new component at each call, so the three kinds keep their own state, though they
        // share the area, the buttons and the second camera.
        BFDTakeScreenshotAndShare Kind() => new() { canvasToHide = [buttons], screeenShotArea = area, screenshotCamera = second };
        var share = new ShareManager { mainScreenshot = Kind(), rectTransform = Kind(), secondCameraBFD = Kind(), secondCamera = second };
        var frame = Ui.Inset(RectLayout.Center(420, 420)).Named("Frame");
        frame.Get<Image>()!.Tint = Color.White.Fade(0.35f);
        frame.Components.Add(new MovePictureCamera { extraPadding = new Vector2(20) });
        var overlay = Ui.Area("Second camera", RectLayout.Fill(), frame).Hidden();
        var camera = new PictureCameraController { mainContainer = overlay, pictureArea = frame };
        // Joined before a button can start the camera. The handler counts on Picture being set by
        // the time the event is raised.
        camera.PictureTaken += () => SocialShareState.ShareMedia("", camera.Picture!);
        var row = Ui.Row(RectLayout.Row(0, 100, 40, 40, 40), 24,
            Ui.TextButton("Whole screen", share.TakeFullScreenshoot), Ui.TextButton("Rectangle", share.TakeRectTransformScreenshoot),
            Ui.TextButton("Second camera", share.TakeSecondCameraScreenshoot),
            Ui.TextButton("Frame", camera.ShowCamera, null, UiLook.Secondary),
            Ui.TextButton("Take it", camera.TakePicture, null, UiLook.Secondary)).With(buttons);
        // The three screenshot components are fields of ShareManager and also have to be added
        // here, since a field alone doesn't make them part of the scene.
        var canvas = Ui.Canvas("Buttons", 0, area, overlay, row)
            .With(share, share.mainScreenshot, share.rectTransform, share.secondCameraBFD, camera);
        return new SceneObject("Controls") { Children = { canvas, At(2.6f, 0.2f, second) } };
    }

    /// <summary>
    /// The object is named after the part's actual type, so a camera's object is called "Camera".
    /// </summary>
    private static SceneObject At(float x, float y, Component part) => new(part.GetType().Name)
    {
        Position = new Vector2(x, y),
        Components = { part },
    };
}
