/*
 * Plays the guided purchase of the first farm as a simulated player would, and checks when the
 * guide starts, waits, gives up and starts again. A test sets the balance through Money, lets game
 * time pass with Game.Run, and then reads the current tutorial, its spotlights and the menu
 * button. Follow carries most of the longer scenarios: it advances the game in half seconds and
 * obeys the guide until a condition holds. The tests share the state of the running village, so
 * the order of coins, taps and waiting decides the result.
 */
namespace Fernhallow.Tests;

public sealed class GuidedPurchaseTests() : VillageGame(isGuided: true)
{
    private const string Farm = "carrots.specialbuilding";

    /// <summary>
    /// Looked up at each use instead of being stored, so a test that calls Restart midway doesn't
    /// keep an instance from before the restart.
    /// </summary>
    private static BuildingsTutorialsSnuvel Guide => BuildingsTutorialsSnuvel.Instance!;

    /// <summary>
    /// True while the menu button accepts taps, which says nothing about a window being on the
    /// screen. The tests read it to see whether the guide still blocks the rest of the interface.
    /// </summary>
    private static bool IsMenuOpen => InGameUIController.Instance.MenuButton!.button.Interactable;

    /// <summary>Follows hands and spotlights until a condition holds.</summary>
    private void Follow(Func<bool> done, Action<string>? atEachStep = null)
    {
        // The condition is tested before the first half second, so nothing runs if it already
        // holds. The limit of 120 rounds equals 60 seconds of play, without the time that
        // atEachStep adds by running the game itself. A failure names the step at which the guide
        // stopped.
        for (var half = 0; !done(); half++)
        {
            Assert.True(half < 120, $"The guided purchase is stuck at {Guide.CurrentStep?.idStep}.");
            Game.Run(0.5f);
            // The callback runs before the player acts on the step, so it sees the game with the
            // step still open. It is skipped while no step is current.
            if (Guide.CurrentStep is { } step) atEachStep?.Invoke(step.idStep);
            Game.SaveScreenshot($"guide-{Time.Seconds:000.0}");
            // An active placing canvas comes first: its confirm button is tapped and the hands are
            // ignored in that round. Otherwise the player acts, and GoBack is called only if there
            // was nothing to act on, no tutorial is current and the round is 5, 11, 17 and so on,
            // which is once in three seconds.
            if (Scenes.Find<PlacingBuildingUI>() is { IsCanvasActive: true } placing)
                Game.Tap(placing._confirmButton.Owner.Transform.ToScreen(placing._confirmButton.Owner.Transform.Bounds.Center));
            // closes a window that the simulated player has opened by mistake
            else if (!FirstPlayer.Act(Game) && half % 6 == 5 && Guide.CurrentTutorial == null) Menu.GoBack();
        }
    }

    [Fact]
    public void The_guided_purchase_starts_when_the_player_can_pay_for_the_farm_and_blocks_other_purchases()
    {
        Game.RunUntil(static () => GameStates.CanInterrupt); // waits for the end of the leaf transition
        // Leaves the balance exactly one coin below the price, the highest amount at which the
        // guide must still stay away.
        Money.AddCoins(BuildingDataOf(Farm).Price - Money.Coins - 1);
        Assert.Null(Guide.CurrentTutorial);
        // No game time passes before the next assertion, so the guide has to start within the call
        // that adds the coins.
        Money.AddCoins(1000);
        Assert.Equal((Farm, true, false), (Guide.CurrentTutorial?.idBuilding, Guide.storeMask.showing, IsMenuOpen));
        var sign = Scenes.Find<ObjectiveSignUI>()!;
        Assert.Equal((Localization.Get("Hint_BuyFarm"), Localization.Get(BuildingDataOf(Farm).BuildingName)),
            // the hint and the sign both name the farm
            (Guide.dialoguesTutorial.textDialogue.Text, sign._BuildingObjectiveText.Text));
        Buy("lumberjack.building"); // the player tries to buy another building
        Assert.False(Builder.IsBuildingMode);
        Menu.GoBack(); // closes the store again
        Game.Run(1);
        // The refused purchase and the closed store must not have ended the guide, as Follow now
        // needs its hands to reach the farm.
        Follow(static () => MainScene.GetPlacedBuildingById(Farm, out _));
        Assert.Equal((null, true), (Guide.CurrentTutorial, IsMenuOpen));
        Follow(static () => CarrotBuildingTutorialController.Instance.IsCarrotBuildingTutorialFinished);
        Game.Run(3);
        Assert.Equal(Localization.Get(BuildingDataOf("lumberjack.building").BuildingName), sign._BuildingObjectiveText.Text);
        // The same purchase that was refused during the guide now goes through, which proves that
        // the block ended with the tutorial and the sign names something that can be bought.
        Buy("lumberjack.building");
        Confirm();
        Assert.True(MainScene.GetPlacedBuildingById("lumberjack.building", out _));
    }

