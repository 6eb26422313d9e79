/*
 * Checks that places in the village are not covered by the controls on the screen, and that the
 * camera moves for that purpose only as far as it should. IsFree answers the first question for a
 * box in world coordinates. The tests set the shared camera, step the game so that the view
 * follows, and then convert between world and screen. Those about talks load a single moment with
 * MoveIntoView, tap it, lead the talk to its end with TalkToTheEnd and compare the camera before
 * and after.
 */
namespace Fernhallow.Tests;

/// <summary>What is to be seen or tapped in the village can be had out from under the controls that lie over it.</summary>
public sealed class ReachTests : VillageGame
{
    /// <summary>
    /// Relative to the foot of a thing: one unit wide and high, beginning 0.2 below it. Offset
    /// moves the box to its place.
    /// </summary>
    private static readonly RectF _sign = new(new Vector2(-0.5f, -0.2f), new Vector2(0.5f, 0.8f));

    private static CameraController Controller => CameraController.instance;

    [Fact]
    public void A_day_begins_with_whoever_stands_before_the_great_tree_over_the_goods()
    {
        foreach (var moment in (string[])["Trader", "Lanterns", "Bedtime", "Queue"]) Assert.True(IsFree(BoundsOf(moment)), moment);
    }

    [Fact]
    public void A_day_begins_with_the_next_price_beside_the_counters()
    {
        GridAreas_StateController.Instance.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(12);
        // The view at the beginning of a day is tested, so the game has to start again with the
        // area already unlocked.
        Restart();
        // Single also demands that exactly one sign has its full size.
        var sign = Scenes.FindAll<AreaSign>().Single(static s => s.Owner.Transform.Scale == Vector2.One);
        Assert.True(IsFree(Offset(new RectF(new Vector2(-0.5f, 0), new Vector2(0.5f, 1)), sign.Owner.Position)));
    }

    [Fact]
    public void Nothing_grows_under_the_name_of_a_button()
    {
        foreach (var name in InGameUIController.Instance.Owner.GetBelow<Label>(includeInactive: true))
        {
            // The label is converted to the screen and from there to the world, because
            // AreUncovered takes points of the world.
            var at = Controller.MainCamera.ToWorld(name.Owner.Transform.ToScreen(name.Owner.Transform.Bounds.Center));
            Assert.False(InGameUIController.Instance.AreUncovered([at]), name.Text);
        }
    }

    [Theory]
    [InlineData(1.8f)]
    [InlineData(3.3f)]
    [InlineData(5.4f)]
    public void Everything_can_be_seen_whole_from_near_and_from_far(float lens)
    {
        // Activities and areas share one dictionary, so a name that occurs twice would throw here.
        var things = TableFile.Read("activities").ToDictionary(static r => r.Text("name"), static r => BoundsOf(r.Text("name")));
        foreach (var area in GridController.Instance.GridAreas) things.Add(area.Id, Offset(_sign, area.FocusPoint));
        foreach (var (name, look) in things)
        {
            Controller.SetStaticZoom(lens);
            // Each thing is approached from the same view, so the result doesn't depend on the
            // thing before it.
            Controller.SetStaticPosition(new Vector2(2, 2));
            // Takes the middle of the lower edge and the height, not the centre of the box.
            Controller.BringIntoView(new Vector2(look.Center.X, look.Min.Y), look.Size.Y);
            Game.Step(2);
            Assert.True(IsFree(look), $"{name} from {Controller.MainCamera.Owner.Transform.WorldPosition}");
        }
    }

