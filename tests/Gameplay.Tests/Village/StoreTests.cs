/*
 * Drives the building store and what surrounds it: the gem store, the sale of new land, the sign
 * with the next building and the badge on the store's button. A test gives the player an exact
 * number of coins or fills the plots, opens a window, taps something, and then compares the shown
 * texts and states with the money and the placed buildings. Money.AddCoins also updates open
 * windows, so several tests cross a price by a single coin. A short Game.Run follows when a window
 * opens or closes.
 */
namespace Fernhallow.Tests;

public sealed class StoreTests : VillageGame
{
    [Fact]
    public void The_card_of_a_building_shows_whether_the_building_is_for_sale_or_locked_or_sold_out()
    {
        // The hut costs 80 coins, so 150 - 80 + 50 leaves 120, which is just the price of the next
        // house. Its card therefore has the outline, and loses it with one coin less.
        Money.AddCoins(150);
        Buy("lumberjack.building");
        Confirm();
        Money.AddCoins(50);
        var cards = Cards(BuildingType.TaskBuilding);
        Assert.Equal(("mushroom.building", BuildingBuyButtonState.Buyable, true), Describe(cards[0]));
        Assert.Equal(("bakery.building", BuildingBuyButtonState.Blocked, false), Describe(cards[1]));
        Assert.Equal(("lumberjack.building", BuildingBuyButtonState.BoughtMaxTimes, false), Describe(cards[^2]));
        Assert.True(cards[^1]._CommingSoonObject.Active);
        // The filter picks the first two and the last two cards. Among these, only the house that
        // is for sale has a button that reacts.
        Assert.Equal([true, false, false, false],
            cards.Where((_, i) => i is 0 or 1 || i >= cards.Length - 2).Select(static c => c._BuyButton.IsInteractable));

        Money.AddCoins(-1); // changes the coins, which updates the cards of the open store
        Assert.Equal(("mushroom.building", BuildingBuyButtonState.Buyable, false), Describe(cards[0]));
        // Missing coins don't disable the button, because a tap on it has to lead the player on to
        // the gem store.
        Assert.True(cards[0]._BuyButton.IsInteractable);
        cards[1]._BuyButton.Click();
        Assert.Null(Builder.PlacingObject);

        static (string, BuildingBuyButtonState, bool) Describe(BuildingBuyButton card) =>
            (card.BuildingData!.ID, card.buttonState, card._NewOutline.Active);
    }

    [Fact]
    public void Cards_of_farms_and_mines_show_their_yield_and_their_time()
    {
        PlaceBuilding("bakery.building");
        var cards = Cards(BuildingType.SpecialBuilding);
        foreach (var kind in (SpecialBuildingData[])[(SpecialBuildingData)BuildingDataOf(BuildingIds.CarrotFarm),
            (SpecialBuildingData)BuildingDataOf("gems.specialbuilding")])
        {
            var card = cards.Single(c => c.BuildingData == kind);
            // Timer counts minutes: 1 gives "in 1 min", and 120 gives "in 2 h". The expected texts
            // come from the building's data, so a new reward or time doesn't break the test.
            Assert.Equal(($"{kind.Reward}", kind.Timer < 60 ? $"in {kind.Timer} min" : $"in {kind.Timer / 60} h"),
                (card.Yield.Amount.Text, card.Yield.Pause.Text));
        }
        Game.Run(0.6f);
        Game.SaveScreenshot("yields");
    }

