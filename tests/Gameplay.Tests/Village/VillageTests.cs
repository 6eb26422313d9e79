/*
 * Runs game scenarios from start to finish: each test gives orders such as a purchase, a tap or
 * newly produced goods, lets simulated time pass and then checks coins, cards, windows or the map.
 * Time moves on through calls such as Run, RunUntil and Step, so the length of a pause is often
 * the very thing under test. Scene objects are looked up again after a restart, because the old
 * references belong to the session that has ended. Most tests about goods raise the spawn event
 * directly, so no worker has to produce anything first.
 */
namespace Fernhallow.Tests;

/// <summary>Plays in the complete village without a window.</summary>
public sealed class VillageTests : VillageGame
{
    [Fact]
    public void A_building_costs_coins_when_its_place_is_confirmed_and_can_be_moved_later()
    {
        // The building costs 80: the 100 coins stay untouched while it is being placed or after
        // Escape, and 20 are left once the place is confirmed.
        Money.AddCoins(100);
        Buy("lumberjack.building");
        Assert.Equal(100, Money.Coins);
        Assert.NotNull(Builder.PlacingObject);
        Game.Press(Key.Escape);
        Game.Run(0.5f);
        // One building stands in the village from the start, so a cancelled purchase leaves the
        // count at 1 and a confirmed one makes it 2.
        Assert.Equal((100, 1), (Money.Coins, MainScene.PlacedBuildings.Count));
        Assert.Null(Builder.PlacingObject);

        Buy("lumberjack.building");
        Confirm();
        Assert.Equal(20, Money.Coins);
        Assert.True(MainScene.GetPlacedBuildingById("lumberjack.building", out var house));
        Assert.True(house!.buildingCollider!.Enabled);
        // Single also fails if there is a second entry, so the purchase must register wood exactly
        // once and the first building must not add an entry of its own.
        Assert.Equal("wood", ResourcesManager.Instance!.SavedData.ResourceUpgradeList.Single().ResourceID);

        house.EnterBuildingMode(true);
        var free = Builder.GetAvailableCoordsForContent(house.CurrentSize, house.ContentMask)!;
        // The current place is excluded, as otherwise the move could end where it began and the
        // check after the restart would prove nothing.
        var target = free.First(c => c != house.SavedCoord);
        Builder.SetCoordPosition(target);
        Confirm();
        // Confirming a move goes through the same helper as confirming a purchase, but must not
        // take the price a second time.
        Assert.Equal(20, Money.Coins);

        Restart();
        Assert.True(MainScene.GetPlacedBuildingById("lumberjack.building", out house));
        Assert.Equal(target, house!.SavedCoord);
        Assert.Equal((20, 2), (Money.Coins, MainScene.PlacedBuildings.Count));
    }

    [Fact]
    public void The_great_tree_pays_once_even_if_the_game_ends_before_the_coins_have_fallen()
    {
        var tree = Scenes.Find<VadoTreeBuilding>()!;
        Assert.Equal(VadoTreeStates.Ready, tree.State);
        // The second selection comes while the first payment is still under way. It must not add
        // another 120 coins.
        tree.OnSelected();
        tree.OnSelected();
        Assert.Equal(0, Money.Coins);
        // Saves at the moment when the tree has been emptied but the balance is still 0. The 120
        // coins can only turn up after the restart if the saved state remembers that they are
        // owed.
        SaveManager.Serialize();
        // The first round shows that the owed coins are paid after a kill, the second that an
        // ordinary restart doesn't pay them again. The balance is 120 both times.
        foreach (var killed in (bool[])[true, false])
        {
            Restart(killed);
            Assert.Equal(120, Money.Coins);
        }
        tree = Scenes.Find<VadoTreeBuilding>()!;
        Assert.Equal(VadoTreeStates.Waiting, tree.State);

        Game.Clock.JumpTo("2026-05-01 12:05");
        // The tree needs some game time after the jump of the clock before its new state can be
        // checked.
        Game.Run(1);
        Assert.Equal(VadoTreeStates.Ready, tree.State);
        tree.OnSelected();
        Game.Run(3);
        // The second harvest brings another 120 coins, this time through the normal fall of the
        // coins: 120 + 120 = 240.
        Assert.Equal((240, VadoTreeStates.Waiting), (Money.Coins, tree.State));
    }

    [Fact]
    public void A_tap_on_the_red_door_of_the_great_tree_opens_the_window_for_codes()
    {
        var tree = Scenes.Find<VadoTreeBuilding>()!;
        Game.Run(4); // waits for the end of the leaf transition
        var door = tree.Owner.Get<RedDoor>()!.Place.Center;
        Tap(door);
        Assert.Equal(VadoTreeStates.Opening, tree.State); // the first tap only takes the coins
        Game.Run(5);
        Assert.Equal(VadoTreeStates.Waiting, tree.State);
        // A tap 1.2 world units away from the centre of the door must not open the window, so the
        // door reacts only near itself and not across the whole tree.
        Tap(door + new Vector2(0, 1.2f));
        Assert.False(Menu.IsWindowShowing(WindowIDs.SAFECODES_WINDOW_ID));
        Tap(door);
        Assert.True(Menu.IsWindowShowing(WindowIDs.SAFECODES_WINDOW_ID));
        Ui.GoBack();
        Game.Run(1);
        Assert.False(Menu.IsShowingAnyWindow());

        // Takes a place in the world and converts it at the time of the tap, so it fits the
        // current view of the camera. The second that follows gives windows time to open.
        void Tap(Vector2 place)
        {
            Game.Tap(Camera.Main!.ToScreen(place));
            Game.Run(1);
        }
    }

