/*
 * Plays through the wishes of neighbours for a building, a cuddle or a photo in a running game and
 * checks what the player sees, gets and finds again after a restart. Some tests let a wish arise
 * by itself through WaitForWish, others force one by setting a neighbour's State and then calling
 * Begin with a request. A wish for a building is answered with OnRequestClick, then ReadWish, then
 * a confirm or cancel on Builder. Tests that need a damaged or special save change it in the
 * callback of Restart. After a restart, neighbours and their icons have to be looked up again.
 */
namespace Fernhallow.Tests;

public sealed class WishTests() : SettledVillage(4, "bench.rest")
{
    /// <summary>
    /// Looks up the instance on each use, so a test that restarts the game doesn't hold on to the
    /// controller from before.
    /// </summary>
    private static EssentialTasksController Wishes => EssentialTasksController.Instance;

    /// <summary>
    /// Relies on the order of the enum: a state from BuildClotheStore upwards counts as a wish for
    /// a building. Find returns null while nobody has such a wish.
    /// </summary>
    private static CharacterRequest? Asking => Neighbours.Find(static n => n.State >= CharacterState.BuildClotheStore);

    /// <summary>
    /// Works only while the icon component has its Icons. They are null for a wish that arises in
    /// photo mode, and then this throws.
    /// </summary>
    private static SceneObject Bubble(CharacterRequest neighbour) => neighbour.Owner.Get<CharacterRequestIcon>()!.Icons!.Request;

    /// <summary>Waits until a neighbour asks for the first building, which is the tool shed.</summary>
    private CharacterRequest WaitForWish()
    {
        Wait(static () => Asking != null, 900);
        return Asking!;
    }

    /// <summary>
    /// Taps the middle of the screen after each step in which a dialogue is shown, until Builder
    /// holds an object to place. It gives up silently after 30 steps of 0.5, which is 15 in all, so
    /// callers have to assert the outcome. In a full village the dialogue leads to an offer window
    /// instead of an object.
    /// </summary>
    private void ReadWish()
    {
        for (var i = 0; i < 30 && Builder.PlacingObject == null; i++)
        {
            Game.Run(0.5f);
            if (SayDialog.IsAnyShown) Game.Tap(Screen.Size / 2);
        }
    }

    /// <summary>
    /// Answers the same wish twice. Cancelling the first time has to leave it open, and confirming
    /// after the restart has to close it in the neighbour's state, in its icon and in the saved
    /// task.
    /// </summary>
    [Fact]
    public void A_wish_for_a_building_lets_the_player_place_its_construction_site()
    {
        var asking = WaitForWish();
        Assert.Equal(CharacterState.BuildResourceUpgrade, asking.State);
        Assert.True(Bubble(asking).Active);
        // Gives the other neighbours time in which a second wish could arise.
        Live(120);
        Assert.Single(Neighbours, static n => n.State >= CharacterState.BuildClotheStore); // only one neighbour has a wish at a time

        asking.OnRequestClick();
        asking.OnRequestClick(); // a second tap must not start the dialogue again
        Game.Run(0.5f);
        // Counts the flowcharts with a running block. If the second tap had started the dialogue
        // again in another flowchart, Single would fail.
        Assert.Single(Scenes.FindAll<ZeltFlowchart>(), static f => f.Blocks.Exists(static b => b.IsExecuting));
        ReadWish();
        Assert.Equal("resources.upgrade.site", Builder.PlacingObject!.MySaveData.DataId);
        Builder.CancelPlacing();
        Menu.MenuSystem.CloseAll();
        Assert.Equal(CharacterState.BuildResourceUpgrade, asking.State);

        // The game stores a wish in two records. The test deletes one of them.
        Restart(before: static () =>
            SaveManager.SetPersistentVariable("Requests", "EssentialTasksSavedData", new EssentialTasksSaveData()));
        Live(120);
        // The earlier variable refers to a neighbour from before the restart, so it's replaced.
        // Single also proves that the wish came back exactly once, although its task record was
        // emptied.
        asking = Assert.Single(Neighbours, static n => n.State >= CharacterState.BuildClotheStore);
        asking.OnRequestClick();
        Game.Run(0.5f);
        ReadWish();
        Builder.ConfirmPlacing();
        Menu.MenuSystem.CloseAll();
        Assert.NotEqual(CharacterState.BuildResourceUpgrade, asking.State);
        Assert.False(Bubble(asking).Active);
        // No further task may be due right after this one has been fulfilled.
        Assert.Null(Wishes.GetNextEssentialTask());
        Assert.True(Wishes.TempEssentialTasksSaveData.GetTaskSave("BuildResourceUpgrade")!.IsCompleted);
    }

