namespace Fernhallow.Tests;

public sealed class WishTests() : SettledVillage(4, "bench.rest")
{
    private static EssentialTasksController Wishes => EssentialTasksController.Instance;

    private static CharacterRequest? Asking => Neighbours.Find(static n => n.State >= CharacterState.BuildClotheStore);

    private static SceneObject Bubble(CharacterRequest neighbour) => neighbour.Owner.Get<CharacterRequestIcon>()!.Icons!.Request;

    /// <summary>Somebody asks for the tool shed.</summary>
    private CharacterRequest WaitForWish()
    {
        Wait(static () => Asking != null, 900);
        return Asking!;
    }

    private void HearOut()
    {
        for (var i = 0; i < 30 && Builder.PlacingObject == null; i++)
        {
            Game.Run(0.5f);
            if (SayDialog.IsAnyShown) Game.Tap(Screen.Size / 2);
        }
    }

    [Fact]
    public void A_wish_for_a_building_puts_its_site_into_the_players_hand()
    {
        var asking = WaitForWish();
        Assert.Equal(CharacterState.BuildResourceUpgrade, asking.State);
        Assert.True(Bubble(asking).Active);
        Live(120);
        Assert.Single(Neighbours, static n => n.State >= CharacterState.BuildClotheStore); // one at a time

        asking.OnRequestClick();
        asking.OnRequestClick(); // impatient
        Game.Run(0.5f);
        Assert.Single(Scenes.FindAll<ZeltFlowchart>(), static f => f.Blocks.Exists(static b => b.IsExecuting));
        HearOut();
        Assert.Equal("resources.upgrade.site", Builder.PlacingObject!.MySaveData.DataId);
        Builder.CancelPlacing();
        Menu.MenuSystem.CloseAll();
        Assert.Equal(CharacterState.BuildResourceUpgrade, asking.State);

        // The wish stands in two records, and one of them may be lost.
        Restart(before: static () =>
            SaveManager.SetPersistentVariable("Requests", "EssentialTasksSavedData", new EssentialTasksSaveData()));
        Live(120);
        asking = Assert.Single(Neighbours, static n => n.State >= CharacterState.BuildClotheStore);
        asking.OnRequestClick();
        Game.Run(0.5f);
        HearOut();
        Builder.ConfirmPlacing();
        Menu.MenuSystem.CloseAll();
        Assert.NotEqual(CharacterState.BuildResourceUpgrade, asking.State);
        Assert.False(Bubble(asking).Active);
        Assert.Null(Wishes.GetNextEssentialTask());
        Assert.True(Wishes.TempEssentialTasksSaveData.GetTaskSave("BuildResourceUpgrade")!.IsCompleted);
    }

    [Fact]
    public void A_wish_that_was_added_is_asked_for_after_all_others_and_remembered()
    {
        using var added = new AddedLines("essential-tasks: BuildBaths,1,1,60,baths.site",
            "buildings: baths.site,Construction,ConstructionBuilding,building-site,1,1,,,,1,Build1,Request,,pool.rest,60,,",
            "special-buildings: baths.site,0,1,Coins,0,0,Coins,FALSE");
        added.AddDialogue("BuildBaths", existing: "BuildDailyTasks");
        added.AddDialogue("BuildBaths.end", existing: "BuildDailyTasks.end");
        Restart(before: static () =>
        {
            SetUp();
            SavedVillage.Write(8, TableFile.Read("essential-buildings").Select(static r => r.Text("id")).Prepend("bench.rest"));
        });
        WaitForWish();
        Restart();
        Assert.True(Bubble(Asking!).Active);
        Asking!.OnRequestClick();
        HearOut();
        Assert.Equal("baths.site", Builder.PlacingObject!.MySaveData.DataId);
        Builder.ConfirmPlacing();
        Menu.MenuSystem.CloseAll();
        Assert.Null(Asking);
        Assert.True(Wishes.TempEssentialTasksSaveData.GetTaskSave("BuildBaths")!.IsCompleted);
    }

