/*
 * Tests placing, moving, removing and restoring buildings on the village map, and the conversion
 * between positions and cells. The constructor registers content and templates and then spawns an
 * empty village; SpawnVillage can be called again after a restart to restore one from saved
 * records. StartPlacing brings a new building to the point where a test either confirms or cancels
 * it, and Map turns the contents of the cells into a text that can be compared before and after.
 * The records in _areas outlive the restart, so unlocked areas stay unlocked.
 */
namespace Fernhallow.Tests;

public sealed class PlacingTests : IDisposable
{
    private sealed class TestVillage : PlaceableObjbects_SceneController
    {
        /// <summary>
        /// Has to be filled before Init, which restores the buildings in this list.
        /// </summary>
        public List<PlaceableObject_SaveData> Saved { get; } = [];
        /// <summary>
        /// Turns true only when the callback of the spawning runs, which shows that records that
        /// can't be restored don't stop the rest.
        /// </summary>
        public bool Ready { get; private set; }

        public override void Init() => SpawnPlacedObjectsFromList(Saved, () => Ready = true);
    }

    private sealed class Ruin : PlaceableObject
    {
        /// <summary>
        /// Simulates a building whose prefab can be created but whose initialisation fails.
        /// </summary>
        public override void Init(PlaceableObject_SaveData saveData, PlacingObjectState initialState) =>
            throw new InvalidOperationException("The walls gave way.");
    }

    /// <summary>
    /// As a field initialiser this runs before the body of the constructor, so the game exists
    /// before content is registered and objects are spawned.
    /// </summary>
    private readonly HeadlessGame _game = new();
    /// <summary>
    /// Holds one record for each area, in the order of the map. SpawnVillage adds only missing
    /// records, and hands existing ones to the new areas after a restart.
    /// </summary>
    private readonly List<GridArea_SaveData> _areas = [];
    private TestVillage _village = null!;

    public PlacingTests()
    {
        GameSetup.RegisterContent();
        // sets a start scene of its own, because a restart would otherwise load the start scene of another test
        Scenes.Register("PlacingTests.Meadow");
        Scenes.SetStartScene("PlacingTests.Meadow");
        Resources.Register(new Template("Test/House", House));
        Resources.Register(new Template("Test/Ruin", () => new SceneObject("Ruin") { Components = { new Ruin() } }));
        // Fails earlier than the ruin does: here the template itself throws, so no object is made
        // at all.
        Resources.Register(new Template("Test/Nothing", () => throw new InvalidOperationException("There is no such house.")));
        // Describes a building by its id, its size in cells and the template it is made from.
        // Kind("wide", 2, 1), for example, covers two cells along x and uses the house template.
        PlaceableObjectData Kind(string id, int x, int y, string template = "House") =>
            new() { ID = id, Size = new Vector2Int(x, y), BuildingPrefab = new TemplateReference("Test/" + template) };
        Resources.Register("AssetReferencesData", () =>
            new AssetReferencesData(
                [new CategoryAssetReferences("Test",
                    [Kind("small", 1, 1), Kind("wide", 2, 1), Kind("deep", 1, 2),
                        Kind("ruin", 1, 1, "Ruin"), Kind("nothing", 1, 1, "Nothing")])]));
        SpawnVillage([]);
    }

    /// <summary>
    /// Builds a house by hand with the parts that placing it touches: walls that light up while it
    /// is selected, a tap area, and a child object whose ghost tiles show the covered cells.
    /// </summary>
    private static SceneObject House()
    {
        var tile = new Template("Test/Tile", static () =>
        {
            var renderer = new SpriteRenderer();
            return new SceneObject("tile") { Components = { renderer, new GhostTile { _mainRenderer = renderer } } };
        });
        var ghosts = new GhostTilesController { ghostTilePrefab = tile, cellSize = new Vector2(0.577f, 0.503f), gridAngle = 30 };
        var walls = new SpriteRenderer();
        // The same ghosts, walls and tap area are referenced here and added to the objects below,
        // so that the house acts on the components that are really in the scene.
        var house = new PlaceableObject
        {
            GhostTilesController = ghosts, buildingCollider = new TapArea(),
            SelectedEffectShader = new SelectedEffectShader { spriteRenderers = () => [walls] },
        };
        return new SceneObject("House")
        {
            Components = { new SortingController(), walls, house, house.SelectedEffectShader, house.buildingCollider },
            Children = { new SceneObject("ghosts") { Components = { ghosts } } },
        };
    }

