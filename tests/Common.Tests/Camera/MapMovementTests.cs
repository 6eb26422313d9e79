/*
 * Plays mouse gestures against the real camera and measures how far the map lags, glides or slips.
 * Look puts the shared CameraController into a known zoom and position before each measurement,
 * because the game and its camera keep their state between gestures. The tests then send touches
 * or wheel notches, step the game and read the view. Positions of a grabbed point are converted
 * back to the screen, so distances are in pixels.
 */
namespace Fernhallow.Tests;

/// <summary>Drags and zooms the real village with the mouse, on different screens and at different frame rates.</summary>
public sealed class MapMovementTests : VillageGame
{
    private static readonly Vector2 _start = new(0.1f, 2);

    public MapMovementTests() => Game.Run(1); // until the leaves of the transition have gone

    private static Camera View => CameraController.instance.MainCamera;

    [Fact]
    public void The_map_rests_where_it_is_put_and_glides_only_after_a_flick()
    {
        var glides = new List<float>();
        // The same gesture takes very different numbers of frames: a flick of 0.15 seconds spans
        // about 22 frames at 144 per second, but hardly more than two at 14.
        foreach (var frame in (float[])[1 / 144f, 1 / 60f, 1 / 14f])
        {
            // The mouse rests for 0.1 seconds before the release, so the map may move less than a
            // pixel afterwards.
            var (movedAlong, after, _) = Drag(frame, 200, 1, pause: 0.1f);
            Assert.True(movedAlong < 8 && after < 1, $"drag at {1 / frame:0} frames per second: {movedAlong}, {after}");
            (movedAlong, after, var seconds) = Drag(frame, 300, 0.15f, pause: 0);
            Assert.True(movedAlong < 30 && seconds < 1.2f, $"flick at {1 / frame:0} frames per second: {movedAlong}, {seconds}");
            glides.Add(after);
        }
        Assert.InRange(glides.Min(), 150, 400);
        // The longest glide may exceed the shortest by less than a fifth, which keeps a flick
        // alike at every frame rate in the list.
        Assert.True(glides.Max() < 1.2f * glides.Min(), string.Join(", ", glides));
    }

    [Fact]
    public void At_the_edge_of_the_map_a_drag_stops_and_can_be_reversed_at_once()
    {
        Look(3.3f);
        var at = new Vector2(100, 540);
        Touches.Touch(0, TouchPhase.Pressed, at);
        var xs = new List<float>();
        while (at.X < 1800) xs.Add(Move(20));
        // Dragging to the right moves the camera to the left. Equal neighbours pass, so the camera
        // may stand still but not bounce back.
        Assert.Equal(xs.OrderDescending(), xs);
        Assert.Equal(CameraController.instance.VirtualCamera.ClampPosition(new Vector2(-99, _start.Y)).X, xs[^1]);
        // Nine moves of 20 pixels lie between these two entries, so the mouse went on for 180
        // pixels while the camera stood at the edge.
        Assert.Equal(xs[^10], xs[^1]);
        // The way beyond the edge must not have to be dragged back first.
        Assert.True(Move(-20) > xs[^1]);
        Touches.Touch(0, TouchPhase.Released, at);

        float Move(int distance)
        {
            Touches.Touch(0, TouchPhase.Moved, at += new Vector2(distance, 0));
            Game.Step();
            return View.Owner.Transform.WorldPosition.X;
        }
    }

    [Theory]
    [InlineData(1920, 1080, 19.2f)]
    [InlineData(3440, 1440, 20.1f)]
    [InlineData(5120, 1440, 20.1f)]
    [InlineData(1080, 1920, 8.2f)]
    public void A_notch_of_the_wheel_zooms_smoothly_around_the_mouse_on_every_screen(int width, int height, float largestWidth)
    {
        Screen.SetSize(width, height, 1);
        Look(5);
        // Lies off the centre, since a zoom around the centre of the screen would otherwise pass
        // unnoticed.
        var mouse = Screen.Size * new Vector2(0.4f, 0.6f);
        // Ten notches outwards reach the limit of the zoom. One notch inwards then takes off a
        // tenth: 19.2 becomes 17.28.
        Touches.Wheel(mouse, new Vector2(0, -10));
        Game.Run(0.5f);
        Assert.Equal(largestWidth, View.View.Width, 0.01f);
        Touches.Wheel(mouse, new Vector2(0, 1));
        Game.Run(0.5f);
        Assert.Equal(largestWidth * 0.9f, View.View.Width, 0.01f);

        Look(2.5f);
        var held = View.ToWorld(mouse);
        Touches.Wheel(mouse, new Vector2(0, 1));
        var (steps, offsets) = (new List<float>(), new List<float>());
        // The size is taken over after each step, so every ratio compares two neighbouring frames
        // and is above 1 while the map comes nearer.
        for (var (frame, before) = (0, View.OrthographicSize); frame < 30; frame++, before = View.OrthographicSize)
        {
            Game.Step();
            steps.Add(before / View.OrthographicSize);
            offsets.Add(Vector2.Distance(View.ToScreen(held), mouse));
        }
        Assert.True(steps.Count(static s => s > 1) > 4 && steps.Max() < 1.04f, string.Join(", ", steps));
        Assert.True(offsets.Max() < 1, string.Join(", ", offsets)); // a part of a pixel, because the map rests on whole pixels
    }

    /// <summary>Drags the map to the right, with a mouse that reports its position 125 times per second.</summary>
    /// <param name="pause">Seconds for which the mouse rests before the button is released.</param>
    /// <returns>Largest distance between the mouse and the point of the map that was grabbed, the distance that the map moves after the
    /// release, and the time until it rests.</returns>
    private (float Behind, float After, float Seconds) Drag(float frame, float distance, float seconds, float pause)
    {
        Look(3.3f);
        var (from, at, behind, next) = (new Vector2(800, 500), new Vector2(800, 500), 0f, 0f);
        var grabbed = View.ToWorld(from);
        Touches.Touch(0, TouchPhase.Pressed, from);
        // Here time is the start of the frame and next the moment of the next report. A frame at
        // 14 per second gets about nine reports, while one at 144 may get none.
        for (var time = 0f; next < seconds + pause; time += frame)
        {
            for (; next < MathF.Min(time + frame, seconds + pause); next += 0.008f)
            {
                at = from + new Vector2(distance * MathF.Min(1, next / seconds), 0);
                HeadlessGame.Touch(next - time, TouchPhase.Moved, at);
            }
            // The outer loop ends on the same condition, so the release is sent once, at its own
            // moment within the frame.
            if (next >= seconds + pause) HeadlessGame.Touch(seconds + pause - time, TouchPhase.Released, at);
            Game.Step(frame);
            behind = MathF.Max(behind, Vector2.Distance(View.ToScreen(grabbed), at));
        }
        // Stays 0 if the map doesn't move after the release; otherwise it ends as the time of the
        // last frame with a movement.
        var (rested, last) = (0f, View.ToScreen(grabbed));
        for (var time = frame; time < 3; time += frame)
        {
            Game.Step(frame);
            if (View.ToScreen(grabbed) != last) rested = time;
            last = View.ToScreen(grabbed);
        }
        return (behind, Vector2.Distance(last, at), rested);
    }

    private void Look(float zoom)
    {
        CameraController.instance.SetStaticZoom(zoom);
        CameraController.instance.SetStaticPosition(_start);
        Game.Run(0.1f);
    }
}