    [Fact]
    public void A_new_house_gets_a_plot_where_it_hides_nothing_and_leaves_room_for_a_farm()
    {
        Money.AddCoins(80);
        PlaceBuilding("mushroom.building", new Vector3Int(3, 0));
        PlaceBuilding("bench.rest", new Vector3Int(0, 3));
        Vector3Int[] freeStanding = [new(4, -1), new(5, -2)];
        // The store may choose differently each time, so it is asked several times, and each
        // answer must be one of the allowed plots.
        for (var i = 0; i < 4; i++) Assert.Contains(OfferedPlot(), freeStanding);
        foreach (var place in freeStanding) PlaceBuilding("bakery.building", place);
        // The remaining free plots form a row, and the store suggests one of the two plots at its ends.
        for (var i = 0; i < 8; i++) Assert.Contains(OfferedPlot(), new Vector3Int[] { new(-2, -3), new(1, -3) });
        // Fills the row from x = -2 to x = 1 except for x = 0, which now has a house on both
        // sides.
        foreach (var x in (int[])[-2, -1, 1]) PlaceBuilding("bakery.building", new Vector3Int(x, -3));
        Assert.Equal(new Vector3Int(0, -3), OfferedPlot()); // the store suggests a plot between two houses if there is no other one

        // Starts a purchase only to read the plot that the store picked, and then cancels it. A
        // cancelled placement costs nothing, so the 80 coins last for all 13 calls.
        Vector3Int OfferedPlot()
        {
            Buy("lumberjack.building");
            var coord = Builder.PlacingObject!.CurrentCoord;
            Builder.CancelPlacing();
            Menu.MenuSystem.CloseAll();
            Game.Run(0.5f);
            return coord;
        }
    }

    /// <summary>
    /// Two players are simulated. They differ in their last buildings: the first player buys the mill and a tent, and the second one buys
    /// two more benches.
    /// </summary>
    [Theory]
    [InlineData("carrotfield.building mill.building tent.rest")]
    [InlineData("bench.rest bench.rest carrotfield.building tent.rest")]
    public void The_suggested_plots_leave_room_for_every_building_of_the_first_days(string last)
    {
        // The buildings are placed in this order. The text ends with a space so that last can be
        // appended and the whole be split at spaces.
        const string first = "lumberjack.building bench.rest mushroom.building carrots.specialbuilding bakery.building "
            + "resources.upgrade.site bench.rest clothes.store.site gems.specialbuilding honey.building dailytasks.site fisher.building "
            + "styles.store.site ";
        var (refused, area) = (new List<string>(), GridController.Instance.GetGridAreaById("Area_01"));
        for (var seed = 1; seed <= 12; seed++)
        {
            // Fixed seeds vary the chosen plots but keep each run repeatable, so a reported seed
            // can be played again.
            Dice.Seed(seed);
            var built = new List<PlaceableObject>();
            Open(false);
            foreach (var kind in (first + last).Split(' ').Select(BuildingDataOf))
            {
                if (Builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask) is not { } free)
                {
                    // A refusal is noted as seed and kind, for example "3 honey.building", and the
                    // run goes on. The assertion at the end then shows all refusals in one
                    // message.
                    refused.Add($"{seed} {kind.ID}");
                    continue;
                }
                Builder.PlaceSaved(new PlaceableObject_SaveData { Data = kind, Coord = Dice.Pick(PlotsInSight.SortBySight(free, kind)) },
                    PlacingType.ByInitialization, placed => built.Add(placed!));
                Game.Run(0.1f);
                // The area opens when the sixth building stands, so the first six must fit on the
                // land outside it. Each seed starts by locking the area again.
                if (kind.ID == "resources.upgrade.site") Open(true);
            }
            foreach (var house in built) Builder.DespawnPlaceableObject(house);
            Game.Run(0.1f);
        }
        Assert.Equal("", string.Join(", ", refused));