    [Fact]
    public void A_wish_in_a_full_village_leads_to_new_land_and_from_there_to_its_site()
    {
        Restart(before: static () =>
        {
            var village = SaveManager.GetPersistentVariable<MainSceneDataEntity>("MainScene:MainSceneDataEntity")!;
            village.GridAreasSaveData[^1].UnlockingState = UnlockingState.LOCKED;
            SaveManager.SetPersistentVariable("MainScene", "MainSceneDataEntity", village);
        });
        var asking = WaitForWish();
        foreach (var plot in Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building)!)
            Builder.PlaceSaved(new PlaceableObject_SaveData { DataId = "bench.rest", Coord = plot }, PlacingType.ByInitialization);
        asking.OnRequestClick();
        HearOut();
        var offer = (ExpandForestUI)Menu.GetWindowByID(WindowIDs.EXPAND_FOREST_WINDOW_ID)!;
        Assert.True(Menu.IsWindowShowing(offer.ID) && offer.Missing.Wish.ActiveInScene);
        Game.SaveScreenshot("wish-without-room");
        Money.AddCoins(100000);
        offer.buyButton.Click();
        Wait(static () => GridController.Instance.GridAreas[^1].IsUnlocked && GameStates.Current == GameState.Free);
        asking.OnRequestClick();
        HearOut();
        Assert.Equal("resources.upgrade.site", Builder.PlacingObject!.MySaveData.DataId);
    }

    [Fact]
    public void A_start_frees_wishes_that_nobody_has_and_brings_lost_neighbours_back()
    {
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
            var newer = roster.savedCharacters[1];
            (newer.ID, newer.CurrentCharacterState) = ("x", (int)CharacterState.None); // not met yet
            roster.unlockedCharacters.Add(newer);
            roster.savedCharacters[3].ID += "t"; // damaged, and nobody's
            roster.savedCharacters.RemoveAt(2);
            SaveManager.SetPersistentVariable("MainScene", "CharactersSavedData", roster);
            SaveManager.SetPersistentVariable("Requests", "EssentialTasksSavedData", new EssentialTasksSaveData
            {
                SavedEssentialTasks =
                [
                    new EssentialTaskSaveData("BuildResourceUpgrade") { IsTriggered = true },
                    new EssentialTaskSaveData("BuildClotheStore") { IsTriggered = true, IsCompleted = true },
                ],
            });
        });
        // Somebody whom only a newer version knows stays, and looks like the first of all.
        Assert.Equal([.. before, "x"], Neighbours.Select(static n => n.CharacterID).Order());
        Live(10, static () => Assert.False(SayDialog.IsAnyShown));
        Assert.Equal(CharacterState.None, Roster.GetCharacterRequestByID("x")!.State);
        Assert.True(GridController.Instance.MyTilemap[Building("mushroom.building").SavedCoord].IsUnlocked);
        Assert.All(Wishes.EssentialTasksData.EssentialTasks, static t => Assert.True(Wishes.CanTriggerEssentialTask(t), t.Id));
        Assert.Equal(CharacterState.BuildResourceUpgrade, WaitForWish().State);
    }

    [Fact]
    public void A_wish_ends_when_its_building_comes_another_way()
    {
        var asking = WaitForWish();
        PlaceBuilding("resources.upgrade");
        Assert.NotEqual(CharacterState.BuildResourceUpgrade, asking.State);
        Restart();
        Live(30);
        Assert.Null(Asking);
    }

    [Fact]
    public void A_wish_that_comes_during_a_photograph_shows_afterwards()
    {
        ScreenshotUI.SetPhotoMode(true);
        var asking = WaitForWish();
        Assert.False(asking._CharacterCollider!.Enabled);
        Assert.Null(asking.Owner.Get<CharacterRequestIcon>()!.Icons);
        var other = Neighbours.First(n => n != asking);
        other.State = CharacterState.Pet;
        other.Begin(new RequestPet());
        ScreenshotUI.SetPhotoMode(false);
        Assert.True(asking._CharacterCollider.Enabled && Bubble(asking).Active);
        Assert.True(Bubble(other).Active && other.Owner.Get<CharacterRequestIcon>()!.Icons!.StrokeAdvice.ActiveInScene);
    }

    [Fact]
    public void Wishes_wait_for_their_village()
    {
        var first = Wishes.EssentialTasksData.EssentialTasks[0];
        Assert.True(Wishes.IsAvailableEssentialTask(first));
        Wishes.ColdownTime = NTimeManager.CurrentTime.AddSeconds(60);
        Assert.False(Wishes.IsAvailableEssentialTask(first));
        Wishes.ColdownTime = NTimeManager.CurrentTime.AddDays(9); // the clock was ahead
        var longest = Wishes.EssentialTasksData.EssentialTasks.Max(static t => t.coldownSeconds);
        Assert.False(Wishes.IsAvailableEssentialTask(first));
        Game.Clock.Advance(TimeSpan.FromSeconds(longest + 2));
        Assert.True(Wishes.IsAvailableEssentialTask(first));
        foreach (var task in Wishes.EssentialTasksData.EssentialTasks)
        {
            Assert.NotNull(task.constructionBuilding?.BuildingToConstruct);
            Assert.NotNull(Resources.Load<Template>(task.initFlowchartPrefab.Key));
            Assert.NotNull(Resources.Load<Template>(task.endFlowchartPrefab.Key));
        }
    }

    [Fact]
    public void A_stroke_is_paid_once_and_wished_for_again_after_a_pause()
    {
        var (scout, wishes) = (Neighbour("scout"), ExtraTasksController.Instance!);
        Wait(wishes.IsExtraTaskAvailable);
        foreach (var other in wishes.extraTasksSaveData.SavedExtraTasks.Where(static t => t.ID != "Pet")) other.IsTaken = true;
        scout.SetExtraTaskRequest();
        scout.Begin(scout.request!);
        Live(20); // whatever it was about to do is forgotten
        Assert.Equal(CharacterState.Pet, scout.State);
        Assert.True(Bubble(scout).Active);
        var (coins, fills) = (Money.Coins, new List<(float, float)>());
        scout.OnCharacterPet += (now, most) => fills.Add((now, most));
        for (var i = 0; i < 6; i++) scout.OnRequestClick();
        Assert.Equal([(0, 3), (1, 3), (2, 3), (3, 3)], fills);
        Assert.Equal(coins + wishes._ExtraTasksData.CoinsToGive, Money.Coins);

        Restart();
        Assert.True(IsTaken());
        Game.Clock.Advance(TimeSpan.FromHours(-1));
        Live(245);
        Assert.True(!IsTaken() || Neighbours.Exists(static n => n.State == CharacterState.Pet));

        static bool IsTaken() =>
            ExtraTasksController.Instance!.extraTasksSaveData.SavedExtraTasks.Single(static t => t.ID == "Pet").IsTaken;
    }

    [Fact]
    public void The_first_heart_comes_with_a_word_and_taps_that_come_too_late_stay_with_the_neighbour()
    {
        var (scout, hut) = (Neighbour("scout"), Building("lumberjack.building"));
        Game.Run(4); // the leaves open
        WishForStrokes();
        var signs = scout.Owner.Get<CharacterRequestIcon>()!.Icons!;
        Assert.True(signs.StrokeAdvice.ActiveInScene);
        Game.SaveScreenshot("cuddle");
        var here = scout.Owner.Transform.WorldPosition;
        foreach (var edge in (Vector2[])[new(70, 540), new(1850, 540), new(1100, 880)])
        {
            scout.Owner.Transform.WorldPosition = Camera.Main!.ToWorld(edge);
            Game.Run(0.7f);
            Game.SaveScreenshot($"cuddle-{edge.X}");
            var words = signs.StrokeAdvice.Transform.Bounds.Transform(signs.StrokeAdvice.Transform.LocalToWorld);
            var seen = new RectF(Camera.Main.ToScreen(words.Min), Camera.Main.ToScreen(words.Max));
            Assert.True(seen.Min.X >= 0 && seen.Max.X <= Screen.Width && seen.Max.Y <= Screen.Height, $"{seen}");
            Assert.NotEqual(0, signs.StrokeAdvice.Transform.Offset.X);
            Assert.DoesNotContain(InGameUIController.Instance.VisibleBounds, p => p.Intersects(seen));
        }
        scout.Owner.Transform.WorldPosition = Camera.Main!.ToWorld(new Vector2(960, 780)); // above it is only what is seldom seen
        Game.Run(0.7f);
        Assert.Equal(0, signs.StrokeAdvice.Transform.Offset.X);
        Game.SaveScreenshot("cuddle-above");
        var (hand, menu) = (signs.Hand, InGameUIController.Instance.VisibleBounds.MaxBy(static p => p.Max.X + p.Max.Y)!.Center);
        Assert.True(hand.Get<Image>()!.Enabled);
        var tip = hand.Transform.ToScreen(new Vector2(hand.Transform.Bounds.Min.X, hand.Transform.Bounds.Max.Y));
        scout.Owner.Transform.WorldPosition += Camera.Main.ToWorld(menu) - Camera.Main.ToWorld(tip);
        Game.Run(0.7f);
        Game.SaveScreenshot("cuddle-behind-menu");
        Assert.Equal((false, 0), (hand.Get<Image>()!.Enabled, signs.StrokeAdvice.Get<Group>()!.Opacity)); // they would mean the menu
        scout.Owner.Transform.WorldPosition = here;
        Game.Run(0.7f);
        var body = scout.Owner.Transform.ToScreen(new Vector2(0, 0.4f));
        for (var i = 0; i < 6; i++)
        {
            Game.Tap(body);
            Game.Run(0.4f);
        }
        Assert.NotEqual(CharacterState.Pet, scout.State);
        Assert.Null(TapArea.At(body)?.Owner.GetAbove<BuildingObject>());
        Game.Run(1.5f);
        scout.EnableCollider(false); // it may wish for something else already
        Game.Tap(body);
        Assert.Equal(FigureClips.Greet, scout.AnimatorController!.Figure.Clip); // now a tap is a greeting again

        WishForStrokes();
        Assert.False(signs.StrokeAdvice.Active);
        for (var i = 0; i < 4; i++) scout.OnRequestClick();
        scout.State = CharacterState.BuildResourceUpgrade; // the next wish comes at once
        scout.Begin(new RequestBuildEssentialBuilding());
        Game.Run(1);
        Assert.False(signs.Request.ActiveInScene);
        Game.Tap(body);
        Game.Run(1);
        Assert.False(SayDialog.IsAnyShown); // a slow hand strokes on, too
        Game.Run(0.5f);
        Assert.True(signs.Request.ActiveInScene);

        void WishForStrokes()
        {
            scout.State = CharacterState.Pet;
            scout.Begin(new RequestPet());
            scout.Owner.Transform.WorldPosition = hut.Owner.Transform.WorldPosition - new Vector2(0, 0.15f); // before its door
            CameraController.instance.SetStaticPosition(hut.Owner.Transform.WorldPosition);
            Game.Run(0.5f);
        }
    }

    [Fact]
    public void Whoever_poses_says_so_now_and_then_until_the_first_picture()
    {
        var scout = Neighbour("scout");
        Game.Run(4);
        Pose();
        var words = scout.Owner.Get<CharacterRequestIcon>()!.Icons!.PhotoAdvice;
        CameraController.instance.SetStaticPosition(scout.Owner.Transform.WorldPosition);
        Game.Run(0.5f);
        Game.SaveScreenshot("pose");
        Assert.True(words.ActiveInScene);
        Game.RunUntil(() => !words.Active, limit: 10);
        Game.RunUntil(() => words.ActiveInScene, limit: 60);
        Game.Tap(scout.Owner.Transform.ToScreen(new Vector2(0, 0.4f))); // the neighbour, not the bubble
        Game.Run(1);
        Assert.True(Menu.IsWindowShowing(WindowIDs.SCREENSHOT_WINDOW_ID));
        ((ScreenshotUI)Menu.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!).TakeFrameScreenshot();
        Game.Run(2);
        Menu.GoBack();
        Game.Run(2);
        Assert.NotEqual(CharacterState.Photo, scout.State);
        Assert.StartsWith("Scout loves the picture", Scenes.The<PassingHint>()!.Board.textDialogue.Text, StringComparison.Ordinal);
        Game.SaveScreenshot("thanks");
        Pose();
        Game.Run(1);
        Assert.True(Bubble(scout).ActiveInScene);
        Assert.False(words.Active);

        void Pose()
        {
            scout.State = CharacterState.Photo;
            scout.Begin(new RequestPhoto());
        }
    }

    [Fact]
    public void The_next_picture_is_of_somebody_else_and_somewhere_else()
    {
        var (wishes, poses) = (ExtraTasksController.Instance!, new List<(string Who, Vector3Int? Where)>());
        while (poses.Count < 12)
        {
            wishes.ColdownTime = DateTime.MinValue;
            foreach (var wish in wishes.extraTasksSaveData.SavedExtraTasks) wish.IsTaken = wish.ID != "Photo";
            CharacterRequest? posing = null;
            for (var second = 0; posing == null; second++)
            {
                Assert.True(second < 400, $"Nobody poses after {poses.Count}.");
                Live(1);
                posing = Neighbours.Find(static n => n.State == CharacterState.Photo);
            }
            if (poses.Count > 0) Assert.NotEqual(poses[^1].Who, posing.CharacterID);
            Assert.NotNull(posing.MarkedCell);
            poses.Add((posing.CharacterID, posing.MarkedCell));
            ScreenshotPreviewUI.Close();
        }
        Assert.True(poses.DistinctBy(static p => p.Where).Count() > 3, string.Join(", ", poses));
    }

    [Fact]
    public void A_wish_behind_the_goods_is_brought_where_it_can_be_tapped()
    {
        var scout = Neighbour("scout");
        Game.Run(4);
        for (var i = 0; i < 8;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(2);
        scout.State = CharacterState.Pet;
        scout.Begin(new RequestPet());
        var goods = Scenes.FindAll<ResourceBarObjectUI>()[3].Owner.Transform;
        scout.Owner.Transform.WorldPosition = Camera.Main!.ToWorld(goods.ToScreen(goods.Bounds.Center)) - new Vector2(0, 1);
        Game.Run(0.5f);
        var wish = scout.Owner.Get<CharacterRequestIcon>()!.Icons!.Request.Button();
        Game.Tap(goods.ToScreen(goods.Bounds.Center));
        Game.Run(12);
        Assert.False(wish.IsReachable); // whoever is about to tap something keeps the view
        Game.RunUntil(() => wish.IsReachable, limit: 7);
        Assert.NotEmpty(Scenes.FindAll<ResourceBarObjectUI>());
        Game.SaveScreenshot("wish-in-reach");
    }

    [Fact]
    public void The_map_moves_neither_for_the_offer_of_a_film_nor_where_another_wish_would_leave_the_screen()
    {
        var (scout, moss, eye) = (Neighbour("scout"), Neighbour("moss"), CameraController.instance);
        Game.Run(4);
        foreach (var other in Neighbours.Where(n => n != scout && n != moss).ToArray()) other.Owner.Active = false;
        for (var i = 0; i < 8;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(2);
        var goods = Scenes.FindAll<ResourceBarObjectUI>()[3].Owner.Transform;
        var behind = goods.ToScreen(goods.Bounds.Center);
        scout.HasRestAdAvailable = true;
        Show(scout, CharacterState.Resting, behind);
        Watch(scout.Owner.Get<CharacterRequestIcon>()!.Icons!.Ad);

        Show(moss, CharacterState.Pet, new Vector2(0.65f * Screen.Width, Screen.Height - 150));
        Game.Run(1);
        Show(scout, CharacterState.Pet, behind);
        Watch(Bubble(scout));
        Assert.True(Bubble(moss).Button().IsReachable);
        Game.SaveScreenshot("wishes-that-stay");

        void Show(CharacterRequest neighbour, CharacterState state, Vector2 at)
        {
            neighbour.State = state;
            neighbour.Begin(new RequestPet()); // it stands there
            neighbour.Owner.Transform.WorldPosition = Camera.Main!.ToWorld(at) - new Vector2(0, 1);
        }

        void Watch(SceneObject hidden)
        {
            var before = eye.CameraPosition;
            Game.Run(17); // nobody touches anything
            Assert.Equal((before, true, false), (eye.CameraPosition, hidden.ActiveInScene, hidden.Button().IsReachable));
        }
    }

    [Fact]
    public void Whoever_wished_for_a_picture_comes_near_and_is_paid_when_it_has_been_looked_at()
    {
        var (scout, camera) = (Neighbour("scout"), CameraController.instance.VirtualCamera);
        scout.State = CharacterState.Photo;
        scout.Begin(new RequestPhoto());
        var (coins, zoom) = (Money.Coins, camera.OrthographicSize);
        scout.OnRequestClick();
        Game.Run(1);
        Assert.True(camera.OrthographicSize < zoom);
        Game.SaveScreenshot("wish-for-a-picture");
        ((ScreenshotUI)Menu.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!).TakeFrameScreenshot();
        Game.Run(1);
        Assert.Equal(coins, Money.Coins);
        Game.Press(Key.Escape);
        ScreenshotPreviewUI.Close(); // a second time pays nothing more
        Game.Run(1);
        Assert.Equal((coins + ExtraTasksController.Instance!._ExtraTasksData.CoinsToGive, zoom), (Money.Coins, camera.OrthographicSize));
        Assert.NotEqual(CharacterState.Photo, scout.State);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(300, true)] // to have more of the way in the picture
    [InlineData(1300, false)]
    public void After_a_picture_the_village_is_seen_as_before_unless_somebody_has_gone_elsewhere(float dragged, bool isAsBefore)
    {
        var (scout, eye) = (Neighbour("scout"), CameraController.instance);
        Game.Run(4);
        scout.State = CharacterState.Photo;
        scout.Begin(new RequestPhoto());
        eye.SetStaticPosition(scout.Owner.Transform.WorldPosition + new Vector2(-3, 0.5f));
        Game.Run(1);
        var before = eye.CameraPosition;
        Tap(Bubble(scout));
        Game.Run(1);
        Assert.True(Vector2.Distance(before, eye.CameraPosition) > 1);
        Touches.Touch(0, TouchPhase.Pressed, new Vector2(1500, 500));
        Game.Step();
        Touches.Touch(0, TouchPhase.Moved, new Vector2(1500 - dragged, 500));
        Game.Run(1);
        Touches.Touch(0, TouchPhase.Released, new Vector2(1500 - dragged, 500));
        Game.Run(0.5f);
        Game.SaveScreenshot($"framed-{dragged}");
        var framed = eye.CameraPosition;
        Tap(((ScreenshotUI)Menu.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!)._ButtonsContainer.Part("Shutter"));
        Game.Run(1);
        Game.Press(Key.Escape);
        Game.Run(1);
        Game.SaveScreenshot($"after-picture-{dragged}");
        Assert.InRange(Vector2.Distance(isAsBefore ? before : framed, eye.CameraPosition), 0, 0.01f);
        Assert.NotEqual(CharacterState.Photo, scout.State);

        void Tap(SceneObject button) => Game.Tap(button.Transform.ToScreen(button.Transform.Bounds.Center));
    }
}
