/*
 * Runs GridPathFinder on small maps written as text and on a 100 x 100 grid. A map becomes a grid
 * in which 1 can be walked on and 0 is blocked. The path is then judged by its ends, its steps and
 * its number of turns, not by one exact route, because several routes can be equally good.
 */
namespace Fernhallow.Tests;

public class PathTests
{
    [Theory]
    [InlineData("S..../...../....E", 1)] // an open field needs one turn only
    [InlineData("S#.../.#.#./...#E", 4)]
    [InlineData("S#E", -1)]
    [InlineData("S..#/...#/##.E", 2)]
    public void Paths_avoid_obstacles_with_as_few_turns_as_possible(string map, int turns)
    {
        var rows = map.Split('/');
        // The first index is the column and the second the row. The first row sets the width, so a
        // longer row below it would run out of the array.
        var grid = new ushort[rows[0].Length, rows.Length];
        var (start, end) = ((X: 0, Y: 0), (X: 0, Y: 0));
        for (var y = 0; y < rows.Length; y++)
        {
            for (var x = 0; x < rows[y].Length; x++)
            {
                grid[x, y] = (ushort)(rows[y][x] == '#' ? 0 : 1);
                if (rows[y][x] == 'S') start = (x, y);
                if (rows[y][x] == 'E') end = (x, y);
            }
        }
        var path = new GridPathFinder(grid).FindPath(start, end);
        if (turns < 0)
        {
            Assert.Empty(path);
            return;
        }
        Assert.Equal((start, end), (path[0], path[^1]));
        var steps = path.Zip(path.Skip(1), static (a, b) => (X: b.X - a.X, Y: b.Y - a.Y)).ToArray();
        Assert.All(steps, static s => Assert.Equal(1, Math.Abs(s.X) + Math.Abs(s.Y)));
        Assert.All(path, c => Assert.Equal(1, grid[c.X, c.Y]));
        // Compares neighbouring steps and counts the changes. In "S..#/...#/##.E" the steps are
        // right, right, down, down, right, which makes 2 turns.
        Assert.Equal(turns, steps.Zip(steps.Skip(1)).Count(static p => p.First != p.Second));
    }

    [Fact]
    public void A_search_returns_no_path_to_unreachable_cells_and_outside_of_the_map()
    {
        var field = new ushort[100, 100];
        // the last corner can't be reached
        for (var i = 0; i < field.Length; i++) field[i / 100, i % 100] = (ushort)(i / 100 == 98 || i % 100 == 98 ? 0 : 1);
        var finder = new GridPathFinder(field);
        Assert.Empty(finder.FindPath((0, 0), (99, 99)));
        // The columns are 0 to 99, so 100 is the first one outside.
        Assert.Empty(finder.FindPath((0, 0), (100, 0)));
        Assert.Equal([(5, 5)], finder.FindPath((5, 5), (5, 5)));
    }
}
