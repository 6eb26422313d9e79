/*
 * Table texts are written to a temporary file and read back through CsvFile, to check quoting,
 * line numbers and the reports about broken rows.
 */
namespace Fernhallow.Engine.Tests;

public sealed class CsvFileTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly string _file = Path.GetTempFileName();

    public void Dispose()
    {
        _game.Dispose();
        File.Delete(_file);
    }

    private IReadOnlyList<TableRow> Read(string text)
    {
        File.WriteAllText(_file, text);
        return CsvFile.Read(_file).Rows;
    }

    [Fact]
    public void Cells_may_hold_commas_and_quotes_and_line_breaks()
    {
        var rows = Read("id,text,size\r\na,\"one, \"\"two\"\"\nthree\",1.5\r\n,,\r\nb,ñ,\r\n");
        Assert.Equal(["one, \"two\"\nthree", "ñ"], rows.Select(r => r.Text("text")));
        Assert.Equal([1.5f, 0], rows.Select(r => r.Float("size")));
        Assert.EndsWith("(5)", rows[1].SourceLocation);
        Assert.Null(rows[0].Find("colour"));
    }

    [Fact]
    public void An_extra_comma_does_not_affect_other_lines()
    {
        _game.Expect("(2): 3 cells, but the table has 2 columns");
        // The surplus cell is cut off, but its row and the next one stay usable.
        Assert.Equal(["Oh", "No"], Read("id,text\na,Oh, you\nb,No").Select(static r => r.Text("text")));
    }

    [Theory]
    [InlineData("id,size\na,1\nb,x", 3)]
    [InlineData("id,size\na,1,2\nb,1", 2)]
    [InlineData("id,size\na,1\nb,2\nc", 4)]
    [InlineData("id,weight\na,1", 2)]
    [InlineData("id,id\na,1", 1)]
    public void An_error_is_reported_with_its_file_and_line(string text, int line)
    {
        var location = $"{_file}({line}): ";
        _game.Expect(location);
        // Some errors, such as "x" as a number or a missing size column, only appear when a cell
        // is read, so every row is asked for its size.
        foreach (var row in Read(text)) _ = row.Int("size");
        Assert.Contains(_game.Lines, l => l.Text.Contains(location, StringComparison.Ordinal));
    }
}