    [Theory]
    [InlineData("carrots.specialbuilding", true)]
    [InlineData("carrots.specialbuilding", false)]
    [InlineData("lumberjack.building", true)]
    [InlineData("lumberjack.building", false)]
    public void A_guided_purchase_can_end_with_a_tap_on_the_new_building(string building, bool isStepOfItsOwn)
    {
        // Disposed at the end of the test, which takes the changed lines out of the tables again.
        using var tables = new AddedLines();
        // Clears the last flag of the special buildings first and then sets it for the building
        // under test, where $1 keeps the columns in between. In the reverse order, this change
        // could clear the flag that was just set for the farm.
        tables.Change("special-buildings", "Coins,TRUE", "Coins,FALSE");
        tables.Change(building == Farm ? "special-buildings" : "task-buildings", building + ",(.*),FALSE", building + ",$1,TRUE");
        Restart(before: () =>
        {
            // Runs before the registration below, so that the tutorial data of this test is
            // registered last.
            SetUp();
            Resources.Register(BuildingsTutorialsData.Path, () => new BuildingsTutorialsData
            {
                triggeredTutorials =
                [
                    new()
                    {
                        // With isStepOfItsOwn there are five steps and the tap on the building
                        // follows the placement as a separate step. Without it there are four, and
                        // the last one carries both flags, so one step has to wait for the
                        // placement and then for the tap.
                        idBuilding = building,
                        steps =
                        [
                            new() { isStoreMask = true }, new() { isTabMask = true },
                            new() { isBuildingMask = true, moveStoreToBuilding = true },
                            new() { isPlacedAStep = true, isClickBuildingStep = !isStepOfItsOwn },
                            .. isStepOfItsOwn ? (BuildingStep[])[new() { isClickBuildingStep = true }] : [],
                        ],
                    },
                ],
            });
        });
        Money.AddCoins(1000);
        Follow(() => MainScene.GetPlacedBuildingById(building, out _));
        Game.Run(12);
        // Neither twelve seconds of waiting nor a change of the balance may end the tutorial or
        // replace it, because it still waits for the tap on the new building.
        Money.AddCoins(1);
        Game.Run(1);
        Assert.Equal((building, false), (Guide.CurrentTutorial?.idBuilding, IsMenuOpen));
        // Compares the objects themselves: the visible hand must be the one that belongs to the
        // new building, which is what Follow needs to finish the tutorial.
        Assert.Same(Building(building).HandTutorial, PointingHand.Visible?.Owner);
        Follow(static () => Guide.CurrentTutorial == null);
        Assert.True(IsMenuOpen);
    }

