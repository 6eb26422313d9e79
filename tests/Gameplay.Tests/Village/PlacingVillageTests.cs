/*
 * Plays through the placing of buildings in a headless village: choosing a plot by tap or drag,
 * confirming or cancelling, paying, and the animation that follows. Most tests give the player
 * coins, open a placement with Buy or Builder.Begin and then read the held object, the wallet and
 * the saved coordinate. Input goes through screen positions where the gesture itself matters, and
 * through direct calls elsewhere. Game.Run and Game.Step let time pass, so an assertion depends on
 * how much time has run before it.
 */
namespace Fernhallow.Tests;

public sealed class PlacingVillageTests : VillageGame
{
    [Fact]
    public void A_tap_moves_the_new_building_to_the_tapped_cell_or_a_cell_beside_it()
    {
        Money.AddCoins(80);
        Game.Run(4);
        Buy("lumberjack.building");
        var held = Builder.PlacingObject!;
        Tap(new Vector3Int(4, -1));
        Assert.Equal(new Vector3Int(4, -1), held.CurrentCoord);
        Tap(new Vector3Int(-1, -2)); // There is no plot here. The plots around it are tried column by column.
        // This is the neighbour of (-1, -2) with the lowest x and the lowest y, so it comes first
        // in the search.
        Assert.Equal(new Vector3Int(-2, -3), held.CurrentCoord);
        Assert.Null(Scenes.Find("No room"));
        var body = held.Owner.Get<BuildingView>()!.Body.Transform;
        Assert.Equal(0, body.Angle);
        // Only 0.1 seconds pass here, so that the angle is read while the wiggle still turns the
        // body.
        Tap(new Vector3Int(-2, -3), seconds: 0.1f); // the building is there already, and wiggles
        Assert.NotEqual(0, body.Angle);
        Tap(new Vector3Int(1, -1)); // there is no free plot near this cell
        Assert.NotNull(Scenes.Find("No room"));
        Assert.Equal(Localization.Get("Placing_NoPlot"), Scenes.Find<PlacingBuildingUI>()!.Hint.Owner.Label().Text);
        Assert.Equal(new Vector3Int(-2, -3), held.CurrentCoord);
        Assert.Contains(Game.Lines, static l => l.Text == "Cant place here");

        // Finds the screen position through the camera at the moment of the tap, so a cell is
        // still hit after the camera has moved. The default time lets the building arrive before
        // the next assertion.
        void Tap(Vector3Int cell, float seconds = 0.6f)
        {
            Game.Tap(Camera.Main!.ToScreen(IsoGrid.Center(cell.x, cell.y)));
            Game.Run(seconds);
        }
    }

    [Fact]
    public void A_long_press_picks_up_a_building_but_a_slow_tap_and_a_tap_during_a_long_frame_do_not()
    {
        PlaceBuilding(BuildingIds.GemMine);
        Game.Run(4);
        var at = Camera.Main!.ToScreen(Building(BuildingIds.GemMine).Owner.Transform.WorldPosition);
        // The case that picks up the building has to be the last, because nothing here ends
        // building mode again and an earlier one would spoil the cases after it.
        foreach (var (seconds, isHeld) in new[] { (0.1f, false), (0.7f, false), (1f, true) })
        {
            // The press comes 0.4 seconds into a frame of 0.5 seconds, so the finger has been down
            // for only 0.1 seconds when the frame ends. The next step adds the rest: for 0.7 it
            // lasts 0.6 seconds. A press that was counted from the start of the long frame would
            // seem 0.4 seconds too long.
            HeadlessGame.Touch(0.4, TouchPhase.Pressed, at);
            Game.Step(0.5f);
            if (seconds > 0.1f) Game.Step(seconds - 0.1f);
            HeadlessGame.Touch(0.01, TouchPhase.Released, at);
            Game.Run(1);
            Assert.Equal(isHeld, Builder.IsBuildingMode);
        }
    }

