/*
 * Reads each CSV file in the tables folder and tests the values of its cells against the type that
 * the cell carries. Fits decides about a single value, and a type that it doesn't know fits no
 * value, so a misspelt type is reported as well.
 */
using System.Globalization;

namespace Fernhallow.Tests;

/// <summary>Every cell of a balance table is what the first line of the table promises.</summary>
public sealed class TableCells : IContentCheck
{
    public IEnumerable<string> Faults()
    {
        foreach (var file in Directory.GetFiles(Path.Combine(GameContent.Folder, "tables"), "*.csv"))
        {
            var sheet = CSVDataProcessor.ProcessData(File.ReadAllText(file));
            foreach (var row in sheet.rows)
            {
                foreach (var cell in row.entries)
                {
                    // Find stops at the first value that doesn't fit, so a cell gives at most one
                    // error. A type such as "key:int" is checked as "int".
                    if (cell.values.Find(v => !Fits(v, cell.type.Replace("key:", ""))) is { } wrong)
                        yield return $"{SourceFile.Of(file)}({row.Line}): \"{wrong}\" in {cell.key} is no {cell.type}";
                }
            }
        }
    }

    private static bool Fits(string value, string type) => type switch
    {
        "int" => int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _),
        "float" => float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out _),
        "bool" => value is "TRUE" or "FALSE",
        "text" => true,
        _ => false,
    };
}
