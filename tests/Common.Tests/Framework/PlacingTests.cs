namespace Fernhallow.Tests;

public sealed class PlacingTests : IDisposable
{
    private sealed class TestVillage : PlaceableObjbects_SceneController
    {
        public List<PlaceableObject_SaveData> Saved { get; } = [];
        public bool Ready { get; private set; }

        public override void Init() => SpawnPlacedObjectsFromList(Saved, () => Ready = true);
    }

    private sealed class Ruin : PlaceableObject
    {
        public override void Init(PlaceableObject_SaveData saveData, PlacingObjectState initialState) =>
            throw new InvalidOperationException("The walls gave way.");
    }

    private readonly HeadlessGame _game = new();
    private readonly List<GridArea_SaveData> _areas = [];
    private TestVillage _village = null!;

    public PlacingTests()
    {
        GameSetup.RegisterContent();
        Scenes.Register("PlacingTests.Meadow"); // a restart must not begin with the scene of another test
        Scenes.SetStartScene("PlacingTests.Meadow");
        Resources.Register(new Template("Test/House", House));
        Resources.Register(new Template("Test/Ruin", () => new SceneObject("Ruin") { Components = { new Ruin() } }));
        Resources.Register(new Template("Test/Nothing", () => throw new InvalidOperationException("There is no such house.")));
        PlaceableObjectData Kind(string id, int x, int y, string template = "House") =>
            new() { ID = id, Size = new Vector2Int(x, y), BuildingPrefab = new TemplateReference("Test/" + template) };
        Resources.Register("AssetReferencesData", () =>
            new AssetReferencesData(
                [new CategoryAssetReferences("Test",
                    [Kind("small", 1, 1), Kind("wide", 2, 1), Kind("deep", 1, 2),
                        Kind("ruin", 1, 1, "Ruin"), Kind("nothing", 1, 1, "Nothing")])]));
        Begin([]);
    }

