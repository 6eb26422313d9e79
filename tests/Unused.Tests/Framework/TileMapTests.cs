/*
 * Checks a tile map and the objects that stand on it. The map combines several contents in each
 * cell, and its rules decide which content fits on which cells. An object derives the cells it
 * covers from its origin, size and direction, and writes its content to the map when it is placed,
 * turned, moved or removed. The tests share a map of 4 × 4 cells and a bench of 2 × 1 cells, both
 * new for each test, and write cells as pairs of digits through Cells.
 */
namespace Fernhallow.Tests;

public sealed class TileMapTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    /// <summary>A map of 4 × 4 cells with water on (3, 3) and a floor in the lowest row.</summary>
    private readonly Tilemap2D _map = new()
    {
        baseTilemap =
        [
            .. from x in Enumerable.Range(0, 4)
               from y in Enumerable.Range(0, 4)
               select new Tile2D(new Vector2Int(x, y), (x, y) == (3, 3)
                   ? Tile2DContent.Water : y == 0 ? Tile2DContent.Floor : Tile2DContent.Empty),
        ],
        myTilemapRules = new Tilemap2DRules
        {
            rules =
            [
                new() { content = Tile2DContent.Building, collisionMask = Tile2DContent.CantPlaceFornitureOrCharacter },
                new() { content = Tile2DContent.Forniture, contentRequired = Tile2DContent.TileHasFences },
                new()
                {
                    content = Tile2DContent.Harvestable,
                    neededNeighbors = [new(Tile2D_Direction.Up | Tile2D_Direction.Left, Tile2DContent.Water)],
                },
                new() { content = Tile2DContent.Wall, collidingNeightbors = [new(Tile2D_Direction.Up, Tile2DContent.Empty)] },
                new()
                {
                    content = Tile2DContent.FenceUpHor,
                    connectionCollitions = [new(Tile2D_Direction.Right, Tile2D_Direction.Up, Tile2DContent.FenceUpVer)],
                },
            ],
        },
    };

    /// <summary>
    /// The size of 2 × 1 makes the direction visible in the covered cells: they lie along x or
    /// along y. Each pool for this bench has to use the same key as MyPoolKey.
    /// </summary>
    private readonly Tilemap2D_GO_Data _bench = new()
    { ID = "bench", tileContent = Tile2DContent.Building, GridSize = new Vector2Int(2, 1), MyPoolKey = "bench" };

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Removing_a_content_from_cells_does_not_affect_their_other_contents()
    {
        var updates = 0;
        _map.OnTilemapContentUpdate += () => updates++;
        // The corner is the tile at (1, 1), the only one checked for its connections. It has
        // neighbours to the right and above within the square.
        var (square, corner) = (Cells("11 21 12 22"), _map.baseTilemap.Single(t => t.CellPosition == new Vector2Int(1, 1)));
        _map.PlaceContent(Cells("11 21"), Tile2DContent.Floor);
        _map.PlaceContent(square, Tile2DContent.Forniture);
        // Connections are stored per content, so the same direction can occur twice: the floor
        // gives (1, 0), and the furniture gives (0, 1) and (1, 0). Removing the furniture must
        // only take its own two away.
        Assert.Equal([new(1, 0), new(0, 1), new(1, 0)], corner.TileConnections);
        // GetContent combines the flags of the cells: 18 = 2 + 16 stands for floor and furniture,
        // although only (1, 1) has the floor.
        Assert.Equal(18, (int)_map.GetContent(Cells("11 12")));
        // HasContent, on the other hand, needs the content in each cell, and (1, 2) and (2, 2)
        // have no floor.
        Assert.False(_map.HasContent(square, Tile2DContent.Floor));
        _map.RemoveContent(square, Tile2DContent.Forniture);
        Assert.Equal([new(1, 0)], corner.TileConnections);
        Assert.True(_map.HasContent(Cells("11 21"), Tile2DContent.Floor));
        // There is one event per call, not per cell: two for placing and one for removing.
        Assert.Equal(3, updates);
    }

    /// <summary>
    /// The cases check one kind of rule after the other: forbidden content, required content,
    /// needed neighbours, forbidden neighbours and crossing connections. In spite of its name,
    /// TileHasFences is met by the floor on (1, 0) and not by the fence on (1, 1). An empty text
    /// means no cells, and then nothing speaks against placing.
    /// </summary>
    [Theory]
    [InlineData(Tile2DContent.Building, "", true)]
    [InlineData(Tile2DContent.Building, "22 32", true)]
    [InlineData(Tile2DContent.Building, "32 33", false)] // (3, 3) is water
    [InlineData(Tile2DContent.Building, "32 42", false)] // (4, 2) is outside the map
    [InlineData(Tile2DContent.Forniture, "10", true)]
    [InlineData(Tile2DContent.Forniture, "10 11", false)] // (1, 1) has no floor
    [InlineData(Tile2DContent.Harvestable, "32", true)]
    [InlineData(Tile2DContent.Harvestable, "23", false)] // the water is on the right, but has to be above or on the left
    [InlineData(Tile2DContent.Wall, "13", true)]
    [InlineData(Tile2DContent.Wall, "12", false)] // walls have to be at the upper edge
    [InlineData(Tile2DContent.FenceUpHor, "11 21", false)] // the new fence would cross another one
    [InlineData(Tile2DContent.FenceUpHor, "01 11", true)]
    public void Rules_determine_where_a_content_can_be_placed(Tile2DContent content, string cells, bool expected)
    {
        // This vertical fence is the one to cross. In "11 21" the new fence leads right from (1,
        // 1), where the old one leads up; in "01 11" it leads right from (0, 1), which has no
        // fence above it.
        _map.PlaceContent(Cells("11 12"), Tile2DContent.FenceUpVer);
        Assert.Equal(expected, _map.CanPlaceContent(Cells(cells), content));
    }

    [Fact]
    public void A_tile_has_neighbours_where_the_painted_terrain_continues()
    {
        // Once terrain is painted, it decides what counts as a neighbour: (0, 1) and (2, 1) are
        // cells of the map, but have no terrain, so (1, 1) has no neighbour on the left or right.
        _map.myTerrainTilemap = Cells("10 11 12 14").ToDictionary(static c => new Vector3Int(c.x, c.y), static _ => "grass");
        var tile = _map.myTilemap[new Vector2Int(1, 1)];
        // The same holds for walls, which must not have an empty neighbour above. (1, 2) is
        // allowed, because the terrain ends there.
        Assert.Equal((true, false, true, false), (tile.HasUpNeighbor, tile.HasRightNeighbor, tile.HasDownNeighbor, tile.HasLeftNeighbor));
        // (1, 4) has terrain, although it is outside the map
        Assert.Equal((false, true, false), (CanPlaceWall("11"), CanPlaceWall("12"), CanPlaceWall("13")));

        bool CanPlaceWall(string cell) => _map.CanPlaceContent(Cells(cell), Tile2DContent.Wall);
    }

    [Fact]
    public void Directions_can_be_converted_to_vectors_and_back()
    {
        const Tile2D_Direction corner = Tile2D_Direction.Left | Tile2D_Direction.Up;
        // The list has a fixed order, up before left, whatever the order in which the flags were
        // combined.
        Assert.Equal([new(0, 1), new(-1, 0)], corner.ToList());
        // The vector (2, 0) is no single step and is ignored, and the repeated (-1, 0) changes
        // nothing.
        Assert.Equal(corner, ((Vector2Int[])[new(-1, 0), new(2, 0), new(0, 1), new(-1, 0)]).ToDirectionEnum());
    }

    [Fact]
    public void Cells_outside_the_map_are_skipped_and_logged()
    {
        // Each message belongs to one of the three calls below, in this order: placing, reading,
        // and checking a content for which the map has no rule.
        foreach (var error in (string[])["Cant place content at coord: (9, 0)", "Cant validate content at coord: (9, 0)", "no rule"])
            _game.Expect(error);
        _map.PlaceContent(Cells("90 11"), Tile2DContent.Water);
        Assert.Equal(Tile2DContent.Water, _map.GetContent(Cells("90 11")));
        Assert.False(_map.CanPlaceContent(Cells("11"), Tile2DContent.Floor));
    }

    [Fact]
    public void An_object_turns_to_the_next_direction_in_which_it_fits_if_there_is_one()
    {
        var bench = NewBench();
        // The direction is set before Place, because Place derives the covered cells from it:
        // FrontLeft lies along x, so (2, 1) and (3, 1) are taken.
        bench.MySaveData.Direction = Tilemap2D_GO_Direction.FrontLeft;
        bench.Place(new Vector2Int(2, 1), _map, DropObjectState.FirstTime);
        Assert.Equal(Cells("21 31"), bench.MyCoords);
        bench.TurnRight();
        Assert.Equal((Tilemap2D_GO_Direction.BackLeft, true),
            (bench.MySaveData.Direction, _map.HasContent(Cells("21 22"), Tile2DContent.Building)));
        // The cell that the bench no longer covers has to be cleared.
        Assert.Equal(Tile2DContent.Empty, _map.GetContent(Cells("31")));

        _map.PlaceContent(Cells("31"), Tile2DContent.Water);
        // BackRight would need (3, 1) again, so the bench goes on to FrontRight, which covers the
        // same cells as BackLeft.
        bench.TurnRight(); // skips the direction in which the water is
        Assert.Equal((Tilemap2D_GO_Direction.FrontRight, true),
            (bench.MySaveData.Direction, _map.HasContent(Cells("21 22"), Tile2DContent.Building)));
        _map.PlaceContent(Cells("22"), Tile2DContent.Water);
        // With water on (3, 1) and (2, 2), none of the other directions fits. The bench keeps its
        // direction and its cells, including the one where the water was added under it.
        bench.TurnRight();
        Assert.Equal((Tilemap2D_GO_Direction.FrontRight, true),
            (bench.MySaveData.Direction, _map.HasContent(Cells("21 22"), Tile2DContent.Building)));

        bench.MovePosition(new Vector2Int(0, 1), _map);
        // Moving away takes only the building from the old cells, so the water on (2, 2) remains.
        Assert.Equal(Tile2DContent.Water, _map.GetContent(Cells("21 22")));
        Assert.Equal(IsoGrid.Center(0, 1), bench.Owner.Transform.WorldPosition);
        bench.Remove();
        // Four turns make a full circle, so the direction is the same as before. A removed bench
        // must not write to the map while it turns.
        for (var i = 0; i < 4; i++) bench.TurnRight();
        Assert.Equal(Tilemap2D_GO_Direction.FrontRight, bench.MySaveData.Direction);
        Assert.Equal(Tile2DContent.Empty, _map.GetContent(Cells("01 02")));
    }

    [Fact]
    public void Saved_objects_are_spawned_from_their_pools()
    {
        // The template builds benches that are not spawned, because the pool and the controller
        // put them into the scene and initialize them.
        var pools = new PoolManager
        { m_PoolsPrefabs = [new PoolObject("bench", new Template("Bench", () => NewBench(spawn: false).Owner))] };
        var controller = new Tilemap2D_Gameobject_SceneController<Tilemap2D_Gameobject> { myTilemap2D = _map };
        _game.Spawn(new SceneObject("scene") { Components = { pools, controller } });
        var saved = new Tilemap2D_GO_SaveData
        {
            GameobjectData = _bench, OriginCoord = new Vector2Int(1, 2), Direction = Tilemap2D_GO_Direction.BackRight, ObjectTag = "winter",
            HasFinishedTimer = true,
        };
        var read = RecordJson.Read<Tilemap2D_GO_SaveData>(RecordJson.Write(saved))!;
        // The data of the object is assigned again after reading, as spawning takes the pool key
        // and the size from it.
        read.GameobjectData = _bench;
        // The origin (7, 7) is outside the map, so the test only passes if SetData replaces it.
        var copy = new Tilemap2D_GO_SaveData { GameobjectData = _bench, OriginCoord = new Vector2Int(7, 7) };
        copy.SetData(saved.ToDictionary());
        Assert.All(controller.SpawnTilemapGameobjectList([read, copy]), bench =>
        {
            // BackRight lies along x, so the origin (1, 2) leads to (1, 2) and (2, 2) for both
            // ways of saving.
            Assert.Equal(Cells("12 22"), bench.MyCoords);
            Assert.Equal(DropObjectState.BySaveData, bench.dropObjectState);
        });
        Assert.Equal(("winter", true), (read.ObjectTag, read.HasFinishedTimer));
        // An empty dictionary has to reset the direction and the origin to their defaults, not
        // keep the saved ones.
        copy.SetData(new Dictionary<string, object>());
        Assert.Equal((Tilemap2D_GO_Direction.FrontRight, new Vector2Int(0, 0)), (copy.Direction, copy.OriginCoord));
    }

    [Fact]
    public void An_object_highlights_its_cells_while_it_is_being_placed()
    {
        var colors = new Palette();
        // Four blocks cover both orientations of the bench. They share one palette, so a single
        // color shows the state of all of them.
        var blocks = Cells("00 10 01 11")
            .Select(c => new Tilemap2D_GO_OverlayBlock { Coord = new Vector2(c.x, c.y), targetMaterial = colors }).ToArray();
        var bench = new Bench { OverlayBlocks = blocks };
        _game.Spawn(new SceneObject("bench")
        {
            Components = { bench, new SortingController(), new SpriteRenderer() },
            Children = { blocks.Select(static b => new SceneObject("block") { Components = { b } }) },
        });
        // Dragging shows no blocks; they only appear while the bench is being positioned.
        bench.Initialize(new Tilemap2D_GO_SaveData(_bench), Tilemap2D_GO_State.Dragging);
        Assert.Equal("", Shown());
        bench.SetState(Tilemap2D_GO_State.Positioning);
        Assert.Equal("00 01", Shown()); // the bench faces right and covers the cells (0, 0) and (0, 1)
        bench.TurnRight();
        Assert.Equal("00 10", Shown());
        // The color for a free place is kept, since the test only asks that an invalid place looks
        // different.
        var free = colors[Tilemap2D_GO_OverlayBlock.PROPERTY_COLOR_LINES_01];
        bench.UpdateGameobjectValidOverlayBlocks(false);
        Assert.NotEqual(free, colors[Tilemap2D_GO_OverlayBlock.PROPERTY_COLOR_LINES_01]);
        bench.Place(new Vector2Int(1, 1), _map, DropObjectState.FirstTime);
        Assert.Equal("", Shown());

        // Blocks appear in the order of the array, which is why (0, 0) comes first and (1, 1)
        // would come last.
        string Shown() => string.Join(' ', blocks.Where(static b => b.Owner.Active).Select(static b => $"{b.Coord.X}{b.Coord.Y}"));
    }

    /// <summary>The smallest possible implementation of an object on the map.</summary>
    private sealed class Bench : Tilemap2D_Gameobject
    {
        public override Tile2DContent TileContent => MySaveData.GameobjectData!.tileContent;

        public override void Place(Vector2Int coord, Tilemap2D tilemap, DropObjectState state)
        {
            // The state is stored here, so that a test can see whether the bench was placed by
            // hand or from saved data.
            dropObjectState = state;
            base.Place(coord, tilemap, state);
        }

        public override void UpdateGameobjectSprite() { }

        public override void SetInventoryItem(Tilemap2D_InventoryItem item) { }

        public override void UpdateInventoryItem() { }

        public override void SelectByFinger(Finger finger) { }

        public override void FingerDown(Finger finger) { }

        public override void FingerOld(Finger finger) { }

        public override void HandleFingerSelect(Finger finger) { }

        protected override void HandleStateChange(Tilemap2D_GO_State newState) { }

        protected override void OnCompleteLoadingSpriteOperation(Sprite? sprite) { }
    }

    private Tilemap2D_Gameobject NewBench(bool spawn = true)
    {
        var bench = new Bench();
        // Adding the bench to the components gives it its Owner, which the pool template needs
        // even when the bench is neither spawned nor initialized here.
        var sceneObject = new SceneObject("bench") { Components = { bench, new SortingController() } };
        if (!spawn) return bench;
        _game.Spawn(sceneObject);
        bench.Initialize(new Tilemap2D_GO_SaveData { GameobjectData = _bench }, Tilemap2D_GO_State.None);
        return bench;
    }

    /// <summary>Converts a text to cells: "12 30" means (1, 2) and (3, 0).</summary>
    private static Vector2Int[] Cells(string text) =>
        [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static cell => new Vector2Int(cell[0] - '0', cell[1] - '0'))];
}
