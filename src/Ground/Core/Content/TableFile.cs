namespace Fernhallow;

/// <summary>The authored tables in content/tables: a line of types, a line of names, then the rows.</summary>
public static class TableFile
{
    internal static string Folder { get; set; } = Path.Combine(GameContent.Folder, "tables");

    /// <summary>All rows of a table. One that is missing is an empty one, and an error in the log.</summary>
    public static IReadOnlyList<TableRow> Read(string name)
    {
        var file = Path.Combine(Folder, name + ".csv");
        if (!File.Exists(file))
        {
            Log.Error($"There is no table {file}.");
            return [];
        }
        var sheet = CSVDataProcessor.ProcessData(ContentFile.ReadText(file));
        var columns = sheet.parameterNames;
        return [.. sheet.rows.Select(row => new TableRow(file, row.Line, columns, [.. columns.Select(c => Cell(row, c))]))];
    }

    /// <summary>What stands on several lines of a row becomes a list.</summary>
    private static string Cell(CSVRowData row, string column) => string.Join(' ', row.entries.Find(e => e.key == column)?.values ?? []);
}