    [Fact]
    public void An_area_that_the_player_has_paid_for_is_open_after_a_crash()
    {
        Money.AddCoins(500);
        Menu.ShowWindow(WindowIDs.EXPAND_FOREST_WINDOW_ID, true);
        Game.Run(0.5f);
        ((ExpandForestUI)Menu.GetWindowByID(WindowIDs.EXPAND_FOREST_WINDOW_ID)!).TryExpandForest();
        // The area costs 300 of the 500 coins, and they are taken before the area is open.
        Assert.Equal(200, Money.Coins);
        var area = GridController.Instance.GetGridAreaById("Area_01");
        // The state that gets saved is the one in between: paid for, but not yet unlocked. The
        // restart has to finish the unlocking without any action by the player.
        Assert.Equal(UnlockingState.UNLOCKING, area.MySaveData.UnlockingState);
        SaveManager.Serialize();

        Restart(killed: true);
        Assert.Equal(2, GridAreas_StateController.Instance.UnlockedAreasCount);
        // The count of areas alone would not show that the grid follows it. Cell (6, 0) + (1, 0) =
        // (7, 0) must really accept a building.
        Assert.True(GridController.Instance.CanPlaceContent(new Vector3Int(6, 0) + new Vector3Int(1, 0), PlaceableContents.Building));
    }

    [Fact]
    public void Farms_follow_the_devices_clock_and_crops_pay_once()
    {
        Money.AddCoins(2000);
        foreach (var id in (string[])["lumberjack.building", "carrots.specialbuilding"])
        {
            Buy(id);
            Confirm();
        }
        var farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        Assert.Equal(HarvBuildingState.Tutorial, farm.CurrentState);
        // Read after both purchases, so the checks below don't depend on the prices of the
        // buildings.
        var before = Money.Coins;
        // The first click only ends the tutorial state. It starts the waiting time and pays
        // nothing.
        farm.OnClicked();
        Game.Run(3);
        Assert.Equal((before, HarvBuildingState.Waiting), (Money.Coins, farm.CurrentState));

        Restart();
        farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        Assert.Equal(HarvBuildingState.Waiting, farm.CurrentState);
        Game.Clock.JumpTo("2026-05-01 14:00");
        Game.Run(1);
        // Two clicks in a row on the ripe farm must bring 200 coins once, not 400.
        farm.OnClicked();
        farm.OnClicked();
        Assert.Equal(before + 200, Money.Coins);

        Game.RunUntil(() => Scenes.Find<BackgroundCropBehavior>() != null);
        var crop = Scenes.Find<BackgroundCropBehavior>()!;
        // The harvest has changed the balance, so a new starting value is needed for the crop.
        before = Money.Coins;
        crop.OnTap();
        // Switching photo mode on and off between the two taps must not make a crop that has
        // already been collected payable again.
        ScreenshotUI.SetPhotoMode(true);
        ScreenshotUI.SetPhotoMode(false);
        crop.OnTap();
        Assert.Equal(before + crop._CoinsToGive, Money.Coins);
        Game.RunUntil(static () => Scenes.The<PassingHint>()!.Board.textDialogue.Text == Localization.Get("Hint_Finds"));
    }

    [Fact]
    public void All_buildings_can_be_placed_area_by_area_and_survive_a_restart()
    {
        Money.AddCoins(1_000_000);
        // Buildings without a price are left out, since they can't be bought.
        var onSale = AssetReferencesManager.Instance.GetAssetsByType<BuildingData>().Where(static b => b.Price > 0).ToArray();
        // Each round places one building and so uses up one of its allowed purchases. The loop
        // ends when no building on sale can be bought any more.
        while (onSale.FirstOrDefault(CanBeBought) is { } next)
        {
            // A null result means that no open area has room for this size. Areas are then
            // unlocked one at a time until the building fits, so the village grows only as far as
            // it must.
            while (Builder.GetAvailableCoordsForContent(next.Size, next.ContentMask) == null)
            {
                var area = GridAreas_StateController.Instance.GetNextAreaToUnlock()!;
                GridAreas_StateController.Instance.UnlockArea(area, showTransition: false, null);
                Game.RunUntil(() => area.IsUnlocked);
            }
            PlaceBuilding(next.ID);
        }
        Assert.Equal(onSale.Sum(static b => b.TimesCanBeBought), MainScene.GetPlacedBuildingsCount());
        Assert.False(Scenes.FindAll<ObjectiveSignUI>().Single()._ObjectiveSignObject.Active);
        // Larger frames of 0.1 s keep this cheap: a minute of play takes 600 steps. The full
        // village has to keep running before its buildings are recorded.
        Game.Run(60, frame: 0.1f);
        var built = DescribeBuildings();
        Restart();
        Assert.Equal(built, DescribeBuildings());
        Game.Run(60, frame: 0.1f);

        // A building counts as available while it has purchases left and the building it depends
        // on, if there is one, already stands. This makes the loop above follow the dependencies
        // by itself.
        static bool CanBeBought(BuildingData b) => MainScene.GetPlacedBuildingsCountById(b.ID) < b.TimesCanBeBought
            && (b.NeededBuilding == null || MainScene.GetPlacedBuildingById(b.NeededBuilding.ID, out _));
        // Sorts the pairs of ID and place by their text, so a restart may change the order of the
        // list but not its contents. The ordinal comparison keeps the order independent of the
        // language settings.
        static (string, Vector3Int)[] DescribeBuildings() =>
            [.. MainScene.PlacedBuildings.Select(static b => (b.MySaveData.DataId, b.SavedCoord)).Order(
                Comparer<(string Id, Vector3Int At)>.Create(static (a, b) => string.CompareOrdinal(a.ToString(), b.ToString())))];
    }