    [Fact]
    public void A_hint_leads_to_a_wish_that_the_player_overlooks()
    {
        var asking = WaitForWish();
        // Moves the camera 4 units away from the neighbour, so that the player would overlook the
        // wish.
        Scenes.Find<CameraRig>()!.Position = asking.Owner.Transform.WorldPosition + new Vector2(0, 4);
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        // Compares the whole localized sentence, including the neighbour's name, so a different
        // hint on the same board doesn't end the wait.
        Game.RunUntil(() => hint.Text == Localization.GetFormat("Hint_Wish", asking.ForestCharacter.DisplayName), limit: 300, frame: 0.1f);
        Game.Run(3);
        Game.SaveScreenshot("hint-about-a-wish");
        // The test itself never moves the camera back, so a reachable bubble shows that the game
        // did.
        Assert.True(Bubble(asking).Button().IsReachable);
    }

    [Fact]
    public void A_wish_that_was_added_to_the_tables_comes_last_and_survives_a_restart()
    {
        // The key baths.site connects the three lines: the task names it as its building, and the
        // other two tables describe it. The lines are added before the first Restart and kept
        // until the method ends, so both starts of the game run with them.
        using var added = new AddedLines("essential-tasks: BuildBaths,1,1,60,baths.site",
            "buildings: baths.site,Construction,ConstructionBuilding,building-site,1,1,,,,1,Build1,Request,,pool.rest,60,,",
            "special-buildings: baths.site,0,1,Coins,0,0,Coins,FALSE");
        // A task needs a dialogue for its start and one for its end. Both borrow the content of an
        // existing task.
        added.AddDialogue("BuildBaths", existing: "BuildDailyTasks");
        added.AddDialogue("BuildBaths.end", existing: "BuildDailyTasks.end");
        Restart(before: static () =>
        {
            SetUp();
            // Writes a village of 8 neighbours that already has the buildings of the table
            // essential-buildings. Their wishes are thus settled, and the added one is left.
            SavedVillage.Write(8, TableFile.Read("essential-buildings").Select(static r => r.Text("id")).Prepend("bench.rest"));
        });
        WaitForWish();
        // Restarts while the wish is open, so the bubble below has to come from the save.
        Restart();
        Assert.True(Bubble(Asking!).Active);
        Asking!.OnRequestClick();
        ReadWish();
        Assert.Equal("baths.site", Builder.PlacingObject!.MySaveData.DataId);
        Builder.ConfirmPlacing();
        Menu.MenuSystem.CloseAll();
        Assert.Null(Asking);
        Assert.True(Wishes.TempEssentialTasksSaveData.GetTaskSave("BuildBaths")!.IsCompleted);
    }