    [Fact]
    public void A_drag_on_the_new_building_moves_the_building_and_a_drag_beside_it_moves_the_map()
    {
        Money.AddCoins(80);
        Buy("lumberjack.building");
        Game.Run(2);
        // The camera position is kept to prove later that dragging the building leaves the map
        // where it is.
        var (held, view) = (Builder.PlacingObject!, CameraController.instance.CameraPosition);
        var (first, grass) = (held.CurrentCoord, new Vector3Int(1, -6));
        // Chooses a plot far from the edges, where the map would move to make room for the buttons.
        var plot = Builder.GetAvailableCoordsForContent(held.CurrentSize, held.ContentMask)!
            .MinBy(static c => Vector2.Distance(Seen(c), new Vector2(700, 540)));
        Assert.NotEqual(first, plot);
        var wall = new Vector2(0, 50); // in pixels: the building's wall is above the middle of its plot

        // The finger goes down once and stays down over both moves, so crossing the grass must not
        // drop the building. Start and end carry the same wall offset, which therefore cancels
        // out, and the building should end exactly on the target cell.
        Touches.Touch(0, TouchPhase.Pressed, Seen(first) + wall);
        Move(Seen(first) + wall, Seen(grass) + wall);
        Game.SaveScreenshot("dragged-over-grass");
        // During the drag the building follows the finger even over a cell without a plot. One
        // pixel of tolerance absorbs rounding.
        Assert.True(Vector2.Distance(Seen(grass), Camera.Main!.ToScreen(held.Owner.Transform.WorldPosition)) < 1);
        Move(Seen(grass) + wall, Seen(plot) + wall);
        Game.SaveScreenshot("dragged-to-plot");
        Touches.Touch(0, TouchPhase.Released, Seen(plot) + wall);
        Game.Tap(Seen(plot) + wall); // the second click of a double click must have no effect
        Game.Run(0.6f);
        Assert.Equal((plot, held, view), (held.CurrentCoord, Builder.PlacingObject, CameraController.instance.CameraPosition));

        Drag(Seen(plot) + wall, Seen(grass) + wall); // the building returns, as there is no plot
        Assert.Equal((plot, IsoGrid.Center(plot.x, plot.y), view),
            (held.CurrentCoord, held.Owner.Transform.WorldPosition, CameraController.instance.CameraPosition));
        Assert.Equal(Localization.Get("Placing_NoPlot"), Scenes.Find<PlacingBuildingUI>()!.Hint.Owner.Label().Text);

        // This drag starts on the grass, away from the building, so it belongs to the map. The map
        // follows the finger to the right, which means that the camera moves left and its X gets
        // smaller.
        Drag(Seen(grass), Seen(grass) + new Vector2(150, 0));
        Assert.Equal(plot, held.CurrentCoord);
        Assert.True(CameraController.instance.CameraPosition.X < view.X - 0.5f);

        // Taps the button where it is drawn instead of calling its handler, so the test also fails
        // if something lies over it.
        var confirm = Scenes.Find<PlacingBuildingUI>()!._confirmButton.Owner.Transform;
        Game.Tap(confirm.ToScreen(confirm.Bounds.Center));
        // The saved coordinate and the coins are compared after the building animation has ended.
        // The 80 coins were exactly the price, so 0 remain.
        Game.RunUntil(static () => SpawnBuildingParticlesManager.Instance.CurrentBuilding == null);
        Assert.Equal((plot, 0), (Building("lumberjack.building").SavedCoord, Money.Coins));

        // A building that was picked up by a long press follows the same finger.
        Game.Run(1);
        // One second without movement is enough for a long press. The drag then goes on without a
        // new press.
        Touches.Touch(0, TouchPhase.Pressed, Seen(plot) + wall);
        Game.Run(1);
        Assert.Equal(held, Builder.PlacingObject);
        Move(Seen(plot) + wall, Seen(first) + wall);
        // The coordinate still names the old plot while the finger is down, although the building
        // is already over another one.
        Assert.Equal(plot, held.CurrentCoord);
        Menu.GoBack(); // cancels the move during the drag
        Game.Run(0.5f);
        // The finger is lifted after the move was cancelled. This late release must not put the
        // building on the cell below it.
        Touches.Touch(0, TouchPhase.Released, Seen(first) + wall);
        Game.Run(0.5f);
        Assert.Equal((plot, IsoGrid.Center(plot.x, plot.y), PlacingObjectState.Placed),
            (held.SavedCoord, held.Owner.Transform.WorldPosition, held.PlacingState));

        // Uses the camera as it is at the time of the call, so results from before and after a
        // movement of the map differ for the same cell.
        static Vector2 Seen(Vector3Int cell) => Camera.Main!.ToScreen(IsoGrid.Center(cell.x, cell.y));

        // Spreads the movement over 20 frames, as a real finger would. Counting from 1 to 20 skips
        // the start, which was already sent with the press, and ends exactly on the target, since
        // 20 / 20f is 1.
        void Move(Vector2 from, Vector2 to)
        {
            for (var i = 1; i <= 20; i++)
            {
                Touches.Touch(0, TouchPhase.Moved, Vector2.Lerp(from, to, i / 20f));
                Game.Step();
            }
        }

        // Makes a complete gesture and then waits 2 seconds, so that the building or the map has
        // come to rest before the caller compares positions.
        void Drag(Vector2 from, Vector2 to)
        {
            Touches.Touch(0, TouchPhase.Pressed, from);
            Move(from, to);
            Touches.Touch(0, TouchPhase.Released, to);
            Game.Run(2);
        }
    }

