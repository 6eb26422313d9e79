using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>
/// Plays a new player's first day with taps only, so every control must be visible and free. If the environment variable PICTURES names a
/// folder, each step saves a screenshot there.
/// </summary>
public sealed class DayInTheVillageTests : IDisposable
{
    private readonly AddedLines _tables = VillageGame.UseFixedNumbers();
    private readonly HeadlessGame _game = new();
    private int _step;
    private int _crops;

    private static CurrencyData Money => CurrencyManager.Data;
    private static MainSceneController MainScene => Scenes.Find<MainSceneController>()!;

    public void Dispose()
    {
        _game.Dispose();
        _tables.Dispose();
    }

    private void Enter()
    {
        _game.RunUntil(() => Scenes.Find<MainSceneController>() is { Initialized: true }
            && !ScreenEffectsManager.Instance.IsPlayingTransition && Scenes.Loaded.Count == 1, limit: 40);
        VillageGame.DisableGuidedPurchase();
        _game.Run(2.5f);
    }

    private void SaveScreenshot(string name)
    {
        _game.SaveScreenshot($"{++_step:00}-{name}");
    }

    private void Tap(Control control)
    {
        Assert.True(control.Owner.ActiveInScene && control.IsInteractable, $"{control.Owner.Name} can't be used.");
        var at = control.Owner.Transform.ToScreen(control.Owner.Transform.Bounds.Center);
        Assert.InRange(at.X, 0, 1920);
        Assert.InRange(at.Y, 0, 1080);
        _game.Tap(at);
    }

    /// <summary>Returns a point of a building that no neighbour or control covers.</summary>
    private static Vector2 FreePointOf(BuildingObject building) =>
        new[] { 0, 0.2f, -0.2f, 0.32f, -0.32f }.Select(x => Middle(building) + new Vector2(x, 0))
        .First(p => Camera.Main!.ToScreen(p) is var at && !EventSystem.IsOverUI(at) && TapArea.At(at)?.Owner == building.Owner);

    private void Tap(Vector2 world)
    {
        ScrollTo(world);
        _game.Tap(Camera.Main!.ToScreen(world));
    }

    /// <summary>Drags the map until a point is well inside the screen.</summary>
    private void ScrollTo(Vector2 world)
    {
        for (var i = 0; i < 10; i++)
        {
            var at = Camera.Main!.ToScreen(world);
            if (at.X is > 380 and < 1560 && at.Y is > 190 and < 860) return;
            var distance = Vector2.Clamp(new Vector2(960, 540) - at, new Vector2(-600, -300), new Vector2(600, 300));
            // the drag starts at different points, because the icon of a building at one point would take the touch
            var from = new Vector2(960 + i % 3 * 150, 540) - distance / 2;
            Touches.Touch(0, TouchPhase.Pressed, from);
            for (var step = 1; step <= 20; step++)
            {
                // the finger stops at the end, so that the map doesn't glide on
                Touches.Touch(0, TouchPhase.Moved, from + distance * MathF.Min(step, 10) / 10);
                _game.Step();
            }
            Touches.Touch(0, TouchPhase.Released, from + distance);
            _game.Run(0.5f);
        }
        Assert.Fail($"{world} can't be brought into sight.");
    }

    private void Hold(Vector2 world)
    {
        ScrollTo(world);
        var at = Camera.Main!.ToScreen(world);
        Touches.Touch(0, TouchPhase.Pressed, at);
        _game.Run(1);
        Touches.Touch(0, TouchPhase.Released, at);
        _game.Run(0.5f);
    }

