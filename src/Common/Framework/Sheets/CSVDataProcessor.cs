namespace Fernhallow;

/// <summary>Parses tables in CSV format. A comma always separates two cells; quotes have no special meaning.</summary>
public static class CSVDataProcessor
{
    /// <summary>
    /// Parses a table. Columns without a type in the first line are notes and are ignored. The type of the key column contains "key". A
    /// line without a key adds its cells to the row above.
    /// </summary>
    public static CSVData ProcessData(string data)
    {
        var lines = data.Replace("\r", "").Split('\n').Select(static line => line.Split(',')).ToArray();
        var (types, names) = (lines[0], lines.ElementAtOrDefault(1) ?? []);
        var sheet = new CSVData();
        for (var i = 0; i < types.Length; i++)
        {
            if (types[i].Length > 0) AddColumn(sheet, i, types[i], names.ElementAtOrDefault(i));
        }
        if (sheet.keyIndex < 0) sheet.rows.Add(new CSVRowData { Line = 3 });
        for (var line = 2; line < lines.Length; line++)
        {
            if (sheet.keyIndex >= 0 && lines[line].ElementAtOrDefault(sheet.keyIndex) is { Length: > 0 })
                sheet.rows.Add(new CSVRowData { Line = line + 1 });
            if (sheet.rows.Count > 0) AddCells(sheet.rows[^1], lines[line], types, names);
        }
        return sheet;
    }

    private static void AddColumn(CSVData sheet, int index, string type, string? name)
    {
        var isKey = type.Contains("key", StringComparison.Ordinal);
        sheet.parameterTypes.Insert(isKey ? 0 : sheet.parameterTypes.Count, type);
        if (name == null) return;
        sheet.parameterNames.Insert(isKey ? 0 : sheet.parameterNames.Count, name);
        if (isKey) (sheet.key, sheet.keyIndex, sheet.keyType) = (name, index, type.Replace("key", "").Replace(":", ""));
    }

    private static void AddCells(CSVRowData row, string[] cells, string[] types, string[] names)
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