    [Fact]
    public void Who_sees_something_already_keeps_the_view_and_behind_a_button_it_moves_just_beside_it()
    {
        var before = Controller.CameraPosition;
        // The point is the camera's own position and thus in view already, for which the result is
        // 0.
        Assert.Equal(0, Controller.BringIntoView(before, 1));
        foreach (var control in InGameUIController.Instance.Bounds.ToArray())
        {
            Controller.SetStaticPosition(new Vector2(2, 2));
            Game.Step();
            var hidden = Controller.MainCamera.ToWorld(control.Center);
            // A box without size makes the five points of IsFree one and the same. This proves
            // that the place is really hidden before the camera is asked to move.
            Assert.False(IsFree(new RectF(hidden, hidden)));
            Controller.BringIntoView(hidden, 1);
            Game.Step(2);
            Assert.True(IsFree(Offset(_sign, hidden)), $"behind {control}");
            // The lower limit demands a movement, and the upper one forbids a jump that would put
            // the place far from where the player looked.
            Assert.InRange(Vector2.Distance(new Vector2(2, 2), Controller.CameraPosition), 0.1f, 2.6f);
        }
    }

    [Fact]
    public void A_farm_that_grows_ripe_behind_the_goods_comes_out_while_the_player_only_watches()
    {
        PlaceBuilding(BuildingIds.CarrotFarm);
        Scenes.Find<SpecialBuildingHarvestable>()!.Claim(); // sows it
        Game.Run(3);
        var farm = Building(BuildingIds.CarrotFarm);
        for (var i = 0; i < 6;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(2);
        Controller.SetStaticPosition(farm.Owner.Transform.WorldPosition + new Vector2(0, 2.8f));
        Game.Run(0.1f);
        // The farm has to be covered at first, or the last check would hold without any movement
        // of the camera.
        Assert.False(IsFree(Offset(_sign, farm.Owner.Transform.WorldPosition)));
        Game.Clock.JumpTo("2026-05-01 12:30");
        // No input is sent after the jump of the clock, so the game itself has to move the view.
        Game.Run(20);
        Game.SaveScreenshot("ripe-behind-goods");
        Assert.True(IsFree(Offset(_sign, farm.Owner.Transform.WorldPosition)));
    }

    [Theory]
    [InlineData("Treasure")]
    [InlineData("Trader")]
    public void The_map_stops_gliding_for_a_talk_and_follows_the_finger_right_after_it(string name)
    {
        var place = MoveIntoView(name);
        Controller.SetStaticPosition(place + new Vector2(0, 1.4f));
        Game.Run(4);
        // Leaves the map gliding when the tap comes. The place to tap is converted afterwards,
        // because the flick has moved the view.
        Flick();
        Game.Tap(Controller.MainCamera.ToScreen(place + new Vector2(0, 0.25f)));
        Game.Run(0.2f);
        Assert.True(GameStates.Is(GameState.Story));
        // Taken when the talk has begun. The comparison four seconds later is exact, so even a
        // slow rest of the glide would fail.
        var before = Controller.CameraPosition;
        Game.Run(4);
        Game.SaveScreenshot($"talk-{name}");
        Assert.Equal(before, Controller.CameraPosition);
        TalkToTheEnd();
        Controller.SetStaticPosition(new Vector2(2, 2));
        // The same flick from a known position must move the map again, which shows that the talk
        // has given the camera back.
        Flick();
        Assert.InRange(Vector2.Distance(new Vector2(2, 2), Controller.CameraPosition), 0.1f, 0.6f);
    }

    [Fact]
    public void A_moment_that_is_tapped_from_far_away_comes_near_for_its_talk_only()
    {
        var place = MoveIntoView("Boot");
        Game.Run(4);
        for (var i = 0; i < 9; i++)
        {
            Touches.Wheel(Screen.Size / 2, -Vector2.UnitY);
            Game.Step();
        }
        Controller.SetStaticPosition(new Vector2(2, 2));
        Game.Step();
        // Position and zoom are kept together, since the talk changes both and has to restore
        // both.
        var before = (Controller.CameraPosition, Controller.VirtualCamera.OrthographicSize);
        Game.Tap(Controller.MainCamera.ToScreen(place + new Vector2(0, 0.25f)));
        Game.Run(1);
        Assert.Equal((place, 3.3f), (Controller.CameraPosition, Controller.VirtualCamera.OrthographicSize));
        TalkToTheEnd();
        Game.Run(1);
        Assert.Equal(before, (Controller.CameraPosition, Controller.VirtualCamera.OrthographicSize));
    }

    [Theory]
    [InlineData("Boot", 0.97f, 0.6f)]
    [InlineData("Egg", 0.95f, 0.6f)]
    [InlineData("Boot", 0.5f, 0.95f)]
    public void A_moment_that_is_tapped_at_the_edge_of_the_picture_comes_into_it_whole_for_its_talk_only(string name, float x, float y)
    {
        var place = MoveIntoView(name);
        Game.Run(4);
        // Shifts the camera by the distance between the moment and the world point at the wanted
        // part of the screen. With x = 0.97 the moment then stands at 97 percent of the width.
        Controller.SetStaticPosition(Controller.CameraPosition + place - Controller.MainCamera.ToWorld(new Vector2(x, y) * Screen.Size));
        Game.Step();
        var before = Controller.CameraPosition;
        Game.Tap(Controller.MainCamera.ToScreen(place + new Vector2(0, 0.15f)));
        Game.Run(1.5f);
        Game.SaveScreenshot($"edge-{name}-{x}");
        Assert.True(GameStates.Is(GameState.Story));
        var drawn = MomentView.VisibleBoundsOf(name);
        var speakers = Scenes.FindAll<MomentView>().Single().Owner.GetBelow<Figure>().Select(static f => f.Owner.Position);
        // The box and the speakers are relative to the moment, hence the addition of its place
        // below.
        foreach (var part in (Vector2[])[drawn.Min, drawn.Max, .. speakers])
        {
            var seen = Controller.MainCamera.ToViewport(place + part);
            // Clamp leaves a point within the limits unchanged, so equality means that it is
            // inside. A point at (0.5, 0.3) would become (0.5, 0.4) and fail; the 0.001 allows for
            // rounding.
            Assert.Equal(Vector2.Clamp(seen, new Vector2(-0.001f, 0.4f), new Vector2(1.001f)), seen);
        }
        TalkToTheEnd();
        Game.Run(1);
        Assert.Equal(before, Controller.CameraPosition);
    }

    /// <returns>Where it stands.</returns>
    private static Vector2 MoveIntoView(string name)
    {
        var moment = NActivityDatabase.GetActivityByName(name)!;
        // The other activities go first, so that the named moment is the one left to be tapped.
        // The camera is not set here; callers do that with the returned place.
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([moment], out _);
        return VillageMoments.PositionOf(moment);
    }

    private void TalkToTheEnd()
    {
        // Each click or line is followed by a step of 0.1 seconds, in which the talk can go on or
        // leave the story state.
        for (; GameStates.Is(GameState.Story); Game.Step(0.1f))
        {
            // A running menu takes precedence and gets its last option; without one, each dialog
            // shown is moved to its next line.
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu) menu.ShownOptions[^1].Get<Button>()!.Click();
            else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
        }
    }

    private void Flick()
    {
        var (from, way) = (new Vector2(700, 500), new Vector2(60, 60));
        Touches.Touch(0, TouchPhase.Pressed, from);
        // Nine moves of 6 pixels in both directions, one per frame. The release follows without a
        // rest, so the map still has speed.
        for (var part = 0.1f; part < 1; part += 0.1f)
        {
            Touches.Touch(0, TouchPhase.Moved, from + way * part);
            Game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, from + way);
        Game.Step();
    }

    private static RectF BoundsOf(string moment) =>
        Offset(MomentView.VisibleBoundsOf(moment), VillageMoments.PositionOf(NActivityDatabase.GetActivityByName(moment)!));

    private static RectF Offset(RectF box, Vector2 offset) => new(box.Min + offset, box.Max + offset);

    /// <summary>
    /// Tests the four corners and the centre, each of which has to be uncovered.
    /// </summary>
    private static bool IsFree(RectF look) =>
        InGameUIController.Instance.AreUncovered(
        [look.Min, look.Max, new(look.Min.X, look.Max.Y), new(look.Max.X, look.Min.Y), look.Center]);
}
