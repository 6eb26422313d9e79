namespace Fernhallow.Framework;

/// <summary>Reads catalogue sheets. Commas always part cells: there are no quotes.</summary>
public static class CSVDataProcessor
{
    /// <summary>
    /// The first line gives the types; columns without one are notes. The type of the key column contains "key".
    /// A line without a key adds its cells to the row above.
    /// </summary>
    public static CSVData ProcessData(string data)
    {
        var lines = data.Replace("\r", "").Split('\n').Select(static line => line.Split(',')).ToArray();
        var (types, names) = (lines[0], lines.ElementAtOrDefault(1) ?? []);
        var keyIndex = Array.FindLastIndex(types, static type => type.Contains("key", StringComparison.Ordinal));
        var sheet = new CSVData { key = keyIndex >= 0 ? names.ElementAtOrDefault(keyIndex) : null };
        if (keyIndex < 0) sheet.rows.Add(new CSVRowData());
        foreach (var cells in lines.Skip(2))
        {
            if (keyIndex >= 0 && cells.ElementAtOrDefault(keyIndex) is { Length: > 0 }) sheet.rows.Add(new CSVRowData());
            if (sheet.rows.Count > 0) Add(cells, sheet.rows[^1]);
        }
        return sheet;

        void Add(string[] cells, CSVRowData row)
        {
            for (var i = 0; i < Math.Min(cells.Length, Math.Min(types.Length, names.Length)); i++)
            {
                if (cells[i].Length == 0 || types[i].Length == 0) continue;
                var entry = row.entries.Find(e => e.key == names[i]);
                if (entry != null) entry.values.Add(cells[i]);
                else row.entries.Add(new CSVValueData(names[i], types[i], [cells[i]]));
            }
        }
    }
}
