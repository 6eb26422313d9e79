/*
 * Tests placing, moving and removing buildings on the real village map, with three simple kinds of
 * building that differ only in size. Begin sets up the scene with grid, window, menu, builder and
 * town, and loads the saved buildings. Hold brings a new building to the point where the player
 * would confirm, and the test then confirms or cancels. Map turns the whole grid into text, so two
 * states can be compared at once, even across a restart.
 */
using Fernhallow.Core;
using Fernhallow.Framework;
using Fernhallow.Kit;

namespace Fernhallow.Game.Tests;

public sealed class PlacingTests : IDisposable
{
    private sealed class Town : PlaceableObjbects_SceneController
    {
        public List<PlaceableObject_SaveData> Saved { get; } = [];
        public bool Ready { get; private set; }

        /// <summary>
        /// Ready turns true only through the callback, so it shows that loading came to its end.
        /// </summary>
        public override void Init() => SpawnPlacedObjectsFromList(Saved, () => Ready = true);
    }

    private readonly HeadlessGame _game = new();
    /// <summary>
    /// Outlives a restart of the game: a second Begin gives the same objects to the new areas,
    /// which is how opened areas stay open.
    /// </summary>
    private readonly List<GridArea_SaveData> _areas = [];
    private Town _town = null!;

    public PlacingTests()
    {
        GameContent.Register();
        Resources.Register(new Template("Test/House", () => new SceneObject("House") { Components = { new SortingController(), new PlaceableObject() } }));
        PlaceableObjectData Kind(string id, int x, int y) => new() { ID = id, Size = new Vector2Int(x, y), BuildingPrefab = new TemplateReference("Test/House") };
        Resources.Register("AssetReferencesData", () => new AssetReferencesData([new CategoryAssetReferences("Test", [Kind("small", 1, 1), Kind("wide", 2, 1), Kind("deep", 1, 2)])]));
        Begin([]);
    }

