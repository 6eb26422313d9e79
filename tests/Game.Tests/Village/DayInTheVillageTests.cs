/*
 * Plays through a first day in one long test, in which each part needs the coins and buildings
 * left by the one before. Enter waits until the village can be used, Open and Build go through the
 * windows as a player would, and both overloads of Tap end in a touch on the screen. Time passes
 * only when the test runs the game or moves its clock, so the waits between steps leave room for
 * windows and animations. After the restart, scene objects have to be looked up again.
 */
using Fernhallow.Core;
using Fernhallow.Economy;
using Fernhallow.Framework;
using Fernhallow.Online;
using Fernhallow.Village;

namespace Fernhallow.Game.Tests;

/// <summary>
/// A new player's first day, by touches alone: what is touched has to be seen and free. With the variable PICTURES set to a folder,
/// each step leaves a picture there.
/// </summary>
public sealed class DayInTheVillageTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private int _step;

    private static CurrencyData Money => CurrencyManager.Data;
    /// <summary>
    /// Looked up at each access, so it also finds the new scene's controller after StartAnew.
    /// </summary>
    private static MainSceneController Town => Scenes.Find<MainSceneController>()!;

    public void Dispose() => _game.Dispose();

    private void Enter()
    {
        // The controller alone is not enough: the transition must be over and the other scenes
        // unloaded, or a touch could come too early.
        _game.RunUntil(() => Scenes.Find<MainSceneController>() is { Initialized: true } && !ScreenEffectsManager.Instance.IsPlayingTransition && Scenes.Loaded.Count == 1, limit: 40);
        _game.Run(2.5f);
    }

    private void Picture(string name)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") is { } folder) _game.SavePicture(Path.Combine(folder, $"{++_step:00}-{name}.png"));
    }

    private void Tap(Button button)
    {
        // Calling the button's handler would pass even for a button that is hidden or off the
        // screen, so its centre is checked against 1920 by 1080 and then touched.
        Assert.True(button.Owner.ActiveInScene && button.IsInteractable, $"{button.Owner.Name} can't be used.");
        var at = button.Owner.Transform.ToScreen(button.Owner.Transform.Bounds.Center);
        Assert.InRange(at.X, 0, 1920);
        Assert.InRange(at.Y, 0, 1080);
        _game.Tap(at);
    }

    private void Tap(Vector2 world) => _game.Tap(Camera.Main!.ToScreen(world));

    private void Open(string window, Action how)
    {
        how();
        _game.Run(0.6f);
        Assert.True(MenuController.Instance.IsWindowShowing(window), $"{window} did not open.");
    }

    private void Back()
    {
        _game.Press(Key.Escape);
        _game.Run(0.6f);
    }

    /// <summary>Buys a building and puts it on a cell.</summary>
    private BuildingObject Build(string id, int x, int y)
    {
        // Taken before the purchase, as the price is checked against it once the place is
        // confirmed.
        var before = Money.Coins;
        var kind = (BuildingData)AssetReferencesManager.Instance.GetAssetReference(id)!;
        BuildingStoreUI? store = null;
        Open(WindowIDs.BUILDING_STORE_WINDOW_ID, () => Tap(Scenes.Find<BuildingStoreButton>()!.Owner.Button()));
        store = (BuildingStoreUI)MenuController.Instance.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        store.ChangeTab(kind.BuildingType);
        var card = store.BuyButtons.First(b => b.BuildingData == kind);
        // The card may lie outside the visible part of its tab, where Tap would refuse it.
        Scenes.FindAll<BuildingStoreTab>().First(t => t.BuyButtons.Contains(card)).MoveScrollToBuilding(kind);
        _game.Run(0.6f);
        Picture("store");
        Tap(card._BuyButton);
        _game.Run(1.2f);
        // Choosing a card only begins the placing. This touch picks the cell, and the button after
        // it confirms.
        Tap(GridController.Instance.GetCoordToCenterWorldPosition(new Kit.Vector3Int(x, y)));
        _game.Run(0.8f);
        Picture("placing-" + id);
        Tap(Scenes.Find<PlacingBuildingUI>()!._confirmButton);
        Assert.Equal(before - kind.Price, Money.Coins);
        // The new building is looked up only when the effect of its appearing is over.
        _game.RunUntil(() => SpawnBuildingParticlesManager.Instance.CurrentBuilding == null);
        Assert.True(Town.GetPlacedBuildingByCoords(new Kit.Vector3Int(x, y), out var built));
        Assert.Equal(id, built!.MySaveData.DataId);
        return built;
    }

    [Fact]
    public void A_first_day_from_the_first_start_to_the_next_morning()
    {
        GameSetup.Register();
        Preferences.Set("PlayerAge", 30);
        Loop.Start();
        Enter();
        Picture("first-look");

        var tree = Scenes.Find<VadoTreeBuilding>()!;
        Tap(tree.Owner.Transform.WorldPosition + new Vector2(0, 0.4f));
        _game.Run(3);
        // The touched tree has brought the first coins, which pay for the house.
        Assert.Equal(100, Money.Coins);
        var house = Build("lumberjack.building", 3, 0);
        Picture("first-house");

        // The house gives wood, which is sold by a tap.
        _game.RunUntil(() => Scenes.Find<ResourceBarObjectUI>() != null);
        _game.Run(0.5f);
        var before = Money.Coins;
        Tap(Scenes.Find<ResourceBarObjectUI>()!._ClickButton);
        Assert.Equal(before + 10, Money.Coins);
        Picture("selling");

        // A finger held on the house takes it up; the cross puts it back.
        var screen = Camera.Main!.ToScreen(house.Owner.Transform.WorldPosition + new Vector2(0, 0.3f));
        // Pressed and released on one spot, 0.6 seconds apart, which has to count as holding and
        // not as a tap.
        Touches.Touch(0, TouchPhase.Pressed, screen);
        _game.Run(0.6f);
        Touches.Touch(0, TouchPhase.Released, screen);
        _game.Run(0.5f);
        Assert.Equal(house, PlaceableObjects_Builder.Instance.PlacingObject);
        Picture("moving");
        Tap(Scenes.Find<PlacingBuildingUI>()!._cancelButton);
        _game.Run(0.5f);
        Assert.False(PlaceableObjects_Builder.Instance.IsBuildingMode);

        // Gems become coins after a question, and a video brings some, but only when it was watched.
        Money.AddGems(30);
        Open(WindowIDs.GEM_STORE_WINDOW_ID, () => Tap(Scenes.Find<CurrencyUI>()!.Owner.Button()));
        Picture("gems");
        (before, var gems) = (Money.Coins, Money.Gems);
        // The 30 gems added above cover the offer of 20. Nothing is exchanged until the question
        // is confirmed, and then 2500 coins come in.
        Open(WindowIDs.CONFIRM_PURCHASE_WINDOW_ID, () => Tap(Scenes.FindAll<GemsToCoinsButton>().First(static b => b.amountGems == 20).myButton));
        Tap(Scenes.Find<ConfirmPurchaseUI>()!.confirmButton);
        Assert.Equal((before + 2500, gems - 20), (Money.Coins, Money.Gems));
        _game.Run(2);
        before = Money.Coins;
        var videos = Scenes.Find<AdsManager>()!;
        Tap(Scenes.Find<FreeCoinsButton>()!._Button);
        _game.Run(1);
        Picture("video");
        // Closed after one second, the video must bring nothing. The second one runs a second past
        // its full length and brings 20 coins.
        Tap(videos.CloseButton);
        _game.Run(1);
        Assert.Equal(before, Money.Coins);
        Tap(Scenes.Find<FreeCoinsButton>()!._Button);
        _game.Run(videos.VideoSeconds + 1);
        Assert.Equal(before + 20, Money.Coins);
        _game.Run(1.5f);
        Back();

        // Everything goes on by the clock while the game is closed.
        Build("carrots.specialbuilding", 3, 4);
        var farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        // The first tap sets the farm to work. It is Waiting when the game closes and has its
        // harvest ready the next morning.
        Tap(farm.Owner.Transform.WorldPosition + new Vector2(0.3f, 0.2f));
        _game.Run(3);
        Assert.Equal(HarvBuildingState.Waiting, farm.CurrentState);
        before = Money.Coins;
        _game.StartAnew();
        // The clock jumps before the village is entered, so the time away is already over when the
        // saved game loads.
        _game.Clock.JumpTo("2026-05-02 08:00");
        Enter();
        Picture("next-morning");
        Assert.InRange(Money.Coins, before, before + 20); // a resource may have sold itself
        // The farm found earlier belonged to the game that was closed.
        farm = Scenes.Find<SpecialBuildingHarvestable>()!;
        before = Money.Coins;
        Tap(farm.Owner.Transform.WorldPosition + new Vector2(0.3f, 0.2f));
        Assert.Equal(before + 120, Money.Coins);
        // The house and the farm were built here; the third was there without Build.
        Assert.Equal(3, Town.PlacedBuildings.Count);

        // With the plots full, the store sells the next part of the forest.
        foreach (var plot in GridController.Instance.GetAvailableCoordsForContent(new Kit.Vector2Int(1, 1), PlaceableContents.Building)!) GridController.Instance.PlaceContent(plot, PlaceableContents.Building);
        before = Money.Coins;
        // The button that opened the building store in Build leads to this window now, because no
        // cell is free for even the smallest building.
        Open(WindowIDs.EXPAND_FOREST_WINDOW_ID, () => Tap(Scenes.Find<BuildingStoreButton>()!.Owner.Button()));
        Picture("expand");
        Tap(Scenes.Find<ExpandForestUI>()!.buyButton);
        Assert.Equal(before - 400, Money.Coins);
        // The area opens a while after it is paid for, so the count is read only after these
        // seconds.
        _game.Run(5);
        Assert.Equal(2, GridAreas_StateController.Instance.UnlockedAreasCount);
        Picture("second-area");
    }
}