    [Fact]
    public void A_crop_disappears_when_a_building_is_placed_on_it()
    {
        // Starts from a known number of rewards. Up to 200 seconds are allowed, because the crops
        // appear by themselves.
        Game.RunUntil(static () => BackgroundRewardsController.Instance!.CurrentRewardsInScreen == 3, limit: 200, frame: 0.1f);
        var rewards = BackgroundRewardsController.Instance!;
        var plots = Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building)!;
        // Works on a copy of the list, then empties every occupied position and puts a single crop
        // on the first free plot. The building placed next will take exactly that plot.
        foreach (var place in Scenes.FindAll<BackgroundCropSpawnPosition>().ToArray())
        {
            if (place.IsOccupied) place.OnCropDespawn();
            if (GridController.GetWorldPositionToCoord(place.PositionToSpawn.WorldPosition) != plots[0]) continue;
            place.SpawnCrop(3);
            // The crop was created by a direct call, so the counter is adjusted by hand.
            // Afterwards the controller must count one reward, the crop on the chosen plot.
            rewards.UpdateRewardsInScene(-1);
        }
        Assert.Equal(1, rewards.CurrentRewardsInScreen);
        PlaceBuilding("bench.rest"); // uses the first free plot
        Assert.Equal(plots[0], Building("bench.rest").SavedCoord);
        Assert.DoesNotContain(Scenes.FindAll<BackgroundCropSpawnPosition>(), p => p.IsOccupied && IsBelow(p));

        // Picks the bench up again, which leaves its old plot open for a new crop.
        Building("bench.rest").EnterBuildingMode(true);
        // a crop appears on the old plot while the player moves the bench
        Scenes.FindAll<BackgroundCropSpawnPosition>().First(IsBelow).SpawnCrop(3);
        // Cancelling puts the bench back on its old plot. The crop that has grown there meanwhile
        // must give way, just as it does for a newly placed building.
        Builder.CancelPlacing();
        Assert.DoesNotContain(Scenes.FindAll<BackgroundCropSpawnPosition>(), p => p.IsOccupied && IsBelow(p));

