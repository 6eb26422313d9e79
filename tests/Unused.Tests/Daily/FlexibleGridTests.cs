/*
 * Checks how the daily reward grid chooses its rows and columns and places its cells. Seven
 * children are laid out in one step within a rectangle of 700 by 300, and the last child shows
 * whether the whole arrangement is right.
 */
namespace Fernhallow.Tests;

public sealed class FlexibleGridTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Seven days need a square of 3 by 3, two rows need four columns, and two columns need four
    /// rows.
    /// </summary>
    [Theory]
    [InlineData(FlexibleGridDailyReward.FitType.Uniform, 3, 3)]
    [InlineData(FlexibleGridDailyReward.FitType.FixedRows, 2, 4)]
    [InlineData(FlexibleGridDailyReward.FitType.FixedColumns, 4, 2)]
    public void A_grid_arranges_seven_days_in_rows_and_columns(FlexibleGridDailyReward.FitType fit, int rows, int columns)
    {
        var days = Enumerable.Range(0, 7).Select(static i => new SceneObject("day " + i) { Rect = RectLayout.Center(10, 10) }).ToArray();
        var grid = new FlexibleGridDailyReward
        {
            fitType = fit, rows = 2, columns = 2, fitX = true, cellSize = new Vector2(1, 50), spacing = new Vector2(10, 20),
            Padding = new Margins(30, 5, 10, 0),
        };
        _game.Spawn(new SceneObject("Canvas")
        {
            Components = { new Canvas() },
            Children = { new SceneObject("Week") { Rect = RectLayout.Center(700, 300), Components = { grid }, Children = { days } } },
        });
        _game.Step();
        Assert.Equal((rows, columns), (grid.rows, grid.columns));
        // With fitX the cell width of 1 is replaced by a share of 640, such as 160 for four
        // columns. The height of 50 stays.
        var cell = new Vector2((700 - 2 * 10 - 30 - 10) / (float)columns, 50);
        var last = days[6].Transform;
        Assert.Equal(cell, last.Size);
        // With four columns, index 6 is in column 2 of row 1, so its corner is at (30 + 2 * 170, 5
        // + 70) = (370, 75).
        var corner = new Vector2(30 + 6 % columns * (cell.X + 10), 5 + 6 / columns * 70);
        Assert.Equal(corner + cell / 2, last.Offset * new Vector2(1, -1));
    }
}
