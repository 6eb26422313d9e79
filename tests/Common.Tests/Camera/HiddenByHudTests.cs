/*
 * Tests in the running village that the HUD doesn't cover what the player has to see, and that the
 * camera moves, zooms and returns as it should around dialogues. A test usually sets the camera to
 * a known place, triggers a move or a tap, lets the game run and then checks world rectangles with
 * IsFree. BoundsOf and Offset supply these rectangles. The dialogue tests use MoveIntoView to load
 * a single moment and FinishDialogue to leave the story state again.
 */
namespace Fernhallow.Tests;

/// <summary>Moments, signs and farms of the village are not hidden behind the HUD, or the camera moves until they are visible.</summary>
public sealed class HiddenByHudTests : VillageGame
{
    /// <summary>
    /// Area of a sign relative to its position: one unit wide and one unit high, from 0.2 below to
    /// 0.8 above. Offset turns it into a world rectangle.
    /// </summary>
    private static readonly RectF _sign = new(new Vector2(-0.5f, -0.2f), new Vector2(0.5f, 0.8f));

    private static CameraController Controller => CameraController.instance;

    [Fact]
    public void Moments_in_front_of_the_great_tree_are_visible_when_the_game_starts()
    {
        foreach (var moment in (string[])["Trader", "Lanterns", "Bedtime", "Queue"]) Assert.True(IsFree(BoundsOf(moment)), moment);
    }

    [Fact]
    public void The_sign_with_the_price_of_the_next_area_is_visible_after_a_restart()
    {
        GridAreas_StateController.Instance.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(12);
        Restart();
        // Single throws unless exactly one sign is at full scale, so the test also fails if no
        // sign or a second one is shown.
        var sign = Scenes.FindAll<AreaSign>().Single(static s => s.Owner.Transform.Scale == Vector2.One);
        Assert.True(IsFree(Offset(new RectF(new Vector2(-0.5f, 0), new Vector2(0.5f, 1)), sign.Owner.Position)));
    }

    [Fact]
    public void The_label_of_a_hud_button_counts_as_part_of_the_button()
    {
        foreach (var name in InGameUIController.Instance.Owner.GetBelow<Label>(includeInactive: true))
        {
            // AreUncovered expects world points, so the centre of the label is converted from the
            // label's own space to the screen and from there to the world.
            var at = Controller.MainCamera.ToWorld(name.Owner.Transform.ToScreen(name.Owner.Transform.Bounds.Center));
            Assert.False(InGameUIController.Instance.AreUncovered([at]), name.Text);
        }
    }

    [Theory]
    [InlineData(1.8f)]
    [InlineData(3.3f)]
    [InlineData(5.4f)]
    public void BringIntoView_uncovers_every_moment_and_area_sign_at_any_zoom(float orthographicSize)
    {
        // Collects every row of the table, so a new activity is tested without a change here. A
        // duplicate name, or an area ID that equals a name, makes the test throw.
        var targets = TableFile.Read("activities").ToDictionary(static r => r.Text("name"), static r => BoundsOf(r.Text("name")));
        foreach (var area in GridController.Instance.GridAreas) targets.Add(area.Id, Offset(_sign, area.FocusPoint));
        foreach (var (name, bounds) in targets)
        {
            // Zoom and position are set again for each target, so that no target profits from the
            // camera move of the one before.
            Controller.SetStaticZoom(orthographicSize);
            Controller.SetStaticPosition(new Vector2(2, 2));
            // The target is given as the middle of its lower edge and its height, not as a
            // rectangle.
            Controller.BringIntoView(new Vector2(bounds.Center.X, bounds.Min.Y), bounds.Size.Y);
            Game.Step(2);
            Assert.True(IsFree(bounds), $"{name} from {Controller.MainCamera.Owner.Transform.WorldPosition}");
        }
    }

    [Fact]
    public void The_camera_moves_only_if_a_point_is_hidden_and_no_further_than_needed()
    {
        var before = Controller.CameraPosition;
        // The camera already stands at this point, so nothing has to move and the result is 0.
        Assert.Equal(0, Controller.BringIntoView(before, 1));
        foreach (var control in InGameUIController.Instance.Bounds.ToArray())
        {
            Controller.SetStaticPosition(new Vector2(2, 2));
            Game.Step();
            // The centre of a HUD control is surely behind that control. The next line confirms it
            // with a rectangle without size, whose five test points are the same.
            var hidden = Controller.MainCamera.ToWorld(control.Center);
            Assert.False(IsFree(new RectF(hidden, hidden)));
            Controller.BringIntoView(hidden, 1);
            Game.Step(2);
            Assert.True(IsFree(Offset(_sign, hidden)), $"behind {control}");
            // The lower limit proves that the camera moved at all, the upper one that it didn't go
            // much further than needed.
            Assert.InRange(Vector2.Distance(new Vector2(2, 2), Controller.CameraPosition), 0.1f, 2.6f);
        }
    }