    [Fact]
    public void A_building_on_a_plot_of_an_older_map_stays_there_until_it_is_moved()
    {
        var old = new Vector3Int(2, 4);
        // Guards the premise of the test: the current map offers no plot at this cell. If it did,
        // the rest would prove nothing about older maps.
        Assert.False(Builder.MyGrid.CanPlaceContent(old, BuildingDataOf("carrots.specialbuilding").Size, PlaceableContents.Building));
        PlaceBuilding("carrots.specialbuilding", old);
        // The save has to be written before the restart, since the farm is looked up again from
        // what the restarted game loads.
        SaveManager.Serialize();
        Restart(killed: true);
        var farm = Building("carrots.specialbuilding");
        // The first move is cancelled. The farm must return to its old cell, although that cell
        // would be refused for a new placement.
        Builder.SetBuildingToMoving(true, farm);
        Game.Run(0.5f);
        Menu.GoBack();
        Game.Run(0.5f);
        Assert.Equal((old, PlacingObjectState.Placed), (farm.SavedCoord, farm.PlacingState));
        // The second move is confirmed on a valid plot, which shows that the farm isn't stuck on
        // its old cell.
        Builder.SetBuildingToMoving(true, farm);
        Builder.SetCoordPosition(new Vector3Int(-2, -3));
        Confirm();
        Assert.Equal(new Vector3Int(-2, -3), farm.SavedCoord);
    }

    [Fact]
    public void The_buttons_stay_beside_the_new_building_when_the_window_changes_its_size()
    {
        Money.AddCoins(80);
        Buy("lumberjack.building");
        Builder.SetCoordPosition(new Vector3Int(3, 0));
        var (buttons, held) = (Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!.TargetRectTransform!, Builder.PlacingObject!);
        // The first two sizes have the same ratio of 9 to 7, so only the scale changes between
        // them. The third one changes the ratio too.
        foreach (var (width, height) in ((int, int)[])[(900, 700), (1800, 1400), (2560, 1080)])
        {
            Screen.SetSize(width, height, 1);
            Game.Step();
            // The buttons belong to the user interface and the building to the world, so both are
            // converted to screen pixels before they are compared.
            var (at, beside) = (buttons.ToScreen(buttons.Bounds.Center), Camera.Main!.ToScreen(held.PlacingUIPosition.WorldPosition));
            Assert.True(Vector2.Distance(at, beside) < 1, $"{at} instead of {beside} in {width} x {height}");
        }
    }