        // Compares grid cells, not exact positions, so a crop anywhere within the cell of the
        // bench counts as below it.
        bool IsBelow(BackgroundCropSpawnPosition place) =>
            GridController.GetWorldPositionToCoord(place.PositionToSpawn.WorldPosition) == plots[0];
    }

    [Fact]
    public void No_crop_is_visible_behind_a_new_building()
    {
        // Fills all positions, so wherever the farm ends up, the crops around it are put to the
        // test.
        foreach (var place in Scenes.FindAll<BackgroundCropSpawnPosition>().ToArray()) place.SpawnCrop(1);
        PlaceBuilding("carrots.specialbuilding");
        Game.Run(1);
        var farm = Building("carrots.specialbuilding").Owner.GetBelow<SpriteRenderer>()
            .Where(static s => s.SortingLayer == SortingLayers.Default).ToArray();
        Vector2[] crops = [.. Scenes.FindAll<BackgroundCropSpawnPosition>().Where(static p => p.IsOccupied)
            .Select(static p => p.PositionToSpawn.WorldPosition)];
        // Without this check the next one would also pass if the farm had removed all crops in the
        // village.
        Assert.NotEmpty(crops);
        // A crop fails if a farm sprite is opaque at its foot, or if a sprite in front of it is
        // opaque 0.3 units higher. For a crop at Y = 2, a sprite with depth 1.5 is therefore also
        // checked at Y = 2.3, where only the top of the plant would be covered.
        Assert.DoesNotContain(crops, c =>
            farm.Any(s => s.IsOpaqueAt(c) || (s.Owner.Transform.WorldDepth < c.Y && s.IsOpaqueAt(c + new Vector2(0, 0.3f)))));
    }

    [Fact]
    public void Goods_fly_to_the_bar_and_are_sold_at_half_price_if_the_player_does_not_tap_them()
    {
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.RunUntil(() => Scenes.Find<ResourceBarObjectUI>() != null);
        Game.Run(0.5f);
        // A second click on goods that are already sold must pay nothing, so the balance is 10 and
        // not 20.
        Scenes.Find<ResourceBarObjectUI>()!.OnClick();
        Scenes.Find<ResourceBarObjectUI>()!.OnClick();
        Assert.Equal(10, Money.Coins);
        Game.Run(1.5f);
        CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.RunUntil(static () => Money.Coins > 10); // before the first sale at half price a hint explains the reason
        // The untouched goods bring half of 10, so 10 + 5 = 15.
        Assert.Equal(15, Money.Coins);
    }

    [Fact]
    public void The_hint_about_half_prices_is_repeated_if_a_window_has_interrupted_it()
    {
        var hint = Scenes.The<PassingHint>()!.Board;
        // Three goods are enough to see later whether any of them lost value while the hint was
        // being told: all at full price make 30.
        for (var i = 0; i < 3;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.RunUntil(() => hint.textDialogue.Text == Localization.Get("Hint_HalfPrice"));
        Game.Run(0.7f);
        Game.SaveScreenshot("half-price-told");
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID); // the open window interrupts the hint
        Assert.Equal("", hint.textDialogue.Text);
        Menu.GoBack();
        Game.Run(2);
        // Closing the window must bring the same hint back at full opacity, as the player had no
        // chance to read it to the end.
        Assert.Equal((1, Localization.Get("Hint_HalfPrice")), (hint.canvasGroup.Opacity, hint.textDialogue.Text));
        Game.Run(8);
        Assert.Equal(0, hint.canvasGroup.Opacity);
        Game.Run(6); // enough time for the player to reach the goods
        foreach (var card in Scenes.FindAll<ResourceBarObjectUI>()) card.OnClick();
        // All three goods still bring 10 each. The time that the interrupted and repeated hint
        // took is not held against the player.
        Assert.Equal(30, Money.Coins);

        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.RunUntil(static () => Scenes.FindAll<ResourceBarObjectUI>().Any(static c => c._HalfPriceObject.ActiveInScene));
        Game.Run(0.7f);
        Game.SaveScreenshot("half-price");
        // By now the hint has been shown in full, so the next goods drop to half price without
        // another explanation.
        Assert.Equal("", hint.textDialogue.Text);
    }

    [Fact]
    public void No_goods_are_sold_at_half_price_before_a_hint_has_explained_the_half_price()
    {
        // The state is ended by hand further down, because the test has to go on after it.
        var placing = GameStates.Enter(GameState.Placing, MainScene); // while a building is placed, the game shows no hint
        for (var i = 0; i < 10;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        // Half a minute is longer than goods normally keep their full price, yet none may be sold
        // while the explanation can't be shown.
        Game.Run(30);
        placing.Dispose();
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        // The limits set the order of events: the hint comes within 3 seconds, is gone within 10
        // more, and only then may the first price fall, within another 12.
        Game.RunUntil(() => hint.Text == Localization.Get("Hint_HalfPrice"), 3);
        Game.RunUntil(() => hint.Text.Length == 0, 10);
        var goods = Scenes.FindAll<ResourceBarObjectUI>();
        // Eight cards are still there although ten goods arrived, so nothing was sold by force and
        // no price has dropped yet.
        Assert.Equal((8, 0), (goods.Count, goods.Count(static g => g._HalfPriceObject.Active)));
        Game.RunUntil(() => goods.Any(static g => g._HalfPriceObject.Active), 12);
    }

    [Fact]
    public void Goods_that_are_left_when_the_game_ends_are_paid_at_the_next_start()
    {
        // The state is kept until the restart, so neither a hint nor a sale at half price can
        // change the result before then.
        GameStates.Enter(GameState.Placing, MainScene);
        for (var i = 0; i < 10;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(5);
        Assert.Equal((8, 0), (Scenes.FindAll<ResourceBarObjectUI>().Count, Money.Coins)); // the bar has room for 8 goods, and two more wait
        Restart();
        // Ten goods at 10 coins make 100, so the two that were still waiting without a card must
        // be saved and paid as well.
        Assert.Equal(10 * 10, Money.Coins); // the full price, as if the player had returned to the open game
    }

    [Fact]
    public void Goods_keep_their_price_during_dialogues_and_while_a_window_is_open()
    {
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        // From here to the price check 18 + 20 + 20 + 9 = 67 seconds pass, but only 27 of them in
        // open play. Just those may count towards the half price.
        Game.Run(18);
        var card = Scenes.Find<ResourceBarObjectUI>()!;
        using (GameStates.Enter(GameState.Story, MainScene)) Game.Run(20);
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Game.Run(20);
        Menu.GoBack();
        Game.Run(9); // the player gets some time to reach the goods
        Assert.Equal((false, "10"), (card._HalfPriceObject.Active, card._PriceText.Text));
        Game.Run(25);
        // With the village open again, the time runs on and the goods are finally sold for half of
        // 10.
        Assert.Equal(5, Money.Coins);
    }

    [Fact]
    public void Goods_that_arrive_during_a_long_dialogue_keep_their_full_price()
    {
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        Game.Run(2);
        using (GameStates.Enter(GameState.Story, MainScene))
        {
            // The twelve goods arrive over 24 seconds and outnumber the places in the bar. During
            // the dialogue the player can't tap, so the surplus has to wait.
            for (var i = 0; i < 12; i++)
            {
                CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
                Game.Run(2);
            }
        }
        // Soon after the dialogue, new goods must not replace the oldest goods either.
        CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.Run(2);
        // Thirteen goods have arrived: eight lie in the bar and five wait. A balance of 0 shows
        // that none was pushed out.
        Assert.Equal((8, 0), (Scenes.FindAll<ResourceBarObjectUI>().Count, Money.Coins));
        // Each tap frees a place, and within the following second the next waiting goods must move
        // up. Otherwise First would find no unsold card before the 13 taps are done.
        for (var taps = 0; taps < 13; taps++)
        {
            Scenes.FindAll<ResourceBarObjectUI>().First(static c => !c.Clicked).OnClick();
            Game.Run(1);
        }
        Assert.Equal(130, Money.Coins);
    }

    [Fact]
    public void Flying_goods_are_hidden_behind_dialogues_and_windows()
    {
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        // After 0.3 s the goods are still in the air, which is the only time when the flying image
        // can be checked.
        Game.Run(0.3f);
        var image = Scenes.Find<HideParticleController>()!._ResourceImage;
        Assert.True(image.Active);
        using (GameStates.Enter(GameState.Story, MainScene))
        {
            Game.Run(0.1f);
            Assert.False(image.Active);
        }
        Game.Run(0.1f);
        Assert.True(image.Active);

        // Lets the first flight end, so that the search below finds the image of the second goods.
        Game.Run(1);
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Game.Run(0.2f);
        Assert.False(Scenes.Find<HideParticleController>()!._ResourceImage.Active);
    }

    /// <summary>
    /// With seven goods the middle of the row lies on a card, with eight between two cards. The
    /// taps must work in both cases.
    /// </summary>
    [Theory]
    [InlineData(7)]
    [InlineData(8)]
    public void Quick_taps_on_one_point_sell_all_goods_one_after_the_other(int goods)
    {
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        for (var i = 0; i < goods; i++) CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.Run(3);
        // This list is made before the first tap, so cards that are sold and leave the row can
        // still be counted at the end.
        var cards = Scenes.FindAll<ResourceBarObjectUI>();
        var middle = cards.Aggregate(Vector2.Zero, static (sum, c) => sum + c.Owner.Transform.WorldPosition) / cards.Count;
        Touches.Hover(middle);
        // One tap takes 0.08 + 0.14 = 0.22 s, so eight taps are over in less than two seconds. The
        // row has to bring the next goods under the finger in that time.
        for (var tap = 0; tap < 8; tap++)
        {
            Touches.Touch(0, TouchPhase.Pressed, middle);
            Game.Run(0.08f);
            Touches.Touch(0, TouchPhase.Released, middle);
            Game.Run(0.14f);
        }
        Assert.Equal(goods, cards.Count(static c => c.Clicked));
    }

    /// <param name="offset">Horizontal distance in pixels from the first card to the start of the drag. The row moves all the time, so many
    /// players start beside it.</param>
    /// <param name="previousCount">Number of goods that were in the row a moment ago.</param>
    [Theory]
    [InlineData(0, 6)]
    [InlineData(-110, 6)]
    [InlineData(-190, 8)]
    public void A_drag_along_the_goods_sells_them_and_does_not_move_the_map(float offset, int previousCount)
    {
        Game.Run(3);
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        for (var i = 0; i < previousCount; i++) CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        // waits until the last goods have landed in the row, and the row has made room for them
        Game.RunUntil(() => Scenes.FindAll<ResourceBarObjectUI>().Count == previousCount);
        Game.Run(0.5f);
        // Of eight goods two are sold first, so all cases begin the drag with six cards. The
        // balance is then set back to 0, which lets the same 50 coins be expected each time.
        if (previousCount > 6)
        {
            Game.Run(1);
            foreach (var sold in Scenes.FindAll<ResourceBarObjectUI>().Take(previousCount - 6)) sold.OnClick();
            Game.Run(3);
            Money.AddCoins(-Money.Coins);
        }
        Game.Step();
        // The places are sorted from left to right, since the order of the search need not match
        // the order on the screen.
        var places = Scenes.FindAll<ResourceBarObjectUI>().Select(static c => c.Owner.Transform.ToScreen(c.Owner.Transform.Bounds.Center))
            .OrderBy(static p => p.X).ToArray();
        var (camera, from) = (CameraController.instance.CameraPosition, places[0] + new Vector2(offset, 0));
        Touches.Touch(0, TouchPhase.Pressed, from);
        // The finger moves in quarters from the start to the fifth card, at 0, 0.25, 0.5, 0.75 and
        // 1. The cards between two of these points must be sold too.
        for (var step = 0; step <= 4; step++)
        {
            Game.Step();
            Touches.Touch(0, TouchPhase.Moved, Vector2.Lerp(from, places[4], step / 4f));
        }
        Touches.Touch(0, TouchPhase.Released, places[4]); // lifts the finger without a pause
        Game.Run(1);
        // Five of six goods are swept up for 50 coins and the camera has not moved. The sixth,
        // beyond the end of the drag, must stay.
        Assert.Equal((50, camera), (Money.Coins, CameraController.instance.CameraPosition));
        Assert.Single(Scenes.FindAll<ResourceBarObjectUI>(), static c => !c.Clicked);
        // Fifteen single sales normally bring the hint about sweeping. A player who has already
        // swept doesn't need it.
        Assert.NotEqual(Localization.Get("Hint_Sweeping"), SellSingly(15));

        // The same starting point is used for a drag across the row's direction. On the place of
        // the first card it still leaves the map alone, but beside it the map must follow.
        Touches.Touch(0, TouchPhase.Pressed, from);
        Game.Step();
        Touches.Touch(0, TouchPhase.Moved, from + new Vector2(0, 90));
        Game.Step();
        Touches.Touch(0, TouchPhase.Moved, from + new Vector2(0, 200));
        Game.Step();
        Touches.Touch(0, TouchPhase.Released, from + new Vector2(0, 200));
        Assert.Equal(offset != 0, CameraController.instance.CameraPosition != camera); // an upward drag moves the map
    }

    [Fact]
    public void Long_presses_and_two_fingers_beside_the_goods_do_not_sell_them()
    {
        PlaceBuilding(BuildingIds.ToolShed);
        Game.Run(3);
        for (var i = 0; i < 4;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.RunUntil(static () => Scenes.FindAll<ResourceBarObjectUI>().Count == 4);
        Game.Run(0.5f); // the row makes room for the last goods
        var (camera, house) = (CameraController.instance, Building(BuildingIds.ToolShed).Owner.Transform);
        var first = Scenes.FindAll<ResourceBarObjectUI>().Select(static c => c.Owner.Transform).MinBy(static c => c.WorldPosition.X)!;
        // Starts 100 pixels left of the first card, near enough for a drag of one finger to count
        // as a sweep.
        var from = first.ToScreen(first.Bounds.Center) - new Vector2(100, 0);
        // The camera must be free to go wherever the house has to appear under the finger, even
        // past the edge of the map.
        camera.EnableCameraBounds(false);

        Touches.Touch(0, TouchPhase.Pressed, from);
        // With a second finger down, the gesture belongs to the map. The first finger passes over
        // the goods without selling them, and the view changes.
        Touches.Touch(1, TouchPhase.Pressed, from + new Vector2(600, 300));
        var view = camera.CameraPosition;
        Draw(new Vector2(300, 0));
        Touches.Touch(1, TouchPhase.Released, from + new Vector2(600, 300));
        Assert.Equal((0, false), (Money.Coins, view == camera.CameraPosition));

        from.X -= 130; // this far from the goods, a drag sells them only if it doesn't start on a building
        ShowHouseAt(from);
        Touches.Touch(0, TouchPhase.Pressed, from);
        // Read only now, because showing the house has moved the camera itself.
        view = camera.CameraPosition;
        Draw(new Vector2(300, 0));
        Assert.Equal((0, false), (Money.Coins, view == camera.CameraPosition));

        from.X += 130;
        ShowHouseAt(from);
        Touches.Touch(0, TouchPhase.Pressed, from);
        // Holding the finger still for two seconds picks up the building. The drag that follows
        // moves the building, so neither the goods nor the map may react.
        Game.Run(2);
        Assert.NotNull(Builder.PlacingObject);
        view = camera.CameraPosition;
        Draw(new Vector2(300, 0));
        Assert.Equal((0, view), (Money.Coins, camera.CameraPosition));

        // Moves the camera so that a point slightly above the foot of the house lies under the
        // given screen position. If that point is at (5, 2) and the finger 3 units left of the
        // camera, the camera goes to (8, 2), since 8 - 3 = 5.
        void ShowHouseAt(Vector2 place)
        {
            camera.SetStaticPosition(house.WorldPosition + new Vector2(0, 0.3f) - Camera.Main!.ToWorld(place) + Camera.Main.Owner.Position);
            Game.Run(0.5f);
        }

        // Moves the first finger in ten equal steps and lifts it. The finger must already be
        // pressed at the current value of from, which the test changes between its cases.
        void Draw(Vector2 distance)
        {
            for (var step = 1; step <= 10; step++)
            {
                Touches.Touch(0, TouchPhase.Moved, from + distance * step / 10);
                Game.Step();
            }
            Game.Run(0.3f); // a pause, so that the map doesn't glide on
            Touches.Touch(0, TouchPhase.Released, from + distance);
        }
    }

    /// <summary>
    /// The tuple is evaluated from left to right, so 14 sales come first and must show nothing. The
    /// one after them is the fifteenth and brings the hint.
    /// </summary>
    [Fact]
    public void After_many_single_sales_a_hint_explains_how_to_sell_a_whole_row() =>
        Assert.Equal(("", Localization.Get("Hint_Sweeping")), (SellSingly(14), SellSingly(1)));

    /// <summary>Sells goods one by one.</summary>
    /// <returns>The hint that is shown afterwards.</returns>
    private string SellSingly(int count)
    {
        // Waits for each card to become sellable before it is clicked, so the goods are sold
        // strictly one by one and never as a row.
        for (var sold = 0; sold < count; sold++)
        {
            CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
            Game.RunUntil(static () => Scenes.FindAll<ResourceBarObjectUI>().Any(static c => c.CanBeSold));
            Scenes.FindAll<ResourceBarObjectUI>().First(static c => c.CanBeSold).OnClick();
        }
        Game.Run(1.5f);
        return Scenes.The<PassingHint>()!.Board.textDialogue.Text;
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(1.1f)] // during this pause, the remaining goods close the gap
    public void Taps_along_the_row_sell_all_goods_and_reach_nothing_behind_them(float pause)
    {
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        for (var i = 0; i < 6; i++) CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.Run(3);
        // The places are fixed before the first tap. The player aims at where the cards were, even
        // if the row has moved since.
        var places = Scenes.FindAll<ResourceBarObjectUI>().Select(static c => c.Owner.Transform.ToScreen(c.Owner.Transform.Bounds.Center))
            .OrderBy(static p => p.X).ToArray();
        foreach (var (sold, place) in places.Index())
        {
            // Checked before each tap, including places whose goods have moved on: the row must
            // still catch the tap there and not let it through to the map.
            Assert.True(EventSystem.IsOverUI(place));
            Game.Tap(place);
            // The index counts from 0, so the first tap must give 10 coins and the sixth 60. Each
            // one sells a card at once.
            Assert.Equal(10 * (sold + 1), Money.Coins);
            Game.Run(pause);
        }
    }

    [Fact]
    public void After_the_last_goods_are_sold_further_quick_taps_do_not_open_the_building_behind_them()
    {
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(3);
        var card = Scenes.Find<ResourceBarObjectUI>()!;
        var place = card.Owner.Transform.ToScreen(card.Owner.Transform.Bounds.Center);
        PlaceBuilding(BuildingIds.ToolShed);
        var shed = Building(BuildingIds.ToolShed).Owner.Transform;
        // Puts the shed exactly behind the card, so that a tap which is not caught would open its
        // window.
        CameraController.instance.SetStaticPosition(
            shed.WorldPosition + new Vector2(0, 0.3f) - (Camera.Main!.ToWorld(place) - Camera.Main.Owner.Position));
        Game.Step();
        Game.Tap(place);
        Assert.True(card.Clicked);
        // The taps follow the sale after 3.6, 5.4, 6.0 and 7.8 seconds, counting the 0.2 s after
        // each. All are ignored, so every tap must extend the protection of this place.
        foreach (var pause in (float[])[3.6f, 1.6f, 0.4f, 1.6f])
        {
            Game.Run(pause);
            Game.Tap(place);
            Game.Run(0.2f);
            Assert.Null(Menu.MenuSystem.CurrentWindow);
        }
        // Together with the last 0.2 s this is a pause of 2.2 s, longer than the 1.8 s that was
        // still ignored above. The tap now reaches the shed.
        Game.Run(2);
        Game.Tap(place);
        Game.Run(0.5f);
        Assert.Equal(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID, Menu.MenuSystem.CurrentWindow?.ID);

        Menu.GoBack();
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(3);
        Game.Tap(place);
        Game.Run(0.6f);
        Game.Tap(new Vector2(700, 300)); // a tap somewhere else, after which taps at the old place count again
        Game.Run(0.6f);
        // Only 1.2 s have passed since the sale, so without the tap elsewhere this one would still
        // be ignored.
        Game.Tap(place);
        Game.Run(0.5f);
        Assert.Equal(WindowIDs.RESOURCE_UPGRADE_WINDOW_ID, Menu.MenuSystem.CurrentWindow?.ID);
    }

    [Fact]
    public void Goods_keep_their_places_during_sales_and_an_upgrade_restores_the_full_price()
    {
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        PlaceBuilding("lumberjack.building");
        for (var i = 0; i < 3; i++) CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.Run(3);
        var goods = Scenes.FindAll<ResourceBarObjectUI>();
        var place = goods[1].Owner.Transform.WorldPosition;
        goods[0].OnClick();
        // The neighbour must not slide under the finger right after a sale. It still stands at its
        // place after 0.2 s and has moved up a second later.
        Game.Run(0.2f);
        Assert.Equal(place, goods[1].Owner.Transform.WorldPosition);
        Game.Run(1);
        Assert.NotEqual(place, goods[1].Owner.Transform.WorldPosition);

        Game.RunUntil(() => goods[1]._HalfPriceObject.Active);
        // An upgrade also applies to goods that already lie in the bar: the reduced price is
        // dropped, and the card shows the new full price of 13.
        ResourcesManager.Instance!.UpgradeResource("wood");
        Assert.Equal((false, "13"), (goods[1]._HalfPriceObject.Active, goods[1]._PriceText.Text));
    }

    [Fact]
    public void New_goods_in_a_full_bar_replace_only_the_oldest_ones()
    {
        // Marks the half price as already explained. Otherwise the full bar would have to wait for
        // the hint before it could sell anything by force.
        SaveManager.SetPersistentVariable("Tutorial", "KnowsHalfPrice", true);
        Game.Run(11); // for some seconds after a dialogue, new goods don't replace the oldest ones
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        var sold = new List<SellResourceType>();
        ResourceBarObjectUI.OnClickResource += good => sold.Add(good.sellResourceType);
        for (var i = 0; i < 8; i++) CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.Run(3);
        for (var added = 1; added <= 2; added++)
        {
            // Cards returns a copy, so this remains the row as it was before the new goods,
            // without its oldest card.
            var younger = Cards().Skip(1);
            CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
            Game.Run(2.5f);
            Assert.Equal(Enumerable.Repeat(SellResourceType.ForcedSell, added), sold);
            // The younger cards must be the same objects in the same order, with only the new card
            // added at the end.
            Assert.Equal(younger, Cards().SkipLast(1));
        }
        // The two goods pushed out were sold at half price, 5 coins each.
        Assert.Equal(10, Money.Coins);

        static ResourceBarObjectUI[] Cards() => [.. Scenes.The<ResourceBarController>()!.Cards];
    }

    [Fact]
    public void Goods_under_the_mouse_stay_there_when_more_goods_arrive()
    {
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.Run(3);
        var card = Scenes.Find<ResourceBarObjectUI>()!;
        var place = card.Owner.Transform.WorldPosition;
        Touches.Hover(place);
        for (var i = 0; i < 2; i++) CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
        Game.Run(3);
        // Two more cards have joined the row, yet the one under the pointer has not moved at all.
        // The others have to arrange themselves around it.
        Assert.Equal((3, place), (Scenes.FindAll<ResourceBarObjectUI>().Count, card.Owner.Transform.WorldPosition));
        // Press and release follow without any time between them, so even such a short click must
        // sell the card at once.
        Touches.Touch(0, TouchPhase.Pressed, place);
        Touches.Touch(0, TouchPhase.Released, place);
        Assert.Equal((true, 10), (card.Clicked, Money.Coins));
    }

    [Fact]
    public void Goods_keep_arriving_and_stay_at_their_places_during_quick_taps()
    {
        var wood = BuildingDataOf("lumberjack.building").BuildingResourceData!;
        var (created, sold, longest) = (0, 0, 0);
        // Counts only goods sold by a tap. Forced sales are left out, so they show up as missing
        // goods in the final check.
        ResourceBarObjectUI.OnClickResource += good => sold += good.sellResourceType == SellResourceType.ForcedSell ? 0 : 1;
        for (var frame = 0; frame < 600; frame++)
        {
            // New goods come every 15 frames, which makes 40 in the 600 frames of the loop.
            if (frame % 15 == 0)
            {
                CharacterRequest.RaiseResourceSpawned(wood, Vector2.Zero);
                created++;
            }
            var cards = Cards();
            longest = Math.Max(longest, cards.Count);
            // Taps twice a second, by turns on the middle card and on the grass.
            if (frame % 10 == 0 && cards.Count > 5)
            {
                // The places are taken before the click. Afterwards the right neighbour must still
                // stand where it was, and no unsold card may have slipped under the finger.
                var (finger, right) = (cards[2].Owner.Transform.WorldPosition, cards[3].Owner.Transform.WorldPosition);
                Click(finger);
                Game.Run(0.1f);
                Assert.Equal(right, cards[3].Owner.Transform.WorldPosition);
                Assert.DoesNotContain(Cards(), c => c.Owner.Transform.WorldPosition == finger);
            }
            else if (frame % 5 == 0) Click(new Vector2(40, 360));
            Game.Step(0.1f);
        }
        // At least 6 proves that the taps on cards really took place, since they need more than
        // five cards. The bar never holds more than 8.
        Assert.InRange(longest, 6, 8);
        // Of the 40 goods, at least 37 must lie in the bar or have been sold by a tap. The margin
        // of three is for goods that are still on their way or were sold by force.
        Assert.InRange(Cards().Count + sold, created - 3, created);

        void Click(Vector2 at)
        {
            Touches.Touch(0, TouchPhase.Pressed, at);
            Game.Run(0.08f);
            Touches.Touch(0, TouchPhase.Released, at);
        }

        // Sorted by position, so index 2 is the third unsold card from the left and index 3 its
        // right neighbour.
        static IReadOnlyList<ResourceBarObjectUI> Cards() => [.. Scenes.FindAll<ResourceBarObjectUI>().Where(static c => !c.Clicked)
            .OrderBy(static c => c.Owner.Transform.WorldPosition.X)];
    }
}
