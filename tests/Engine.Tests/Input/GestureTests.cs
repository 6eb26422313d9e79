/*
 * Feeds raw touches into a HeadlessGame and checks what becomes of them: taps on objects, panning,
 * pinching or counted clicks. CreateHouse builds an object whose TapRecorder notes its name in a
 * list, while the TapArea sits on a child. A tap is therefore found by the area and reported to
 * the parent. Touches have to come in the order pressed, moved, released, and Gestures and Fingers
 * are read in between, while the fingers are still down.
 */
namespace Fernhallow.Engine.Tests;

public class GestureTests
{
    private sealed class TapRecorder(List<string> taps) : Component, ITapped
    {
        public void OnTapped(Pointer pointer) => taps.Add(Owner.Name);
    }

    /// <summary>
    /// The order belongs to the renderer of the parent, so the area on the child has to take its
    /// depth from there.
    /// </summary>
    private static SceneObject CreateHouse(string name, List<string> taps, int order, TapArea area) =>
        new(name)
        {
            Components = { new SpriteRenderer { Order = order }, new TapRecorder(taps) },
            Children = { new SceneObject("area") { Components = { area } } },
        };

    [Fact]
    public void The_topmost_area_gets_the_tap_unless_the_map_was_panned()
    {
        using var game = new HeadlessGame();
        var taps = new List<string>();
        // one unit of the world has 108 pixels
        game.Spawn(new SceneObject("Camera") { Components = { new Camera { OrthographicSize = 5 } } });
        var front = new TapArea { Ellipse = true };
        var house = game.Spawn(CreateHouse("front", taps, 3, front));
        // The square reaches 2 units or 216 pixels to each side of the middle, so it lies under
        // both taps.
        game.Spawn(CreateHouse("back", taps, 1, new TapArea { Points = [new(-2, -2), new(2, -2), new(2, 2), new(-2, 2)] }));
        game.Step();
        var middle = new Vector2(960, 540);

        game.Tap(middle);
        game.Tap(middle + new Vector2(50, 50)); // inside the rectangle around the ellipse, but outside the ellipse
        front.Enabled = false;
        game.Tap(middle);
        Assert.Equal(["front", "back", "back"], taps);
        // The selection is the object with the area itself, not its parent that received the tap.
        Assert.Equal("area", EventSystem.Selected!.Name);

        taps.Clear();
        front.Enabled = true;
        Touches.Touch(0, TouchPhase.Pressed, middle);
        Touches.Touch(0, TouchPhase.Moved, middle + new Vector2(60, 0));
        Assert.Equal(new Vector2(60, 0), Gestures.Pan);
        Assert.True(Gestures.IsPanning);
        // The finger returns to where it started. Once it has panned, it must not become a tap
        // again, however near to its start it is released.
        Touches.Touch(0, TouchPhase.Moved, middle);
        Touches.Touch(0, TouchPhase.Released, middle);
        game.Step();
        Assert.Empty(taps);
        Assert.Equal(Vector2.Zero, Gestures.Pan);

        house.Destroy();
        game.Step();
        game.Tap(middle); // needs no pause, because the earlier drag doesn't count as a first click
        Assert.Equal(["back"], taps);
    }

    [Fact]
    public void A_finger_that_drags_an_object_does_not_pan_the_map()
    {
        using var game = new HeadlessGame();
        var taps = new List<string>();
        game.Spawn(new SceneObject("Camera") { Components = { new Camera() } });
        game.Spawn(CreateHouse("house", taps, 0, new TapArea()));
        var (outside, middle) = (new Vector2(100, 100), new Vector2(960, 540));
        Touches.Touch(0, TouchPhase.Pressed, outside);
        // The mark has to be set after the press, which creates the finger, and before the move,
        // which would otherwise pan the map.
        Fingers.Down[0].DragsWorldObject = true;
        Touches.Touch(0, TouchPhase.Moved, middle);
        Assert.Equal(Vector2.Zero, Gestures.Pan);
        Touches.Touch(0, TouchPhase.Released, middle);
        game.Tap(middle);
        // Neither the drop over the house nor a tap right after it reaches the house. After a
        // pause of half a second a tap counts again.
        Assert.Empty(taps);
        game.Run(0.5f);
        game.Tap(middle);
        Assert.Equal(["house"], taps);
    }

    [Fact]
    public void Two_fingers_make_a_pinch_gesture_and_no_taps()
    {
        using var game = new HeadlessGame();
        var taps = new List<string>();
        game.Spawn(new SceneObject("Camera") { Components = { new Camera() } });
        game.Spawn(CreateHouse("house", taps, 0, new TapArea()));
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(960, 540));
        Touches.Touch(1, TouchPhase.Pressed, new Vector2(1060, 540));
        Touches.Touch(1, TouchPhase.Moved, new Vector2(1160, 540));
        // The distance of the fingers grows from 100 to 200 pixels.
        Assert.Equal(0.5f, Gestures.Pinch, 0.001f);
        Assert.Equal(new Vector2(50, 0), Gestures.Pan); // the point between the fingers moved half as far
        Touches.Touch(1, TouchPhase.Released, new Vector2(1160, 540));
        Touches.Touch(0, TouchPhase.Released, new Vector2(960, 540));
        Assert.Empty(taps);
        Assert.Equal(0, Fingers.Count);
    }

    [Fact]
    public void Quick_taps_at_the_same_place_are_counted()
    {
        using var game = new HeadlessGame();
        var counts = new List<int>();
        // Each pair is a pause and a position. 2 pixels away after 0.1 s still counts as the same
        // place (2), 300 pixels away starts again at 1, and so does a pause of 1 s at the same
        // place.
        foreach (var (wait, x) in new[] { (0f, 100), (0.1f, 102), (0.1f, 400), (1f, 400) })
        {
            game.Run(wait);
            Touches.Touch(0, TouchPhase.Pressed, new Vector2(x, 100));
            // The count is read before the release, so it must already be known when the finger
            // goes down.
            counts.Add(Fingers.Find(0)!.TapCount);
            Touches.Touch(0, TouchPhase.Released, new Vector2(x, 100));
        }
        Assert.Equal([1, 2, 1, 1], counts);
    }
}