    /// <summary>
    /// The centre of the view must stay inside the village. In this corner, the camera therefore can't move straight down to the plot.
    /// </summary>
    [Fact]
    public void The_camera_can_show_a_plot_below_the_view_even_from_a_corner_of_the_village()
    {
        var (camera, plot) = (CameraController.instance, IsoGrid.Center(-2, -3));
        // Of the corners that limit the centre of the view, this is the one with the greatest X.
        camera.SetStaticPosition(VillageMap.CenterLimits.MaxBy(static c => c.X));
        Game.Run(0.1f);
        // Viewport coordinates run from 0 to 1 across the view. The plot has to start outside this
        // range, as the camera would otherwise have little reason to move.
        Assert.NotInRange(Seen().Y, 0.16f, 1);
        camera.FocusIfNotVisible(plot, 0.1f, 0.1f);
        Game.Run(0.3f);
        Assert.InRange(Seen().X, 0, 1);
        Assert.InRange(Seen().Y, 0.15f, 1);

        Vector2 Seen() => Camera.Main!.ToViewport(plot);
    }

    [Fact]
    public void The_buttons_of_a_new_building_never_cover_another_control()
    {
        Money.AddCoins(80);
        // Raising the resource event brings the resource display onto the screen, which gives the
        // buttons something they could cover.
        for (var i = 0; i < 8;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Buy("lumberjack.building");
        Game.Run(2);
        var window = Scenes.Find<PlacingBuildingUI>()!;
        // These points lie on the edge of the view in viewport units, where 0.5 is the middle of a
        // side. There the buttons have the least room.
        foreach (var corner in (Vector2[])[new(0, 0), new(0.5f, 0), new(1, 0), new(1, 1), new(0.5f, 1), new(0, 1), new(0, 0.5f)])
        {
            var camera = CameraController.instance;
            // This is the way from the world point shown at the corner to the building's button
            // position. Moving the camera by it puts that position exactly into the corner. The
            // limits of the camera are switched off first, because they could stop it before it
            // gets there.
            var wanted = Builder.PlacingObject!.PlacingUIPosition.WorldPosition - Camera.Main!.ViewportToWorld(corner);
            camera.EnableCameraBounds(false);
            camera.SetStaticPosition(camera.CameraPosition + wanted);
            Game.Run(0.2f);
            Game.SaveScreenshot($"dragged-{corner.X}-{corner.Y}");
            foreach (var button in (Button[])[window._confirmButton, window._cancelButton])
            {
                var place = button.Owner.Transform;
                // Offsets in parts of the button's size: the middle of its four sides and, as the
                // default vector is zero, its centre.
                foreach (var at in (Vector2[])[new(-0.5f, 0), new(0.5f, 0), new(0, -0.5f), new(0, 0.5f), default])
                {
                    // The button must be the topmost hit, and no other control may lie beneath it
                    // either, since that one would be covered by the button.
                    var hits = EventSystem.HitsAt(place.ToScreen(place.Bounds.Center + at * place.Bounds.Size));
                    Assert.Equal(button, hits[0].GetAbove<Button>());
                    Assert.DoesNotContain(hits, h => h.GetAbove<Control>() is { } other && other != button);
                }
            }
        }
    }

    [Fact]
    public void A_purchase_is_paid_once_although_the_button_is_pressed_twice()
    {
        Money.AddCoins(300);
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        var button = store.BuyButtons.First(static b => b.BuildingData!.ID == "lumberjack.building");
        // No frame runs between the two presses, so the second one comes before the store has had
        // time to react on screen.
        button.TryBuyBuilding();
        button.TryBuyBuilding();
        Game.Run(0.8f);
        Confirm();
        // One price of 80 leaves 220 of 300 coins. A new village already has one building, so the
        // purchase makes two.
        Assert.Equal((220, 2), (Money.Coins, MainScene.PlacedBuildings.Count));
    }

    [Fact]
    public void After_a_placement_has_ended_no_coins_are_reserved_for_its_price()
    {
        Money.AddCoins(300);
        var (house, plot) = (BuildingDataOf("lumberjack.building"), new Vector3Int(4, -1));
        var cancelled = Builder.Begin(house, plot, 80); // the placement is cancelled before the building is created
        cancelled.Cancel();
        Game.Run(0.2f);
        // This placement is never cancelled by hand. It ends when the next Begin takes its place.
        var replaced = Builder.Begin(house, plot, 80);
        Game.Run(0.2f);
        // A reserved price counts as a negative number and leaves the coins untouched. A remainder
        // of the cancelled placement would show up here as -160.
        Assert.Equal((-80, 300), (Money.PriceInCoinsInQueue, Money.Coins));
        // The other price of 70 tells the two placements apart: -70 is the new one alone, while
        // -150 would mean that the replaced one still reserves its coins.
        var bought = Builder.Begin(house, plot, 70);
        Game.Run(0.2f);
        // Confirming a placement that has been replaced must neither pay nor build.
        replaced.Confirm();
        Assert.Equal((-70, 300, 1), (Money.PriceInCoinsInQueue, Money.Coins, MainScene.PlacedBuildings.Count));
        bought.Confirm();
        // The second confirmation has no effect: 300 - 70 leaves 230, not 160.
        bought.Confirm();
        Assert.Equal((0, 230, 2, false), (Money.PriceInCoinsInQueue, Money.Coins, MainScene.PlacedBuildings.Count, Builder.IsBuildingMode));
        // Counts the objects in the scene as well, so a building left over from the cancelled or
        // the replaced placement would be noticed.
        Assert.Equal(2, Scenes.FindAll<BuildingObject>().Count());

        // The restart comes before a frame has run, so it interrupts a placement that has only
        // just begun. Its reservation must not reach the next session.
        Builder.Begin(house, new Vector3Int(3, 0), 80);
        Restart();
        Assert.Equal(0, Money.PriceInCoinsInQueue);
    }

    /// <summary>
    /// Adds benches until GetAvailableCoordsForContent returns null, its answer when not even a 1 x
    /// 1 building has a plot. The lumberjack's price is affordable, so lack of room is the only
    /// thing that can stop the purchase.
    /// </summary>
    [Fact]
    public void In_a_full_village_the_store_explains_why_a_building_can_not_be_bought()
    {
        while (Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building) != null) PlaceBuilding("bench.rest");
        Money.AddCoins(80);
        Buy("lumberjack.building");
        var store = (BuildingStoreUI)Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        Assert.Equal((false, true, 80), (Builder.IsBuildingMode, store.Reason.Active, Money.Coins));
        // The reason belongs to the refused building, so it goes away when another tab is opened.
        store.ChangeTab(BuildingType.RestStation);
        Assert.False(store.Reason.Active);
    }

