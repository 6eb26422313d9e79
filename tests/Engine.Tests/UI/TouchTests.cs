/*
 * Checks which object gets a press, a click, a hover, a wheel turn or a key, and when input is
 * ignored. Tests build controls with Button, put them on a canvas with Screen, and send input to
 * Touches, Keys or the helpers of HeadlessGame. Handlers write to a captured list or counter,
 * which is compared with the expected calls. Input takes effect at once, without a frame, but many
 * rules depend on elapsed time, so the calls of Run and Step between two taps are part of what is
 * tested. Controls without an offset lie around (960, 540), the middle of the screen.
 */
namespace Fernhallow.Engine.Tests;

public class TouchTests
{
    /// <summary>Records which handlers were called, with the name of their object.</summary>
    private sealed class HandlerRecorder(List<string> events) : Component, IPressed, IReleased, IClicked, IHovered
    {
        public void OnPressed(Pointer pointer) => events.Add($"{Owner.Name} pressed");
        public void OnReleased(Pointer pointer) => events.Add($"{Owner.Name} released");
        public void OnClicked(Pointer pointer) => events.Add($"{Owner.Name} clicked");
        public void OnHoverBegan(Pointer pointer) => events.Add($"{Owner.Name} hovered");
        public void OnHoverEnded(Pointer pointer) => events.Add($"{Owner.Name} left");
    }

    /// <summary>
    /// Empties the list after reading it, so that the next assertion sees just the events that came
    /// later.
    /// </summary>
    private static string TakeEvents(List<string> events)
    {
        var text = string.Join(", ", events);
        events.Clear();
        return text;
    }

    /// <summary>
    /// The Image gives the button an area that touches can hit; the offsets count from the middle
    /// of the screen, so x: -300 is tapped at 660.
    /// </summary>
    private static SceneObject Button(string name, Action clicked, float x = 0, float y = 0, float width = 200, float height = 80)
    {
        var button = new Button();
        button.Clicked += clicked;
        return new SceneObject(name) { Rect = RectLayout.Center(width, height, x, y), Components = { new Image(), button } };
    }

    /// <summary>
    /// The order of the arguments matters: a later control lies in front of the earlier ones, and
    /// several tests rely on this to cover a button.
    /// </summary>
    private static SceneObject Screen(params SceneObject[] controls)
    {
        var canvas = new SceneObject("Canvas") { Components = { new Canvas() } };
        canvas.Children.Add(controls);
        return canvas;
    }

    [Fact]
    public void An_object_without_a_size_does_not_block_touches()
    {
        using var game = new HeadlessGame();
        var events = new List<string>();
        var closed = new SceneObject("closed") { Rect = RectLayout.Fill(), Children = { Button("hidden", () => events.Add("hidden")) } };
        // The closed object comes after "seen" and would cover it at full size, so the tap reaches
        // "seen" only if both the closed object and its child are skipped.
        closed.Transform.Scale = Vector2.Zero;
        game.Spawn(Screen(Button("seen", () => events.Add("seen")), closed));
        game.Tap(new Vector2(960, 540));
        Assert.Equal("seen", TakeEvents(events));
    }

    [Fact]
    public void A_touch_immediately_calls_the_handler_of_the_touched_object_or_of_its_nearest_parent()
    {
        using var game = new HeadlessGame();
        var events = new List<string>();
        // The picture has no handler of its own, so its touches must go up to the card.
        var image = new SceneObject("picture") { Rect = RectLayout.Center(50, 50), Components = { new Image() } };
        game.Spawn(
            Screen(new SceneObject("card")
            { Rect = RectLayout.Center(300, 300), Components = { new Image(), new HandlerRecorder(events) }, Children = { image } }));

        // No frame runs between the touches of this test, which proves that handlers are called
        // from within Touch itself.
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(960, 540));
        Assert.Equal("card hovered, card pressed", TakeEvents(events));
        Assert.True(EventSystem.IsOverUI(0));
        Assert.True(Fingers.Find(0)!.StartedOverUI);

        // The card reaches from 810 to 1110, so this point is outside it. The card still gets the
        // release, since the press began there.
        Touches.Touch(0, TouchPhase.Moved, new Vector2(100, 100));
        Touches.Touch(0, TouchPhase.Released, new Vector2(100, 100));
        Assert.Equal("card left, card released", TakeEvents(events)); // there is no click, because the finger was released elsewhere

