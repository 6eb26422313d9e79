/*
 * Checks what cameras show by building small scenes in a headless game and comparing converted
 * coordinates, pixels of screenshots or the number of times a renderer was drawn. Screen and pixel
 * positions count from the bottom left, so the expected numbers follow from the window size, the
 * camera size and the place of an object. A test spawns its scene, changes the camera or an
 * object, and then steps the game or takes a screenshot before it looks again. Where a change must
 * take effect at once, there is no step between the change and the check.
 */
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public class CameraTests
{
    /// <summary>Backgrounds of a window, and whether they hide the whole world.</summary>
    public static TheoryData<string, bool, Component[], Component[]> Backgrounds => new()
    {
        { "plain", true, [], [new Image { ReplacesWorld = true }] },
        { "cover of a scene that loads", false, [], [new Image()] },
        { "half transparent", false, [], [new Image { ReplacesWorld = true, Opacity = 0.5f }] },
        { "sprite with gaps", false, [], [new Image { ReplacesWorld = true, Sprite = TestSprites.Half }] },
        { "partly filled", false, [], [new Image { ReplacesWorld = true, FillAmount = 0.9f }] },
        { "window that fades in", false, [new Group { Opacity = 0.9f }], [new Image { ReplacesWorld = true }] },
        { "round mask", false, [new Mask { Radius = 50 }], [new Image { ReplacesWorld = true }] },
        { "hidden canvas", false, [new Canvas { Enabled = false }], [new Image { ReplacesWorld = true }] },
    };

    /// <summary>
    /// The background lies in a window, and the window lies in a canvas. So a row can spoil the
    /// cover on either level: with the components of the background itself, or with those of the
    /// window around it.
    /// </summary>
    [Theory]
    [MemberData(nameof(Backgrounds))]
    public void The_world_is_rarely_drawn_while_a_background_hides_it(
        string name, bool hidesWorld, Component[] windowComponents, Component[] components)
    {
        using var game = new HeadlessGame(width: 160, height: 120);
        // The counter is the only renderer of the world, so its number tells in how many frames
        // the world was drawn.
        var world = new DrawCounter();
        game.Spawn(TestSprites.PixelCamera(160, 120));
        game.Spawn(new SceneObject("World") { Components = { world } });
        var background = new SceneObject(name) { Rect = RectLayout.Fill() };
        foreach (var component in components) background.Components.Add(component);
        var window = new SceneObject("Window") { Rect = RectLayout.Fill(), Children = { background } };
        foreach (var component in windowComponents) window.Components.Add(component);
        game.Spawn(new SceneObject("Canvas") { Components = { new Canvas() }, Children = { window } });
        game.Step();

        // A hidden world must be drawn 1 to 4 times in 100 frames, so zero would fail too. A
        // visible one must be drawn exactly 100 times, because both ends of the range are then
        // 100.
        Assert.InRange(CountDraws(100), hidesWorld ? 1 : 100, hidesWorld ? 4 : 100); // a few frames keep the sprites in memory
        // The margin uncovers a strip of the world, so the saving has to end with the next frame,
        // even for rows that hid the world before.
        background.Rect = RectLayout.Fill(1);
        Assert.Equal(10, CountDraws(10)); // the world is visible beside the background

        // Returns only the draws of these frames, because the counter keeps running through the
        // whole test.
        int CountDraws(int frames)
        {
            var before = world.Draws;
            for (var i = 0; i < frames; i++) game.TakeScreenshot().Dispose();
            return world.Draws - before;
        }
    }

    [Fact]
    public void Positions_can_be_converted_from_the_world_to_the_screen_and_back()
    {
        using var game = new HeadlessGame(width: 800, height: 400);
        // The viewport is the right half of the window, 400 x 400 pixels from x = 400. A size of 2
        // is half the height of the view, so 4 units fill 400 pixels and a unit has 100 pixels.
        var camera = new Camera { OrthographicSize = 2, Viewport = new RectF(new Vector2(0.5f, 0), Vector2.One) };
        game.Spawn(new SceneObject("Camera") { Position = new Vector2(10, 20), Components = { camera } });

        // The camera's own position is the centre of its viewport: 400 + 200 = 600 and 200. The
        // point (11, 19) lies one unit to the right and one below, which gives (700, 100), or 300
        // / 400 and 100 / 400 within the viewport.
        Assert.Equal(new Vector2(600, 200), camera.ToScreen(new Vector2(10, 20)));
        Assert.Equal(new Vector2(11, 19), camera.ToWorld(new Vector2(700, 100)));
        Assert.Equal(new Vector2(0.75f, 0.25f), camera.ToViewport(new Vector2(11, 19)));
        Assert.Equal(new Vector2(11, 19), camera.ViewportToWorld(new Vector2(0.75f, 0.25f)));
        Assert.Equal(new RectF(new Vector2(8, 18), new Vector2(12, 22)), camera.View);
    }

    [Fact]
    public void The_camera_stays_within_the_bounds_but_the_rig_keeps_its_position()
    {
        using var game = new HeadlessGame(width: 200, height: 100);
        var camera = new Camera();
        // The window is twice as wide as high, so a size of 1 shows 2 units to each side of the
        // centre. The camera can therefore go no further right than 10 - 2 = 8, while its height
        // of 1 is within the limits.
        var rig = new CameraRig { OrthographicSize = 1, Bounds = new RectF(new Vector2(-10, -5), new Vector2(10, 5)) };
        game.Spawn(new SceneObject("Camera") { Components = { camera } });
        game.Spawn(new SceneObject("Rig") { Components = { rig } });

        rig.Position = new Vector2(50, 1);
        Assert.Equal((new Vector2(50, 1), new Vector2(8, 1)), (rig.Position, camera.Owner.Position));

        // Zooming out has to push the camera back at once, without a step: the view now reaches 3
        // * 2 = 6 units to the side, and 10 - 6 = 4.
        rig.OrthographicSize = 3;
        Assert.Equal(new Vector2(4, 1), camera.Owner.Position);
        // The view is now 80 x 40 units and no longer fits into the bounds of 20 x 10, so the
        // camera is centred on them.
        rig.OrthographicSize = 20;
        Assert.Equal(Vector2.Zero, camera.Owner.Position);

        rig.UsesBounds = false;
        rig.Owner.Transform.Position = new Vector2(30, 0); // like a tween, this moves the object directly instead of the rig
        // The setters of the rig move the camera immediately, but a change of the transform
        // bypasses them and reaches the camera with the next step.
        game.Step();
        Assert.Equal(new Vector2(30, 0), camera.Owner.Position);
    }

    [Fact]
    public void With_perspective_distant_objects_are_small_and_close_to_the_centre()
    {
        using var game = new HeadlessGame(width: 80, height: 80);
        var camera = new Camera { FieldOfView = 90, Background = Color.Black };
        var cameraObject = new SceneObject("Camera") { Components = { camera } };
        cameraObject.Transform.Depth = -10;
        game.Spawn(cameraObject);
        var sign = game.Spawn(TestSprites.Sprite("sign", TestSprites.White, new Vector2(4, 0)));
        game.Step();

        // At a distance of 10, half of the view is 10 units high. So a unit has 4 pixels.
        using var near = game.TakeScreenshot();
        // The sign is one unit wide and starts at x = 4, so it covers the pixels from 40 + 4 * 4 =
        // 56 to 60. The checks at 54 and 62 would notice a wrong scale.
        Assert.Equal((SKColors.Black, SKColors.White, SKColors.Black), (near.At(54, 42), near.At(58, 42), near.At(62, 42)));
        Assert.Equal(4.5f, camera.ToWorld(new Vector2(58, 42), 10).X);

        // The distance is now 20 and a unit has 2 pixels, so the sign moves to the pixels 48 to 50
        // and leaves its old place black.
        sign.Transform.Depth = 10;
        using var far = game.TakeScreenshot();
        Assert.Equal((SKColors.White, SKColors.Black), (far.At(49, 41), far.At(58, 42)));

        // The sign is now at the same depth as the camera. At a distance of 0 there is no finite
        // size for it, so it must not be drawn.
        sign.Transform.Depth = -10;
        using var behind = game.TakeScreenshot();
        Assert.Equal(SKColors.Black, behind.At(41, 41));
    }

    [Fact]
    public void A_render_texture_keeps_its_last_image_when_its_camera_is_inactive()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        var texture = new RenderTexture(16, 16);
        var camera = TestSprites.PixelCamera(16, 16);
        camera.Get<Camera>()!.Target = texture;
        var actor = TestSprites.Sprite("actor", TestSprites.Quarters, new Vector2(1, 0));
        game.Spawn(camera);
        game.Spawn(actor);
        // There is no image before the first drawn frame, and a camera that draws into a texture
        // doesn't count as the main camera.
        Assert.Null(texture.Image);
        Assert.Null(Camera.Main);

        game.TakeScreenshot().Dispose();
        Assert.Equal((SKColors.Black, SKColors.Blue), (texture.Image!.At(2, 2), texture.Image!.At(10, 2)));

        camera.Active = false;
        // With the actor gone, a camera that still drew would leave black here. The blue pixel can
        // only come from the old image.
        actor.Destroy();
        game.Step();
        game.TakeScreenshot().Dispose();
        Assert.Equal(SKColors.Blue, texture.Image!.At(10, 2));
    }

    [Fact]
    public void New_render_textures_are_drawn_one_per_frame_or_all_at_once_for_a_screenshot()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        try
        {
            // The switch is static and decides how new textures are spread over frames, so it is
            // reset in the finally block even when an assertion fails.
            AtlasPage.EvictionEnabled = true;
            Assert.Equal([1, 2, 3], CountDrawnTextures(3));
            AtlasPage.EvictionEnabled = false;
            Assert.Equal([3, 3, 3], CountDrawnTextures(3));
        }
        finally
        {
            AtlasPage.EvictionEnabled = false;
        }

        int[] CountDrawnTextures(int count)
        {
            // The array is needed because a lazy query would create new textures on each pass, and
            // the cameras would draw into others than those counted.
            var textures = Enumerable.Range(0, count).Select(static _ => new RenderTexture(16, 16)).ToArray();
            foreach (var texture in textures)
            {
                var camera = TestSprites.PixelCamera(16, 16);
                camera.Get<Camera>()!.Target = texture;
                game.Spawn(camera);
            }
            // Takes one screenshot per texture and notes how many textures have an image by then,
            // for example 1, 2, 3 when one is drawn per frame.
            return [.. textures.Select(_ =>
            {
                game.TakeScreenshot().Dispose();
                return textures.Count(static s => s.Image != null);
            })];
        }
    }

    [Fact]
    public void A_rotated_camera_shows_the_world_rotated_in_the_opposite_direction()
    {
        using var game = new HeadlessGame(width: 40, height: 20);
        // A pixel is one unit here. Without the rotation, the view would end 10 units above the
        // centre.
        var camera = new Camera { OrthographicSize = 10, Background = Color.Black };
        game.Spawn(new SceneObject("Camera") { Components = { camera } }).Transform.Angle = 90;
        // only visible because the wide side of the camera now points up
        game.Spawn(TestSprites.Sprite("sign", TestSprites.White, new Vector2(0, 15)));
        game.Step();

        var onScreen = camera.ToScreen(new Vector2(0, 15));
        // The camera's right side points up in the world, so 15 units up become 20 + 15 = 35 on
        // the screen. A rotation in the wrong direction would put the sign at pixel 4, which must
        // be black.
        Assert.Equal(new Vector2(35, 10), onScreen);
        Assert.Equal(0, Vector2.Distance(new Vector2(0, 15), camera.ToWorld(onScreen)), 0.001f);
        using var screenshot = game.TakeScreenshot();
        Assert.Equal((SKColors.White, SKColors.Black), (screenshot.At(35, 9), screenshot.At(4, 9)));
    }

    /// <summary>
    /// Draws nothing and only counts the calls, so it can't change the picture.
    /// </summary>
    private sealed class DrawCounter : Renderer
    {
        internal int Draws { get; private set; }

        public override void Draw(Painter painter, in Matrix3x2 worldToPixels) => Draws++;
    }
}
