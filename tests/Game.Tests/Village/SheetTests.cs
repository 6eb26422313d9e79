/*
 * Tests the way from the text of a sheet to a catalogue: CSVDataProcessor makes rows out of it,
 * and SetData of a container turns them into entries by key. Most tests share one sheet with a
 * column without a type, a continued row and two names that differ only in case.
 */
using Fernhallow.Framework;
using Fernhallow.Village;

namespace Fernhallow.Game.Tests;

public sealed class SheetTests
{
    private const string Sheet = """
        string key,,string,string,string
        Id,notes,Route,Work Tool,ID
        mill,round,north,sack,x
        ,,,broom,
        pond,,south,,
        """;

    [Fact]
    public void A_catalogue_keeps_the_first_value_of_the_columns_it_knows()
    {
        var buildings = new TaskBuildingsCSVDataContainer();
        buildings.SetData(CSVDataProcessor.ProcessData("string:key,string\nId,Route\nold,west"));
        // This replaces the first sheet, so "old" is gone, and Windows line ends must not stick to
        // the values.
        buildings.SetData(CSVDataProcessor.ProcessData(Sheet.Replace("\n", "\r\n")));
        Assert.Equal(["mill", "pond"], buildings.Data.Keys);
        Assert.Equal(("mill", "north", "sack", ""), (buildings["mill"].Id, buildings["mill"].Route, buildings["mill"].WorkTool, buildings["pond"].WorkTool));

        // Names count letter for letter, but the key column is the one that says so.
        var visitors = new CharactersCSVDataContainer();
        visitors.SetData(CSVDataProcessor.ProcessData(Sheet));
        // The field is called id, which matches neither Id nor ID, so it stays empty although the
        // row is found by its key.
        Assert.Equal("", visitors["mill"].id);
    }

    [Fact]
    public void A_row_goes_on_over_lines_without_a_key()
    {
        var rows = CSVDataProcessor.ProcessData(Sheet).rows;
        Assert.Equal(2, rows.Count);
        Assert.Equal(["sack", "broom"], rows[0].entries.Single(e => e.key == "Work Tool").values);
        Assert.DoesNotContain(rows[0].entries, e => e.key == "notes");
        // Without a key column no line begins a new row, so both values end up in one.
        Assert.Equal("1 2", string.Join(' ', CSVDataProcessor.ProcessData("int\nlevel\n1\n2").rows.Single().entries.Single().values));
    }

    [Theory]
    [InlineData("string\nId\nmill")]
    [InlineData("string key\nId\nmill\nmill")]
    public void A_broken_sheet_leaves_the_rows_that_were_there(string broken)
    {
        var buildings = new RestStationsCSVDataContainer();
        buildings.SetData(CSVDataProcessor.ProcessData(Sheet));
        // One sheet has no key column, the other has the key mill twice.
        Assert.ThrowsAny<Exception>(() => buildings.SetData(CSVDataProcessor.ProcessData(broken)));
        Assert.Equal(2, buildings.Data.Count);
    }
}