        void Open(bool isOpen)
        {
            // Sets the flag on the tiles directly, without a purchase or a transition.
            foreach (var tile in area.MyAreaGridTiles) GridController.Instance.MyTilemap[tile.Coord].IsUnlocked = isOpen;
        }
    }

    [Fact]
    public void A_tap_on_a_price_that_sticks_out_of_its_card_buys_the_building()
    {
        Money.AddCoins(80);
        var price = Cards(BuildingType.TaskBuilding)[0]._ActiveBuyButton.Transform;
        Game.Run(0.6f);
        // The tap lands a quarter of the price's height below its centre, which is still on the
        // price but on the part that sticks out of the card.
        Game.Tap(price.ToWorld(price.Bounds.Center - new Vector2(0, price.Size.Y / 4)));
        Assert.NotNull(Builder.PlacingObject);
    }

    [Fact]
    public void A_player_without_enough_coins_is_led_to_the_gem_store_and_back()
    {
        Money.AddGems(1);
        Cards(BuildingType.TaskBuilding)[0]._BuyButton.Click();
        Game.Run(0.6f);
        Assert.True(Shows(WindowIDs.GEM_STORE_WINDOW_ID));
        Assert.False(Shows(WindowIDs.BUILDING_STORE_WINDOW_ID));
        var counters = Scenes.FindAll<CurrencyUI>().Where(static c => c.Owner.ActiveInScene)
            .SelectMany(static c => c.Owner.Children).ToArray();
        // Without this check the test would also pass if no counter was found, because the loop
        // below would do nothing.
        Assert.NotEmpty(counters);
        foreach (var counter in counters) // the counters would open the gem store, which is already open
        {
            Game.Tap(counter.Transform.ToScreen(counter.Transform.Bounds.Center));
            Game.Run(0.4f);
        }
        Assert.True(Shows(WindowIDs.GEM_STORE_WINDOW_ID));

        var exchange = (GemStoreUI)Menu.GetWindowByID(WindowIDs.GEM_STORE_WINDOW_ID)!;
        var price = BuildingDataOf("lumberjack.building").Price;
        // the gem store explains why it was opened
        Assert.Equal($"You’re {price} coins short. Swap gems for coins?", exchange.Missing.Text);
        // Without a gem there is nothing to swap, so the open window must change its advice at
        // once and name other ways to get coins.
        Money.AddGems(-1);
        Assert.Equal($"You’re {price} coins short. Sell goods, or pick what glitters!", exchange.Missing.Text);
        Money.AddGems(1);
        Game.SaveScreenshot("short-of-coins");
        var offers = exchange.Owner.GetBelow<GemsToCoinsButton>().OrderBy(static b => b.amountGems).ToArray();
        var (cheapest, mostExpensive) = (offers[0].myButton.Owner.Transform, offers[^1].myButton.Owner.Transform);
        // The lock swallows the next tap. The 1.2 seconds of play before the second tap let it run
        // out, so that tap counts.
        Touches.LockInput();
        // this tap comes too early, and the store must not tell the player that gems are missing
        Game.Tap(cheapest.ToScreen(cheapest.Bounds.Center));
        Assert.Equal($"You’re {price} coins short. Swap gems for coins?", exchange.Missing.Text);
        Game.Run(1.2f);
        Game.Tap(mostExpensive.ToScreen(mostExpensive.Bounds.Center));
        Assert.Equal($"You’re {offers[^1].amountGems - 1} gems short. Watch a film for more?", exchange.Missing.Text);
        exchange.OnClickConvertGemsToCoins(1, 100);
        Game.Run(0.6f);
        Game.SaveScreenshot("swap");
        Assert.Equal((1, 0), (Money.Gems, Money.Coins)); // nothing is exchanged before the player confirms
        var question = (ConfirmPurchaseUI)Menu.GetWindowByID(WindowIDs.CONFIRM_PURCHASE_WINDOW_ID)!;
        Assert.Equal("You give 1 gem and get 100 coins.", question.MissingMoneyText.Text);
        // The second call stands for a double tap and must not exchange anything more. The 100
        // coins cover the 80 that were missing, so the explanation in the gem store disappears.
        question.ConfirmPurchase();
        question.ConfirmPurchase();
        Game.Run(0.6f);
        Assert.Equal((0, 100, ""), (Money.Gems, Money.Coins, exchange.Missing.Text));

        Menu.GoBack();
        Game.Run(0.8f);
        Assert.True(Shows(WindowIDs.BUILDING_STORE_WINDOW_ID));
    }

    [Fact]
    public void A_building_without_room_costs_nothing_and_the_store_explains_why()
    {
        Money.AddCoins(1000);
        foreach (var small in (string[])
            ["lumberjack.building", "mushroom.building", "bakery.building", "honey.building", "fisher.building"])
        {
            // Each round puts a small house on the first free pair of plots, so that only single
            // plots are left in the end. The pattern skips the round if the result is null, which
            // means no room.
            if (Builder.GetAvailableCoordsForContent(new Vector2Int(2, 1), PlaceableContents.Building) is { } wide) PlaceBuilding(small,
                wide[0]);
        }
        Assert.NotNull(Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building));
        Buy("carrots.specialbuilding");
        // The farm is refused before anything is paid, so no coins are taken and none are reserved
        // in the queue.
        Assert.Equal((0, 1000), (Money.PriceInCoinsInQueue, Money.Coins));
        Assert.Null(Builder.PlacingObject);
        Assert.True(Shows(WindowIDs.BUILDING_STORE_WINDOW_ID));
        // Now the player lacks both coins and room. The reason about room must win, because coins
        // from the gem store wouldn't help.
        Money.AddCoins(-1000);
        var store = (BuildingStoreUI)Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        store.BuyButtons.First(static b => b.BuildingData?.ID == "carrots.specialbuilding").TryBuyBuilding();
        Game.Run(0.5f);
        Assert.False(Shows(WindowIDs.GEM_STORE_WINDOW_ID)); // the gem store must not open for a building without room
        Assert.StartsWith("It needs two free plots like these.", store.Reason.Label().Text);
        var (near, far) = (store.Plots.Children[1].Transform.WorldPosition, store.Plots.Children[0].Transform.WorldPosition);
        // The store's picture shows the second plot behind the first one and to its right, as neighbouring plots are in the village.
        Assert.True(store.Plots.ActiveInScene && far.X > near.X && far.Y > near.Y);
        Game.SaveScreenshot("no-row");

        Menu.GoBack();
        Game.Run(0.8f);
        while (Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building) != null) PlaceBuilding("bench.rest");
        Scenes.Find<BuildingStoreButton>()!.OnClick();
        Game.Run(0.5f);
        var offer = (ExpandForestUI)Menu.GetWindowByID(WindowIDs.EXPAND_FOREST_WINDOW_ID)!;
        // the store can't open, so the window for new land opens and explains the reason
        Assert.True(Shows(WindowIDs.EXPAND_FOREST_WINDOW_ID) && offer.Missing.Neighbour.Active);
        Menu.GoBack();
        Game.Run(0.8f);
        Buy("bench.rest"); // the store still opens for a purchase, for example through the sign with the next building
        Assert.StartsWith("Every plot is taken", store.Reason.Label().Text);
        Assert.False(store.Plots.Active);
    }

    /// <summary>
    /// The 119 coins would pay for a bench at 40, yet the badge stays hidden, because it waits for
    /// the next house at 120. The last coin must show it without another call of
    /// CheckForNewNotification.
    /// </summary>
    [Fact]
    public void The_price_of_benches_never_rises_and_the_badge_appears_when_a_house_can_be_paid()
    {
        PlaceBuilding("lumberjack.building");
        Money.AddCoins(119);
        var button = Scenes.Find<BuildingStoreButton>()!;
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(40, BuildingDataOf("bench.rest").Price);
            PlaceBuilding("bench.rest");
        }
        button.CheckForNewNotification();
        Assert.False(button._NewBuildingNotification.Active);
        Money.AddCoins(1);
        Assert.True(button._NewBuildingNotification.Active);
    }

    /// <summary>
    /// The badge appears at 80 coins, but its explanation has to wait for the farm. Claim sows the
    /// farm, which ends the part with the pointing hand, and the hint must follow within 30
    /// seconds.
    /// </summary>
    [Fact]
    public void The_first_badge_is_explained_after_the_tutorials()
    {
        var hint = Scenes.The<PassingHint>()!.Board.textDialogue;
        Money.AddCoins(80);
        Assert.True(Scenes.Find<BuildingStoreButton>()!._NewBuildingNotification.Active);
        Game.Run(5);
        Assert.Equal("", hint.Text);
        PlaceBuilding("carrots.specialbuilding");
        Game.Run(5);
        Assert.Equal("", hint.Text); // there is no hint while a hand still points at the farm
        Building("carrots.specialbuilding").SpecialBuildingRequest!.Claim();
        Game.RunUntil(() => hint.Text == Localization.Get("Hint_Marks"), limit: 30);
    }

    [Fact]
    public void The_next_area_costs_coins_or_gems_and_stays_locked_without_them()
    {
        // This is one coin less than the price. The attempt must open the gem store, spend nothing
        // and leave the number of unlocked areas at 1.
        Money.AddCoins(299);
        var window = Show<ExpandForestUI>(WindowIDs.EXPAND_FOREST_WINDOW_ID);
        Assert.Equal("300", window.priceText.Text);
        window.TryExpandForest();
        Game.Run(0.6f);
        var exchange = (GemStoreUI)Menu.GetWindowByID(WindowIDs.GEM_STORE_WINDOW_ID)!;
        Assert.True(Shows(exchange.ID));
        Assert.Contains("1 coin short", exchange.Missing.Text);
        Assert.Equal((299, 1), (Money.Coins, GridAreas_StateController.Instance.UnlockedAreasCount));
        Menu.GoBack();
        Game.Run(0.8f);
        Assert.True(Shows(WindowIDs.EXPAND_FOREST_WINDOW_ID));
        Menu.GoBack();
        Game.Run(0.6f);

        // Buys all areas, until the window has nothing more to offer.
        foreach (var area in GridController.Instance.GridAreas.Where(static a => !a.IsUnlocked).ToArray())
        {
            Assert.Equal(area, GridAreas_StateController.Instance.GetNextAreaToUnlock());
            // Sets both balances to exactly the price, whatever was left before: with 300 coins
            // and a price of 500 it adds 200. The comparison below then shows that only the area's
            // own currency was spent.
            Money.AddCoins(area.Cost - Money.Coins);
            Money.AddGems(area.Cost - Money.Gems);
            Show<ExpandForestUI>(WindowIDs.EXPAND_FOREST_WINDOW_ID).buyButton.Click();
            Game.RunUntil(() => area.IsUnlocked);
            Game.Run(0.5f);
            Assert.Equal(area.Currency == CurrencyType.Gems ? (area.Cost, 0) : (0, area.Cost), (Money.Coins, Money.Gems));
        }
        Assert.Equal(6, GridAreas_StateController.Instance.UnlockedAreasCount);
        Game.Expect("No more areas to unlock");
        Show<ExpandForestUI>(WindowIDs.EXPAND_FOREST_WINDOW_ID).TryExpandForest();
        Game.Run(0.6f);
        Assert.False(Menu.IsShowingAnyWindow());
    }

    [Fact]
    public void A_card_explains_what_is_missing_and_can_be_locked_by_a_tutorial()
    {
        // The hut costs 80 coins, so the price starts on the plate for unaffordable buildings. The
        // coin that is added later must change the plate while the store is open.
        Money.AddCoins(79);
        var cards = Cards(BuildingType.TaskBuilding);
        var (hut, mushroom) = (cards.First(static c => c.BuildingData?.ID == "lumberjack.building"),
            cards.First(static c => c.BuildingData?.ID == "mushroom.building"));
        Assert.Equal(hut.Unaffordable.Plate, hut.PricePlate.Sprite);
        Assert.Equal("First: Woodcutter’s hut", mushroom.NeededText.Text);
        Game.Run(0.6f);
        Game.Tap(mushroom.Owner.Transform.ToWorld(mushroom.Owner.Transform.Bounds.Center));
        var answer = Scenes.Find<BuildingStoreUI>()!.Reason;
        Assert.Equal((true, mushroom.NeededText.Text), (answer.Active, answer.Label().Text));
        Assert.NotEqual(0, mushroom.Owner.Transform.Angle);
        Game.Run(7);
        Assert.False(answer.Active);
        Money.AddCoins(1);
        Assert.Equal(hut.Affordable.Plate, hut.PricePlate.Sprite);

        // Sets up a tutorial that isn't finished and lets the card lock its button for it. The
        // extra coin then updates the cards, and this update must not unlock the button again.
        hut.Owner.Get<UITutorialButton>()!.tutorialType = TutorialType.ResourceUpgrade;
        SaveManager.SetPersistentVariable("Tutorial", "hasFinishedResourceUpgradeTutorial", false);
        TutorialManager.SetState(TutorialKeys.BuyRestingBuilding, TutorialBlockStateType.Finished, false);
        hut.UnableButtonToTutorial();
        Money.AddCoins(1);
        Assert.False(hut._BuyButton.Interactable);
    }

    [Fact]
    public void The_store_can_be_initialised_twice_and_inactive_tabs_are_darkened()
    {
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        store.ChangeTab(BuildingType.RestStation);
        Assert.Equal((true, false), (store.TaskBuldingsStoreTab._BlockTabImage!.Active, store.RestStationStoreTab._BlockTabImage!.Active));
        // A tab that can't be used is darkened even while it is the selected one.
        store.RestStationStoreTab.SetTabButtonInteractable(false);
        Assert.True(store.RestStationStoreTab._BlockTabImage.Active);

        var cards = store.BuyButtons.Count;
        // A repeated Initialize must not create the cards again, which the count taken before it
        // reveals.
        store.Initialize();
        store.Initialize();
        Assert.False(store.RestStationStoreTab.Owner.Active || store.TaskBuldingsStoreTab.Owner.Active);
        store.ChangeTab(BuildingType.RestStation);
        Assert.Equal(cards, store.BuyButtons.Count);
    }

    [Fact]
    public void After_the_last_house_the_store_sells_places_to_rest_until_all_are_bought()
    {
        var areas = GridController.Instance.GridAreas;
        // The last area stays locked for now. As long as it does, the store promises more, and the
        // message about the complete village has to wait.
        foreach (var area in areas.SkipLast(1)) area.SetUnlockingState(UnlockingState.UNLOCKED);
        // Wide buildings come first, because small ones could break up the neighbouring plots they
        // need. ToLookup keeps this order within each type.
        var kinds = AssetReferencesManager.Instance.GetBuildingsData().OrderByDescending(static b => b.Size.x)
            .ToLookup(static b => b.BuildingType);
        foreach (var kind in kinds[BuildingType.TaskBuilding].Concat(kinds[BuildingType.SpecialBuilding]))
        {
            var free = Builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)!;
            Builder.PlaceSaved(new PlaceableObject_SaveData { Data = kind, Coord = free[0] }, PlacingType.ByInitialization);
            Game.Run(0.1f);
        }
        var button = Scenes.Find<BuildingStoreButton>()!;
        var store = (BuildingStoreUI)Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        Assert.False(button._NewBuildingNotification.Active);
        Money.AddCoins(1000);
        Assert.Equal("", StoreRules.Test(s => Game.Run(s)));
        foreach (var kind in kinds[BuildingType.RestStation].OrderBy(static k => k.Price))
        {
            for (var i = 0; i < kind.TimesCanBeBought; i++)
            {
                // The player gets exactly the price, so the balance must be 0 after each purchase,
                // and nothing carries over to the next one.
                Money.AddCoins(kind.Price - Money.Coins);
                var lastTab = store.CurrentTabType;
                Enter();
                Assert.Equal(lastTab, store.CurrentTabType);
                Assert.True(Messages().More.Active && !Messages().Complete.Active);
                // The order is houses, places to rest, special buildings. Only the places to rest
                // have no check mark, as some are still for sale.
                Assert.Equal([true, false, true],
                    new[] { store.TaskBuldingsStoreTab, store.RestStationStoreTab, store.SpecialBuildingsStoreTab }
                    .Select(static t => t.CheckMark!.ActiveInScene));
                Game.SaveScreenshot("store-behind-last-house");
                Tap(store.RestStationStoreTab._TabButton!.Owner);
                Tap(Scenes.FindAll<BuildingBuyButton>().First(b => b.BuildingData == kind).Owner);
                Game.Run(0.8f);
                Confirm();
                Assert.Equal((i + 1, 0), (MainScene.GetPlacedBuildingsCountById(kind.ID), Money.Coins));
            }
        }
        Enter();
        Assert.True(Messages().More.Active);
        Menu.GoBack();
        areas[^1].SetUnlockingState(UnlockingState.UNLOCKED);
        Enter();
        Assert.True(Messages().Complete.Active && !Messages().More.Active);
        Menu.GoBack();
        Game.Run(1);
        Assert.Equal("", StoreRules.Test(s => Game.Run(s)));

        void Tap(SceneObject target)
        {
            Game.Tap(target.Transform.ToScreen(target.Transform.Bounds.Center));
            Game.Run(0.5f);
        }

        void Enter()
        {
            Game.Run(0.5f);
            button.Owner.GetBelow<Button>()[0].Click();
            Game.Run(0.8f);
            Assert.True(Shows(WindowIDs.BUILDING_STORE_WINDOW_ID));
        }

        // The closing card is recognised by its missing BuildingData. ActiveInScene leaves out
        // such cards when they aren't shown at the moment.
        static (SceneObject More, SceneObject Complete) Messages() =>
            Scenes.FindAll<BuildingBuyButton>().First(static b => b.BuildingData == null && b.Owner.ActiveInScene).FinalMessages;
    }

    [Fact]
    public void In_a_full_village_the_store_offers_land_and_later_the_advice_to_move_a_house()
    {
        var areas = GridController.Instance.GridAreas;
        var button = Scenes.Find<BuildingStoreButton>()!;
        foreach (var area in areas.SkipLast(1)) area.SetUnlockingState(UnlockingState.UNLOCKED);
        Assert.Equal("", StoreRules.Test(s => Game.Run(s)));
        Fill(AssetReferencesManager.Instance.GetAssetsByType<TaskBuilding>());
        Assert.Equal("", StoreRules.Test(s => Game.Run(s)));
        // No plot is free, but one area is still locked, so the button offers land instead of the
        // store. Once that area is open and filled too, the same button must open the store.
        button.OnClick();
        Game.Run(0.5f);
        var offer = (ExpandForestUI)Menu.GetWindowByID(WindowIDs.EXPAND_FOREST_WINDOW_ID)!;
        Assert.True(Shows(offer.ID) && offer.Missing.Nap.Active); // all neighbours have arrived, and tents are still sold
        Menu.GoBack();
        areas[^1].SetUnlockingState(UnlockingState.UNLOCKED);
        Fill([]);
        Money.AddCoins(1000);
        button.OnClick();
        Game.Run(0.8f);
        Assert.Contains(Game.Lines, static l => l.Text == "Send event: COMPLETE_GAME_0_8_0");
        var store = (BuildingStoreUI)Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        store.ChangeTab(BuildingType.RestStation);
        var tent = store.BuyButtons.First(static b => b.BuildingData?.ID == "tent.rest").Owner.Transform;
        Game.Run(0.1f);
        Game.Tap(tent.ToScreen(tent.Bounds.Center));
        Assert.Equal("It doesn’t fit. Hold a house to move it!", store.Reason.Label().Text);

        // Large kinds are placed first, while there is still room for them, and benches take the
        // remaining plots. The plots for the benches are listed once, before the first bench is
        // placed. With an empty list only benches are added.
        void Fill(IEnumerable<BuildingData> first)
        {
            foreach (var kind in first.OrderByDescending(static k => k.Size.x * k.Size.y)) Put(kind, Room(kind)[0]);
            foreach (var plot in Room(BuildingDataOf("bench.rest"))) Put(BuildingDataOf("bench.rest"), plot);
        }

        void Put(BuildingData kind, Vector3Int at)
        {
            Builder.PlaceSaved(new PlaceableObject_SaveData { Data = kind, Coord = at }, PlacingType.ByInitialization);
            Game.Run(0.1f);
        }

        static Vector3Int[] Room(BuildingData kind) => Builder.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)!;
    }

    [Fact]
    public void The_sign_shows_how_many_coins_the_next_house_needs_and_then_the_house()
    {
        var sign = Scenes.Find<ObjectiveSignUI>()!;
        Money.AddCoins(40);
        Assert.Equal((false, true), (sign._BuildingMissionObject.Active, sign._CoinsMissionObject.Active));
        // The hut costs 80 coins, so 40 fill half of the bar.
        Assert.Equal(0.5f, sign._FillImage.Value, 0.01f);
        Money.AddCoins(40);
        Assert.Equal((true, false), (sign._BuildingMissionObject.Active, sign._CoinsMissionObject.Active));
        Money.AddCoins(-40); // the player spends the coins, and the sign still has to show the building
        Assert.Equal((true, false), (sign._BuildingMissionObject.Active, sign._CoinsMissionObject.Active));
        // the guided purchase starts and changes the building on the sign
        sign.ShowTutorialBuilding(BuildingDataOf("carrots.specialbuilding"));
        Assert.Equal((false, true), (sign._BuildingMissionObject.Active, sign._CoinsMissionObject.Active));
        // Null ends the guided purchase. The sign returns to the hut and still shows it as a
        // building, although 40 coins no longer pay for it.
        sign.ShowTutorialBuilding(null);
        Assert.Equal((true, false), (sign._BuildingMissionObject.Active, sign._CoinsMissionObject.Active));
        // The sign moves on to the next house, which costs 120, so 40 coins bring back the coin
        // display.
        PlaceBuilding("lumberjack.building");
        Assert.Equal((false, true), (sign._BuildingMissionObject.Active, sign._CoinsMissionObject.Active));
    }

    [Fact]
    public void A_tap_on_the_sign_opens_the_store_at_the_card_of_its_building()
    {
        // Leaves the store on another tab, so that the tap on the sign must also change the tab
        // and not just open the window.
        Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID).ChangeTab(BuildingType.RestStation);
        Menu.GoBack();
        Game.Run(1);
        var bar = Scenes.Find<ObjectiveSignUI>()!._FillImage.Owner.Transform;
        Game.Tap(bar.ToScreen(bar.Bounds.Center));
        Game.Run(1);
        Assert.True(Shows(WindowIDs.BUILDING_STORE_WINDOW_ID));
        var card = Scenes.FindAll<BuildingBuyButton>().First(static b => b.BuildingData?.ID == "lumberjack.building").Owner.Transform;
        // A hit at the centre of the card shows that the card was brought into view. Other objects
        // may be hit at the same point.
        Assert.Contains(EventSystem.HitsAt(card.ToScreen(card.Bounds.Center)), h => h.GetAbove<BuildingBuyButton>()?.Owner == card.Owner);
    }

    private static bool Shows(string window) => Menu.MenuSystem.IsShowingWindow(Menu.GetWindowByID(window)!);

    /// <summary>Opens the store and returns the cards of a tab in their order.</summary>
    private BuildingBuyButton[] Cards(BuildingType tab)
    {
        var store = Show<BuildingStoreUI>(WindowIDs.BUILDING_STORE_WINDOW_ID);
        store.ChangeTab(tab);
        // BuyButtons[0] serves only to find the common parent. The cards are read as its children,
        // so an index is a position in the tab, and ^1 is the closing card.
        return [.. store.BuyButtons[0].Owner.Parent!.Children.Select(static c => c.Get<BuildingBuyButton>()!)];
    }
}
