using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public class CameraTests
{
    [Fact]
    public void World_screen_and_viewport_lead_there_and_back()
    {
        using var game = new HeadlessGame(width: 800, height: 400);
        var camera = new Camera { OrthographicSize = 2, Viewport = new RectF(new Vector2(0.5f, 0), Vector2.One) };
        game.Spawn(new SceneObject("Camera") { Position = new Vector2(10, 20), Components = { camera } });

        Assert.Equal(new Vector2(600, 200), camera.ToScreen(new Vector2(10, 20)));
        Assert.Equal(new Vector2(11, 19), camera.ToWorld(new Vector2(700, 100)));
        Assert.Equal(new Vector2(0.75f, 0.25f), camera.ToViewport(new Vector2(11, 19)));
        Assert.Equal(new Vector2(11, 19), camera.ViewportToWorld(new Vector2(0.75f, 0.25f)));
        Assert.Equal(new RectF(new Vector2(8, 18), new Vector2(12, 22)), camera.View);
    }

    [Fact]
    public void The_rig_keeps_its_wish_while_the_camera_stays_within_the_bounds()
    {
        using var game = new HeadlessGame(width: 200, height: 100);
        var camera = new Camera();
        var rig = new CameraRig { OrthographicSize = 1, Bounds = new RectF(new Vector2(-10, -5), new Vector2(10, 5)) };
        game.Spawn(new SceneObject("Camera") { Components = { camera } });
        game.Spawn(new SceneObject("Rig") { Components = { rig } });

        rig.Position = new Vector2(50, 1);
        Assert.Equal((new Vector2(50, 1), new Vector2(8, 1)), (rig.Position, camera.Owner.Position));

        rig.OrthographicSize = 3;
        Assert.Equal(new Vector2(4, 1), camera.Owner.Position);
        rig.OrthographicSize = 20;
        Assert.Equal(Vector2.Zero, camera.Owner.Position);

        rig.UsesBounds = false;
        rig.Owner.Transform.Position = new Vector2(30, 0); // moved past the rig, as a tween does
        game.Step();
        Assert.Equal(new Vector2(30, 0), camera.Owner.Position);
    }

    [Fact]
    public void With_perspective_far_things_are_small_and_near_the_middle()
    {
        using var game = new HeadlessGame(width: 80, height: 80);
        var camera = new Camera { FieldOfView = 90, Background = Color.Black };
        var thing = new SceneObject("Camera") { Components = { camera } };
        thing.Transform.Depth = -10;
        game.Spawn(thing);
        var sign = game.Spawn(TestSprites.Sprite("sign", TestSprites.White, new Vector2(4, 0)));
        game.Step();

        // Ten away, half the view is ten high: one unit is 4 pixels.
        using var near = game.TakeScreenshot();
        Assert.Equal((SKColors.Black, SKColors.White, SKColors.Black), (near.At(54, 42), near.At(58, 42), near.At(62, 42)));
        Assert.Equal(4.5f, camera.ToWorld(new Vector2(58, 42), 10).X);

        sign.Transform.Depth = 10;
        using var far = game.TakeScreenshot();
        Assert.Equal((SKColors.White, SKColors.Black), (far.At(49, 41), far.At(58, 42)));

        sign.Transform.Depth = -10;
        using var behind = game.TakeScreenshot();
        Assert.Equal(SKColors.Black, behind.At(41, 41));
    }

    [Fact]
    public void A_stage_keeps_its_last_picture_when_its_camera_is_off()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        var stage = new RenderTexture(16, 16);
        var camera = TestSprites.PixelCamera(16, 16);
        camera.Get<Camera>()!.Target = stage;
        var actor = TestSprites.Sprite("actor", TestSprites.Quarters, new Vector2(1, 0));
        game.Spawn(camera);
        game.Spawn(actor);
        Assert.Null(stage.Image);
        Assert.Null(Camera.Main);

        game.TakeScreenshot().Dispose();
        Assert.Equal((SKColors.Black, SKColors.Blue), (stage.Image!.At(2, 2), stage.Image!.At(10, 2)));

        camera.Active = false;
        actor.Destroy();
        game.Step();
        game.TakeScreenshot().Dispose();
        Assert.Equal(SKColors.Blue, stage.Image!.At(10, 2));
    }

    [Fact]
    public void New_stages_are_filmed_one_a_frame_in_a_window_and_all_at_once_for_a_picture()
    {
        using var game = new HeadlessGame(width: 32, height: 24);
        try
        {
            AtlasPage.EvictionEnabled = true;
            Assert.Equal([1, 2, 3], Film(3));
            AtlasPage.EvictionEnabled = false;
            Assert.Equal([3, 3, 3], Film(3));
        }
        finally
        {
            AtlasPage.EvictionEnabled = false;
        }

        int[] Film(int count)
        {
            var stages = Enumerable.Range(0, count).Select(static _ => new RenderTexture(16, 16)).ToArray();
            foreach (var stage in stages)
            {
                var camera = TestSprites.PixelCamera(16, 16);
                camera.Get<Camera>()!.Target = stage;
                game.Spawn(camera);
            }
            return [.. stages.Select(_ =>
            {
                game.TakeScreenshot().Dispose();
                return stages.Count(static s => s.Image != null);
            })];
        }
    }

    [Fact]
    public void A_turned_camera_shows_and_finds_everything_turned_the_other_way()
    {
        using var game = new HeadlessGame(width: 40, height: 20);
        var camera = new Camera { OrthographicSize = 10, Background = Color.Black };
        game.Spawn(new SceneObject("Camera") { Components = { camera } }).Transform.Angle = 90;
        game.Spawn(TestSprites.Sprite("sign", TestSprites.White, new Vector2(0, 15))); // seen only because the wide side now looks up
        game.Step();

        var onScreen = camera.ToScreen(new Vector2(0, 15));
        Assert.Equal(new Vector2(35, 10), onScreen);
        Assert.Equal(0, Vector2.Distance(new Vector2(0, 15), camera.ToWorld(onScreen)), 0.001f);
        using var picture = game.TakeScreenshot();
        Assert.Equal((SKColors.White, SKColors.Black), (picture.At(35, 9), picture.At(4, 9)));
    }
}
