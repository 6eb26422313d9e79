/*
 * Adds a farm, a mine, a store and a jar of coins through table lines alone, and then uses them in
 * a running village. The lines have to be in place before the village is built and must be removed
 * after it is disposed, which the field initializer and Dispose take care of. Further tests change
 * the default buildings with BeginWith and check how an existing save takes them up.
 */
namespace Fernhallow.Tests;

/// <summary>Tests that a new farm, mine, store or hidden reward only needs new lines in the tables.</summary>
public sealed class AddedLinesTests : VillageGame
{
    /// <summary>
    /// Each entry names its table before the colon and gives the new line after it. A special
    /// building needs a line in both buildings and special-buildings, and the tests below expect
    /// the numbers given here.
    /// </summary>
    private static readonly string[] _lines =
    [
        "buildings: turnips.farm,Special,SpecialBuilding,building-harvest-farm,2,1,,,,1,,Request,,,,,",
        "special-buildings: turnips.farm,300,1,Coins,20,150,Coins,FALSE",
        "buildings: amber.mine,Special,SpecialBuilding,building-gem-mine,1,1,,,,1,,Request,,,,,",
        "special-buildings: amber.mine,900,1,Coins,240,2,Gems,FALSE",
        "buildings: baths,Essential,EssentialBuilding,building-style-store,1,1,,,,1,,UI,DailyTasks,,,,",
        "special-buildings: baths,0,1,Coins,0,0,Coins,FALSE",
        "essential-buildings: baths,60,0,0,Coins",
        "area-finds: Area_01,daily-jar,70",
    ];

    /// <summary>
    /// A field initializer runs before the constructor of the base class, so the tables already
    /// contain the lines when VillageGame starts.
    /// </summary>
    private readonly AddedLines _added = new(_lines);

    public AddedLinesTests() => Game.Allow("There is no text"); // the added buildings have no names in the texts

    public override void Dispose()
    {
        try
        {
            base.Dispose();
        }
        finally
        {
            _added.Dispose(); // otherwise all later tests would use these lines
            GameSetup.Register();
        }
    }

    [Fact]
    public void The_waiting_times_of_an_added_farm_and_mine_grow_with_each_harvest_and_are_saved()
    {
        PlaceBuilding("turnips.farm");
        PlaceBuilding("amber.mine");
        var (farm, mine) = (Scenes.Find<SpecialBuildingHarvestable>()!, Scenes.Find<SpecialBuildingGemClaim>()!);
        Game.Run(1);
        var (first, gems) = (farm.GetNextTimer(), Money.Gems);
        for (var claim = 0; claim < 5; claim++)
        {
            // Moves the clock instead of playing through the wait, and RunUntil then gives both
            // buildings time to notice that they are ready.
            Game.Clock.Advance(TimeSpan.FromHours(5));
            Game.RunUntil(() => farm.CurrentState == HarvBuildingState.ReadyToClaim && mine.CurrentState == HarvBuildingState.ReadyToClaim);
            farm.BuildingObject.OnSelected();
            mine.BuildingObject.OnSelected();
            Game.Run(5);
        }
        // The table gives 150 coins per harvest and 2 gems per claim, so five rounds bring 750
        // coins and 10 gems. Gems are counted from the balance at the start.
        Assert.Equal((5 * 150, 5 * 2), (Money.Coins, Money.Gems - gems));
        Restart();
        // The farm's first timer is 1 and later grows to the 20 of its table line, and the mine
        // reaches its 240. Both are read after the restart, so the progress must come from the
        // save.
        Assert.Equal((1, 20, 240),
            (first, Scenes.Find<SpecialBuildingHarvestable>()!.GetNextTimer(), Scenes.Find<SpecialBuildingGemClaim>()!.GetNextTimer()));
    }

    [Fact]
    public void An_added_store_sparkles_until_the_player_has_opened_it()
    {
        PlaceBuilding("baths");
        Assert.True(Sparkles());
        Building("baths").OnSelected();
        Game.Run(0.5f);
        Assert.Equal((true, false), (Menu.IsWindowShowing("DailyTasks"), Sparkles()));
        Restart();
        Assert.False(Sparkles());

        static bool Sparkles() => Building("baths").Owner.Part("Never visited").Active;
    }

    [Fact]
    public void Coins_added_to_an_area_can_be_found_once()
    {
        GridAreas_StateController.Instance.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(5);
        var expectedHint = Localization.Get("Hint_Area_01"); // this text exists, as a content check requires it
        Assert.Equal(expectedHint, Hint());
        Game.Run(10);
        Restart();
        Game.Run(5);
        Assert.NotEqual(expectedHint, Hint()); // the hint was read before the restart
        Scenes.Find<HiddenReward>()!.OnTapped(new Pointer());
        Assert.Equal(70, Money.Coins);
        Restart();
        // The coins are still there and the reward is gone, so it can't be collected a second
        // time.
        Assert.Equal((70, null), (Money.Coins, Scenes.Find<HiddenReward>()));

        static string Hint() => Scenes.The<PassingHint>()!.Board.textDialogue.Text;
    }

    [Fact]
    public void A_default_building_stays_where_the_player_has_moved_it()
    {
        Game.Expect("bench.rest was lost"); // the old save has no bench, which the game reports because the bench is a default building now
        BeginWith("bench.rest");
        Builder.SetBuildingToMoving(true, Building("bench.rest"));
        Game.Run(0.5f);
        Builder.SetCoordPosition(new Vector3Int(0, 3));
        Confirm();
        Restart();
        // The default place is (3, 0). Finding the bench at (0, 3) shows that the saved move wins
        // over the default.
        Assert.Equal(new Vector3Int(0, 3), Building("bench.rest").SavedCoord);
        // The tree and one bench: the default entry must not add a second bench beside the moved
        // one.
        Assert.Equal(2, MainScene.PlacedBuildings.Count);
    }

    [Fact]
    public void A_new_default_building_waits_in_a_full_village_until_there_is_room_for_the_building()
    {
        // Fills the village with benches until no free place is left for another one.
        var bench = BuildingDataOf("bench.rest");
        while (Builder.GetAvailableCoordsForContent(bench.Size, bench.ContentMask) is { Length: > 0 }) PlaceBuilding(bench.ID);
        Game.Expect("pool.rest was lost");
        BeginWith("pool.rest");
        Assert.False(MainScene.GetPlacedBuildingById("pool.rest", out _));
        GridAreas_StateController.Instance.UnlockArea("Area_01", showTransition: false, null);
        Game.Run(5);
        // A bench already stands on the default place of the pool, so the game reports this and
        // has to find another place in the new area.
        Game.Expect("pool.rest can't stand on (3, 0, 0)");
        Restart();
        Restart();
        Assert.True(MainScene.GetPlacedBuildingById("pool.rest", out _));
    }

    /// <summary>
    /// Restarts the existing village with other default buildings. The tree has no Coord and so
    /// gets the default value, while the given building is meant for (3, 0).
    /// </summary>
    private void BeginWith(string building) => Restart(before: () => Resources.Register(GameDefaultData.FILE_NAME, () => new GameDefaultData
    {
        DefaultPlacedBuildings = [new() { DataId = "vado.tree" }, new() { DataId = building, Coord = new Vector3Int(3, 0) }],
    }));
}
