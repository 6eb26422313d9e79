/*
 * Tests components that change what is seen: colour fades, camera size, layout by window shape,
 * sprite masks and animation events, and also the search for scene objects. Each test has its own
 * headless game and spawns objects with the components in question. Changes that components make
 * over time only show after Step or Run, while the search reads the object tree at once.
 */
namespace Fernhallow.Tests;

public sealed class ViewTests
{
    [Fact]
    public void A_colour_fade_is_updated_10_to_15_times_a_second_and_only_after_a_change()
    {
        using var game = new HeadlessGame();
        var (body, eyes) = (new SpriteRenderer(), new SpriteRenderer());
        var own = new ColorsForFadeSprite { _spriteRenderer = eyes };
        own.SetColors(Color.Black, Color.White);
        var fade = new ColorFadeSprite { _toColor = Color.Clear, _spriteRenderers = [body], colorsForFadeSprites = [own] };
        game.Spawn(new SceneObject("figure") { Components = { fade } });
        var blends = new HashSet<float>();
        // Sixty steps raise Value by 1 in total. The set keeps each different alpha once, so its
        // size counts the updates that reached the sprite, not the frames.
        for (var frame = 0; frame < 60; frame++)
        {
            fade.Value += 1 / 60f;
            game.Step();
            blends.Add(body.Tint.A);
        }
        Assert.InRange(blends.Count, 10, 15);
        // The loop can end between two updates, so the last value needs a little more time to
        // arrive. The body then has the alpha of Color.Clear, 0, and the eyes have gone from their
        // own black to white, so red is 1.
        game.Run(0.2f);
        Assert.Equal((0f, 1f), (MathF.Round(body.Tint.A, 3), MathF.Round(eyes.Tint.R, 3)));
        // Value stays the same from here on, so a colour set from outside has to survive. A fade
        // that wrote its colour at every update would make the body clear again.
        body.Tint = Color.Black;
        game.Run(0.2f);
        Assert.Equal(Color.Black, body.Tint);
    }

    /// <summary>
    /// Width keeps half the visible width at about 2.811: 2.811 / 0.75 = 3.748. Height stays at 5,
    /// and Middle is the mean of both, (3.748 + 5) / 2 = 4.374. The last mode gives the height's 5
    /// at an aspect of 0.5, but the width's 2.811 / 0.4 = 7.028 at 0.4.
    /// </summary>
    [Theory]
    [InlineData(ScaleType.Width, 0.75f, 3.748f)]
    [InlineData(ScaleType.Height, 0.75f, 5)]
    [InlineData(ScaleType.Middle, 0.75f, 4.374f)]
    [InlineData(ScaleType.AspectRatioDepending, 0.5f, 5)]
    [InlineData(ScaleType.AspectRatioDepending, 0.4f, 7.028f)]
    public void The_size_of_the_camera_follows_the_aspect_ratio_in_four_modes(ScaleType type, float aspect, float size)
    {
        using var game = new HeadlessGame();
        var camera = new Camera();
        game.Spawn(new SceneObject("camera") { Components = { camera, new MainCameraScaler { myCamera = camera, type = type } } });
        game.Step();
        Screen.SetSize((int)(aspect * 1000), 1000, 1);
        game.Step();
        Assert.Equal(size, camera.OrthographicSize, 0.001f);
        // Twice the base size doubles the result in each mode, and without another step. The
        // tolerance doubles with it.
        MainCameraScaler.Instance!.OrthographicSize = 10;
        Assert.Equal(size * 2, camera.OrthographicSize, 0.002f);
    }

