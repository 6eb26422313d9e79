/*
 * Tests dragging, zooming and scripted moves on a small rig in a headless game, without the
 * village. The drag, zoom and controller components share one CameraRig, while the results are
 * mostly read through the main camera as positions in the world, on the screen or in the viewport.
 * Tests send touches or call the controller, let the game run, and compare before and after. xUnit
 * creates a new instance for each test case, so each case has its own game, which Dispose ends.
 */
namespace Fernhallow.Tests;

public sealed class CameraControllerTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly CameraController _camera;
    /// <summary>
    /// Sensitivity 1 lets the map follow the finger one to one, which the drag tests below count
    /// on.
    /// </summary>
    private readonly CameraDragController _drag = new() { Sensitivity = 1 };
    private readonly CameraPinchZoom _zoom = new() { WheelSensitivity = 0.1f, ZoomClamp = true, ZoomMin = 1, ZoomMax = 6 };

    public CameraControllerTests()
    {
        var rig = new CameraRig();
        // Both input components must steer the same rig as the controller; otherwise a drag and a
        // scripted move would act on different cameras.
        _drag.VirtualCamera = _zoom.Camera = rig;
        _camera = new CameraController { VirtualCamera = rig, _CameraDrag = _drag, _CameraZoom = _zoom };
        _game.Spawn(new SceneObject("camera") { Components = { new Camera() } });
        _game.Spawn(new SceneObject("rig") { Components = { rig, _drag, _zoom, _camera } });
        // Lets the spawned objects go through one frame before a test uses them.
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The limits passed to MoveToTarget are 0.3 and 3 seconds. One unit takes the minimum, 8 units
    /// take the maximum, and 3.5 units take 1.65 seconds, which is halfway between the two.
    /// </summary>
    [Theory]
    [InlineData(1, 0.3f)]
    [InlineData(3.5f, 1.65f)]
    [InlineData(8, 3)]
    public void A_longer_camera_move_takes_more_time_up_to_a_maximum(float distance, float seconds)
    {
        var arrived = false;
        Assert.Equal(seconds, _camera.MoveToTarget(new Vector2(distance, 0), 0.3f, 3, onFinishAction: () => arrived = true), 0.001f);
        // Stops 0.1 seconds before the expected end and then runs to 0.1 seconds after it: for 3
        // seconds, the checks are at 2.9 and 3.1.
        _game.Run(seconds - 0.1f);
        Assert.False(arrived);
        _game.Run(0.2f);
        Assert.True(arrived);
        Assert.Equal(distance, _camera.CameraPosition.X, 0.001f);
    }

    [Fact]
    public void A_move_to_the_current_position_cancels_the_running_move()
    {
        var arrived = 0;
        // The first move would add 10 and the second adds 1, so a total of 1 proves that the
        // cancelled move never reported its end and the new one did so once.
        _camera.MoveToTarget(new Vector2(8, 0), 0.3f, 3, onFinishAction: () => arrived += 10);
        _game.Run(1);
        var here = _camera.CameraPosition;
        _camera.MoveToTarget(here, 0.3f, 3, onFinishAction: () => arrived++);
        // The first move had about 2 of its 3 seconds left, so it would have finished in this time
        // if it were still running.
        _game.Run(3);
        Assert.Equal(1, arrived);
        Assert.Equal(here, _camera.CameraPosition);
    }

    [Fact]
    public void After_a_scripted_move_dragging_is_enabled_only_if_it_was_before()
    {
        _camera.EnableCameraInputs(false);
        _camera.MoveToTarget(new Vector2(1, 0), 0.1f, 0.1f);
        _game.Run(0.5f);
        Assert.False(_drag.Enabled);
        _camera.EnableCameraInputs(true);
        _camera.MoveToTarget(new Vector2(0, 0), 0.1f, 0.1f);
        // Checked without a step in between: MoveToTarget itself has to block dragging, even
        // though it was enabled just before.
        Assert.False(_drag.Enabled);
        _game.Run(0.5f);
        Assert.True(_drag.Enabled);
    }

    [Fact]
    public void The_camera_moves_just_far_enough_to_show_the_requested_point()
    {
        var view = _camera.MainCamera;
        // A point in the middle of the width but only a tenth up the view's height, which counts
        // as not visible enough.
        var low = view.ViewportToWorld(new Vector2(0.5f, 0.1f));
        _camera.FocusIfNotVisible(low, 0.1f, 0.1f);
        _game.Run(0.3f);
        // The point rises from 0.1 to 0.16 and not to the centre, and X stays at 0.5, so the
        // camera makes no needless sideways move.
        Assert.Equal(0.16f, view.ToViewport(low).Y, 0.001f);
        Assert.Equal(0.5f, view.ToViewport(low).X, 0.001f);
        // The point is visible by now, so only the two centring arguments can make the camera move
        // again.
        _camera.FocusIfNotVisible(low, 0.1f, 0.1f, centerX: true, centerY: true);
        _game.Run(0.3f);
        Assert.Equal(0.5f, view.ToViewport(low).Y, 0.001f);
    }

    [Fact]
    public void The_map_follows_a_dragging_finger_and_the_wheel_zooms_around_the_mouse()
    {
        var view = _camera.MainCamera;
        // The world point under the finger at the start; after the drag it has to be near the
        // finger again.
        var grabbed = view.ToWorld(new Vector2(900, 500));
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(900, 500));
        // Ten moves of 20 pixels with a frame after each, so the drag arrives in small parts like
        // that of a real finger.
        for (var x = 920; x <= 1100; x += 20)
        {
            Touches.Touch(0, TouchPhase.Moved, new Vector2(x, 500));
            _game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, new Vector2(1100, 500));
        _game.Step();
        // Allows a gap of less than 30 pixels after a drag of 200.
        Assert.True(Vector2.Distance(view.ToScreen(grabbed), new Vector2(1100, 500)) < 30, $"{view.ToScreen(grabbed)}");

        var under = view.ToWorld(new Vector2(300, 300));
        // Puts a world canvas under the mouse, so that the wheel is tested while the pointer is
        // over an image of the world.
        var sign = _game.Spawn(new SceneObject("sign")
        {
            Rect = RectLayout.Center(1, 1, under.X, under.Y),
            Components = { new Canvas { Mode = CanvasMode.World } },
            Children = { new SceneObject("bubble") { Rect = RectLayout.Fill(), Components = { new Image() } } },
        });
        _game.Step();
        // Makes sure that the bubble is really hit; otherwise the zoom below would prove nothing
        // about objects under the mouse.
        Assert.Same(sign.Children[0], EventSystem.HitsAt(new Vector2(300, 300)).FirstOrDefault());
        var before = view.OrthographicSize;
        Touches.Wheel(new Vector2(300, 300), new Vector2(0, 1));
        _game.Step();
        // A smaller orthographic size means that the camera has zoomed in. The point under the
        // mouse may shift by less than one pixel.
        Assert.True(view.OrthographicSize < before);
        Assert.True(Vector2.Distance(view.ToScreen(under), new Vector2(300, 300)) < 1);
    }

    /// <summary>
    /// The sheet covers the whole screen and takes touches, so the press belongs to the UI and the
    /// finger moves the map only between AddFinger and RemoveFinger.
    /// </summary>
    [Fact]
    public void A_finger_pressed_on_the_ui_drags_the_map_only_after_AddFinger()
    {
        _game.Spawn(new SceneObject("panel") { Components = { new Canvas() } }
            .Holding(new SceneObject("sheet") { Rect = RectLayout.Fill(), Components = { new Image { TakesTouches = true } } }));
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(900, 500));
        Assert.Equal(Vector2.Zero, DragTo(1000));
        _drag.AddFinger(Fingers.Down[0]);
        // Camera movement for 100 pixels of finger movement to the right. It points left, because
        // the camera moves against the finger to keep the map under it.
        var step = _camera.MainCamera.ToWorld(Vector2.Zero) - _camera.MainCamera.ToWorld(new Vector2(100, 0));
        Assert.Equal(step, DragTo(1100));
        // The finger goes back to 1000 while the map is locked. The next drag to 1100 gives
        // exactly one step, so the locked part is not made up for.
        _drag.CanBeMoved = false;
        Assert.Equal(Vector2.Zero, DragTo(1000));
        _drag.CanBeMoved = true;
        Assert.Equal(step, DragTo(1100));
        _drag.RemoveFinger(Fingers.Down[0]);
        Assert.Equal(Vector2.Zero, DragTo(1200));
        // Added once more so that the release, and not RemoveFinger, has to end the drag this
        // time.
        _drag.AddFinger(Fingers.Down[0]);
        Touches.Touch(0, TouchPhase.Released, new Vector2(1200, 500));
        Assert.Equal(Vector2.Zero, DragTo(1300));

        // Moves the finger and returns how far the camera moved in that one frame.
        Vector2 DragTo(int x)
        {
            var before = _camera.CameraPosition;
            Touches.Touch(0, TouchPhase.Moved, new Vector2(x, 500));
            _game.Step();
            return _camera.CameraPosition - before;
        }
    }

    /// <summary>
    /// With 0 or 2 as the required count two fingers zoom, and with 3 they don't. The wheel has to
    /// zoom in all three cases.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void Two_fingers_zoom_unless_another_finger_count_is_required(int required, bool zooms)
    {
        _zoom.RequiredFingerCount = required;
        var before = _camera.MainCamera.OrthographicSize;
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(900, 500));
        Touches.Touch(1, TouchPhase.Pressed, new Vector2(1000, 500));
        // The fingers go from 100 to 200 pixels apart, which zooms in and makes the orthographic
        // size smaller.
        Touches.Touch(1, TouchPhase.Moved, new Vector2(1100, 500));
        _game.Step();
        Assert.Equal(zooms, _camera.MainCamera.OrthographicSize < before);
        Touches.Wheel(new Vector2(300, 300), new Vector2(0, 1));
        // Read again before the step, so that the pinch can't be mistaken for the effect of the
        // wheel.
        before = _camera.MainCamera.OrthographicSize;
        _game.Step();
        Assert.True(_camera.MainCamera.OrthographicSize < before);
    }

    [Fact]
    public void The_camera_moves_to_the_selected_object_and_stays_if_no_object_is_selected()
    {
        // Nothing is selected yet, so the camera has to stay at the origin where it started.
        _drag.MoveToSelection();
        _game.Run(0.1f);
        Assert.Equal(Vector2.Zero, _camera.CameraPosition);
        var house = _game.Spawn(new SceneObject("house") { Position = new Vector2(4, 2), Components = { new TapArea() } });
        EventSystem.Selected = house;
        _drag.MoveToSelection();
        _game.Run(0.1f);
        Assert.Equal(new Vector2(4, 2), _camera.CameraPosition);
    }
}
