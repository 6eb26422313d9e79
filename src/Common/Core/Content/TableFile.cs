namespace Fernhallow;

/// <summary>Reads the authored tables in content/tables. A table has a line of types, a line of names, then its rows.</summary>
public static class TableFile
{
    internal static string Folder { get; set; } = Path.Combine(GameContent.Folder, "tables");

    /// <summary>
    /// Returns all rows of a table. If the table is missing, the result is empty. Rows with a duplicate key are left out. Both are logged
    /// as errors.
    /// </summary>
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
        var keys = new HashSet<string>(StringComparer.Ordinal);
        return [.. sheet.rows.Where(IsNew).Select(row => new TableRow(file, row.Line, columns, [.. columns.Select(c => Cell(row, c))]))];

        bool IsNew(CSVRowData row)
        {
            if (sheet.key == null || keys.Add(row.FirstValue(sheet.key)!)) return true;
            Log.Error($"{SourceFile.Of(file)}({row.Line}): \"{row.FirstValue(sheet.key)}\" is there already.");
            return false;
        }
    }

    /// <summary>Returns the text of a column. If the row takes several lines, their texts are joined with spaces.</summary>
    private static string Cell(CSVRowData row, string column) => string.Join(' ', row.entries.Find(e => e.key == column)?.values ?? []);
}
