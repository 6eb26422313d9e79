namespace Fernhallow;

/// <summary>The authored tables in content/tables: a line of types, a line of names, then the rows.</summary>
public static class TableFile
{
    internal static string Folder { get; set; } = Path.Combine(GameContent.Folder, "tables");

    /// <summary>All rows of a table. One that is missing is an empty one, and an error in the log; so is a row whose key another one has,
    /// and it is left out.</summary>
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

    /// <summary>What stands on several lines of a row becomes a list.</summary>
    private static string Cell(CSVRowData row, string column) => string.Join(' ', row.entries.Find(e => e.key == column)?.values ?? []);
}