    [Fact]
    public void The_camera_uncovers_a_ripe_farm_while_the_player_is_idle()
    {
        PlaceBuilding(BuildingIds.CarrotFarm);
        Scenes.Find<SpecialBuildingHarvestable>()!.Claim(); // Claim() sows the empty farm
        Game.Run(3);
        var farm = Building(BuildingIds.CarrotFarm);
        for (var i = 0; i < 6;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(2);
        // The camera stands 2.8 units above the farm, so the farm is low in the view. The check
        // below makes sure that the HUD hides it before the wait begins.
        Controller.SetStaticPosition(farm.Owner.Transform.WorldPosition + new Vector2(0, 2.8f));
        Game.Run(0.1f);
        Assert.False(IsFree(Offset(_sign, farm.Owner.Transform.WorldPosition)));
        // The jump in time lets the farm ripen, and the 20 seconds without any touch after it make
        // the player count as idle.
        Game.Clock.JumpTo("2026-05-01 12:30");
        Game.Run(20);
        Game.SaveScreenshot("ripe-behind-goods");
        Assert.True(IsFree(Offset(_sign, farm.Owner.Transform.WorldPosition)));
    }

    [Theory]
    [InlineData("Treasure")]
    [InlineData("Trader")]
    public void The_map_stops_gliding_during_a_dialogue_and_can_be_dragged_again_afterwards(string name)
    {
        var place = MoveIntoView(name);
        Controller.SetStaticPosition(place + new Vector2(0, 1.4f));
        Game.Run(4);
        // The map is still gliding from this flick when the tap opens the dialogue; without it the
        // test couldn't show that the gliding stops.
        Flick();
        Game.Tap(Controller.MainCamera.ToScreen(place + new Vector2(0, 0.25f)));
        Game.Run(0.2f);
        Assert.True(GameStates.Is(GameState.Story));
        // Taken once the dialogue is open. After 4 more seconds the position must be exactly the
        // same, so even slow gliding fails.
        var before = Controller.CameraPosition;
        Game.Run(4);
        Game.SaveScreenshot($"talk-{name}");
        Assert.Equal(before, Controller.CameraPosition);
        FinishDialogue();
        Controller.SetStaticPosition(new Vector2(2, 2));
        Flick();
        // The same flick has to move the map again, which shows that dragging was given back after
        // the dialogue.
        Assert.InRange(Vector2.Distance(new Vector2(2, 2), Controller.CameraPosition), 0.1f, 0.6f);
    }

    [Fact]
    public void The_camera_zooms_in_on_a_tapped_moment_until_its_dialogue_ends()
    {
        var place = MoveIntoView("Boot");
        Game.Run(4);
        // Turns the wheel nine times in the direction that zooms out, so that the zoom to 3.3
        // during the dialogue is a visible change.
        for (var i = 0; i < 9; i++)
        {
            Touches.Wheel(Screen.Size / 2, -Vector2.UnitY);
            Game.Step();
        }
        Controller.SetStaticPosition(new Vector2(2, 2));
        Game.Step();
        // Position and zoom are kept together, because both must be restored exactly when the
        // dialogue ends.
        var before = (Controller.CameraPosition, Controller.VirtualCamera.OrthographicSize);
        Game.Tap(Controller.MainCamera.ToScreen(place + new Vector2(0, 0.25f)));
        Game.Run(1);
        Assert.Equal((place, 3.3f), (Controller.CameraPosition, Controller.VirtualCamera.OrthographicSize));
        FinishDialogue();
        Game.Run(1);
        Assert.Equal(before, (Controller.CameraPosition, Controller.VirtualCamera.OrthographicSize));
    }

    /// <summary>
    /// The numbers are the place on the screen, as fractions of its size, where the moment is
    /// before the tap: twice near the side and once near an end of the height.
    /// </summary>
    [Theory]
    [InlineData("Boot", 0.97f, 0.6f)]
    [InlineData("Egg", 0.95f, 0.6f)]
    [InlineData("Boot", 0.5f, 0.95f)]
    public void The_camera_shows_all_of_a_tapped_moment_until_its_dialogue_ends(string name, float x, float y)
    {
        var place = MoveIntoView(name);
        Game.Run(4);
        // Shifts the camera by the distance between the moment and the world point now seen at the
        // wanted pixel. If that pixel shows (5, 3) and the moment is at (6, 3), the camera moves
        // by (1, 0), and the pixel then shows the moment.
        Controller.SetStaticPosition(Controller.CameraPosition + place - Controller.MainCamera.ToWorld(new Vector2(x, y) * Screen.Size));
        Game.Step();
        var before = Controller.CameraPosition;
        Game.Tap(Controller.MainCamera.ToScreen(place + new Vector2(0, 0.15f)));
        Game.Run(1.5f);
        Game.SaveScreenshot($"edge-{name}-{x}");
        Assert.True(GameStates.Is(GameState.Story));
        var drawn = MomentView.VisibleBoundsOf(name);
        // Single works because MoveIntoView has left one moment loaded. The positions of the
        // figures are relative to it, like the drawn bounds, so place is added to both below.
        var speakers = Scenes.FindAll<MomentView>().Single().Owner.GetBelow<Figure>().Select(static f => f.Owner.Position);
        foreach (var part in (Vector2[])[drawn.Min, drawn.Max, .. speakers])
        {
            var seen = Controller.MainCamera.ToViewport(place + part);
            // Clamp returns a value unchanged only if it is within the limits, so equality is a
            // range check that shows the actual point when it fails. A height of 0.3 would become
            // 0.4 and fail.
            Assert.Equal(Vector2.Clamp(seen, new Vector2(-0.001f, 0.4f), new Vector2(1.001f)), seen);
        }
        FinishDialogue();
        Game.Run(1);
        Assert.Equal(before, Controller.CameraPosition);
    }

    /// <returns>The position of the moment.</returns>
    private static Vector2 MoveIntoView(string name)
    {
        var moment = NActivityDatabase.GetActivityByName(name)!;
        // Removes the other moments first, so that a tap or a search can't find a different one.
        SnuvelActivityLoader.UnloadAllActivities();
        SnuvelActivityLoader.GenerateActivities([moment], out _);
        return VillageMoments.PositionOf(moment);
    }

    private void FinishDialogue()
    {
        // Advances the dialogue every 0.1 seconds until the story state ends, and does nothing if
        // there is none. The loop has no limit, so the last option of each menu must lead towards
        // the end.
        for (; GameStates.Is(GameState.Story); Game.Step(0.1f))
        {
            if (MenuDialog.ActiveMenuDialog is { Running: true } menu) menu.ShownOptions[^1].Get<Button>()!.Click();
            else foreach (var dialog in SayDialog.Shown) dialog.Writer.OnNextLineEvent();
        }
    }

    /// <summary>
    /// Drags by 60 pixels in both directions, about 6 per frame, and lets go without a pause, so
    /// that the map can keep gliding.
    /// </summary>
    private void Flick()
    {
        var (from, movement) = (new Vector2(700, 500), new Vector2(60, 60));
        Touches.Touch(0, TouchPhase.Pressed, from);
        for (var part = 0.1f; part < 1; part += 0.1f)
        {
            Touches.Touch(0, TouchPhase.Moved, from + movement * part);
            Game.Step();
        }
        Touches.Touch(0, TouchPhase.Released, from + movement);
        Game.Step();
    }

    /// <summary>
    /// The visible bounds are relative to the moment, so its position in the village is added to
    /// get a world rectangle.
    /// </summary>
    private static RectF BoundsOf(string moment) =>
        Offset(MomentView.VisibleBoundsOf(moment), VillageMoments.PositionOf(NActivityDatabase.GetActivityByName(moment)!));

    private static RectF Offset(RectF rect, Vector2 offset) => new(rect.Min + offset, rect.Max + offset);

    /// <summary>
    /// Tests the four corners and the centre; the rectangle counts as free if the HUD covers none
    /// of these five points.
    /// </summary>
    private static bool IsFree(RectF bounds) =>
        InGameUIController.Instance.AreUncovered(
        [bounds.Min, bounds.Max, new(bounds.Min.X, bounds.Max.Y), new(bounds.Max.X, bounds.Min.Y), bounds.Center]);
}
