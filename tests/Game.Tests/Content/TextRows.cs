namespace Fernhallow.Tests;

/// <summary>All lines of the text tables, as they are written.</summary>
internal static class TextRows
{
    internal static IEnumerable<TableRow> All => Directory.GetFiles(Path.Combine(GameContent.Folder, "texts"), "*.csv")
        .Where(static f => !Path.GetFileName(f).StartsWith('_')).SelectMany(static f => CsvFile.Read(f).Rows);
}
