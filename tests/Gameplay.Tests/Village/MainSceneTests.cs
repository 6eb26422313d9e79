/*
 * Tests how the buildings of the village are loaded, placed, moved and sold. The loading tests
 * edit the saved list or the balance data and then restart the game, so that the normal start has
 * to cope with the result. They compare the placed buildings with the entries in the save, which
 * may differ. The placing test instead records global events in one list to check their order.
 */
namespace Fernhallow.Tests;

public sealed class MainSceneTests : VillageGame
{
    [Fact]
    public void Misplaced_buildings_get_a_new_plot_and_unknown_buildings_stay_in_the_save()
    {
        Money.AddCoins(80);
        Buy("lumberjack.building");
        Confirm();
        var saved = MainSceneDataController.Instance.MainSceneData.PlacedBuildingsSaveData;
        // Three kinds of bad entries: an unknown building, a bench far outside the grid, and a
        // bakery on the plot that the hut already has. They are put at both ends of the list, so
        // that the order after loading can be checked too.
        saved.Insert(0, new PlaceableObject_SaveData { DataId = "gone.building", Coord = new Vector3Int(4, 0) });
        saved.Insert(1, new PlaceableObject_SaveData { DataId = "bench.rest", Coord = new Vector3Int(99, 0) });
        saved.Add(new PlaceableObject_SaveData { DataId = "bakery.building", Coord = Building("lumberjack.building").SavedCoord });
        MainSceneDataController.Instance.SaveData();

        // The expected messages are announced before the restart, because loading is what causes
        // them.
        Game.Expect("gone.building");
        Game.Expect("has moved to");
        Restart();

        Assert.Equal(["bakery.building", "bench.rest", "lumberjack.building", "vado.tree"],
            MainScene.PlacedBuildings.Select(static b => b.MySaveData.DataId).Order());
        // No cell may belong to two buildings, so the bench and the bakery must really have got
        // plots of their own.
        Assert.Distinct(MainScene.PlacedBuildings.SelectMany(static b => b.SavedCoords));
        // The unknown building is not placed, yet its entry keeps its position at the head of the
        // list, and loading doesn't reorder the others.
        Assert.Equal(["gone.building", "bench.rest", "vado.tree", "lumberjack.building", "bakery.building"],
            MainSceneDataController.Instance.savedMainSceneData.PlacedBuildingsSaveData.Select(static b => b.DataId));
    }

    [Fact]
    public void Loading_a_large_village_does_not_start_the_placing_mode_and_saves_at_most_once()
    {
        Money.AddCoins(1_000_000);
        // Unlocks all areas, so that there are enough free plots for up to 40 benches.
        foreach (var area in GridController.Instance.GridAreas) area.SetUnlockingState(UnlockingState.UNLOCKED);
        var free = Builder.GetAvailableCoordsForContent(new Vector2Int(1, 1), PlaceableContents.Building)!;
        var saved = MainSceneDataController.Instance.MainSceneData.PlacedBuildingsSaveData;
        saved.AddRange(free.Take(40).Select(static coord => new PlaceableObject_SaveData { DataId = "bench.rest", Coord = coord }));
        MainSceneDataController.Instance.SaveData();

        var (placements, savesBefore) = (new List<PlacingType>(), CountSaves());
        // The handler is added before the village loads, as the placements happen during the
        // start. It also checks at each placement that no building is in the hands of the builder.
        Restart(before: () => BuildingObject.OnBuildingPlacedGlobal += (_, type) =>
        {
            placements.Add(type);
            Assert.Null(Builder.Current);
        });
        Assert.Equal(Enumerable.Repeat(PlacingType.ByInitialization, saved.Count), placements);
        Assert.Equal(saved.Count, MainScene.PlacedBuildings.Count);
        // One save for the whole village is allowed, but not one for each building.
        Assert.InRange(CountSaves() - savesBefore, 0, 1);

        // Saves are counted by their line in the log, so the text here must match the game's
        // message exactly.
        int CountSaves() => Game.Lines.Count(static l => l.Text == "Save Main Scene Data");
    }

    [Fact]
    public void Placing_a_building_raises_its_events_in_order_and_moving_it_adds_no_building()
    {
        var events = new List<string>();
        BuildingObject.OnBuildingIsPlacingGlobal += IsPlacing;
        MainScene.OnAddedPlacedBuilding += Added;
        BuildingObject.OnBuildingPlacedGlobal += Placed;
        Money.AddCoins(80);
        Buy("lumberjack.building");
        // Drops the states that the purchase itself has raised, so that only the events of the
        // confirmation remain.
        events.Clear();
        Confirm();
        // The save already holds 2 entries when the last event arrives, the tree of a new village
        // and the hut. Listeners can therefore rely on the saved data.
        Assert.Equal(["Placed", "added", "ByPlacingFirstTime, saved: 2"], events);

        events.Clear();
        var house = Building("lumberjack.building");
        house.EnterBuildingMode(true);
        Confirm();
        // Moving raises no "added", and the number of saved entries stays at 2.
        Assert.Equal(["Confirming", "Placed", "ByMoving, saved: 2"], events);
        // The total is 1 although 2 entries are saved, as the tree is not counted here.
        Assert.Equal((1, 1), (MainScene.GetPlacedBuildingsCount(), MainScene.GetPlacedBuildingsCountById("lumberjack.building")));
        Assert.True(MainScene.GetPlacedBuildingByCoords(house.SavedCoord, out var found) && found == house);

        void IsPlacing(BuildingObject building, PlacingObjectState state) => events.Add(state.ToString());
        void Added(BuildingObject building, PlacingType type) => events.Add("added");
        void Placed(BuildingObject building, PlacingType type) =>
            events.Add($"{type}, saved: {MainSceneDataController.Instance.savedMainSceneData.PlacedBuildingsSaveData.Count}");
    }

    [Fact]
    public void Only_buildings_with_a_row_in_the_balance_table_are_sold()
    {
        Game.Expect("\"bakery.building\" has no row");
        // The row is removed before the game starts again, so that the building data is set up
        // without it.
        Restart(before: static () => BalanceManager.Instance.BalanceReferencesData.TaskBuildingsData.Data.Remove("bakery.building"));
        Money.AddCoins(80);
        // Another building can still be bought, so one missing row doesn't block the whole store.
        Buy("lumberjack.building");
        Assert.NotNull(Builder.PlacingObject);
        var store = (BuildingStoreUI)Menu.GetWindowByID(WindowIDs.BUILDING_STORE_WINDOW_ID)!;
        // Buttons without building data are allowed and pass this check.
        Assert.DoesNotContain(store.BuyButtons, static b => b.BuildingData?.ID == "bakery.building");
        // Without a row, the building falls back to a price of 0 coins and takes no part in the
        // tutorial.
        Assert.Equal((0, CurrencyType.Coins, false),
            (BuildingDataOf("bakery.building").Price, BuildingDataOf("bakery.building").PriceCurrency, BuildingDataOf("bakery.building")
            .IsTutorialized));
    }
}