    [Fact]
    public void A_building_appears_from_bottom_to_top_and_raises_one_event_at_the_end()
    {
        Money.AddCoins(80);
        Buy("lumberjack.building");
        var finished = new List<string>();
        // The handler is added before the confirmation starts the animation, so an event that came
        // too early would be recorded as well.
        SpawnBuildingParticlesManager.Instance.OnFinishedAnimation += finished.Add;
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        var house = Building("lumberjack.building");
        var parts = house.BuildingElementSpawnConfigs.Select(static e => e.Transform).ToArray();
        Game.Run(0.1f);
        Assert.All(parts, static p => Assert.Equal(Vector2.Zero, p.Scale));
        // Stops while the first part is growing. The last one must still have no size, which
        // proves that the parts appear one after another and not together.
        Game.RunUntil(() => parts[0].Scale.Y > 0.5f);
        Assert.Equal(Vector2.Zero, parts[^1].Scale);
        // The collider stays off until the animation is over, so the unfinished building can't be
        // hit through it.
        Assert.False(house.buildingCollider!.Enabled);
        Game.Run(8);
        Assert.All(parts, static p => Assert.Equal(Vector2.One, p.Scale));
        Assert.Equal(["lumberjack.building"], finished);
        Assert.True(house.buildingCollider.Enabled);
    }