    private static PlaceableObjects_Builder Builder => PlaceableObjects_Builder.Instance;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Builds everything anew and must run again after StartAnew. The areas get their state before
    /// the town loads, since saved buildings may stand in any opened area.
    /// </summary>
    private void Begin(IEnumerable<PlaceableObject_SaveData> saved)
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        var areas = map.Areas.Select(a => new GridArea { Id = a.Id, MyAreaGridTiles = a.Tiles }).ToList();
        _game.Spawn(new SceneObject("grid") { Components = { new GridController { GridAreas = areas } }, Children = { areas.Select(a => new SceneObject(a.Id) { Components = { a } }) } });
        var window = new MenuWindow { ID = "PlacingBuilding" };
        _game.Spawn(new SceneObject("window") { Components = { new Canvas(), window } });
        _game.Spawn(new SceneObject("menu") { Components = { new MenuController { menuWindows = { window } } } });
        _town = new Town();
        _town.Saved.AddRange(saved);
        _game.Spawn(new SceneObject("town") { Components = { new PlaceableObjects_Builder(), _town } });
        _ = GridController.Instance;
        foreach (var (i, area) in areas.Index())
        {
            // Adds entries only in the first run, with the first area open and all others locked.
            // Later runs keep what the test has changed.
            if (_areas.Count <= i) _areas.Add(new GridArea_SaveData { Id = area.Id, UnlockingState = i == 0 ? UnlockingState.UNLOCKED : UnlockingState.LOCKED });
            area.Initialize(_areas[i]);
        }
        _town.Init();
        _game.Run(0.1f);
    }

    /// <summary>
    /// Returns a building that is not placed yet: the caller has to finish with ConfirmPlacing or
    /// CancelPlacing. The object arrives through the callback, and one step must pass before its
    /// size and content are used.
    /// </summary>
    private PlaceableObject Hold(string id)
    {
        PlaceableObject? held = null;
        Builder.SpawnPlaceableObject((PlaceableObjectData)AssetReferencesManager.Instance.GetAssetReference(id)!, PlacingType.ByPlacingFirstTime, made => held = made);
        _game.Step();
        // The first cell that fits, which throws if there is none.
        var cell = Builder.GetAvailableCoordsForContent(held!.CurrentSize, held.ContentMask)![0];
        Builder.SetCoordPosition(cell);
        Builder.SetPlacingState(PlacingObjectState.Confirming);
        return held;
    }

    /// <summary>
    /// Writes the content of each cell, with a "u" if it is unlocked, in the order of the tilemap.
    /// Coordinates are left out, so two texts compare well only if both grids were built in the
    /// same order.
    /// </summary>
    private static string Map() => string.Join(' ', GridController.Instance.MyTilemap.Values.Select(t => t.Content + (t.IsUnlocked ? "u" : "")));

    [Fact]
    public void What_was_built_moved_and_opened_is_the_same_after_a_restart()
    {
        var untouched = Map();
        Hold("small");
        Builder.CancelPlacing();
        Assert.Equal(untouched, Map());

        var wide = Hold("wide");
        Builder.ConfirmPlacing();
        var house = Hold("small");
        Builder.ConfirmPlacing();
        var placed = Map();
        Builder.SetBuildingToMoving(true, wide);
        // A building that is being moved gives its cells free at once, and cancelling must take
        // exactly the same ones again.
        Assert.NotEqual(placed, Map());
        // Takes the last cell that fits, while Hold takes the first, so the building really
        // changes its place.
        Builder.SetCoordPosition(Builder.GetAvailableCoordsForContent(wide.CurrentSize, wide.ContentMask)![^1]);
        Builder.CancelPlacing();
        Assert.Equal(placed, Map());
        Assert.False(Builder.IsBuildingMode);
        Builder.SetBuildingToMoving(true, wide);
        Builder.SetCoordPosition(Builder.GetAvailableCoordsForContent(wide.CurrentSize, wide.ContentMask)![^1]);
        Builder.ConfirmPlacing();
        Assert.NotEqual(placed, Map());

        GridController.Instance.GetGridAreaById("Area_02").SetUnlockingState(UnlockingState.UNLOCKED);
        GridController.Instance.GetGridAreaById("Area_03").SetUnlockingState(UnlockingState.UNLOCKED);
        var deep = Hold("deep");
        Builder.ConfirmPlacing();
        Builder.DespawnPlaceableObject(house);
        // The removed building is gone only after a step.
        _game.Step();
        Assert.False(house.Alive());
        var before = Map();
        // Two real buildings and two entries that can't be placed: an unknown id and a cell far
        // outside the map.
        List<PlaceableObject_SaveData> saved = [wide.MySaveData, deep.MySaveData, new PlaceableObject_SaveData { DataId = "forgotten" }, new PlaceableObject_SaveData { DataId = "small", Coord = new Vector3Int(99, 0) }];

        _game.StartAnew();
        // Both messages come up while Begin loads the list, so they must be expected before it.
        _game.Expect("forgotten");
        _game.Expect("(99, 0, 0)");
        Begin(saved);
        Assert.True(_town.Ready);
        Assert.Equal(before, Map());
        // Entries that could not be placed stay in the saved list and are not dropped.
        Assert.Equal(4, _town.Saved.Count);
    }

    [Fact]
    public void Every_cell_is_found_again_from_its_corner_and_its_centre()
    {
        // Guards against rounding at the edge of a cell, where a corner could fall to its
        // neighbour.
        foreach (var tile in GridController.Instance.MyTilemap.Values)
        {
            Assert.Equal(tile.Coord, GridController.GetWorldPositionToCoord(tile.WorldPosition));
            Assert.Equal(tile.Coord, GridController.GetWorldPositionToCoord(tile.CenterWorldPosition));
        }
    }

    [Fact]
    public void Every_plot_can_be_reached_and_every_size_finds_a_place_in_the_first_two_areas()
    {
        var grid = GridController.Instance;
        GridController.Instance.GetGridAreaById("Area_02").SetUnlockingState(UnlockingState.UNLOCKED);
        Assert.NotNull(grid.GetAvailableCoordsForContent(new Vector2Int(2, 1), PlaceableContents.Building));
        Assert.NotNull(grid.GetAvailableCoordsForContent(new Vector2Int(1, 2), PlaceableContents.Building));
        // Takes the plots whose diagonal front cell can't hold a building, and checks that this
        // cell at least exists on the map.
        foreach (var tile in grid.MyTilemap.Values.Where(t => (t.Content & PlaceableContents.Plot) != 0 && !grid.CanPlaceContent(t.Coord + new Vector3Int(-1, -1), PlaceableContents.Building)))
        {
            Assert.True(grid.MyTilemap.ContainsKey(tile.Coord + new Vector3Int(-1, -1)), $"The door of {tile.Coord} lies outside.");
        }
        // These two plots are the ones VillageRules keeps free for the tutorial.
        Assert.True(grid.CanPlaceContent(new Vector3Int(3, 0), PlaceableContents.Building));
        Assert.True(grid.CanPlaceContent(new Vector3Int(0, 3), PlaceableContents.Building));
        // Neighbours start their way on this cell in VillageRules, so a visitor must be able to
        // stand there.
        Assert.True(grid.CanPlaceContent(new Vector3Int(2, -1), PlaceableContents.Visitor));
        Assert.True(grid.CanPlaceContent(new Vector3Int(2, 2), PlaceableContents.Visitor));
    }
}
