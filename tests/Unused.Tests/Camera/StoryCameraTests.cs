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
        var surface = new SceneObject("surface") { Rect = RectLayout.Fill(), Components = { new Image { Tint = Color.Clear } } };
        _game.Spawn(new SceneObject("canvas") { Components = { new Canvas() }, Children = { surface } });
        _camera = new CameraDrag { eventsHandlerImage = surface };
        _game.Spawn(new SceneObject("camera") { Components = { new Camera(), _camera } });
        _camera.Initialize(_settings);
        _game.Step();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_drag_moves_the_scene_with_the_finger_and_glides_on_within_its_bounds()
    {
        Swipe(new Vector2(-270, 0)); // a quarter of the height, of which 20 units are seen
        var released = _camera.Position.X;
        Assert.Equal(3 + 5, released, 0.01f);
        _game.Run(0.5f);
        Assert.InRange(_camera.Position.X, released + 0.5f, 20);
        _game.Run(2);
        var rest = _camera.Position.X;
        _game.Run(1);
        Assert.Equal(rest, _camera.Position.X);

        _camera.Position = new Vector2(100, 100);
        Assert.Equal(40 - 160 / 9f, _camera.Position.X, 0.01f);
        Assert.Equal(2, _camera.Position.Y, 0.01f);
    }

    [Theory]
    [InlineData(CameraDrag.DragDirection.Right, -50, 0, true)]
    [InlineData(CameraDrag.DragDirection.Right, 50, 0, false)]
    [InlineData(CameraDrag.DragDirection.Left, -50, 0, false)]
    [InlineData(CameraDrag.DragDirection.Up, 0, 50, true)]
    [InlineData(CameraDrag.DragDirection.Up, 0, -50, false)]
    [InlineData(CameraDrag.DragDirection.None, 50, 50, false)]
    public void Only_the_free_directions_move_it(CameraDrag.DragDirection direction, float x, float y, bool moves)
    {
        _camera.SetDraggableDirection(direction);
        Swipe(new Vector2(x, y));
        Assert.Equal(moves, _camera.Position != _settings.position);
    }

    [Fact]
    public void What_lies_behind_the_surface_can_be_tapped_but_not_dragged_on()
    {
        var taps = 0;
        // Twice as far from the camera as its place on the screen would say without perspective.
        var house = new SceneObject("house") { Position = new Vector2(13, 1), Components = { new TapArea() } };
        house.Transform.Depth = 10;
        house.Get<TapArea>()!.Tapped += _ => taps++;
        _game.Spawn(house);
        var onScreen = new Vector2(960 + 270, 540);
        _game.Tap(onScreen);
        Assert.Equal(1, taps);
        Swipe(new Vector2(40, 0), onScreen);
        Assert.Equal(1, taps);
    }

    [Fact]
    public void It_looks_closely_at_an_activity_and_back()
    {
        var (focus, ended) = (
            new FocusSettings { fov = 30, useTimeFromCameraData = false, time = 1, positionOffset = new Vector2(1, 5) }, "");
        _camera.FocusSmoothly(new Vector2(9, 9), focus, onFinish: () => ended += "first");
        _game.Run(0.5f);
        Assert.True(_camera.Focusing && _camera.FOV is > 50 and < 70);
        _camera.FocusSmoothly(new Vector2(-9, 9), focus, onFinish: () => ended += "second");
        _game.Run(1.1f);
        Assert.Equal("second", ended);
        Assert.False(_camera.Moving);
        Assert.Equal((30, new Vector2(-8, 1)), (_camera.FOV, _camera.Position));

        _camera.Focus(new FocusSettings { positionAxis = 0 }, default);
        Assert.Equal(30, _camera.FOV);
        _camera.Position = _settings.position;
        _camera.ResetToStateBeforeFocus();
        Assert.Equal((90, new Vector2(-8, 1)), (_camera.FOV, _camera.Position));
    }

    [Fact]
    public void Settings_are_taken_from_where_a_camera_stands_one_edge_of_the_view_after_the_other()
    {
        var eye = _camera.Owner.Get<Camera>()!;
        var taken = new CameraSettings();
        taken.SetDefaultSettings(eye);
        Assert.Equal((_settings.position, -10f, 90f), (taken.position, taken.depth, taken.fov));
        taken.SetSideOfBounds(eye, CameraSettings.Side.Left);
        var first = taken.frontMoveBounds; // all that is seen from here
        Assert.Equal(3 - 160 / 9f, first.Min.X, 0.01f);
        Assert.Equal(11, first.Max.Y, 0.01f);
        _camera.Position = new Vector2(10, 2);
        taken.SetSideOfBounds(eye, CameraSettings.Side.Right);
        taken.SetSideOfBounds(eye, CameraSettings.Side.Top);
        Assert.Equal((first.Min, 7f, 1f), (taken.frontMoveBounds.Min,
            MathF.Round(taken.frontMoveBounds.Width - first.Width, 2), MathF.Round(taken.frontMoveBounds.Height - first.Height, 2)));
        Assert.InRange(taken.backMoveBounds.Width, 7, 9); // right before the lens it sees little
    }

    [Fact]
    public void It_turns_the_shorter_way_while_it_looks_closely_and_back_again()
    {
        _settings.rotation = new Vector3(0, 0, 10);
        _camera.Initialize(_settings);
        var tilted = new FocusSettings
        { useTimeFromCameraData = false, time = 1, rotationAxis = CameraDrag.FocusAxis.Z, rotation = new Vector3(5, 5, 340) };
        _camera.FocusSmoothly(Vector2.Zero, tilted);
        _game.Run(0.5f);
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
        for (var i = 1; i <= 5; i++)
        {
            Touches.Touch(0, TouchPhase.Moved, start + offset * i / 5);
            _game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, start + offset);
    }
}
