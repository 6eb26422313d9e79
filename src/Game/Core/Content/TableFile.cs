namespace Fernhallow.Core;

/// <summary>The authored tables in content/tables.</summary>
public static class TableFile
{
    /// <summary>All rows of a table. One that is missing is an empty one, and an error in the log.</summary>
    public static IReadOnlyList<TableRow> Read(string name) => CsvFile.Read(Path.Combine(GameContent.Folder, "tables", name + ".csv")).Rows;
}
