using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>Row of a <see cref="CsvFile"/>. A cell that can't be read counts as empty, and an error with its place is logged.</summary>
public sealed class TableRow(string file, int line, IReadOnlyList<string> columns, string[] cells)
{
    /// <summary>File and line, for error messages.</summary>
    public string SourceLocation => $"{SourceFile.Of(file)}({line})";

    /// <summary>Returns the text of a cell. Logs an error if the table has no such column.</summary>
    public string Text(string column)
    {
        if (Find(column) is { } text) return text;
        Log.Error($"{SourceLocation}: there is no column \"{column}\".");
        return "";
    }

    /// <summary>Returns the text of a cell, or null if the table has no such column.</summary>
    public string? Find(string column)
    {
        for (var i = 0; i < cells.Length; i++)
        {
            if (columns[i] == column) return cells[i];
        }
        return null;
    }

    public int Int(string column) => Parse(column, static text => int.Parse(text, CultureInfo.InvariantCulture));

    public float Float(string column) => Parse(column, static text => float.Parse(text, CultureInfo.InvariantCulture));

    public int[] Ints(string column) =>
        Parse(column, static text => text.Split(' ').Select(static t => int.Parse(t, CultureInfo.InvariantCulture)).ToArray()) ?? [];

    public float[] Floats(string column) =>
        Parse(column, static text => text.Split(' ').Select(static t => float.Parse(t, CultureInfo.InvariantCulture)).ToArray()) ?? [];

    public T EnumValue<T>(string column) where T : struct, Enum => Parse(column, Enum.Parse<T>);

    /// <summary>Returns a colour such as "#5A3428", or white for an empty cell.</summary>
    public Color Hex(string column) => Parse<Color?>(column, static text => Color.Hex(text)) ?? Color.White;

    /// <summary>Converts a cell with a function. Returns the default value for an empty cell.</summary>
    /// <param name="parse">Converts the text, and throws a <see cref="FormatException"/> if it can't.</param>
    public T? Parse<T>(string column, Func<string, T> parse)
    {
        var text = Text(column);
        if (text.Length == 0) return default;
        try
        {
            return parse(text);
        }
        catch (Exception exception) when (exception is FormatException or OverflowException or ArgumentException)
        {
            Log.Error($"{SourceLocation}: \"{text}\" in column \"{column}\" can't be read.");
            return default;
        }
    }
}