    [Fact]
    public void The_guided_purchase_continues_after_a_look_into_the_gem_store()
    {
        Money.AddCoins(1000);
        // Stops as soon as a building is being placed, before Follow has tapped the confirm
        // button, so the detour interrupts an open placement.
        Follow(static () => Builder.PlacingObject != null);
        Game.Run(1);
        var counter = Scenes.FindAll<CurrencyUI>().First(static c => c.Owner.ActiveInScene).coinsText!.Owner.Transform;
        Game.Tap(counter.ToScreen(counter.Bounds.Center));
        Game.Run(3);
        Game.SaveScreenshot("gem-store-on-the-way");
        Assert.True(Menu.IsWindowShowing(WindowIDs.GEM_STORE_WINDOW_ID));
        var cross = Menu.GetWindowByID(WindowIDs.GEM_STORE_WINDOW_ID)!.Owner.Part("Window/Panel/Close").Transform;
        Game.Tap(cross.ToScreen(cross.Bounds.Center));
        Game.Run(1);
        Assert.False(Menu.IsWindowShowing(WindowIDs.GEM_STORE_WINDOW_ID));
        // A change of the balance can start the guide, so one more coin gives it an occasion to go
        // on after the detour.
        Money.AddCoins(1);
        Follow(static () => MainScene.GetPlacedBuildingById(Farm, out _));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void The_first_farm_is_placed_where_nothing_hides_it(int seed)
    {
        // Fixes the random choices, so a failing seed can be played again with the same result.
        Dice.Seed(seed);
        // Both buildings stand in the village before the farm arrives, so a badly chosen place
        // could end up behind one of them.
        PlaceBuilding("lumberjack.building", new Vector3Int(3, 0));
        PlaceBuilding("bench.rest", new Vector3Int(0, 3));
        Money.AddCoins(1000);
        Follow(static () => CarrotBuildingTutorialController.Instance.IsCarrotBuildingTutorialFinished);
        Game.Run(3);
        var farm = Building(Farm);
        // Collects what is drawn in front of the farm: sprites of the same sorting layer with a
        // smaller depth. Sprites of the farm itself are left out, and those that belong to no
        // building stay in.
        var inFront = Scenes.FindAll<SpriteRenderer>()
            .Where(s => s.SortingLayer == SortingLayers.Default && s.Owner.GetAbove<BuildingObject>() != farm
            && s.Owner.Transform.WorldDepth < farm.Owner.Transform.WorldDepth).ToArray();
        foreach (var cell in farm.CurrentCoords)
        {
            var place = IsoGrid.Center(cell.x, cell.y);
            Assert.DoesNotContain(inFront, s => s.IsOpaqueAt(place));
            var seen = Camera.Main!.ToScreen(place);
            // Each cell must lie more than 100 pixels from every edge. On a screen 1280 pixels
            // wide, X has to be between 100 and 1180.
            Assert.True(seen is { X: > 100, Y: > 100 } && seen.X < Screen.Width - 100 && seen.Y < Screen.Height - 100);
            Assert.Empty(EventSystem.HitsAt(seen));
        }
    }

    [Fact]
    public void The_guided_purchase_starts_again_after_a_kill_at_any_step()
    {
        Money.AddCoins(1000);
        var closedAt = new HashSet<string>();
        Follow(static () => MainScene.GetPlacedBuildingById(Farm, out _), step =>
        {
            // Add returns false for a step that was seen before, so the game is killed once per
            // step. Without this check, the first step would be interrupted again after every
            // restart and the farm would never be placed.
            if (!closedAt.Add(step)) return;
            Game.Run(4); // waits for the save
            Restart(killed: true);
        });
        // Four different steps were interrupted, and the purchase still reached its end.
        Assert.Equal((4, null, true), (closedAt.Count, Guide.CurrentTutorial, IsMenuOpen));
    }

    [Fact]
    public void A_cancelled_guided_purchase_starts_again_if_the_player_can_pay_for_the_farm()
    {
        Money.AddCoins(1000);
        Follow(static () => Builder.PlacingObject != null);
        Game.Run(0.5f);
        Menu.GoBack();
        Game.Run(0.5f);
        Assert.Equal((null, false), (Guide.CurrentTutorial, IsMenuOpen));
        // The balance changes in each round and could start the guide, but the recent taps have to
        // hold it back.
        for (var i = 0; i < 8; i++) // the player keeps tapping the village
        {
            Game.Tap(new Vector2(640, 40));
            Money.AddCoins(1);
            Game.Run(1);
            Assert.Null(Guide.CurrentTutorial);
        }
        // Opening the store brings the guide back at once in spite of the recent taps, and the
        // store then hides its close button.
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        Game.Run(0.1f);
        Assert.Equal((Farm, false), (Guide.CurrentTutorial?.idBuilding, store.Owner.Part("Window/Panel/Close").Active));
        Guide.ResetCurrentTutorial();
        Menu.GoBack();
        Money.AddCoins(1);
        // Without taps for four seconds, the guide starts by itself and begins at the spotlight on
        // the store.
        Game.Run(4);
        Assert.Equal((Farm, true), (Guide.CurrentTutorial?.idBuilding, Guide.storeMask.showing));
        // Takes the balance to zero. The guide must then give up, remove its spotlight and release
        // the menu button, or the player would be held in a purchase that can't be paid.
        Money.AddCoins(-Money.Coins);
        Game.Run(1);
        Assert.Equal((null, true, false), (Guide.CurrentTutorial, IsMenuOpen, Guide.storeMask.showing));
    }

    [Fact]
    public void The_hint_about_the_farm_does_not_cover_the_goods_or_lower_their_price()
    {
        CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(3);
        Money.AddCoins(1000);
        Game.Run(30);
        var (card, hint) = (Scenes.Find<ResourceBarObjectUI>()!, Guide.dialoguesTutorial);
        Assert.Equal((1, false), (hint.canvasGroup.Opacity, card._HalfPriceObject.Active));
        // On the Y axis of the screen, the hint has to begin beyond the end of the card, so the
        // two can't overlap.
        Assert.True(hint.Owner.Transform.ToScreen(hint.Owner.Transform.Bounds.Min)
            .Y > card.Owner.Transform.ToScreen(card.Owner.Transform.Bounds.Max).Y);
    }

    [Fact]
    public void The_guided_purchase_waits_until_all_goods_are_sold()
    {
        // Starts 10 coins below the price, and each of the six sales brings 10. The first sale
        // already reaches the price, but the guide has to wait for the last one, at the price plus
        // 50.
        Money.AddCoins(BuildingDataOf(Farm).Price - Money.Coins - 10);
        for (var i = 0; i < 6;
            i++) CharacterRequest.RaiseResourceSpawned(BuildingDataOf("lumberjack.building").BuildingResourceData!, Vector2.Zero);
        Game.Run(3);
        for (var sold = 0; sold < 6; sold++)
        {
            // Skips cards that were already tapped, as they can still be in the scene a second
            // later.
            var card = Scenes.FindAll<ResourceBarObjectUI>().First(static c => !c.Clicked);
            Game.Tap(card.Owner.Transform.ToScreen(card.Owner.Transform.Bounds.Center));
            Game.Run(1);
            Assert.Null(Guide.CurrentTutorial);
        }
        Assert.Equal(BuildingDataOf(Farm).Price + 50, Money.Coins);
        Game.Run(4);
        Assert.Equal(Farm, Guide.CurrentTutorial?.idBuilding);
    }

    [Fact]
    public void The_guided_purchase_starts_after_some_time_even_if_the_player_keeps_tapping()
    {
        // This tap has to come before the coins, because the guide starts immediately in a village
        // that nobody has touched.
        Game.Tap(new Vector2(640, 40));
        Money.AddCoins(1000);
        // The last check of this loop happens after 19 seconds, so taps must delay the guide at
        // least that long. The next loop allows ten more seconds of tapping, and the guide has to
        // be running after 30.
        for (var i = 0; i < 20; i++)
        {
            Assert.Null(Guide.CurrentTutorial);
            Game.Run(1);
            Game.Tap(new Vector2(640, 40));
        }
        for (var i = 0; i < 10; i++)
        {
            Game.Run(1);
            Game.Tap(new Vector2(640, 40));
        }
        Assert.Equal(Farm, Guide.CurrentTutorial?.idBuilding);
    }

    [Fact]
    public void The_guided_purchase_waits_until_the_open_window_is_closed()
    {
        Show<SettingsUI>(WindowIDs.SETTINGS_WINDOW_ID);
        Money.AddCoins(1000);
        Game.Run(1);
        Assert.False(Guide.storeMask.showing);
        // No coins are added after this point, so closing the window must be enough to start the
        // waiting guide.
        Game.Press(Key.Escape);
        Game.Run(1);
        Assert.True(Guide.storeMask.showing);
    }

    [Fact]
    public void The_hint_about_the_farm_appears_in_the_store_if_the_store_is_already_open()
    {
        Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        Money.AddCoins(1000);
        Game.Run(2);
        // With the store already open, the guide has to point at the tab inside it.
        Assert.True(Guide.storeTabMask.showing);
        Game.SaveScreenshot("farm-from-the-store");
        Assert.Equal(Localization.Get("Hint_BuyFarm"), Guide.dialoguesTutorial.textDialogue.Text);
        Assert.True(Guide.dialoguesTutorial.Owner.ActiveInScene);
    }

    [Fact]
    public void The_hint_in_the_store_covers_neither_title_nor_counters_at_any_screen_size()
    {
        Screen.SetSize(1024, 768, 1);
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        Money.AddCoins(1000);
        Game.Run(2);
        var title = store.Owner.GetBelow<Label>().First(static l => l.Owner.Name == "Title").Owner.Parent!;
        SceneObject[] visible = [title, .. Scenes.FindAll<Button>().Select(static b => b.Owner).Where(static b => b.Name == "Counter")];
        // Makes sure that the title and at least two counters were found, as the loop below would
        // prove little with fewer.
        Assert.True(visible.Length > 2);
        foreach (var (width, height) in ((int, int)[])[(1024, 768), (1280, 720), (800, 1080), (2560, 1080)])
        {
            Screen.SetSize(width, height, 1);
            // Lets the layout follow the new screen size before positions are read.
            Game.Step();
            var hint = OnScreen(Guide.dialoguesTutorial.Owner);
            Assert.DoesNotContain(visible, control => OnScreen(control).Intersects(hint));
        }

        static RectF OnScreen(SceneObject target) =>
            new(target.Transform.ToScreen(target.Transform.Bounds.Min), target.Transform.ToScreen(target.Transform.Bounds.Max));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Random_taps_never_block_the_guided_purchase(int seed)
    {
        var random = new Random(seed);
        Money.AddCoins(1000);
        for (var i = 0; i < 60 && !MainScene.GetPlacedBuildingById(Farm, out _); i++)
        {
            FirstPlayer.PressAnything(Game, random);
            // Every sixth action follows the guide, so that random taps also hit its later steps
            // and not just the first.
            if (i % 6 == 0) FirstPlayer.Act(Game);
        }
        Game.Run(2);
        // Tops up the balance if the random taps have spent the money. Otherwise a single coin is
        // enough, as its purpose is to change the balance and wake the guide.
        if (Money.Coins < BuildingDataOf(Farm).Price) Money.AddCoins(1000);
        else Money.AddCoins(1);
        Follow(static () => MainScene.GetPlacedBuildingById(Farm, out _));
    }

    [Fact]
    public void The_tutorial_that_sells_the_clothes_store_removes_its_spotlights()
    {
        var lights = Enumerable.Range(0, 3).Select(static _ => Light()).ToArray();
        var step = new BuyClothingBuilding_TutorialBlock
        {
            key = TutorialKeys.CarrotBuildingDialogue, storeMaskTutorial = lights[0],
            tabSpecialMask = lights[1], buySpecialBuildingMask = lights[2],
        };
        Game.Spawn(new SceneObject("Lesson") { Components = { new Canvas(), step }, Children = { lights.Select(static l => l.Owner) } });
        step.OnTrigger();
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        step.PrepareStore();
        // Once the store is prepared, only the spotlight on the tab may shine.
        Assert.Equal([false, true, false], lights.Select(static l => l.showing));
        Assert.False(store.RestStationStoreTab._TabButton!.Interactable);
        store.ChangeTab(BuildingType.SpecialBuilding); // a tab in which the clothes store isn't sold
        Menu.GoBack();
        Game.Run(1);
        Assert.All(lights, static l => Assert.False(l.showing));
    }

    private static UnmaskUIController Light()
    {
        var (shade, hand) = (new Spotlight(), new SceneObject("Hand") { Rect = RectLayout.Center(10, 10) });
        var light = new UnmaskUIController { Screen = shade, HandTutorial = hand, Mask = static () => null };
        // The object needs no variable, because its components lead back to it through Owner,
        // which the test uses to put the lights below the canvas.
        _ = new SceneObject("Light") { Rect = RectLayout.Fill(), Active = false, Components = { shade, light }, Children = { hand } };
        return light;
    }
}