        Touches.Touch(0, TouchPhase.Pressed, new Vector2(960, 540));
        // A slip of one pixel still counts as a click. The order is part of the contract: the
        // click follows the release, and the hover ends last.
        Touches.Touch(0, TouchPhase.Released, new Vector2(961, 540));
        Assert.Equal("card hovered, card pressed, card released, card clicked, card left", TakeEvents(events));
        // Hits are listed from front to back, and objects without a handler are included.
        Assert.Equal(["picture", "card"], EventSystem.HitsAt(new Vector2(960, 540)).Select(h => h.Name));
    }

    [Fact]
    public void A_tap_without_an_effect_raises_Missed()
    {
        using var game = new HeadlessGame();
        var (events, missed) = (new List<string>(), new List<string?>());
        // The second argument is the control that was tapped in vain, or null if there was none at
        // that place.
        Touches.Missed += (_, c) => missed.Add(c?.Owner.Name);
        var (awake, asleep) = (Button("awake", () => events.Add("clicked"), x: -300), Button("asleep", () => events.Add("never"), x: 300));
        asleep.Get<Button>()!.Interactable = false;
        game.Spawn(Screen(new SceneObject("curtain") { Rect = RectLayout.Fill(), Components = { new Image() } }, awake, asleep));
        // These points are the middles of "awake" (960 - 300), "asleep" (960 + 300) and the bare
        // curtain between them. The first one works and is not reported as missed.
        foreach (var x in (float[])[660, 1260, 960])
        {
            game.Tap(new Vector2(x, 540));
            game.Run(0.5f);
        }
        Assert.Equal(["clicked"], events);
        Assert.Equal(["asleep", null], missed);
        Touches.LockInput(); // after this call, controls ignore taps for a moment
        game.Tap(new Vector2(660, 540));
        // The locked tap adds no click, but it is reported together with the control that it would
        // have used.
        Assert.Equal((1, "awake"), (events.Count, missed[^1]));
    }

    [Fact]
    public void A_touch_in_the_corner_of_a_round_button_hits_the_object_behind_it()
    {
        using var game = new HeadlessGame();
        var (round, behind) = (
            Button("round", static () => { }, width: 100, height: 100), Button("behind", static () => { }, width: 400, height: 400));
        round.Get<Image>()!.IsRound = true;
        game.Spawn(Screen(behind, round));
        // The radius is 50. This point is 34 * 1.414 = 48 away from the middle and thus inside the
        // circle.
        Assert.Equal("round", EventSystem.HitsAt(new Vector2(960 + 34, 540 + 34))[0].Name);
        // At 42 * 1.414 = 59 the point is outside the circle, although it is still inside the
        // square of 100 by 100.
        Assert.Equal("behind", EventSystem.HitsAt(new Vector2(960 + 42, 540 + 42))[0].Name);
    }

    [Fact]
    public void Only_a_visible_and_enabled_button_gets_the_click()
    {
        using var game = new HeadlessGame();
        var clicks = new List<string>();
        var back = Button("back", () => clicks.Add("back"));
        var front = Button("front", () => clicks.Add("front"));
        var window = new SceneObject("window") { Rect = RectLayout.Fill(), Components = { new Group() }, Children = { front } };
        // The higher order puts this canvas in front, even though it is spawned before the canvas
        // of the back button.
        var top = new SceneObject("Top") { Components = { new Canvas { Order = 5 } }, Children = { window } };
        game.Spawn(top);
        game.Spawn(Screen(back));
        var group = window.Get<Group>()!;
        var canvas = top.Get<Canvas>()!;

        string Click()
        {
            clicks.Clear();
            game.Run(0.5f); // the next tap must not count as a double click
            game.Tap(new Vector2(960, 540));
            return string.Join(",", clicks);
        }

        Assert.Equal("front", Click());
        group.Interactable = false;
        Assert.Equal("", Click()); // the window still blocks the button behind it
        Assert.Equal(ControlState.Disabled, front.Get<Button>()!.State);
        group.BlocksTouches = false;
        Assert.Equal("back", Click());
        // Both settings are restored first, so that the opacity alone explains the next result.
        group.BlocksTouches = group.Interactable = true;
        group.Opacity = 0;
        Assert.Equal("back", Click()); // an invisible group blocks nothing
        group.FadeTo(1, 0.1f);
        // Longer than the fade of 0.1 s, so the group is fully visible again when the tap comes.
        game.Run(0.2f);
        Assert.Equal("front", Click());
        canvas.Enabled = false;
        Assert.Equal("back", Click());
        Assert.True(front.ActiveInScene); // the button is hidden, but still active
        canvas.Enabled = true;
        EventSystem.Enabled = false;
        Assert.Equal("", Click());
    }

    [Theory]
    [InlineData(0.1f, 10, "front")] // all ten clicks are so fast that none of them reaches the button behind
    [InlineData(0.2f, 9, "front back")] // after two seconds, a click reaches the button behind
    [InlineData(0.3f, 1, "front back back")]
    [InlineData(0.45f, 1, "front back back")]
    [InlineData(0.55f, 0, "front back back")]
    public void Quick_clicks_do_not_hit_a_button_that_the_first_click_has_uncovered(float interval, int lost, string events)
    {
        using var game = new HeadlessGame();
        var clicks = new List<string>();
        // Declared before it is assigned because the handler refers to it. The handler first runs
        // on a tap, when the variable has its value.
        SceneObject front = null!;
        front = Button("front", () =>
        {
            clicks.Add("front");
            front.Active = false;
        });
        game.Spawn(Screen(Button("back", () => clicks.Add("back")), front));
        // The taps are the expected clicks plus the lost ones. For 0.2 s these are 2 + 9 = 11
        // taps, and the last comes 10 * 0.2 = 2 s after the first. The cases of 0.45 s and 0.55 s
        // enclose the pause after which a single further tap counts again.
        for (var click = 0; click < events.Split(' ').Length + lost; click++)
        {
            // Each tap moves by 3 pixels, as a real hand would. Even the eleventh, at 990, stays
            // on the buttons, which reach from 860 to 1060.
            game.Tap(new Vector2(960 + 3 * click, 540));
            game.Run(interval);
        }
        Assert.Equal(events, string.Join(' ', clicks));
    }

    [Fact]
    public void A_tap_during_a_long_frame_does_not_hit_a_button_that_becomes_visible_afterwards()
    {
        using var game = new HeadlessGame();
        var clicks = new List<string>();
        SceneObject front = null!;
        front = Button("front", () =>
        {
            clicks.Add("front");
            front.Active = false;
        });
        game.Spawn(Screen(Button("back", () => clicks.Add("back")), front));
        // Sends a tap that is timed the given number of seconds after the start of the current
        // frame, so that it can lie inside a long frame that Step completes afterwards.
        void Tap(double after)
        {
            HeadlessGame.Touch(after, TouchPhase.Pressed, new Vector2(960, 540));
            HeadlessGame.Touch(after + 0.05, TouchPhase.Released, new Vector2(960, 540));
        }

        Tap(0);
        game.Step();
        foreach (var after in (double[])[0.2, 0.4, 0.6]) Tap(after); // these taps happen during the long frame
        game.Step(0.8f);
        // This tap is 0.8 + 0.01 - 0.6 = 0.21 s later than the previous one, so it still belongs
        // to the quick series and must not reach the button behind.
        Tap(0.01);
        Assert.Equal(["front"], clicks);
        // After this pause the series is over, and the next tap may hit the uncovered button.
        game.Run(0.6f);
        Tap(0);
        Assert.Equal(["front", "back"], clicks);

        game.Step();
        Touches.LockInput(); // the game calls this when a window has opened by itself
        // The tap is timed 0.6 s after the lock but falls into the same frame, before the player
        // could see a new picture. It must be ignored, and so must the next one, 0.3 s later.
        Tap(0.6);
        game.Step(0.8f);
        Tap(0.1);
        Assert.Equal(2, clicks.Count);
    }

    [Fact]
    public void Double_taps_are_recognised_by_the_time_of_the_input_not_of_the_frame()
    {
        using var game = new HeadlessGame();
        var counts = new List<int>();
        Gestures.Tapped += f => counts.Add(f.TapCount);
        // The taps happen at 0.1, 0.7, 0.9 and 1.6 s, so the gaps are 0.6, 0.2 and 0.7 s, and only
        // the third tap makes a double tap. The first two share a frame, because a frame of 0 is
        // skipped; counted by frames, they would wrongly belong together.
        foreach (var (after, frame) in ((double, float)[])[(0.1, 0), (0.7, 0.8f), (0.1, 0.5f), (0.3, 0.5f)])
        {
            HeadlessGame.Touch(after, TouchPhase.Pressed, new Vector2(960, 540));
            HeadlessGame.Touch(after, TouchPhase.Released, new Vector2(960, 540));
            if (frame > 0) game.Step(frame);
        }
        Assert.Equal([1, 1, 2, 1], counts);
    }

    [Theory]
    [InlineData(1 / 60f)]
    [InlineData(1 / 144f)]
    [InlineData(1 / 240f)]
    [InlineData(0.4f)] // the whole swipe happens within one frame
    public void A_swiped_list_glides_equally_far_at_every_frame_rate(float frame)
    {
        using var game = new HeadlessGame();
        var content = new SceneObject("Content") { Rect = RectLayout.Row(1, 9000) };
        var list = new SceneObject("list")
        {
            Rect = RectLayout.Center(300, 900), Components = { new Image(), new ScrollView() },
            Children = { content }
        };
        game.Spawn(Screen(list));
        game.Step(frame);
        // The function below reads the variable "at" when it is called, so the loop can move the
        // finger by changing it.
        var (start, began, at) = (content.Transform.Offset.Y, Time.RealSeconds, new Vector2(960, 300));
        // Runs frames until the given time lies within the current one, then sends the touch with
        // its exact offset. At 60 frames a second, the touch at 0.024 s needs one frame first and
        // is sent 0.024 - 0.0167 = 0.0073 s into the next. At 0.4 s a frame, no frame runs before
        // the release.
        void SendTouch(TouchPhase phase, double time)
        {
            while (time >= Time.RealSeconds + frame - began) game.Step(frame);
            HeadlessGame.Touch(began + time - Time.RealSeconds, phase, at);
        }

        SendTouch(TouchPhase.Pressed, 0);
        // a mouse reports its position 125 times a second
        for (var step = 1; step <= 20; step++, at.Y += 12) SendTouch(TouchPhase.Moved, step * 0.008);
        // The finger has moved from 300 to 540 by now, at 12 / 0.008 = 1500 pixels a second.
        SendTouch(TouchPhase.Released, 0.172);
        game.Run(4, frame);
        // The drag accounts for up to 240 units and gliding for the rest. The range is the same
        // for each frame length, so speed and slowing down must not depend on it.
        Assert.InRange(content.Transform.Offset.Y - start, 600, 700);
    }

    [Fact]
    public void Two_slow_clicks_are_a_double_click_if_the_operating_system_reports_a_double_click()
    {
        using var game = new HeadlessGame();
        var clicks = new List<string>();
        SceneObject front = null!;
        front = Button("front", () => front.Active = false);
        game.Spawn(Screen(Button("back", () => clicks.Add("back")), front));
        var middle = new Vector2(960, 540);
        game.Tap(middle);
        // Long enough for an ordinary second tap to count again, so the ignored click below is due
        // to the double click flag alone.
        game.Run(0.8f);
        Touches.Touch(0, TouchPhase.Pressed, middle, isDoubleClick: true);
        Touches.Touch(0, TouchPhase.Released, middle);
        Assert.Empty(clicks);
        // The pause ends the effect of the double click, and a normal tap then reaches the
        // uncovered button.
        game.Run(0.4f);
        game.Tap(middle);
        Assert.Equal(["back"], clicks);
    }

    [Fact]
    public void Quick_touches_can_hit_two_small_buttons_and_drag_a_list_that_has_just_appeared()
    {
        using var game = new HeadlessGame();
        var clicks = new List<string>();
        // The buttons reach from 931 to 959 and from 961 to 989. Two taps without any pause must
        // both count, since they hit different buttons and neither uncovers anything.
        var (left, right) =
            (Button("left", () => clicks.Add("left"), x: -15, width: 28), Button("right", () => clicks.Add("right"), x: 15, width: 28));
        var list = new SceneObject("list")
        {
            Rect = RectLayout.Center(400, 300), Active = false, Components = { new Image(), new ScrollView() },
            Children = { new SceneObject("Content") { Rect = RectLayout.Row(1, 900) } },
        };
        game.Spawn(Screen(left, right, list));
        game.Tap(new Vector2(950, 540));
        game.Tap(new Vector2(970, 540));
        Assert.Equal(["left", "right"], clicks);

        // The list now covers the buttons, and the drag starts at once: a fresh list may be
        // dragged although a quick click might be ignored.
        list.Active = true;
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(970, 540));
        for (var distance = 0; distance <= 100; distance += 20)
        {
            Touches.Touch(0, TouchPhase.Moved, new Vector2(970, 540 + distance));
            game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, new Vector2(970, 640));
        // The content can scroll by 900 - 300 = 600 units, so a drag of 100 leads to about 1 - 100
        // / 600 = 0.83. The range leaves room for the distance at which a drag begins and for
        // gliding.
        Assert.InRange(list.Get<ScrollView>()!.NormalizedPosition.Y, 0.7f, 0.95f);
    }

    [Fact]
    public void A_button_that_moves_away_under_a_still_finger_is_clicked()
    {
        using var game = new HeadlessGame();
        var (clicks, missed) = (0, 0);
        Touches.Missed += (_, _) => missed++;
        var (cross, curtain) =
            (Button("cross", () => clicks++, width: 60), new SceneObject("curtain") { Components = { new Canvas { Order = 2 } } });
        curtain.Children.Add(new SceneObject("picture") { Rect = RectLayout.Fill(), Components = { new Image() } });
        game.Spawn(Screen(new SceneObject("panel") { Rect = RectLayout.Center(900, 600), Components = { new Image() } }, cross));
        foreach (var isCovered in (bool[])[false, true])
        {
            // The second round needs the button under the finger again, since the first round has
            // moved it away.
            cross.Transform.Offset = Vector2.Zero;
            Touches.Touch(0, TouchPhase.Pressed, new Vector2(960, 540));
            // The button now reaches from 980 to 1040, so the finger at 960 is released over the
            // panel. The click counts because the finger itself did not move.
            cross.Transform.Offset = new Vector2(50, 0);
            if (isCovered) game.Spawn(curtain);
            Touches.Touch(0, TouchPhase.Released, new Vector2(960, 540));
            // The click count stays at 1 in the second round: once the curtain covers the place,
            // the release is reported as missed instead.
            Assert.Equal((1, isCovered ? 1 : 0), (clicks, missed));
            game.Run(1);
        }
    }

    [Fact]
    public void Two_fingers_on_a_button_that_opens_a_window_click_it_only_once()
    {
        using var game = new HeadlessGame();
        var clicks = 0;
        var window = new SceneObject("window") { Active = false, Rect = RectLayout.Fill(), Components = { new Image() } };
        game.Spawn(Screen(Button("open", () =>
        {
            clicks++;
            window.Active = true;
        }), window));
        // Both fingers are down before either is released. The first release opens the window over
        // the button, and the second must then have no effect.
        for (var finger = 0; finger < 2; finger++) Touches.Touch(finger, TouchPhase.Pressed, new Vector2(950 + 20 * finger, 540));
        for (var finger = 0; finger < 2; finger++) Touches.Touch(finger, TouchPhase.Released, new Vector2(950 + 20 * finger, 540));
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Masks_and_spotlights_determine_which_taps_reach_a_button()
    {
        using var game = new HeadlessGame();
        var clicks = 0;
        var spotlight = new Spotlight();
        var masked = new SceneObject("view")
        {
            Rect = RectLayout.Center(100, 100), Components = { new Mask() },
            Children = { Button("wide", () => clicks++, width: 600) }
        };
        game.Spawn(Screen(masked, new SceneObject("dark") { Rect = RectLayout.Fill(), Components = { spotlight } }));

        game.Tap(new Vector2(960, 540));
        Assert.Equal(0, clicks); // the spotlight has no hole yet
        game.Run(0.5f);
        // The hole now follows the target, which reaches 50 units from the middle in each
        // direction.
        spotlight.Target = masked;
        game.Tap(new Vector2(960, 540));
        Assert.Equal(1, clicks);
        game.Run(0.5f);
        // The mask ends at 50, yet this tap is a click: near the target, the margin of the hole
        // counts for it.
        game.Tap(new Vector2(960 + 60, 540)); // taps beside the target, but still inside the hole
        Assert.Equal(2, clicks);
        game.Run(0.5f);
        // The margin is between 10 and 20 units wide, so 70 lies on the dark part.
        game.Tap(new Vector2(960 + 70, 540));
        Assert.Equal(2, clicks);
        clicks = 1;
        spotlight.Target = null;
        // A hole set by hand extends 400 units from the middle, so the mask is the only thing that
        // can stop the next tap.
        spotlight.Hole = new RectF(new Vector2(-400), new Vector2(400));
        game.Tap(new Vector2(960 + 80, 540));
        Assert.Equal(1, clicks); // the tap was inside the hole, but the mask cuts off this part of the button
        game.Tap(new Vector2(960 + 40, 540));
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void A_dragged_list_cancels_the_click_on_its_button_and_stops_at_its_ends()
    {
        using var game = new HeadlessGame();
        var clicks = 0;
        var content = new SceneObject("Content") { Rect = RectLayout.Row(1, 900), Children = { Button("item", () => clicks++, y: 400) } };
        var scroll = new ScrollView();
        game.Spawn(
            Screen(new SceneObject("list")
            { Rect = RectLayout.Center(300, 300), Components = { new Image(), new Mask(), scroll }, Children = { content } }));
        game.Step();
        Assert.Equal(new Vector2(0, 1), scroll.NormalizedPosition);

        // The middle of the item: the list starts at the top of its content, and the item lies 50
        // units below the upper edge of the view at 690.
        var at = new Vector2(960, 640);
        Touches.Touch(0, TouchPhase.Pressed, at);
        for (var i = 0; i < 10; i++)
        {
            // The finger travels 10 * 6 = 60 units in total, and the position is raised before it
            // is sent.
            Touches.Touch(0, TouchPhase.Moved, at += new Vector2(0, 6));
            game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, at);
        Assert.Equal(0, clicks);
        // The content can scroll by 900 - 300 = 600 units, so 60 of them lower the position from 1
        // to 0.9.
        Assert.Equal(0.9f, scroll.NormalizedPosition.Y, 0.03f);
        game.Run(4); // the list glides on and stops
        var end = scroll.NormalizedPosition;
        Assert.InRange(end.Y, 0, 0.9f);
        game.Run(0.1f);
        Assert.Equal(end, scroll.NormalizedPosition);

        // Far more than the list can scroll, so it has to stop at its upper end. The list uses up
        // this turn, and Gestures.Wheel stays 0; a turn outside the list is passed on to it.
        Touches.Wheel(new Vector2(960, 540), new Vector2(0, 50));
        game.Run(3);
        Assert.Equal(1, scroll.NormalizedPosition.Y, 0.01f);
        Assert.Equal(0, Gestures.Wheel);
        Touches.Wheel(new Vector2(5, 5), new Vector2(0, 1));
        Assert.Equal(1, Gestures.Wheel);

        scroll.NormalizedPosition = new Vector2(0, 0.25f);
        Assert.Equal(0.25f, scroll.NormalizedPosition.Y, 0.001f);
        scroll.ScrollIntoView(content.Children[0]);
        // The top of the item is 10 units below the top of the content, so it is fully visible
        // from about 1 - 10 / 600 = 0.98 upwards.
        Assert.InRange(scroll.NormalizedPosition.Y, 0.9f, 1);
    }

    [Theory]
    [InlineData(200, 1)]
    [InlineData(2000, 0)]
    public void A_press_that_slips_is_a_click_if_the_list_is_too_short_to_scroll(float height, int expected)
    {
        using var game = new HeadlessGame();
        var clicks = 0;
        var rowObject = Button("row", () => clicks++);
        rowObject.Rect = RectLayout.At(0.5f, 1, 300, 100, 0, -50);
        var content = new SceneObject("Content") { Rect = RectLayout.At(0.5f, 1, 400, height, 0, -height / 2), Children = { rowObject } };
        game.Spawn(Screen(new SceneObject("list")
        {
            Rect = RectLayout.Center(400, 400), Components = { new Image(), new ScrollView() }, Children = { content },
        }));
        game.Step();
        var row = rowObject.Transform;
        var at = row.ToScreen(row.Bounds.Center);
        Touches.Touch(0, TouchPhase.Pressed, at);
        // The finger slips by 20 units and stays on the row, which reaches 50 units from its
        // middle. A content of 200 in a view of 400 cannot scroll, so the click survives; one of
        // 2000 starts a drag, which cancels it.
        for (var distance = 4; distance <= 20; distance += 4) Touches.Touch(0, TouchPhase.Moved, at + new Vector2(0, distance));
        Touches.Touch(0, TouchPhase.Released, at + new Vector2(0, 20));
        Assert.Equal(expected, clicks);
    }

    [Fact]
    public void Enter_and_Space_use_the_only_control_without_Tab_but_not_while_taps_are_ignored()
    {
        using var game = new HeadlessGame();
        var clicks = 0;
        game.Spawn(Screen(Button("go on", () => clicks++)));
        Keys.Down(Key.Enter);
        // Holding the key down sends repeats, which must not click again: Enter counts once and
        // Space once, which makes 2.
        for (var i = 0; i < 9; i++) Keys.Down(Key.Enter, repeats: true);
        Keys.Up(Key.Enter);
        game.Press(Key.Space);
        Assert.Equal(2, clicks);
        Touches.LockInput();
        game.Press(Key.Space);
        Assert.Equal(2, clicks);
        game.Run(1);
        game.Press(Key.Space);
        Assert.Equal(3, clicks);
    }

    [Fact]
    public void Tab_scrolls_a_list_to_its_next_button()
    {
        using var game = new HeadlessGame();
        var clicks = new List<int>();
        var content = new SceneObject("Content") { Rect = RectLayout.At(0.5f, 1, 400, 1000, 0, -500) };
        for (var row = 0; row < 10; row++)
        {
            // The handler needs a copy of its own, because all handlers would otherwise share the
            // loop variable and report 10.
            var number = row;
            var button = Button($"row {row}", () => clicks.Add(number));
            button.Rect = RectLayout.At(0.5f, 1, 300, 80, 0, -50 - 100 * row);
            content.Children.Add(button);
        }
        game.Spawn(Screen(new SceneObject("list")
        {
            Rect = RectLayout.Center(400, 300), Components = { new Image(), new ScrollView(), new Mask() }, Children = { content },
        }));
        game.Step();
        // The view shows about three of the ten rows, so Tab must scroll before Enter can click.
        // The eleventh Tab wraps around to the first row.
        for (var row = 0; row < 11; row++)
        {
            game.Press(Key.Tab);
            game.Press(Key.Enter);
        }
        Assert.Equal([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 0], clicks);
    }

    [Fact]
    public void The_keyboard_only_reaches_buttons_that_can_be_tapped()
    {
        using var game = new HeadlessGame();
        var clicks = new List<string>();
        var window = new SceneObject("window") { Rect = RectLayout.Center(700, 300), Components = { new Image() } };
        var greyed = Button("greyed", () => clicks.Add("greyed"), x: -240);
        greyed.Get<Button>()!.Interactable = false;
        window.Children.Add([greyed, Button("yes", () => clicks.Add("yes")), Button("no", () => clicks.Add("no"), x: 240)]);
        // The left edge is at 960 + 1300 - 100 = 2160, which is beyond the right edge of the
        // screen.
        var beyondScreen = Button("beyond", () => clicks.Add("beyond"), x: 1300);
        game.Spawn(Screen(Button("covered", () => clicks.Add("covered")), beyondScreen, window));
        game.Press(Key.Enter); // no control has the focus yet
        // Tab goes to "yes", then to "no" and back to "yes"; the disabled, the covered and the
        // distant button are passed over.
        foreach (var key in new[] { Key.Tab, Key.Enter, Key.Tab, Key.Space, Key.Tab, Key.Enter }) game.Press(key);
        Assert.Equal(["yes", "no", "yes"], clicks);
    }

    [Fact]
    public void A_press_selects_the_button_and_an_exception_does_not_stop_other_handlers()
    {
        using var game = new HeadlessGame();
        game.Expect("No.");
        var events = "";
        var button = Button("first", () => throw new InvalidOperationException("No."));
        // A plain call of a C# event ends at the first listener that throws, so this one is
        // reached only if the listeners are called separately.
        button.Get<Button>()!.Clicked += () => events += "second listener";
        game.Spawn(Screen(button));
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(960, 540));
        // The press alone selects the button, before the finger is released.
        Assert.Same(button, EventSystem.Selected);
        Touches.Touch(0, TouchPhase.Released, new Vector2(960, 540));
        Assert.Equal("second listener", events);
        game.Tap(new Vector2(5, 5));
        Assert.Null(EventSystem.Selected);
    }
}
