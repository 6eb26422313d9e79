/*
 * Checks the cells of a grid: which content fits where, how painted tiles become cells, where
 * cells lie in the world and how areas unlock them. Contents are bit masks, so one cell can hold
 * several at once and loses only the given bits on removal. CreateRow builds a one-row grid
 * directly from numbers, while other tests go through GridBuilderForTilemap2D or a GridArea.
 * Describe turns cells into text that is compared as a whole.
 */
namespace Fernhallow.Tests;

public sealed class GridTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Writes x,y:content in the order given, so the expected texts also fix the order of the
    /// cells.
    /// </summary>
    private static string Describe(IEnumerable<GridTile> tiles) =>
        string.Join(' ', tiles.Select(static t => $"{t.Coord.x},{t.Coord.y}:{t.Content}"));

    /// <summary>Creates a grid with one row of cells. The last cell is locked.</summary>
    private GridController CreateRow(params int[] contents)
    {
        var tiles = contents.Select(
            static (content, x) => new GridTile(new Vector3Int(x, 0), default, default, content) { IsUnlocked = true }).ToArray();
        // Needs at least one content, as an empty row has no last cell.
        tiles[^1].IsUnlocked = false;
        // Content 2 needs a cell with 4 or 16, while content 8 asks for nothing and also fits on
        // an empty cell. Other contents have no rule.
        var grid = new GridController
        {
            BaseTilemap = tiles,
            PlacingRules = new PlaceableRules(new PlaceableContentRules(2, 2, 4 | 16), new PlaceableContentRules(8, 8, 0)),
        };
        _game.Spawn(new SceneObject("grid") { Components = { grid } });
        return grid;
    }

    [Fact]
    public void Content_fits_on_unlocked_cells_that_match_its_placing_rule()
    {
        var grid = CreateRow(4, 16, 1, 0, 4);
        Vector3Int At(int x) => new(x, 0);
        // Cells 0 and 1 match the mask 4 | 16, cells 2 and 3 have neither bit, and cell 4 has the
        // right content but is locked.
        Assert.Equal([true, true, false, false, false], Enumerable.Range(0, 5).Select(x => grid.CanPlaceContent(At(x), 2)));
        Assert.True(grid.CanPlaceContent(At(3), 8));
        // Two cells in a row are needed, and only the pair that starts at 0 fits; a start at 1
        // would include the unsuitable cell 2.
        Assert.Equal([At(0)], grid.GetAvailableCoordsForContent(new Vector2Int(2, 1), 2)!);
        // An empty list of cells has nothing that could fail.
        Assert.True(grid.CanPlaceContent([], 2));

        grid.PlaceContent([At(0), At(1)], 2);
        // Both suitable cells are taken now, and the result is null, not an empty list.
        Assert.Null(grid.GetAvailableCoordsForContent(new Vector2Int(1, 1), 2));
        // Cells filled in one call are connected, so the left one points to its right neighbour.
        Assert.Equal([PlaceableDirection.Right], grid.MyTilemap[At(0)].TileConnections);
        grid.RemoveContent([At(0), At(1)], 2);
        // Removal clears only the bit of content 2: the first cell went from 4 to 6 and is 4
        // again.
        Assert.Equal("0,0:4 1,0:16 2,0:1 3,0:0 4,0:4", Describe(grid.MyTilemap.Values));
        Assert.Empty(grid.MyTilemap[At(0)].TileConnections);

        _game.Expect("no placing rule for content 64");
        Assert.False(grid.CanPlaceContent(At(0), 64));
        // A coordinate outside the grid is logged and not thrown.
        _game.Expect("Cant place content at coord: (9, 0, 0)");
        grid.PlaceContent(At(9), 2);
    }

    [Fact]
    public void One_of_the_closest_cells_is_chosen_at_random()
    {
        // From the origin, (2,1) counts as no farther than (2,0), so both tie and either may be
        // returned. Sixty draws make it practically certain that both turn up.
        var chosen = Enumerable.Range(0, 60).Select(
            _ => GridController.GetClosestCoord(default, [new Vector3Int(5, 0), new Vector3Int(2, 1), new Vector3Int(2, 0)])).ToList();
        Assert.Equal(2, chosen.Distinct().Count());
        Assert.DoesNotContain(new Vector3Int(5, 0), chosen);
        Assert.Equal(new Vector3Int(1, 0),
            GridController.GetClosestCoord(default, [new Vector3Int(5, 0), new Vector3Int(1, 0), new Vector3Int(2, 0)]));
    }

    [Fact]
    public void Painted_tiles_become_cells_and_the_rules_add_content_beside_them()
    {
        // Tiles without a named content get 1, stone gets 64, and each cell with 1 adds 4 to the
        // cell at offset (0,1).
        var rules = new GridBuilderRules
        {
            DefaultContent = 1,
            ContentForNames = [new ContentForName("stone", 64)],
            ContentRelativeToOtherContents = [new ContentRelativeToBaseContent(1, 4, new Vector3Int(0, 1))],
        };
        GridTile[] Build(GridBuilderRules builderRules, params (int X, int Y, string Name)[] painted) =>
            new GridBuilderForTilemap2D
            {
                GridBuilderRules = builderRules,
                MyTilemap = painted.ToDictionary(static p => new Vector3Int(p.X, p.Y), static p => p.Name)
            }.BuildTiles();

        // The cell at 0,0 turns its neighbour 0,1 from 1 into 5. That one would add to 0,2, but
        // nothing is painted there and no cell is created. The result doesn't follow the order of
        // painting.
        Assert.Equal("0,0:1 0,1:5 1,1:64", Describe(Build(rules, (1, 1, "stone"), (0, 1, "grass"), (0, 0, "grass"))));

        // Unlike relative content, border rules create cells: one with 128 on each side of the
        // single painted tile, which itself stays 0 without a default content.
        var fenced = Build(
            new GridBuilderRules
            { ContentForBorders = [.. Enum.GetValues<PlaceableDirection>().Select(static d => new ContentForBorder(d, 128))] },
            (0, 0, "grass"));
        Assert.Equal("0,0:0 0,-1:128 -1,0:128 0,1:128 1,0:128", Describe(fenced));
        // The added border cells count as neighbours too.
        Assert.Equal(4, fenced[0].NeighborDirections.Count);
    }

    [Fact]
    public void Cells_are_positioned_relative_to_their_grid()
    {
        var painted = new GridBuilderForTilemap2D { MyTilemap = new Dictionary<Vector3Int, string> { [new Vector3Int(2, 1)] = "grass" } };
        var area = new GridArea { Id = "Isle", MyGridBuilder = painted };
        var grid = new GridController { GridAreas = [area] };
        _game.Spawn(new SceneObject("isle") { Position = new Vector2(20, 5), Components = { grid, area, painted } });
        var (coord, tile) = grid.MyTilemap.Single();
        Assert.Equal(new Vector2(20, 5) + IsoGrid.Center(2, 1), tile.CenterWorldPosition);
        // The conversion is static and sees only a world position, so the key of a cell has to
        // take the position of its grid into account and not just the painted 2,1.
        Assert.Equal(coord, GridController.GetWorldPositionToCoord(tile.CenterWorldPosition));
    }

    [Fact]
    public void Unlocking_an_area_unlocks_its_cells_and_raises_the_event_of_the_area_first()
    {
        var area = new GridArea
        {
            Id = "Hill",
            MyGridBuilder = new GridBuilderForTilemap2D
            {
                GridBuilderRules = new GridBuilderRules { DefaultContent = 1, ContentForNames = [new ContentForName("stone", 5)] },
                MyTilemap = new Dictionary<Vector3Int, string> { [default] = "grass", [new Vector3Int(1, 0)] = "stone" },
            },
        };
        _game.Spawn(new SceneObject("grid") { Components = { new GridController { GridAreas = [area] }, area } });
        var grid = area.MyGrid;
        // Save data that names no unlocking state leaves the area locked.
        area.Initialize(new GridArea_SaveData { Id = "Hill" });
        var events = new List<string>();
        area.OnUnlockedStateUpdate += _ => events.Add("own");
        GridArea.OnAreaUnlockedStateUpdate += _ => events.Add("all");
        Assert.DoesNotContain(grid.MyTilemap.Values, static t => t.IsUnlocked);
        area.SetUnlockingState(UnlockingState.UNLOCKED);
        // Repeating the same state raises no events, hence only two entries in the list.
        area.SetUnlockingState(UnlockingState.UNLOCKED);
        Assert.Equal(["own", "all"], events);
        Assert.All(grid.MyTilemap.Values, static t => Assert.True(t.IsUnlocked));
        grid.PlaceContent(default(Vector3Int), PlaceableContents.Visitor);
        Assert.Single(area.GetTilesWithContent(PlaceableContents.Ground));
    }
}