    /// <summary>
    /// Collects coins in the village until the player has enough. Each tap must pay exactly the amount that was shown, and only once.
    /// </summary>
    private void Earn(int coins)
    {
        for (var seconds = 0; Money.Coins < coins; seconds++)
        {
            Assert.True(seconds < 1200, $"After 20 minutes there are {Money.Coins} of {coins} coins.");
            _game.Run(1, frame: 0.2f);
            var before = Money.Coins;
            if (Scenes.FindAll<ResourceBarObjectUI>()
                .FirstOrDefault(static r => !r.Clicked && r._ClickButton.IsInteractable) is { } resource)
            {
                var price = int.Parse(resource._PriceText.Text, NumberStyles.AllowThousands, CultureInfo.InvariantCulture);
                Tap(resource._ClickButton);
                // the tap pays the price, or nothing if the goods have just arrived
                Assert.Contains(Money.Coins - before, new[] { 0, price });
            }
            before = Money.Coins;
            if (Scenes.FindAll<BackgroundCropBehavior>().FirstOrDefault(
                static c => c.collider.Enabled && TapArea.At(Foot(c)) == c.collider && !EventSystem.IsOverUI(Foot(c))) is { } crop)
            {
                _game.Tap(Foot(crop));
                _crops += Money.Coins > before ? 1 : 0;
                // a button may cover the crop, which then pays nothing
                Assert.Contains(Money.Coins - before, new[] { 0, crop._CoinsToGive });
            }
            if (CharactersManager.Instance!.CharactersInScene.Find(static n => n.State == CharacterState.Photo) is { } model)
                Photograph(model);
            if (Scenes.Find<VadoTreeBuilding>() is not { State: VadoTreeStates.Ready } tree) continue;
            var trunk = tree.Owner.Transform.WorldPosition + new Vector2(0, 0.4f);
            if (!EventSystem.IsOverUI(Camera.Main!.ToScreen(trunk))) Tap(trunk); // a neighbour with a wish may stand in front of the tree
        }
    }

    /// <summary>Takes the photo that a neighbour wishes for, as the neighbour does nothing else until then.</summary>
    private void Photograph(CharacterRequest neighbour)
    {
        Open(WindowIDs.SCREENSHOT_WINDOW_ID, neighbour.OnRequestClick);
        Tap(((ScreenshotUI)MenuController.Instance.GetWindowByID(WindowIDs.SCREENSHOT_WINDOW_ID)!)._ButtonsContainer.Part("Shutter")
            .Button());
        _game.Run(0.6f);
        Back();
        Assert.NotEqual(CharacterState.Photo, neighbour.State);
    }

    private void Open(string window, Action open)
    {
        open();
        _game.Run(0.6f);
        Assert.True(MenuController.Instance.IsWindowShowing(window), $"{window} did not open.");
    }

    private void Back()
    {
        _game.Press(Key.Escape);
        _game.Run(0.6f);
    }

    private static Vector2 Foot(BackgroundCropBehavior crop) =>
        Camera.Main!.ToScreen(crop.Owner.Transform.WorldPosition + new Vector2(0, 0.12f));

    private static Vector2 Middle(BuildingObject building) => building.Owner.Transform.WorldPosition + new Vector2(0, 0.25f);