    private static SceneObject House()
    {
        var tile = new Template("Test/Tile", static () =>
        {
            var look = new SpriteRenderer();
            return new SceneObject("tile") { Components = { look, new GhostTile { _mainRenderer = look } } };
        });
        var ghosts = new GhostTilesController { ghostTilePrefab = tile, cellSize = new Vector2(0.577f, 0.503f), gridAngle = 30 };
        var walls = new SpriteRenderer();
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

    private void Begin(IEnumerable<PlaceableObject_SaveData> saved)
    {
        var map = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));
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
        _ = GridController.Instance;
        foreach (var (i, area) in areas.Index())
        {
            if (_areas.Count <= i)
                _areas.Add(
                    new GridArea_SaveData { Id = area.Id, UnlockingState = i == 0 ? UnlockingState.UNLOCKED : UnlockingState.LOCKED });
            area.Initialize(_areas[i]);
        }
        _village.Init();
        _game.Run(0.1f);
    }

    private PlaceableObject Hold(string id)
    {
        PlaceableObject? held = null;
        Builder.SpawnPlaceableObject((PlaceableObjectData)AssetReferencesManager.Instance.GetAssetReference(id)!,
            PlacingType.ByPlacingFirstTime, made => held = made);
        _game.Step();
        var cell = Builder.GetAvailableCoordsForContent(held!.CurrentSize, held.ContentMask)![0];
        Builder.SetCoordPosition(cell);
        Builder.SetPlacingState(PlacingObjectState.Confirming);
        return held;
    }

    private static string Map() =>
        string.Join(' ', GridController.Instance.MyTilemap.Values.Select(t => t.Content + (t.IsUnlocked ? "u" : "")));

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
        Assert.NotEqual(placed, Map());
        Builder.SetCoordPosition(Builder.GetAvailableCoordsForContent(wide.CurrentSize, wide.ContentMask)![^1]);
        Builder.CancelPlacing();
        Assert.Equal(placed, Map());
        Assert.False(Builder.IsBuildingMode);
        Builder.SetBuildingToMoving(true, wide);
        Builder.SetCoordPosition(Builder.GetAvailableCoordsForContent(wide.CurrentSize, wide.ContentMask)![^1]);
        Builder.ConfirmPlacing();
        Assert.NotEqual(placed, Map());

        GridController.Instance.GetGridAreaById("Area_01").SetUnlockingState(UnlockingState.UNLOCKED);
        GridController.Instance.GetGridAreaById("Area_03").SetUnlockingState(UnlockingState.UNLOCKED);
        var deep = Hold("deep");
        Builder.ConfirmPlacing();
        Builder.DespawnPlaceableObject(house);
        _game.Step();
        Assert.False(house.Alive());
        var before = Map();
        List<PlaceableObject_SaveData> saved = [wide.MySaveData, deep.MySaveData, .. Unbuildable()];

        _game.Restart();
        Begin(saved);
        Assert.True(_village.Ready);
        Assert.Equal(before, Map());
        Assert.Equal(6, _village.Saved.Count);
        Assert.Null(Builder.PlacingObject);
        Hold("small");
    }

    [Fact]
    public void The_footprint_shows_on_its_cells_while_a_house_is_held()
    {
        var deep = Hold("deep");
        deep.SetSelected(true);
        _game.Run(0.4f);
        Assert.InRange(deep.Owner.Get<SpriteRenderer>()!.Parameters![SpriteParameters.Wave], 0.3f, 0.6f); // light runs over the walls
        var ghosts = deep.GhostTilesController!;
        Assert.Equal(2, ghosts.ghostTiles.Count);
        Assert.All(ghosts.ghostTiles, tile => Assert.True(tile._mainRenderer.Enabled));
        foreach (var (tile, coord) in ghosts.ghostTiles.Zip(deep.CurrentCoords))
        {
            Assert.True(
                Vector2.Distance(
                    tile.Owner.Transform.WorldPosition, GridController.Instance.GetCoordToCenterWorldPosition(coord)) < 0.01f);
        }
        ghosts.SetSize(new Vector2Int(3, 1));
        ghosts.SetSize(new Vector2Int(2, 2));
        Assert.Equal(4, ghosts.ghostTiles.Count(static tile => tile.Owner.Active));

        Builder.ConfirmPlacing();
        Assert.Null(deep.Owner.Get<SpriteRenderer>()!.Parameters);
        Assert.All(ghosts.ghostTiles, tile => Assert.False(tile._mainRenderer.Enabled));
    }

    [Fact]
    public void A_moved_house_can_be_tapped_again_a_moment_later()
    {
        var house = Hold("small");
        Builder.ConfirmPlacing();
        Builder.SetBuildingToMoving(true, house);
        Builder.ConfirmPlacing();
        Assert.False(house.buildingCollider!.Enabled);
        _game.Run(0.4f);
        Assert.True(house.buildingCollider.Enabled);
    }

    /// <summary>Saved things that can't come back, each for another reason.</summary>
    private IEnumerable<PlaceableObject_SaveData> Unbuildable()
    {
        foreach (var reason in (string[])["forgotten", "(99, 0, 0)", "walls gave way", "no such house", "makes nothing"])
            _game.Expect(reason);
        yield return new PlaceableObject_SaveData { DataId = "forgotten" };
        yield return new PlaceableObject_SaveData { DataId = "small", Coord = new Vector3Int(99, 0) };
        yield return new PlaceableObject_SaveData { DataId = "ruin" };
        yield return new PlaceableObject_SaveData { DataId = "nothing" };
    }

    [Fact]
    public void Every_cell_is_found_again_from_its_corner_and_its_centre()
    {
        foreach (var tile in GridController.Instance.MyTilemap.Values)
        {
            Assert.Equal(tile.Coord, GridController.GetWorldPositionToCoord(tile.WorldPosition));
            Assert.Equal(tile.Coord, GridController.GetWorldPositionToCoord(tile.CenterWorldPosition));
            for (var angle = 0; angle < 360; angle += 45) // a walk ends a hair beside its goal
            {
                var (up, across) = MathF.SinCos(angle * MathF.PI / 180);
                Assert.Equal(tile.Coord, GridController.GetWorldPositionToCoord(tile.WorldPosition + new Vector2(across, up) * 0.01f));
            }
        }
    }

    [Fact]
    public void Every_plot_can_be_reached_and_every_size_finds_a_place_in_the_first_two_areas()
    {
        var grid = GridController.Instance;
        GridController.Instance.GetGridAreaById("Area_01").SetUnlockingState(UnlockingState.UNLOCKED);
        Assert.NotNull(grid.GetAvailableCoordsForContent(new Vector2Int(2, 1), PlaceableContents.Building));
        Assert.NotNull(grid.GetAvailableCoordsForContent(new Vector2Int(1, 2), PlaceableContents.Building));
        foreach (var tile in grid.MyTilemap.Values.Where(t => (t.Content & PlaceableContents.Plot) != 0
            && !grid.CanPlaceContent(t.Coord + new Vector3Int(-1, -1), PlaceableContents.Building)))
        {
            Assert.True(grid.MyTilemap.ContainsKey(tile.Coord + new Vector3Int(-1, -1)), $"The door of {tile.Coord} lies outside.");
        }
        Assert.True(grid.CanPlaceContent(new Vector3Int(3, 0), PlaceableContents.Building));
        Assert.True(grid.CanPlaceContent(new Vector3Int(0, 3), PlaceableContents.Building));
        Assert.True(grid.CanPlaceContent(new Vector3Int(2, -1), PlaceableContents.Visitor));
        Assert.True(grid.CanPlaceContent(new Vector3Int(2, 2), PlaceableContents.Visitor));
    }
}
