/*
 * Checks a perspective camera that is dragged by touch, focuses on places and derives its bounds
 * from its view. The constructor builds a canvas with a drag surface and a camera, and initializes
 * the camera with the shared settings. Most expected numbers follow from these: from a depth of
 * -10, an angle of 90 degrees shows 20 units of the ground's height and 320 / 9 of its width. On a
 * screen of 1920 by 1080, one unit of the ground is therefore 54 pixels.
 */
namespace Fernhallow.Tests;

public sealed class StoryCameraTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly CameraDrag _camera;
    private readonly CameraSettings _settings = new()
    {
        position = new Vector2(3, 1), depth = -10, fov = 90,
        draggableAxis = DragAxis.All, frontMoveBounds = new RectF(new Vector2(-40, -12), new Vector2(40, 12)),
    };

    public StoryCameraTests()
    {
        // The image is transparent but fills the canvas, so a touch anywhere on the screen reaches
        // the drag surface.
        var surface = new SceneObject("surface") { Rect = RectLayout.Fill(), Components = { new Image { Tint = Color.Clear } } };
        _game.Spawn(new SceneObject("canvas") { Components = { new Canvas() }, Children = { surface } });
        _camera = new CameraDrag { eventsHandlerImage = surface };
        _game.Spawn(new SceneObject("camera") { Components = { new Camera(), _camera } });
        _camera.Initialize(_settings);
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_scene_follows_a_dragging_finger_and_glides_on_within_its_bounds()
    {
        Swipe(new Vector2(-270, 0)); // a quarter of the screen's height; the whole height shows 20 units, so the camera moves by 5 units
        var released = _camera.Position.X;
        Assert.Equal(3 + 5, released, 0.01f);
        _game.Run(0.5f);
        // Swipe ends without a step after the release, so all movement from here on is gliding. It
        // must have ended before the exact comparison below.
        Assert.InRange(_camera.Position.X, released + 0.5f, 20);
        _game.Run(2);
        var end = _camera.Position.X;
        _game.Run(1);
        Assert.Equal(end, _camera.Position.X);

        _camera.Position = new Vector2(100, 100);
        // The bounds limit the visible area, not just the centre. Half the view is 160 / 9 wide
        // and 10 high, which leaves 40 - 17.78 = 22.22 and 12 - 10 = 2.
        Assert.Equal(40 - 160 / 9f, _camera.Position.X, 0.01f);
        Assert.Equal(2, _camera.Position.Y, 0.01f);
    }

    /// <summary>
    /// The scene follows the finger, so the camera moves the opposite way: a swipe to the left,
    /// with x = -50, needs the direction Right. Screen y grows downwards, so y = 50 moves the
    /// camera up.
    /// </summary>
    [Theory]
    [InlineData(CameraDrag.DragDirection.Right, -50, 0, true)]
    [InlineData(CameraDrag.DragDirection.Right, 50, 0, false)]
    [InlineData(CameraDrag.DragDirection.Left, -50, 0, false)]
    [InlineData(CameraDrag.DragDirection.Up, 0, 50, true)]
    [InlineData(CameraDrag.DragDirection.Up, 0, -50, false)]
    [InlineData(CameraDrag.DragDirection.None, 50, 50, false)]
    public void The_camera_can_only_be_dragged_in_the_permitted_direction(CameraDrag.DragDirection direction, float x, float y, bool moves)
    {
        _camera.SetDraggableDirection(direction);
        Swipe(new Vector2(x, y));
        Assert.Equal(moves, _camera.Position != _settings.position);
    }

    [Fact]
    public void Objects_behind_the_drag_surface_react_to_taps_but_not_to_drags()
    {
        var taps = 0;
        // The house is twice as far away from the camera as the ground. So its offset of 10 units looks like 5 units.
        var house = new SceneObject("house") { Position = new Vector2(13, 1), Components = { new TapArea() } };
        house.Transform.Depth = 10;
        house.Get<TapArea>()!.Tapped += _ => taps++;
        _game.Spawn(house);
        // The house appears 5 units right of the camera, which is 5 * 54 = 270 pixels from the
        // centre, and at the camera's own height.
        var onScreen = new Vector2(960 + 270, 540);
        _game.Tap(onScreen);
        Assert.Equal(1, taps);
        Swipe(new Vector2(40, 0), onScreen);
        Assert.Equal(1, taps);
    }

    [Fact]
    public void The_camera_zooms_in_on_an_activity_and_back_out()
    {
        var (focus, ended) = (
            new FocusSettings { fov = 30, useTimeFromCameraData = false, time = 1, positionOffset = new Vector2(1, 5) }, "");
        _camera.FocusSmoothly(new Vector2(9, 9), focus, onFinish: () => ended += "first");
        _game.Run(0.5f);
        // Halfway from 90 to 30 degrees the angle is around 60.
        Assert.True(_camera.Focusing && _camera.FOV is > 50 and < 70);
        // The second focus replaces the first while it is still running, so the first onFinish
        // must never be called.
        _camera.FocusSmoothly(new Vector2(-9, 9), focus, onFinish: () => ended += "second");
        _game.Run(1.1f);
        Assert.Equal("second", ended);
        Assert.False(_camera.Moving);
        // X is the target plus the offset, -9 + 1. Y stays at 1 although the target and the offset
        // have one, since these settings move the camera along X only.
        Assert.Equal((30, new Vector2(-8, 1)), (_camera.FOV, _camera.Position));

        _camera.Focus(new FocusSettings { positionAxis = 0 }, default);
        Assert.Equal(30, _camera.FOV);
        // Moving the camera away shows that the reset returns to the position held when Focus was
        // called, not to the one in the settings.
        _camera.Position = _settings.position;
        _camera.ResetToStateBeforeFocus();
        Assert.Equal((90, new Vector2(-8, 1)), (_camera.FOV, _camera.Position));
    }

    [Fact]
    public void Each_edge_of_the_camera_bounds_can_be_set_from_the_current_view()
    {
        var view = _camera.Owner.Get<Camera>()!;
        var newSettings = new CameraSettings();
        newSettings.SetDefaultSettings(view);
        Assert.Equal((_settings.position, -10f, 90f), (newSettings.position, newSettings.depth, newSettings.fov));
        newSettings.SetSideOfBounds(view, CameraSettings.Side.Left);
        var first = newSettings.frontMoveBounds; // these bounds contain everything that the camera sees from its current position
        Assert.Equal(3 - 160 / 9f, first.Min.X, 0.01f);
        Assert.Equal(11, first.Max.Y, 0.01f);
        // The view moves by 7 and 1 units. Setting the right and top edges must widen the bounds
        // by just that and leave their minimum alone.
        _camera.Position = new Vector2(10, 2);
        newSettings.SetSideOfBounds(view, CameraSettings.Side.Right);
        newSettings.SetSideOfBounds(view, CameraSettings.Side.Top);
        Assert.Equal((first.Min, 7f, 1f), (newSettings.frontMoveBounds.Min,
            MathF.Round(newSettings.frontMoveBounds.Width - first.Width, 2),
            MathF.Round(newSettings.frontMoveBounds.Height - first.Height, 2)));
        Assert.InRange(newSettings.backMoveBounds.Width, 7, 9); // close to the camera, only a narrow area is visible
    }

    [Fact]
    public void The_camera_rotates_in_the_shorter_direction_to_its_focus_and_back()
    {
        _settings.rotation = new Vector3(0, 0, 10);
        // The changed rotation only takes effect with a new Initialize.
        _camera.Initialize(_settings);
        var tilted = new FocusSettings
        { useTimeFromCameraData = false, time = 1, rotationAxis = CameraDrag.FocusAxis.Z, rotation = new Vector3(5, 5, 340) };
        _camera.FocusSmoothly(Vector2.Zero, tilted);
        _game.Run(0.5f);
        // 340 degrees equals -20, so the short way from 10 is 30 degrees and its middle is near
        // -5. The long way would pass through 175. The X and Y angles of 5 are ignored because the
        // axis is Z.
        Assert.InRange(_camera.Rotation, -15, 5);
        _game.Run(0.6f);
        Assert.Equal(-20, _camera.Rotation, 0.01f);
        _camera.ResetToStateBeforeFocusSmoothly();
        _game.Run(1.1f);
        Assert.Equal(10, _camera.Rotation, 0.01f);
        _camera.Focus(new FocusSettings(), default);
        Assert.Equal(0, _camera.Rotation);
    }

    private void Swipe(Vector2 offset, Vector2? from = null)
    {
        var start = from ?? new Vector2(960, 540);
        Touches.Touch(0, TouchPhase.Pressed, start);
        // Five moves with a step after each make it a drag with a speed, from which the camera can
        // glide on.
        for (var i = 1; i <= 5; i++)
        {
            Touches.Touch(0, TouchPhase.Moved, start + offset * i / 5);
            _game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, start + offset);
    }
}