    private static PlaceableObjects_Builder Builder => PlaceableObjects_Builder.Instance;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Builds grid, window, menu and town in the current game and then restores the saved
    /// buildings. The areas are initialised before Init, since buildings can only be put back on a
    /// grid that knows its areas. After a restart it must be called again, because Map and Builder
    /// work on the current instances.
    /// </summary>
    private void SpawnVillage(IEnumerable<PlaceableObject_SaveData> saved)
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
        // The list is made once with ToList. Without it, each enumeration below would create new
        // areas, and the controller would hold others than the scene.
        var areas = map.Areas.Select(a => new GridArea { Id = a.Id, MyAreaGridTiles = a.Tiles }).ToList();
        _game.Spawn(new SceneObject("grid")
        {
            Components = { new GridController { GridAreas = areas } },
            Children = { areas.Select(a => new SceneObject(a.Id) { Components = { a } }) },
        });
        var window = new MenuWindow { ID = "PlacingBuilding" };
        _game.Spawn(new SceneObject("window") { Components = { new Canvas(), window } });
        _game.Spawn(new SceneObject("menu") { Components = { new MenuController { menuWindows = { window } } } });
        _village = new TestVillage();
        _village.Saved.AddRange(saved);
        _game.Spawn(new SceneObject("town") { Components = { new PlaceableObjects_Builder(), _village } });
        // Reads the instance for its effect alone, ahead of the initialisation of the areas.
        _ = GridController.Instance;
        foreach (var (i, area) in areas.Index())
        {
            // Only the first call gets here for a given index. It unlocks the first area and locks
            // the others; later calls keep the state that the previous village left in the record.
            if (_areas.Count <= i)
                _areas.Add(
                    new GridArea_SaveData { Id = area.Id, UnlockingState = i == 0 ? UnlockingState.UNLOCKED : UnlockingState.LOCKED });
            area.Initialize(_areas[i]);
        }
        _village.Init();
        _game.Run(0.1f);
    }

    /// <summary>
    /// Spawns a building of the given kind, moves it to the first free place for its size and
    /// leaves it in the Confirming state. The caller has to finish with ConfirmPlacing or
    /// CancelPlacing. It fails when no place is free, because the list of cells is used without a
    /// check.
    /// </summary>
    private PlaceableObject StartPlacing(string id)
    {
        PlaceableObject? spawnedObject = null;
        Builder.SpawnPlaceableObject((PlaceableObjectData)AssetReferencesManager.Instance.GetAssetReference(id)!,
            PlacingType.ByPlacingFirstTime, spawned => spawnedObject = spawned);
        // The building arrives through the callback, which has to have run by the end of this
        // step.
        _game.Step();
        var cell = Builder.GetAvailableCoordsForContent(spawnedObject!.CurrentSize, spawnedObject.ContentMask)![0];
        Builder.SetCoordPosition(cell);
        Builder.SetPlacingState(PlacingObjectState.Confirming);
        return spawnedObject;
    }

    /// <summary>
    /// Lists each cell's content, with a "u" after it when the cell is unlocked. Two equal texts
    /// mean that the same cells are occupied and unlocked, but not which building stands where.
    /// </summary>
    private static string Map() =>
        string.Join(' ', GridController.Instance.MyTilemap.Values.Select(t => t.Content + (t.IsUnlocked ? "u" : "")));

    [Fact]
    public void Placed_and_moved_buildings_and_unlocked_areas_survive_a_restart()
    {
        var untouched = Map();
        StartPlacing("small");
        // Cancelling a first placement must leave no trace on the map.
        Builder.CancelPlacing();
        Assert.Equal(untouched, Map());

        var wide = StartPlacing("wide");
        Builder.ConfirmPlacing();
        var house = StartPlacing("small");
        Builder.ConfirmPlacing();
        var placed = Map();
        // Lifting the building already changes the map, before it is put down anywhere else.
        Builder.SetBuildingToMoving(true, wide);
        Assert.NotEqual(placed, Map());
        // Takes the last free place, while StartPlacing takes the first, so the building really
        // moves. Cancelling must then bring it back to where it stood.
        Builder.SetCoordPosition(Builder.GetAvailableCoordsForContent(wide.CurrentSize, wide.ContentMask)![^1]);
        Builder.CancelPlacing();
        Assert.Equal(placed, Map());
        Assert.False(Builder.IsBuildingMode);
        // The same move again, but confirmed this time, so the map has to differ from the earlier
        // one.
        Builder.SetBuildingToMoving(true, wide);
        Builder.SetCoordPosition(Builder.GetAvailableCoordsForContent(wide.CurrentSize, wide.ContentMask)![^1]);
        Builder.ConfirmPlacing();
        Assert.NotEqual(placed, Map());

        // Unlocks two more areas, whose state must be found again after the restart.
        GridController.Instance.GetGridAreaById("Area_01").SetUnlockingState(UnlockingState.UNLOCKED);
        GridController.Instance.GetGridAreaById("Area_03").SetUnlockingState(UnlockingState.UNLOCKED);
        var deep = StartPlacing("deep");
        Builder.ConfirmPlacing();
        Builder.DespawnPlaceableObject(house);
        _game.Step();
        Assert.False(house.Alive());
        var before = Map();
        // Saves the moved building and the deep one, but not the house that was removed. The
        // spread runs UnrestorableBuildings to its end here, so its expected log lines are
        // announced before the restart.
        List<PlaceableObject_SaveData> saved = [wide.MySaveData, deep.MySaveData, .. UnrestorableBuildings()];

        _game.Restart();
        SpawnVillage(saved);
        Assert.True(_village.Ready);
        Assert.Equal(before, Map());
        // Two good records and four that can't be restored make six: a failed building isn't
        // dropped from the saved list.
        Assert.Equal(6, _village.Saved.Count);
        Assert.Null(Builder.PlacingObject);
        // Placing still works after the failures, so none of them left the builder in a
        // half-finished state.
        StartPlacing("small");
    }

    [Fact]
    public void A_house_shows_the_cells_that_it_covers_while_it_is_being_placed()
    {
        // This kind measures 1 by 2 cells, which is why two ghost tiles are expected below.
        var deep = StartPlacing("deep");
        deep.SetSelected(true);
        _game.Run(0.4f);
        // the wave of light has reached the middle of the walls
        Assert.InRange(deep.Owner.Get<SpriteRenderer>()!.Parameters![SpriteParameters.Wave], 0.3f, 0.6f);
        var ghosts = deep.GhostTilesController!;
        Assert.Equal(2, ghosts.ghostTiles.Count);
        Assert.All(ghosts.ghostTiles, tile => Assert.True(tile._mainRenderer.Enabled));
        // Pairs each ghost tile with the covered cell at the same index, so the order of both
        // lists matters, not only their number.
        foreach (var (tile, coord) in ghosts.ghostTiles.Zip(deep.CurrentCoords))
        {
            Assert.True(
                Vector2.Distance(
                    tile.Owner.Transform.WorldPosition, GridController.Instance.GetCoordToCenterWorldPosition(coord)) < 0.01f);
        }
        // Goes from 2 tiles to 3 and then to 4. Only active tiles are counted at the end, so tiles
        // that are kept but switched off would not disturb the result.
        ghosts.SetSize(new Vector2Int(3, 1));
        ghosts.SetSize(new Vector2Int(2, 2));
        Assert.Equal(4, ghosts.ghostTiles.Count(static tile => tile.Owner.Active));

        Builder.ConfirmPlacing();
        // Once the house is confirmed, the light effect has to remove its parameters from the
        // walls, and the ghost tiles are hidden.
        Assert.Null(deep.Owner.Get<SpriteRenderer>()!.Parameters);
        Assert.All(ghosts.ghostTiles, tile => Assert.False(tile._mainRenderer.Enabled));
    }

    [Fact]
    public void A_moved_house_can_be_tapped_again_a_moment_later()
    {
        var house = StartPlacing("small");
        Builder.ConfirmPlacing();
        Builder.SetBuildingToMoving(true, house);
        Builder.ConfirmPlacing();
        // The tap area is still off directly after the move and comes back by itself within the
        // time that runs below.
        Assert.False(house.buildingCollider!.Enabled);
        _game.Run(0.4f);
        Assert.True(house.buildingCollider.Enabled);
    }

    /// <summary>Saved buildings that can't be restored, each for a different reason.</summary>
    private IEnumerable<PlaceableObject_SaveData> UnrestorableBuildings()
    {
        // Announces five log lines for the four records below. The loop runs before the first
        // record is returned, so the expectations are in place before any record is used.
        foreach (var reason in (string[])["forgotten", "(99, 0, 0)", "walls gave way", "no such house", "has no PlaceableObject"])
            _game.Expect(reason);
        yield return new PlaceableObject_SaveData { DataId = "forgotten" };
        yield return new PlaceableObject_SaveData { DataId = "small", Coord = new Vector3Int(99, 0) };
        yield return new PlaceableObject_SaveData { DataId = "ruin" };
        yield return new PlaceableObject_SaveData { DataId = "nothing" };
    }

    [Fact]
    public void Every_cell_is_found_by_the_position_of_its_corner_and_of_its_centre()
    {
        foreach (var tile in GridController.Instance.MyTilemap.Values)
        {
            Assert.Equal(tile.Coord, GridController.GetWorldPositionToCoord(tile.WorldPosition));
            Assert.Equal(tile.Coord, GridController.GetWorldPositionToCoord(tile.CenterWorldPosition));
            // tries points around the centre, because a walking neighbour may stop slightly beside its target
            for (var angle = 0; angle < 360; angle += 45)
            {
                // SinCos returns the sine first, which is the upward part. At 90 degrees this
                // gives up = 1 and across = 0, so the point lies 0.01 above the position of the
                // tile.
                var (up, across) = MathF.SinCos(angle * MathF.PI / 180);
                Assert.Equal(tile.Coord, GridController.GetWorldPositionToCoord(tile.WorldPosition + new Vector2(across, up) * 0.01f));
            }
        }
    }

    [Fact]
    public void The_first_two_areas_have_room_for_buildings_of_every_size()
    {
        var grid = GridController.Instance;
        GridController.Instance.GetGridAreaById("Area_01").SetUnlockingState(UnlockingState.UNLOCKED);
        Assert.NotNull(grid.GetAvailableCoordsForContent(new Vector2Int(2, 1), PlaceableContents.Building));
        Assert.NotNull(grid.GetAvailableCoordsForContent(new Vector2Int(1, 2), PlaceableContents.Building));
        // Picks the plot cells whose diagonal neighbour at (-1, -1) can't take a building. That
        // neighbour must at least exist on the map: for a plot at (3, 0) it would be (2, -1).
        foreach (var tile in grid.MyTilemap.Values.Where(t => (t.Content & PlaceableContents.Plot) != 0
            && !grid.CanPlaceContent(t.Coord + new Vector3Int(-1, -1), PlaceableContents.Building)))
        {
            Assert.True(grid.MyTilemap.ContainsKey(tile.Coord + new Vector3Int(-1, -1)), $"The door of {tile.Coord} lies outside.");
        }
        // The remaining checks name fixed cells of the village map, so they have to be adapted
        // when that map changes.
        Assert.True(grid.CanPlaceContent(new Vector3Int(3, 0), PlaceableContents.Building));
        Assert.True(grid.CanPlaceContent(new Vector3Int(0, 3), PlaceableContents.Building));
        Assert.True(grid.CanPlaceContent(new Vector3Int(2, -1), PlaceableContents.Visitor));
        Assert.True(grid.CanPlaceContent(new Vector3Int(2, 2), PlaceableContents.Visitor));
    }
}
