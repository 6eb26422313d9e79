namespace Fernhallow.Tests;

/// <summary>Reads all rows of the text tables.</summary>
internal static class TextRows
{
    internal static IEnumerable<TableRow> All => Directory.GetFiles(Path.Combine(GameContent.Folder, "texts"), "*.csv")
        .Where(static f => !Path.GetFileName(f).StartsWith('_')).SelectMany(static f => CsvFile.Read(f).Rows);
}
