using nietras.SeparatedValues;

namespace Fernhallow.Engine;

/// <summary>
/// Table in CSV format. The first line holds the names of the columns, and cells with a comma are in quotes. Errors are logged with file
/// and line.
/// </summary>
public sealed class CsvFile
{
    private CsvFile(IReadOnlyList<string> columns, IReadOnlyList<TableRow> rows) => (Columns, Rows) = (columns, rows);

    public IReadOnlyList<string> Columns { get; }

    public IReadOnlyList<TableRow> Rows { get; }

    /// <summary>Returns the cells of the first line of a text.</summary>
    public static IReadOnlyList<string> FirstLine(string text)
    {
        using var reader = Sep.New(',').Reader(static o => o with { HasHeader = false, Unescape = true }).FromText(text);
        if (!reader.MoveNext()) return [];
        var fields = new string[reader.Current.ColCount];
        for (var i = 0; i < fields.Length; i++) fields[i] = reader.Current[i].ToString();
        return fields;
    }

    /// <summary>
    /// Reads a table. A missing file gives an empty table. In a line with too many cells, the last ones are ignored; all other lines are
    /// read as usual.
    /// </summary>
    public static CsvFile Read(string file)
    {
        if (!File.Exists(file))
        {
            Log.Error($"There is no table {file}.");
            return new CsvFile([], []);
        }
        IReadOnlyList<string> columns = [];
        var rows = new List<TableRow>();
        var line = 1;
        try
        {
            using var reader = Sep.New(',').Reader(static o => o with { Unescape = true, DisableColCountCheck = true })
                .FromText(ContentFile.ReadText(file));
            columns = reader.Header.ColNames;
            line = 2;
            foreach (var row in reader)
            {
                var cells = new string[columns.Count];
                for (var i = 0; i < cells.Length; i++) cells[i] = i < row.ColCount ? row[i].ToString() : "";
                if (row.ColCount != cells.Length)
                {
                    Log.Error($"{SourceFile.Of(file)}({line}): {row.ColCount} cells, but the table has {cells.Length} columns. "
                        + "Put a text that contains a comma in quotes.");
                }
                if (cells.Any(static c => c.Length > 0)) rows.Add(new TableRow(file, row.LineNumberFrom, columns, cells));
                line = row.LineNumberToExcl;
            }
        }
        catch (Exception exception) when (exception is InvalidDataException or ArgumentException)
        {
            Log.Error($"{SourceFile.Of(file)}({line}): {exception.Message.ReplaceLineEndings(" ")}");
        }
        return new CsvFile(columns, rows);
    }
}
