/*
 * Checks that a CellList shows many items with a few reused cells while its ScrollView moves the
 * content. Show builds the list with two callbacks that count their calls: Compose makes a cell,
 * and Fill writes the item's index into the cell's Number. Seen reads these indices back from the
 * active cells, so a test can compare what is visible with what had to be made or filled for it.
 */
namespace Fernhallow.Engine.Tests;

public class CellListTests
{
    private int _made;
    private int _filled;

    [Fact]
    public void Two_hundred_items_scroll_with_a_few_cells_and_without_allocation()
    {
        using var game = new HeadlessGame();
        var (list, scroll) = Show(game, count: 200);
        Assert.Equal("0 1 2 3 4 5 6 7 8 9 10 11", Seen(list));
        // Cells of 90 with gaps of 10 give three columns in a width of 300, and a height of 300
        // takes three rows. A fourth row is kept ready, which makes 12 cells.
        Assert.Equal(12, _made);

        _filled = 0;
        scroll.NormalizedPosition = new Vector2(0, 0);
        game.Step();
        // 200 items fill 67 rows, the last with only 198 and 199. The last four rows therefore
        // need 11 cells, and the twelfth is inactive.
        Assert.Equal("189 190 191 192 193 194 195 196 197 198 199", Seen(list));
        Assert.Equal((12, 11), (_made, _filled));

        scroll.NormalizedPosition = new Vector2(0, 1);
        game.Run(0.1f);
        // Set to zero only after the return to the top, so that refilling the first 12 cells
        // doesn't count.
        _filled = 0;
        var content = scroll.Content!.Transform;
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 600; i++)
        {
            content.Offset += new Vector2(0, 11);
            Loop.Frame(1 / 60f);
        }
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        // The way down is 6600 long and brings in the other 188 items, each of which should be
        // filled about once.
        Assert.True(_filled is > 150 and < 200, $"{_filled} cells were filled");
        // Even one object of 24 bytes in each of the 600 frames would come to 14400 bytes.
        Assert.True(allocated < 2000, $"{allocated} bytes were allocated");
    }

    [Fact]
    public void It_follows_the_number_of_items_and_shows_the_one_it_is_asked_for()
    {
        using var game = new HeadlessGame();
        var (list, scroll) = Show(game, count: 2);
        Assert.Equal("0 1", Seen(list));
        list.Count = 100;
        // No frame runs in between: setting Count must update the cells at once.
        Assert.Equal(12, Seen(list).Split(' ').Length);
        list.Show(50); // its row stands first
        Assert.StartsWith("48 49 50 ", Seen(list), StringComparison.Ordinal);
        list.Count = 5;
        game.Run(2); // the content comes back into view by itself
        Assert.Equal("0 1 2 3 4", Seen(list));
        Assert.Equal(1, scroll.NormalizedPosition.Y);
        list.Count = 0;
        Assert.Equal("", Seen(list));
    }

    /// <summary>
    /// Sorts by index, because the order of reused cells among the children needn't be that of
    /// their items.
    /// </summary>
    private static string Seen(CellList list) =>
        string.Join(' ', list.Owner.Child("Content")!.Children.Where(static c => c.Active).Select(static c => c.Get<Number>()!.Shown).Order());

    private (CellList List, ScrollView Scroll) Show(HeadlessGame game, int count)
    {
        var list = new CellList
        {
            CellSize = new Vector2(90, 90),
            Spacing = new Vector2(10, 10),
            Count = count,
            Compose = () =>
            {
                _made++;
                return new SceneObject("Cell") { Components = { new Number() } };
            },
            Fill = (cell, index) =>
            {
                _filled++;
                cell.Get<Number>()!.Shown = index;
            },
        };
        var scroll = new ScrollView();
        game.Spawn(new SceneObject("Canvas")
        {
            Components = { new Canvas() },
            Children =
            {
                new SceneObject("List")
                {
                    Rect = RectLayout.Center(300, 300),
                    Components = { scroll, list },
                    Children = { new SceneObject("Content") { Rect = RectLayout.Row(1, 100) } },
                },
            },
        });
        game.Step();
        return (list, scroll);
    }

    private sealed class Number : Component
    {
        internal int Shown { get; set; }
    }
}