    [Fact]
    public void The_animation_of_a_building_with_one_part_also_ends()
    {
        PlaceBuilding("bench.rest");
        var bench = Building("bench.rest");
        // With a single part, the first one is also the last, which is where the end of the
        // sequence could be missed.
        bench.BuildingElementSpawnConfigs = [.. bench.BuildingElementSpawnConfigs.Take(1)];
        var finished = 0;
        SpawnBuildingParticlesManager.Instance.OnFinishedAnimation += _ => finished++;
        bench.PlayBuildingAnimation(false);
        Assert.Same(bench, SpawnBuildingParticlesManager.Instance.CurrentBuilding);
        Game.Run(5);
        // The handler must have run once, and CurrentBuilding must be null again, as other code
        // waits for that to know that the animation has ended.
        Assert.Equal((1, null), (finished, SpawnBuildingParticlesManager.Instance.CurrentBuilding));
    }

    [Fact]
    public void A_neighbour_occupies_a_spot_and_leaves_coins_that_can_be_taken_once()
    {
        Money.AddCoins(80);
        Buy("lumberjack.building");
        Confirm();
        var house = Building("lumberjack.building");
        var work = house.ActivityBuilding!;
        var visitor = Game.Spawn(new SceneObject("Visitor")).Add<CharacterRequest>();
        var spot = work.StartRequest(visitor);
        Assert.True(work.IsBeingUsed && work.CharacterDoingActivity == visitor && spot != null);
        // The message has to be announced before the call that logs it, because an unexpected
        // error in the log would end the test.
        Game.Expect("No interaction spots available, please check the building prefab for: lumberjack.building");
        Assert.Null(work.GetAvailableInteractionSpot());
        // Unlike GetAvailableInteractionSpot, this call also returns a spot that is occupied. The
        // building has just one, so it is the visitor's.
        Assert.Same(spot, work.ForceFindInteractionSpot());

        var before = Money.Coins;
        work.ActivateClaimUI(12, visitor);
        // The first selection pays out the 12 coins and the second finds nothing left to claim.
        house.OnSelected();
        house.OnSelected();
        Assert.Equal((before + 12, false), (Money.Coins, work.HasCoinsToClaim()));
        // Returning the same spot twice must not add it to the list twice, or two visitors could
        // be sent to one place.
        work.ReturnInteractionSpot(spot);
        work.ReturnInteractionSpot(spot);
        Assert.Single(work.InteractingSpots);
        Assert.True(GridController.Instance.CanPlaceContent(work.GetClosestCoordForCharacter(), PlaceableContents.Visitor));
    }

    [Fact]
    public void The_icon_of_a_new_neighbour_appears_after_the_buildings_animation()
    {
        Money.AddCoins(80);
        Buy("lumberjack.building");
        // The icon is requested while the building is still being placed, so the request has to
        // wait through the confirmation and the animation.
        Builder.PlacingObject!.Owner.Get<BuildingObject>()!.BuildingUIController!.ActivateCharacterIcon(
            true, PlacingType.ByPlacingFirstTime);
        ((PlacingBuildingUI)Menu.GetWindowByID(WindowIDs.PLACING_BUILDING_WINDOW_ID)!).ButtonConfirmPlace();
        var house = Building("lumberjack.building");
        var icon = house.BuildingUIController!._CharacterToGiveIcon!;
        // After 1 second the animation is still running and the icon stays hidden. The 6 seconds
        // below are enough for it to end.
        Game.Run(1);
        Assert.False(icon.Active || house.CanUnlockCharacter());
        Game.Run(6);
        Assert.True(icon.Active && house.CanUnlockCharacter());
        // Photo mode switches off the canvas above the icon and leaves the icon's own state alone,
        // so it comes back unchanged afterwards.
        ScreenshotUI.SetPhotoMode(true);
        Assert.False(icon.GetAbove<Canvas>()!.Enabled);
        ScreenshotUI.SetPhotoMode(false);
        Assert.True(icon.GetAbove<Canvas>()!.Enabled);
        house.OnSelected();
        Assert.Equal("character.scout", CharactersManager.Instance!.CurrentCharacters.Single().ID);
        Assert.False(house.CanUnlockCharacter());
    }
}