    [Fact]
    public void Objects_and_grids_adapt_to_landscape_and_portrait_windows()
    {
        using var game = new HeadlessGame(width: 2000, height: 1000);
        var camera = new Camera { OrthographicSize = 5 };
        game.Spawn(new SceneObject("camera") { Position = new Vector2(100, 0), Components = { camera } });
        var corner = new AnchorTransform { targetViewportPoint = Vector2.One, offset = new Vector2(-1, 0), setHorizontalPosition = true };
        var sun = game.Spawn(new SceneObject("sun") { Position = new Vector2(0, 3), Components = { corner } });
        var lamp = game.Spawn(new SceneObject("lamp")
        {
            Components = { new ChangeTransformDependingScreenOrientation { scaleLandscape = 2, positionPortrait = new Vector2(7, 7) } },
        });
        var grid = new GridLayout { Spacing = new Vector2(10), Padding = 5 };
        var cells = new SceneObject("cells") { Rect = RectLayout.Fill() }.With(grid, new Calcule { Grid = grid });
        // The nested rectangles all fill their parent, so the 600 x 400 of the panel reach the
        // cells unchanged, whatever the window size.
        var panel = new SceneObject("panel") { Rect = RectLayout.Center(600, 400) }
            .Holding(new SceneObject("frame")
            { Rect = RectLayout.Fill() }.Holding(new SceneObject("inner") { Rect = RectLayout.Fill() }.Holding(cells)));
        game.Spawn(new SceneObject("canvas") { Components = { new Canvas() } }.Holding(panel));
        game.Step();
        // The camera sees 5 up and down, and 10 to each side at 2:1. Its right edge is at 100 + 10
        // = 110, and the offset of -1 gives 109. The sun keeps its y of 3, because only the
        // horizontal position is set.
        Assert.Equal((new Vector2(109, 3), new Vector2(2), Vector2.Zero), (sun.Position, lamp.Transform.Scale, lamp.Position));
        // Landscape has two columns and one row. Each cell is 20 smaller than its share of the
        // panel: 600 / 2 - 20 = 280 and 400 - 20 = 380.
        Assert.Equal(new Vector2(280, 380), grid.CellSize);

        Screen.SetSize(1000, 2000, 1);
        game.Step();
        // At 1:2 the camera sees only 2.5 to each side, so the sun moves to 102.5 - 1 = 101.5. The
        // lamp takes its portrait position and loses the landscape scale.
        Assert.Equal((new Vector2(101.5f, 3), new Vector2(1), new Vector2(7)), (sun.Position, lamp.Transform.Scale, lamp.Position));
        // Portrait has one column and two rows: 600 - 20 = 580 and 400 / 2 - 20 = 180.
        Assert.Equal(new Vector2(580, 180), grid.CellSize);
    }

    [Fact]
    public void A_sprite_mask_affects_the_sprite_of_its_object_and_sprites_that_a_feedback_step_adds()
    {
        using var game = new HeadlessGame();
        var (own, other) = (new SpriteRenderer(), new SpriteRenderer());
        var shape = new OverrideSpriteGeometry { vertices = [Vector2.Zero, Vector2.UnitX, Vector2.UnitY], triangles = [0, 1, 2] };
        var mask = new SpriteMask();
        game.Spawn(new SceneObject("mask").With(mask, own, shape));
        var outside = new SpriteMaskInteractionFeedback
        { TargetSpriteRenderer = other, MaskInteraction = MaskInteraction.VisibleOutsideMask };
        var feedback = new FeedbackPlayer { Steps = { outside } };
        game.Spawn(new SceneObject("other").With(other, feedback));
        game.Step();
        // The mask takes its three vertices from the geometry beside it and claims the renderer of
        // its own object. The other renderer sits on another object and has no mask until the
        // feedback plays.
        Assert.Equal((mask, null, 3), (own.Mask, other.Mask, mask.Vertices.Count));
        feedback.Play();
        game.Step();
        Assert.Equal((mask, true), (other.Mask, other.ShowsOutsideMask));
    }

    [Fact]
    public void An_animation_clip_can_raise_events_by_their_names()
    {
        using var game = new HeadlessGame();
        var log = "";
        // Index 0 is empty on purpose: "bell" only appears in the log if index 1 is counted from
        // zero.
        var summoner = new EventSummoner { events = [null, () => log += "bell "] };
        var handler = new AnimationEventHandler
        {
            onStartAnimationEvent = () => log += "start ", onFinishAnimationEvent = () => log += "end",
            eventNames = [new("Ring", () => summoner.RaiseEventWithIndex(1)), new("Rest", null)],
        };
        var machine = AnimationMachine.Parse("""
            state Ring 1
              . y 0:0 1:0
              call 0.1 OnStartAnimation
              call 0.2 OnAnimationEventByName Ring
              call 0.4 OnAnimationEventByName Rest
              call 0.6 OnFinishAnimation
            """);
        game.Spawn(new SceneObject("tower").With(new Animator { Machine = machine }, handler, summoner));
        // Runs past the last call at 0.6, so all four calls of the clip are made.
        game.Run(0.8f);
        // "Rest" is a known name without an action, so it leaves no trace in the log. A name that
        // isn't in the list throws instead.
        Assert.Equal("start bell end", log);
        Assert.Throws<KeyNotFoundException>(() => handler.OnAnimationEventByName("Sing"));
    }

    [Fact]
    public void All_objects_of_a_scene_are_found_in_order_even_inactive_ones()
    {
        using var game = new HeadlessGame();
        var house = game.Spawn(new SceneObject("house")
            .Holding(new SceneObject("door") { Active = false }.Holding(new SceneObject("bell")), new SceneObject("roof")));
        game.Spawn(new SceneObject("tree"));
        // A parent comes before its children, and a whole branch before the next sibling: the bell
        // below the inactive door is listed before the roof. Without an argument, the search goes
        // on to the other root objects.
        Assert.Equal(["house", "door", "bell", "roof"], FindingUtility.GetAllObjects(house).Select(static t => t.Name));
        Assert.Equal(["house", "door", "bell", "roof", "tree"], FindingUtility.GetAllObjects().Select(static t => t.Name));
    }
}
