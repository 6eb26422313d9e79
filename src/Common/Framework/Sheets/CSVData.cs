namespace Fernhallow;

/// <summary>A sheet: a line of types, a line of names, then rows that may go on over several lines.</summary>
public sealed class CSVData
{
    /// <summary>Name of the column that tells rows apart; null when the sheet is one single row.</summary>
    public string? key { get; set; }

    /// <summary>Where the key column stands, from 0; -1 when there is none.</summary>
    public int keyIndex { get; set; } = -1;

    public string? keyType { get; set; }

    /// <summary>The types of the columns that have one, the key first.</summary>
    public List<string> parameterTypes { get; init; } = [];

    /// <summary>The names of the same columns, in the same order.</summary>
    public List<string> parameterNames { get; init; } = [];
    public List<CSVRowData> rows { get; init; } = [];
}

/// <summary>One row: what stands in it, by the names of the columns.</summary>
public sealed class CSVRowData
{
    public List<CSVValueData> entries { get; init; } = [];

    /// <summary>The line on which the row begins, counted from 1.</summary>
    public int Line { get; init; }

    /// <summary>The first value of a column, or nothing.</summary>
    public string? FirstValue(string column) => entries.Find(e => e.key == column)?.values[0];
}

/// <summary>The cells of one column that belong to a row; empty ones are left out.</summary>
public sealed record CSVValueData(string key, string type, List<string> values);

/// <summary>What a sheet is read into.</summary>
public abstract class CSVDataContainer : DataAsset
{
    /// <summary>Replaces everything that was read before.</summary>
    public abstract void SetData(CSVData csvData);
}