    [Fact]
    public void In_a_full_village_a_wish_offers_a_new_area_before_its_building()
    {
        Restart(before: static () =>
        {
            var village = SaveManager.GetPersistentVariable<MainSceneDataEntity>("MainScene:MainSceneDataEntity")!;
            // Locks the last area, so that the village has something left to unlock when it runs
            // out of room.
            village.GridAreasSaveData[^1].UnlockingState = UnlockingState.LOCKED;
            // The changed entity has to be written back. Reading takes both names as one key
            // joined by a colon, while writing takes them as separate arguments.
            SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
        });
        var asking = WaitForWish();
        // Puts a bench on each plot that is free for a 1x1 building. This happens after the wish
        // has arisen, so that only its answer meets the lack of room.
        foreach (var plot in Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building)!)
            Builder.PlaceSaved(new PlaceableObject_SaveData { DataId = "bench.rest", Coord = plot }, PlacingType.ByInitialization);
        asking.OnRequestClick();
        ReadWish();
        var offer = (ExpandForestUI)Menu.GetWindowByID(WindowIDs.EXPAND_FOREST_WINDOW_ID)!;
        Assert.True(Menu.IsWindowShowing(offer.ID) && offer.Missing.Wish.ActiveInScene);
        Game.SaveScreenshot("wish-without-room");
        Money.AddCoins(100000);
        offer.buyButton.Click();
        // Waits for both conditions, because the area may be unlocked before the game is back in
        // its free state, in which the wish is tapped again.
        Wait(static () => GridController.Instance.GridAreas[^1].IsUnlocked && GameStates.Current == GameState.Free);
        // Buying the area doesn't fulfil the wish. The same neighbour is asked again, and now the
        // dialogue ends with the construction site.
        asking.OnRequestClick();
        ReadWish();
        Assert.Equal("resources.upgrade.site", Builder.PlacingObject!.MySaveData.DataId);
    }

    [Fact]
    public void A_restart_repairs_wishes_without_a_neighbour_and_restores_lost_neighbours()
    {
        // Sorted, because the comparison after the restart is about who lives in the village and
        // not about their order in the list.
        var before = Neighbours.Select(static n => n.CharacterID).Order().ToArray();
        Game.Expect("had no record any more");
        Game.Expect("had no house any more");
        Game.Expect("has moved to");
        Restart(before: static () =>
        {
            var village = SaveManager.GetPersistentVariable<MainSceneDataEntity>("MainScene:MainSceneDataEntity")!;
            village.PlacedBuildingsSaveData.RemoveAll(static b => b.DataId == "mushroom.building");
            SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
            var roster = SaveManager.GetPersistentVariable<CharactersSavedData>("MainScene:CharactersSavedData")!;
            // Changes the record itself and not a copy, so the neighbour at index 1 loses its
            // entry to "x". Together with the damaged id at index 3 and the removal at index 2,
            // three neighbours have to be restored.
            var newer = roster.savedCharacters[1];
            (newer.ID, newer.CurrentCharacterState) = ("x", (int)CharacterState.None); // this neighbour hasn't been introduced yet
            roster.unlockedCharacters.Add(newer);
            roster.savedCharacters[3].ID += "t"; // a damaged id that belongs to no neighbour
            // Comes after the change at index 3, because removing an entry first would move that
            // record to index 2.
            roster.savedCharacters.RemoveAt(2);
            SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
            // Records BuildResourceUpgrade as triggered, although the test gives this wish to no
            // neighbour. Without a repair the task would count as asked while nobody could be
            // tapped for it. The last assertion therefore expects a neighbour to ask for it again.
            SaveManager.SetPersistentVariable("Requests", "EssentialTasksSavedData", new EssentialTasksSaveData
            {
                SavedEssentialTasks =
                [
                    new EssentialTaskSaveData("BuildResourceUpgrade") { IsTriggered = true },
                    new EssentialTaskSaveData("BuildClotheStore") { IsTriggered = true, IsCompleted = true },
                ],
            });
        });
        // An unknown neighbour from a newer version stays in the village and looks like the first neighbour.
        Assert.Equal([.. before, "x"], Neighbours.Select(static n => n.CharacterID).Order());
        Live(10, static () => Assert.False(SayDialog.IsAnyShown));
        Assert.Equal(CharacterState.None, Roster.GetCharacterRequestByID("x")!.State);
        // The house that was deleted from the save has to be back, and on a cell that is already
        // unlocked.
        Assert.True(GridController.Instance.MyTilemap[Building("mushroom.building").SavedCoord].IsUnlocked);
        Assert.All(Wishes.EssentialTasksData.EssentialTasks, static t => Assert.True(Wishes.CanTriggerEssentialTask(t), t.Id));
        Assert.Equal(CharacterState.BuildResourceUpgrade, WaitForWish().State);
    }

    [Fact]
    public void A_wish_for_a_building_ends_when_the_player_places_the_building_without_the_wish()
    {
        var asking = WaitForWish();
        // Places the building itself and not resources.upgrade.site, which the dialogue of the
        // wish would hand out.
        PlaceBuilding("resources.upgrade");
        Assert.NotEqual(CharacterState.BuildResourceUpgrade, asking.State);
        // The end of the wish has to be in the save too, or the neighbour would ask again for a
        // building that already stands.
        Restart();
        Live(30);
        Assert.Null(Asking);
    }

    [Fact]
    public void A_wish_that_appears_in_photo_mode_is_shown_afterwards()
    {
        ScreenshotUI.SetPhotoMode(true);
        var asking = WaitForWish();
        // In photo mode a neighbour with a wish can't be tapped and its icons don't even exist, so
        // nothing covers the picture.
        Assert.False(asking._CharacterCollider!.Enabled);
        Assert.Null(asking.Owner.Get<CharacterRequestIcon>()!.Icons);
        // Adds a forced wish for a cuddle to the one that arose by itself. Leaving photo mode has
        // to show both, and the advice on stroking as well.
        var other = Neighbours.First(n => n != asking);
        other.State = CharacterState.Pet;
        other.Begin(new RequestPet());
        ScreenshotUI.SetPhotoMode(false);
        Assert.True(asking._CharacterCollider.Enabled && Bubble(asking).Active);
        Assert.True(Bubble(other).Active && other.Owner.Get<CharacterRequestIcon>()!.Icons!.StrokeAdvice.ActiveInScene);
    }

    [Fact]
    public void Each_wish_waits_for_its_cooldown_and_has_a_building_and_two_dialogues()
    {
        var first = Wishes.EssentialTasksData.EssentialTasks[0];
        Assert.True(Wishes.IsAvailableEssentialTask(first));
        // ColdownTime is the moment at which the cooldown ends and not its length, so 60 seconds
        // ahead blocks the task.
        Wishes.ColdownTime = NTimeManager.CurrentTime.AddSeconds(60);
        Assert.False(Wishes.IsAvailableEssentialTask(first));
        // A cooldown that ends too far ahead has to be cut to the longest one in the table. If
        // that is 60 seconds, for example, the task is available after 62 and not after nine days.
        Wishes.ColdownTime = NTimeManager.CurrentTime.AddDays(9); // the clock was ahead when the cooldown was saved
        var longest = Wishes.EssentialTasksData.EssentialTasks.Max(static t => t.coldownSeconds);
        Assert.False(Wishes.IsAvailableEssentialTask(first));
        Game.Clock.Advance(TimeSpan.FromSeconds(longest + 2));
        Assert.True(Wishes.IsAvailableEssentialTask(first));
        foreach (var task in Wishes.EssentialTasksData.EssentialTasks)
        {
            // Each row of the table has to lead to a building, and its two prefab keys to
            // templates that can be loaded. A typing mistake in the table thus fails here and not
            // in the middle of a game.
            Assert.NotNull(task.constructionBuilding?.BuildingToConstruct);
            Assert.NotNull(Resources.Load<Template>(task.initFlowchartPrefab.Key));
            Assert.NotNull(Resources.Load<Template>(task.endFlowchartPrefab.Key));
        }
    }

    [Fact]
    public void A_cuddle_pays_once_and_the_next_wish_comes_after_a_cooldown()
    {
        var (scout, wishes) = (Neighbour("scout"), ExtraTasksController.Instance!);
        Wait(wishes.IsExtraTaskAvailable);
        // Marks the other extra tasks as taken, so that SetExtraTaskRequest can choose only the
        // cuddle.
        foreach (var other in wishes.extraTasksSaveData.SavedExtraTasks.Where(static t => t.ID != "Pet")) other.IsTaken = true;
        scout.SetExtraTaskRequest();
        scout.Begin(scout.request!);
        Live(20); // the neighbour must not start the task that it had planned before the wish
        Assert.Equal(CharacterState.Pet, scout.State);
        Assert.True(Bubble(scout).Active);
        var (coins, fills) = (Money.Coins, new List<(float, float)>());
        // Subscribed before the first tap, so that the list holds each progress report in order.
        scout.OnCharacterPet += (now, most) => fills.Add((now, most));
        for (var i = 0; i < 6; i++) scout.OnRequestClick();
        // Six taps give only four reports. The first reports 0 of 3, the next three count up to 3
        // of 3, and the last two come after the wish has ended. That's why the coins below are
        // paid once.
        Assert.Equal([(0, 3), (1, 3), (2, 3), (3, 3)], fills);
        Assert.Equal(coins + wishes._ExtraTasksData.CoinsToGive, Money.Coins);

        Restart();
        Assert.True(IsTaken());
        // Sets the clock back by an hour. The cooldown still has to end within the 245 seconds
        // that follow, and not an hour later.
        Game.Clock.Advance(TimeSpan.FromHours(-1));
        Live(245);
        // The task may be taken again by now, but only because a neighbour already has the next
        // wish for a cuddle.
        Assert.True(!IsTaken() || Neighbours.Exists(static n => n.State == CharacterState.Pet));

        // Reads the controller anew, because the test calls it after a restart. Single also
        // demands exactly one saved record for the cuddle.
        static bool IsTaken() =>
            ExtraTasksController.Instance!.extraTasksSaveData.SavedExtraTasks.Single(static t => t.ID == "Pet").IsTaken;
    }

    [Fact]
    public void The_first_wish_for_a_cuddle_is_explained_and_late_taps_reach_nothing_else()
    {
        var (scout, hut) = (Neighbour("scout"), Building("lumberjack.building"));
        Game.Run(4); // waits for the end of the leaf transition
        WishForStrokes();
        var icons = scout.Owner.Get<CharacterRequestIcon>()!.Icons!;
        Assert.True(icons.StrokeAdvice.ActiveInScene);
        Game.SaveScreenshot("cuddle");
        var here = scout.Owner.Transform.WorldPosition;
        // At each of these three places the advice has no room straight above the neighbour, so it
        // has to move sideways, which gives an Offset.X other than 0.
        foreach (var place in (Vector2[])[new(70, 540), new(1850, 540), new(1100, 880)])
        {
            scout.Owner.Transform.WorldPosition = Camera.Main!.ToWorld(place);
            Game.Run(0.7f);
            Game.SaveScreenshot($"cuddle-{place.X}");
            // Converts the bounds from local to world and then to screen coordinates, because the
            // edges of the screen and the parts of the HUD are compared in pixels.
            var bounds = icons.StrokeAdvice.Transform.Bounds.Transform(icons.StrokeAdvice.Transform.LocalToWorld);
            var screenBounds = new RectF(Camera.Main.ToScreen(bounds.Min), Camera.Main.ToScreen(bounds.Max));
            Assert.True(screenBounds.Min.X >= 0 && screenBounds.Max.X <= Screen.Width
                && screenBounds.Max.Y <= Screen.Height, $"{screenBounds}");
            Assert.NotEqual(0, icons.StrokeAdvice.Transform.Offset.X);
            Assert.DoesNotContain(InGameUIController.Instance.VisibleBounds, p => p.Intersects(screenBounds));
        }
        // Places the neighbour below a part of the HUD that is rarely visible, so the hint may stay above the neighbour.
        scout.Owner.Transform.WorldPosition = Camera.Main!.ToWorld(new Vector2(960, 780));
        Game.Run(0.7f);
        Assert.Equal(0, icons.StrokeAdvice.Transform.Offset.X);
        Game.SaveScreenshot("cuddle-above");
        // The largest sum of X and Y picks the part of the HUD in that corner of the screen, which
        // is the menu button.
        var (hand, menu) = (icons.Hand, InGameUIController.Instance.VisibleBounds.MaxBy(static p => p.Max.X + p.Max.Y)!.Center);
        Assert.True(hand.Get<Image>()!.Enabled);
        var tip = hand.Transform.ToScreen(new Vector2(hand.Transform.Bounds.Min.X, hand.Transform.Bounds.Max.Y));
        // Moves the neighbour by the distance between the tip of the hand and the button. The hand
        // moves along with its neighbour, so its tip ends up on the button.
        scout.Owner.Transform.WorldPosition += Camera.Main.ToWorld(menu) - Camera.Main.ToWorld(tip);
        Game.Run(0.7f);
        Game.SaveScreenshot("cuddle-behind-menu");
        // the hand and its text are hidden, because they would seem to point at the menu button
        Assert.Equal((false, 0), (hand.Get<Image>()!.Enabled, icons.StrokeAdvice.Get<Group>()!.Opacity));
        scout.Owner.Transform.WorldPosition = here;
        Game.Run(0.7f);
        // A neighbour's position is at its feet, so 0.4 above it is a point on the body.
        var body = scout.Owner.Transform.ToScreen(new Vector2(0, 0.4f));
        // Four taps fulfil the wish. The remaining two are the late ones, which must not reach the
        // hut behind the neighbour.
        for (var i = 0; i < 6; i++)
        {
            Game.Tap(body);
            Game.Run(0.4f);
        }
        Assert.NotEqual(CharacterState.Pet, scout.State);
        Assert.Null(TapArea.At(body)?.Owner.GetAbove<BuildingObject>());
        Game.Run(1.5f);
        scout.EnableCollider(false); // disables the collider, as when the neighbour looks for work
        Game.Tap(body);
        Assert.Equal(FigureClips.Greet, scout.AnimatorController!.Figure.Clip); // now a tap makes the neighbour greet again

        WishForStrokes();
        Assert.False(icons.StrokeAdvice.Active);
        // Four calls are just enough, because the first one reports 0 of 3 strokes.
        for (var i = 0; i < 4; i++) scout.OnRequestClick();
        scout.State = CharacterState.BuildResourceUpgrade; // the next wish follows immediately
        scout.Begin(new RequestBuildEssentialBuilding());
        Game.Run(1);
        // The bubble of the next wish is held back for a while after the last stroke. It's still
        // missing after 1 and has to be there after 1 + 1 + 0.5 = 2.5.
        Assert.False(icons.Request.ActiveInScene);
        Game.Tap(body);
        Game.Run(1);
        // a tap that comes a little late still counts as a stroke, so it doesn't start the dialogue of the next wish
        Assert.False(SayDialog.IsAnyShown);
        Game.Run(0.5f);
        Assert.True(icons.Request.ActiveInScene);

        void WishForStrokes()
        {
            scout.State = CharacterState.Pet;
            scout.Begin(new RequestPet());
            // the neighbour stands in front of the building's door
            scout.Owner.Transform.WorldPosition = hut.Owner.Transform.WorldPosition - new Vector2(0, 0.15f);
            // Brings the hut and the neighbour into view, because the taps are sent to points on
            // the screen.
            CameraController.instance.SetStaticPosition(hut.Owner.Transform.WorldPosition);
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void A_posing_neighbour_explains_its_wish_until_the_first_photo_is_taken()
    {
        var scout = Neighbour("scout");
        Game.Run(4);
        Pose();
        var advice = scout.Owner.Get<CharacterRequestIcon>()!.Icons!.PhotoAdvice;
        CameraController.instance.SetStaticPosition(scout.Owner.Transform.WorldPosition);
        Game.Run(0.5f);
        Game.SaveScreenshot("pose");
        Assert.True(advice.ActiveInScene);
        // The advice comes and goes while the neighbour poses: it has to disappear within 10 and
        // return within 60.
        Game.RunUntil(() => !advice.Active, limit: 10);
        Game.RunUntil(() => advice.ActiveInScene, limit: 60);
        Game.Tap(scout.Owner.Transform.ToScreen(new Vector2(0, 0.4f))); // taps the neighbour instead of its icon
        Game.Run(1);
        Assert.True(Menu.IsWindowShowing(WindowIDs.SCREENSHOT_WINDOW_ID));
        ((ScreenshotUI)Menu.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!).TakeFrameScreenshot();
        Game.Run(2);
        // Leaves the preview of the photo. Only then does the wish end and the neighbour give
        // thanks.
        Menu.GoBack();
        Game.Run(2);
        Assert.NotEqual(CharacterState.Photo, scout.State);
        Assert.StartsWith("Scout loves the photo", Scenes.The<PassingHint>()!.Board.textDialogue.Text, StringComparison.Ordinal);
        Game.SaveScreenshot("thanks");
        // The second pose shows the bubble without the advice, because the player has taken a
        // photo by now.
        Pose();
        Game.Run(1);
        Assert.True(Bubble(scout).ActiveInScene);
        Assert.False(advice.Active);

        void Pose()
        {
            scout.State = CharacterState.Photo;
            scout.Begin(new RequestPhoto());
        }
    }

    /// <summary>
    /// Collects twelve poses in a row. Two successive ones must not come from the same neighbour,
    /// and together they need at least four different cells.
    /// </summary>
    [Fact]
    public void Wishes_for_photos_come_from_different_neighbours_at_different_places()
    {
        var (wishes, poses) = (ExtraTasksController.Instance!, new List<(string Neighbour, Vector3Int? Cell)>());
        while (poses.Count < 12)
        {
            // Ends the cooldown and frees only the photo task in each round, so that the next wish
            // can be nothing else.
            wishes.ColdownTime = DateTime.MinValue;
            foreach (var wish in wishes.extraTasksSaveData.SavedExtraTasks) wish.IsTaken = wish.ID != "Photo";
            CharacterRequest? posing = null;
            for (var second = 0; posing == null; second++)
            {
                Assert.True(second < 400, $"No neighbour poses after {poses.Count} poses.");
                Live(1);
                posing = Neighbours.Find(static n => n.State == CharacterState.Photo);
            }
            if (poses.Count > 0) Assert.NotEqual(poses[^1].Neighbour, posing.CharacterID);
            Assert.NotNull(posing.MarkedCell);
            poses.Add((posing.CharacterID, posing.MarkedCell));
            // Ends the pose without a photo being taken. Otherwise the next round would find the
            // same neighbour still posing.
            ScreenshotPreviewUI.Close();
        }
        Assert.True(poses.DistinctBy(static p => p.Cell).Count() > 3, string.Join(", ", poses));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_camera_moves_if_goods_cover_a_wish_or_the_edge_of_the_screen_cuts_it_off(bool isAtEdge)
    {
        var scout = Neighbour("scout");
        Game.Run(4);
        for (var i = 0; i < 8;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(2);
        scout.State = CharacterState.Pet;
        scout.Begin(new RequestPet());
        var goods = Scenes.FindAll<ResourceBarObjectUI>()[3].Owner.Transform;
        // The bubble floats above the neighbour, so the neighbour is placed lower than the spot
        // that its bubble should reach. With 1 unit the bubble ends up behind the goods, and with
        // 0.7 it's cut off by the edge of the screen.
        scout.Owner.Transform.WorldPosition = isAtEdge
            ? Camera.Main!.ToWorld(new Vector2(0.5f * Screen.Width, Screen.Height)) - new Vector2(0, 0.7f) // the face is visible
            : Camera.Main!.ToWorld(goods.ToScreen(goods.Bounds.Center)) - new Vector2(0, 1);
        Game.Run(0.5f);
        var wish = scout.Owner.Get<CharacterRequestIcon>()!.Icons!.Request.Button();
        Game.Tap(goods.ToScreen(goods.Bounds.Center));
        Game.Run(12);
        // the wish is still out of reach, because the camera waits for some seconds after a tap before it moves
        Assert.False(wish.IsReachable);
        // The camera has to move between 12 and 19 after the tap.
        Game.RunUntil(() => wish.IsReachable, limit: 7);
        // The goods are still there, so the wish came within reach because the camera moved and
        // not because the goods vanished.
        Assert.NotEmpty(Scenes.FindAll<ResourceBarObjectUI>());
        Game.SaveScreenshot(isAtEdge ? "wish-from-the-edge" : "wish-in-reach");
    }

    [Fact]
    public void After_a_restart_the_player_sees_the_wishes_at_once()
    {
        for (var i = 0; i < 4; i++)
        {
            foreach (var name in (string[])["scout", "moss"])
            {
                // Looked up by name in each round, because every round ends with a restart.
                var neighbour = Neighbour(name);
                neighbour.State = CharacterState.Pet;
                neighbour.Begin(new RequestPet());
            }
            Game.Run(1);
            Restart();
            Game.Run(3);
            Game.SaveScreenshot("wishes-after-restart-" + i);
            Assert.All([Neighbour("scout"), Neighbour("moss")], static n => Assert.True(Bubble(n).Button().IsReachable));
        }
    }

    [Fact]
    public void The_camera_moves_neither_to_an_ad_nor_away_from_another_wish()
    {
        var (scout, moss, camera) = (Neighbour("scout"), Neighbour("moss"), CameraController.instance);
        Game.Run(4);
        // Switches off the other neighbours, so that none of their wishes can attract or hold the
        // camera. ToArray takes a snapshot, which keeps the loop independent of changes to the
        // list.
        foreach (var other in Neighbours.Where(n => n != scout && n != moss).ToArray()) other.Owner.Active = false;
        for (var i = 0; i < 8;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(2);
        var goods = Scenes.FindAll<ResourceBarObjectUI>()[3].Owner.Transform;
        var covered = goods.ToScreen(goods.Bounds.Center);
        scout.HasRestAdAvailable = true;
        Show(scout, CharacterState.Resting, covered);
        // The icon for the ad is covered just like a wish, but it's no reason to move the camera.
        AssertCameraStays(scout.Owner.Get<CharacterRequestIcon>()!.Icons!.Ad);

        Show(moss, CharacterState.Pet, new Vector2(0.65f * Screen.Width, Screen.Height - 150));
        Game.Run(1);
        // Now a real wish is covered, but moving the camera to it could push the visible wish of
        // the other neighbour out of reach.
        Show(scout, CharacterState.Pet, covered);
        AssertCameraStays(Bubble(scout));
        Assert.True(Bubble(moss).Button().IsReachable);
        Game.SaveScreenshot("wishes-that-stay");

        void Show(CharacterRequest neighbour, CharacterState state, Vector2 at)
        {
            neighbour.State = state;
            neighbour.Begin(new RequestPet()); // keeps the neighbour at its place
            neighbour.Owner.Transform.WorldPosition = Camera.Main!.ToWorld(at) - new Vector2(0, 1);
        }

        void AssertCameraStays(SceneObject hidden)
        {
            var before = camera.CameraPosition;
            Game.Run(17); // a pause without any taps
            // Compares three things at once: the camera hasn't moved, the icon is shown, and it's
            // still covered. Without the last two the test could pass with nothing hidden at all.
            Assert.Equal((before, true, false), (camera.CameraPosition, hidden.ActiveInScene, hidden.Button().IsReachable));
        }
    }

    [Fact]
    public void A_wish_for_a_photo_zooms_in_and_pays_after_the_photo_is_closed()
    {
        var (scout, camera) = (Neighbour("scout"), CameraController.instance.VirtualCamera);
        scout.State = CharacterState.Photo;
        scout.Begin(new RequestPhoto());
        // Read before the tap, because the tap zooms in. A smaller orthographic size means a
        // closer view.
        var (coins, zoom) = (Money.Coins, camera.OrthographicSize);
        scout.OnRequestClick();
        Game.Run(1);
        Assert.True(camera.OrthographicSize < zoom);
        Game.SaveScreenshot("wish-for-a-picture");
        ((ScreenshotUI)Menu.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!).TakeFrameScreenshot();
        Game.Run(1);
        // Taking the photo pays nothing yet. The coins come when its preview is closed.
        Assert.Equal(coins, Money.Coins);
        Game.Press(Key.Escape);
        ScreenshotPreviewUI.Close(); // closing the photo again must not pay twice
        Game.Run(1);
        Assert.Equal((coins + ExtraTasksController.Instance!._ExtraTasksData.CoinsToGive, zoom), (Money.Coins, camera.OrthographicSize));
        Assert.NotEqual(CharacterState.Photo, scout.State);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(300, true)] // a short drag to choose the frame of the photo
    [InlineData(1300, false)]
    public void After_a_photo_the_camera_returns_unless_the_player_has_dragged_it_far_away(float dragged, bool returns)
    {
        var (scout, camera) = (Neighbour("scout"), CameraController.instance);
        Game.Run(4);
        scout.State = CharacterState.Photo;
        scout.Begin(new RequestPhoto());
        // Starts 3 units beside the neighbour, so that the tap on the bubble makes the camera
        // travel a measurable distance.
        camera.SetStaticPosition(scout.Owner.Transform.WorldPosition + new Vector2(-3, 0.5f));
        Game.Run(1);
        var before = camera.CameraPosition;
        Tap(Bubble(scout));
        Game.Run(1);
        Assert.True(Vector2.Distance(before, camera.CameraPosition) > 1);
        // Drags to the left from X = 1500: to 1200 for a drag of 300, and to 200 for one of 1300.
        // With 0 the finger only presses and lifts. The step after the press lets the game see it
        // before the movement.
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(1500, 500));
        Game.Step();
        Touches.Touch(0, TouchPhase.Moved, new Vector2(1500 - dragged, 500));
        Game.Run(1);
        Touches.Touch(0, TouchPhase.Released, new Vector2(1500 - dragged, 500));
        Game.Run(0.5f);
        Game.SaveScreenshot($"framed-{dragged}");
        var framed = camera.CameraPosition;
        Tap(((ScreenshotUI)Menu.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!)._ButtonsContainer.Part("Shutter"));
        Game.Run(1);
        Game.Press(Key.Escape);
        Game.Run(1);
        Game.SaveScreenshot($"after-picture-{dragged}");
        // After a short drag the camera has to be back where it was before the tap on the wish.
        // After a long one it has to stay where the player left it.
        Assert.InRange(Vector2.Distance(returns ? before : framed, camera.CameraPosition), 0, 0.01f);
        Assert.NotEqual(CharacterState.Photo, scout.State);

        void Tap(SceneObject button) => Game.Tap(button.Transform.ToScreen(button.Transform.Bounds.Center));
    }
}