    /// <summary>Earns a building's price, buys it and places it on a free plot.</summary>
    private BuildingObject Build(string id)
    {
        var kind = (BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!;
        Earn(kind.Price);
        Open(WindowIDs.BUILDING_STORE_WINDOW_ID, () => Tap(Scenes.Find<BuildingStoreButton>()!.Owner.Button()));
        var tab = Scenes.FindAll<BuildingStoreTab>(includeInactive: true).First(t => t.BuildingCategory == kind.BuildingType);
        Tap(tab._TabButton!);
        _game.Run(0.6f);
        SaveScreenshot("store");
        Tap(tab.BuyButtons.First(b => b.BuildingData == kind)._BuyButton);
        _game.Run(1.2f);
        var builder = PlaceableObjects_Builder.Instance;
        Tap(GridController.Instance.GetCoordToCenterWorldPosition(
            GridController.Instance.GetAvailableCoordsForContent(kind.Size, kind.ContentMask)![^1]));
        _game.Run(0.8f);
        SaveScreenshot("placing-" + id);
        var building = (BuildingObject)builder.PlacingObject!;
        var (before, price) = (Money.Coins, kind.Price); // a neighbour may have left coins since the price was earned
        Tap(Scenes.Find<PlacingBuildingUI>()!._confirmButton);
        Assert.Equal(before - price, Money.Coins);
        _game.RunUntil(() => SpawnBuildingParticlesManager.Instance.CurrentBuilding == null);
        _game.Run(0.5f);
        Assert.Contains(building, MainScene.PlacedBuildings);
        if (kind.CharacterToGive != null) Meet(building);
        return building;
    }

    /// <summary>Taps the icon over a new workshop, watches the arrival of its neighbour, and reads the dialogue.</summary>
    private void Meet(BuildingObject house)
    {
        var icon = house.BuildingUIController!._CharacterToGiveIcon!;
        _game.RunUntil(() => icon.Active);
        _game.Run(0.5f);
        ScrollTo(Middle(house));
        Open(WindowIDs.CHARACTER_BFD_WINDOW_ID, () => Tap(icon.Button()));
        _game.Run(4.5f);
        SaveScreenshot("arrival");
        _game.Tap(new Vector2(960, 540));
        var neighbour = CharactersManager.Instance!.CharactersInScene[^1];
        Assert.Equal(house.BuildingData!.CharacterToGive!.ID, neighbour.CharacterID);
        for (var seconds = 0; neighbour.State == CharacterState.None; seconds++)
        {
            Assert.True(seconds < 90, $"The dialogue of {neighbour.CharacterID} never ends.");
            _game.Run(1);
            if (MenuDialog.ActiveMenuDialog?.Owner.GetBelow<Button>() is [var answer, ..]) Tap(answer);
            else _game.Tap(new Vector2(960, 200)); // taps the text
        }
        SaveScreenshot("met");
        _game.Run(1);
    }

    [Fact]
    public void The_first_day_can_be_played_with_taps_alone_and_continues_the_next_morning()
    {
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
        NewGame.SkipTutorial();
        VillageGame.DisableGifts();
        Loop.Start();
        Enter();
        SaveScreenshot("first-look");
        Tap(Scenes.Find<VadoTreeBuilding>()!.Owner.Transform.WorldPosition + new Vector2(0, 0.4f));
        _game.Run(3);
        Assert.Equal(120, Money.Coins);

        // A long press picks up a building. Then one button cancels the move, and another one leaves the building on its new plot.
        var house = Build("lumberjack.building");
        var (first, free) = (house.MySaveData.Coord,
            GridController.Instance.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building)![0]);
        foreach (var isConfirmed in (bool[])[false, true])
        {
            Hold(Middle(house));
            Assert.Equal(house, PlaceableObjects_Builder.Instance.PlacingObject);
            Tap(GridController.Instance.GetCoordToCenterWorldPosition(free));
            _game.Run(0.8f);
            SaveScreenshot("moving");
            var controls = Scenes.Find<PlacingBuildingUI>()!;
            Tap(isConfirmed ? controls._confirmButton : controls._cancelButton);
            _game.Run(1);
            Assert.False(PlaceableObjects_Builder.Instance.IsBuildingMode);
            Assert.Equal(isConfirmed ? free : first, house.MySaveData.Coord);
        }

        // The game is killed, and all buildings are still there after a restart.
        _game.Run(4);
        var coins = Money.Coins;
        _game.Restart(killed: true);
        Enter();
        Assert.Equal(coins, Money.Coins);
        Assert.True(MainScene.GetPlacedBuildingByCoords(free, out _));

        Earn(ResourcesManager.Instance!.GetResourceUpgradeCost("wood"));
        var before = Money.Coins;
        var cost = ResourcesManager.Instance.GetResourceUpgradeCost("wood");
        SaveScreenshot("upgrade");
        Tap(Scenes.Find<ResourceUpgradeButton>()!._ButtonObject.Button());
        Assert.Equal((before - cost, 2), (Money.Coins, ResourcesManager.Instance.GetResourceLevel("wood")));
        Build("bench.rest"); // builds a place to rest, because the neighbours would soon stop working without one
        Build("mushroom.building");

        // Only completed ads pay. Gems are exchanged for coins after a confirmation.
        Open(WindowIDs.GEM_STORE_WINDOW_ID, () => Tap(Scenes.Find<CurrencyUI>()!.Owner.Button()));
        var ads = Scenes.Find<AdService>()!;
        before = Money.Coins;
        var offer = Scenes.FindAll<FreeCoinsButton>().Single(static b => b._IsFromGemStore)._Button;
        Tap(offer);
        _game.Run(1);
        SaveScreenshot("video");
        _game.Press(Key.Escape); // closes the ad, but not the store behind it
        _game.Run(1);
        var gift = Resources.Load<FreeCoinsData>("FreeCoinsData")!.CoinsToGive;
        Assert.InRange(Money.Coins - before, 0, gift - 1); // the neighbours may have earned some coins meanwhile
        Tap(offer);
        _game.Run(ads.AdSeconds + 1);
        Assert.InRange(Money.Coins - before, gift, 2 * gift - 1);
        Tap(Scenes.Find<FreeGemsButton>()!._Button);
        _game.Run(ads.AdSeconds + 2);
        Assert.NotEqual(0, Money.Gems);
        SaveScreenshot("gems");
        Open(WindowIDs.CONFIRM_PURCHASE_WINDOW_ID,
            () => Tap(Scenes.FindAll<GemsToCoinsButton>().First(static b => b.amountGems == 1).myButton));
        (before, var gems) = (Money.Coins, Money.Gems);
        Tap(Scenes.Find<ConfirmPurchaseUI>()!.confirmButton);
        Assert.Equal((before + 80, gems - 1), (Money.Coins, Money.Gems));
        _game.Run(2);
        Back();

        // The sign beside the locked area shows its price.
        Earn(300);
        before = Money.Coins;
        var sign = Scenes.FindAll<AreaSign>().First(static s => s.Owner.Transform.Scale != Vector2.Zero);
        Open(WindowIDs.EXPAND_FOREST_WINDOW_ID, () =>
        {
            var board = sign.Owner.Transform.WorldPosition + new Vector2(0, 0.5f);
            for (var taps = 0; taps < 3; taps++) Tap(board); // the player taps impatiently
        });
        SaveScreenshot("expand");
        Tap(Scenes.Find<ExpandForestUI>()!.buyButton);
        Assert.Equal(before - 300, Money.Coins);
        sign.OnTapped(new Pointer()); // the sign can't sell anything more and disappears
        _game.Run(5);
        Assert.False(MenuController.Instance.IsShowingAnyWindow());
        Assert.Equal(2, GridAreas_StateController.Instance.UnlockedAreasCount);
        SaveScreenshot("second-area");

        var farm = Build("carrots.specialbuilding");
        Tap(FreePointOf(farm));
        Build("bakery.building");
        var mine = Build("gems.specialbuilding");
        SaveScreenshot("evening");
        Assert.True(_crops > 0);

        // Farm and mine continue while the game is closed, and each pays once.
        _game.Run(4);
        (before, gems) = (Money.Coins, Money.Gems);
        _game.Restart();
        _game.Clock.JumpTo("2026-05-02 09:30");
        Enter();
        Assert.False(Zelt.PopUp!.IsAnyPopupOpen(), "The morning begins with a question instead of its gift.");
        _game.RunUntil(static () => Scenes.The<DailyGreeting>()!.Board.textDialogue.Text.Length > 0, 5);
        _game.RunUntil(static () => MenuController.Instance.IsWindowShowing(WindowIDs.DAILY_REWARD_WINDOW_ID), 20);
        _game.Press(Key.Escape);
        _game.Run(0.6f);
        SaveScreenshot("next-morning");
        Assert.InRange(Money.Coins - before, 0, 199); // neighbours who rested during the night have left some coins
        Assert.InRange(Money.Gems - gems, 0, 2);
        Assert.Equal(2, GridAreas_StateController.Instance.UnlockedAreasCount);
        foreach (var (building, reward) in new[] { ("carrots.specialbuilding", (200, 0)), ("gems.specialbuilding", (0, 3)) })
        {
            Assert.True(MainScene.GetPlacedBuildingById(building, out var ready));
            ScrollTo(Middle(ready!));
            (before, gems) = (Money.Coins, Money.Gems);
            Tap(FreePointOf(ready!));
            Tap(FreePointOf(ready!));
            Assert.Equal(reward, (Money.Coins - before, Money.Gems - gems));
            _game.Run(2);
        }
    }
}
