using System.Globalization;
using nietras.SeparatedValues;

namespace Fernhallow.Core;

/// <summary>The authored tables in content/tables.</summary>
public static class TableFile
{
    /// <summary>All rows of a table. One that is missing is an empty one, and an error in the log.</summary>
    public static IReadOnlyList<TableRow> Read(string name)
    {
        var file = Path.Combine(GameContent.Folder, "tables", name + ".csv");
        var rows = new List<TableRow>();
        if (!File.Exists(file))
        {
            Log.Error($"There is no table {file}.");
            return rows;
        }
        using var reader = Sep.New(',').Reader(static o => o with { Unescape = true }).FromFile(file);
        var columns = reader.Header.ColNames;
        foreach (var row in reader)
        {
            var cells = new Dictionary<string, string>(StringComparer.Ordinal);
            foreach (var column in columns) cells.Add(column, row[column].ToString());
            rows.Add(new TableRow($"{file}({row.LineNumberFrom})", cells));
        }
        return rows;
    }
}

/// <summary>One line of a table. A cell that can't be read counts as empty, and the log tells its place.</summary>
public sealed class TableRow(string place, IReadOnlyDictionary<string, string> cells)
{
    public string Text(string column)
    {
        if (cells.TryGetValue(column, out var text)) return text;
        Log.Error($"{place}: there is no column \"{column}\".");
        return "";
    }

    public int Int(string column) => Parse(column, static text => int.Parse(text, CultureInfo.InvariantCulture));

    public float Float(string column) => Parse(column, static text => float.Parse(text, CultureInfo.InvariantCulture));

    public int[] Ints(string column) =>
        Parse(column, static text => text.Split(' ').Select(static t => int.Parse(t, CultureInfo.InvariantCulture)).ToArray()) ?? [];

    public T Name<T>(string column) where T : struct, Enum => Parse(column, Enum.Parse<T>);

    private T? Parse<T>(string column, Func<string, T> parse)
    {
        var text = Text(column);
        if (text.Length == 0) return default;
        try
        {
            return parse(text);
        }
        catch (Exception fault) when (fault is FormatException or OverflowException or ArgumentException)
        {
            Log.Error($"{place}: \"{text}\" in column \"{column}\" can't be read.");
            return default;
        }
    }
}
